/*
 * Checks a sliding-tile board of thirteen slots, filled through its saves: which slides the links
 * allow, which layouts win, and which saves are refused.
 */
#include "game/levels/level/mg_mosaic/mosaic.h"

#include <gtest/gtest.h>

namespace game {
namespace mosaic_test {

using engine::Value;
using mosaic::Mosaic;

Mosaic Loaded(const std::string& elements) {
  Mosaic board;
  board.Load({{"elements", Value::parse(elements)}});
  return board;
}

TEST(Mosaic, TilesGoOnlyAlongLinksIntoEmptySlots) {
  std::vector<std::pair<size_t, size_t>> moves;
  for (size_t from = 0; from < Mosaic::kSlots; ++from) {
    for (size_t to = 0; to < Mosaic::kSlots; ++to) {
      // A new board for each pair keeps an accepted slide from changing what later pairs meet.
      if (Mosaic().Move(from, to)) moves.emplace_back(from, to);
    }
  }
  EXPECT_EQ(moves, (decltype(moves){{1, 6}, {2, 6}, {3, 4}, {9, 8}, {10, 6}, {11, 6}}));

  const Mosaic board = Loaded("[[3,9,0,1,2], [4,8,5], [0,7,6,0,10]]");
  EXPECT_FALSE(board.CanMove(1, 2));  // neighbours in a row, but of different rings
  EXPECT_FALSE(board.CanMove(10, 11));
}

TEST(Mosaic, AnyOrderWithinARingWinsButNoTileMayWaitOutside) {
  EXPECT_TRUE(Loaded("[[2,1,10,7,0], [3,0,8], [0,4,5,9,6]]").IsWon());
  EXPECT_FALSE(Loaded("[[2,1,10,0,7], [3,0,8], [0,4,5,9,6]]").IsWon());
  EXPECT_FALSE(Loaded("[[2,6,10,7,0], [3,0,8], [0,4,5,9,1]]").IsWon());
}

TEST(Mosaic, ADamagedSaveBeginsAnew) {
  // The third list still has the thirteen numbers in order, but in rows of 4, 4 and 5, so the row
  // lengths matter too.
  for (const char* elements :
       {"3", "[[1,2,6,7,0], [3,0,8]]", "[[1,2,6,7], [0,3,0,8], [0,4,5,9,10]]",
        "[[1,1,6,7,0], [3,0,8], [0,4,5,9,10]]", "[[1,2,6,7,0], [3,0,8], [0,4,5,9,11]]",
        "[[1,2,6,7,0], [3,0,8], [0,4,5,9,10,0]]", R"([["1",2,6,7,0], [3,0,8], [0,4,5,9,10]])"}) {
    EXPECT_EQ(Loaded(elements).Save(), Mosaic().Save()) << elements;
  }
}

}  // namespace mosaic_test
}  // namespace game
