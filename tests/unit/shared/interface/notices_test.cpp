// What comes up above the scene to tell the player something: captions, notices, bubbles, labels.
#include "game/levels/common/hud.h"
#include "game/levels/common/speech/narration.h"
#include "game/shared/interface/dialog.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/tutorial_panel.h"
#include "game/shared/interface/window.h"
#include "game/shared/rooms.h"
#include "platform/host/folders.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace notices_test {

class NoticesTest : public SmallGame {
 protected:
  /// The widget stands on a narrow screen, in a chapter that is played.
  void Add(const std::string& widget) { iface.WidgetAdd("int_" + widget, 100); }
  Point At(const std::string& object) { return scene[object].ScenePosition(); }
  // Writes each message down as its JSON text, so a test compares both its content and its time.
  // The subscription is kept in heard_ to last as long as the test.
  void Hear(const char* message) {
    heard_.push_back(
        engine.messages.Subscribe(message, [this](const Value& record) { Note(record.dump()); }));
  }
  /// An object to be shown, as large as a window.
  Object& Content(const std::string& name, engine::Size size = {400, 300}) {
    // The object waits in the storage, outside the level, until a window or dialog takes it out.
    Object& object = Make(name, {}, size);
    object.AttachTo(scene.storage());
    return object;
  }

  Iface& iface = *game.iface;

 private:
  std::vector<engine::Subscription> heard_;
};

// --- notices

TEST_F(NoticesTest, NoticesComeOneAfterTheOther) {
  // Three notices asked for at once must queue. Each takes 3.7, so the last is over at 11.1,
  // inside the 12 that pass.
  Add("panel_notification");
  for (const char* text : {"str_achievement_one", "str_achievement_two", "str_achievement_card"}) {
    iface.PanelNotificationShow({.text = text, .count = 5});
  }
  Pass(12);
  std::vector<double> starts;
  for (const auto& entry : engine.audio.log()) {
    if (entry.start && entry.path.ends_with("aud_achievement_show")) starts.push_back(entry.time);
  }
  // Stops the test here if the count is wrong, as the lines below index into the list.
  ASSERT_EQ(starts.size(), 3u);
  EXPECT_NEAR(starts[1] - starts[0], 3.7, 1e-6);
  EXPECT_NEAR(starts[2] - starts[0], 7.4, 1e-6);
  EXPECT_FALSE(scene["int_panel_notification"].active);
}

TEST_F(NoticesTest, ClickOnANoticeIsHeardOnceAndOnlyWhenItIsNoticed) {
  Add("panel_notification");
  Hear("Event_PanelNotification_Click");
  iface.PanelNotificationShow({.text = "str_achievement_card", .count = 5});
  iface.PanelNotificationShow({.text = "str_achievement_ho", .count = 3});
  const auto click = [this] { Click({60, 150}); };  // far from the word on its stub
  // At 0.5 a click is too early and says nothing. At 1.7 it is heard, and a second one in the same
  // moment isn't.
  Pass(0.5);
  click();
  EXPECT_EQ(Notes(), List{});
  Pass(1.2);
  EXPECT_EQ(scene["txt_int_panel_notification_achievement"].param1, "12");
  Notes();
  click();
  click();
  EXPECT_EQ(Notes(), List{R"(0 {"notification_type":"card"})"});

  // The next one stays for its full time, and the tutorial can hold it.
  Pass(1.3);
  // The text is put together from the name and the count, 3 here. The click cut the first notice
  // short, so this one is up after 1.3.
  EXPECT_EQ(scene["txt_int_panel_notification_achievement"].text, "str_achievement_ho_3");
  Object& timer = scene["tmr_int_panel_notification"];
  // With its timer paused the notice outlasts the 5 seconds; let go, it is gone within 3.1.
  timer.PauseTimer(true);
  Pass(5);
  EXPECT_TRUE(scene["int_panel_notification"].input);
  timer.PauseTimer(false);
  Pass(3.1);
  EXPECT_FALSE(scene["int_panel_notification"].active);
}

