/*
 * Checks turning pieces, taking pairs of figures and refusing damaged saves, and ends with the
 * scraps of another room. The first two tests pass the state through a save between steps, so they
 * cover what Load restores along with the moves.
 */
#include "game/levels/level/mg_ravenplans/plans.h"

#include <gtest/gtest.h>

#include "game/levels/level/rm_kingroom/scraps.h"

namespace game::ravenplans {
namespace plans_test {

using engine::Value;

Plans Reloaded(const Plans& plans) {
  Plans loaded;
  loaded.Load(Value::parse(plans.Save().dump()));
  return loaded;
}

TEST(Plans, APieceSwingsThroughUprightAndKeepsItsWayInASave) {
  Plans plans;
  // The swing goes in steps of 0.15 between 0.3 and -0.3. Upright, 0.0, is passed in both
  // directions, so the angle alone can't tell the next turn and the save must hold the direction
  // too.
  for (const double angle : {0.15, 0.0, -0.15, -0.3, -0.15, 0.0, 0.15, 0.3, 0.15}) {
    plans.TurnPiece(1);
    plans = Reloaded(plans);
    EXPECT_EQ(plans.Angle(1), angle);
  }
}

TEST(Plans, APairIsTwoEqualFiguresThatAreStillThere) {
  Plans plans;
  // Naming one place twice is no pair, since a figure can't be matched with itself.
  EXPECT_FALSE(plans.IsPair({1, 2, 3}, {1, 2, 3}));
  EXPECT_FALSE(plans.IsPair({1, 2, 3}, {1, 2, 2}));
  plans.TakePair({1, 2, 3}, {1, 6, 3});
  plans = Reloaded(plans);
  EXPECT_FALSE(plans.IsPair({1, 2, 3}, {1, 6, 3}));
  EXPECT_TRUE(plans.IsPair({1, 3, 2}, {1, 4, 1}));
}

TEST(Plans, ADamagedSaveBeginsAnew) {
  Plans played;
  played.TurnPiece(2);
  const std::pair<const char*, Value> damages[] = {
      {"/level", 5},        {"/lvl", "none"},
      {"/lvl/0/0/0", 0.31}, {"/lvl/0/1/0", "r"},  // on beyond the end of its swing
      {"/lvl/0/2/0", 0},    {"/lvl/1/0/0/0", 0},  // half a pair
      {"/lvl/1/0/0/2", 3},  {"/lvl/2/0", 8},
      {"/lvl/2/12", 1},     {"/lvl/0/0", std::vector<int>(12)}};  // nothing left to turn
  for (const auto& [where, value] : damages) {
    Value saved = played.Save();
    saved[Value::json_pointer(where)] = value;
    Plans plans = played;
    plans.Load(saved);
    EXPECT_EQ(plans.Save(), Plans().Save()) << where;
  }
}

TEST(Scraps, OnlyAnUnfinishedListOfSixFlagsIsLoaded) {
  kingroom::Scraps scraps;
  scraps.Load(Value::parse("[0,1,0,0,1,0]"));
  // Scraps are numbered from 1: the fifth flag is set here, the sixth is not.
  EXPECT_TRUE(scraps.IsPlaced(5));
  for (const char* saved : {"[1,1,1,1,1,1]", "[0,1,0,0,1]", "[0,1,0,0,1,2]", "{}"}) {
    scraps.Load(Value::parse(saved));
    EXPECT_EQ(scraps.Save(), Value::parse("[0,0,0,0,0,0]")) << saved;
  }
}

}  // namespace plans_test
}  // namespace game::ravenplans
