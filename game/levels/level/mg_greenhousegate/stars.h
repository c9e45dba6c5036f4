#pragma once

#include <array>

#include "platform/value.h"

namespace game::greenhousegate {

/// Three boards of stars. One jumps over its neighbour into the hole behind it, the neighbour goes
/// and a light comes on. A board is won when all its lights burn, which leaves one star.
class Stars {
 public:
  static constexpr int kLevels = 3, kRows = 5, kColumns = 7, kLights = 15;
  enum Content { kHole = 0, kStar = 1, kWall = 9 };
  enum Light { kUnused = 0, kDark = 1, kLit = 2 };
  struct Cell {
    int row, column;  // from 1
    bool operator==(const Cell&) const = default;
  };

  Stars() { Reset(); }
  void Reset();  // the level stays
  void Solve();
  bool IsWon() const { return level_ == kLevels && IsLevelWon(); }
  engine::Value Save() const;
  void Load(const engine::Value& saved);

  int level() const { return level_; }
  int At(Cell cell) const { return elements_[level_ - 1][cell.row - 1][cell.column - 1]; }
  int LightAt(int number) const { return lights_[level_ - 1][number - 1]; }

  static Cell Between(Cell from, Cell to);
  bool CanJump(Cell from, Cell to) const;
  int Jump(Cell from, Cell to);  // gives the number of the light that comes on
  void LightAll();
  bool IsLevelWon() const;
  void NextLevel() { ++level_; }

 private:
  using Board = std::array<std::array<int, kColumns>, kRows>;
  using Lights = std::array<int, kLights>;

  void Put(Cell cell, Content content) {
    elements_[level_ - 1][cell.row - 1][cell.column - 1] = content;
  }

  int level_ = 1;
  std::array<Board, kLevels> elements_;
  std::array<Lights, kLevels> lights_;
};

}  // namespace game::greenhousegate
