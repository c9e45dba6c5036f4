/*
 * Plays short visits to bare places in a real session and checks which awards they earn, and how
 * counts and times outlast leaving, restarting and replaying. A test enters a place with Open,
 * lets time go by with Pass and ends the visit with Win or Quit; then it compares the names from
 * Toasts or looks into saved(). Open has to come first, because Win and Quit work on the place it
 * remembers in open_. Toasts moves the clock too, as it waits for the panel to close.
 */
#include "game/levels/common/awards/awards.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "game/levels/common/awards/collectibles.h"
#include "game/shared/profiles.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace game {
namespace awards_test {

using List = std::vector<std::string>;

/// The workshop with bare scenes and minigames, of which one at a time is awake.
class AwardsTest : public testing::Test {
 protected:
  AwardsTest() {
    session.NewPlayer("Player", kAdvanced);
    session.StartChapter("workshop");
  }

  Game& game() { return session.game(); }
  Awards& awards() { return *game().awards; }
  Achievements& saved() { return awards().Saved(); }
  // Steps are at most a tenth of a second, so that what falls due in a long wait comes in turn:
  // 0.25 is passed as 0.1, 0.1 and 0.05.
  void Pass(double seconds) {
    for (; seconds > 0; seconds -= 0.1) game().engine.Update(std::min(seconds, 0.1));
  }

  // The last place is detached first, so one at a time is in the level, and a known place is
  // attached again instead of being made anew. The prefix selects the kind and is cut off: "ho_a"
  // starts the achievements of "a". Opening the same name twice begins a second visit.
  void Open(const std::string& room) {
    Scene& scene = game().scene;
    if (scene.Exists(open_)) scene[open_].Detach();
    if (!scene.Exists(room)) scene.Create(room, engine::Kind::kGroup);
    scene[open_ = room].AttachTo(scene.level());
    if (room.starts_with("ho_")) return awards().StartHoAchievements(room.substr(3));
    awards().StartMgAchievements(room.substr(3));
  }
  void Win() {
    if (open_.starts_with("mg_")) return awards().ShowMgAchievements();
    awards().StopHoAchievements();
    awards().ShowHoAchievements();
  }
  // The times are saved under the full name, prefix included, before the session starts again.
  void Quit() {
    awards().SaveAchievementsTimers(open_);
    session.StartAgain(true);
  }

  /// Lets the toasts pass that are due. Each must have its text and a picture of its own.
  List Toasts() {
    List seen;
    Scene& scene = game().scene;
    Object& text = scene["txt_int_panel_notification_achievement"];
    for (; scene["int_panel_notification"].active; Pass(0.1)) {
      if (text.text.empty()) continue;
      EXPECT_TRUE(game().engine.strings.Has(text.text)) << text.text;
      EXPECT_FALSE(scene["spr_int_panel_notification_achievement_icon"].res.ends_with("/medal"));
      // The text is emptied as it is taken, so a toast that stays up for many steps is listed
      // once. The size of the literal includes its closing null, 16 in all, which also cuts the
      // underscore: "str_achievement_puzzle_all" gives "puzzle_all".
      seen.push_back(std::exchange(text.text, "").substr(std::size("str_achievement")));
    }
    return seen;
  }

  tools::Session session{engine::AssetFolder()};

