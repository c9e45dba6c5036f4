/*
 * Slides amulets around a ring of twelve slots and loads saves of it. A save that is refused must
 * leave the ring as a new one has it.
 */
#include "game/levels/level/rm_nearcastle/amulet_ring.h"

#include <gtest/gtest.h>

namespace game::nearcastle {
namespace amulet_ring_test {

using engine::Value;
using Slots = std::vector<int>;

TEST(AmuletRing, AnAmuletGoesOneStepToAnEmptySlot) {
  AmuletRing ring;
  EXPECT_EQ(ring.Reachable(1), Slots{5});
  EXPECT_FALSE(ring.Slide(1, 4));
  ASSERT_TRUE(ring.Slide(1, 5));
  EXPECT_EQ(ring.Reachable(1), (Slots{11, 6, 4}));
  ASSERT_TRUE(ring.Slide(1, 6));
  EXPECT_EQ(ring.Reachable(1), (Slots{1, 5}));  // the ring closes, and 12 is taken
  EXPECT_EQ(ring.Reachable(3), Slots{});
  ASSERT_TRUE(ring.Slide(1, 1));
  EXPECT_EQ(ring.Reachable(1), (Slots{2, 6}));
}

TEST(AmuletRing, OnlyASoundSaveIsLoaded) {
  // Twelve entries hold amulets 1 to 6 once each and 0 elsewhere. The damaged rows are too short,
  // repeat or miss an amulet, or hold something that isn't a whole number.
  const Value sound = Value::parse("[0,0,0,0,1,0,2,5,4,6,0,3]");
  for (const char* damaged :
       {"7", "{}", "[2,5,4,6,1,3]", "[0,0,0,0,1,0,2,5,4,6,1,3]", "[0,0,0,0,0,0,2,5,4,6,7,3]",
        "[0,0,0,0,0,0,2,5,4,6,1.5,3]", R"([0,0,0,0,0,0,2,5,4,6,"1",3])"}) {
    AmuletRing ring;
    ring.Load(sound);
    EXPECT_EQ(ring.Save(), sound);
    ring.Load(Value::parse(damaged));
    EXPECT_EQ(ring.Save(), AmuletRing().Save()) << damaged;
  }
}

}  // namespace amulet_ring_test
}  // namespace game::nearcastle
