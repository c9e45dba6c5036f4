/*
 * Holds the rules of the sliding stars as a 5 by 5 grid: 0 is empty, 1 to 6 are stars and 9 is a
 * wall. Tilt changes it move by move, and Load accepts a saved grid after checking it whole.
 */
#include "game/levels/levelext/rm_hallext/star_tilt.h"

#include <algorithm>
#include <utility>

namespace game::hallext {

void StarTilt::Reset() {
  grid_ = {{{9, 0, 0, 0, 9},  //
            {9, 0, 9, 4, 9},
            {0, 1, 0, 6, 0},
            {9, 2, 0, 9, 5},
            {9, 9, 3, 0, 9}}};
}

void StarTilt::Solve() {
  grid_ = {{{9, 1, 4, 6, 9},  //
            {9, 2, 9, 5, 9},
            {0, 0, 0, 0, 0},
            {9, 0, 3, 9, 0},
            {9, 9, 0, 0, 9}}};
}

bool StarTilt::IsWon() const { return std::ranges::count(grid_[kSide / 2], kEmpty) == kSide; }

void StarTilt::Load(const engine::Value& saved) {
  // Resetting first means every early return below leaves the starting grid.
  Reset();
  const auto is_line = [](const engine::Value& v) { return v.is_array() && v.size() == kSide; };
  if (!is_line(saved) || !std::all_of(saved.begin(), saved.end(), is_line)) return;

  StarTilt read;
  for (size_t row = 0; row < kSide; ++row) {
    for (size_t column = 0; column < kSide; ++column) {
      const engine::Value& cell = saved[row][column];
      if (!cell.is_number_integer() || cell < kEmpty || (cell > kStars && cell != kWall)) return;
      read.grid_[row][column] = cell.get<int>();
    }
  }
  // Callers use Find(star).front(), so a missing star must be refused here.
  for (int star = 1; star <= kStars; ++star) {
    if (read.Find(star).size() != 1) return;
  }
  if (read.Find(kWall) == Find(kWall) && !read.IsWon()) *this = read;
}

std::vector<StarTilt::Cell> StarTilt::Find(int what) const {
  std::vector<Cell> cells;
  for (size_t row = 0; row < kSide; ++row) {
    for (size_t column = 0; column < kSide; ++column) {
      if (grid_[row][column] == what) cells.push_back({int(row), int(column)});
    }
  }
  return cells;
}

/// The foremost stars go first, so that a line of them slides together.
bool StarTilt::Tilt(Way way) {
  const int down = (way == Way::kDown) - (way == Way::kUp),
            right = (way == Way::kRight) - (way == Way::kLeft);
  bool moved = false;
  for (int i = 0; i < kSide * kSide; ++i) {
    // Down and right scan backwards. Tilting {0, 1, 0, 6, 0} right moves 6 first, then 1, giving
    // {0, 0, 1, 0, 6}. A moved star lands on an index already passed, so it goes one cell at most.
    const int index = down + right > 0 ? kSide * kSide - 1 - i : i;
    const Cell from{index / kSide, index % kSide}, to{from.row + down, from.column + right};
    if (At(from) == kEmpty || At(from) == kWall) continue;
    if (std::min(to.row, to.column) < 0 || std::max(to.row, to.column) >= kSide) continue;
    if (At(to) != kEmpty) continue;
    std::swap(At(from), At(to));
    moved = true;
  }
  return moved;
}

int& StarTilt::At(Cell cell) { return grid_[size_t(cell.row)][size_t(cell.column)]; }

}  // namespace game::hallext
