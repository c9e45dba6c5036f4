/*
 * Moves a small game between rooms and zones and checks what each move leaves in the saved record,
 * the event queue, the interface and the log. A move changes the navigation's own idea of the
 * place at once, while the rooms follow only as Pass lets time run, so the tests look at both.
 * Notes returns what was noted, with the seconds since it was last called, and starts afresh. Run
 * sends script statements through the engine's modules to the same game. The screen test at the
 * end needs no game.
 */
#include "game/shared/navigation.h"

#include "game/levels/common/locks.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "game/shared/screen.h"
#include "game/shared/zones.h"
#include "platform/statement.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace navigation_test {

class NavigationTest : public SmallGame {
 protected:
  // Two seconds let the first switch finish, and the bare Notes call drops what it noted, so the
  // times in a test's expectations count from the start of that test.
  NavigationTest() {
    game.chapter.progress = "std";
    game.chapter.room_names = {"rm_yard", "rm_hall"};
    go_.GotoRoom("rm_yard");
    Pass(2);
    Notes();
  }
  // An error comes back as its text in place of the result, so a test can compare either with one
  // expectation.
  Value Run(const std::string& statement) {
    std::string error;
    const Value result =
        engine::RunStatement(engine::ParseStatement(statement), engine.modules, &error);
    return error.empty() ? result : Value(error);
  }

  Room yard_{*this, "rm_yard"}, hall_{*this, "rm_hall"}, shelf_{*this, "ho_shelf"};
  Navigation& go_ = *game.navigation;
  CommonRecord& saved_ = game.save.Current();
};

TEST_F(NavigationTest, RecordsAndPreparesARoomBeforeTheWayThere) {
  game.events->AddSubscriber(
      "get_rope", [this] { Note("replay"); }, "rm_hall");
  game.events->AddSubscribersToQueue("get_rope");
  go_.GotoRoom("rm_hall");
  // The queued event is replayed for the target room before the old room gets its PreClose, so the
  // record is up to date by the time the way there begins.
  EXPECT_EQ(Notes(), (List{"0 replay", "0 rm_yard PreClose"}));
  EXPECT_EQ(go_.GetCurrentRoom(), "rm_hall");
  EXPECT_EQ(go_.GetPrevRoom(), "rm_yard");
  // Navigation and the record already name the hall, but the rooms still show the yard until the
  // switch has run.
  EXPECT_EQ(game.rooms->GetCurrent(), "rm_yard");
  EXPECT_EQ(saved_.currentroom, "rm_hall");
  Pass(2);
  EXPECT_EQ(game.rooms->GetCurrent(), "rm_hall");
}

TEST_F(NavigationTest, ExcursionsAndMenusLeaveThePlaceToResume) {
  game.events->AddSubscriber("get_rope", [this] { Note("replay"); });
  game.events->AddSubscribersToQueue("get_rope");
  // With true the move is an excursion: currentroom keeps naming the yard. The next excursion
  // stores the room it starts from, rm_hall, as currentmaproom.
  go_.GotoRoom("rm_hall", true);
  Pass(2);
  EXPECT_EQ(saved_.currentroom, "rm_yard");
  go_.GotoRoom("rm_cards", true);
  EXPECT_EQ(saved_.currentmaproom, "rm_hall");
  // While the menu flag is set even plain moves leave the record alone, and the queued event is
  // still waiting at the end.
  game.is_inmenunow = true;
  go_.GotoRoom("ho_shelf");
  Pass(2);
  go_.GotoRoom("rm_yard");
  EXPECT_EQ(go_.GetCurrentRoom(), "rm_yard");
  EXPECT_EQ(saved_.currentmaproom, "rm_hall");
  EXPECT_EQ(game.events->waiting(), 1u);
}

