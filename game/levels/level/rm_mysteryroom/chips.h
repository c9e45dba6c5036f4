#pragma once

#include <array>
#include <string>

#include "platform/value.h"

namespace game::mysteryroom {

/// The lock of the library: seven numbered chips slide, one cell at a time, between five studs.
class Chips {
 public:
  static constexpr int kCount = 7;

  /// Counted from 0, from the top left.
  struct Cell {
    int row = 0, column = 0;
    friend bool operator==(const Cell&, const Cell&) = default;
  };
  struct Way {
    const char* name;
    int down, right;
  };
  static constexpr std::array<Way, 4> kWays{
      {{"up", -1, 0}, {"right", 0, 1}, {"down", 1, 0}, {"left", 0, -1}}};

  Chips() { Reset(); }
  void Reset();
  void Solve();
  bool IsWon() const { return Chain() == kCount; }
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, if that is no board of this lock

  Cell CellOf(int chip) const;  // chips are counted from 1
  bool CanMove(int chip, const Way& way) const;
  void Move(int chip, const Way& way);
  /// How many chips, from the first on, are home before one that isn't.
  int Chain() const;

 private:
  std::string cells_;  // row by row
};

}  // namespace game::mysteryroom
