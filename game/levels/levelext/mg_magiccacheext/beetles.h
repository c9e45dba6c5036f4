#pragma once

#include <array>
#include <optional>

#include "platform/value.h"

namespace game::magiccacheext {

/// Five beetles and a butterfly, each of which slides until something stops it. Every flower wants
/// a beetle, no matter which; the butterfly is only there to be bumped into.
class Beetles {
 public:
  static constexpr int kBeetles = 5, kButterfly = 6;  // the pieces are counted from 1

  /// From 1, at the top left.
  struct Cell {
    int row = 0, column = 0;
    friend bool operator==(const Cell&, const Cell&) = default;
  };
  enum Way { kUp = 1, kRight, kDown, kLeft };

  Beetles() { Reset(); }
  void Reset();
  void Solve();  // takes the butterfly off; a board that is won stays as it is
  bool IsWon() const;
  engine::Value Save() const { return grid_; }
  void Load(const engine::Value& saved);  // the start, unless play can have led there

  std::optional<Cell> Find(int piece) const;
  bool CanMove(int piece, Way way) const;
  void Slide(int piece, Way way);

 private:
  using Grid = std::array<std::array<int, 9>, 9>;

  int& At(Cell cell) { return grid_.at(cell.row - 1).at(cell.column - 1); }
  int Holds(Cell cell) const;  // beyond the edge is wall

  Grid grid_{};
};

}  // namespace game::magiccacheext
