// Draws convex shapes on an SDL renderer: turned, scaled, tinted and clipped to any area. The
// points are those of the field; the canvas knows how large the field is on the screen.
#pragma once

#include <SDL.h>

#include <string_view>
#include <vector>

#include "platform/geometry.h"
#include "platform/host/damage.h"
#include "platform/host/filler.h"

namespace engine {

/// A colour that multiplies what is drawn.
struct Tint {
  double r = 1, g = 1, b = 1, a = 1;
  Tint operator*(const Tint& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  Tint Faded(double alpha) const { return {r, g, b, a * alpha}; }
};

/// "#rrggbb"; white for anything else.
Tint ColourOf(std::string_view text);

/// Gives a new texture a number, since its address may be that of one that was drawn before.
/// Nothing shines through an opaque one.
void Mark(SDL_Texture* texture, bool opaque);
bool IsOpaque(SDL_Texture* texture);

/// There is no graphics card.
bool IsSoftware(SDL_Renderer* renderer);

/// A part of a texture, given in fractions of it, in whole texels: at least one.
SDL_Rect TexelsOf(const Rect& part, int w, int h);

/// Pixels of a unit of the field, which is `width` wide, in such an area. It fills the area: what
/// juts out beside it or below is cut off.
double UnitIn(const SDL_Rect& area, double width);

class Canvas {
 public:
  explicit Canvas(SDL_Renderer* renderer)
      : renderer_(renderer), software_(IsSoftware(renderer)), filler_(renderer) {}
  ~Canvas();
  Canvas(const Canvas&) = delete;

  /// A new picture of the field, which is `width` wide, in this area of the renderer's target.
  /// Brightness 1 is as drawn.
  /// At first nothing is drawn: the shapes are only noted, until Changes tells which parts differ
  /// from the picture before.
  void Survey(double width, const SDL_Rect& area, double brightness = 1);
  /// One part for all where the target doesn't keep its picture, or where layers are needed.
  std::vector<SDL_Rect> Changes(bool target_keeps);
  void Forget() { damage_.Forget(); }

  /// Then the same shapes are given again for each part.
  void Begin(const SDL_Rect& part);
  void End();

  enum class Blend { kNormal, kAdd };

  /// A part of the texture (in fractions of it) on an area; without a texture a plain plate. What
  /// lies wholly behind something opaque is left out.
  void Draw(const Transform& place, const Rect& area, SDL_Texture* texture, const Tint& tint,
            Blend blend = Blend::kNormal, const Rect& part = {0, 0, 1, 1});
  /// The same on any four points, clockwise from the left top.
  void Draw(const Transform& place, const Point (&corners)[4], SDL_Texture* texture,
            const Tint& tint, Blend blend, const Rect& part);

  /// Until Unclip only what lies in this area is drawn. False, and nothing to undo, when none of it
  /// can be seen.
  bool Clip(const Transform& place, const Rect& area);
  void Unclip();
  bool ClipsUpright() const;

  /// What is drawn until EndFade fades as one picture. False, and nothing to end, when the renderer
  /// can't do it.
  bool BeginFade();
  void EndFade(double alpha);

  /// Moved by less than a pixel, so that this point lies on a whole one and letters stay sharp.
  Transform Snapped(Transform place, Point p) const;

  double scale() const { return scale_; }  // pixels of a unit of the field
  int calls() const { return calls_; }     // shapes of the last picture went out in so many

 private:
  using Shape = Filler::Shape;
  static void Cut(Shape& shape, const Shape& clip);
  SDL_Vertex At(const Transform& place, Point p) const;
  int FirstSeen() const;
  static bool Touches(const Shape& shape, const SDL_Rect& area);
  void Copy(SDL_Texture* texture, Blend blend);
  void Fill(SDL_Texture* texture, Blend blend);
  void Note(SDL_Texture* texture, Blend blend);
  void NoteCover(SDL_Texture* texture, Blend blend);
  void Flush();
  SDL_Texture* Layer(size_t depth);
  SDL_Texture* White();

  SDL_Renderer* renderer_;
  const bool software_;
  Filler filler_;
  SDL_Texture* target_ = nullptr;  // what the renderer drew on before
  SDL_Rect area_{}, part_{};
  Damage damage_;
  bool surveying_ = false;
  double scale_ = 1, left_ = 0;
  double brightness_ = 1;
  bool layered_ = false, faded_ = false;
  size_t depth_ = 0;
  std::vector<SDL_Texture*> layers_;
  SDL_Texture* white_ = nullptr;
  std::vector<Shape> clips_;

  // A picture's shapes are numbered in their order, which is the same each time they are given.
  struct Cover {
    SDL_Rect area;
    int shape;
  };
  std::vector<Cover> covers_;
  int shapes_ = 0, first_seen_ = 0;

  // With a card, shapes of one texture wait here for each other.
  SDL_Texture* texture_ = nullptr;
  Blend blend_ = Blend::kNormal;
  Shape vertices_, shape_, corners_;
  std::vector<int> indices_;
  int calls_ = 0;
};

}  // namespace engine
