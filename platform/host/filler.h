// Fills shapes that stand at an angle where there is no graphics card: SDL itself takes the nearest
// texel there and knows no half-covered pixel.
#pragma once

#include <SDL.h>

#include <cmath>
#include <vector>

namespace engine {

/// The first pixel or texel whose middle lies beyond the edge.
inline int FirstBeyond(double edge) { return int(std::ceil(edge - 0.5)); }

class Filler {
 public:
  using Shape = std::vector<SDL_Vertex>;  // convex

  explicit Filler(SDL_Renderer* renderer) : renderer_(renderer) {}
  ~Filler() { SDL_DestroyTexture(filled_); }
  Filler(const Filler&) = delete;

  /// What clips have left of a parallelogram, whose corners tell how the texture lies on it. No
  /// pixel of the box depends on where that ends. Only a streaming texture can be read: with any
  /// other nothing is drawn, and nobody is told.
  void Fill(const Shape& shape, const Shape& corners, SDL_Texture* texture, SDL_BlendMode mode,
            const SDL_Rect& box);

 private:
  SDL_Renderer* renderer_;
  SDL_Texture* filled_ = nullptr;
  int w_ = 0, h_ = 0;
};

}  // namespace engine
