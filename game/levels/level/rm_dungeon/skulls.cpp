/*
 * Keeps the order in which the skulls leave the ring and checks each attempt against it.
 */
#include "game/levels/level/rm_dungeon/skulls.h"

#include <array>

namespace game::dungeon {

// Position 1 gives skull 13 and position 14 gives skull 9. A position outside 1 to 14 makes at()
// throw.
int Skulls::At(int position) {
  constexpr std::array<int, kCount> kOrder{13, 10, 1, 5, 7, 11, 12, 2, 6, 3, 8, 14, 4, 9};
  return kOrder.at(static_cast<size_t>(position - 1));
}

// Accepts 1 to 13 exactly; 14, 0 or 2.5 match no position and leave the start.
void Skulls::Load(const engine::Value& saved) {
  Reset();
  const auto taken = engine::AsNumber(engine::Field(saved, "cur_part"));
  for (int position = 1; position < kCount; ++position) {
    if (taken == position) taken_ = position;
  }
}

bool Skulls::Take(int skull) {
  // From the start Next() is At(2), so skull 10 is accepted and then skull 1. The win is tested
  // first because Next() is 0 by then.
  if (IsWon() || skull != Next()) return false;
  ++taken_;
  return true;
}

}  // namespace game::dungeon
