#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/geometry.h"
#include "platform/strings.h"

struct SDL_Surface;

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

  /// One line in white, or its outline when that is wider than 0; sizes in pixels. The caller frees
  /// it. The button font stands in for a missing one; nothing when no font at all can be opened.
  SDL_Surface* Render(const std::string& text, const std::string& font, double size, int outline);

 private:
  Layout Arrange(const Object& text, bool raw);

  struct Cache;
  Strings& strings_;
  std::unique_ptr<Cache> cache_;
};

}  // namespace engine
