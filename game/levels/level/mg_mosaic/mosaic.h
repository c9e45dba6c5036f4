#pragma once

#include <array>

#include "platform/value.h"

namespace game::mosaic {

/// Ten tiles on two rings of slots that meet in the middle. Tiles 1 to 5 belong on the left ring
/// and the others on the right one, in any order. Slots are counted in reading order:
///
///      0   1   2   3  4
///    5       6       7
///   8  9  10   11  12
class Mosaic {
 public:
  static constexpr size_t kSlots = 13;

  Mosaic() { Reset(); }
  void Reset() { tiles_ = {3, 9, 2, 1, 0, 4, 0, 5, 0, 7, 6, 8, 10}; }
  void Solve() { tiles_ = {1, 2, 6, 7, 0, 3, 0, 8, 0, 4, 5, 9, 10}; }
  bool IsWon() const;
  engine::Value Save() const;
  void Load(const engine::Value& saved);

  static bool IsSmall(size_t slot) { return slot == 4 || slot == 6 || slot == 8; }
  int tile(size_t slot) const { return tiles_.at(slot); }  // 0: none
  bool CanMove(size_t from, size_t to) const;
  bool Move(size_t from, size_t to);  // false: it can't

 private:
  std::array<int, kSlots> tiles_{};
};

}  // namespace game::mosaic
