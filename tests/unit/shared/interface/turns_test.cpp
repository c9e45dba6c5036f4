// What is told unasked, and what stands in front of it.
#include "game/shared/interface/turns.h"

#include "game/levels/common/speech/narration.h"
#include "game/shared/interface/dialog_character.h"
#include "game/shared/interface/dialog_ho.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/level_task.h"
#include "game/shared/interface/strategy_guide.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace turns_test {

// A yard and a lane to walk between, with every widget that can tell something or stand in front
// of it. Tests let time pass and ask the turns which widget is open, since a widget may have been
// told to show and still be waiting.
class TurnsTest : public SmallGame {
 protected:
  TurnsTest() {
    iface.Init();
    for (const char* widget :
         {"int_blackbartext", "int_dialog_task", "int_panel_notification", "int_dialog_character",
          "int_dialog_story", "int_dialog_video", "int_dialog_ho", "int_dialog",
          "int_frame_subroom", "int_strategy_guide"}) {
      iface.WidgetAdd(widget, 10);
    }
    // The prize and the zone start in storage, outside the room, until a test brings them up.
    Make("spr_prize").AttachTo(scene.storage());
    Make("zz_shed", {}, {400, 300}).AttachTo(scene.storage());
    game.navigation->GotoRoom("rm_yard");
    Pass(2);
  }
  bool IsUp(const char* widget) const { return iface.turns.IsOpen(widget); }

  Iface& iface = *game.iface;
  // Both rooms are made before the constructor's body runs, which already walks into the yard.
  Room yard_{*this, "rm_yard"}, lane_{*this, "rm_lane"};
};

// Tries all 21 pairs of a front and a telling. Whatever had to wait must come up by itself once
// the front is closed, without being told again.
TEST_F(TurnsTest, WhatIsToldWaitsUntilItCanBeRead) {
  const struct {
    const char* name;
    Callback open, close;
  } fronts[] = {
      {"dialogue", [&] { iface.dialog_character->Show("talk", "str", {}, {}); },
       [&] { iface.DialogCharacterHide(); }},
      {"memory", [&] { iface.DialogStoryShow("", "str", {}, {}); },
       [&] { iface.DialogStoryHide(); }},
      {"film", [&] { iface.DialogVideoShow(""); }, [&] { iface.DialogVideoHide(); }},
      {"prize", [&] { iface.dialog_ho->Show("spr_prize"); }, [&] { iface.dialog_ho->MouseDown(); }},
      {"rules", [&] { iface.DialogShow("str"); }, [&] { iface.DialogHide(); }},
      {"guide", [&] { iface.StrategyGuideShow(); },
       [&] { CallIfLoaded(game, "int_strategy_guide", "Hide"); }},
      {"zone", [&] { game.navigation->GotoSubRoom("zz_shed"); },
       [&] { game.navigation->CloseSubRoom(); }},
  };
  const struct {
    const char* widget;
    Callback tell;
    // The narrator's words and the notice can be read over an open zone, but the task has to wait
    // until the zone is closed.
    bool waits_for_zone;
  } told[] = {
      {"int_blackbartext", [&] { iface.BBTShow("bbt_fog"); }, false},
      {"int_dialog_task", [&] { iface.dialog_task->DialogTaskShow("leveltask_1", "new_task"); },
       true},
      {"int_panel_notification", [&] { iface.PanelNotificationShow({.text = "str"}); }, false},
  };
  for (const auto& front : fronts) {
    for (const auto& [widget, tell, waits_for_zone] : told) {
      // For the zone and the narrator's words this is false, so they must be up at once; for the
      // zone and the task it is true. The name is made a std::string so that the letters are
      // compared and not the pointers.
      const bool waits = front.name != std::string("zone") || waits_for_zone;
      front.open();
      Pass(1);
      tell();
      Pass(1);
      EXPECT_NE(IsUp(widget), waits) << widget << " over the " << front.name;
      front.close();
      Pass(1);
      EXPECT_TRUE(IsUp(widget)) << widget << " after the " << front.name;
      iface.BBTHide();
      iface.DialogTaskHide();
      // Nothing here hides the notice, so it gets the time to leave by itself. The assertion below
      // stops the test if something stays, because it would spoil the next pair.
      Pass(5);
      iface.DialogTaskHide();
      Pass(1);
      ASSERT_FALSE(IsUp(widget)) << widget;
    }
  }
}

