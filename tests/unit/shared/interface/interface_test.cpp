/*
 * Plays with the widgets around the game field: the hint button and its recharge, the blocker of
 * clicks, the frame of a subroom, fades and wide screens. The fixture adds the usual widgets and
 * notes the clicks they report, and the tests move the time on with Pass and compare what was
 * noted, heard or shown. The last test runs whole chapters instead, to see that their widgets stop
 * listening when they go.
 */
#include "game/levels/common/locks.h"
#include "game/levels/common/puzzle/minigames.h"
#include "game/shared/chapters.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/input_blocker.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/recharge_button.h"
#include "game/shared/save.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace interface_test {

constexpr const char* kWidgets[] = {"int_frame_subroom", "int_button_info", "int_button_reset",
                                    "int_button_hint",   "int_button_skip", "int_button_menu",
                                    "int_button_guide"};

class InterfaceTest : public SmallGame {
 protected:
  InterfaceTest() {
    for (const char* widget : kWidgets) iface.WidgetAdd(widget, 10);
    // Makes a listener that notes the name of the message followed by its record as text, which is
    // why the tests compare whole lines. The subscriptions are kept as long as the test.
    const auto note = [this](const char* name) {
      return [this, name](const Value& record) { Note(name + record.dump()); };
    };
    for (const char* message : {"Event_ButtonHint_Click", "Event_ButtonMenu_Click"}) {
      heard_.push_back(engine.messages.Subscribe(message, note(message)));
    }
    game.save.gamemode = kAdvanced;
  }

  /// Seconds until the hint button is ready, at the next full step.
  double Left() {
    double seconds = 0;
    // Lets the time run while it measures, in steps of 0.5 seconds, so the button is ready after
    // the call.
    for (; iface.ButtonHintGetTime() > 0; seconds += 0.5) Pass(0.5);
    return seconds;
  }

  Iface& iface = *game.iface;
  std::vector<engine::Subscription> heard_;
};

TEST_F(InterfaceTest, RechargeFollowsTheGameMode) {
  struct Case {
    int mode;
    const char* configured;
    bool custom;
    double fraction, seconds, time;  // time: the share that is shown at first
  };
  // Casual halves the configured seconds and the result is cut to whole ones: 90 gives 45, and
  // half of that 22.5, so 22. Without a setting 60 is used. Custom takes its own 15 only when its
  // hint switch is on, else the configured 90. A full recharge can show a share above 1 at first,
  // such as 60 / 58.5.
  for (const Case& c : std::vector<Case>{{kAdvanced, "", true, 1, 60, 60 / 58.5},
                                         {kAdvanced, "", true, 0.5, 30, 0.5},
                                         {kAdvanced, "", true, 0.01, 0, 0},
                                         {kCasual, "60", true, 1, 30, 30 / 28.5},
                                         {kCasual, "90", true, 0.5, 22, 22 / 45.0},
                                         {kCasual, "45", true, 1, 22, 22 / 22.5},
                                         {kAdvanced, "0", true, 1, 0, 0},
                                         {kCustom, "90", true, 1, 15, 15 / 13.5},
                                         {kCustom, "90", false, 1, 90, 90 / 88.5}}) {
    game.save.gamemode = c.mode;
    game.save.gamemode_custom = {.hint = c.custom, .hint_value = 15};
    engine.config.Set("hint_casual", c.configured);
    engine.config.Set("hint_adv", c.configured);
    iface.ButtonHintReload(c.fraction);
    EXPECT_NEAR(iface.ButtonHintGetTime(), c.time, 1e-9) << c.mode << " " << c.configured;
    EXPECT_EQ(Left(), c.seconds) << c.mode << " " << c.configured;
  }
}

