/*
 * Works out where an amulet may go and moves it by swapping two entries of slots_, so each amulet
 * stays in exactly one slot.
 */
#include "game/levels/level/rm_nearcastle/amulet_ring.h"

#include <algorithm>

namespace game::nearcastle {

int AmuletRing::SlotOf(int amulet) const {
  return static_cast<int>(std::ranges::find(slots_, amulet) - slots_.begin()) + 1;
}

std::vector<int> AmuletRing::Reachable(int amulet) const {
  const int from = SlotOf(amulet);
  std::vector<int> slots{from - kAmulets};
  // An outer slot leads only to the one six lower. From slot 6 the choices are 12, 6 % 6 + 1 = 1
  // and (6 + 4) % 6 + 1 = 5.
  if (from <= kAmulets) slots = {from + kAmulets, from % kAmulets + 1, (from + 4) % kAmulets + 1};
  std::erase_if(slots, [this](int slot) { return slots_.at(static_cast<size_t>(slot - 1)) != 0; });
  return slots;
}

bool AmuletRing::Slide(int amulet, int slot) {
  if (std::ranges::count(Reachable(amulet), slot) == 0) return false;
  std::iter_swap(slots_.begin() + SlotOf(amulet) - 1, slots_.begin() + slot - 1);
  return true;
}

void AmuletRing::Load(const engine::Value& saved) {
  Reset();
  // Only a rearrangement of the same twelve numbers is taken; otherwise the start set by Reset
  // stays.
  if (!saved.is_array() || !std::ranges::is_permutation(saved, Save())) return;
  slots_ = saved.get<Slots>();
}

}  // namespace game::nearcastle
