/*
 * Plays the path puzzle of Paths without a scene: a path is begun at one of its two chips,
 * extended cell by cell and joined at the other chip. The same object is then saved and loaded,
 * and a board that no game could have left must come back as a new one.
 */
#include <gtest/gtest.h>

#include "game/levels/level/mg_throne/paths.h"

namespace game {
namespace throne_paths_test {

using engine::Value;
using throne::Cell;
using throne::Paths;

// Leaves a nearly full board that isn't won. A won board doesn't outlast Load, as the last test
// shows, so the save tests need this one.
Paths AllButGreen() {
  Paths paths;
  paths.Solve();
  paths.Erase(7);
  return paths;
}

TEST(ThronePaths, TheSolutionFillsTheBoard) {
  Paths paths;
  paths.Solve();
  EXPECT_TRUE(paths.IsWon());
  const Value names = paths.Save()["line_names"];
  EXPECT_EQ(names.dump().find("000"), std::string::npos);
  EXPECT_EQ(names[0][0], "4_ld");
  EXPECT_EQ(names[8][0], "4_dr");
  EXPECT_EQ(names[0][6], "3_ur");
  EXPECT_EQ(names[4][5], "1_ru");
}

TEST(ThronePaths, AHeadOnlyEntersAFreeNeighbourOrItsPartner) {
  Paths paths;
  paths.Begin(1, 1);
  ASSERT_TRUE(paths.Extend(1, {2, 6}));
  paths.Begin(3, 2);
  for (const Cell cell : {Cell{0, 8}, {1, 9}, {2, 7}, {3, 8}}) EXPECT_FALSE(paths.Extend(3, cell));
  ASSERT_TRUE(paths.Extend(3, {1, 7}));
  for (const Cell cell : {Cell{1, 7}, {1, 8}, {1, 6}}) EXPECT_FALSE(paths.Extend(3, cell));
  // Path 3 enters {1, 7} going left. The code needs the way out as well, so it becomes "ld" only
  // with the step down to {2, 7}.
  EXPECT_EQ(paths.Code({1, 7}), "");
  ASSERT_TRUE(paths.Extend(3, {2, 7}));
  EXPECT_TRUE(paths.IsJoined(3));
  EXPECT_EQ(paths.Code({1, 7}), "ld");
  EXPECT_FALSE(paths.Extend(3, {3, 7}));

  // Beginning at the other chip drops the cells laid so far, while {2, 6} still belongs to path 1.
  paths.Begin(3, 1);
  EXPECT_EQ(paths.At({1, 7}), 0);
  EXPECT_FALSE(paths.Extend(3, {2, 6}));
}

TEST(ThronePaths, APathThatPassesItsOwnChipComesBackFromTheSave) {
  Paths paths = AllButGreen(), loaded;
  paths.Erase(6);
  paths.Begin(7, 1);
  for (const Cell cell : {Cell{7, 2}, {7, 3}, {8, 3}, {8, 4}, {8, 5}, {8, 6}, {8, 7}, {8, 8}}) {
    ASSERT_TRUE(paths.Extend(7, cell));
  }
  loaded.Load(paths.Save());
  EXPECT_EQ(loaded.Save(), paths.Save());
}

TEST(ThronePaths, WhatNoGameLeavesBehindBeginsAnew) {
  const std::pair<const char*, Value> damages[] = {
      {"/check/6", true},       {"/check/0", false},         {"/field/7/2", 7},
      {"/field/0/5", 0},        {"/line_names/0/0", "4_lu"}, {"/line_names/0/6", "3_ux"},
      {"/line_names/1", "XXX"}, {"/line_names", nullptr},    {"", 3}};
  for (const auto& [where, what] : damages) {
    Paths paths = AllButGreen();
    Value saved = paths.Save();
    saved[Value::json_pointer(where)] = what;
    paths.Load(saved);
    EXPECT_EQ(paths.Save(), Paths().Save()) << where;
  }
  Paths won;
  won.Solve();
  won.Load(won.Save());
  EXPECT_FALSE(won.IsWon());
}

}  // namespace throne_paths_test
}  // namespace game
