/*
 * Keeps a running sum of shapes for each tile of a grid and compares it with that of the picture
 * before. Begin clears the sums, Add mixes a shape into the tiles it touches, and End returns the
 * differing tiles joined into rectangles.
 */
#include "platform/host/damage.h"

#include <algorithm>

namespace engine {
namespace {

constexpr int kTile = 16;

/// Parts that touch are joined, so that no moving thing is drawn in pieces with seams between them.
void Join(std::vector<SDL_Rect>& parts, SDL_Rect part) {
  for (auto other = parts.begin(); other != parts.end();) {
    // Widened by a pixel so that mere neighbours count as touching.
    const SDL_Rect around{part.x - 1, part.y - 1, part.w + 2, part.h + 2};
    if (!SDL_HasIntersection(&around, &*other)) {
      ++other;
      continue;
    }
    const SDL_Rect alone = part;
    SDL_UnionRect(&alone, &*other, &part);
    parts.erase(other);
    // The grown part may now touch ones already passed, so the search starts again.
    other = parts.begin();
  }
  parts.push_back(part);
}

}  // namespace

void Damage::Begin(int w, int h) {
  if (w != w_ || h != h_) Forget();
  w_ = w;
  h_ = h;
  // Rounded up: a width of 100 takes 7 columns.
  columns_ = (w + kTile - 1) / kTile;
  tiles_.assign(size_t(columns_ * ((h + kTile - 1) / kTile)), 0);
}

void Damage::Add(const SDL_Rect& bounds, uint64_t shape) {
  const SDL_Rect whole{0, 0, w_, h_};
  SDL_Rect seen;
  if (!SDL_IntersectRect(&bounds, &whole, &seen)) return;
  for (int row = seen.y / kTile; row * kTile < seen.y + seen.h; ++row) {
    for (int column = seen.x / kTile; column * kTile < seen.x + seen.w; ++column) {
      uint64_t& tile = tiles_[size_t(row * columns_ + column)];
      tile = tile * 0x100000001b3 + shape;  // so that the order counts too
    }
  }
}

std::vector<SDL_Rect> Damage::End() {
  // From here before_ holds the new picture and tiles_ the old one, which is empty after Forget.
  tiles_.swap(before_);
  if (tiles_.empty()) return {{0, 0, w_, h_}};
  std::vector<SDL_Rect> parts;
  for (int y = 0; y < h_; y += kTile) {
    const auto differs = [&, first = size_t(y / kTile * columns_)](int x) {
      return x < w_ && tiles_[first + size_t(x / kTile)] != before_[first + size_t(x / kTile)];
    };
    for (int x = 0; x < w_; x += kTile) {
      const int left = x;
      while (differs(x)) x += kTile;
      // The last tile is cut at the edge: at a width of 100 it starts at 96 and is 4 wide.
      if (x > left) Join(parts, {left, y, std::min(x, w_) - left, std::min(kTile, h_ - y)});
    }
  }
  return parts;
}

}  // namespace engine