TEST_F(NoticesTest, NoticeThatLeadsNowhereCanBeClickedAway) {
  Add("panel_notification");
  Hear("Event_PanelNotification_Click");
  // The lamp lies beneath the notice, so its note tells which of the two got the click. At 1.5 the
  // click still passes through to the lamp; at 1.7 the notice takes it and goes, without a
  // message, as it has nowhere to lead.
  Object& lamp = Make("spr_lamp", {60, 150});
  lamp.AttachTo(scene.level());
  lamp.on_press = [this](const engine::Pointer&) { Note("lamp"); };
  iface.PanelNotificationShow({.text = "str_achievement_morphtrash", .count = 1});
  Pass(1.5);
  Click({60, 150});  // he was about to when it came
  EXPECT_EQ(Notes(), List{"1.5 lamp"});
  Pass(0.2);
  Click({60, 150});
  Pass(0.7);
  EXPECT_FALSE(scene["int_panel_notification"].active);
  EXPECT_EQ(Notes(), List{});
}

TEST_F(NoticesTest, NoticeWithoutAnIconOfItsOwnGetsTheMedal) {
  Add("panel_notification");
  iface.PanelNotificationShow({.text = "Well done"});
  EXPECT_TRUE(scene["spr_int_panel_notification_achievement_icon"].res.ends_with("/medal"));
}

// --- the narrator

TEST_F(NoticesTest, LastWordIsShownWhateverWasAskedForBefore) {
  Add("blackbartext");
  const auto shown = [this]() -> std::string {
    return scene["int_blackbartext"].active ? scene["txt_int_blackbartext"].text : "";
  };
  // Hiding when nothing is shown must leave no trace, or the text asked for next would be
  // swallowed.
  iface.BBTHide();
  iface.BBTShow("a");
  Pass(0.5);
  // The text on the screen leaves before another comes. Of those asked for meanwhile the last one
  // wins: c takes the place of b, which is never seen.
  iface.BBTShow("b");
  EXPECT_EQ(shown(), "a");
  Pass(0.1);
  iface.BBTShow("c");
  Pass(0.5);
  EXPECT_EQ(shown(), "c");
  iface.BBTShow("d");
  Pass(0.1);
  // Hiding also drops d, which was still waiting for c to leave.
  iface.BBTHide();
  Pass(0.1);
  iface.BBTShow("e");  // nothing waits, so it needn't either
  EXPECT_EQ(shown(), "e");
  Pass(0.4);
  Click({512, 40});
  Pass(0.4);
  EXPECT_EQ(shown(), "");
}

TEST_F(NoticesTest, FaceSpeaksInItsPlaceAndFallsSilentWithTheWords) {
  Add("blackbartext");
  Room yard(*this, "rm_yard");
  game.rooms->Switch("rm_yard");
  Pass(3);
  // The length is given by hand, so the film ends in simulated time without a real file.
  engine.assets.videos["sigh"] = {.shots = {{.seconds = 2}}};
  Object& face = scene.Create("vid_yard_vid_sigh", engine::Kind::kVideo);
  face.res = "sigh";
  Object& still = Make("spr_yard_cat");
  still.AttachTo("rm_yard");
  // The still picture named here is made transparent while the face plays in its place, and must
  // come back when the face is done.
  const Speaker cat{.character = "cat", .voice = "aud_sigh", .vid_changer = "spr_yard_cat"};

  iface.BBTShow("a");
  Pass(1);
  iface.BBTShow("b", cat);  // what is said in place of something else is heard as well
  Pass(1);
  EXPECT_TRUE(face.Lives() && face.playing() && still.alp == 0);
  EXPECT_EQ(engine.audio.Started("aud_sigh"), 1);
  Pass(2);
  EXPECT_FALSE(face.InLiveTree() || scene["int_blackbartext"].active);
  EXPECT_EQ(still.alp, 1);

  iface.BBTShow("b", cat);
  Pass(0.5);
  // Takes away the face alone. Its words run on, so the two must not depend on each other's end.
  iface.HideLipSink("zz_well");  // a zone closes; the words stay
  Pass(0.5);
  EXPECT_FALSE(face.InLiveTree());
  EXPECT_TRUE(scene["int_blackbartext"].active);

  // What follows the voice may be the next words.
  Speaker first = cat;
  // The new words are asked for from inside the end of the old ones. They must be fully visible
  // afterwards and not be carried off by the closing that c had begun.
  first.func_end = [this] { iface.BBTShow("d"); };
  iface.BBTShow("c", first);
  Pass(4);
  EXPECT_EQ(scene["txt_int_blackbartext"].text, "d");
  EXPECT_EQ(scene["int_blackbartext_impl"].alp, 1);

  // A zone that is done may take its things along.
  iface.BBTShow("b", cat);
  // The face is deleted while it is being hidden. There is nothing to compare afterwards; the
  // frames that follow simply have to get by without the two objects.
  Pass(0.5);
  iface.HideLipSink("zz_well");
  face.Delete();
  still.Delete();
  Pass(0.5);
}

