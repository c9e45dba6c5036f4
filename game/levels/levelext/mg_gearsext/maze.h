#pragma once

#include <array>
#include <optional>

#include "platform/value.h"

namespace game::gearsext {

/// A key runs along tracks from crossing to crossing. Three gears that it passes turn the whole
/// train, and six that it crosses carry a piece of the track round with them.
class Maze {
 public:
  static constexpr int kGears = 9;

  /// From 1, at the top left.
  struct Cell {
    int row = 0, column = 0;
    friend auto operator<=>(const Cell&, const Cell&) = default;
  };
  enum Way { kUp, kRight, kDown, kLeft };
  using Eighths = std::array<int, kGears>;  // of a turn, clockwise

  struct Walk {
    bool arrived = false;
    std::optional<Eighths> turned;  // a turn stands even if the walk is refused after it
  };

  void Reset();
  void Solve() { key_ = kGoal; }
  bool IsWon() const { return key_ == kGoal; }
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, unless it is a sound board

  Walk Move(Way way);
  Cell key() const { return key_; }

  std::array<double, kGears> angles{};  // as the gears are shown; saved with the board

 private:
  static constexpr Cell kStart{3, 3}, kGoal{3, 17};

  char Holds(Cell cell) const;  // beyond the edge is a gap
  Eighths TurnTrain(Cell gear, Way way);

  Cell key_ = kStart;
  Eighths values_{};
  bool turned_right_ = false;  // the last time; neither saved nor reset
};

}  // namespace game::gearsext
