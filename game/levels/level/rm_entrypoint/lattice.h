#pragma once

#include <array>
#include <vector>

#include "platform/value.h"

namespace game::entrypoint {

/// The lock of the stairs: two mazes side by side, with an emblem in each. They are moved in turn,
/// and the other one follows where its own maze lets it. Both have to reach the top.
class Lattice {
 public:
  /// Mazes are counted from 1, and so are the rows and columns of a cell.
  struct Cell {
    int row = 0, column = 0;
    friend bool operator==(const Cell&, const Cell&) = default;
  };

  Lattice() { Reset(); }
  void Reset();
  void Solve();
  bool IsWon() const;
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, if that is no state of this lock

  /// Where an emblem can stand.
  static std::vector<Cell> Nodes(int maze);

  int turn() const { return turn_; }  // whose emblem can be moved
  Cell emblem(int maze) const { return emblems_.at(static_cast<size_t>(maze - 1)); }
  bool IsHome(int maze) const;
  bool CanMove(int maze, Cell to) const;
  void Move(int maze, Cell to);

 private:
  std::array<Cell, 2> emblems_;
  int turn_ = 0;
};

}  // namespace game::entrypoint
