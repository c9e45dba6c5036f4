/*
 * Drives the hub room through saved records, button presses and the texts on the screen. A run of
 * the secret game leaves its record under "sgm", and the hub reads it on entering and keeps its
 * own results under "scr". The tests therefore write the records first, enter, press and then read
 * both back. Starting a run ends in an error here, as there is no chapter levelsgm, and that error
 * is part of what is expected.
 */
#include "game/levels/common/awards/awards.h"
#include "game/levels/levelscr/rm_secretroomscr/hub_state.h"
#include "game/levels/levelscr/rm_secretroomscr/secret_game.h"
#include "game/shared/operations.h"
#include "tests/unit/levelscr/secret_room.h"

namespace game::secretroom {
namespace {

using Lines = std::vector<std::string>;

// Gives short names to the records shared by the hub and the run, and ways to enter the hub in a
// chosen state.
class SecretHub : public SecretRoom {
 protected:
  CommonRecord& Run() const { return game().save.progress["sgm"].common; }
  Value& Results() const { return game().save.progress["scr"].common.more; }
  Object& Text(const std::string& name) const { return game().scene["txt_secretroomscr_" + name]; }

  void EnterAt(HubState state) {
    // Written before Enter, because the room takes its state from the record as it opens.
    Record(kHubEvent).state = state.Save();
    Enter();
  }

  void ComeBackFromARun(double seconds) {
    // Replaces the whole record of the run, while the results of earlier runs stay in Results.
    Run() = {.gamewin = true, .chapter = "levelsgm", .more = {{"time", seconds}}};
    Results()["ShowTime"] = true;
    Enter();
    Wait(0.6);
  }

  /// "new_time 02:05" for each time on the screen.
  Lines TimesShown() const {
    Lines shown;
    for (const std::string key : {"old_time", "new_time", "cur_time"}) {
      const Object& text = Text(key);
      // A text may be visible and yet not hang in the hub, and then it isn't on the screen.
      if (text.visible && text.HangsBelow(game().scene[kHub]))
        shown.push_back(key + " " + text.param0);
    }
    return shown;
  }

