/*
 * Plays a puzzle of pushed boxes on three boards. Walk makes a string of moves, NextLevel goes on
 * to the next board, and IsWon holds once the third has been left behind. The saves are taken
 * through JSON, where one object per cell names what stands on it, and a damaged save must lead
 * back to the first board.
 */
#include "game/levels/level/mg_cache/crates.h"

#include <gtest/gtest.h>

#include <functional>
#include <string_view>

namespace game::cache {
namespace crates_test {

using engine::Value;

// One string per board, in the order of play; a digit is the number of a Crates::Way.
constexpr std::string_view kSolutions[] = {"122111412321", "211214223334341112114432123",
                                           "1211144332141223433332334111111333344123211132114341"};

// It returns nothing because the ASSERT macros need a void function. A failed one leaves Walk but
// not the test that called it.
void Walk(Crates& crates, std::string_view ways) {
  for (const char digit : ways) {
    const auto way = static_cast<Crates::Way>(digit - '0');
    // Asked before the move, so a solution must win with its last step and not earlier.
    ASSERT_FALSE(crates.IsLevelWon());
    ASSERT_TRUE(crates.CanMove(way));
    crates.Move(way);
  }
}

TEST(Crates, OnlyTheThirdBoardWins) {
  Crates crates;
  for (const std::string_view solution : kSolutions) {
    EXPECT_FALSE(crates.IsWon());
    Walk(crates, solution);
    EXPECT_TRUE(crates.IsLevelWon());
    crates.NextLevel();
  }
  EXPECT_TRUE(crates.IsWon());
  EXPECT_FALSE(crates.CanMove(Crates::kLeft));
}

TEST(Crates, ABoxGoesNeitherIntoAWallNorIntoABox) {
  Crates crates;
  EXPECT_FALSE(crates.CanMove(Crates::kLeft));
  Walk(crates, "221111");
  EXPECT_EQ(crates.boxes().front(), (Crates::Cell{4, 7}));
  EXPECT_FALSE(crates.CanMove(Crates::kRight));

  // NextLevel doesn't ask whether the board is won, so the third one is reached without playing.
  crates.NextLevel();
  crates.NextLevel();
  Walk(crates, "1");
  const Value before = crates.Save();
  // A move that isn't possible has to leave the whole state as it was, not just the player.
  crates.Move(Crates::kRight);
  EXPECT_EQ(crates.Save(), before);
}

TEST(Crates, ASaveKeepsEveryBoardAndTheNumbersOfTheBoxes) {
  Crates crates, loaded;
  Walk(crates, kSolutions[0]);
  crates.NextLevel();
  Walk(crates, "211");
  const Value saved = Value::parse(crates.Save().dump());
  // Indices in the save count from 0: this is the first board, row 3, column 8, where box 1 stands
  // on exit 1. A board that has been left keeps its final position.
  EXPECT_EQ(saved["state"][0][2][7],
            (Value{{"player", false}, {"blocker", false}, {"exit", 1}, {"box", 1}}));
  EXPECT_EQ(saved["state"][1][3][5]["box"], 2);
  EXPECT_EQ(saved["state"][1][1][0]["blocker"], 9);
  loaded.Load(saved);
  EXPECT_EQ(loaded.level(), 2);
  EXPECT_EQ(loaded.Save(), saved);
}

TEST(Crates, ADamagedSaveBeginsAnew) {
  Crates crates;
  crates.NextLevel();
  const auto move = [](Value& save, const char* piece, Crates::Cell from, Crates::Cell to) {
    Value& board = save["state"][1];
    // Cells count from 1 and the save from 0, so {5, 3} is [4][2]. A swap keeps the number of
    // pieces right, and just their places are wrong.
    std::swap(board[from.row - 1][from.column - 1][piece], board[to.row - 1][to.column - 1][piece]);
  };
  const std::function<void(Value&)> damages[] = {
      [](Value& save) { save = "text"; },
      [](Value& save) { save["lvl"] = 4; },
      [](Value& save) { save["state"].erase(2); },
      [](Value& save) { save["state"][1][2] = 7; },
      [](Value& save) { save["state"][1][2][2]["box"] = 9; },
      [](Value& save) { save["state"][1][1][2]["box"] = 1; },
      [](Value& save) { save["state"][1][0][0]["blocker"] = false; },
      [&](Value& save) {
        move(save, "player", {5, 3}, {1, 1});
      },
      [&](Value& save) {
        // A box stands on {3, 3} already, so the player would share its cell.
        move(save, "player", {5, 3}, {3, 3});
      },
      [&](Value& save) {  // a board that is won is never saved as the present one
        move(save, "box", {3, 3}, {3, 5});
        move(save, "box", {4, 4}, {5, 5});
      }};
  for (const auto& damage : damages) {
    SCOPED_TRACE(&damage - damages);
    Value save = crates.Save();
    damage(save);
    // The copy is on the second board, so a load that did nothing would differ from a new game on
    // the first.
    Crates loaded = crates;
    loaded.Load(save);
    EXPECT_EQ(loaded.Save(), Crates().Save());
  }
}

}  // namespace crates_test
}  // namespace game::cache
