/*
 * Checks a layout of 25 plates whose sides can link: the starting shuffle, winning, finding the
 * plate near a drop point, and saving. Lit sums the linked sides over the whole board, so one
 * number stands for the layout.
 */
#include "game/levels/level/rm_class/plates.h"

#include <gtest/gtest.h>

#include <functional>

namespace game::classroom {
namespace plates_test {

using engine::Value;

// Plates are numbered from 1, so the default 0 means that none is lifted.
int Lit(const Plates& plates, int lifted = 0) {
  int lit = 0;
  for (int plate = 1; plate <= Plates::kCount; ++plate) {
    for (int side = 1; side <= Plates::kSides; ++side) lit += plates.IsLinked(plate, side, lifted);
  }
  return lit;
}

TEST(Plates, BeginShuffled) {
  const Value saved = Plates().Save();
  std::vector<int> read;
  for (const Value& row : saved["state"][0]) {
    for (const Value& cell : row) {
      // A cell without a plate is saved as false.
      if (cell != false) read.push_back(cell);
    }
  }
  EXPECT_EQ(read, (std::vector{12, 1,  5,  2,  6,  3,  4,  19, 15, 8,  16, 9, 13,
                               7,  10, 18, 11, 17, 22, 23, 20, 24, 14, 25, 21}));
  // 12 is also the first plate read above, so row 0 holds no plate at all.
  EXPECT_EQ(saved["state"][0][1][5], 12);
  EXPECT_EQ(Lit(Plates()), 28);
}

TEST(Plates, OnlyTheirCrystalsCount) {
  Plates plates;
  plates.Solve();
  EXPECT_EQ(Lit(plates), 48);
  // Lifting plate 13 costs eight linked sides, 48 - 40.
  EXPECT_EQ(Lit(plates, 13), 40);
  // Plates 2 and 24 can stand in for each other, so a win doesn't need each number in its own
  // cell.
  plates.Swap(2, 24);
  EXPECT_TRUE(plates.IsWon());
  plates.Swap(2, 7);  // the same sides, another kind
  EXPECT_FALSE(plates.IsWon());
}

TEST(Plates, ADropFindsTheNearestCellWithinReach) {
  const Plates plates;
  EXPECT_EQ(plates.PlateNear({0, -154}), 12);
  EXPECT_EQ(plates.PlateNear({0, -155}), std::nullopt);
  EXPECT_EQ(plates.PlateNear({0, -84}), 6);
  EXPECT_EQ(plates.PlateNear({0, -85}), 12);  // halfway
}

TEST(Plates, AreSavedAndRefuseWhatIsNoLayout) {
  Plates moved;
  moved.Swap(12, 1);
  Plates loaded;
  loaded.Load(moved.Save());
  EXPECT_EQ(loaded.Save(), moved.Save());

  Plates won;
  won.Solve();
  // The changes are made to a good save. 4e12 is too large for a 32-bit int, and the std::swap
  // puts plate 12 into the corner cell, which belongs to no plate.
  const std::function<void(Value&)> damages[] = {
      [](Value& saved) { saved = 7; },
      [](Value& saved) { saved["lvl"] = 2; },
      [](Value& saved) { saved["state"] = "none"; },
      [](Value& saved) { saved["state"][0].erase(5); },
      [](Value& saved) { saved["state"][0][1][5] = 26; },
      [](Value& saved) { saved["state"][0][1][5] = 4e12; },
      [](Value& saved) { saved["state"][0][1][5] = 13; },  // twice
      [](Value& saved) { std::swap(saved["state"][0][1][5], saved["state"][0][0][0]); },
      [&](Value& saved) { saved = won.Save(); },
  };
  for (const auto& damage : damages) {
    Value saved = moved.Save();
    damage(saved);
    loaded.Load(saved);
    EXPECT_EQ(loaded.Save(), Plates().Save()) << saved;
  }
}

}  // namespace plates_test
}  // namespace game::classroom