 private:
  std::string open_;
};

TEST_F(AwardsTest, ThirteenGoodScenesAndMinigamesEarnEachLevelOnce) {
  // A number without an entry yields an empty list below, so the 2nd or the 4th win must show no
  // toast at all.
  std::map<int, List> expected{
      {1, {"ho_without_hint_1", "ho_less_1min", "mg_without_skip_1", "mg_less_1min"}},
      {3, {"ho_without_hint_3", "ho_less_3min_3", "mg_without_skip_3"}},
      {5, {"ho_without_hint_5", "ho_less_3min_5", "mg_without_skip_5"}},
      {10, {"ho_without_hint_10", "ho_less_3min_10", "mg_without_skip_10"}},
      {13, {"ho_without_hint_all", "mg_without_skip_all"}}};
  for (int n = 1; n <= 13; ++n) {
    for (const char* kind : {"ho_", "mg_"}) {
      Open(kind + std::to_string(n));
      Win();
    }
    EXPECT_EQ(Toasts(), expected[n]) << n;
    // Restarts after 4, 8 and 12 wins show that the counts are carried over: level 5 is reached
    // one win after the first restart.
    if (n % 4 == 0) Quit();
  }
}

TEST_F(AwardsTest, HelpSpoilsOnlyTheVisitInWhichItWasTaken) {
  // Marked as earned beforehand, so that the clean win in "ho_b" shows nothing but the award for
  // doing without hints.
  saved().flag["ho_less_1min"] = true;
  Open("ho_a");
  awards().CountHintHoAchievement();
  Win();
  Open("mg_a");
  awards().CountSkipMgAchievement();
  Win();
  EXPECT_EQ(Toasts(), List{});
  Open("ho_b");
  awards().CountHintHoAchievement();
  // Opening the place again drops the hint taken a moment ago. The second Win of the same visit
  // must not count, hence a counter of 1.
  Open("ho_b");
  Win();
  Win();
  EXPECT_EQ(Toasts(), List{"ho_without_hint_1"});
  EXPECT_EQ(saved().counter_std.ho_without_hint, 1);
}

TEST_F(AwardsTest, ASkippedLevelDoesNotBuyAFreshMinute) {
  Open("mg_a");
  awards().CountSkipMgAchievement();
  awards().SaveAchievementsTimers("mg_a");
  Open("mg_a");
  Win();
  EXPECT_FALSE(saved().flag["mg_less_1min"]);
}

TEST_F(AwardsTest, WhatWasCollectedInAnotherChapterIsNotMissed) {
  // The workshop has no object for this piece, and the check must not log that as an error.
  saved().puzzle[0] = true;
  game().collectibles->CheckPuzzles();
  EXPECT_EQ(session.TakeErrors().size(), 0u);
}

TEST_F(AwardsTest, AReplayedStoryCountsAgainButTellsNoLevelTwice) {
  saved().flag["mg_less_1min"] = true;
  const auto win = [this](const char* type, int times) {
    game().save.currentprogress = type;
    while (times-- > 0) {
      Open("mg_a");
      Win();
    }
    return Toasts();
  };
  // Three "std" wins and one "ext" win make four. After the reset the "ext" win still counts, so
  // three new "std" wins only come back to four, whose levels 1 and 3 were told before; one more
  // reaches 5.
  win("std", 3);
  win("ext", 1);
  game().profiles->ProgressReset("std");
  EXPECT_EQ(win("std", 3), List{});
  EXPECT_EQ(win("std", 1), List{"mg_without_skip_5"});
}

TEST_F(AwardsTest, FindsCountFromTheFirstOfThem) {
  const auto find = [this](std::vector<double> pauses) {
    for (const double pause : pauses) {
      Pass(pause);
      awards().CountTaskHoAchievement();
    }
    return Toasts();
  };
  Open("ho_a");
  // The third find comes 3.2 seconds after the first, which is too late. In the next round the
  // pause of 11 seconds ends the old count, and 2.8 seconds are enough.
  EXPECT_EQ(find({0, 2, 1.2}), List{});
  EXPECT_EQ(find({11, 2, 0.8}), List{"ho_complete_task_3"});
  Open("ho_b");
  // The pause before the first find doesn't count: five finds span 4 times 1.2, or 4.8 seconds,
  // and the ten below 9 times 1.1, or 9.9.
  EXPECT_EQ(find(std::vector(5, 1.2)), List{"ho_complete_task_5"});
  Pass(10);
  EXPECT_EQ(find(std::vector(10, 1.1)), List{"ho_complete_task_10"});
}

TEST_F(AwardsTest, ATimeThatRanOutInOnePlaceIsNotLentByAnother) {
  for (const std::string kind : {"ho_", "mg_"}) {
    Open(kind + "b");
    // Longer than both the one minute and the three minutes, so the short stay in "a" must not
    // give "b" a new chance.
    Pass(181);
    Open(kind + "a");
    Pass(5);
    Open(kind + "b");
    Win();
    EXPECT_FALSE(saved().flag[kind + "less_1min"]);
  }
  EXPECT_EQ(saved().counter_std.ho_less_3min, 0);
  Open("ho_a");
  Win();
  EXPECT_TRUE(saved().flag["ho_less_1min"]);
  EXPECT_EQ(saved().counter_std.ho_less_3min, 1);
}

TEST_F(AwardsTest, SavedTimesAndFindsGoOnOnlyWhereTheyWereSaved) {
  Open("ho_a");
  Pass(570);
  for (int i = 0; i < 2; ++i) awards().CountTaskHoAchievement();
  Quit();
  Open("ho_b");
  awards().CountTaskHoAchievement();
  // Added to the 570 seconds of "ho_a" this would be 610, and the find above would be the third;
  // neither may count here.
  Pass(40);
  EXPECT_FALSE(saved().flag["ho_more_10min"] || saved().flag["ho_complete_task_3"]);
  Open("ho_a");
  awards().CountTaskHoAchievement();
  Pass(30);
  EXPECT_TRUE(saved().flag["ho_complete_task_3"]);
  // The toast for the three finds has gone by during the 30 seconds, and 570 + 30 only just
  // touches ten minutes. The next 1.2 seconds go beyond them.
  EXPECT_EQ(Toasts(), List{});
  Pass(1.2);
  EXPECT_EQ(Toasts(), List{"ho_more_10min"});
}

TEST_F(AwardsTest, AMinuteGoesOnAfterARestartAndIsMissedForGood) {
  Open("ho_a");
  Pass(20);
  Quit();
  Open("ho_a");
  EXPECT_NEAR(game().scene["tmr_a_ho_less_1min"].Remaining(), 40, 0.1);
  // 20 + 41 seconds are more than one minute but less than three, so the win below still adds 1 to
  // "ho_less_3min", and its entry keeps neither time nor place.
  Pass(41);
  Quit();
  Open("ho_a");
  Win();
  EXPECT_FALSE(saved().flag["ho_less_1min"]);
  EXPECT_EQ(saved().data["ho_less_3min"], (Value{{"counter", 1}}));
}

TEST_F(AwardsTest, NonsenseInASaveBeginsAnew) {
  saved().counter.ho_without_hint = 7;
  saved().counter_ext.ho_less_3min = -1;
  saved().data = Value::parse(R"({
    "ho_without_hint": {"counter": 1e300}, "mg_without_skip": "many", "ho_less_1min_miss": [1],
    "ho_less_3min": {"counter": 2, "time": -4, "place": "ho_a"},
    "ho_more_10min": {"time": "soon", "place": "ho_a"}, "mg_less_1min": {"time": 9e9},
    "ho_complete_task_3": {"counter": 9, "time": 2, "place": "ho_a"}})");
  session.StartAgain(true);
  const auto told = [](const std::string& line) {
    return line.starts_with("ERROR: achievements.");
  };
  EXPECT_EQ(std::ranges::count_if(game().engine.log.lines(), told), 9);
  Open("ho_a");
  awards().CountTaskHoAchievement();
  Win();
  // The broken hint count starts from nothing, so this win earns level 1. The readable 2 beside a
  // bad time is kept, and the win makes it 3. The find count of 9 is dropped, so one find earns
  // nothing.
  EXPECT_EQ(Toasts(), (List{"ho_without_hint_1", "ho_less_1min", "ho_less_3min_3"}));
}

TEST_F(AwardsTest, TheLastOfEachKindOfCollectibleEarnsItsOwnAward) {
  Collectibles& collectibles = *game().collectibles;
  const char* awards[] = {"puzzle_all", "coll_all", "miniature_all", "morph_all"};
  // Both arrays are indexed by the kind of a collectible.
  const size_t sizes[] = {48, 12, 12, 27};
  for (int kind = 0; kind < 4; ++kind) {
    for (const Collectible& each : collectibles.All()) {
      if (each.kind != kind) continue;
      EXPECT_FALSE(saved().flag[awards[kind]]) << each.object;
      game().scene.Create(each.object, engine::Kind::kAnim).AttachTo(game().scene.level());
      collectibles.Bind();
      Object& object = game().scene[each.object];
      EXPECT_TRUE(game().engine.assets.Exists(object.res)) << each.object;
      // The second press must add no toast: 12 pieces give 12 toasts and the award as the 13th.
      for (int twice = 0; twice < 2; ++twice) object.on_press({});
    }
    const List toasts = Toasts();
    ASSERT_EQ(toasts.size(), sizes[kind] + 1);
    EXPECT_EQ(toasts.back(), awards[kind]);
  }
}

}  // namespace awards_test
}  // namespace game