/// A click on a thing in the yard does that.
TEST_F(TurnsTest, WordsStayBehindUnlessTheWayThereHasSaidThem) {
  // Words that were cut short are not told again after the way back, unlike a task. That is why
  // the same answer is expected twice, after the click and after the return to the yard.
  Object& thing = Make("spr_thing", {500, 400});
  thing.AttachTo("rm_yard");
  const auto zone = [&] { game.navigation->GotoSubRoom("zz_shed"); };
  const struct {
    const char* name;
    Callback click;
    bool stays;
  } cases[] = {
      {"nothing else", [] {}, true},
      {"a zone", zone, false},
      {"another room", [&] { game.navigation->GotoRoom("rm_lane"); }, false},
      {"a film", [&] { iface.DialogVideoShow(""); }, false},
      {"a zone, with a word about it", [&] { zone(), iface.BBTShow("bbt_shed"); }, true},
      {"something that works", [&] { iface.BBTHideRefusal(); }, true},
  };
  for (const auto& [name, click, stays] : cases) {
    iface.BBTShow("bbt_after_fog");
    Pass(0.5);  // he can't have read them yet
    thing.on_press = [&click](const engine::Pointer&) { click(); };
    Click({500, 400});
    Pass(2);
    EXPECT_EQ(IsUp("int_blackbartext"), stays) << name;
    iface.DialogVideoHide();
    game.navigation->CloseSubRoom();
    Pass(1);
    // Just one of the cases leaves the yard; in the others the player is still there.
    if (game.rooms->GetCurrent() != "rm_yard") game.navigation->GotoRoom("rm_yard");
    Pass(2);
    EXPECT_EQ(IsUp("int_blackbartext"), stays) << name << " and back";
  }
  thing.on_press = [this](const engine::Pointer&) { iface.BBTHideRefusal(); };
  // These three count as refusals. Once the thing works after all they are out of date, so they
  // have to be gone right after the click, without waiting.
  for (const char* answer : {"bbt_wrongapply_2", "bbt_need_key", "bbt_other_keyhole"}) {
    iface.BBTShow(answer);
    Pass(1);
    Click({500, 400});
    EXPECT_FALSE(IsUp("int_blackbartext")) << answer;
    Pass(1);
  }
}

TEST_F(TurnsTest, ATaskIsToldAgainOnlyToWhoCouldNotReadIt) {
  // Half a second is too short to read the task, so it returns when the zone closes. After three
  // seconds it counts as read and stays away. The zone covers it in both cases.
  for (const double seconds : {0.5, 3.0}) {
    iface.dialog_task->DialogTaskShow("leveltask_1", "new_task");
    Pass(seconds);
    game.navigation->GotoSubRoom("zz_shed");
    Pass(1);
    EXPECT_FALSE(IsUp("int_dialog_task"));
    game.navigation->CloseSubRoom();
    Pass(2);
    EXPECT_EQ(IsUp("int_dialog_task"), seconds < 1);
    iface.DialogTaskHide();
    Pass(1);
  }
}

TEST_F(TurnsTest, ATaskThatCouldBeReadLeavesAsThePlayerPlaysOn) {
  int played = 0;
  // The places matter: a click at x 500 hits the thing and one at {600, 700} the item, while the
  // other two points hit neither.
  Object &thing = Make("spr_thing", {500, 600}), &item = Make("inv_key", {600, 700});
  thing.AttachTo("rm_yard");
  thing.on_press = [&played](const engine::Pointer&) { ++played; };
  item.AttachTo(scene.interface_hub());
  item.candrag = true;
  const struct {
    const char* name;
    double after;
    Point click;
    // "asked" stands for a player who called up the task himself, which keeps it open however long
    // he plays on.
    bool asked, stays;
  } cases[] = {
      {"at once", 0.3, {500, 600}, false, true},
      {"as the last letter comes", 1.3, {500, 600}, false, true},
      {"on nothing", 6, {900, 500}, false, true},
      {"on the narrator's words", 6, {512, 20}, false, true},
      {"who has asked for it", 6, {500, 600}, true, true},
      {"on a thing", 6, {500, 600}, false, false},
      {"on what he carries", 6, {600, 700}, false, false},
  };
  for (const auto& [name, after, click, asked, stays] : cases) {
    // Gives the fourth case its words to click on at the top of the screen.
    iface.BBTShow("bbt_after_fog");
    iface.dialog_task->DialogTaskShow("leveltask_1", asked ? "current_task" : "new_task");
    Pass(after);
    const int before = played;
    for (int i = 0; i < 5; ++i) Click(click);
    // All five clicks have to reach the thing, so the task in front may not swallow any, not even
    // the one that sends it away.
    EXPECT_EQ(played - before, click.x == 500 ? 5 : 0) << name;
    // A click that came too early is not remembered: the task is still there six seconds later,
    // when it could long have been read.
    Pass(6);
    EXPECT_EQ(IsUp("int_dialog_task"), stays) << name;
    // The last case leaves the item in the player's hand, where it would get into the clicks that
    // follow.
    engine.input.LetGo();
    iface.DialogTaskHide();
    Pass(1);
  }
}

