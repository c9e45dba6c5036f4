#!/bin/sh
# Builds the folder that stands for "assets/" at run time: draws SVG files as PNG, copies data,
# sounds and fonts, lists the sizes of all pictures, and drops what has no source any more. Only what
# changed is made again. Names within the project hold no blanks; the way to it may. Both trees use
# this folder: the workshop's texts and sizes are always there, its pictures only once asked for.
#
# usage: assets.sh PROJECT ASSETS REGULAR_FONT BOLD_FONT SPARE_FONT SPARE_FONT DRAW_PROGRAM DRAWN
# DRAWN is an expression for the folders whose pictures are needed: "game", or "game|tests".
set -eu
export LC_ALL=C
script=$(realpath "$0")
tools=${script%/*}
mkdir -p "$2"
assets=$(realpath "$2")
cd "$1"
lists=$(mktemp -d)
trap 'rm -rf "$lists"' EXIT
copied='xml|txt|jpg|ogg|wav|mp3'

# Lines "source target", the target within the assets folder.
{
  find game tests/workshop -type f | grep -E "\.(svg|$copied)\$" | sort |
    awk '{
      target = $0
      sub(/^game\//, "", target)
      sub(/^tests\/workshop\//, "levels/workshop/", target)
      sub(/\.svg$/, ".png", target)
      print $0, target
    }'
  echo "$3 fonts/ptserif.ttf"
  echo "$4 fonts/ptserif_bold.ttf"
  echo "$5 fonts/spare_1.ttf"
  echo "$6 fonts/spare_2.ttf"
} > "$lists/all"

{ awk '{ print $2 }' "$lists/all"; echo pictures.txt; echo files.txt; } | sort > "$lists/wanted"
(cd "$assets" && find . -type f | grep -E "\.(png|ttf|$copied)\$" |
  sed 's,^\./,,' | sort | comm -23 - "$lists/wanted" | xargs -r rm -f)

grep -v '\.svg ' "$lists/all" | while read -r source target; do
  file=$assets/$target
  [ "$file" -nt "$source" ] && continue
  mkdir -p "${file%/*}"
  cp "$source" "$file.$$"
  mv "$file.$$" "$file"
done

# Lines "source target width height": a drawing is as large as its width and height say, else its
# viewBox.
awk '
  function number(name) {
    if (!match(tag, "[ \t]" name "=[\"\047][0-9.]+(px)?[\"\047]")) return 0
    value = substr(tag, RSTART, RLENGTH)
    gsub(/[^0-9.]/, "", value)
    return value + 0
  }
  $1 ~ /\.svg$/ {
    tag = ""
    while (tag !~ /<svg[^>]*>/ && (getline line < $1) > 0) tag = tag " " line
    close($1)
    tag = substr(tag, index(tag, "<svg"))
    sub(/>.*$/, "", tag)
    width = number("width")
    height = number("height")
    if ((!width || !height) && match(tag, /viewBox=["\047][^"\047]+/)) {
      split(substr(tag, RSTART + 9, RLENGTH - 9), box, /[ ,]+/)
      width = box[3]
      height = box[4]
    }
    if (width > 0 && height > 0) {
      print $1, $2, width, height
    } else {
      print $1 ": has neither width and height nor a viewBox" > "/dev/stderr"
      faults = 1
    }
  }
  END { exit faults }' "$lists/all" > "$lists/pictures"
awk '{ sub(/\.png$/, "", $2); print "assets/" $2 " = " $3 " " $4 }' "$lists/pictures" > "$lists/sizes"
cmp -s "$lists/sizes" "$assets/pictures.txt" || cp "$lists/sizes" "$assets/pictures.txt"

# Without one of these the game would start and lack something. A picture is missed when it is drawn.
grep -v '\.png$' "$lists/wanted" > "$lists/files"
cmp -s "$lists/files" "$assets/files.txt" || cp "$lists/files" "$assets/files.txt"

# What draws them is one more source of each. As a sum it is new only when it is another, and where
# there is none yet, the pictures are taken as they are.
tools_sum=$assets/drawn_by
cat "$script" "$tools/drawings.awk" "$tools/draw.cpp" | cksum > "$lists/drawn_by"
[ -f "$tools_sum" ] || { cp "$lists/drawn_by" "$tools_sum" && touch -d @0 "$tools_sum"; }
cmp -s "$lists/drawn_by" "$tools_sum" || cp "$lists/drawn_by" "$tools_sum"

# A drawing is drawn again when it, one that it embeds, or what draws it has changed. Places fill a
# large screen at 1.5 times their size; things stay sharp at twice theirs.
grep -E "^($8)/" "$lists/pictures" | awk -f "$tools/drawings.awk" -v list=1 |
  while read -r source target width height embedded; do
    file=$assets/$target
    for needed in "$source" "$tools_sum" $embedded; do
      [ "$file" -nt "$needed" ] && continue
      [ -d "${file%/*}" ] || mkdir -p "${file%/*}"
      echo "$source $target $width $height"
      break
    done
  done |
  awk '{ print $0, ($3 > 1000 ? 1.5 : 2) }' |
  xargs -r -d '\n' -n 24 -P "$(nproc)" sh -c '
    awk=$0 draw=$1 assets=$2
    shift 2
    printf "%s\n" "$@" | awk -f "$awk" | "$draw" "$assets"' "$tools/drawings.awk" "$7" "$assets"