  /// The hub stays and says why.
  void ExpectTheMissingChapter() {
    // The list must match as a whole, so a second error would fail too.
    EXPECT_EQ(session.TakeErrors(), Lines{"ERROR: there is no chapter levelsgm"});
    EXPECT_EQ(room(), kHub);
    EXPECT_FALSE(session.engine().loading_screen);
    EXPECT_TRUE(game().scene["int_dialog"].Lives());
  }
};

TEST(HubStateTest, TakesNoNumberThatNamesNothing) {
  for (const Value& wrong :
       {Value(0), Value(14), Value(-3), Value(1.5), Value(1e300), Value("x")}) {
    const Value saved{
        {"tab_current", wrong}, {"minigames_current", wrong}, {"hogames_current", 13}};
    // Each number is judged by itself: the wrong ones fall back to their defaults, while the good
    // 13 beside them is kept.
    EXPECT_EQ(HubState::Load(saved).Save(), HubState{.hogames_current = 13}.Save()) << wrong;
  }
  EXPECT_EQ(HubState::Load({{"tab_current", 4}}).tab_current, kMinigamesTab);
  EXPECT_EQ(HubState::Load("nonsense").Save(), HubState().Save());
}

TEST(SecretGameTest, TellsMinutesAndSeconds) {
  EXPECT_EQ(MinutesAndSeconds(0), "00:00");
  // Two minutes are 120 seconds, and of the 5.7 left the fraction is cut off, not rounded.
  EXPECT_EQ(MinutesAndSeconds(125.7), "02:05");
  // There are no hours: 3725 is 62 * 60 + 5.
  EXPECT_EQ(MinutesAndSeconds(3725), "62:05");
}

// Neither the parameter nor the saved room may lead past the hub, not even a path into another
// chapter.
TEST_F(SecretHub, BeginsInTheHubWhateverIsAskedOrSaved) {
  for (const char* parameter : {"5", kHub, "../level/rm_class"}) {
    game().save.progress["scr"].common.currentroom = "rm_class";
    session.StartChapter("levelscr", parameter);
    EXPECT_EQ(room(), kHub) << parameter;
  }
  const auto& records = game().save.progress["scr"].events;
  EXPECT_EQ(records.size(), 40u);
  for (const auto& [event, record] : records) EXPECT_FALSE(record.done || record.start) << event;
}

// The record holds a win and a thing already found. Pressing play must wipe it, so that the same
// thing can be found once more.
TEST_F(SecretHub, AWinThatWasSavedBeforeItsDialogClosedLeavesAFreshScene) {
  Record("opn_labcabinet").done = true;
  Record("win_labcabinet") = {.done = true, .found = {{"bbb", "spr_labcabinet_bbb"}}};
  EnterAt({.tab_current = kScenesTab, .hogames_current = 3});
  Press("play", 1.6);
  EXPECT_FALSE(Record("win_labcabinet").done);
  Click("spr_labcabinet_bbb", 0.1);
  EXPECT_EQ(Record("win_labcabinet").found.size(), 1u);
}

TEST_F(SecretHub, KeepsTheBestTimeAndShowsEachResultOnce) {
  ComeBackFromARun(125.7);
  EXPECT_EQ(TimesShown(), Lines{"new_time 02:05"});
  EXPECT_EQ(Text("new_time").pos_y, 0);
  EXPECT_TRUE(game().awards->Saved().flag["sgm_wingame"]);

  // 200 seconds are slower than the best, so 125.7 stays in the results. The old time is now shown
  // as well, and the new one moves from 0 to -50.
  ComeBackFromARun(200);
  EXPECT_EQ(TimesShown(), (Lines{"old_time 02:05", "new_time 03:20"}));
  EXPECT_EQ(Text("new_time").pos_y, -50);
  EXPECT_EQ(Results()["time_sgm"], 125.7);

  // 61 seconds beat the best, yet the old time shown is still the one before this run.
  ComeBackFromARun(61);
  EXPECT_EQ(TimesShown(), (Lines{"old_time 02:05", "new_time 01:01"}));
  Press("time", 0.6);
  EXPECT_EQ(TimesShown(), Lines());

  // Entered again without a new run, the hub shows nothing by itself; the best time comes only on
  // request.
  EnterAt({.tab_current = kSecretGameTab});
  EXPECT_EQ(TimesShown(), Lines());
  Press("secretgame_time", 0.6);
  EXPECT_EQ(TimesShown(), Lines{"cur_time 01:01"});
}

// Only a plain room name lets the run go on with its 50 seconds. Null, a number or a path starts
// it over in rm_entrypointsgm with the time at 0.
TEST_F(SecretHub, ARunGoesOnUnlessItsRecordMakesNoSense) {
  const std::pair<Value, double> cases[] = {
      {"rm_towersgm", 50}, {nullptr, 0}, {7, 0}, {"../../rm_towersgm", 0}};
  for (const auto& [room, time] : cases) {
    Run() = {.gamestart = true, .more = {{"cur_room", room}, {"cur_quest", "key"}, {"time", 50}}};
    EnterAt({.tab_current = kSecretGameTab});
    Press("play", 0.6);
    ExpectTheMissingChapter();
    EXPECT_EQ(Run().more["time"], time) << room;
    EXPECT_EQ(Run().more["cur_room"], time > 0 ? room : Value("rm_entrypointsgm"));
    // The room to begin in is handed on through the save, so it must agree with the record.
    EXPECT_EQ(game().save.more["MOD_MASTERSCR_GOTO_ROOM"], Run().more["cur_room"]);
  }
}

// The right button is the no and must leave the won run as it is. After the yes both buttons clear
// the win and the time, but only play starts a new run.
TEST_F(SecretHub, ARunIsOnlyThrownAwayAfterAYes) {
  for (const std::string button : {"play", "reset"}) {
    Run() = {.gamewin = true, .more = {{"time", 90}}};
    auto& records = game().save.progress["sgm"].events;
    records["get_key"].done = records["use_key"].done = true;
    EnterAt({.tab_current = kSecretGameTab});
    Press(button, 0.6);
    Click("dialog_common_button_right", 0.6);
    EXPECT_TRUE(Run().gamewin);

    Press(button, 0.6);
    Click("dialog_common_button_left", 0.6);
    if (button == "play") ExpectTheMissingChapter();
    EXPECT_EQ(Run().gamestart, button == "play");
    EXPECT_FALSE(Run().gamewin);
    EXPECT_EQ(Run().more["time"], 0);
    EXPECT_EQ(Run().currentroom, "rm_entrypointsgm");
    EXPECT_FALSE(records["get_key"].done);
    // The yes takes back get_key but leaves use_key done.
    EXPECT_TRUE(records["use_key"].done);
  }
}

TEST_F(SecretHub, GrantsWhatATimedVisitHasEarned) {
  Enter();
  // 360 seconds are 6 minutes, enough for the award for less than 12. The list must match exactly,
  // so an award too many fails.
  Results()["time"] = 360;
  CallIfLoaded(game(), kHub, "FailedWithoutHint");
  CallIfLoaded(game(), kHub, "GrantResults");
  Lines earned;
  for (const auto& [name, set] : game().awards->Saved().flag) {
    if (set) earned.push_back(name);
  }
  EXPECT_EQ(earned, (Lines{"scr_less_12min", "scr_wingame"}));
}

}  // namespace
}  // namespace game::secretroom
