/*
 * Reads a row of four cups from JSON and sorts it by the swaps that FirstWrong proposes.
 */
#include "game/levels/level/rm_teacheroffice/cup_row.h"

#include <gtest/gtest.h>

namespace cup_row_test {

using engine::Value;
using game::teacheroffice::CupRow;

TEST(CupRow, ComesFromASaveOnlyWithEachCupOnce) {
  for (const char* saved : {"[1,1,2,3]", "[4,1,2]", "[4,1,2,3,5]", "[0,1,2,3]", "[1,2,3,4.5]",
                            "[[4],1,2,3]", "\"4123\"", "null"}) {
    EXPECT_FALSE(CupRow::From(Value::parse(saved))) << saved;
  }
  // 3.0 passes as a whole number, while 4.5 above doesn't.
  EXPECT_EQ(CupRow::From(Value::parse("[4,3.0,2,1]")).value().order, (CupRow::Order{4, 3, 2, 1}));
}

TEST(CupRow, HintsSortEveryRowInThreeSwaps) {
  CupRow::Order order = CupRow::kStart;
  do {
    CupRow row{order};
    // If a swap puts at least one cup in its place, three are enough for four cups, as the last is
    // then right too. FirstWrong gives nothing once the row is sorted.
    for (int swap = 0; swap < 3; ++swap) {
      if (const auto wrong = row.FirstWrong()) row.Swap(wrong->first, wrong->second);
    }
    EXPECT_TRUE(row.IsInOrder());
  } while (std::ranges::next_permutation(order).found);
}

}  // namespace cup_row_test
