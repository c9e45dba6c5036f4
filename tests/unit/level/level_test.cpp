// The data and the rules of the main chapter that need no room.

#include <map>
#include <set>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/levels/level/items/runes.h"
#include "game/shared/chapters.h"
#include "game/shared/interface/dialog_ho.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/level_task.h"
#include "game/shared/interface/travel.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "game/shared/word_lists.h"
#include "tests/unit/support/restarts.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace level_test {

// --- the order of the story

/// Scenes and puzzles that give something for which there is no "get_" event.
const std::map<std::string, std::string> kRewards{
    {"birdpaw", "win_cellar"},           {"schoolemblem2", "win_understairs"},
    {"schoolbadge", "win_gretastory"},   {"wisp1", "win_labcabinet"},
    {"magicray", "win_schooldesk"},      {"ancientamulet", "win_sketches"},
    {"teacherspell", "win_chest"},       {"magicspindle", "win_inpiano"},
    {"efes", "win_abondenedchest"},      {"pick", "win_onship"},
    {"skeletonring", "win_ritaulstone"}, {"kingamulet", "win_figures"},
    {"chisel", "win_inboxho"},           {"dragonscales", "win_skeleton"},
    {"sword", "win_behindaltar"}};

class LevelTest : public SmallGame {
 protected:
  WordLists Lists(const std::string& name) {
    return ReadWordLists(engine, "assets/levels/level/" + name);
  }
};

TEST_F(LevelTest, NothingIsUsedBeforeThePlayerCanHaveIt) {
  std::map<std::string, List> parts;
  // The first four characters of the key are cut off, so that what is left can be compared with
  // the item named in a "use_" event.
  for (const auto& [item, events] : Lists("parts")) parts[item.substr(4)] = events;

  std::set<std::string> past;
  for (const auto& [place, events] : Lists("progress")) {
    for (const std::string& event : events) {
      if (event.starts_with("use_")) {
        // The second part of the name is the item: "use_scissors_lumberroom" needs scissors,
        // wherever they are used.
        const std::string item = StringDivide(event)[1];
        List sources{"get_" + item};
        if (parts.contains(item)) sources = parts[item];
        // A reward replaces the sources found so far, so it wins over both "get_" and the parts.
        if (kRewards.contains(item)) sources = {kRewards.at(item)};
        for (const std::string& source : sources) {
          EXPECT_TRUE(past.contains(source)) << event << " before " << source;
        }
      }
      // Entered after the check above, so an event can't count as its own source. insert reports
      // false for a name that is there already.
      EXPECT_TRUE(past.insert(event).second) << event << " twice";
    }
  }
  // Without this an empty list would pass, as the loops would have nothing to check.
  EXPECT_TRUE(past.contains("clk_outro3"));
}

TEST_F(LevelTest, WhatBuildsOnSomethingComesAfterIt) {
  List story, tasks;
  for (const auto& [place, events] : Lists("progress")) {
    story.insert(story.end(), events.begin(), events.end());
  }
  // A task stands for its first event, so the tasks must begin in the order in which they are
  // listed.
  for (const auto& [task, events] : Lists("tasks")) tasks.push_back(events.front());
  ASSERT_FALSE(tasks.empty());
  // The others change one prop after the other, or one frees the next.
  const std::vector<List> chains{
      tasks,
      {"dlg_corridor_zaveze2", "get_folder", "get_zavezekey"},
      {"opn_corridor", "clk_anmscare1"},
      {"win_schooldesk", "use_schoolstamp", "win_sketches", "opn_tower", "get_catmint"},
      {"clk_magicball1", "dlg_rocks_professor4", "clk_magicball2", "dlg_nearcastle_professor5"},
      {"use_leverwell", "clk_leverwell"},
      {"use_keychain", "clk_keychain"},
      {"use_scissors_professorcache", "use_schoolstamp"},
      {"use_combination", "clk_towerdoor", "use_ancientamulet", "clk_ancientamulet"},
      {"clk_brokehandle", "use_handlewindows", "clk_handlewindowsopen"},
      {"use_trident", "clk_trident", "use_bigkey", "clk_bigkey", "clk_openbigchest", "opn_chest"},
      {"use_professorcard", "clk_professorcard"},
      {"use_bookmark", "win_library"},
      {"use_ruby", "clk_ruby"},
      {"use_slingshot", "use_silverbulet"},
      {"use_cupperclasp", "clk_cupperclasp"},
      {"use_glowingball", "use_stonescoop"},
      {"use_femidafigure", "clk_femidafigure", "dlg_mysteryroom_professor3", "clk_movingreality",
       "get_latticekey", "use_latticekey", "clk_latticekey", "win_aquarium"}};
  for (const List& chain : chains) {
    auto at = story.begin();
    for (const std::string& event : chain) {
      // The search goes on from the last find and not from the beginning, so an event that comes
      // too early in the story isn't found and the chain fails.
      at = std::find(at, story.end(), event);
      ASSERT_NE(at, story.end()) << event;
    }
  }
}