TEST_F(InterfaceTest, ChargeOutlivesAReloadAndAnotherGameMode) {
  engine.config.Set("hint_casual", "90");
  const auto casual = [&] {
    game.save.gamemode = kCasual;
    iface.UpdateGameMode(kCasual, kCasual);
    // Puts the advanced mode back at once, so a reload that follows counts with 60 seconds again.
    return std::exchange(game.save.gamemode, kAdvanced);
  };
  iface.ButtonHintReload(1);
  Pass(30);
  const double saved = iface.ButtonHintGetTime();
  casual();
  // After 30 of 60 seconds the share is 30 / 58.5, about 0.513. Of the 45 casual seconds that is
  // 23.08, so 23.
  EXPECT_EQ(Left(), 23);

  iface.ButtonHintReload(saved);
  // The saved share gives 30.77 of 60 seconds, is cut to 30 and now reads 0.5. That is why the
  // same switch to casual gives 22 further down and not 23.
  EXPECT_EQ(iface.ButtonHintGetTime(), 0.5);
  EXPECT_TRUE(scene["vid_int_button_hint_loader"].visible);
  EXPECT_FALSE(scene["vid_int_button_hint_close"].visible);
  engine.PauseLevel(true);  // a window of the menu is open
  Pass(10);
  engine.PauseLevel(false);
  // The 10 seconds under the paused level have not counted.
  EXPECT_EQ(Left(), 30);

  iface.ButtonHintReload(saved);
  casual();
  EXPECT_EQ(Left(), 22);

  iface.ButtonHintReload(saved);
  iface.UpdateGameMode(kHardcore, kHardcore);
  EXPECT_TRUE(scene["obj_int_button_hint_hardcore"].visible);
  EXPECT_EQ(Left(), 30);
}

TEST_F(InterfaceTest, AHintIsHeardWhenItGoesAndWhenItIsNearlyBack) {
  game.save.gamemode = kCasual;
  iface.ButtonHintReload(1);
  iface.ButtonHintSpend();
  EXPECT_EQ(engine.audio.Started("reserved/aud_hint"), 1);
  Pass(1);
  EXPECT_FALSE(scene["vid_int_button_hint_loader"].visible);
  Pass(27.55);
  // Casual without a setting takes 30 seconds. The sound comes after 28.55 of them and before
  // 28.65, so shortly before the button is ready.
  EXPECT_EQ(engine.audio.Started("reserved/aud_hinton"), 0);
  Pass(0.1);
  EXPECT_EQ(engine.audio.Started("reserved/aud_hinton"), 1);
  // What is left is less than the time for which the sound comes ahead, and starting anew with it
  // must not play the sound again.
  iface.UpdateGameMode(kCasual, kCasual);  // begins anew with what is left
  Pass(3);
  EXPECT_EQ(engine.audio.Started("reserved/aud_hinton"), 1);
  EXPECT_TRUE(scene["obj_int_button_hint_static"].Lives());
}

TEST_F(InterfaceTest, ARechargeThatIsCutShortIsNotHeard) {
  iface.ButtonHintReload(0.1);
  // A reload with 0 makes the button ready at once. The 6 seconds begun before must not bring
  // their sound later.
  iface.ButtonHintReload(0);
  Pass(6);
  EXPECT_EQ(engine.audio.Started("reserved/aud_hinton"), 0);
  iface.ButtonHintReload(0.1);
  Pass(6);
  EXPECT_EQ(engine.audio.Started("reserved/aud_hinton"), 1);
}

TEST_F(InterfaceTest, TheDisplayCatchesUpAfterAFilm) {
  iface.WidgetAdd("int_dialog_video", 30);
  const Object& display = scene["vid_int_button_hint_loader"];
  iface.ButtonHintReload(0.5);
  EXPECT_EQ(std::floor(display.frame), 719);
  iface.DialogVideoShow("");
  Pass(14);
  iface.DialogVideoHide();
  Pass(1);
  // The charge goes on behind the film: half at first and 15 of 30 seconds more make 0.75 of the
  // 1439 frames, though the film hid most of that time.
  EXPECT_NEAR(display.frame, 1439 * 0.75, 2);
  Pass(13);
  EXPECT_EQ(engine.audio.Started("reserved/aud_hinton"), 1);
}

