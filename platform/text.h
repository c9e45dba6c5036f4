#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/geometry.h"
#include "platform/strings.h"

typedef struct _TTF_Font TTF_Font;

namespace engine {

class Assets;
class Log;
class Object;

/// Measures and breaks texts with the real font. That needs no display, so a text is as large in a
/// test as in a player's window.
class Typesetter {
 public:
  Typesetter(Strings& strings, Assets& assets, Log& log);
  ~Typesetter();

  struct Piece {
    Point at;  // left top, from the left top of the whole text
    TextPart part;
  };
  struct Layout {
    Size size;
    std::vector<Piece> pieces;
  };

  /// Right inside the same call after any change of the object. Kept until the text, its
  /// parameters, font, size or width change.
  const Layout& LayoutOf(const Object& text);

  /// Nothing when no font at all can be opened; the button font stands in for a missing one. Sizes
  /// are those of the field times `scale`. Who sets an outline or style takes it off again.
  TTF_Font* Font(const std::string& font, double size, double scale = 1);

 private:
  Layout Arrange(const Object& text, bool raw);

  struct Cache;
  Strings& strings_;
  Assets& assets_;
  Log& log_;
  std::unique_ptr<Cache> cache_;
};

}  // namespace engine
