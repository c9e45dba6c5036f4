/*
 * Turns the four pieces of an emblem through all their settings, and loads damaged saves. Turning
 * alone doesn't win; that takes Join, which succeeds for one setting.
 */
#include "game/levels/level/rm_castlehall/emblem.h"

#include <gtest/gtest.h>

namespace game {
namespace emblem_test {

using castlehall::Emblem;
using engine::Value;

TEST(Emblem, OnlyOneOfAllSettingsJoinsAndNoTurnWinsByItself) {
  for (int setting = 0; setting < 256; ++setting) {
    // Two bits per piece give its number of turns. 198 is 11 00 01 10 in binary, which read from
    // the right is 2, 1, 0, 3, the setting that joins.
    const std::array turns{setting & 3, setting >> 2 & 3, setting >> 4 & 3, setting >> 6};
    Emblem emblem;
    for (size_t piece = 0; piece < Emblem::kPieces; ++piece) {
      for (int i = 0; i < turns[piece]; ++i) emblem.Turn(piece);
    }
    EXPECT_FALSE(emblem.IsWon());
    Emblem loaded;
    loaded.Load(emblem.Save());
    EXPECT_EQ(loaded.Save(), emblem.Save());
    EXPECT_EQ(loaded.Join(), (turns == std::array{2, 1, 0, 3})) << setting;
  }
}

TEST(Emblem, ADamagedSaveBeginsAnew) {
  for (const char* saved :
       {"7", "[1.74, -1.74, 0.47]", R"([1.74, -1.74, 0.47, "x"])", "[1.74, -1.74, 0.47, 0.3]",
        "[1.74, -1.74, 0.47, 1e300]", R"({"a": 1, "b": 2, "c": 3, "d": 4})"}) {
    Emblem emblem;
    // Moves it away from the start, so that a load which did nothing would be noticed.
    emblem.Turn(0);
    emblem.Load(Value::parse(saved));
    EXPECT_EQ(emblem.Save(), Emblem().Save()) << saved;
  }
}

}  // namespace emblem_test
}  // namespace game