// --- the tutorial

TEST_F(NoticesTest, BubbleWaitsUntilTheOneBeforeHasClosed) {
  Add("tutorial");
  Hear("Event_Tutorial_Click");
  const auto text = [this]() -> std::string {
    return scene["int_tutorial"].active ? scene["txt_int_tutorial"].text : "";
  };
  // The second arrow has no position of its own and must appear all the same.
  iface.TutorialShow({.text = "str_tutorial_question", .arrows = {{.at = {0, 200}}, {}}});
  Pass(0.4);
  // A click at 0.4 is ignored, one at 0.8 is answered. The answer is noted at 0.4 because reading
  // the notes in between restarted their clock.
  Click(At("obj_int_tutorial_buttons_left"));  // it is there, but too soon
  EXPECT_EQ(Notes(), List{});
  Pass(0.4);
  EXPECT_EQ(scene["txt_int_tutorial_buttons_left"].text, "str_int_tutorial_yes");
  EXPECT_TRUE(scene["spr_int_tutorial_arrow_2"].Lives());
  Click(At("obj_int_tutorial_buttons_left"));
  EXPECT_EQ(Notes(), List{R"(0.4 {"button_id":"yes"})"});

  iface.TutorialHide();
  Pass(0.1);
  // Both are asked for while the question is still closing. It keeps its text until it has gone,
  // then c comes and b is skipped. The arrows belong to the question and must go with it.
  iface.TutorialShow({.text = "b", .skip = true});
  iface.TutorialShow({.text = "c", .lock = true});
  EXPECT_EQ(text(), "str_tutorial_question");
  Pass(0.5);
  EXPECT_EQ(text(), "c");
  EXPECT_EQ(scene["txt_int_tutorial_buttons_left"].text, "str_int_tutorial_ok");
  EXPECT_FALSE(scene.Exists("spr_int_tutorial_arrow_1"));
}

TEST_F(NoticesTest, BubbleThatWaitedDoesNotPushOutALaterOne) {
  Add("tutorial");
  iface.TutorialShow({.text = "a"});
  Pass(0.5);
  // The bubble a is gone about 0.2 after this. b is asked for at 0.15 and c at 0.22, in the gap
  // before b has noticed that its turn has come; b must then give way.
  iface.TutorialHide();
  Pass(0.15);
  iface.TutorialShow({.text = "b"});
  Pass(0.07);  // the first has gone, the second doesn't know yet
  iface.TutorialShow({.text = "c"});
  Pass(1);
  EXPECT_EQ(scene["txt_int_tutorial"].text, "c");
}

TEST_F(NoticesTest, BubbleCanBeHurried) {
  Add("tutorial");
  TutorialPanel& panel = *iface.tutorial;
  // The extra argument skips the animation on both calls, so the panel is shut without any time
  // passing.
  iface.TutorialShow({.text = "a", .arrows = {{}, {}}}, true);
  iface.TutorialHide(true);
  EXPECT_FALSE(panel.IsActive());
  // Arrows may be left here beforehand under the text they belong to. Showing that text uses the
  // entry up, so a later bubble with the same text doesn't inherit them.
  iface.tutorial_arrows_show["b"] = {{}};
  iface.TutorialShow({.text = "b"});
  EXPECT_TRUE(iface.tutorial_arrows_show.empty());
  Pass(1);  // the end of the first doesn't close it
  EXPECT_EQ(scene["txt_int_tutorial"].text, "b");
  EXPECT_TRUE(scene["spr_int_tutorial_arrow_1"].Lives() && panel.skin().input);
  EXPECT_FALSE(scene.Exists("spr_int_tutorial_arrow_2"));
}

