/*
 * Draws the text of objects and free labels. The typesetter's layout gives pieces with their
 * places, the texture cache an image for each piece, and the canvas draws it once its pixels are
 * turned back into units. Layers go from back to front: shadow, outline, letters, caret. An image
 * has to be made and drawn with the same scale, or its glyphs come out in the wrong size.
 */
#include <cmath>

#include "platform/host/drawing.h"

namespace engine {
namespace {

/// Glyphs are made in the size in which they are seen; while something grows, in steps.
double GlyphScale(const Tools& tools, const Transform& place) {
  const double own = PixelsPerUnit(tools, place) / tools.canvas.scale();
  // The ratio goes to the nearest power of two from 1/4 to 4, so growing text needs few images. A
  // ratio of 3 has a log2 of about 1.58, which rounds to 2 and gives 4.
  return tools.canvas.scale() * std::exp2(std::clamp(std::round(std::log2(own)), -2.0, 2.0));
}

/// They stand where they will in the whole text.
std::vector<Typesetter::Piece> FirstLetters(std::vector<Typesetter::Piece> pieces, size_t count) {
  for (auto& piece : pieces) {
    piece.part.text = Cut(piece.part.text, 0, count);
    // What a piece has used is taken off for the next: of 5 letters "abc" leaves 2, and "defg"
    // becomes "de".
    count -= engine::Length(piece.part.text);
  }
  std::erase_if(pieces, [](const auto& piece) { return piece.part.text.empty(); });
  return pieces;
}

// A width of 0.4 would round to 0 and leave no line.
int WholePixels(double width) { return std::max(1, int(std::lround(width))); }

void DrawGlyphs(Tools& tools, const Image& image, Point at, double scale, const Tint& tint,
                const Pose& pose) {
  if (!image.texture) return;
  tools.canvas.Draw(tools.canvas.Snapped(pose.place, at),
                    {at.x, at.y, image.w / scale, image.h / scale}, image.texture, pose.tint * tint,
                    pose.blend);
}

}  // namespace

void DrawText(Tools& tools, const Object& o, const Pose& pose) {
  const auto& layout = tools.engine.typesetter.LayoutOf(o);
  std::vector<Typesetter::Piece> written;
  if (o.letters > 0) written = FirstLetters(layout.pieces, size_t(o.letters));
  const auto& pieces = o.letters > 0 ? written : layout.pieces;
  const double scale = GlyphScale(tools, pose.place);
  Rect area{o.drawoff_x, o.drawoff_y - o.fontsize / 2, 0, o.fontsize};
  o.DrawnArea(area);
  // The size is that of the whole text, so the first letters don't shift as more appear. With 80
  // units to spare, an align of 1 adds 40 and 2 adds 80.
  const Point corner{area.x + (area.w - layout.size.w) * o.align / 2,
                     area.y + (area.h - layout.size.h) / 2};
  if (o.display_shadow) {
    const Tint shadow{o.shadow_color_r, o.shadow_color_g, o.shadow_color_b, 1};
    for (const auto& piece : pieces) {
      DrawGlyphs(tools, tools.textures.Text(piece.part.text, o.font, o.fontsize, scale),
                 {corner.x + piece.at.x + o.shadow_x, corner.y + piece.at.y + o.shadow_y}, scale,
                 shadow, pose);
    }
  }
  if (o.display_outline && o.outline_size > 0) {
    // A line along the edge, of which the letters hide the inner half. One that is finer than a
    // pixel is drawn fainter.
    const double width = o.outline_size / 2 * scale;
    const int pixels = WholePixels(width);
    const Tint line{o.outline_color_r, o.outline_color_g, o.outline_color_b, std::min(1.0, width)};
    // The outline image starts this far above and left of the letters: 3 pixels at scale 2 are 1.5
    // units.
    const double out = pixels / scale;
    for (const auto& piece : pieces) {
      DrawGlyphs(tools, tools.textures.Text(piece.part.text, o.font, o.fontsize, scale, pixels),
                 {corner.x + piece.at.x - out, corner.y + piece.at.y - out}, scale, line, pose);
    }
  }
  const Tint own{o.fontcolor_r, o.fontcolor_g, o.fontcolor_b, 1};
  for (const auto& piece : pieces) {
    const auto& part = piece.part;
    DrawGlyphs(tools, tools.textures.Text(part.text, o.font, o.fontsize, scale),
               {corner.x + piece.at.x, corner.y + piece.at.y}, scale,
               part.coloured ? Tint{part.r, part.g, part.b, 1} : own, pose);
  }
  const bool caret = tools.engine.input.focus() == &o;
  if (caret && std::fmod(tools.engine.timeline.now(), 1) < 0.5) {
    const Point end{corner.x + layout.size.w + 2, area.y + area.h / 2 - o.fontsize * 0.55};
    tools.canvas.Draw(pose.place, {end.x, end.y, 1.5, o.fontsize * 1.1}, nullptr, pose.tint * own);
  }
}

void DrawLabel(Tools& tools, const std::string& text, Point centre, double size, double room,
               const Pose& pose) {
  static const std::string kFont = Properties().font;
  const double scale = GlyphScale(tools, pose.place);
  const Image letters = tools.textures.Text(text, kFont, size, scale);
  const Image outline = tools.textures.Text(text, kFont, size, scale, WholePixels(scale));
  if (!letters.texture || !outline.texture) return;
  // Room is in units, the image in pixels: 100 units at scale 2 hold 200 pixels, so letters 250
  // wide shrink to 0.8. Short ones are not enlarged.
  const double shrink = std::min(1.0, room * scale / letters.w);
  Pose line = pose;
  line.place = pose.place * Transform::Of(centre, 0, shrink, shrink);
  const auto draw = [&](const Image& image, const Tint& tint) {
    // Centred on its own middle, the wider outline lies evenly round the letters.
    DrawGlyphs(tools, image, {-image.w / scale / 2, -image.h / scale / 2}, scale, tint, line);
  };
  draw(outline, {0.08, 0.06, 0.13, 0.85});
  draw(letters, {1, 0.95, 0.8, 1});
}

}  // namespace engine