// --- the runes of the folder

TEST(RunesTest, TheLensShowsWhatIsNear) {
  const Runes runes({{100, 0}});
  // Full strength up to 40, then a straight fall to nothing at 120: at 80 it is (120 - 80) / 80 =
  // 0.5.
  const std::pair<double, double> kCases[] = {{0, 1}, {40, 1}, {80, 0.5}, {120, 0}, {300, 0}};
  for (const auto& [distance, alpha] : kCases) {
    EXPECT_DOUBLE_EQ(runes.Alpha(0, Point{100 + distance, 0}), alpha) << distance;
  }
  EXPECT_EQ(runes.Alpha(0, std::nullopt), 0);
}

TEST(RunesTest, AFindNeedsASteadyHand) {
  Runes runes({{0, 0}, {50, 0}, {0, 200}});
  // The rune at 200 is 45 away from here and isn't found; from 156 it is 44 away and is.
  EXPECT_EQ(runes.Find({0, 155}), std::nullopt);
  EXPECT_EQ(runes.Find({0, 156}), 2u);
  EXPECT_EQ(runes.Find({0, 156}), std::nullopt);
  // A rune that has been found stays visible without the lens.
  EXPECT_EQ(runes.Alpha(2, std::nullopt), 1);
  EXPECT_EQ(runes.Find({25, 0}), 0u);  // of two the first, then the other
  EXPECT_FALSE(runes.IsWon());
  EXPECT_EQ(runes.Find({25, 0}), 1u);
  EXPECT_TRUE(runes.IsWon());
}

// --- the whole chapter

class MainChapterTest : public RestartsTest {
 protected:
  /// The player goes on with his chapter.
  void Begin() {
    Start();
    Switch("level");
  }
  /// The intro has been seen, and he wants to be shown around.
  void BeginInTheHall() {
    Begin();
    // Written straight into the save, so that nothing is triggered by them. The chapter has to be
    // begun a second time to be built from these events, and they must be saved before that.
    for (const char* event : {"opn_entrypoint", "tutorial_question", "tutorial_dialog"}) {
      game().save.Event("std", event)->done = true;
    }
    game().profiles->Save();
    Begin();
  }
  void Switch(const std::string& chapter) {
    game().chapters->LevelSwitch(chapter);
    // Time for the change of chapter to run; the scene of the new one is used right afterwards.
    Pass(1);
  }
  Scene& scene() { return engine->scene; }
  bool Done(const std::string& event) { return game().flags->Done(event); }
};

