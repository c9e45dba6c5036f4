#pragma once

#include <cstdlib>

namespace game::classroom {

/// How far the microscope is out of focus. Axis 1 is x, axis 2 is y.
struct Focus {
  static constexpr int kLimit = 9;
  int x = -5, y = 6;

  int& On(int axis) { return axis == 1 ? x : y; }
  bool CanMove(int dir, int axis) const { return std::abs((axis == 1 ? x : y) + dir) <= kLimit; }
  bool IsSharp() const { return x == 0 && y == 0; }

  double OpeningAlpha() const { return (20 - std::abs(x + y)) / 20.0; }
  double StepAlpha() const { return (20 - std::abs(x) - std::abs(y)) / 20.0; }
};

}  // namespace game::classroom