TEST_F(NoticesTest, OnlyADialogThatIsThereTakesInput) {
  // Lists the widgets whose root takes input, in the order of the names here and not of their
  // opening. An idle widget that took input would block the scene beneath it.
  const auto taking = [this] {
    List open;
    for (const char* name : {"dialog_character", "dialog_story", "dialog_video", "tutorial"}) {
      if (scene[std::string("int_") + name].input) open.push_back(name);
    }
    return open;
  };
  for (const char* name : {"dialog_character", "dialog_story", "dialog_video", "tutorial"}) {
    Add(name);
  }
  EXPECT_EQ(taking(), List{});
  iface.TutorialShow({.text = "a"});
  iface.DialogStoryShow("", "once", {}, {});
  Pass(1);
  EXPECT_EQ(taking(), (List{"dialog_story", "tutorial"}));
  iface.TutorialHide();
  iface.DialogStoryHide();
  Pass(1);
  EXPECT_EQ(taking(), List{});
}

TEST_F(NoticesTest, BubbleLetsGoUnlessItWantsAnAnswer) {
  Add("tutorial");
  int clicks = 0;
  // Replaces what the game does on a click, so that the test can count the clicks that get
  // through.
  game.hud->tutorial.click = [&] {
    ++clicks;
    iface.TutorialHide();
  };
  Object& lamp = Make("spr_lamp", {40, 700});
  lamp.AttachTo(scene.level());
  const auto reaches = [&] { return scene.Hit({40, 700}) == &lamp; };
  // A locked bubble wants its button: a click beside it is neither counted nor passed on to the
  // lamp. The plain one that follows takes a click at any point as a sign to go, yet covers the
  // lamp until it has left.
  iface.TutorialShow({.text = "a", .lock = true});
  Pass(0.5);
  Click({40, 700});
  EXPECT_EQ(clicks, 0);
  EXPECT_FALSE(reaches());
  iface.TutorialShow({.text = "b"});
  Pass(0.7);
  Click({40, 700});
  EXPECT_EQ(clicks, 1);
  EXPECT_FALSE(reaches());  // until it has gone
  Pass(0.3);
  EXPECT_TRUE(reaches());
}

// --- windows

TEST_F(NoticesTest, WindowAskedForWhileItClosesStays) {
  Add("window");
  Object& window = Content("wnd_dialog_common");
  int filled = 0;
  const Window common{.object = "wnd_dialog_common", .open = [&] { ++filled; }, .from = {100, 100}};
  iface.WindowShow(common);
  Pass(0.1);
  EXPECT_FALSE(window.input);
  Pass(0.3);
  EXPECT_TRUE(window.input);
  EXPECT_EQ(window.scale_x, 1);
  // The window is asked for again 0.1 into its closing. The end of that closing must not take away
  // the window that has come back, nor the dark ground behind it.
  iface.WindowHide("wnd_dialog_common");
  Pass(0.1);
  iface.WindowShow(common);
  Pass(1);
  EXPECT_TRUE(window.Lives() && window.input && window.alp == 1);
  EXPECT_TRUE(scene["spr_int_window_blackback"].Lives());
  iface.WindowShow(common);  // only filled anew
  // The callback has run for the first opening, for the return and for the call on the open
  // window, which makes three.
  EXPECT_EQ(filled, 3);
  // Moved by hand, the window must still go back to the point given in from, 100, when it closes.
  window.pos_x = 700;
  iface.WindowHide("wnd_dialog_common");
  Pass(1);
  EXPECT_EQ(window.pos_x, 100);
  EXPECT_FALSE(window.InLiveTree() || scene["spr_int_window_blackback"].active);
}

TEST_F(NoticesTest, OnlyTheWindowOnTopIsLitAndAnswers) {
  Add("window");
  Object &options = Content("wnd_dialog_options"), &quit = Content("wnd_dialog_quit");
  iface.WindowShow({.object = "wnd_dialog_options"});
  iface.WindowShow({.object = "wnd_dialog_quit"});
  Pass(0.5);
  EXPECT_TRUE(quit.input && !options.input);
  EXPECT_NEAR(options.color_r, 0.1, 1e-9);
  iface.WindowHide("wnd_dialog_options");  // it isn't on top
  // Asking has an effect here: an answer of true also closes the window on top. Two windows were
  // opened, so the three questions in this test get true, true and false. The name passed to
  // WindowHide above wasn't that of the top window, so that call closed nothing.
  EXPECT_TRUE(iface.window->GetIntShown());
  Pass(0.2);
  EXPECT_FALSE(options.input);
  Pass(0.2);
  EXPECT_TRUE(options.input && options.color_r == 1);

  // Closing the last window must also let the level run again, and at once, without any time
  // passing.
  engine.PauseLevel(true);
  EXPECT_TRUE(iface.window->GetIntShown());
  EXPECT_FALSE(engine.level_paused());
  EXPECT_FALSE(iface.window->GetIntShown());
}