TEST_F(MainChapterTest, EachStartBuildsItAnew) {
  Begin();
  // Goes out and in again, so that the checks below see a chapter that has been built for the
  // second time.
  Switch("menu");
  Switch("level");
  const Chapter& chapter = game().chapter;
  for (const std::string& place : chapter.room_names) EXPECT_TRUE(game().Place(place)) << place;
  const List& names = chapter.progress_names;
  // A set drops repeated names, so equal sizes mean that no event is listed twice.
  EXPECT_EQ(std::set<std::string>(names.begin(), names.end()).size(), names.size());
  const auto lessons = std::find(names.begin(), names.end(), "clk_outro3") + 1;
  // The lessons stand behind the last event of the story and nothing else may follow there.
  EXPECT_EQ(names.end() - lessons, 29);
  for (auto name = lessons; name != names.end(); ++name) {
    EXPECT_TRUE(name->starts_with("tutorial_")) << *name;
  }

  const std::pair<const char*, double> kLayers[] = {
      {"int_effects", 9},   {"int_popup", 15},  {"int_dialog_task", 19},    {"int_tutorial", 32},
      {"int_window", 1444}, {"int_lock", 1490}, {"int_blackbartext", 1500}, {"int_pause", 1800}};
  for (const auto& [widget, depth] : kLayers) EXPECT_EQ(scene()[widget].pos_z, depth) << widget;
  for (const auto& [widget, depth] : ReadWordLists(*engine, "assets/levels/level/widgets")) {
    EXPECT_TRUE(scene().Exists(widget)) << widget;
  }
}

TEST_F(MainChapterTest, EveryTaskHasWordsThatFitOnTheSlip) {
  Begin();
  // The real text object is used for measuring, so its own font, size and width decide how the
  // words are broken.
  Object& words = scene()["txt_int_dialog_task_description"];
  for (const auto& [task, events] : ReadWordLists(*engine, "assets/levels/level/tasks")) {
    words.text = "str_dialog_task_" + task;
    EXPECT_TRUE(engine->strings.Has(words.text)) << task;
    EXPECT_LT(words.DrawnSize().h, 3 * words.fontsize) << task;  // two lines and their gap
  }
}

TEST_F(MainChapterTest, OnlyDevelopersHaveAPlayerOfTheirOwn) {
  // Looked up anew at each call, because the operation exists just in a game that was started for
  // developers.
  const auto test = [this] { return engine->modules.Find("level")->FindOperation("Test"); };
  Begin();
  EXPECT_EQ(test(), nullptr);

  Start(true);
  Switch("level");
  // A mode other than the one expected, so that the change to casual is seen to come from the new
  // player.
  game().save.gamemode = kHardcore;
  test()->call({});
  EXPECT_EQ(engine->profiles.current(), "CHEATER");
  EXPECT_EQ(game().save.gamemode, kCasual);
  EXPECT_EQ(game().save.currentprogress, "std");

  // The second time he keeps what he has.
  game().save.gamemode = kAdvanced;
  // The mode has to be stored with the profile before the second call, which must find this player
  // and not make a new one.
  game().profiles->Save();
  test()->call({});
  EXPECT_EQ(game().save.gamemode, kAdvanced);
}

// --- items that are gathered part by part

class MirrorTest : public MainChapterTest {
 protected:
  MirrorTest() { BeginInTheHall(); }

  /// As a room does it. After a load there is nothing that could fly.
  void Add(int part, bool flies) {
    const std::string number = std::to_string(part), sprite = "spr_shard" + number;
    if (flies) scene().Create(sprite, engine::Kind::kSprite).AttachTo("rm_entrypoint");
    // The callback is where the game learns that the part is in the inventory, and where it is
    // checked whether all parts are there.
    game().iface->InventoryItemAdd("inv_mirrorpart", sprite, [this, number] {
      game().items->ProcessGetAll("get_mirrorpart" + number);
    });
  }
  void Get(int part) {
    // The event is marked before the sprite sets off, so for the length of the flight the flags
    // are ahead of the counter.
    game().flags->SetEventDone("get_mirrorpart" + std::to_string(part));
    Add(part, true);
  }
  double Counter() { return scene()["anm_mirrorpart"].frame; }
  bool Usable() { return scene()["inv_mirrorpart"].candrag; }
  // The text is read after the pointer has moved away again, so that the pointer doesn't rest on
  // the item in the steps that follow.
  std::string Hover() {
    engine->input.Move(scene()["inv_mirrorpart"].ScenePosition());
    Pass(0.5);
    engine->input.Move({512, 300});
    return scene()["txt_int_popup"].text;
  }
};

