/*
 * Checks two puzzles by their rules alone: a maze walked by a string of directions, and dials with
 * big and small hands. Both start anew when the saved board can't be used, which is seen by
 * comparing their save with that of a fresh object.
 */
#include <gtest/gtest.h>

#include <string_view>

#include "game/levels/levelext/mg_gearsext/maze.h"
#include "game/levels/levelext/mg_transformationext/dials.h"

namespace clockwork_test {

using engine::Value;
using game::gearsext::Maze;
using game::transformationext::Dials;

Maze After(std::string_view presses) {
  Maze maze;
  for (const char press : presses) {
    // The place of the letter in "urdl" is the direction: u is 0, r 1, d 2 and l 3. Other letters
    // have no place there and must not be passed.
    maze.Move(static_cast<Maze::Way>(std::string_view("urdl").find(press)));
  }
  return maze;
}

TEST(GearMaze, ARefusedWalkKeepsItsTurn) {
  Maze maze = After("uldrururrdddruldrulur");
  const Maze::Walk walk = maze.Move(Maze::kDown);
  EXPECT_FALSE(walk.arrived);
  EXPECT_EQ(maze.key(), (Maze::Cell{5, 15}));
  // The walk doesn't arrive, so entry 11 of the save is compared as well as the key, to see what
  // the attempt has left turned.
  EXPECT_EQ(maze.Save()[11], Value({2, 6, 5, 3, 2, 6, 2, 6, 5}));
}

TEST(GearMaze, ADamagedBoardBeginsAnew) {
  const Value sound = After("uldrururr").Save();
  Maze maze;
  maze.Load(sound);
  EXPECT_EQ(maze.Save(), sound);

  // Changes one place in a copy of the sound save; "/11/2" is element 2 of entry 11.
  const auto with = [&](const char* path, Value value) {
    Value saved = sound;
    saved[Value::json_pointer(path)] = std::move(value);
    return saved;
  };
  for (const Value& saved :
       {with("/0/12", "x"), with("/0/0", "k"), with("/3", 7), with("/11/2", 8), with("/11/2", -2),
        with("/12/0", "up"), After("uldrururrdddruldrulurdru").Save(), Value("maze")}) {
    maze.Load(saved);
    EXPECT_EQ(maze.Save(), Maze().Save()) << saved;
  }
}

Value Hands(Value big, Value small) { return {{"big", big}, {"small", small}}; }

TEST(WatchDials, ASmallHandJustPastItsSectorWinsInTheDark) {
  Dials dials;
  dials.Load(Hands({7, 2, 8, 5}, {9, 3, 6, 3}));
  dials.Turn(0, Dials::kRight);
  // Winning and being lit are judged apart: the board is won although IsLit is false for one of
  // its hands.
  EXPECT_TRUE(dials.IsWon());
  EXPECT_FALSE(dials.IsLit({1, false}));
}

TEST(WatchDials, ADamagedBoardBeginsAnew) {
  for (const Value& saved : {Hands({7, 2, 8}, {9, 3, 6, 3}), Hands({13, 2, 8, 5}, {0, 0, 0, 0}),
                             Hands({7, 2, 8, 5}, {0, 0, "0", 0}), Hands({3, 2, 8, 5}, {0, 0, 0, 0}),
                             Hands({10, 2, 8, 5}, {9, 1, 6, 3}), Value(4)}) {
    Dials dials;
    dials.Load(saved);
    EXPECT_EQ(dials.Save(), Dials().Save()) << saved;
  }
}

}  // namespace clockwork_test
