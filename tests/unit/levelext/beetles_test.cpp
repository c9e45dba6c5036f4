/*
 * Checks the sliding puzzle of Beetles first as a bare board and then inside a running game. A
 * piece slides until something stops it, and IsWon judges where the pieces lie. Boards travel as
 * saved JSON rows, and Load must fall back to the starting board for damaged rows as well as for a
 * win that was never recorded.
 */
#include "game/levels/levelext/mg_magiccacheext/beetles.h"

#include <gtest/gtest.h>

#include <functional>

#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace game::magiccacheext {
namespace beetles_test {

using engine::Value;
using enum Beetles::Way;

TEST(Beetles, SlideOverFlowersUntilSomethingStopsThem) {
  const struct {
    int piece;
    Beetles::Way way;
    Beetles::Cell to;
  } kCases[] = {{1, kUp, {1, 5}},   {1, kLeft, {4, 1}},  {1, kRight, {4, 5}},
                {1, kDown, {4, 5}}, {6, kUp, {1, 6}},    {6, kRight, {4, 9}},
                {4, kDown, {9, 5}}, {5, kRight, {6, 8}}, {5, kDown, {8, 6}}};
  // Each case has a fresh board. Piece 1 starts on {4, 5}, as its ways up and left show, so {4, 5}
  // for right and down means that it can't move at all.
  for (const auto& [piece, way, to] : kCases) {
    Beetles beetles;
    beetles.Slide(piece, way);
    EXPECT_EQ(beetles.Find(piece), to) << piece << " goes " << way;
  }
}

TEST(Beetles, AnyBeetleCountsOnAFlowerButNotTheButterfly) {
  const std::pair<int, Beetles::Way> kMoves[] = {{4, kLeft},  {2, kDown},  {5, kLeft},  {4, kUp},
                                                 {4, kRight}, {6, kRight}, {1, kRight}, {3, kUp}};
  Beetles beetles;
  for (const auto& [piece, way] : kMoves) {
    // Asked before each move, so none of the first seven may win already.
    EXPECT_FALSE(beetles.IsWon());
    beetles.Slide(piece, way);
  }
  EXPECT_TRUE(beetles.IsWon());

  Value swapped = beetles.Save();
  // Saved rows and columns count from 0 and cells from 1: [0][5] is {1, 6} and [3][8] is {4, 9}.
  // The butterfly trades places with a beetle, and the win is gone.
  std::swap(swapped[0][5], swapped[3][8]);
  beetles.Load(swapped);
  EXPECT_EQ(beetles.Find(Beetles::kButterfly), (Beetles::Cell{1, 6}));
  EXPECT_FALSE(beetles.IsWon());
}

TEST(Beetles, ADamagedSaveBeginsAnew) {
  Beetles played;
  played.Slide(4, kLeft);
  const std::function<void(Value&)> kDamages[] = {
      [](Value& v) { v = "board"; },
      [](Value& v) { v.erase(8); },
      [](Value& v) { v[3] = 1; },
      [](Value& v) {
        v[3] = {{"piece", 1}};
      },
      [](Value& v) { v[2].push_back(0); },
      [](Value& v) { v[5][0] = 0; },                  // a beetle is missing
      [](Value& v) { v[2][2] = 4; },                  // or there twice
      [](Value& v) { std::swap(v[5][0], v[0][0]); },  // or in the hedge
      [](Value& v) { v[0][5] = 9; },
      [](Value& v) { v[0][5] = 7; }};
  for (const auto& damage : kDamages) {
    Value saved = played.Save();
    damage(saved);
    // Starts from the played board, so a Load that merely ignored the damage would fail.
    Beetles beetles = played;
    beetles.Load(saved);
    EXPECT_EQ(beetles.Save(), Beetles().Save()) << saved;
  }
}

TEST(Beetles, ASavedWinThatWasNeverPlayedBeginsAnew) {
  tools::Session session{engine::AssetFolder()};
  session.NewPlayer("Player", 1);
  session.StartAt("levelext", "win_magiccacheext");
  Beetles won;
  won.Solve();
  // Puts a solved board into the record while the event itself isn't done. After the restart the
  // pieces must lie as in a new game.
  session.game().save.Event("ext", "win_magiccacheext")->state = won.Save();
  session.StartAgain(true);
  session.hand().Wait(1);

  EXPECT_DOUBLE_EQ(session.game().scene["spr_magiccacheext_1"].pos_x, 509.8);
  EXPECT_TRUE(session.game().scene["spr_magiccacheext_6"].visible);
}

}  // namespace beetles_test
}  // namespace game::magiccacheext