TEST_F(InterfaceTest, ClicksTellWhetherTheButtonWasReady) {
  const Point hint = scene["obj_int_button_hint_button"].ScenePosition();
  Click(hint);
  iface.ButtonHintReload(1);
  Click(hint);
  iface.ButtonHintHide();
  Click(hint);
  Pass(0.4);
  EXPECT_FALSE(scene["int_button_hint"].Lives());
  iface.ButtonHintShow();
  Pass(0.1);
  Click(hint);  // not there yet
  Pass(0.3);
  iface.ButtonHintHide();
  Pass(0.1);
  iface.ButtonHintShow();  // before it has gone
  Pass(0.4);
  Click(hint);
  // Two clicks at the start, the first on a ready button and the second on one that recharges.
  // Clicks on a button that goes or has just begun to come are not reported. The last falls at 0.4
  // + 0.1 + 0.3 + 0.1 + 0.4 = 1.3 seconds.
  EXPECT_EQ(Notes(), (List{R"(0 Event_ButtonHint_Click{"hint_state":true})",
                           R"(0 Event_ButtonHint_Click{"hint_state":false})",
                           R"(1.3 Event_ButtonHint_Click{"hint_state":false})"}));
}

TEST_F(InterfaceTest, APuzzleBringsItsButtons) {
  // The index alone creates the record, and it is not marked as done.
  game.save.progress["std"].events["win_stones"];
  game.chapter.progress = "std";
  game.minigames->MiniGameShow("stones");
  Pass(0.5);
  EXPECT_EQ(scene["txt_int_button_info"].text, "ifo_stones");
  for (const char* button : {"int_button_info", "int_button_reset", "int_button_skip"}) {
    EXPECT_TRUE(scene[button].Lives() && scene[button].input) << button;
  }
  game.minigames->MiniGameShow("gears");  // in the same place
  iface.ButtonInfoUpdate();
  Pass(0.5);
  EXPECT_EQ(scene["txt_int_button_info"].text, "ifo_gears");

  game.minigames->MiniGameShow("stones");
  game.minigames->MiniGameHide("stones");
  // The answer changes at once, while the buttons need their time to fade. The hint button does
  // not belong to the puzzle and stays.
  EXPECT_EQ(iface.ButtonInfoFor(), "");
  Pass(0.5);
  EXPECT_FALSE(scene["int_button_info"].Lives() || scene["int_button_skip"].Lives());
  EXPECT_TRUE(scene["int_button_hint"].Lives());
}

TEST_F(InterfaceTest, BlockerLayersAreSwitchesOfTheirOwn) {
  iface.WidgetAdd("int_blackbartext", 1500);
  iface.BBTShow("bbt_fog");
  Pass(1);
  const Point hint = scene["obj_int_button_hint_button"].ScenePosition();
  const auto blocked = [&] {
    // Empties the notes first, so just this click can count.
    Notes();
    Click(hint);
    return Notes().empty();
  };
  game.locks->LockCustom("complex", true);
  game.locks->LockCustom("noteanim", true);
  game.locks->LockCustom("complex", false);
  // Two layers were on and one was taken off; the other still blocks.
  EXPECT_TRUE(blocked());
  EXPECT_TRUE(scene["int_blackbartext"].Lives());
  Click({512, 40});  // the narration lies above the blocker
  Pass(0.5);
  EXPECT_FALSE(scene["int_blackbartext"].Lives());
  game.locks->LockCustom("noteanim", false);
  game.locks->LockCustom("unheard", false);
  EXPECT_FALSE(blocked());
  EXPECT_FALSE(iface.input_blocker->IsAnyCustomNow());

  game.locks->Lock(true);
  // Locked twice and unlocked once, and the way is free: the lock is a switch and does not count.
  game.locks->Lock(true);
  EXPECT_TRUE(blocked());
  EXPECT_FALSE(iface.input_blocker->IsAnyCustomNow());
  game.locks->Lock(false);
  EXPECT_FALSE(blocked());
}

