/*
 * Tests the moves, the turntable, the win and the loading of ChipLock through boards written out
 * as saves. Slots count from 1 and 0 is an empty one; 1 to 4 are chips with a quarter turn each,
 * while 5 has none and blocks its slot.
 */
#include "game/levels/levelext/rm_corridorext/chip_lock.h"

#include <gtest/gtest.h>

namespace game::corridorext {
namespace chip_lock_test {

using engine::Value;

Value Board(Value slots, Value table, Value quarters) {
  return {{"part_pos", slots}, {"button_ang", table}, {"part_ang", quarters}};
}

TEST(ChipLock, TheTurntableTurnsItsChipAndBlocksTheOtherSiding) {
  ChipLock lock;
  const Value before = Board({0, 2, 1, 0, 0, 0, 0, 5, 3, 4}, 0, {1, 2, 0, 3});
  lock.Load(before);
  EXPECT_EQ(lock.FreeNeighbours(2), std::vector{1});
  // Refused, since slot 8 holds the 5; the save below still has chip 2 in slot 2.
  lock.Move(2, 8);
  lock.TurnTable();
  // Slots 8 and 10 have changed places, and chip 4 went from quarter 3 round to 0.
  EXPECT_EQ(lock.Save(), Board({0, 2, 1, 0, 0, 0, 0, 4, 3, 5}, 1, {1, 2, 0, 0}));
  lock.TurnTable();
  EXPECT_EQ(lock.Save(), before);
}

TEST(ChipLock, OnlyUprightChipsWin) {
  for (const int quarters : {0, 1}) {
    ChipLock lock;
    lock.Load(Board({4, 0, 0, 1, 0, 2, 3, 0, 0, 5}, 1, {quarters, 0, 0, 3}));
    lock.Move(1, 5);
    EXPECT_EQ(lock.IsWon(), quarters == 0);
  }
}

TEST(ChipLock, ADamagedBoardBeginsAnew) {
  const Value slots{0, 2, 1, 0, 0, 0, 0, 5, 3, 4}, upright{0, 0, 0, 0};
  for (const Value& saved :
       {Value("chips"), Board(slots, 2, upright), Board(slots, 1, upright),
        Board(slots, 0, {0, 0, 0}), Board(slots, 0, {0, 0, 0, 4}), Board(slots, 0, {0, 0, 0, 0.5}),
        Board({0, 2, 2, 0, 0, 0, 0, 5, 3, 4}, 0, upright),
        Board({0, 0, 0, 4, 1, 2, 3, 5, 0, 0}, 0, upright)}) {
    ChipLock lock;
    // Makes the lock differ from a new one, so a Load that did nothing would be noticed.
    lock.TurnTable();
    lock.Load(saved);
    EXPECT_EQ(lock.Save(), ChipLock().Save()) << saved;
  }
}

}  // namespace chip_lock_test
}  // namespace game::corridorext
