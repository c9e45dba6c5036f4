/*
 * Checks two puzzles of one room. The chips slide on a grid between studs and win once the chain
 * counted from chip 1 is complete; the vessels hold two levels from 0 to 9. In both, a save that
 * fails the checks gives the state of a new puzzle.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "game/levels/level/rm_mysteryroom/chips.h"
#include "game/levels/level/rm_mysteryroom/vessels.h"

namespace game::mysteryroom {
namespace mysteryroom_test {

using engine::Value;

TEST(LibraryChips, EdgesStudsAndOtherChipsAreInTheWay) {
  const std::vector<std::string> free{"down ",  "up left ", "up ",       "right ",
                                      "right ", "",         "down left "};
  Chips chips;
  for (int chip = 1; chip <= Chips::kCount; ++chip) {
    std::string ways;
    for (const Chips::Way& way : Chips::kWays) {
      if (chips.CanMove(chip, way)) ways += std::string(way.name) + " ";
    }
    EXPECT_EQ(ways, free.at(static_cast<size_t>(chip - 1))) << chip;
  }
  // Chip 6 has the empty entry in the list above, so whichever way it is pushed the board must
  // stay as it was.
  for (const Chips::Way& way : Chips::kWays) chips.Move(6, way);
  EXPECT_EQ(chips.Save(), Chips().Save());
}

TEST(LibraryChips, AChipAtHomeCountsOnlyAfterAllBeforeIt) {
  Chips chips;
  chips.Load(
      Value::parse(R"([[1,0,0,0,0],[0,"B",0,0,0],["B",2,0,"B",7],[0,3,"B",6,0],["B",4,5,0,0]])"));
  // Chip 2 and chips 4 to 7 are already home, yet the chain is 0 because chip 1 is not. Moving
  // chip 1 makes it 2, and moving chip 3 then completes all seven.
  EXPECT_EQ(chips.Chain(), 0);
  chips.Move(1, Chips::kWays[2]);
  EXPECT_EQ(chips.Chain(), 2);
  EXPECT_FALSE(chips.IsWon());
  chips.Move(3, Chips::kWays[3]);
  EXPECT_TRUE(chips.IsWon());
}

TEST(LibraryChips, ADamagedBoardBeginsAnew) {
  Chips moved, solved;
  moved.Move(5, Chips::kWays[1]);
  solved.Solve();
  const auto with = [&](std::initializer_list<std::pair<const char*, Value>> cells) {
    Value board = moved.Save();
    for (const auto& [where, cell] : cells) board[Value::json_pointer(where)] = cell;
    return board;
  };
  for (const Value& saved :
       {Value("B"), Value::array(), with({{"/0/0", 5}}), with({{"/0/1", 0}}), with({{"/0/1", 8}}),
        with({{"/0/1", "5"}}), with({{"/0/0", "B"}, {"/1/1", 0}}), with({{"/0/5", 0}}),
        with({{"/4", 3}}), solved.Save()}) {
    // Starting from a played board shows that Load resets it: were the bad value merely ignored,
    // the move would still be there.
    Chips chips = moved;
    chips.Load(saved);
    EXPECT_EQ(chips.Save(), Chips().Save()) << saved;
  }
}

TEST(AquariumVessels, LevelsStopAtEmptyAndFull) {
  Vessels vessels;
  vessels.Load({2, 8});
  vessels.Press(Vessels::kPlates[0]);
  vessels.Press(Vessels::kPlates[3]);
  EXPECT_EQ(vessels.Save(), (Value{0, 9}));
}

TEST(AquariumVessels, DamagedLevelsBeginAnew) {
  // [5,4] is refused although both numbers are within range.
  for (const char* saved : {"[1]", "[1,2,3]", "[-1,2]", "[1,10]", "[1.5,2]", R"(["1",2])",
                            R"({"a":1,"b":2})", "[5,4]"}) {
    Vessels vessels;
    vessels.Press(Vessels::kPlates[1]);
    vessels.Load(Value::parse(saved));
    EXPECT_EQ(vessels.Save(), (Value{0, 0})) << saved;
  }
}

}  // namespace mysteryroom_test
}  // namespace game::mysteryroom