TEST_F(NavigationTest, ZonesOpenOneAboveTheOther) {
  Make("zz_shed", {}, {600, 400});
  Make("zz_drawer", {30, 40}, {300, 200});
  Make("inv_key", {512, 350});
  Make("gfx_lock").AttachTo("zz_shed");
  game.zones->Define("zz_drawer", {.owner = "zz_shed"});
  EXPECT_FALSE(go_.ApplyObj("inv_key", "gfx_lock", true));

  // The zone is opened from (100, 100) but comes to rest at (512, 350), having been made without a
  // place of its own. The drawer, made at (30, 40), stays there.
  go_.GotoSubRoom("zz_shed", Point{100, 100});
  EXPECT_FALSE(go_.ApplyObj("inv_key", "gfx_lock", true));  // it moves
  Pass(1);
  EXPECT_EQ(scene["zz_shed"].ScenePosition(), (Point{512, 350}));
  // Only now does the call succeed: the zone holding the lock has come to rest and the key hangs
  // on the drag layer. With false as the last argument it fails even in this state.
  scene["inv_key"].AttachTo(scene.drag_layer());
  EXPECT_TRUE(go_.ApplyObj("inv_key", "gfx_lock", true));
  EXPECT_FALSE(go_.ApplyObj("inv_key", "gfx_lock", false));

  go_.GotoSubRoom("zz_drawer");
  Pass(1);
  EXPECT_EQ(scene["zz_drawer"].ScenePosition(), (Point{30, 40}));
  EXPECT_EQ(go_.GetPrevSubRoom(), "zz_shed");
  // Closing the drawer leads back to the zone it was opened from, and closing that one leaves no
  // zone open.
  go_.CloseSubRoom();
  EXPECT_EQ(go_.GetCurrentSubRoom(), "zz_shed");
  Pass(1);
  go_.CloseSubRoom();
  Pass(1);
  EXPECT_FALSE(go_.IsInSubRoom());
}

TEST_F(NavigationTest, ChargesAreSavedForPuzzlesThatAreBegunAndNotWon) {
  auto& events = game.save.progress["std"].events;
  events["win_stones"] = {.start = true};
  events["win_gears"] = {.done = true, .start = true};
  for (const char* button : {"int_button_skip", "int_button_hint"}) {
    game.iface->WidgetAdd(button, 11);
  }
  game.iface->ButtonSkipReload(0.5);
  game.iface->ButtonHintReload(0.2);
  // The stones are begun and not won, so their charge is stored. The gears are already done and
  // get none, and a puzzle without a record must not gain one just by being asked for.
  for (const char* minigame : {"stones", "gears", "unlisted"}) {
    go_.current_mg = minigame;
    go_.SaveInterfaceTimers();
  }
  EXPECT_NEAR(events["win_stones"].skiptimer.value_or(0), 0.5, 1e-6);
  EXPECT_EQ(events["win_gears"].skiptimer, std::nullopt);
  EXPECT_FALSE(events.contains("win_unlisted"));
  EXPECT_EQ(saved_.hinttimer, 0.2);
}

TEST_F(NavigationTest, TheTimedPanelsClockIsSavedInItsOwnChapterOnly) {
  game.iface->WidgetAdd("int_panelsgm", 12);
  Run("int_panelsgm.StartTimer(75)");
  Pass(0.5);
  const Value& time = game.save.progress["sgm"].common.more["time"];
  go_.SaveInterfaceTimers();
  // Half a second has passed on the panel, yet the stored time stays at 75 because the chapter
  // being played is still "std".
  EXPECT_NEAR(engine::AsNumber(time).value_or(0), 75, 0.1);
  game.chapter.progress = "sgm";
  // In the panel's own chapter the first save stores 75 + 0.5, counting the half second from
  // before the change of chapter. The second stores 76, after another half second.
  for (const double seconds : {75.5, 76.0}) {  // a save doesn't stop it
    go_.SaveInterfaceTimers();
    EXPECT_NEAR(engine::AsNumber(time).value_or(0), seconds, 0.1);
    Pass(0.5);
  }
}

