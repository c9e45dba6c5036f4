#pragma once

#include <array>
#include <vector>

#include "platform/value.h"

namespace game::cache {

/// The lock of the cache: on three boards, one behind the other, a figure pushes boxes onto their
/// targets. It can't pull, and it can't push two at once.
class Crates {
 public:
  static constexpr int kLevels = 3;

  /// Levels, rows and columns are counted from 1.
  struct Cell {
    int row = 0, column = 0;
    friend bool operator==(const Cell&, const Cell&) = default;
  };
  enum Way { kRight = 1, kUp, kLeft, kDown };

  Crates() { Reset(); }
  void Reset();  // every board; the level stays
  void Solve();
  bool IsWon() const { return level_ == kLevels && IsLevelWon(); }
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, if that is no game still to be won

  int level() const { return level_; }
  bool IsLevelWon() const { return IsSolved(level_); }
  void NextLevel();

  // Of the present level.
  Cell size() const;
  Cell player() const { return At(level_).player; }
  const std::vector<Cell>& boxes() const { return At(level_).boxes; }  // each keeps its place here
  bool IsTarget(Cell cell) const;
  bool CanMove(Way way) const;
  void Move(Way way);

 private:
  struct Board {
    Cell player;
    std::vector<Cell> boxes;
  };
  const Board& At(int level) const { return boards_.at(static_cast<size_t>(level - 1)); }
  Board& At(int level) { return boards_.at(static_cast<size_t>(level - 1)); }
  bool IsSolved(int level) const;
  bool LoadBoard(int level, const engine::Value& rows);

  std::array<Board, kLevels> boards_;
  int level_ = 1;
};

}  // namespace game::cache
