#pragma once

#include <algorithm>
#include <array>

#include "platform/value.h"

namespace game::kingroom {

/// The scraps of a torn portrait, counted from 1. Each has a place of its own, in any order.
class Scraps {
 public:
  static constexpr int kCount = 6;

  void Reset() { placed_.fill(0); }
  void Solve() { placed_.fill(1); }
  bool IsWon() const { return std::ranges::count(placed_, 1) == kCount; }

  engine::Value Save() const { return placed_; }
  /// The start, if that is no portrait still to be finished.
  void Load(const engine::Value& saved) {
    Reset();
    if (!saved.is_array() || saved.size() != placed_.size()) return;
    std::ranges::transform(saved, placed_.begin(), [](const auto& flag) { return flag == 1; });
    if (IsWon() || Save() != saved) Reset();
  }

  bool IsPlaced(int scrap) const { return placed_.at(static_cast<size_t>(scrap - 1)) == 1; }
  void Place(int scrap) { placed_.at(static_cast<size_t>(scrap - 1)) = 1; }

 private:
  std::array<int, kCount> placed_{};
};

}  // namespace game::kingroom