TEST_F(MirrorTest, OnlyTheLastPartMakesItUsable) {
  // Not in the order of their numbers, since the player may find them in any order.
  for (const int part : {4, 1, 3, 2}) Get(part);
  Pass(1);
  EXPECT_EQ(Counter(), 4);
  EXPECT_FALSE(Usable());
  EXPECT_TRUE(scene()["inv_mirrorpart4"].visible);
  EXPECT_FALSE(scene()["inv_mirrorpart5"].visible);
  EXPECT_NE(Hover(), "pop_inv_mirrorpart_all");

  // The last two are on their way together: the first to arrive isn't enough.
  Get(5);
  // Part 6 sets off 0.2 later than part 5. At 0.6 part 5 has arrived and part 6, after 0.4, has
  // not; at 0.8 it has too. All six events are marked by then, so the item must go by arrivals and
  // not by flags.
  Pass(0.2);
  Get(6);
  Pass(0.4);
  EXPECT_EQ(Counter(), 5);
  EXPECT_FALSE(Usable());
  Pass(0.2);
  EXPECT_EQ(Counter(), 6);
  EXPECT_TRUE(Usable());

  game().profiles->Save();
  // After the load no part flies, and the full count and the use must come from the save alone.
  Begin();
  EXPECT_TRUE(Usable());
  EXPECT_EQ(Counter(), 6);
  Pass(0.5);
  EXPECT_EQ(Hover(), "pop_inv_mirrorpart_all");
}

// A dialogue marks the event only when it is over.
TEST_F(MirrorTest, APartCountsAsSoonAsItHasChangedHands) {
  for (int part = 1; part <= 5; ++part) Get(part);
  // The sixth part is added without its event being marked, and its arrival has to be enough.
  Add(6, true);
  Pass(1);
  EXPECT_TRUE(Usable());
}

// --- the tutorial

TEST_F(MainChapterTest, ANoticeWaitsAsLongAsItsLessonIsShown) {
  // Four ways for a lesson to end; the notice that came with it has to go after each of them.
  const std::function<void()> kEnds[] = {[this] { game().hud->Tutorial_Click("yes"); },
                                         [this] { game().hud->Tutorial_Click("no"); },
                                         [this] { game().hud->Tutorial_Click("skip"); },
                                         [this] {  // another lesson takes its place
                                           game().hud->TutorialFirst("tutorial_ho");
                                           Pass(5);
                                           EXPECT_TRUE(scene()["int_panel_notification"].visible);
                                           game().hud->Tutorial_Click("yes");
                                         }};
  for (const auto& end : kEnds) {
    BeginInTheHall();
    *game().save.Event("std", "tutorial_card") = {};  // it never came
    game().iface->PanelNotificationShow({.text = "str_achievement_card", .count = 1});
    // Long enough for a notice without a lesson to have gone, as the four seconds at the end of
    // the loop show.
    Pass(6);
    game().hud->TutorialFirst("tutorial_dialog");  // is refused, and changes nothing
    Pass(6);
    EXPECT_TRUE(scene()["int_panel_notification"].visible);
    end();
    Pass(4);
    EXPECT_FALSE(scene()["int_panel_notification"].visible);
  }
}