// --- texts in a box of their size

TEST_F(NoticesTest, LabelStaysOnTheScreen) {
  Add("popup");
  scene["txt_int_popup"].width = 150;  // whatever the font
  scene["txt_int_popup"].height = 60;
  struct Case {
    double width;
    Point pointer, label;
  };
  // The label stands 50 above the pointer and its middle keeps 120 from the sides: 1024 - 120
  // gives 904. A screen of 1366 reaches 171 further on each side, so its left limit is -171 + 120
  // = -51. Close to the top there is no room above, and the label moves beside the pointer
  // instead: 900 - 120 gives 780.
  for (const Case& c : std::vector<Case>{{1024, {500, 400}, {500, 350}},
                                         {1024, {10, 400}, {120, 350}},
                                         {1024, {1020, 400}, {904, 350}},
                                         {1366, {-171, 400}, {-51, 350}},
                                         {1024, {60, 10}, {212, 60}},
                                         {1024, {900, 10}, {780, 60}}}) {
    scene.SetWidth(c.width);
    engine.input.Move(c.pointer);
    iface.PopupShow("str_place");
    Pass(0.3);
    // The label comes with a delay: at 0.3 nothing is there yet, at 0.7 it stands in its final
    // place.
    EXPECT_FALSE(scene["int_popup"].active);
    Pass(0.4);
    EXPECT_EQ(At("int_popup"), c.label) << c.pointer.x << " " << c.pointer.y;
    iface.PopupHide();
    Pass(0.3);
  }
}

TEST_F(NoticesTest, LabelOfTheGameGoesByItself) {
  Add("popup");
  iface.PopupShow("pop_lake");
  Pass(0.1);
  iface.PopupShow("pop_inv_rope", {"2"});
  Pass(0.3);
  // Hiding before the delay is over must call off both labels, the one that was replaced included.
  iface.PopupHide();
  Pass(1);
  EXPECT_FALSE(scene["int_popup"].active);
  iface.PopupShow("pop_inv_rope", {"2"});
  Pass(1);
  // This kind of label stands in the middle of the screen, wherever the pointer is, and leaves
  // within 2.7 without being told to.
  EXPECT_EQ(At("int_popup").x, 512);
  EXPECT_EQ(scene["txt_int_popup"].param0, "2");
  Pass(1.7);
  EXPECT_FALSE(scene["int_popup"].active);
}

TEST_F(NoticesTest, BoxGrowsWithItsTextAndPictures) {
  // A real font is needed, because the sizes below depend on how wide the words are.
  engine.assets.fonts["assets/fonts/ptserif"] = engine::AssetFolder() / "fonts/ptserif.ttf";
  Add("dialog");
  const Object& box = scene["int_dialog"];
  iface.DialogShow("Yes");
  // A short text gets the smallest box, 220 by 150, and the ground behind it is 32 higher than the
  // box.
  EXPECT_EQ(box.inputrect_w, 220);
  EXPECT_EQ(box.inputrect_h, 150);
  EXPECT_EQ(scene["grd_int_dialog"].inputrect_h, 182);
  Pass(0.1);
  Click({20, 20});  // read already
  Pass(0.4);
  EXPECT_FALSE(box.active);

  std::string tale;
  for (int i = 0; i < 50; ++i) tale += "and then they went on ";
  iface.DialogShow(tale);
  // A long text is held to 440 by 500. The words may take 420 of that height, which leaves the
  // same 80 around them as in the sum with the pictures below.
  EXPECT_LE(box.inputrect_w, 440);
  EXPECT_LE(box.inputrect_h, 500);
  EXPECT_LE(scene["txt_int_dialog"].DrawnSize().h, 420);

  Object &first = Content("spr_knot", {60, 80}), &second = Content("spr_line", {200, 10});
  Object& caption = scene.Create("txt_knot", engine::Kind::kText);
  caption.text = "over and under, then over and under again, and never let go of the end";
  caption.AttachTo(first);
  iface.dialog->PicturesAdd("how to tie a knot that holds", "spr_knot");
  iface.dialog->PicturesAdd("how to tie a knot that holds", "spr_line");
  iface.DialogShow("how to tie a knot that holds");
  const engine::Size words = scene["txt_int_dialog"].DrawnSize();
  // The pictures add their heights, 80 + 10 = 90, to the words and the 80 around them. The first
  // is 60 wide, so its middle is 30 from the left edge of the words. The middles of the two lie 40
  // + 5 = 45 apart, so they stack without a gap.
  EXPECT_NEAR(box.inputrect_h, words.h + 90 + 80, 1e-9);
  EXPECT_NEAR(first.pos_x, 30 - words.w / 2, 1e-9);
  EXPECT_NEAR(second.pos_y - first.pos_y, 45, 1e-9);
  EXPECT_LE(caption.DrawnSize().h, 80);
  // The caption has to fit beside a picture 80 high, so its font is made smaller until it does.
  EXPECT_LT(caption.fontsize, 22);
  iface.DialogShow("Yes");
  EXPECT_FALSE(first.InLiveTree());
}

