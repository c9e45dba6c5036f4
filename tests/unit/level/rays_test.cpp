/*
 * Checks a puzzle in which nodes send rays along a grid until each node's power is used up. Played
 * builds a position from a short script, and the tests then ask for powers, refusals, feeding,
 * winning and saves. Powers at zero are not enough to solve a level: the nodes must be fed as
 * well.
 */
#include "game/levels/level/mg_wispy/rays.h"

#include <gtest/gtest.h>

#include <sstream>
#include <string>

namespace game::wispy {
namespace rays_test {

using engine::Value;

/// Moves such as "2l 11d": a node and the first letter of a way.
Rays Played(int level, const std::string& moves) {
  // The level is reached before any move is made, so a script acts on that level alone.
  Rays rays;
  while (rays.level() < level) rays.NextLevel();
  std::istringstream words(moves);
  int id = 0;
  for (char way = 0; words >> id >> way;) {
    // The letter's place in "ruld" is its index in kWays: "2l" toggles node 2 with kWays[2]. A
    // script with a refused move fails the test here.
    EXPECT_TRUE(rays.Toggle(id, Rays::kWays.at(std::string("ruld").find(way)))) << id << way;
  }
  return rays;
}

TEST(Rays, CountForBothNodesButNotForAnExit) {
  Rays rays = Played(1, "2l 2r 3l");
  EXPECT_EQ(rays.Power(1), 0);
  EXPECT_EQ(rays.Power(2), -1);
  EXPECT_EQ(rays.Power(3), 0);
  // The rays from 2 and 3 run side by side, each 15.18 off the line between the nodes, so their
  // heads are 30.36 apart.
  EXPECT_NEAR(rays.Head(2, Rays::kRight).y - rays.Head(3, Rays::kLeft).y, 30.36, 1e-9);
  // Toggling again takes the ray back and returns one power to both its ends: -1 to 0 and 0 to 1.
  EXPECT_TRUE(rays.Toggle(2, Rays::kRight));
  EXPECT_EQ(rays.Power(2), 0);
  EXPECT_EQ(rays.Power(3), 1);
}

TEST(Rays, AreRefusedByTheEdgeAndByACrossingRay) {
  // The crossing cases work in pairs, as the coordinate a ray keeps in one is the line that stops
  // the other. 8l runs at y 384.82, so 5 down stops at 367.225, 17.595 short, and 10 up at 393.1,
  // 8.28 short. 8 left keeps the same gaps from 10u at x 355.18 and from 5d at x 324.82.
  const struct {
    int level;
    const char* before;
    int id;
    Rays::Way way;
    double x, y;
  } cases[] = {{1, "", 2, Rays::kUp, 355.18, 33.1},
               {2, "8l", 5, Rays::kDown, 324.82, 400 - 32.775},
               {2, "8l", 10, Rays::kUp, 355.18, 400 - 6.9},
               {2, "10u", 8, Rays::kLeft, 340 + 32.775, 384.82},
               {2, "5d", 8, Rays::kLeft, 340 - 6.9, 384.82}};
  for (const auto& c : cases) {
    Rays rays = Played(c.level, c.before);
    const Value before = rays.Save();
    EXPECT_FALSE(rays.Toggle(c.id, c.way)) << c.before;
    EXPECT_EQ(rays.Save(), before);
    EXPECT_NEAR(rays.StopPoint(c.id, c.way).x, c.x, 1e-9) << c.before;
    EXPECT_NEAR(rays.StopPoint(c.id, c.way).y, c.y, 1e-9) << c.before;
  }
}

TEST(Rays, AnIslandSolvesNothing) {
  const Rays rays =
      Played(3, "3d 8u 2l 7l 15l 2d 7u 11r 15r 16l 16r 17l 12d 17u 4d 12u 4r 5d 9d 13d 18u");
  // All powers are used up, yet node 3 is cut off from the feed, so the level stays unsolved.
  for (const Rays::Node& node : rays.Nodes()) EXPECT_EQ(rays.Power(node.id), 0) << node.id;
  EXPECT_FALSE(rays.IsFed(3));
  EXPECT_TRUE(rays.IsFed(7));
  EXPECT_FALSE(rays.IsLevelSolved());
}

TEST(Rays, OnlyTheLastLevelWins) {
  const Rays first = Played(1, "2l 2r 3d 6l 5d 8l");
  EXPECT_TRUE(first.IsLevelSolved());
  EXPECT_FALSE(first.IsWon());
  // The callback answers 0 whatever it is given, which fixes the route; node 5, the one asked for,
  // comes last.
  EXPECT_EQ(first.Route(5, [](size_t) { return size_t{0}; }), (std::vector{7, 8, 5}));
  Rays solved;
  solved.Solve();
  EXPECT_TRUE(solved.IsWon());
}

TEST(Rays, AreSavedAndRefuseWhatPlayCantLeadTo) {
  // 8l also marks the empty cells it passes, such as column 4 of row 5, with link 2, the left one
  // in "ruld" order. Power and links must therefore agree across cells, and changing one alone
  // makes the save refused.
  const Value saved = Played(2, "8l 2r").Save();
  EXPECT_EQ(saved["state"][1][5][8],
            Value::parse(R"({"id": 8, "power": 1, "links": [false, false, true, false]})"));
  EXPECT_EQ(saved["state"][1][5][4],
            Value::parse(R"({"empty": true, "links": [false, false, true, false]})"));
  Rays loaded;
  loaded.Load(saved);
  EXPECT_EQ(loaded.Save(), saved);

  const std::pair<const char*, Value> damages[] = {{"", 7},
                                                   {"/lvl", 4},
                                                   {"/state/2", nullptr},
                                                   {"/state/1/5/8/power", 0},
                                                   {"/state/1/5/8/id", 99},
                                                   {"/state/1/5/4/links/2", false},
                                                   {"/state/1/3/4/links/3", true},
                                                   {"", Played(1, "2l 2r 3d 6l 5d 8l").Save()}};
  for (const auto& [path, value] : damages) {
    Value damaged = saved;
    damaged[Value::json_pointer(path)] = value;
    loaded.Load(damaged);
    EXPECT_EQ(loaded.Save(), Rays().Save()) << path;
  }
}

}  // namespace rays_test
}  // namespace game::wispy
