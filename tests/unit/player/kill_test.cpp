// The program is killed, or the power fails, in the middle of a search or a puzzle.
#include <gtest/gtest.h>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/hint_follower.h"

namespace kill_test {

using engine::Value;

// Runs each test once for each chapter name given at the bottom. Known() and Stored() read the
// same record, one from the running game and one from the disk.
class KillTest : public testing::TestWithParam<const char*> {
 protected:
  bool Done(const std::string& event) const { return session.game().flags->Done(event); }

  /// All that is known of the event, in memory and on the disk.
  Value Known(const std::string& event) const {
    return game::ToValue(session.game().save)["progress"][session.game().chapter.progress][event];
  }
  // Loads the profiles into a separate store, so the answer can't come from the memory of the
  // running program.
  Value Stored(const std::string& event) const {
    engine::Engine& engine = session.engine();
    engine::Profiles stored(engine.options.saves / "profiles", engine.writer, engine.log);
    EXPECT_TRUE(stored.LoadTable());
    return stored.table["progress"][session.game().chapter.progress][event];
  }

  // Declared before the follower, which is built from it: members are built in this order.
  tools::Session session{engine::AssetFolder()};
  tools::HintFollower follower{session};
};

TEST_P(KillTest, EachFindIsSavedAtOnce) {
  session.StartChapter(GetParam());
  std::vector<std::string> scenes;
  for (const auto& [scene, searched] : session.game().finds->scenes) {
    if (session.game().Place("ho_" + scene)) scenes.push_back(scene);
  }
  ASSERT_FALSE(scenes.empty());
  for (const std::string& scene : scenes) {
    SCOPED_TRACE(scene);
    const std::string win = "win_" + scene;
    session.StartAt(GetParam(), win);
    int changes = 0;
    // Three changes of the record are enough for a scene. The limit of 40 hints ends the loop if
    // they don't come, and the count below then fails.
    for (int hint = 0; hint < 40 && changes < 3; ++hint) {
      // Settling comes before the record is read, so that what the last hint set going isn't taken
      // for a change made by this one.
      follower.Settle();
      const Value before = Known(win);
      follower.Step(win);
      // A find may reach the record some frames after the step. If 60 frames change nothing, the
      // hint isn't counted.
      for (int frame = 0; frame < 60 && Known(win) == before; ++frame) session.hand().Step();
      if (Known(win) == before) continue;
      session.hand().Step();
      EXPECT_EQ(Stored(win), Known(win));
      ++changes;
    }
    EXPECT_EQ(changes, 3);
  }
}

/// The dialog that ends the scene comes a moment after its last find.
TEST_P(KillTest, AWonSceneHasCountedForTheTrophies) {
  session.StartChapter(GetParam());
  const auto& scenes = session.game().finds->scenes;
  const auto scene = std::ranges::find_if(
      scenes, [this](const auto& each) { return session.game().Place("ho_" + each.first); });
  const std::string win = "win_" + scene->first;
  session.StartAt(GetParam(), win);
  for (int hint = 0; hint < 40 && !Done(win); ++hint) {
    follower.Settle();
    follower.Step(win);
    for (int frame = 0; frame < 60 && !Done(win); ++frame) session.hand().Step();
  }
  session.hand().Step();
  session.StartAgain(false);
  EXPECT_TRUE(Done(win));
  const game::Achievements& kept = *session.game().save.achievements;
  // The test runs for both chapters, so the two counters are added up: whichever of them the
  // chapter raises, the sum has to be 1.
  EXPECT_EQ(kept.counter_std.ho_less_3min + kept.counter_ext.ho_less_3min, 1);
}

/// What was skipped goes on by itself when the player is back: that takes no second skip.
TEST_P(KillTest, ASkipCountsFromTheMomentItIsUsed) {
  // Boards that take more than one skip, such as six for win_ravenplans. For a board that isn't
  // listed, one is expected.
  const std::map<std::string, int> in_steps{
      {"win_greenhousegate", 3}, {"win_handsext", 2}, {"win_ravenplans", 6}};
  session.StartChapter(GetParam());
  std::vector<std::string> boards;
  for (const auto& [event, board] : session.game().puzzles->boards) boards.push_back(event);
  for (const std::string& event : boards) {
    SCOPED_TRACE(event);
    session.StartAt(GetParam(), event);
    int skips = 0;
    for (int hint = 0; hint < 40 && !Done(event); ++hint) {
      // Asked before the step, which may close the board: a skip counts only if this puzzle was
      // open when the step was taken.
      const bool played = session.game().navigation->current_mg == game::ShortName(event);
      follower.Step(event);
      // Only the first skip is followed by a restart. Were that skip lost, another would be needed
      // and the count would be too high.
      if (played && ++skips == 1) {
        session.hand().Step();
        session.StartAgain(false);
      }
      follower.Settle();
    }
    EXPECT_EQ(skips, in_steps.contains(event) ? in_steps.at(event) : 1);
  }
}

// Names each run after its chapter, so it ends in /level or /levelext and not in a bare index.
INSTANTIATE_TEST_SUITE_P(In, KillTest, testing::Values("level", "levelext"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace kill_test
