/*
 * Moves two emblems that take turns on a lattice, where a move of one can carry the other along.
 * Reachable asks the lattice for the moves of the emblem whose turn it is; the search for a
 * solution uses it to walk through all states, and compares them by their saved text.
 */
#include "game/levels/level/rm_entrypoint/lattice.h"

#include <gtest/gtest.h>

#include <deque>
#include <set>
#include <string>

namespace game {
namespace lattice_test {

using engine::Value;
using entrypoint::Lattice;
using Cell = Lattice::Cell;

std::vector<Cell> Reachable(const Lattice& lattice) {
  std::vector<Cell> cells;
  for (const Cell& node : Lattice::Nodes(lattice.turn())) {
    if (lattice.CanMove(lattice.turn(), node)) cells.push_back(node);
  }
  return cells;
}

TEST(Lattice, TheOtherEmblemFollowsWhereItCan) {
  Lattice lattice;
  EXPECT_EQ(Reachable(lattice), (std::vector<Cell>{{6, 2}}));
  lattice.Move(1, {6, 6});  // not its turn
  EXPECT_EQ(lattice.turn(), 2);

  lattice.Move(2, {6, 2});
  EXPECT_EQ(lattice.emblem(1), (Cell{6, 6}));
  EXPECT_EQ(lattice.turn(), 1);
  EXPECT_EQ(Reachable(lattice), (std::vector<Cell>{{4, 6}, {6, 4}, {6, 8}, {8, 6}}));

  lattice.Move(1, {6, 4});  // the other has a wall on its left
  EXPECT_EQ(lattice.emblem(2), (Cell{6, 2}));
  EXPECT_EQ(lattice.turn(), 2);
}

/// All that can be reached, and how many moves the win takes.
TEST(Lattice, CanBeSolved) {
  // A queue searches the states in order of their moves, so the first won state that comes out has
  // the fewest. The search then goes on until no new state is found, to count them all.
  std::deque<std::pair<Lattice, int>> open{{Lattice(), 0}};
  // The saved text holds both places and whose turn it is, so equal places with another turn are
  // another state.
  std::set<std::string> seen{Lattice().Save().dump()};
  int shortest = 0;
  while (!open.empty()) {
    // A copy and not a reference, because pop_front destroys the element.
    const auto [lattice, moves] = open.front();
    open.pop_front();
    if (lattice.IsWon() && shortest == 0) shortest = moves;
    for (const Cell& to : Reachable(lattice)) {
      Lattice next = lattice;
      next.Move(next.turn(), to);
      if (seen.insert(next.Save().dump()).second) open.push_back({next, moves + 1});
    }
  }
  EXPECT_EQ(shortest, 11);
  EXPECT_EQ(seen.size(), 97u);
  Lattice solved;
  solved.Solve();
  EXPECT_TRUE(solved.IsWon());
}

TEST(Lattice, IsSavedAndRefusesWhatIsNoStateOfIt) {
  Lattice moved;
  moved.Move(2, {6, 2});
  const Value saved = moved.Save();
  // The first number of a Cell is saved as j and the second as i, so {6, 2} becomes i 2, j 6.
  EXPECT_EQ(saved, Value::parse(R"({"place": [{"i": 6, "j": 6}, {"i": 2, "j": 6}], "active": 1})"));
  Lattice loaded;
  loaded.Load(saved);
  EXPECT_EQ(loaded.Save(), saved);

  // These are no objects, have no places, name a third emblem, or put one where it can't stand;
  // 4000000000 doesn't even fit a 32-bit int.
  for (const char* damaged : {
           "null",
           "7",
           R"({"place": [], "active": 1})",
           R"({"place": [{"i": 6, "j": 6}, {"i": 2, "j": 6}], "active": 3})",
           R"({"place": [{"i": 6, "j": 6}, {"i": 4000000000, "j": -1}], "active": 1})",
           R"({"place": [{"i": 6, "j": 6}, {"i": 3, "j": 2}], "active": 1})",
       }) {
    loaded.Load(Value::parse(damaged));
    EXPECT_EQ(loaded.Save(), Lattice().Save()) << damaged;
  }
}

}  // namespace lattice_test
}  // namespace game
