#pragma once

#include <array>
#include <vector>

#include "platform/value.h"

namespace game::nearcastle {

/// Six amulets on twelve slots. Slots 1 to 6 form a ring, and from each a spoke leads out to the
/// slot six higher, which is the home of the amulet with its number. All count from 1.
class AmuletRing {
 public:
  static constexpr int kAmulets = 6, kSlots = 12;

  AmuletRing() { Reset(); }

  void Reset() { slots_ = {0, 0, 0, 0, 0, 0, 2, 5, 4, 6, 1, 3}; }
  void Solve() { slots_ = kAllHome; }
  bool IsWon() const { return slots_ == kAllHome; }

  int SlotOf(int amulet) const;
  bool IsHome(int amulet) const { return SlotOf(amulet) == kAmulets + amulet; }
  std::vector<int> Reachable(int amulet) const;  // the empty slots one step away
  bool Slide(int amulet, int slot);              // false when it can't go there

  engine::Value Save() const { return slots_; }
  void Load(const engine::Value& saved);

 private:
  using Slots = std::array<int, kSlots>;  // the amulet in each, or 0
  static constexpr Slots kAllHome{0, 0, 0, 0, 0, 0, 1, 2, 3, 4, 5, 6};

  Slots slots_;
};

}  // namespace game::nearcastle
