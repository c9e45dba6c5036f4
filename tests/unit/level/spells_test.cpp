/*
 * Checks a game of three levels, each with its own 3 by 3 field. Buttons are pressed on the
 * current level, NextLevel moves on, and the game is won on the third. A save keeps all three
 * fields and the level.
 */
#include "game/levels/level/mg_removespels/spells.h"

#include <gtest/gtest.h>

namespace game {
namespace spells_test {

using engine::Value;
using removespels::Spells;

// Leaves presses behind on two levels, so that a save has to carry the earlier field as well as
// the current one.
Spells OnSecondLevel() {
  Spells spells;
  spells.Press(8);
  spells.Press(16);
  spells.NextLevel();
  spells.Press(6);
  return spells;
}

TEST(Spells, ASaveHoldsEachFieldByRows) {
  const Value saved = OnSecondLevel().Save();
  EXPECT_EQ(saved, Value::parse(R"({"lvl": 2, "state": [[[0,0,0],[0,1,0],[0,0,0]],
      [[0,1,0],[0,0,1],[0,0,0]], [[0,0,0],[0,0,0],[0,0,0]]]})"));
  Spells loaded;
  loaded.Load(saved);
  EXPECT_EQ(loaded.Save(), saved);
}

TEST(Spells, AResetKeepsTheLevelAndTheGameCanStillBeWon) {
  Spells spells = OnSecondLevel();
  spells.Reset();
  EXPECT_EQ(spells.level(), 2);
  for (const int button : {1, 2, 7}) spells.Press(button);
  EXPECT_TRUE(spells.IsLevelWon());
  // Winning level 2 is not winning the game; that takes the third level too.
  EXPECT_FALSE(spells.IsWon());
  spells.NextLevel();
  for (const int button : {12, 7, 8, 10}) spells.Press(button);
  EXPECT_TRUE(spells.IsWon());
}

TEST(Spells, ADamagedSaveBeginsAnew) {
  const std::pair<const char*, const char*> damages[] = {
      {"", "7"},
      {"/lvl", "4"},
      {"/lvl", "1.5"},
      {"/state", R"({"a": 1})"},
      {"/state/1/0", "[0,1]"},
      {"/state/1/0/0", "2"},
      {"/state/1", "[[1,0,1],[0,0,0],[1,0,1]]"},  // won without a press
      {"/state/2", "[[1,1,1],[1,0,1],[1,1,1]]"},  // the next level too
  };
  for (const auto& [path, value] : damages) {
    Value saved = OnSecondLevel().Save();
    saved[Value::json_pointer(path)] = Value::parse(value);
    // Play is already on level 2, so a Load that ignored the bad save would keep that level and
    // fail the check.
    Spells spells = OnSecondLevel();
    spells.Load(saved);
    EXPECT_EQ(spells.Save(), Spells().Save()) << path << " = " << value;
  }
}

}  // namespace spells_test
}  // namespace game