TEST_F(NavigationTest, CustomModeCanHideThePlusOfComplexItems) {
  Make("inv_rope");  // not in the inventory yet, as during a load
  Object& plus = Make("spr_rope_plus");
  game.save.gamemode_custom.plus_inv = false;
  // Custom mode comes first and hides the plus, so the hardcore step shows that it is made visible
  // again and that plus_inv, still false, has no say there.
  for (const auto& [mode, visible] : {std::pair{kCustom, false}, {kHardcore, true}}) {
    game.save.gamemode = mode;
    go_.UpdateGameMode(mode);
    EXPECT_EQ(plus.visible, visible) << mode;
  }
}

TEST_F(NavigationTest, ModulesThatNotEveryGameHasAreKeptInformed) {
  engine::Module console(engine.modules, "cheater");
  Room credits(*this, "rm_credits"), cube(*this, "mg_casket");
  // The second operation takes a number, which doesn't fit the call made when a zone opens. That
  // costs one line in the log, nothing is noted, and the moves after it work as before.
  RegisterOperations(console, {{"UpdateRoom", [this](std::string room) { Note("in " + room); }},
                               {"StartUpdateSubroom", [this](int) { Note("not its type"); }}});
  game.flags->markers["int_cube"] = [this] { Note("casket"); };
  go_.carried = {.room = "mg_casket"};
  credits.DefineAction("SaveGameWinState", [this](const std::string&) { Note("won"); });

  // The bare subscript creates the event's record, so that there is something to set done.
  game.save.progress["std"].events["get_rope"];
  game.flags->SetEventDone("get_rope");
  // Setting the event done again and calling its end handler must not run the marker again: the
  // notes below hold a single "casket".
  game.flags->SetEventDone("get_rope");
  game.events->CallEventHandler("get_rope_end");
  go_.GotoSubRoom("zz_shed");
  EXPECT_EQ(engine.log.Count("ERROR: cheater.StartUpdateSubroom"), 1);
  go_.GotoRoom("rm_credits", true);
  EXPECT_EQ(Notes(), (List{"0 casket", "0 in rm_credits", "0 won", "0 rm_yard PreClose"}));

  go_.GotoRoom("mg_casket", true);
  Pass(1);
  EXPECT_EQ(go_.GetCurrentRoom(), "mg_casket");
  go_.GotoRoom("rm_yard", true);
  Pass(1);
  EXPECT_EQ(go_.GetCurrentRoom(), "rm_yard");
}

TEST_F(NavigationTest, ShortNamesReachTheRightModule) {
  EXPECT_EQ(Run("cmn.GetCurrentRoom()"), "rm_yard");
  EXPECT_EQ(Run("ld.Lock(true)"), true);
  EXPECT_EQ(Run("ld.Lock(true)"), false);
  EXPECT_TRUE(game.locks->locked());
  game.iface->WidgetAdd("int_inventory", 9);
  EXPECT_EQ(Run("int.InventoryItemAdd('inv_rope'); int.InventoryItemAdd('inv_rope')"), Value());
  EXPECT_EQ(game.iface->InventoryItems(), List{"inv_rope"});
  Run("ld.LogTrace('x', nil, 1)");
  EXPECT_EQ(engine.log.Count("x; nil; 1; "), 1);
  EXPECT_EQ(Run("ld.GotoNowhere()"), "there is no operation \"ld.GotoNowhere\"");
  // The subscriber belongs to rm_hall, so a call without a room notes nothing while the player is
  // in the yard. The later call names rm_hall and lets it run, although it is made for another
  // event.
  game.events->AddSubscriber(
      "ring", [this] { Note("rung"); }, "rm_hall");
  EXPECT_EQ(Run("cmn.CallEventHandler('ring', nil, 1)"), Value());
  EXPECT_EQ(Notes(), List());
  EXPECT_EQ(Run("cmn.CallEventHandler('none', 'rm_hall', 1)"), Value());
  EXPECT_EQ(Notes(), List{"0 rung"});
  // Both ways of stopping are tried. The second statement fails at its unknown operation, but the
  // stop before it has taken effect.
  for (const char* stop : {"ld.SoundSfx(0, 0)", "ld.SoundSfx(); ld.GotoNowhere()"}) {
    EXPECT_EQ(Run("ld.SoundSfx('aud_bell', 0.2, true)"), Value());
    EXPECT_TRUE(game.sounds->SoundIsPlaying("aud_bell"));
    Run(stop);
    Pass(0.6);
    EXPECT_FALSE(game.sounds->SoundIsPlaying("aud_bell"));
  }

  // What both modules have is taken from the first of them.
  for (const char* module : {"common", "common_impl"}) {
    engine.modules.Find(module)->AddOperation(engine::MakeOperation(
        "WhoAreYou", std::function([module] { return std::string(module); })));
  }
  EXPECT_EQ(Run("cmn.WhoAreYou()"), "common");
  EXPECT_EQ(Run("ld.WhoAreYou()"), "common_impl");
}

