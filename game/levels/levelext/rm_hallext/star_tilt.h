#pragma once

#include <array>
#include <vector>

#include "platform/value.h"

namespace game::hallext {

/// The lock of the class door: six stars slide between fixed blocks, all of them the same way and
/// one cell at a time. It opens when the middle row is empty.
class StarTilt {
 public:
  static constexpr int kSide = 5, kStars = 6, kEmpty = 0, kWall = 9;
  enum class Way { kUp = 1, kDown, kLeft, kRight };
  struct Cell {
    int row = 0, column = 0;  // from 0
    friend bool operator==(const Cell&, const Cell&) = default;
  };

  StarTilt() { Reset(); }
  void Reset();
  void Solve();
  bool IsWon() const;
  engine::Value Save() const { return grid_; }
  void Load(const engine::Value& saved);  // the start, if that is no unsolved state of this lock

  /// The cells of the walls or of one star, in reading order.
  std::vector<Cell> Find(int what) const;
  bool Tilt(Way way);  // false: no star can move

 private:
  int& At(Cell cell);

  std::array<std::array<int, kSide>, kSide> grid_;
};

}  // namespace game::hallext