TEST_F(MainChapterTest, ANoticeItsLessonAndANewTaskTakeTurns) {
  BeginInTheHall();
  Iface& iface = *game().iface;
  iface.DialogShow("str_dialog_skip_not_ready");  // all three wait behind it
  iface.PanelNotificationShow({.text = "str_achievement_card", .count = 1});
  iface.dialog_task->DialogTaskShow("leveltask_1", "new_task");
  Pass(1);
  iface.DialogHide();
  Pass(6);
  const Turns& turns = iface.turns;
  // The notice and its lesson come up together, while the task waits until both are over.
  EXPECT_TRUE(turns.IsOpen("int_panel_notification") && turns.IsOpen("int_tutorial"));
  EXPECT_FALSE(turns.IsOpen("int_dialog_task"));
  game().hud->Tutorial_Click("yes");
  Pass(5);
  EXPECT_TRUE(turns.IsOpen("int_dialog_task"));
}

TEST_F(MainChapterTest, TrophiesForTheLastFindAreToldAndTaughtOutsideTheScene) {
  BeginInTheHall();
  for (const char* event : {"opn_class", "clk_anmscare3", "tutorial_ho"}) {
    game().flags->SetEventDone(event);
  }
  game().navigation->GotoRoom("ho_labcabinet");
  Pass(2);
  for (const std::string thing : {"aaa_1", "aaa_2", "bbb", "ccc", "ddd", "eee", "fff", "ggg", "hhh",
                                  "iii", "jjj_1", "jjj_2", "kkk", "lll"}) {
    // Names are compared as text, so the short wait begins with "kkk" and jjj_2, kkk and lll are
    // found within 0.2. The twelve long waits make 38.4, which keeps the whole search below a
    // minute.
    Pass(thing < "kkk" ? 3.2 : 0.1);  // the last three are found quickly
    game().finds->HoTaskFind("spr_labcabinet_" + thing);
  }
  // The achievement is recorded at once, though nothing may be told before the scene has been
  // closed.
  EXPECT_TRUE(game().save.achievements->flag["ho_complete_task_3"]);
  Pass(2);
  const auto told = [this] { return engine->audio.Started("aud_achievement_show"); };
  EXPECT_EQ(told(), 0);
  game().iface->dialog_ho->MouseDown();
  Pass(3);
  EXPECT_TRUE(scene()["int_panel_notification"].visible);
  EXPECT_EQ(scene()["txt_int_tutorial"].text, "str_tutorial_ach");
  game().hud->Tutorial_Click("yes");
  // The notices come one after the other, so there has to be time for all three.
  Pass(15);
  EXPECT_EQ(told(), 3);  // he needed neither a hint nor a minute
}

TEST_F(MainChapterTest, ANoticeIsNeverInTheWayOfASearch) {
  BeginInTheHall();
  for (const char* event : {"opn_class", "clk_anmscare3", "tutorial_ho"}) {
    game().flags->SetEventDone(event);
  }
  const auto is_up = [this] { return game().iface->turns.IsOpen("int_panel_notification"); };
  // Asks which object a click at this place would meet, and whether it belongs to the notice.
  // Being open isn't enough to tell, as the notice can be shown and still let clicks through.
  const auto answers = [this] {
    const Object* hit = scene().Hit({200, 150});
    return hit && hit->HangsBelow(scene()["int_panel_notification"]);
  };
  game().iface->PanelNotificationShow({.text = "str_achievement_ho_more_10min"});
  Pass(2);
  game().hud->Tutorial_Click("yes");
  Pass(0.5);
  // In an ordinary room the notice takes the click; in the search below it stays up but must not.
  EXPECT_TRUE(is_up() && answers());
  game().navigation->GotoRoom("ho_labcabinet");
  Pass(3.5);  // it has made way, and come again
  EXPECT_TRUE(is_up());
  EXPECT_FALSE(answers());
}

TEST_F(MainChapterTest, ALessonGoesWithItsNotice) {
  BeginInTheHall();
  const Object& lesson = scene()["int_tutorial"];
  game().iface->PanelNotificationShow({.text = "str_achievement_card", .count = 1});
  Pass(1);
  EXPECT_TRUE(lesson.visible);
  // A dialogue sends the notice away for a while, and the lesson that explains it must not stay
  // behind alone.
  game().iface->DialogShow("str_dialog_skip_not_ready");
  Pass(2);
  EXPECT_FALSE(lesson.visible);
  game().iface->DialogHide();
  Pass(2);
  EXPECT_TRUE(lesson.visible);
}