TEST_F(NavigationTest, ItemIsPickedOnceAndTheStoryGoesOnAfterwards) {
  game.iface->WidgetAdd("int_inventory", 9);
  Make("spr_yard_rope");
  const auto add = [this] {
    game.iface->InventoryItemAdd("inv_rope", "spr_yard_rope", [this] { Note("picked"); });
  };
  // The first call starts the pick, which ends after 0.5 s with the callback. The second comes
  // while it runs and the third when the object is gone; each of these two only adds a line to the
  // log.
  add();
  add();
  EXPECT_EQ(Notes(), List{});
  Pass(0.6);
  add();
  EXPECT_EQ(Notes(), List{"0.5 picked"});
  EXPECT_FALSE(scene.Exists("spr_yard_rope"));
  EXPECT_EQ(engine.log.Count("Error! Кто то дважды подобрал объект ; spr_yard_rope; "), 2);

  // A new object under the same name can be picked again, so an earlier pick must not block the
  // name for good.
  Make("spr_yard_rope");  // another one lies there
  add();
  Pass(0.6);
  EXPECT_EQ(Notes(), List{"0.5 picked"});
}

TEST_F(NavigationTest, ActionsOfAPlaceAreCalledByName) {
  yard_.DefineAction("use_rope", [this](const std::string& object) { Note("tied " + object); });
  yard_.Do("use_rope", "inv_rope");
  // Called without an object, the action gets an empty text, hence the note that ends in a space.
  Run("rm_yard.use_rope()");
  EXPECT_EQ(Notes(), (List{"0 tied inv_rope", "0 tied "}));
  yard_.Do("use_boat");
  EXPECT_EQ(engine.log.Count("ERROR: rm_yard has no action use_boat"), 1);
}

TEST(ScreenTest, FieldIsFittedToTheScreen) {
  const Screen wide({1366, 768}), large({2048, 1536}), stretched({1280, 768});
  EXPECT_EQ(wide.InterfaceScale(), 1);
  // The scale follows the height here: 1536 / 768 = 2, while the widths 2048 and 1366 differ by a
  // factor of only about 1.5.
  EXPECT_EQ(large.InterfaceScale(), 2);
  EXPECT_EQ(large.CorrectCoords({100, 50}), (Point{200, 100}));
  // The correction is not one factor for the whole width: x = 100 goes down to 75, while x = 600
  // grows by 1.25 to 750. In both cases y stays as it is.
  EXPECT_EQ(stretched.CorrectCoordsTutorial({100, 100}), (Point{75, 100}));
  EXPECT_EQ(stretched.CorrectCoordsTutorial({600, 700}), (Point{750, 700}));
  EXPECT_EQ(stretched.CorrectInterfaceScale({1.25, 1}), (Point{1, 1}));
}

}  // namespace navigation_test
}  // namespace game
