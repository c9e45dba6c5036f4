#include "tools/player/wanderer.h"

#include <gtest/gtest.h>

namespace wanderer_test {

/// With seed 2 he always takes the latest step that he can, with seed 1 half of the time.
void ExpectAnEnd(const std::string& chapter, int seed, const std::string& goal) {
  tools::Wanderer player(chapter, seed, seed);
  std::string moves;
  player.tell = [&moves](const std::string& move) { moves += "\n    " + move; };
  EXPECT_NO_THROW(player.PlayTo(goal)) << moves;
}

TEST(WandererTest, LeavesNothingBehindThatTheFirstStoryNeeds) {
  ExpectAnEnd("level", 2, "win_newspellho");
}

TEST(WandererTest, LeavesNothingBehindThatTheSecondStoryNeeds) {
  ExpectAnEnd("levelext", 1, "win_oblivionext");
}

}  // namespace wanderer_test