TEST_F(MainChapterTest, ALessonOfTheRoomWaitsBehindTheMap) {
  BeginInTheHall();
  game().navigation->GotoSubRoom("zz_cellar");
  Pass(1);
  // Ends the first lesson of this place, so that the next one is due just when the map opens.
  game().hud->Tutorial_Click("yes");
  Pass(0.5);
  game().hud->ButtonMap_Click();
  const Object& words = scene()["txt_int_tutorial"];
  Pass(2);
  EXPECT_EQ(words.text, "str_tutorial_map2");
  game().hud->Tutorial_Click("yes");
  Pass(1);
  // The lesson of the map has been read, but the one that waits belongs to the room and must not
  // appear above the map.
  EXPECT_FALSE(scene()["int_tutorial"].visible);
  game().iface->map->Close();
  Pass(1);
  EXPECT_TRUE(scene()["int_tutorial"].visible);
  EXPECT_EQ(words.text, "str_tutorial_hint");
}

TEST_F(MainChapterTest, TheLessonOfTheMapGoesWithItUnlessItWasRead) {
  BeginInTheHall();
  game().iface->MapShow();
  Pass(1);
  game().iface->map->Close();  // as the back key does
  Pass(1);
  EXPECT_FALSE(scene()["int_tutorial"].visible);
  // It was closed unread with the map, so it isn't marked as done.
  EXPECT_FALSE(Done("tutorial_map2"));
}

TEST_F(MainChapterTest, TheFirstClickOnARoomOfTheMapLeadsThere) {
  BeginInTheHall();
  game().iface->MapShow();
  Pass(1);
  EXPECT_TRUE(scene()["int_tutorial"].visible);
  const Point hall = scene()["spr_map_impl_entrypoint2"].ScenePosition();
  // The lesson is still up here. The click has to reach the room below it and not be spent on
  // closing the bubble.
  engine->input.Press(hall);
  Pass(0.05);
  engine->input.Release(hall);
  Pass(1);
  EXPECT_FALSE(game().iface->map->is_in_map());
}

TEST_F(MainChapterTest, ALessonStandsUntilItCouldBeRead) {
  BeginInTheHall();
  // Gives an empty text for a hidden bubble, because the words of the last lesson may still be in
  // the object.
  const auto lesson = [this] {
    const bool visible = scene()["int_tutorial"].visible;
    return visible ? scene()["txt_int_tutorial"].text : std::string();
  };
  const auto touch = [this] {  // a portrait, which winks
    const Point portrait = scene()["anm_entrypoint_anm_click_picture"].ScenePosition();
    engine->input.Press(portrait);
    engine->input.Release(portrait);
  };
  game().hud->TutorialFirst("tutorial_map1");
  Pass(1);
  // After one second the lesson is too fresh to be sent away by a click elsewhere; the touch at
  // the end, more than six seconds after the lesson came, does it.
  touch();
  Pass(1);
  EXPECT_EQ(lesson(), "str_tutorial_map1");

  game().navigation->GotoSubRoom("zz_cellar");
  Pass(1);
  // The close-up drives the lesson away before it was read, so it has to come back once the
  // close-up is shut.
  EXPECT_NE(lesson(), "str_tutorial_map1");
  game().hud->Tutorial_Click("yes");  // there it is about the hand
  game().navigation->CloseSubRoom();  // it is time for the one about the lantern
  Pass(5);
  EXPECT_EQ(lesson(), "str_tutorial_map1");

  // Showing the hint ends the lesson and marks it as done, and the next one follows after a pause.
  game().sparkle->HintShowAnm("gzz_entrypoint_stairs");
  Pass(2);
  EXPECT_EQ(lesson(), "");
  EXPECT_TRUE(Done("tutorial_map1"));
  Pass(2);
  EXPECT_EQ(lesson(), "str_tutorial_hint");
  Pass(6);
  touch();
  Pass(1);
  EXPECT_EQ(lesson(), "");
}

