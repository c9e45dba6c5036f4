/*
 * Sends a simulated player through several evenings, each with its own seed, chapter and goal
 * event, and passes if Play() returns without a std::runtime_error. The moves are gathered as the
 * player tells of them, so that a failure can print what led up to it.
 */
#include <gtest/gtest.h>

#include <deque>

#include "tools/player/erratic_player.h"

namespace erratic_test {

void ExpectAnEnd(const ErraticPlayer::Evening& evening) {
  ErraticPlayer player(evening);
  std::deque<std::string> moves;
  player.tell = [&moves](const std::string& move) {
    moves.push_back(move);
    // At most 60 moves are kept: the 61st pushes out the oldest, so even a long evening ends in a
    // readable message.
    if (moves.size() > 60) moves.pop_front();
  };
  try {
    player.Play();
  } catch (const std::runtime_error& fault) {
    std::string last;
    for (const std::string& move : moves) last += "\n    " + move;
    FAIL() << fault.what() << "\n  after:" << last;
  }
}

TEST(ErraticTest, GetsThroughTheHallWithItsTutorial) {
  ExpectAnEnd({.seed = 1, .chapter = "level", .goal = "win_lattice"});
}

TEST(ErraticTest, GetsFromTheLaunchThroughTheHallOnAWideScreen) {
  ExpectAnEnd(
      {.seed = 2, .chapter = "level", .goal = "win_lattice", .wide = true, .from_launch = true});
}

TEST(ErraticTest, GetsThroughTheHallWithABackKey) {
  ExpectAnEnd({.seed = 6, .chapter = "level", .goal = "win_lattice", .device = "android"});
}

TEST(ErraticTest, FindsHisWayBetweenRooms) {
  ExpectAnEnd({.seed = 4, .chapter = "level", .goal = "use_partcoatarms"});
}

TEST(ErraticTest, GetsThroughTheWorkshopInTheHardestMode) {
  ExpectAnEnd({.seed = 3, .chapter = "workshop", .goal = "dlg_yard_thanks", .game_mode = 2});
}

}  // namespace erratic_test
