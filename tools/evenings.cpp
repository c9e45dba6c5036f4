// evenings erratic|wanderer CHAPTER FIRST_SEED LAST_SEED: the player goes through the whole chapter
// once for each seed, in every mode by turns. For each fault, what he did last.
//   cmake --build build/fast --target evenings
#include <deque>
#include <iostream>

#include "tools/player/erratic_player.h"
#include "tools/player/wanderer.h"

namespace {

bool Evening(bool erratic, const std::string& chapter, int seed) {
  // Every chapter name but "level" gets the second goal, so a new chapter with another ending
  // needs its own case here.
  const std::string goal = chapter == "level" ? "win_newspellho" : "win_oblivionext";
  // Eight seeds in a row cover each mode at both widths, since the width changes every four seeds.
  // Seed 13 plays mode 1 (13 % 4) and wide (13 % 8 is 5).
  const int mode = seed % 4;
  std::deque<std::string> moves;
  const auto tell = [&moves](const std::string& move) {
    moves.push_back(move);
    if (moves.size() > 40) moves.pop_front();
  };
  try {
    if (erratic) {
      ErraticPlayer player({.seed = seed,
                            .chapter = chapter,
                            .goal = goal,
                            .game_mode = mode,
                            .wide = seed % 8 > 3,
                            .bursts = 1000,
                            .restless = 0.1,
                            .compares = false});
      player.tell = tell;
      player.Play();
    } else {
      tools::Wanderer player(chapter, seed, mode);
      player.tell = tell;
      player.PlayTo(goal);
    }
  } catch (const std::runtime_error& fault) {
    // Only a std::runtime_error is reported and lets the next seed go on; an exception of another
    // type would leave main too.
    std::cout << "seed " << seed << ": " << fault.what() << "\n  after:\n";
    for (const std::string& move : moves) std::cout << "    " << move << '\n';
    return false;
  }
  std::cout << "seed " << seed << ": to the end" << std::endl;
  return true;
}

}  // namespace

int main(int count, char** arguments) {
  const std::string player = count == 5 ? arguments[1] : "";
  if (player != "erratic" && player != "wanderer") {
    std::cerr << "usage: evenings erratic|wanderer CHAPTER FIRST_SEED LAST_SEED\n";
    return 2;
  }
  bool well = true;
  for (int seed = std::atoi(arguments[3]); seed <= std::atoi(arguments[4]); ++seed) {
    // The call stands on the right of &=, so it runs even after an earlier seed has failed, and
    // one failure stays in the result.
    well &= Evening(player == "erratic", arguments[2], seed);
  }
  return well ? 0 : 1;
}