// --- the program is paused

TEST_F(NoticesTest, PhoneRestsInTheBackground) {
  for (const char* platform : {"pc", "android"}) {
    const bool phone = platform == std::string("android");
    engine.machine.platform = platform;
    // The story dialog is needed again after the loop and stays, so it is added in the first round
    // only.
    if (!phone) Add("dialog_story");
    Add("pause");
    engine.Tell("Command_Pause_Show");
    EXPECT_TRUE(scene["obj_int_pause_pause"].Lives());
    // On a computer the pause screen catches clicks and the level isn't paused; on a phone it is
    // the other way round.
    EXPECT_EQ(scene.Hit({20, 20}) != nullptr, !phone);
    EXPECT_EQ(engine.level_paused(), phone);
    engine.Tell("Command_Pause_Hide");
    Pass(0.4);
    EXPECT_FALSE(scene["int_pause"].active);
    // Removed so that the next round builds the widget afresh for the other platform.
    iface.WidgetRemove("int_pause");
    Pass(0.1);
  }
  Add("pause");
  Content("obj_tale");
  iface.DialogStoryShow("obj_tale", "once", {}, {});
  Pass(1);
  engine.Tell("Event_Application_Paused");
  // The message may come twice before the program returns. One return must undo both, so pauses
  // are not to be counted.
  engine.Tell("Event_Application_Paused");
  EXPECT_FALSE(scene["int_dialog_story"].active);
  engine.Tell("Event_Application_Resumed");
  EXPECT_TRUE(scene["int_dialog_story"].active);
  EXPECT_FALSE(engine.level_paused());

  // The level was paused before the program went to the background, so coming back must leave it
  // paused. Remembering the state at the second message instead of the first would mix up the two.
  engine.PauseLevel(true);  // the options are open
  engine.Tell("Event_Application_Paused");
  engine.Tell("Event_Application_Paused");
  engine.Tell("Event_Application_Resumed");
  EXPECT_TRUE(engine.level_paused());
  engine.PauseLevel(false);
  engine.Tell("Command_Pause_Hide");
  EXPECT_FALSE(engine.level_paused());
}

TEST_F(NoticesTest, FilmOfSeveralPartsWaitsWhileThePhoneRests) {
  engine.machine.platform = "android";
  Add("dialog_video");
  Add("pause");
  engine.assets.videos["road"] = {.seconds = 3};
  Object& film = scene.Create("vid_road", engine::Kind::kVideo);
  film.res = "road";
  film.AttachTo(Content("obj_intro"));
  iface.DialogVideoShow("obj_intro");
  film.PlayVideo([this] { Note("end"); });
  Pass(1);
  engine.Tell("Event_Application_Paused");
  Pass(5);
  engine.Tell("Event_Application_Resumed");
  Pass(3);
  // One second is played before the rest, which lasts 5, and the remaining 2 after it: 1 + 5 + 2 =
  // 8. A film that ran on in the background would have ended at 3.
  EXPECT_EQ(Notes(), List{"8 end"});
}

}  // namespace notices_test
}  // namespace game
