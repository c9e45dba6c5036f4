#pragma once

#include <algorithm>
#include <array>

#include "platform/value.h"

namespace game::antechamber {

/// A fan of eight feathers. Feathers and places count from 1, and each belongs on its own number.
class Feathers {
 public:
  static constexpr int kCount = 8;

  Feathers() { Reset(); }
  void Reset() { fan_ = {5, 2, 1, 7, 8, 3, 6, 4}; }
  void Solve() { std::ranges::sort(fan_); }
  bool IsWon() const { return std::ranges::is_sorted(fan_); }
  engine::Value Save() const { return fan_; }
  /// The start, unless it is all eight feathers with something left to do.
  void Load(const engine::Value& saved) {
    Reset();
    const engine::Value all = Save();
    if (!saved.is_array() ||
        !std::is_permutation(saved.begin(), saved.end(), all.begin(), all.end()))
      return;
    saved.get_to(fan_);
    if (IsWon()) Reset();
  }

  int PlaceOf(int feather) const {
    return static_cast<int>(std::ranges::find(fan_, feather) - fan_.begin()) + 1;
  }
  void Swap(int one, int other) {
    std::iter_swap(std::ranges::find(fan_, one), std::ranges::find(fan_, other));
  }

 private:
  std::array<int, kCount> fan_;
};

}  // namespace game::antechamber
