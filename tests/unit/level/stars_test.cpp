/*
 * Checks the board rules of Stars from outside: which jumps CanJump accepts, and which saved
 * boards Load takes over. Saves are compared whole, so a refused one shows as equality with a
 * fresh Stars.
 */
#include "game/levels/level/mg_greenhousegate/stars.h"

#include <gtest/gtest.h>

namespace stars_test {

using engine::Value;
using game::greenhousegate::Stars;

TEST(StarsTest, AStarJumpsStraightOverOneStarIntoAHole) {
  const Stars stars;
  EXPECT_TRUE(stars.CanJump({1, 2}, {3, 2}));
  // The last pair lies three rows apart, so no single star can be in the middle.
  const std::pair<Stars::Cell, Stars::Cell> refused[] = {
      {{2, 2}, {4, 2}},  // over a hole
      {{2, 2}, {2, 4}},  // over no hole, onto a star
      {{2, 5}, {2, 3}},  // onto no hole
      {{2, 5}, {3, 4}},  // askew
      {{1, 2}, {4, 2}}};
  for (const auto& [from, to] : refused)
    EXPECT_FALSE(stars.CanJump(from, to)) << to.row << to.column;
}

TEST(StarsTest, ASaveThatCouldNotBeWonOrIsWonAlreadyBeginsAnew) {
  Stars played;
  played.LightAll();
  played.NextLevel();
  played.Jump({1, 4}, {1, 6});
  Stars loaded;
  loaded.Load(played.Save());
  // A good save has to come through first, or a Load that refused everything would pass the loop
  // below.
  EXPECT_EQ(loaded.Save(), played.Save());

  const std::pair<const char*, Value> damages[] = {{"/level", 4},
                                                   {"/level", 1},
                                                   {"/elements/1/0/0", 1},
                                                   {"/elements/1/4/0", 0},
                                                   {"/elements/2/0", {9, 1}},
                                                   {"/lights/1/0", 1},
                                                   {"/lights/2/0", 2},
                                                   {"/lights", "dark"}};
  // In the first pass loaded still holds the played board, so a refused save must also wipe what
  // was there.
  for (const auto& [path, value] : damages) {
    Value saved = played.Save();
    saved[Value::json_pointer(path)] = value;
    loaded.Load(saved);
    EXPECT_EQ(loaded.Save(), Stars().Save()) << path;
  }
}

}  // namespace stars_test
