// The console's lists, grids and tools, worked by mouse on the main story.
#include <array>
#include <filesystem>

#include "game/levels/common/awards/awards.h"
#include "game/levels/common/awards/collectibles.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/timers.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/input_blocker.h"
#include "game/shared/operations.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/zones.h"
#include "tests/unit/shared/cheater/cheater_fixture.h"

namespace game::cheater_test {

// Works the console's panel, lists, grids and shortcut keys as a player's hand would, then checks
// the scene, the log and the save. Objects are found by names put together from a list and a
// number, so the helpers look up a row or cell by its text and return the name to click. Tests
// that need the panel begin with Start, while those for shortcut keys mostly use StartAt alone.
class ConsoleToolsTest : public CheaterTest {
 protected:
  static constexpr int kF12 = 123, kReturn = 13, kPlus = 187, kTilde = 192;

  /// Early in the entrance hall, with the panel shown.
  void Start() {
    StartAt("get_scissors");
    // This event switches the panel, so sending it a second time hides it again.
    engine().Tell("Event_Developer_Panel");
  }
  void Hover(const std::string& name) { engine().input.Move(session.hand().PointOn(name)); }
  int Logged(const std::string& text) { return engine().log.Count(text); }

  /// The texts of a list's window, each with the name of its record.
  std::vector<std::pair<std::string, std::string>> Records(const std::string& list) {
    std::vector<std::pair<std::string, std::string>> records;
    // Goes through the numbers without stopping at a gap, since rows that exist but hang nowhere
    // in the live scene are left out. The result is in the order of the row numbers.
    for (int n = 1; n < 1000; ++n) {
      const std::string name = "_cheater_" + list + "_" + std::to_string(n);
      const Object& text = engine().scene.Optional("txt" + name);
      if (text.InLiveTree()) records.emplace_back(text.text, "spr" + name);
    }
    return records;
  }
  std::string RecordOf(const std::string& list, const std::string& end) {
    for (const auto& [text, record] : Records(list)) {
      // Only the end is compared, because a row's text can begin with marks. The first match wins,
      // so a name that is also the end of another needs more text in front, such as the indent of
      // a zone.
      if (text.ends_with(end)) return record;
    }
    throw std::runtime_error("the list doesn't show " + end);
  }
  std::string CellOf(const std::string& item) {
    for (const Object* cell : object("cheater_inventory_content_moved").Children()) {
      // The blank after the name keeps an item from matching another whose name merely begins the
      // same way.
      if (object(cell->name() + "_text").text.starts_with(item + " ")) return cell->name();
    }
    throw std::runtime_error("the grid doesn't show " + item);
  }
  void RunQuickTool(const std::string& tool) {
    // Opens the quick list only while the tool is hidden, so several tools can be run one after
    // another.
    if (!object("spr_cheater_but_quick_" + tool).visible) Click("spr_cheater_but");
    Click("spr_cheater_but_quick_" + tool);
  }
};

// --- lists

TEST_F(ConsoleToolsTest, PagingShowsEveryPendingEventWhereverTheDoneOnesStand) {
  Start();
  const Names& story = game().chapter.progress_names;
  // A done event in the middle of the first page, so a row's place in the list differs from its
  // place in the story.
  Record(story[99]).done = true;
  Names pending;
  std::ranges::copy_if(story, std::back_inserter(pending), [&](auto& each) { return !Done(each); });

  Click("spr_cheater_progress_back");
  EXPECT_FALSE(object("obj_cheater_progress_arrow_left").visible);
  // A page holds up to 175 rows and an arrow moves it by 35. With 200 pending events the pages
  // would start at 0 and 35 and show 175 and 165 rows, and the second would have no arrow to the
  // right.
  for (size_t first = 0;; first += 35) {
    const auto records = Records("progress");
    // This has to stop the test on failure, because the loop below uses these positions in both
    // lists.
    ASSERT_EQ(records.size(), std::min<size_t>(175, pending.size() - first));
    for (size_t i = 0; i < records.size(); ++i) {
      ASSERT_TRUE(records[i].first.ends_with(pending[first + i])) << records[i].first;
    }
    Hover(records.front().second);
    Hover(records.back().second);
    if (!object("obj_cheater_progress_arrow_right").visible) {
      EXPECT_EQ(first + records.size(), pending.size());
      break;
    }
    Click("obj_cheater_progress_arrow_right");
  }
  const int shift = console().column.progress;
  Click("obj_cheater_progress_arrow_left");
  // One step back is one column, and from there the page is full again.
  EXPECT_EQ(console().column.progress, shift - 1);
  EXPECT_EQ(Records("progress").size(), 175);
}

TEST_F(ConsoleToolsTest, AClickOnAnEventGoesForwardsOrBackAndTheSaveShowsTheSame) {
  Start();
  // A copy, so the comparisons below don't depend on what the jumps do to the chapter's list.
  const Names story = game().chapter.progress_names;
  Click("spr_cheater_progress_back");
  const std::string record = RecordOf("progress", story[20]);
  const double green = object(record).color_g;
  Hover(record);
  EXPECT_DOUBLE_EQ(object(record).color_g, green - 0.2);
  Click(record);
  EXPECT_EQ(Next(), story[21]);
  EXPECT_FALSE(console().IsListOpen("progress"));
  Wait(0.1);
  EXPECT_FALSE(engine().scene.Optional("cheater_zrm_preview").InLiveTree());
  // The row was hovered when the list closed, so its colour and the preview have to be reset
  // without the pointer leaving it.
  EXPECT_EQ(object(record).color_g, green);
  EXPECT_EQ(session.ReplayDifferences(), Names());

  Click("spr_cheater_progress_back");
  Click("spr_cheater_progress_check_back");
  // The label names what the next click would do, so done events are being shown now.
  EXPECT_EQ(object("txt_cheater_progress_check").text, "hide done");
  EXPECT_EQ(Records("progress").size(), 175);
  // With done events listed, row numbers match the story: row 11 is story[10], and the event after
  // it comes next. The story stood at story[21], so this is a jump back.
  Click("spr_cheater_progress_11");
  Wait(0.1);
  EXPECT_EQ(Next(), story[11]);
}

TEST_F(ConsoleToolsTest, EventsBearTheirMarks) {
  Start();
  game().chapter.progress_names = {"get_foliant", "get_plank2", "use_knife", "use_saw", "clk_page"};
  // inv_knife serves two events and inv_saw only one, and use_knife alone is set in the close-up
  // room. use_knife2 isn't among the listed names and must not get a row.
  for (const auto& [event, item, room] : {std::tuple{"use_knife", "inv_knife", kCloseUpRoom},
                                          {"use_knife2", "inv_knife", "rm_tower"},
                                          {"use_saw", "inv_saw", "rm_tower"},
                                          {"clk_page", "", "int_diary"}}) {
    game().hints->Set(event, {.inv_obj = item, .room = room});
    game().save.progress["std"].events[event];
  }
  Click("spr_cheater_progress_back");
  Names texts;
  for (const auto& [text, record] : Records("progress")) texts.push_back(text);
  EXPECT_EQ(texts, (Names{"get_foliant", "Mget_plank2", "DMuse_knife", "use_saw", "*clk_page"}));
  EXPECT_EQ(object("obj_cheater_progress_1_complex").alp, 1);
  EXPECT_EQ(object("obj_cheater_progress_2_complex").alp, 0);
  EXPECT_DOUBLE_EQ(object("spr_cheater_progress_3_dm").pos_x, -0.88);
}

TEST_F(ConsoleToolsTest, TheRoomListLeadsToRoomsAndTheirZonesAndHasAPictureOfEach) {
  Start();
  // Without the editor the list has one row for each room and none for zones.
  engine().machine.editor = false;
  Click("spr_cheater_room_back");
  EXPECT_EQ(Records("room").size(), game().chapter.room_names.size());
  Click("cheater_close");

  engine().machine.editor = true;
  Click("spr_cheater_room_back");
  for (const auto& [text, record] : Records("room")) {
    Hover(record);
    const Object& preview = object("cheater_zrm_preview");
    EXPECT_TRUE(engine().assets.FindPicture(preview.res)) << text;
    // The preview keeps to the half of the screen where the cursor isn't, with 512 as the middle.
    EXPECT_EQ(preview.pos_x<512, engine().input.cursor().x> 512);
  }
  // The indent marks a zone. The row's name is kept because the list has the same rows each time
  // it is opened below.
  const std::string mirror = RecordOf("room", "   zz_mirror");
  Click(RecordOf("room", "   zz_stairs"));
  Wait(1);
  EXPECT_EQ(game().navigation->GetCurrentSubRoom(), "zz_stairs");
  // The same row is clicked twice. From elsewhere, the first click only leads to the zone's room
  // and no zone is open; from within that room, the second opens the zone.
  for (const auto& zone : {std::optional<std::string>(), {"zz_mirror"}}) {
    Click("spr_cheater_room_back");
    Click(mirror);
    Wait(1.5);
    EXPECT_EQ(game().rooms->GetCurrent(), "rm_corridor");
    EXPECT_EQ(game().navigation->GetCurrentSubRoom(), zone);
  }
}

TEST_F(ConsoleToolsTest, TheRoomListEndsWhatWouldComeAlongOrNeverEnd) {
  for (const auto& [chapter, event, room] :
       {std::array{"levelext", "clk_vidportalext", "rm_corridorext"},  // Agnes has yet to come
        std::array{"level", "dlg_greenhouse_zaveze3", "rm_tower"},     // a film follows
        std::array{"level", "use_nettle", "rm_tower"}}) {
    StartAt(event, chapter);
    game().Place(game().rooms->GetCurrent())->Do(event);
    Wait(1);
    // Makes sure that the event is still running. Had it ended by itself, the room list would have
    // nothing left to finish.
    ASSERT_FALSE(Done(event));
    engine().Tell("Event_Developer_Panel");
    Click("spr_cheater_room_back");
    Click(RecordOf("room", room));
    Wait(5);
    EXPECT_EQ(game().rooms->GetCurrent(), room);
    EXPECT_TRUE(Done(event)) << event;
    // A point on the menu button can be found only if nothing is left lying over it, so this shows
    // that the player has control again.
    EXPECT_TRUE(session.hand().FindPointOn(object("obj_int_button_menu"))) << event;
  }
}

TEST_F(ConsoleToolsTest, AZoneFromTheListLiesAboveItsOwnerAndNoOtherZone) {
  Start();
  Enter("rm_class");
  // The order matters: each zone is opened while the one before is still there. The zoom brings
  // its owner along below it, and going back to the owner has to remove the zoom.
  for (const Names& stack : {Names{"zz_labtable"},
                             {"zz_schooldesk"},
                             {"zz_microscopes", "zz_microscopeszoom"},
                             {"zz_microscopes"}}) {
    Click("spr_cheater_room_back");
    Click(RecordOf("room", stack.back()));
    Wait(3);
    Names shown;
    // Only zones that take input count, and their order among the children is compared too, owner
    // first.
    for (const Object* child : object(Zones::kLayer).Children()) {
      if (child->name().starts_with("zz_") && child->input) shown.push_back(child->name());
    }
    EXPECT_EQ(shown, stack);
  }
}

// --- typed commands

TEST_F(ConsoleToolsTest, ACommandRunsWholeOrNotAtAll) {
  Start();
  Click("spr_cheater_execute_back");
  Click("ted_cheater_execute");
  const auto enter = [&](const std::string& command) {
    Click("spr_cheater_console_clear");
    engine().input.Type(command);
    Keys({kReturn});
    // The command stays in the field after it has run, which is why each round clears the field
    // first.
    EXPECT_EQ(object("ted_cheater_execute").text, command);
  };
  // The first command begins with a valid call. It must not run either, or the story would have
  // moved on from get_scissors by the check after the loop.
  for (const std::string wrong :
       {"cheater.Step(); nobody.Step()", "cheater.Step(", "cheater.Step = 1", "1 + 1", "a = 1.5",
        "rm_tower.alp = 'x'", "rm_tower.colour = 1", "rm_nowhere.alp = 1"}) {
    enter(wrong);
    const Names errors = session.TakeErrors();
    // One error for each command, naming the whole text and not just the part that failed.
    ASSERT_EQ(errors.size(), 1) << wrong;
    EXPECT_TRUE(errors[0].ends_with("ERROR console can't execute '" + wrong + "'"));
  }
  EXPECT_EQ(Next(), "get_scissors");
  enter("cheater.Step(); cheater.ConsoleDown()");
  EXPECT_TRUE(Done("get_scissors"));
  // A blank in front is accepted, and the next command shows that blanks around the equals sign
  // aren't needed.
  enter(" rm_tower.alp = 0.5");
  EXPECT_EQ(object("rm_tower").alp, 0.5);
  enter("cheater.InsertFastExecuter=true");
  EXPECT_TRUE(Fast());
}

TEST_F(ConsoleToolsTest, TheKeyboardTypesInBothLayoutsAndRunsWhatItTyped) {
  Start();
  Click("spr_cheater_execute_back");
  Click("spr_cheater_console_keyboard");
  const auto press = [&](const Names& keys) {
    for (const std::string& key : keys) Click("spr_cheater_console_keyboard_keys_" + key);
  };
  // A reference to the live text, so each check sees what the keys have just typed and an
  // assignment fills the field.
  std::string& command = object("ted_cheater_execute").text;
  command = "xж";
  // Key names give row and place. Three deletions empty a field of two characters, one of them
  // longer than a byte, and the third finds nothing. Shift holds for one key, so "B" is followed
  // by "c". The blank uses it up as well, and two shifts in a row cancel out, which leaves a small
  // "q".
  press({"1_11", "1_11", "1_11", "2_1", "3_1", "3_6", "3_4", "3_1", "4_3", "3_1", "3_1", "1_1"});
  EXPECT_EQ(command, "aBc q");
  // The first key changes to the other layout, where shift also holds for one key: the same key
  // gives a backslash with it and a slash without it. The "1" is the same with shift.
  press({"4_1", "3_1", "2_2", "2_2", "3_1", "1_1", "4_4"});
  EXPECT_EQ(command, "aBc q\\/1.");

  command = "cheater.Step";
  // Types the two brackets and runs the command, which also closes the keyboard.
  press({"2_5", "2_6", "3_9"});
  EXPECT_TRUE(Done("get_scissors"));
  EXPECT_EQ(Logged("Code executed: cheater.Step()"), 1);
  EXPECT_FALSE(object("cheater_console_keyboard_keys").visible);
  Click("spr_cheater_console_keyboard");
  // The keyboard was closed in the other layout but opens again with the letters.
  EXPECT_EQ(object("txt_cheater_console_keyboard_keys_1_1").text, "q");
  EXPECT_EQ(object("txt_cheater_console_keyboard_keys_4_1").text, "123");
}

// --- the review

TEST_F(ConsoleToolsTest, AReviewHoldsTheSceneUntilItsPictureIsSaved) {
  Start();
  const auto part = [&](const std::string& name) -> Object& {
    return engine().scene.Optional("spr_cheater_review_field_" + name);
  };
  bool rang = false;
  // Would ring after 0.05 seconds, so it serves to show whether the scene stands still during the
  // review.
  game().timers->StartTimer(0.05, [&] { rang = true; });
  Keys({kF12});
  session.hand().Click({513, 200});
  // A click right of the middle puts the comment 186 to the left of the mark. The next mark, at
  // 512 exactly, gets its comment on the right.
  EXPECT_EQ(part("back_1").pos_x, 513 - 186);
  // While a comment is open, a click elsewhere makes no second mark. Return on the empty comment
  // then removes mark and comment together.
  session.hand().Click({100, 600});  // a comment is open
  Keys({kReturn});
  EXPECT_FALSE(part("mark_1") || part("back_1") || part("mark_2"));

  session.hand().Click({512, 300});
  // The number goes on counting although the first mark is gone. The link runs from 32 beside the
  // middle of the mark, 544, to the near edge of the comment, 512 + 186 - 150 = 548.
  const auto& link = object("grd_cheater_review_field_link_2").grid;
  EXPECT_NEAR(link[0].x, 512 + 32, 0.01);
  EXPECT_NEAR(link[3].x, 512 + 186 - 150, 0.01);
  EXPECT_NEAR(link[3].y, 309, 0.01);
  Wait(0.1);
  const double one_line = part("back_2").scale_y;
  EXPECT_GT(one_line, 0);
  engine().input.Type("I think that this lamp hangs a little too far to the left");
  // In the game 'I' opens the item grid. Here it is pressed while a comment is being written, and
  // the save must not show a won game afterwards.
  Keys({'I', kReturn});
  EXPECT_GT(part("back_2").scale_y, 1.5 * one_line);
  EXPECT_FALSE(game().save.Current().gamewin);

  // The comment ends up 100 to the right and 100 down from the mark at {512, 300}. In this tie the
  // link leaves from the lower side, so its middle lies at 300 + 32 = 332.
  session.hand().Drag({698, 300}, {612, 400});  // diagonally below counts as below
  EXPECT_EQ(object("txt_cheater_review_field_text_2").pos_y, 400);
  EXPECT_NEAR((link[0].y + link[2].y) / 2, 332, 0.01);
  engine().input.Press({512, 300});
  engine().input.Move({500, 280});
  Keys({kPlus});
  engine().input.Release({500, 280});
  Keys({kPlus});
  EXPECT_DOUBLE_EQ(part("mark_2").scale_y, 1.1);

  Keys({kF12});
  ASSERT_EQ(engine().screenshots.size(), 1);
  const std::string file = engine().screenshots[0];
  // Far more than 0.05 seconds have been waited by now, but the timer may ring only once the
  // review is over and the picture is written.
  EXPECT_FALSE(rang);
  Wait(0.2);
  EXPECT_TRUE(rang && std::filesystem::exists(file));
  EXPECT_FALSE(part("mark_2"));
  Keys({kF12});
  session.hand().Click({100, 100});
  // Marks keep counting on in the next review too, so names aren't used twice.
  EXPECT_TRUE(part("mark_3"));
}

// --- grids

TEST_F(ConsoleToolsTest, TheTravelGridLeadsAnywhereAndLeavesNoLockBehind) {
  StartAt("get_scissors");
  Keys({'M', 'M'});  // the second one in the middle of the first
  Wait(1);
  // The second key closes the grid that the first was still opening. The input lock has to go as
  // well, or the game would no longer take clicks.
  EXPECT_FALSE(object("cheater_fasttravel_content").InLiveTree());
  EXPECT_FALSE(game().iface->input_blocker->IsAnyCustomNow());
  EXPECT_TRUE(object("cheater_current").visible);

  Keys({'M'});
  Wait(1);
  EXPECT_FALSE(object("cheater_current").visible);  // it would lie on the last column
  EXPECT_NEAR(object("cheater_fasttravel_room_rm_entrypoint").pos_x, 76.57, 0.01);
  EXPECT_NEAR(object("cheater_fasttravel_room_rm_entrypoint").pos_y, 89.57, 0.01);
  Click("cheater_fasttravel_room_mg_cache");
  Wait(1.5);
  EXPECT_FALSE(object("cheater_fasttravel_content").InLiveTree());
  EXPECT_FALSE(game().iface->input_blocker->IsAnyCustomNow());
  session.StartAgain(false);
  // The room reached through the grid is in the save, not just on the screen.
  EXPECT_EQ(game().rooms->GetCurrent(), "mg_cache");
}

TEST_F(ConsoleToolsTest, TheItemGridShowsPartsScrollsAndJumpsBehindAnItem) {
  StartAt("get_scissors");
  Keys({'I'});
  const std::string cell = CellOf("inv_ravenfigure");
  // Writes the visible parts as a text of six places, with a dash for each hidden part.
  const auto shown = [&] {
    std::string parts;
    for (const char n : std::string("123456")) parts += object(cell + "_" + n).visible ? n : '-';
    return parts;
  };
  // Each click shows the next part alone, and the seventh shows all six together.
  for (const char* parts : {"1-----", "-2----", "--3---", "---4--", "----5-", "-----6", "123456"}) {
    Click(cell);
    EXPECT_EQ(shown(), parts);
  }
  // The point is given in the content's own coordinates and converted to the scene, so it hits the
  // same cell wherever the grid lies. The cell near the pointer grows to 1.5 and the fifth is
  // pushed aside by 20.
  engine().input.Move(object("cheater_inventory_content_moved").World()({-93, 75}));
  Wait(0.1);
  EXPECT_NEAR(object("cheater_inventory_item_1").scale_x, 1.5, 0.001);
  EXPECT_NEAR(object("cheater_inventory_item_5").pos_x, 307 + 20, 0.001);

  // The cell's name is looked up before scrolling and stays valid afterwards.
  const std::string wanted = CellOf("inv_wrench");
  const Point down = session.hand().PointOn("cheater_inventory_content_down");
  engine().input.Press(down);
  // The button is held down, since scrolling goes on while it is pressed. The second wait lets the
  // grid come to rest before the click.
  Wait(0.4);
  engine().input.Release(down);
  Wait(1);
  Keys({kInsert});
  Click(wanted);
  Wait(1);
  const Names& story = game().chapter.progress_names;
  // The story stands right behind the event that gives the item, so the item must already be in
  // the inventory.
  EXPECT_EQ(Next(), *std::next(std::ranges::find(story, "get_wrench")));
  EXPECT_TRUE(object("inv_wrench").HangsBelow(object("int_inventory")));
}

// --- quick tools

TEST_F(ConsoleToolsTest, TheQuickListTakesTheOtherListsPlaceAndIsInReachAtBothHeights) {
  Start();
  Click("spr_cheater_progress_back");
  RunQuickTool("TimeWarp");
  // Opening the quick list closes the progress list, so the two never cover each other here.
  EXPECT_FALSE(console().IsListOpen("progress"));
  EXPECT_EQ(engine().time_factor, 2.5);
  Keys({kAlt, '2', kAlt, '0', kAlt, 'X'});
  EXPECT_EQ(engine().time_factor, 1);
  // Opens another list first, so that the quick list is also reached from its other position.
  Click("spr_cheater_mode_back");
  RunQuickTool("ShowCollecttiblesListInRoom");
  EXPECT_EQ(Logged("ShowCollecttiblesListInRoom >>"), 1);
  Click("cheater_close");
  EXPECT_FALSE(object("spr_cheater_but_quick_TimeWarp").visible);
}

TEST_F(ConsoleToolsTest, QuickToolsChangeWhatTheyNameAndNothingElse) {
  Start();
  // "gfx_probe" contains "fx_", so a tool that looked for this text anywhere in a name would hide
  // the wrong object.
  for (const std::string name : {"fx_probe", "gfx_probe"}) {
    engine().scene.Create(name, engine::Kind::kGroup).AttachTo("rm_entrypoint");
  }
  RunQuickTool("DisableFX_GFX_ONLY");
  EXPECT_TRUE(object("fx_probe").visible && !object("gfx_probe").visible);
  RunQuickTool("DisableFX_ALL");
  EXPECT_TRUE(!object("fx_probe").visible && object("rm_entrypoint").visible);

  Object& text = engine().scene.Create("txt_probe", engine::Kind::kText);
  text.AttachTo("fx_probe");
  text.text = "pop_inv_magicball";
  RunQuickTool("ChangeFontForScreenObjs");
  EXPECT_TRUE(text.text == "[PTSERIF]" && text.disprawtext);
  // The second run restores the text, so the tool has to remember what it replaced.
  RunQuickTool("ChangeFontForScreenObjs");
  EXPECT_TRUE(text.text == "pop_inv_magicball" && !text.disprawtext);

  Achievements& saved = game().awards->Saved();
  // The missing entry must show up as "nil", while the counter of the standard mode is still read
  // as 2.
  saved.data.erase("ho_without_hint");
  saved.counter_std.ho_without_hint = 2;
  RunQuickTool("Show_count_ho_without_hint");
  EXPECT_EQ(object("txt_cheater_text_for_copy").text, "ho wh:all 0.nil,std 2,ext 0");

  // Hides the panel, as the shortcuts below must work without it. It is shown again before the
  // next tool is clicked.
  engine().Tell("Event_Developer_Panel");
  Keys({kAlt, '7'});
  EXPECT_TRUE(object("txt_cheater_text_for_copy").Lives());  // without the panel

  // Each press switches the timer, so three quick presses leave it on and a fourth removes it.
  Keys({kAlt, '1', kAlt, '1', kAlt, '1'});
  Wait(0.05);
  EXPECT_TRUE(engine().scene.Exists("tmr_FPS_lower"));
  Keys({kAlt, '1'});
  Wait(0.05);
  EXPECT_FALSE(engine().scene.Exists("tmr_FPS_lower"));

  engine().Tell("Event_Developer_Panel");
  RunQuickTool("Show_Global_Vars");
  EXPECT_EQ(Logged("=> rm_entrypoint"), 1);
  RunQuickTool("Show_SmartHint");
  EXPECT_EQ(Logged("common_impl.smart_hint"), 2);
}

TEST_F(ConsoleToolsTest, CollectiblesAreListedUntilTheyAreGrantedAndTheirScreensAreNeverSaved) {
  Start();
  const auto& all = game().collectibles->All();
  // Relies on there being at least one puzzle piece in this room, as the result is used without a
  // check.
  const Collectible& piece = *std::ranges::find_if(all, [](const Collectible& each) {
    return each.kind == Collectible::kPuzzle && each.room == "rm_entrypoint";
  });
  const std::string line = piece.zone + " >> puzzle" + std::to_string(piece.number) + " \n";
  // The room's collectibles are listed after each tool: once with every puzzle granted, when this
  // piece must be missing, and once after the reset. Hence exactly one line in the log.
  for (const char* tool : {"Get_all_puzzles", "Reset_all_puzzles"}) {
    RunQuickTool(tool);
    RunQuickTool("ShowCollecttiblesListInRoom");
  }
  EXPECT_EQ(Logged(" >> rm_entrypoint >> " + line), 1);

  RunQuickTool("Get_all_cards");
  RunQuickTool("GoToCollectiblesRoom");
  Wait(1.5);
  session.StartAgain(true);
  // The game starts again from the room where the player was before the visit to the collectibles.
  // The granted cards do survive the restart.
  EXPECT_EQ(game().save.Current().currentroom, "rm_entrypoint");
  EXPECT_EQ(std::ranges::count(game().awards->Saved().card, true), 12);
}

TEST_F(ConsoleToolsTest, TheScreenshotKeyLetsThePlaceTakeAStepFirst) {
  StartAt("get_scissors");
  int steps = 0;
  game().zones->Hooks("zz_stairs")->SmartScreenShotStep = [&] { ++steps; };
  Enter("zz_stairs");
  // Without the editor the key does nothing. In the second round both counts have to be exactly 1,
  // which is what the comparison with a bool says.
  for (const bool editor : {false, true}) {
    engine().machine.editor = editor;
    Keys({kTilde});
    EXPECT_EQ(steps, editor);
    EXPECT_EQ(engine().screenshots.size(), editor);
  }
}

TEST_F(ConsoleToolsTest, TheOverlayFollowsAnimationsActionsAndWants) {
  Start();
  const auto line = [&](const std::string& name) {
    return object("txt_cheater_soundhelper_" + name).text;
  };
  Object& anim = engine().scene.Create("anm_probe", engine::Kind::kAnim);
  anim.AttachTo("rm_entrypoint");
  anim.res = "probe";
  engine().assets.animations["probe"].functions = {{"long", {.frames = 90}},
                                                   {"short", {.frames = 20}}};
  // The second animation starts from the callback of the first, so the overlay must cope with a
  // new start at the very moment another ends.
  game().anim->AnimPlay("anm_probe", "long", [&] { game().anim->AnimPlay("anm_probe", "short"); });
  Wait(2);
  // The newest comes first, with its length in seconds at 60 frames: 90 / 60 = 1.5, and 20 / 60 =
  // 0.333, rounded up to 0.34.
  EXPECT_EQ(line("AnimPlay_1_1"), "short > 0.34");
  EXPECT_EQ(line("AnimPlay_1_2"), "long > 1.5");
  CallIfLoaded(game(), "common_impl", "AnimPlay", {"anm_probe", "short", "", ""});
  Wait(0.5);
  // Empty texts in place of a callback are accepted, but a name isn't and gives one error. The
  // waits of 0.5 are longer than the 0.34 the animation takes, so both calls have run to their
  // end.
  CallIfLoaded(game(), "common_impl", "AnimPlay", {"anm_probe", "short", "Next"});
  Wait(0.5);
  EXPECT_EQ(session.TakeErrors(), Names{"ERROR: trying use STRING instead FUNCTION"});

  game().narration->ShowBbt("need_whistle");
  EXPECT_EQ(line("UsePlace_3_1"), "use_whistle");
  // The overlay shows the action without the "_end" of its handler.
  game().events->CallEventHandler("use_whistle_end");
  EXPECT_EQ(line("ActionsDone_2_1"), "use_whistle");
}

}  // namespace game::cheater_test
