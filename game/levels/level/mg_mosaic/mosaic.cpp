/*
 * Holds the position of the tiles and decides which moves are legal, when the position is won and
 * which saves are accepted. Move only swaps a tile with an empty slot along a link, so the set of
 * numbers stays the same, and IsWon and Load both rely on that.
 */
#include "game/levels/level/mg_mosaic/mosaic.h"

#include <algorithm>
#include <utility>

namespace game::mosaic {
namespace {

using engine::Value;

// The lower slot comes first in each pair, because CanMove sorts its two slots before it looks: 9
// to 8 is found as {8, 9}.
constexpr std::array<std::pair<size_t, size_t>, 14> kLinks{{{0, 1},
                                                            {0, 5},
                                                            {5, 9},
                                                            {8, 9},
                                                            {9, 10},  // left
                                                            {1, 6},
                                                            {2, 6},
                                                            {6, 10},
                                                            {6, 11},  // through the middle
                                                            {2, 3},
                                                            {3, 4},
                                                            {3, 7},
                                                            {7, 12},
                                                            {11, 12}}};  // right
constexpr std::array<size_t, 5> kLeft{0, 1, 5, 9, 10};

}  // namespace

// With the three small slots empty, all three zeros are used up. The five left slots then hold
// tiles, and if these are all below 6 they are 1 to 5, which leaves 6 to 10 for the right.
bool Mosaic::IsWon() const {
  for (size_t slot = 0; slot < kSlots; ++slot) {
    if (IsSmall(slot) && tiles_[slot] != 0) return false;
  }
  return std::ranges::all_of(kLeft, [this](size_t slot) { return tiles_[slot] < 6; });
}

Value Mosaic::Save() const {
  Value rows;
  for (size_t slot = 0; slot < kSlots; ++slot) {
    rows[slot < 5 ? 0 : slot < 8 ? 1 : 2].push_back(tiles_[slot]);
  }
  return {{"elements", rows}};
}

// A save that is refused leaves the opening position. Comparing it with a new Save catches missing
// tiles and wrong rows, and the permutation test catches a tile that is there twice.
void Mosaic::Load(const Value& saved) {
  Reset();
  Mosaic loaded;
  size_t slot = 0;
  for (const Value& row : engine::Field(saved, "elements")) {
    for (const Value& code : row) {
      const auto known = std::find(tiles_.begin(), tiles_.end(), code);
      if (slot == kSlots || known == tiles_.end()) return;
      loaded.tiles_[slot++] = *known;
    }
  }
  if (loaded.Save() == saved && std::ranges::is_permutation(loaded.tiles_, tiles_)) *this = loaded;
}

bool Mosaic::CanMove(size_t from, size_t to) const {
  const std::pair<size_t, size_t> link = std::minmax(from, to);
  return std::ranges::count(kLinks, link) > 0 && tile(from) != 0 && tile(to) == 0;
}

bool Mosaic::Move(size_t from, size_t to) {
  if (!CanMove(from, to)) return false;
  std::swap(tiles_[from], tiles_[to]);
  return true;
}

}  // namespace game::mosaic
