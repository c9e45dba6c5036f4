// Both phone menus, worked by mouse on the main story.
#include "game/shared/cheater/phone/menu.h"
#include "game/shared/interface/iface.h"
#include "game/shared/operations.h"
#include "game/shared/rooms.h"
#include "platform/phone.h"
#include "tests/unit/shared/cheater/cheater_fixture.h"

namespace game::cheater_test {

// Drives the phone menu through mouse clicks on its named objects and reads the outcome from the
// texts shown, the scene, the save and the menu's own record. OpenMenu has to come before the
// other helpers, because it has the console bring up the menu in the wanted form. Press, Type and
// Choose then build object names from a short name, a character or a row number. The record shows
// state that no text displays, such as the scroll ratio.
class PhoneMenuTest : public CheaterTest {
 protected:
  static constexpr const char* kToggle = "spr_dialog_cheater_visible";
  static constexpr const char* kThumb = "spr_dialog_cheater_scroll";

  void OpenMenu(const std::string& form = "newer") {
    console().Tool("PhoneMenu", {form});
    Click(kToggle);
  }
  void Start(const std::string& form = "newer") {
    StartAt("get_scissors");
    OpenMenu(form);
  }
  void Press(const std::string& button) { Click("wnd_dialog_cheater_" + button); }
  void Type(std::string_view text) {
    for (const char key : text) Click(std::string("wnd_cheater_ios_keyboard_") + key);
  }
  void DragTo(const std::string& name, Point to) {
    session.hand().Drag(session.hand().PointOn(name), to);
  }
  /// Scrolls to it first.
  void Choose(const std::string& kind, const Names& entries, const std::string& entry) {
    // Rows are numbered from one by their place in the whole list passed in, so story[60] is row
    // 61. An entry that isn't in the list would give the number after the last row.
    const std::string row = "_dialog_cheater_" + kind + "_" +
                            std::to_string(std::ranges::find(entries, entry) - entries.begin() + 1);
    // The value is the distance the list moves for each unit of thumb travel, so dividing the
    // row's position by it gives the thumb's position. It is 0 when everything fits, and then
    // there is nothing to drag and no division may take place.
    if (record().value > 0) DragTo(kThumb, {700, 20 + object("obj" + row).pos_y / record().value});
    Click("spr" + row);
  }
  std::string Shown(const std::string& name) { return object("txt_dialog_cheater_" + name).text; }
  cheater::phone::Menu::Record& record() {
    // The cast to a reference throws when the module found under this name isn't the phone menu.
    return dynamic_cast<cheater::phone::Menu&>(*engine().modules.Find("cheater_ios")).record;
  }
};

TEST_F(PhoneMenuTest, EitherFormMovesThroughTheStoryAndLeavesASaveThatLoads) {
  for (const auto& [form, target, room] :
       {std::tuple{"newer", 60, "rm_tower"}, {"older", 200, "ho_labcabinet"}}) {
    SCOPED_TRACE(form);
    Start(form);
    // A copy, since the names are still needed after the session has started again below.
    const Names story = game().chapter.progress_names;
    EXPECT_EQ(Shown("info_prog"), "get_scissors");
    Press("next");
    Wait(2);
    EXPECT_TRUE(game().iface->InventoryHas("inv_scissors"));

    Press("progress");
    Choose("progress", story, story[target]);
    // The chosen event counts as done too, so the story waits at the one behind it.
    EXPECT_EQ(Next(), story[target + 1]);
    EXPECT_FALSE(object("obj_dialog_cheater_list_full").visible);
    Wait(3);
    Press("finish");
    Press("rooms");
    Choose("room", game().chapter.room_names, room);
    Wait(3);
    // Taken before the restart and compared as a permutation later, so the items must survive
    // loading but may change their order.
    const Names items = game().iface->InventoryItems();

    session.StartAgain(false);
    Wait(2);
    EXPECT_EQ(game().rooms->GetCurrent(), room);
    EXPECT_TRUE(Done(story[target]));
    // Together with the line above, this pins the saved story to exactly the chosen event: going
    // to a room afterwards must not move it on.
    EXPECT_FALSE(Done(story[target + 1]));
    EXPECT_TRUE(std::ranges::is_permutation(game().iface->InventoryItems(), items));
    EXPECT_TRUE(game().save.progress["std"].common.gamewin);
    EXPECT_TRUE(game().save.progress["ext"].common.gamewin);
    EXPECT_FALSE(game().save.load_corrupted_profile);
  }
}

TEST_F(PhoneMenuTest, AJumpWithoutAProfileMakesOne) {
  session.Launch();
  Wait(1);
  OpenMenu();
  EXPECT_FALSE(object("wnd_dialog_cheater_next").input);
  // Calls the action directly, past the buttons. Even so, no list may open while there is no
  // profile.
  CallIfLoaded(game(), "cheater_ios", "CheIOS_Cheater", {"rooms"});
  EXPECT_FALSE(object("obj_dialog_cheater_list_full").visible);
  Press("f1");
  Wait(1);
  EXPECT_EQ(engine().profiles.names(), Names{"Cheater"});
  EXPECT_TRUE(engine().profiles.owned());
  EXPECT_EQ(game().chapter.name, "level");
}

TEST_F(PhoneMenuTest, TheScrollBarComesWithTheSeventeenthRow) {
  Start();
  const Names& story = game().chapter.progress_names;
  // Leaves just the last 17 events pending, whatever StartAt has marked. With 20 events, i = 0 to
  // 2 would be done and 3 to 19 pending.
  for (size_t i = 0; i < story.size(); ++i) Record(story[i]).done = i + 17 < story.size();
  Press("progress");
  // One row too many makes the list 32 longer than its window, spread over a thumb travel of 474.
  EXPECT_DOUBLE_EQ(record().value, 32.0 / 474);
  // The target lies beyond the end of the bar. The thumb must stop at 474, which moves the list by
  // 474 * 32 / 474 = 32, and must ignore the sideways part of the drag.
  DragTo(kThumb, {900, 700});
  EXPECT_DOUBLE_EQ(object("obj_dialog_cheater_list").pos_y, -233 - 32);
  EXPECT_EQ(Point(object(kThumb).pos_x, object(kThumb).pos_y), Point(0, 474));

  // One of the 17 pending events, so 16 rows remain and they fit. The thumb, left at 474 by the
  // drag, has to return to 0 as well.
  Record(story[story.size() - 5]).done = true;
  Press("progress");
  EXPECT_EQ(record().value, 0);
  EXPECT_FALSE(object("obj_dialog_cheater_scroll_full").input);
  EXPECT_EQ(object(kThumb).pos_y, 0);
}

TEST_F(PhoneMenuTest, TheSearchDarkensPendingEventsThatLackTheText) {
  Start();
  const Names& story = game().chapter.progress_names;
  const auto wins = std::ranges::count_if(
      story, [&](auto& event) { return !Done(event) && event.find("win_") != event.npos; });
  Press("progress");
  // This row must lack the text searched for, so that its colour tells whether the search darkens
  // it. The same object is watched through the whole test.
  const Object& scissors = *object("obj_dialog_cheater_list").Children().front();
  Type("win_");
  EXPECT_EQ(Shown("keyboard_info"), "Found: " + std::to_string(wins));
  EXPECT_EQ(scissors.color_r, 0.3);
  // The field takes 15 characters: these twelve after "win_" would make 16, so the "w" is dropped.
  // A text found nowhere darkens nothing.
  Type("0123456789qw");
  EXPECT_EQ(Shown("keyboard"), "win_0123456789q");
  EXPECT_EQ(Shown("keyboard_info"), "Not Found");
  EXPECT_EQ(scissors.color_r, 1);
  // 15 - 11 leaves "win_" again. Had the dropped "w" been kept out of sight, "win_0" would remain
  // and still not be found.
  for (int i = 0; i < 11; ++i) Click("wnd_cheater_ios_backspace");
  EXPECT_EQ(scissors.color_r, 0.3);
  // One more than the four characters left, so deleting from an empty field is tried too.
  for (int i = 0; i < 5; ++i) Click("wnd_cheater_ios_backspace");
  EXPECT_EQ(Shown("keyboard_info"), "");
  EXPECT_EQ(scissors.color_r, 1);
}

TEST_F(PhoneMenuTest, ThePinnedFrameRateRunsOnAndIsReadWhole) {
  Start();
  Press("fps");
  // The toggle is clicked with the frame rate pinned, and the reading has to keep following the
  // machine after that.
  Click(kToggle);
  // Fractions are cut off, not rounded: 59.94 gives 59 and 7.5 gives 7.
  for (const auto& [rate, text] : {std::pair{120.0, "120"}, {59.94, "59"}, {7.5, "7"}}) {
    engine().machine.frame_rate = rate;
    Wait(0.2);
    EXPECT_EQ(Shown("fps_check"), text);
  }
  EXPECT_EQ(object("txt_dialog_cheater_fps_check").pos_y, 30);
  Click("spr_dialog_cheater_back_check_fps");
  EXPECT_FALSE(object("tmr_dialog_cheater_fps").playing());
  EXPECT_EQ(Shown("fps"), "Show");
  EXPECT_EQ(object("obj_cheater_fps_object").parent()->name(), "wnd_dialog_cheater_button");
}

TEST_F(PhoneMenuTest, TheLogKeepsItsNewestLinesUntilTheChapterEnds) {
  Start();
  Press("log");
  const std::string& buffer = record().log_text;
  const std::string filler(4990, 'x');
  game().LogTrace({"a\tb"});
  game().LogTrace({filler});
  // Each entry is preceded by a blank and a line break, and a tab turns into four blanks. The
  // buffer now holds 2 + 6 + 2 + 4990 = 5000 bytes, which still fits.
  EXPECT_EQ(buffer, " \na    b \n" + filler);
  game().LogTrace({"ERROR"});  // the session would fail for it
  // Seven more bytes would make 5007, so the oldest entry goes as a whole and 4999 remain.
  EXPECT_EQ(buffer, " \n" + filler + " \nERROR");
  // The last letter takes two bytes in UTF-8, so the entry alone comes to 2 + 4990 + 7 + 2 = 5001.
  // The cut removes the whole letter, not half of it.
  game().LogTrace({filler + "xxxxxxx\u0441"});
  EXPECT_EQ(buffer, " \n" + filler + "xxxxxxx");

  game().LogTrace({"last"});
  Press("log");
  Press("log");
  EXPECT_EQ(Shown("log_text"), " \nlast");
  DragTo("obj_dialog_cheater_scroll_log_drag", {500, 760});
  const Object& text = object("txt_dialog_cheater_log_text");
  EXPECT_DOUBLE_EQ(text.pos_y, -text.DrawnSize().h);
  EXPECT_EQ(object("obj_dialog_cheater_scroll_log_drag").ScenePosition(), Point(994, 716));

  Press("f1");
  Wait(0.1);
  // The "ERROR" written above never reached the session. Once f1 has been pressed, the same text
  // is reported there again.
  EXPECT_EQ(session.TakeErrors(), Names());
  game().LogTrace({"ERROR"});
  EXPECT_EQ(session.TakeErrors(), Names{"ERROR"});
}

TEST_F(PhoneMenuTest, TheNewerFormHasTestActions) {
  Start();
  Press("drag0");
  EXPECT_FALSE(engine().phone->own_drag);
  game().iface->ButtonHintReload(1);
  Press("hint");
  EXPECT_EQ(game().iface->ButtonHintGetTime(), 0);

  // Brings up the keyboard first, so that the example list has to put it away.
  Press("progress");
  for (int i = 0; i < 5; ++i) {
    Press("button_example");
    EXPECT_FALSE(object("obj_dialog_cheater_keyboard").visible);
    Click("spr_dialog_cheater_example_12");
  }
  EXPECT_EQ(engine().log.Count("id:5"), 1);
  EXPECT_EQ(object("spr_test_mark").res, "assets/marketing/id_1_test/promo_1/1");
}

TEST_F(PhoneMenuTest, TheNewerFormListsWhatAnotherModuleHandsIt) {
  Start();
  const auto list = [&](const Value& entries, const char* kind) {
    Press("rooms");
    CallIfLoaded(game(), "cheater_ios", "CheIOS_list_update", {entries, kind});
  };
  // An entry may be a plain name or an array that starts with the name. The first one gets no row
  // here, yet the second keeps number 2, its place in the list handed over.
  list(Value::parse(R"(["opn_entrypoint", ["get_scissors", 1]])"), "progress");
  EXPECT_FALSE(engine().scene.Exists("txt_dialog_cheater_progress_1"));
  EXPECT_EQ(Shown("progress_2"), "get_scissors");
  // An entry of this kind carries its own code, and a click on its row runs it.
  list(Value::array({{{"name", "step"}, {"callFunc", "cheater.Step()"}}}), "example");
  Click("spr_dialog_cheater_example_1");
  EXPECT_TRUE(Done("get_scissors"));
}

TEST_F(PhoneMenuTest, TheOlderFormNamesEventsWithoutAHint) {
  Start("older");
  // Only the second name has no hint, so exactly one line may be logged. In this form the button
  // writes to the log and opens no list.
  game().chapter.progress_names = {"get_scissors", "get_nothing"};
  Press("button_example");
  EXPECT_EQ(engine().log.Count("hint NOT FOUND"), 1);
  EXPECT_EQ(engine().log.lines().back(), "prg:get_nothing hint NOT FOUND");
  EXPECT_FALSE(object("obj_dialog_cheater_list_full").visible);
}

}  // namespace game::cheater_test
