#pragma once

#include <SDL.h>

#include <cstdint>
#include <vector>

namespace engine {

/// Finds the parts of a picture that differ from the one before, without drawing it: each tile of
/// the screen keeps a sum of the shapes that touch it.
class Damage {
 public:
  void Begin(int w, int h);
  void Add(const SDL_Rect& bounds, uint64_t shape);  // equal numbers stand for equal shapes
  /// The parts that have changed; they don't touch each other.
  std::vector<SDL_Rect> End();
  void Forget() { before_.clear(); }  // the next picture differs everywhere

 private:
  int w_ = 0, h_ = 0, columns_ = 0;
  std::vector<uint64_t> tiles_, before_;
};

}  // namespace engine
