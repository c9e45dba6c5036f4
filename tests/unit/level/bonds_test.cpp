/*
 * Moves lamps that are joined by ropes, looks for the places where the ropes cross, and loads
 * saves of the lamps and of a row of five chips. MoveLamp returns false for a place it refuses,
 * and a damaged save brings the starting places or chips back.
 */
#include "game/levels/levelext/rm_teacherofficeext/bonds.h"

#include <gtest/gtest.h>

namespace game::teacherofficeext {
namespace bonds_test {

using engine::Point;
using engine::Value;

TEST(Bonds, SeventeenPairsCrossAtTheStart) {
  const Bonds bonds;
  int crossings = 0;
  for (int rope = 0; rope < Bonds::kLamps; ++rope) {
    // other stays below rope, so a pair is counted once.
    for (int other = 0; other < rope; ++other) crossings += bonds.Crossing(rope, other).has_value();
    EXPECT_EQ(bonds.IsFree(rope), rope == 5) << rope;
  }
  EXPECT_EQ(crossings, 17);
}

TEST(Bonds, AnUprightRopeCrossesToo) {
  Bonds bonds;
  ASSERT_TRUE(bonds.MoveLamp(4, {220, 40}) && bonds.MoveLamp(3, {-150, -30}) &&
              bonds.MoveLamp(0, {100, 100}) && bonds.MoveLamp(1, {100, -100}));
  // Lamps 0 and 1 share x = 100, where a slope would divide by zero. The rope from (-150, -30) to
  // (220, 40) passes there at -30 + 250 * 70 / 370 = 17.3.
  ASSERT_TRUE(bonds.Crossing(0, 3));
  EXPECT_NEAR(bonds.Crossing(0, 3)->y, 17.3, 0.01);
}

TEST(Bonds, ALampKeepsOnTheBoardAndOffTheOthers) {
  Bonds bonds;
  for (const Point to : {Point{250, 0}, Point{0, -250}, Point{69, -130}}) {
    EXPECT_FALSE(bonds.MoveLamp(0, to));
  }
  EXPECT_TRUE(bonds.MoveLamp(0, {69, -130.01}));
}

TEST(Bonds, ADamagedSaveBeginsItsLevelAnew) {
  Bonds moved;
  moved.MoveLamp(0, {0, 0});
  moved.SettleLamps();
  Value few = moved.Save(), outside = few, heaped = few;
  few["lamp"].erase(8);
  outside["lamp"][3]["x"] = 900;
  heaped["lamp"][3] = heaped["lamp"][4];

  Bonds bonds;
  bonds.Load(moved.Save());
  EXPECT_EQ(bonds.Lamp(0), (Point{0, 0}));
  // Lamp 0 is still at (0, 0) in the three damaged boards, so finding it at (-58, 31) shows that
  // nothing of them was taken.
  for (const Value& saved : {few, outside, heaped, Value(7)}) {
    bonds.Load(saved);
    EXPECT_EQ(bonds.Lamp(0), (Point{-58, 31})) << saved;
  }
  for (const char* state : {"[1,1,2,3,0]", "[1,2,3,0]", "[1,2,3,\"4\",0]", "[2,1,4,3,0]", "5"}) {
    bonds.Load({{"state", Value::parse(state)}});
    EXPECT_EQ(bonds.chips(), (Bonds::Chips{4, 1, 3, 2, 0})) << state;
  }
}

}  // namespace bonds_test
}  // namespace game::teacherofficeext
