#pragma once

#include "platform/value.h"

namespace game::dungeon {

/// The lock of the door: its skulls are taken in one order, and the first is gone from the start.
/// Skulls and their positions in the order are counted from 1.
class Skulls {
 public:
  static constexpr int kCount = 14;

  static int At(int position);

  void Reset() { taken_ = 1; }
  void Solve() { taken_ = kCount; }
  bool IsWon() const { return taken_ == kCount; }
  engine::Value Save() const { return {{"cur_part", taken_}}; }
  void Load(const engine::Value& saved);  // the start, if that is no unsolved state of this lock

  int taken() const { return taken_; }
  int Next() const { return IsWon() ? 0 : At(taken_ + 1); }
  bool Take(int skull);  // false: it isn't its turn

 private:
  int taken_ = 1;
};

}  // namespace game::dungeon