/// They answer a click on the well.
TEST_F(TurnsTest, TheNarratorsWordsLeaveOnceTheyCouldBeReadAndThePlayerPlaysOn) {
  Object &well = Make("spr_well", {300, 600}), &thing = Make("spr_thing", {500, 600}),
         &item = Make("inv_key", {700, 600});
  for (Object* each : {&well, &thing}) {
    each->AttachTo("rm_yard");
    // An empty handler is enough to make them things that can be clicked.
    each->on_press = [](const engine::Pointer&) {};
  }
  item.AttachTo(scene.interface_hub());
  item.candrag = item.draghome = true;
  // The id itself serves as the text here: 4 and 56 make 60 letters, so 15 come in a second. At
  // 3.8 seconds the last ones are still missing.
  const std::string words = "bbt_" + std::string(56, 'a');  // four seconds
  const struct {
    const char* name;
    double after;
    // Taking an item is not yet playing on, so one click on it leaves the words alone. The second
    // click, which tries the item somewhere, sends them away, even over nothing.
    std::vector<Point> clicks;
    bool stays;
  } cases[] = {
      {"at once", 1, {{500, 600}}, true},
      {"as the last letter comes", 3.8, {{500, 600}}, true},
      {"on nothing", 6, {{900, 500}}, true},
      {"on the well", 6, {{300, 600}}, true},
      {"on what he carries", 6, {{700, 600}}, true},
      {"on another thing", 6, {{500, 600}}, false},
      {"with what he carries", 6, {{700, 600}, {900, 500}}, false},
  };
  for (const auto& [name, after, clicks, stays] : cases) {
    // The click has to come before the words, as this ties them to the well. Another click on the
    // well then asks for the same words and must not remove them.
    Click({300, 600});
    iface.BBTShow(words);
    Pass(after);
    for (const Point at : clicks) Click(at);
    Pass(3);
    EXPECT_EQ(IsUp("int_blackbartext"), stays) << name;
    engine.input.LetGo();
    iface.BBTHide();
    Pass(1);
  }
}

/// By the time that he clicks he has read the words before.
TEST_F(TurnsTest, AnAnswerTakesThePlaceOfWhatWasRead) {
  Object& thing = Make("spr_thing", {500, 600});
  thing.AttachTo("rm_yard");
  // The first answer repeats the words that are up, the second differs from them.
  for (const char* answer : {"bbt_fog", "bbt_key"}) {
    iface.BBTShow("bbt_fog");
    Pass(6);
    thing.on_press = [&](const engine::Pointer&) { iface.BBTShow(answer); };
    Click({500, 600});
    Pass(0.1);
    EXPECT_EQ(scene["txt_int_blackbartext"].text, "bbt_fog") << "for " << answer;
    // Shortly after the click the old text is still there in both cases. For "bbt_key" it is
    // already fading, to make room; for "bbt_fog" it must stay at full strength, as the same words
    // need no change.
    EXPECT_EQ(scene["int_blackbartext_impl"].alp == 1, answer == std::string("bbt_fog")) << answer;
    Pass(2);
    EXPECT_EQ(scene["txt_int_blackbartext"].text, answer);
    EXPECT_TRUE(IsUp("int_blackbartext")) << answer;
  }
}

TEST_F(TurnsTest, ANoticeLeavesWhenItIsHiddenAndComesAgain) {
  iface.PanelNotificationShow({.text = "str"});
  Pass(1);
  iface.dialog_ho->Show("spr_prize");
  Pass(1);
  EXPECT_FALSE(IsUp("int_panel_notification"));
  // The time behind the prize does not count. After 21 seconds there the notice still comes back,
  // is up for at least three seconds more, and is gone after six.
  Pass(20);
  EXPECT_FALSE(IsUp("int_panel_notification"));
  iface.dialog_ho->MouseDown();
  Pass(3);
  EXPECT_TRUE(IsUp("int_panel_notification"));
  Pass(3);
  EXPECT_FALSE(IsUp("int_panel_notification"));
}

}  // namespace turns_test
}  // namespace game
