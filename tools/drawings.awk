# One drawing can show another, so that a person or a thing is drawn once:
#
#   <image href="assets/levels/cast/zaveze.svg" x="300" y="200" width="200" height="520"/>
#
# Each line of the input begins with the path of a drawing. Writes the line, that drawing with the
# others set into it, and a form feed; with -v list=1, the line and after it the paths of all that it
# embeds. A drawing that embeds a missing one is left empty.

function read(path,    line, text) {
  if (path in texts) return texts[path]
  while ((getline line < path) > 0) text = text line "\n"
  close(path)
  return texts[path] = text
}

# The attribute with its leading blank, or nothing.
function attribute(tag, name) {
  return match(tag, "[ \t\n]" name "=\"[^\"]*\"") ? substr(tag, RSTART, RLENGTH) : ""
}

function without(tag, names) {
  gsub("[ \t\n](" names ")=\"[^\"]*\"", "", tag)
  return tag
}

# Its ids get a prefix: two drawings may well call different gradients "glow".
function embed(image, path, depth,    text, root, box, prefix) {
  text = expand(path, depth + 1)
  if (!match(text, /<svg[^>]*>/)) {
    print path ": there is no such drawing to embed" > "/dev/stderr"
    faults = 1
    return ""
  }
  root = substr(text, RSTART, RLENGTH - 1)
  text = substr(text, RSTART + RLENGTH)
  prefix = "e" (++embeddings) "_"
  gsub(/[ \t\n]id="|url\(#|href="#/, "&" prefix, text)
  box = attribute(image, "x") attribute(image, "y") attribute(image, "width") \
        attribute(image, "height") attribute(image, "preserveAspectRatio")
  return "<g" without(image, "href|x|y|width|height|preserveAspectRatio") ">" \
         without(root, "width|height") box ">" text "</g>"
}

function expand(path, depth,    text, whole, image, other) {
  text = depth < 8 ? read(path) : ""
  while (match(text, /<image[^>]*href="assets\/[^>]*\/>/)) {
    whole = whole substr(text, 1, RSTART - 1)
    image = substr(text, RSTART + 6, RLENGTH - 8)
    text = substr(text, RSTART + RLENGTH)
    other = attribute(image, "href")
    gsub(/^.href="assets|"$/, "", other)
    embedded = embedded " game" other
    if (list) expand("game" other, depth + 1)
    else whole = whole embed(image, "game" other, depth)
  }
  return whole text
}

{
  embedded = ""
  faults = 0
  drawing = expand($1, 0)
  if (list) print $0 embedded
  else printf "%s\n%s\f", $0, faults ? "" : drawing
}
