#pragma once

#include <array>

#include "platform/value.h"

namespace game::castlehall {

/// Four quarters of an emblem, counted from 0. Each turns on its way to the middle, so it must set
/// out at just the right angle. Only the attempt to join them can win.
class Emblem {
 public:
  static constexpr size_t kPieces = 4;

  Emblem() { Reset(); }
  void Reset();
  void Solve();
  bool IsWon() const { return joined_; }
  engine::Value Save() const { return angles_; }
  void Load(const engine::Value& saved);

  double angle(size_t piece) const { return angles_.at(piece); }
  void Turn(size_t piece);  // by a quarter, clockwise
  bool Join();              // false: some piece is wrong, and nothing has changed

 private:
  bool IsRight(size_t piece) const;

  std::array<double, kPieces> angles_{};
  bool joined_ = false;
};

}  // namespace game::castlehall
