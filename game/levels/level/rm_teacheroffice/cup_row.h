#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "platform/value.h"

namespace game::teacheroffice {

/// Four cups on four stands; any two may change places.
struct CupRow {
  using Order = std::array<int, 4>;  // the cup on each stand
  static constexpr Order kStart{1, 2, 3, 4}, kWin{4, 1, 2, 3};

  /// Nothing unless each cup stands there once.
  static std::optional<CupRow> From(const engine::Value& saved) {
    Order order = kStart;
    do {
      if (saved == engine::Value(order)) return CupRow{order};
    } while (std::ranges::next_permutation(order).found);
    return std::nullopt;
  }

  void Swap(int cup, int other) {
    std::iter_swap(std::ranges::find(order, cup), std::ranges::find(order, other));
  }

  bool IsInOrder() const { return order == kWin; }

  /// On the first stand that is wrong: the cup that is there, and the one that should be.
  std::optional<std::pair<int, int>> FirstWrong() const {
    const auto [is, should] = std::ranges::mismatch(order, kWin);
    if (is == order.end()) return std::nullopt;
    return std::pair{*is, *should};
  }

  Order order = kStart;
};

}  // namespace game::teacheroffice