// A window of another shape than the field has black margins, and the mouse can go there.
TEST_F(InterfaceTest, NoClickGetsAroundTheBlocker) {
  const auto closes = engine.messages.Subscribe("Event_FrameSubroom_Click",
                                                [this](const Value&) { Note("closed"); });
  iface.ConstructFrameSubroom(600, 400, false);
  iface.ShowFrameSubroom({.alpha = {{.a = 1}}, .position = {{.a = 512, .b = 384}}});
  Pass(0.1);
  game.locks->Lock(true);
  Notes();
  // Four points outside the field of 1024 by 768, one on each side, and one inside it beside the
  // frame. The frame is 600 wide around 512, so 100 lies left of it, where a click closes it once
  // the lock is off.
  for (const Point at : {Point{512, -20}, {512, 790}, {-200, 384}, {1220, 384}, {100, 384}}) {
    Click(at);
  }
  EXPECT_EQ(Notes(), List{});
  game.locks->Lock(false);
  Click({100, 384});
  EXPECT_EQ(Notes(), List{"0 closed"});
}

TEST_F(InterfaceTest, ButtonsKeepToTheEdgesOfAWideScreen) {
  engine.SetWideScreen(true);
  // A wide screen is 1366 instead of 1024, which adds 171 on each side. Buttons at the edges move
  // by that much, those in the middle stay.
  EXPECT_EQ(scene["int_button_hint_impl"].pos_x, 171);
  EXPECT_EQ(scene["int_button_menu_impl"].pos_x, -171);
  EXPECT_EQ(scene["int_button_reset_impl"].pos_x, 0);
  EXPECT_TRUE(scene["spr_int_button_hint_back_add"].visible);
  engine.SetWideScreen(false);
  EXPECT_EQ(scene["int_button_hint_impl"].pos_x, 0);
  EXPECT_FALSE(scene["spr_int_button_hint_back_add"].visible);
}

TEST_F(InterfaceTest, OnSomePhonesTheHudStaysAboveAStrip) {
  engine.machine.platform = "ios";
  engine.machine.model = "iPhone X";
  for (const char* widget :
       {"int_inventory", "int_button_lock", "int_dialog_video", "int_panelsgm"}) {
    iface.WidgetAdd(widget, 9);
  }
  EXPECT_EQ(scene["int_inventory"].scale_y, 0.96);
  EXPECT_TRUE(scene["int_inventory"].croprect_on);
  EXPECT_EQ(scene["int_panelsgm"].scale_y, 0.96);
  // A factor of its own would multiply with that of the widget it hangs in and give about 0.92.
  EXPECT_EQ(scene["int_button_lock"].scale_y, 1);  // hangs in it
  EXPECT_EQ(scene["int_dialog_video"].scale_y, 1);
}

TEST_F(InterfaceTest, FadesBeginWhereTheWidgetStands) {
  Object& menu = scene["int_button_menu"];
  iface.WidgetSetVisible("int_button_menu", false, true);
  Pass(0.25);
  // A fade takes half a second, so it is half done here. Turning back must start from this value
  // and not from 0 or 1.
  EXPECT_NEAR(menu.alp, 0.5, 0.05);
  iface.WidgetSetVisible("int_button_menu", true, true);
  Pass(1);
  EXPECT_TRUE(menu.visible && menu.alp == 1);
  iface.WidgetSetVisible("int_button_menu", false, false);
  EXPECT_TRUE(!menu.visible && menu.alp == 0);
  iface.WidgetRemove("int_button_menu");
  // A widget that has been removed must not come back by being shown.
  iface.WidgetSetVisible("int_button_menu", true, true);
  EXPECT_FALSE(scene.Exists("int_button_menu"));
}

TEST_F(InterfaceTest, TheCreditsLeaveOnlyThePause) {
  const Point hint = scene["obj_int_button_hint_button"].ScenePosition();
  Object& hub = scene.interface_hub();
  iface.WidgetAdd("int_pause", 1800);
  iface.InterfaceSetInput(false);
  iface.InterfaceSetVisible(false, true);
  Click(hint);
  Pass(0.6);
  EXPECT_FALSE(hub.visible);
  // Hiding the hub would hide the pause with it, so the pause moves out to the application and
  // returns when the hub is shown again.
  EXPECT_EQ(scene["int_pause"].parent(), &scene.application());
  iface.InterfaceSetInput(true);
  iface.InterfaceSetVisible(true, false);
  EXPECT_EQ(scene["int_pause"].parent(), &hub);
  EXPECT_EQ(Notes(), List{});
  Click(hint);
  EXPECT_EQ(Notes().size(), 1u);
}

