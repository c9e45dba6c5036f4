/*
 * Checks that skulls are taken in one fixed order and that a save holds the place in it, counted
 * from 1.
 */
#include "game/levels/level/rm_dungeon/skulls.h"

#include <gtest/gtest.h>

namespace game::dungeon {
namespace skulls_test {

using engine::Value;

TEST(Skulls, OnlyTheNextOneCanBeTaken) {
  Skulls skulls;
  for (const int next : {10, 1, 5, 7, 11, 12, 2, 6, 3, 8, 14, 4, 9}) {
    EXPECT_FALSE(skulls.IsWon());
    for (int other = 0; other <= Skulls::kCount; ++other) {
      // The && stops before Take for the right skull, which would otherwise be taken too early.
      EXPECT_FALSE(other != next && skulls.Take(other)) << other;
    }
    EXPECT_TRUE(skulls.Take(next)) << next;
  }
  EXPECT_TRUE(skulls.IsWon());
  EXPECT_FALSE(skulls.Take(skulls.Next()));
}

TEST(Skulls, DamagedSaveBeginsAnew) {
  for (const char* saved : {R"({"cur_part":0})", R"({"cur_part":14})", R"({"cur_part":2.5})",
                            R"({"cur_part":1e30})", R"({"cur_part":"x"})", "[4]", "{}"}) {
    Skulls skulls;
    skulls.Load({{"cur_part", 13}});
    // Proves that the good save was loaded, so the return to 10 below comes from the bad one.
    ASSERT_EQ(skulls.Next(), 9);
    skulls.Load(Value::parse(saved));
    EXPECT_EQ(skulls.Next(), 10) << saved;
  }
}

}  // namespace skulls_test
}  // namespace game::dungeon