TEST_F(MainChapterTest, WhoCutsNeedsNoLessonInCutting) {
  for (const bool cut : {false, true}) {
    BeginInTheHall();
    for (const char* event : {"tutorial_use1", "tutorial_use2", "tutorial_use3"}) {
      // These count as open again, so that it depends on the use of the scissors alone whether the
      // lesson comes.
      game().save.Event("std", event)->done = false;
    }
    game().flags->SetEventDone("get_scissors");
    if (cut) game().flags->SetEventDone("use_scissors_lumberroom");
    game().navigation->GotoSubRoom("zz_classdoor");
    Pass(2);
    EXPECT_EQ(scene()["int_tutorial"].visible, !cut);
  }
}

TEST_F(MainChapterTest, LessonsAboutButtonsFollowThemToTheEdgesOfAWideScreen) {
  BeginInTheHall();
  game().hud->TutorialFirst("tutorial_hint");
  Pass(1);
  EXPECT_EQ(scene()["int_tutorial_impl"].pos_x, 568);
  engine->SetWideScreen(true);
  // Checked without letting time pass: a lesson that is already up has to move along with the
  // change of width.
  EXPECT_EQ(scene()["int_tutorial_impl"].pos_x, 568 + 171);
  // The hint button lies on the right and moves out by 171, the map button on the left by as much
  // the other way, and the lesson in the middle stays. tutorial_map1 comes twice, to see that the
  // shift neither adds up nor is lost after a lesson in the middle.
  const std::pair<const char*, double> kCases[] = {{"tutorial_hint", 568 + 171},
                                                   {"tutorial_map1", 400 - 171},
                                                   {"tutorial_ho", 512},
                                                   {"tutorial_map1", 400 - 171}};
  for (const auto& [step, x] : kCases) {
    game().iface->TutorialHide();
    game().hud->TutorialFirst(step);
    Pass(1);
    EXPECT_EQ(scene()["int_tutorial_impl"].pos_x, x) << step;
  }
}

TEST_F(MainChapterTest, LessonsKeepToTheRulesOfTheGame) {
  struct Case {
    GameMode mode;
    bool tutorial, asks;
  };
  // The tutorial setting counts in the custom mode alone. Casual asks although it is off, and the
  // two harder modes don't ask although it is on.
  for (const auto& [mode, tutorial, asks] : {Case{kCasual, false, true},
                                             {kAdvanced, true, false},
                                             {kHardcore, true, false},
                                             {kCustom, false, false},
                                             {kCustom, true, true}}) {
    Begin();
    game().save.gamemode = mode;
    game().save.gamemode_custom.tutorial = tutorial;
    for (auto& [name, event] : game().save.progress["std"].events) {
      // Opens all events but this one again, as the case before may have marked lessons as done.
      event.done = name == "opn_entrypoint";
    }
    game().profiles->Save();
    Begin();
    game().hud->TutorialFirst("tutorial_question");
    EXPECT_EQ(scene()["int_tutorial"].active, asks) << mode;
    // Where nothing is asked, the lessons are over at once, and tutorial_card stands here for the
    // rest.
    EXPECT_EQ(Done("tutorial_card"), !asks) << mode;
  }

  // What isn't wanted is over unseen, and leaves the bubble that is there alone.
  Pass(1);
  // The last case has left the question on the screen, and it has to be answered before other
  // lessons can be shown.
  game().hud->Tutorial_Click("yes");
  Pass(1);
  game().hud->Tutorial_Click("yes");
  Pass(1);
  game().save.gamemode_custom.hint = false;
  game().hud->TutorialFirst("tutorial_map1");
  Pass(1);
  // Without hints in the game this lesson has no use. It is marked at once, while tutorial_map1
  // stays up and is done just after its own click.
  game().hud->TutorialFirst("tutorial_hint");
  EXPECT_TRUE(Done("tutorial_hint"));
  EXPECT_FALSE(Done("tutorial_map1"));
  game().hud->Tutorial_Click("yes");
  EXPECT_TRUE(Done("tutorial_map1"));
  for (const auto& [mode, step] :
       {std::pair{kAdvanced, "tutorial_newho1"}, std::pair{kHardcore, "tutorial_newho2"}}) {
    game().save.gamemode = mode;  // changed in the middle of the game
    game().hud->TutorialFirst(step);
    EXPECT_TRUE(Done(step));
  }
  game().save.gamemode = kCustom;
  EXPECT_FALSE(Done("tutorial_ho"));
  game().hud->TutorialFirst("tutorial_ho");
  Pass(1);
  // Refusing one lesson ends the others as well, so tutorial_card is done without having been
  // shown.
  game().hud->Tutorial_Click("no");
  EXPECT_TRUE(Done("tutorial_card"));
}

