/*
 * Checks the developer console from its panel and keys to its jumps through the story. Most tests
 * start a real chapter just before an event, press keys or click, and compare the next open event,
 * the scene and the inventory with what play would have given. In fast mode, which Insert turns
 * on, the same keys do something else, so a test often presses Insert first and then looks whether
 * the mode has ended. Some tests replace console operations with recorders to see which key or
 * button reaches them.
 */
#include "game/shared/cheater/cheater.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/inventory.h"
#include "game/shared/interface/recharge_button.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "tests/unit/shared/cheater/cheater_fixture.h"
#include "tests/unit/support/restarts.h"

namespace game::cheater_test {

// Built on the restart fixture because Start can choose between a player and a developer, whereas
// CheaterTest takes the console for granted.
TEST_F(RestartsTest, APlayerHasNoConsole) {
  Start(false);
  EXPECT_EQ(engine->modules.Find("cheater"), nullptr);
  EXPECT_FALSE(engine->scene.Exists("cheater"));
  Start(true);
  EXPECT_NE(engine->modules.Find("cheater"), nullptr);
}

// --- the panel

TEST_F(CheaterTest, TheMarkerChoosesTheModeInTheEditorOnly) {
  // In the editor a marker 120 wide means super mode and 126 sound mode. Any other width, a
  // missing marker or a run outside the editor gives neither.
  const struct {
    bool editor;
    double width;
    bool super, sound;
  } kCases[] = {{true, 120, true, false}, {true, 126, false, true},   {true, 121, false, false},
                {true, 0, false, false},  {false, 120, false, false}, {false, 126, false, false}};
  for (const auto& [editor, width, super, sound] : kCases) {
    SCOPED_TRACE(testing::Message() << editor << ' ' << width);
    // A new player for each case, so a dialogue finished in one does not count in the next.
    session.NewPlayer("Ada", kAdvanced);
    session.StartChapter("workshop");
    engine().machine.editor = editor;
    object("editor_super_cheater").width = width;
    // Width 0 stands for a marker that is not there at all.
    if (width == 0) object("editor_super_cheater").Delete();
    Keys({kInsert});
    EXPECT_EQ(Fast(), super);
    // B completes this dialogue in sound mode only, which makes the mode visible from outside.
    Keys({'B'});
    EXPECT_EQ(Done("dlg_yard_bruno"), sound);
    object("editor_super_cheater").width = 120;  // too late
    EXPECT_EQ(IsLdCheater(game()), super);
  }
}

TEST_F(CheaterTest, ThePanelComesWhenAskedForAndHasOneListOpen) {
  StartAt("get_scissors", "workshop");
  // Asks whether the hand finds a point to click, since an object can exist without being within
  // the player's reach.
  const auto reachable = [this](const char* name) {
    return session.hand().FindPointOn(object(name)).has_value();
  };
  EXPECT_FALSE(reachable("spr_cheater_progress_step"));
  engine().Tell("Event_Developer_Panel");
  EXPECT_TRUE(reachable("spr_yard_scissors"));
  Click("spr_cheater_progress_step");
  EXPECT_TRUE(game().iface->InventoryHas("inv_scissors"));
  // The second step, by call instead of by click. The click took get_scissors and this passes
  // use_scissors, so get_box is next.
  CallIfLoaded(game(), "interface", "CheaterStep");
  EXPECT_EQ(Next(), "get_box");

  Click("spr_cheater_progress_back");
  // An open list has the blue of its button at 0. Opening another sets it back to 1, as only one
  // list may be open.
  EXPECT_EQ(object("spr_cheater_progress_back").color_b, 0);
  Click("spr_cheater_room_back");
  EXPECT_EQ(object("spr_cheater_progress_back").color_b, 1);
  EXPECT_FALSE(console().IsListOpen("progress"));
  EXPECT_TRUE(console().IsListOpen("room"));
  Click("cheater_close");
  EXPECT_FALSE(console().IsListOpen("room"));
  EXPECT_FALSE(reachable("cheater_close"));
  // The message works as a switch: it showed the panel before and now hides it, buttons included.
  engine().Tell("Event_Developer_Panel");
  EXPECT_FALSE(reachable("spr_cheater_room_back"));

  // After a launch no chapter is being played, so there are no events or rooms to list and only
  // the execute button remains.
  session.Launch();
  engine().Tell("Event_Developer_Panel");
  EXPECT_TRUE(reachable("spr_cheater_execute_back"));
  EXPECT_FALSE(reachable("spr_cheater_progress_back"));
  EXPECT_FALSE(reachable("spr_cheater_room_back"));
}

TEST_F(CheaterTest, TheSwitchesWorkAndAListsToolsAreInReachAtBothHeights) {
  StartAt("get_scissors", "workshop");
  Names ran;
  // Recorders take the place of the real operations, so the test sees that a click arrives without
  // suffering its effect.
  engine::RegisterOperations(console(), {{"ProgressCheckDown", [&] { ran.push_back("check"); }},
                                         {"ConsoleClearDown", [&] { ran.push_back("clear"); }}});
  engine().Tell("Event_Developer_Panel");
  // Each round clicks both switches once. The first puts the list at 40 and silences the voices,
  // the second gives 20 and 0.7, so the tools are tried at both heights.
  for (const auto& [list_y, volume] : {std::pair{40.0, 0.0}, {20.0, 0.7}}) {
    Click("spr_cheater_mode_back");
    EXPECT_EQ(object("cheater_room_list").pos_y, list_y);
    Click("spr_cheater_sound_back");
    EXPECT_EQ(engine().audio.Volume("voice"), volume);

    ran.clear();
    Click("spr_cheater_progress_back");
    Click("spr_cheater_progress_check_back");
    Click("spr_cheater_execute_back");
    Click("spr_cheater_console_clear");
    EXPECT_EQ(ran, (Names{"check", "clear"}));
  }

  // The field now has the keyboard, so Q goes to the text and the story stays where it is.
  Click("ted_cheater_execute");
  Keys({'Q'});
  EXPECT_EQ(Next(), "get_scissors");
  Click("cheater_close");  // the keys come back with it
  Keys({'Q'});
  EXPECT_EQ(Next(), "use_scissors");
}

TEST_F(CheaterTest, TheReadOutsFollowTheGameWhileHidden) {
  StartAt("get_scissors", "workshop");
  // References, so each check below reads the text of that moment without looking the object up
  // again.
  const std::string &room = object("txt_cheater_current_room").text,
                    &zone = object("txt_cheater_current_subroom").text;
  EXPECT_EQ(room, "rm_yard");
  engine().machine.frame_rate = 41.26;
  engine().machine.draw_calls = 7;
  CheaterUpdateSubroom(game(), "zz_first");
  Wait(0.5);
  EXPECT_EQ(object("txt_cheater_current_fps").text, "fps: 41.3; draws: 7;");
  // A second zone within the delay starts the wait anew. One second after the first call the text
  // is still empty; 0.7 seconds after the second it shows zz_second, and zz_first is passed over.
  CheaterUpdateSubroom(game(), "zz_second");
  Wait(0.5);
  EXPECT_EQ(zone, "");
  Wait(0.2);
  EXPECT_EQ(zone, "zz_second");
  // A change of room is shown at once and clears the zone, which belonged to the old room.
  game().navigation->GotoRoom("rm_attic");
  EXPECT_EQ(room, "rm_attic");
  EXPECT_EQ(zone, "");
}

// --- keys

TEST_F(CheaterTest, SSkipsOneFilmInASecondAndAHalf) {
  StartAt("get_scissors", "workshop");
  int skips = 0;
  game().iface->DialogVideoShow("", false, [&] { ++skips; });
  Keys({'S'});
  // The press at 1.4 seconds is ignored and does not lengthen the wait, or the one at 1.6 would be
  // ignored too.
  Wait(1.4);
  Keys({'S'});
  EXPECT_EQ(skips, 1);
  Wait(0.2);
  Keys({'S'});
  EXPECT_EQ(skips, 2);
}

TEST_F(CheaterTest, SPassesOverTheOpeningAndWOverTheIntro) {
  session.StartChapter("level");
  engine().machine.editor = true;
  Wait(2);
  Keys({'S'});
  Wait(3);
  EXPECT_TRUE(Done("opn_entrypoint"));
  EXPECT_TRUE(Done("tutorial_hint"));
  EXPECT_EQ(game().iface->GetDialogVideoActive(), std::nullopt);

  session.Launch();
  Wait(1);
  // The editor flag is not yet set for this launch, so the intro must go on undisturbed.
  Keys({'W', 'Q'});
  Wait(1);
  ASSERT_EQ(game().rooms->GetCurrent(), "rm_intro");
  engine().machine.editor = true;
  // Page Up and Delete act on a story, and there is none here; they must pass without harm while W
  // leads on to the menu.
  Keys({'W', kPageUp, kDelete});
  Wait(1.5);
  EXPECT_EQ(game().rooms->GetCurrent(), "rm_menu");
  // From the menu, End goes into the chapter level.
  Keys({kEnd});
  Wait(0.1);
  EXPECT_EQ(game().chapter.name, "level");
}

TEST_F(CheaterTest, KeysReachTheToolsUnlessATextOrAReviewHasThem) {
  StartAt("get_scissors", "workshop");
  Names ran;
  bool review = false;
  engine::RegisterOperations(
      console(), {{"QuickListRun", [&](int tool) { ran.push_back(std::to_string(tool)); }},
                  {"SetInventoryGrid", [&] { ran.push_back("items"); }},
                  {"ReviewMode", [&] { review = !review; }},
                  {"reviewmode_enabled", [&] { return review; }}});
  Keys({kAlt, 'Q', '2', '3', kAlt, kAlt, '4', 'I'});
  EXPECT_EQ(Next(), "use_scissors");
  console().ButtonDown("execute");
  Keys({'I'});
  // Pause turns the review on, after which Q, Alt and 5 leave no trace in the story or in the
  // list.
  Keys({kPause, 'Q', kAlt, '5'});
  EXPECT_EQ(ran, (Names{"2", "items"}));
  EXPECT_EQ(Next(), "use_scissors");

  Object& comment = engine().scene.Create("ted_comment", engine::Kind::kEdit);
  comment.AttachTo(engine().scene.application());
  engine().input.SetFocus(&comment);
  const int logged = engine().log.Count("CheaterKeyPress");
  Keys({'U', kSpace});
  EXPECT_EQ(engine().log.Count("CheaterKeyPress"), logged);
  // Pause gets through even while a text has the focus; otherwise a review could not be ended from
  // its own comment field.
  Keys({kPause});
  EXPECT_FALSE(review);
}

TEST_F(CheaterTest, SwitchesGoBothWaysAndALoadEndsSlowMotion) {
  StartAt("get_scissors", "workshop");
  Keys({kScrollLock});
  Wait(0.7);
  EXPECT_FALSE(engine().scene.interface_hub().visible);
  Keys({kScrollLock});
  Wait(0.7);
  EXPECT_EQ(engine().scene.interface_hub().alp, 1);
  // The hub comes back without bringing up a part that is hidden in its own right.
  EXPECT_FALSE(object("int_pause").visible);

  // The first C silences the log of keys, but Num Lock still slows time to 0.2. The second C
  // brings the log back, so the next Num Lock is the one counted.
  Keys({'C', kNumLock});
  EXPECT_EQ(engine().log.Count("CheaterKeyPress 144"), 0);
  EXPECT_EQ(engine().time_factor, 0.2);
  Keys({'C', kNumLock});
  EXPECT_EQ(engine().log.Count("CheaterKeyPress 144"), 1);
  EXPECT_EQ(engine().time_factor, 1);
  // Slows time once more, so that the load has something to reset.
  Keys({kNumLock});
  session.StartChapter("workshop");
  EXPECT_EQ(engine().time_factor, 1);
}

TEST_F(CheaterTest, TheTrackerMovesWhatIsSelected) {
  StartAt("get_scissors", "workshop");
  // Only the second piece exists, so the first Z selects a name without an object.
  Object& piece = engine().scene.Create("spr_screensaver_puzzle2", engine::Kind::kSprite);
  piece.AttachTo("rm_yard");
  Keys({kNum6, 'Z', kNum6});
  EXPECT_EQ(engine().log.Count("no such object <spr_screensaver_puzzle1> press Z again"), 1);
  // Z goes on to the second piece. Num 6 moves it by 1, Num 9 turns it by -0.01, and Num 6 after
  // Shift adds 10, which makes the 11 that X prints.
  Keys({'Z', kNum6, kNum9, kShift, kNum6, 'X'});
  EXPECT_EQ(
      engine().log.Count("||; spr_screensaver_puzzle2 @ rm_yard;  pos_x:11 pos_y:0 ang:-0.01"), 1);
}

TEST_F(CheaterTest, SpaceSolvesThePuzzle) {
  StartAt("win_stones", "workshop");
  Keys({kSpace});
  Wait(6);
  EXPECT_TRUE(Done("win_stones"));
}

// --- progress

TEST_F(CheaterTest, ARoomIsThereWhenTheConsolePassesOverTheFilmThatGreetsThePlayer) {
  const std::vector<std::pair<std::string, Names>> films{
      {"level",
       {"opn_entrypoint", "clk_anmscare3", "clk_outro1", "clk_anmscare4", "clk_vidleviathan",
        "clk_outro2", "clk_anmscare6"}},
      {"levelext", {"clk_haroldassaultext", "clk_outroext"}}};
  for (const auto& [chapter, events] : films) {
    for (const std::string& event : events) {
      SCOPED_TRACE(event);
      session.StartAt(chapter, event);
      Wait(0.2);  // it fades in
      Keys({'Q'});
      Wait(1.5);
      EXPECT_TRUE(Done(event));
      // Full red means the room is not left dark by the film that was cut off, and a menu button
      // within reach means the interface is back too.
      EXPECT_EQ(object(game().rooms->GetCurrent()).color_r, 1);
      EXPECT_TRUE(session.hand().FindPointOn(object("obj_int_button_menu")));
    }
  }
}

/// Executed in the middle of its own action, whose film or prop the event takes away.
TEST_F(CheaterTest, WhatIsCutOffLeavesNothingBehind) {
  StartAt("clk_afterleviathan");
  // Without the lock the event would not be in mid-action, and the release checked below would
  // prove nothing.
  ASSERT_TRUE(game().locks->locked());
  Keys({'Q'});
  EXPECT_TRUE(Done("clk_afterleviathan"));
  EXPECT_FALSE(game().locks->locked());

  StartAt("use_scissors_lumberroom");
  // Begins the use as a player would, so that Q interrupts it with the scissors already in play.
  game().Place("rm_entrypoint")->Do("use_scissors_lumberroom", "inv_scissors");
  Keys({'Q'});
  Wait(5);
  EXPECT_FALSE(game().locks->locked());
  EXPECT_TRUE(object("inv_scissors").visible);

  StartAt("win_stones", "workshop");
  Keys({'Q'});
  // The board brings its own skip button. Once it is solved from outside, that button has to give
  // way to the hint again.
  EXPECT_FALSE(game().iface->button_skip->IsOpen());
  EXPECT_TRUE(game().iface->button_hint->IsOpen());
}

/// One event at a time, as in play, while a load replays them with all flags set.
TEST_F(CheaterTest, WhatIsExecutedLooksAsAfterALoad) {
  // The rooms to compare just before each event. The stops must follow the story, because the loop
  // only goes forwards.
  const std::pair<std::string, Names> kStops[] = {
      {"use_whistle", {"rm_entrypoint"}},
      {"use_magicbug", {"rm_corridor", "rm_zavezegretaroom", "rm_class"}},
      {"get_femidafigure", {"rm_teacheroffice", "rm_tower", "rm_mysteryroom", "rm_conferenceroom"}},
      {"use_magicstuff", {"rm_behindpicture", "rm_rocks", "rm_nearcastle"}},
      {"get_hook", {"rm_antechamber", "rm_dungeon", "rm_castlecorridor", "rm_castlehall"}}};
  StartAt("get_zavezebag");
  for (const auto& [event, rooms] : kStops) {
    // Allows at most one Q per event of the chapter, so a story that stops moving fails the test
    // instead of looping without end.
    for (size_t left = game().chapter.progress_names.size(); Next() != event; --left) {
      ASSERT_GT(left, 0u) << event;
      Keys({'Q'});
    }
    for (const std::string& room : rooms) {
      Enter(room);
      EXPECT_EQ(session.ReplayDifferences(), Names()) << room << " before " << event;
    }
  }
}

TEST_F(CheaterTest, AnItemOfAnotherRoomComesWithoutAFlight) {
  StartAt("get_zavezescarf");
  Enter("rm_entrypoint");
  const std::string scarf = game().hints->Find("get_zavezescarf")->get_obj;
  // No time passes between this key and the checks, so the item must be in the inventory and the
  // execution over at once.
  Keys({'Q'});
  EXPECT_TRUE(game().iface->InventoryHas("inv_zavezescarf"));
  EXPECT_FALSE(engine().scene.Exists(scarf));
  EXPECT_FALSE(console().executor().is_progress_executing_now());
  EXPECT_EQ(game().rooms->GetCurrent(), "rm_entrypoint");
}

TEST_F(CheaterTest, AClickInFastModeLeadsToJustBeforeTheUse) {
  StartAt("get_zavezebag");
  // A copy, so the record stays usable whatever the steps below do to the hints.
  const HintRecord use = *game().hints->Find("use_scissors_lumberroom");
  // The place of use may lie inside a zone, which has to be open before it can be clicked.
  if (!use.zz.empty()) Enter(use.zz);
  Keys({kInsert});
  Click(use.use_place);
  Wait(3);
  // The jump completes what the use depends on, such as the scissors, but leaves the use itself to
  // the player. It also ends fast mode.
  EXPECT_EQ(Next(), "use_scissors_lumberroom");
  EXPECT_TRUE(game().iface->InventoryHas("inv_scissors"));
  EXPECT_FALSE(Fast());
}

TEST_F(CheaterTest, AJumpGoesForwardsOrBackOrNowhere) {
  // The cases build on each other. From win_stones a jump to itself and one to an unknown name
  // stay put, then opn_shelf and get_scissors are reached in turn, each from where the last one
  // ended.
  const std::pair<const char*, const char*> kCases[] = {{"win_stones", "win_stones"},
                                                        {"no_such_event", "win_stones"},
                                                        {"opn_shelf", "opn_shelf"},
                                                        {"get_scissors", "get_scissors"},
                                                        {"dlg_yard_bruno", "dlg_yard_bruno"}};
  StartAt("win_stones", "workshop");
  Enter("rm_yard");
  // Something to forget: once the story has gone back, the board must not reopen with this old
  // position.
  Record("win_stones").state = {1, 2, 3};
  for (const auto& [event, next] : kCases) {
    console().executor().InsertFastExecuterFunc(event);
    Wait(0.1);
    EXPECT_EQ(Next(), next) << event;
    // The scissors lie in the yard exactly as long as they have not been taken, so this compares
    // the scene with the flags after every jump.
    EXPECT_EQ(engine().scene.Exists("spr_yard_scissors"), !Done("get_scissors")) << event;
  }
  EXPECT_FALSE(Done("win_stones"));
  EXPECT_TRUE(Record("win_stones").state.is_null());
}

TEST_F(CheaterTest, WhatIsTakenBackIsAsNewAndSoIsTheTask) {
  StartAt("get_folder");
  EXPECT_EQ(game().save.task_current["std"], "leveltask_3");
  // Fields of every kind are given values a new record does not have, so one that the way back
  // forgot would show in the comparison with Progress().
  Record("win_understairs") = {.done = true,
                               .start = true,
                               .skipped = true,
                               .page = 2,
                               .found = {{.task = "eee", .object = "spr_understairs_eee"}},
                               .unmark = {{"aaa", {.done = true}}},
                               .more = {{"locks", {1, 2, 3, 4}}}};
  console().executor().InsertFastExecuterFunc("opn_understairs");
  Wait(0.1);
  EXPECT_TRUE(Record("win_understairs") == Progress());
  EXPECT_EQ(game().save.task_current["std"], "leveltask_2");
}

// Here fast mode outlives the key, whereas a click on a place, End and Delete each end it.
TEST_F(CheaterTest, QInFastModeTurnsTheListAndKeepsTheMode) {
  StartAt("get_scissors", "workshop");
  Keys({kInsert, 'Q'});
  EXPECT_EQ(Next(), "use_scissors");
  EXPECT_TRUE(console().IsListOpen("progress"));
  EXPECT_TRUE(Fast());
}

TEST_F(CheaterTest, EndInFastModeFetchesWhatTheZoneNeeds) {
  StartAt("get_zavezebag");
  Enter(game().hints->Find("use_whistle")->zz);
  Keys({kInsert, kEnd});
  EXPECT_TRUE(game().iface->InventoryHas("inv_whistle"));
  EXPECT_FALSE(game().iface->inventory->IsFlying(game().hints->Find("get_whistle")->get_obj));
  // The whistle is fetched out of turn, so the first open event of the story stays the same.
  EXPECT_EQ(Next(), "get_zavezebag");
  EXPECT_FALSE(Fast());
}

TEST_F(CheaterTest, PageUpTakesBackInTheOrderOfPlayAndALoadShowsIt) {
  StartAt("get_scissors");
  // Done in this order, after get_schoolemblem1. Four Page Ups take back the dialogue, the
  // scissors, the notebook and the emblem; tutorial_hint is passed over and stays done.
  for (const char* event :
       {"get_notebook", "get_scissors", "dlg_corridor_zaveze2", "tutorial_hint"}) {
    game().flags->SetEventDone(event);
  }
  Keys({kPageUp});
  EXPECT_EQ(game().save.task_current["std"], "leveltask_3");  // until a load
  Keys({kPageUp});
  EXPECT_FALSE(Done("get_scissors"));
  EXPECT_TRUE(Done("get_notebook"));
  Keys({kPageUp, kPageUp});
  EXPECT_FALSE(Done("get_notebook"));
  EXPECT_EQ(Next(), "get_schoolemblem1");
  EXPECT_TRUE(Done("tutorial_hint"));
  EXPECT_TRUE(game().iface->InventoryHas("inv_schoolemblem1"));
  // Outside fast mode End loads the chapter again, and only then do the inventory and the task
  // follow the flags that were taken back.
  Keys({kEnd});
  Wait(0.1);
  EXPECT_FALSE(game().iface->InventoryHas("inv_schoolemblem1"));
  EXPECT_EQ(game().save.task_current["std"], "leveltask_2");
}

TEST_F(CheaterTest, DeleteMovesTheStoryToWhereThePlayerStands) {
  StartAt("get_zavezebag");
  const std::string zone = game().hints->Find("use_whistle")->zz;
  // The first event listed for the zone is where the story should stand when the player is there.
  const std::string first = game().smart_hint->full.at(zone).front();
  Enter(zone);
  Keys({kDelete});
  EXPECT_EQ(Next(), first);
  EXPECT_NE(game().sparkle->show_hint(), Names());

  // Goes back to before the zone, so the second Delete has to move the story forwards, this time
  // in fast mode.
  console().executor().InsertFastExecuterFunc("opn_understairs");
  Keys({kInsert, kDelete});
  Wait(0.1);
  EXPECT_EQ(Next(), first);
  EXPECT_FALSE(Done("use_birdpaw"));
  EXPECT_EQ(game().navigation->GetCurrentSubRoom(), std::nullopt);  // loaded again
}

TEST_F(CheaterTest, DeleteInFastModeForgetsABoardThatWasBegun) {
  StartAt("win_stones", "workshop");
  // Starting at the event has already begun the board; without that there would be nothing to
  // forget.
  ASSERT_TRUE(Record("win_stones").start);
  Record("win_stones").state = {1, 2, 3};
  Keys({kInsert, kDelete});
  EXPECT_FALSE(Record("win_stones").start);
  EXPECT_TRUE(Record("win_stones").state.is_null());
  // The record is emptied in place, without loading the chapter again.
  EXPECT_FALSE(engine().loading_screen);
  EXPECT_FALSE(Fast());
}

}  // namespace game::cheater_test