TEST_F(InterfaceTest, FrameFitsItsZone) {
  const FrameBox box{.corner = {91, 80},
                     .middle = {0, 4},
                     .border = {20, 10},
                     .fixed = {0, 300},
                     .least = {250, 0},
                     .most = {400, 0}};
  // The border is added and the sum kept within least and most: 100 + 20 is raised to 250, 300 +
  // 20 stays, 500 + 20 is cut to 400. The fixed height of 300 overrides what is asked for.
  EXPECT_EQ(box.GetParamsForGrid({100, 100}), (engine::Size{250, 300}));
  EXPECT_EQ(box.GetParamsForGrid({300, 900}), (engine::Size{320, 300}));
  EXPECT_EQ(box.GetParamsForGrid({500, 0}), (engine::Size{400, 300}));

  iface.ConstructFrameSubroom(601, 400, false);
  const Object& grid = scene["grd_int_frame_subroom"];
  ASSERT_EQ(grid.grid.size(), 16u);
  // The grid has four by four points, row by row, so number 6 is the third of the second row. 601
  // + 32 is 633, and its half of 316.5 is cut to 316; the area for clicks keeps its exact half of
  // 300.5.
  EXPECT_EQ(grid.grid[0], (Point{-316, -214}));  // whole pixels
  EXPECT_EQ(grid.grid[6], (Point{204, -102}));
  EXPECT_EQ(grid.inputrect_w, 633);
  const Object& top = scene["obj_int_frame_subroom_top"];
  EXPECT_EQ(top.inputrect_x, -300.5);
  EXPECT_EQ(top.pos_y, -200);

  iface.ConstructFrameSubroom(100, 100, true);
  // The corners are 112 each, so the frame cannot be less than 224 wide, although 100 was asked
  // for.
  EXPECT_EQ(grid.grid[15], (Point{112, 112}));  // never smaller than its corners
  EXPECT_FALSE(grid.visible);
  EXPECT_TRUE(scene["spr_int_frame_subroom_round"].visible);
}

// A chapter with every widget, for the way there and back.
class HudChapter : public ChapterModule {
 public:
  explicit HudChapter(Game& game) : ChapterModule(game, "hud") {}
  void Start(const std::optional<std::string>&) override {
    for (const auto& [path, make] : Registration::All()) {
      // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole path is taken as
      // the name.
      const std::string widget = path.substr(path.rfind('/') + 1);
      if (widget.starts_with("int_") && widget != "int_lock") game_.iface->WidgetAdd(widget, 10);
    }
  }
};
const Registration kHud("assets/levels/hud/mod_hud", Make<HudChapter>);

TEST(InterfaceSwitchTest, NoWidgetListensAfterItsChapter) {
  TempFolder folder;
  engine::Engine engine{{.assets = "game", .saves = folder.path()}};
  game::Run run{engine};
  Launch(run);
  size_t with_widgets = 0;
  const size_t menu = engine.messages.subscribers();
  for (int times = 0; times < 5; ++times) {
    run.game->chapters->LevelSwitch("hud");
    // Checked before the next Update, so the old widgets must have stopped listening during the
    // switch itself.
    EXPECT_LE(engine.messages.subscribers(), menu);  // silent before anything is replaced
    engine.Update(0.1);
    if (times == 0) with_widgets = engine.messages.subscribers();
    EXPECT_GT(with_widgets, menu);
    // The first round sets the number for all others. A single listener left behind would raise it
    // with every round.
    EXPECT_EQ(engine.messages.subscribers(), with_widgets);
    // Even rounds widen the screen and odd ones narrow it, so from the second round on the widgets
    // are also built on a screen that an earlier chapter had changed.
    engine.SetWideScreen(times % 2 == 0);
    EXPECT_EQ(engine.scene["int_button_hint_impl"].pos_x, times % 2 == 0 ? 171 : 0);
    run.game->chapters->LevelSwitch("menu");
    engine.Update(0.1);
    EXPECT_EQ(engine.messages.subscribers(), menu);
  }
}

}  // namespace interface_test
}  // namespace game