// --- close-ups

void Describe(const Object& object, List& look) {
  std::string line = object.name() + (object.visible ? " seen" : "") +
                     (object.input ? " input " : " ") + object.animfunc + " " +
                     engine::ToText(std::round(object.alp * 100));
  // A running animation is at another frame each time, so the frame is noted just for those that
  // stand still. The opacity above is rounded to whole percent for a like reason.
  if (!object.playing()) line += " " + engine::ToText(object.ShownFrame());
  look.push_back(line);
  for (const Object* child : object.Children()) Describe(*child, look);
}

TEST_F(MainChapterTest, ALoadShowsCloseUpsAsTheyWereLeft) {
  Begin();
  game().flags->SetEventDone("opn_entrypoint");
  const auto look = [this](const std::string& item) {
    List look;
    Describe(scene()["inv_complex_" + item], look);
    Describe(scene()["inv_" + item], look);
    return look;
  };
  std::map<std::string, List> left;
  // Each round saves, loads, compares the items with how the last round left them, and then plays
  // the next event of each. The round after the last event finds nothing more to do, but has still
  // compared its result.
  for (bool more = true; more;) {
    game().profiles->Save();
    Begin();
    for (const auto& [item, before] : left) EXPECT_EQ(look(item), before);
    left.clear();
    more = false;
    for (const std::string item :
         {"zavezebag", "gretaclutch", "glassflask", "goldwatch", "magiccasket", "secretbox"}) {
      const std::string close_up = "inv_complex_" + item;
      const List& events = game().hints->In(close_up);
      // The first event that isn't done is the one whose turn it is, as the list is in the order
      // of play.
      const auto next = std::find_if(events.begin(), events.end(),
                                     [this](const std::string& event) { return !Done(event); });
      if (next == events.end()) continue;
      more = true;
      game().iface->ComplexInvShow(close_up);
      Pass(1);
      game().places->ItemModule()->Do(*next, game().hints->Find(*next)->inv_obj);
      Pass(5);
      EXPECT_TRUE(Done(*next)) << *next;
      // Closed before the look is taken, since the close-up isn't open after a load either.
      game().iface->ComplexInvHide();
      Pass(1);
      left[item] = look(item);
    }
  }
}

TEST_F(MainChapterTest, AFolderWithAllItsRunesFoundOpens) {
  Begin();
  game().flags->SetEventDone("opn_entrypoint");
  // All eight runes are found but the event is still open, as when the game was left between the
  // last find and the opening. Showing the folder has to finish it without another find.
  game().save.Event("std", "use_eyepiece")->state = {1, 1, 1, 1, 1, 1, 1, 1};
  game().profiles->Save();
  Begin();
  game().iface->ComplexInvShow("inv_complex_folder");
  Pass(6);
  EXPECT_TRUE(Done("use_eyepiece"));
}

}  // namespace level_test
}  // namespace game
