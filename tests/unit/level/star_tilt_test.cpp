/*
 * Checks a grid on which one tilt moves all stars that are free to go, until they reach the layout
 * that Solve sets. Tilt returns whether anything moved, and saves are lists of rows.
 */
#include "game/levels/levelext/rm_hallext/star_tilt.h"

#include <gtest/gtest.h>

namespace game::hallext {
namespace star_tilt_test {

using engine::Value;
using enum StarTilt::Way;

TEST(StarTilt, FivePressesEndWhereTheSkipDoes) {
  StarTilt stars, skipped;
  for (const auto way : {kLeft, kRight, kUp, kLeft, kUp}) {
    EXPECT_FALSE(stars.IsWon());
    EXPECT_TRUE(stars.Tilt(way));
  }
  skipped.Solve();
  EXPECT_TRUE(stars.IsWon());
  EXPECT_EQ(stars.Save(), skipped.Save());
}

TEST(StarTilt, StarsGoOneCellAndStopAtEdgesWallsAndEachOther) {
  StarTilt stars;
  ASSERT_TRUE(stars.Tilt(kLeft));
  EXPECT_EQ(stars.Save()[2], Value({1, 0, 6, 0, 0}));
  ASSERT_TRUE(stars.Tilt(kLeft));
  // The second tilt still moved something; the third moves nothing, so it must return false and
  // leave the grid as it was.
  const Value stuck = stars.Save();
  EXPECT_FALSE(stars.Tilt(kLeft));
  EXPECT_EQ(stars.Save(), stuck);
  ASSERT_TRUE(stars.Tilt(kRight));
  // The 1 goes back a single cell, from column 0 to 1, and stops beside the 6.
  EXPECT_EQ(stars.Save()[2], Value({0, 1, 6, 0, 0}));
}

TEST(StarTilt, ADamagedSaveBeginsAnew) {
  StarTilt moved, won;
  moved.Tilt(kLeft);
  won.Solve();
  // Changes one cell of a good save. After the left tilt the 1 is at row 2, column 0, so with(0,
  // 1, 1) doubles it and with(2, 0, 0) removes it; column 5 makes a row too long.
  const auto with = [&](size_t row, size_t column, const Value& cell) {
    Value saved = moved.Save();
    saved[row][column] = cell;
    return saved;
  };
  for (const Value& saved :
       {Value("stars"), Value({1, 2, 3, 4, 5}), with(0, 0, 0), with(0, 1, 1), with(2, 0, 0),
        with(0, 1, 7), with(0, 1, -1), with(0, 1, "0"), with(0, 5, 0), won.Save()}) {
    StarTilt stars = moved;
    stars.Load(saved);
    EXPECT_EQ(stars.Save(), StarTilt().Save()) << saved;
  }
  // A good save must also replace a grid that is already won.
  won.Load(moved.Save());
  EXPECT_EQ(won.Save(), moved.Save());
}

}  // namespace star_tilt_test
}  // namespace game::hallext
