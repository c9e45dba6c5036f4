// The data and the rules of the main chapter that need no room.

#include <map>
#include <set>

#include "game/levels/common/flags.h"
#include "game/levels/common/hints.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/items.h"
#include "game/levels/common/places.h"
#include "game/levels/level/items/runes.h"
#include "game/shared/chapters.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/save.h"
#include "game/shared/word_lists.h"
#include "tests/unit/restarts.h"
#include "tests/unit/small_game.h"

namespace game {
namespace {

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

// Reads the word lists of the chapter from the assets, so the two story tests check the data that
// the game itself is given.
class LevelTest : public SmallGame {
 protected:
  WordLists Lists(const std::string& name) {
    return ReadWordLists(engine, "assets/levels/level/" + name);
  }
};

// Walks through the progress lists in their order and keeps in past what has happened so far. A
// "use_" event passes only when the events that give its item are there already.
TEST_F(LevelTest, NothingIsUsedBeforeThePlayerCanHaveIt) {
  std::map<std::string, List> parts;
  // Cuts off the four characters in front, as "inv_plank" becomes "plank", to match the item name
  // inside a "use_" event.
  for (const auto& [item, events] : Lists("parts")) parts[item.substr(4)] = events;

  std::set<std::string> past;
  for (const auto& [place, events] : Lists("progress")) {
    for (const std::string& event : events) {
      if (event.starts_with("use_")) {
        // The second word is the item: "use_scissors_professorcache" needs "scissors", and the
        // word after it plays no part here.
        const std::string item = StringDivide(event)[1];
        // The plain "get_" event is the fallback. A gathered item needs the events of all its
        // parts instead, and an entry in kRewards goes before both.
        List sources{"get_" + item};
        if (parts.contains(item)) sources = parts[item];
        if (kRewards.contains(item)) sources = {kRewards.at(item)};
        for (const std::string& source : sources) {
          EXPECT_TRUE(past.contains(source)) << event << " before " << source;
        }
      }
      // Entered only after its own check, so an event can't be its own source. A failed insert
      // means that the story names it twice.
      EXPECT_TRUE(past.insert(event).second) << event << " twice";
    }
  }
  // Fixes the size of the story, so lists that were read empty or cut short can't pass unnoticed.
  EXPECT_EQ(past.size(), 564u);
}

// Joins the progress lists into one story and looks for each chain in it. Other events may stand
// in between; only the order counts.
TEST_F(LevelTest, WhatBuildsOnSomethingComesAfterIt) {
  List story, tasks;
  for (const auto& [place, events] : Lists("progress")) {
    story.insert(story.end(), events.begin(), events.end());
  }
  // The first event stands for its task, so the tasks themselves form one long chain. Each list
  // must name at least one event.
  for (const auto& [task, events] : Lists("tasks")) tasks.push_back(events.front());
  ASSERT_EQ(tasks.size(), 24u);
  // The others change one prop after the other, or one frees the next.
  const std::vector<List> chains{
      tasks,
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
      // The search goes on from the last find, never from the start. In the chain "use_bookmark",
      // "win_library" a win that came before the bookmark would not be found, and the test ends
      // there.
      at = std::find(at, story.end(), event);
      ASSERT_NE(at, story.end()) << event;
    }
  }
}

// --- items that are gathered part by part

class PartsTest : public SmallGame {
 protected:
  // Builds an item of three parts by hand: the whole item, its animation anm_plank, a hidden
  // inventory piece for each part and the thing lying in the scene.
  PartsTest() {
    game.iface->WidgetAdd("int_inventory", 9);
    game.chapter.progress = game.save.currentprogress = "std";
    game.items->parts["inv_plank"] = {"get_plank1", "get_plank2", "get_plank3"};
    Make("inv_plank");
    Make("anm_plank");
    for (int part = 1; part <= 3; ++part) {
      const std::string number = std::to_string(part);
      Make("inv_plank" + number).visible = false;
      Make("spr_plank" + number, {500, 300}).AttachTo(scene.level());
      // Indexing is enough to create the record of the event.
      game.save.progress["std"].events["get_plank" + number];
    }
  }
  /// As a room does it. A dialogue marks the event only when the thing has changed hands.
  void Get(const std::string& number, bool done_at_once = true) {
    const std::string event = "get_plank" + number;
    if (done_at_once) game.save.progress["std"].events[event].done = true;
    // ProcessGetAll is handed over as a callback, so the parts are counted when the thing arrives
    // and not when it sets out.
    game.iface->InventoryItemAdd("inv_plank", "spr_plank" + number,
                                 [this, event] { game.items->ProcessGetAll(event); });
  }
  // The item counts as usable once it can be dragged.
  bool Usable() { return scene["inv_plank"].candrag; }
};

// Takes the parts out of order. The frame of anm_plank follows the number of parts that have
// arrived, while the pieces shown follow which ones they are: after part 2 alone it is frame 1
// with inv_plank2 visible.
TEST_F(PartsTest, OnlyTheLastPartMakesTheItemUsable) {
  Get("2");
  Pass(0.6);
  EXPECT_FALSE(Usable());
  EXPECT_EQ(scene["anm_plank"].frame, 1);
  EXPECT_TRUE(scene["inv_plank2"].visible);
  EXPECT_FALSE(scene["inv_plank1"].visible);

  // The last two come together: the first to arrive isn't enough.
  Get("1");
  Pass(0.2);
  Get("3", false);
  // Part 1 has now been on its way for 0.2 + 0.4 = 0.6 seconds and is in, but part 3 only for 0.4.
  // It needs the 0.2 seconds below.
  Pass(0.4);
  EXPECT_EQ(scene["anm_plank"].frame, 2);
  EXPECT_FALSE(Usable());
  Pass(0.2);
  EXPECT_EQ(scene["anm_plank"].frame, 3);
  EXPECT_TRUE(Usable());
}

// Here all three events are done before the first Get, and the things in the scene are gone. The
// item must then be complete without any time passing.
TEST_F(PartsTest, AfterALoadItIsUsableAtOnce) {
  for (const char* number : {"1", "2", "3"}) scene[std::string("spr_plank") + number].Delete();
  for (const char* number : {"1", "2", "3"}) {
    game.save.progress["std"].events[std::string("get_plank") + number].done = true;
  }
  // The popup is needed for the last check, where the cursor rests on the item and its text must
  // be the one for the complete set.
  game.iface->WidgetAdd("int_popup", 15);
  for (const char* number : {"1", "2", "3"}) Get(number);
  EXPECT_TRUE(Usable());
  EXPECT_EQ(scene["anm_plank"].frame, 3);
  engine.input.Move(scene["inv_plank"].ScenePosition());
  Pass(0.5);
  EXPECT_EQ(scene["txt_int_popup"].text, "pop_inv_plank_all");
}

// --- the runes of the folder

TEST(RunesTest, TheLensShowsWhatIsNear) {
  const Runes runes({{100, 0}});
  // Pairs of distance and expected alpha. The values fit a straight fade from 1 at 40 to 0 at 120:
  // at 80 that gives (120 - 80) / (120 - 40) = 0.5.
  const std::pair<double, double> kCases[] = {{0, 1}, {40, 1}, {80, 0.5}, {120, 0}, {300, 0}};
  for (const auto& [distance, alpha] : kCases) {
    EXPECT_DOUBLE_EQ(runes.Alpha(0, Point{100 + distance, 0}), alpha) << distance;
  }
  // Without a lens a rune that hasn't been found stays dark, even the one it would stand on.
  EXPECT_EQ(runes.Alpha(0, std::nullopt), 0);
}

TEST(RunesTest, AFindNeedsASteadyHand) {
  Runes runes({{0, 0}, {50, 0}, {0, 200}});
  // Rune 2 lies at {0, 200}. From 155 it is 45 away and out of reach, from 156 it is 44 away and
  // found.
  EXPECT_EQ(runes.Find({0, 155}), std::nullopt);
  EXPECT_EQ(runes.Find({0, 156}), 2u);
  // A rune is found once; the same spot then gives nothing.
  EXPECT_EQ(runes.Find({0, 156}), std::nullopt);
  // Once found, it shows in full without the lens.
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
    // Start comes first, because Switch needs a running game whose chapter it can change.
    Start();
    Switch("level");
  }
  void Switch(const std::string& chapter) {
    game().chapters->LevelSwitch(chapter);
    // The switch isn't over when LevelSwitch returns, so time has to pass before the chapter is
    // looked at.
    Pass(1);
  }
  Scene& scene() { return engine->scene; }
  bool Done(const std::string& event) { return game().flags->Done(event); }
};

// Enters the chapter, leaves it for the menu and enters it again. Lists that were added to instead
// of built anew would show up as too many rooms or as names that occur twice.
TEST_F(MainChapterTest, EachStartBuildsItAnew) {
  Begin();
  Switch("menu");
  Switch("level");
  const Chapter& chapter = game().chapter;
  EXPECT_EQ(chapter.room_names.size(), 37u);
  const List& names = chapter.progress_names;
  EXPECT_EQ(std::set<std::string>(names.begin(), names.end()).size(), names.size());
  // The lessons are what follows clk_outro3, which has to be in the list for this step to be
  // valid.
  const auto lessons = std::find(names.begin(), names.end(), "clk_outro3") + 1;
  EXPECT_EQ(names.end() - lessons, 29);
  for (auto name = lessons; name != names.end(); ++name) {
    EXPECT_TRUE(name->starts_with("tutorial_")) << *name;
  }
  // From the back to the front.
  double depth = 0;
  for (const char* widget :
       {"int_inventory", "int_popup", "int_dialog_task", "int_dialog", "int_tutorial", "int_window",
        "int_lock", "int_blackbartext", "int_pause"}) {
    // Each widget must lie strictly in front of the one before, so two at the same depth fail as
    // well.
    EXPECT_GT(scene()[widget].pos_z, depth) << widget;
    depth = scene()[widget].pos_z;
  }
}

TEST_F(MainChapterTest, LessonsKeepToTheRulesOfTheGame) {
  struct Case {
    GameMode mode;
    bool tutorial, asks;
  };
  // Only kCustom heeds the tutorial switch; the first three cases set it against their mode to
  // show that it is ignored. The case that asks must stay last, since the steps after the loop
  // answer its question.
  for (const auto& [mode, tutorial, asks] : {Case{kCasual, false, true},
                                             {kAdvanced, true, false},
                                             {kHardcore, true, false},
                                             {kCustom, false, false},
                                             {kCustom, true, true}}) {
    Begin();
    game().save.gamemode = mode;
    game().save.gamemode_custom.tutorial = tutorial;
    game().flags->SetEventDone("opn_entrypoint");
    game().hud->TutorialFirst("tutorial_question");
    EXPECT_EQ(scene()["int_tutorial"].active, asks) << mode;
    // Where nothing is asked, the lessons count as over at once, and tutorial_card is the sign of
    // it.
    EXPECT_EQ(Done("tutorial_card"), !asks) << mode;
  }

  // What isn't wanted is over unseen, and leaves the bubble that is there alone.
  Pass(1);
  game().hud->Tutorial_Click("yes");
  Pass(1);
  game().hud->Tutorial_Click("yes");
  Pass(1);
  // With hints off, tutorial_hint is marked done without being shown. The bubble of tutorial_map1
  // stays open meanwhile and is done only after its own click.
  game().save.gamemode_custom.hint = false;
  game().hud->TutorialFirst("tutorial_map1");
  Pass(1);
  game().hud->TutorialFirst("tutorial_hint");
  EXPECT_TRUE(Done("tutorial_hint"));
  EXPECT_FALSE(Done("tutorial_map1"));
  game().hud->Tutorial_Click("yes");
  EXPECT_TRUE(Done("tutorial_map1"));
  EXPECT_FALSE(Done("tutorial_ho"));
  game().hud->TutorialFirst("tutorial_ho");
  Pass(1);
  game().hud->Tutorial_Click("no");
  EXPECT_TRUE(Done("tutorial_card"));
}

void Describe(const Object& object, List& look) {
  std::string line = object.name() + (object.visible ? " seen" : "") +
                     (object.input ? " input " : " ") + object.animfunc + " " +
                     engine::ToText(std::round(object.alp * 100));
  // The frame of a running animation depends on the moment, so it counts only for one that stands
  // still.
  if (!object.playing()) line += " " + engine::ToText(object.ShownFrame());
  look.push_back(line);
  for (const Object* child : object.Children()) Describe(*child, look);
}

// Plays six close-ups side by side, one event each per round. Every round saves, starts again and
// compares the looks with those noted before the save. The last round finds nothing left to do and
// only compares.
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
  for (bool more = true; more;) {
    // The save must come before Begin, which starts the game anew and has just this save to go by.
    game().profiles->Save();
    Begin();
    for (const auto& [item, before] : left) EXPECT_EQ(look(item), before);
    // An item that is finished isn't noted again, so the old looks have to go.
    left.clear();
    more = false;
    for (const std::string item :
         {"zavezebag", "gretaclutch", "glassflask", "goldwatch", "magiccasket", "secretbox"}) {
      const std::string close_up = "inv_complex_" + item;
      const List& events = game().hints->In(close_up);
      // The events of a close-up are done in the order in which the hints list them.
      const auto next = std::find_if(events.begin(), events.end(),
                                     [this](const std::string& event) { return !Done(event); });
      if (next == events.end()) continue;
      more = true;
      game().iface->ComplexInvShow(close_up);
      Pass(1);
      game().places->ItemModule()->Do(*next, game().hints->Find(*next)->inv_obj);
      Pass(5);
      // The outer loop ends because each step marks its event; one left undone would be picked
      // again in the next round.
      EXPECT_TRUE(Done(*next)) << *next;
      game().iface->ComplexInvHide();
      Pass(1);
      // Noted after the close-up is closed, since it is closed after a load too.
      left[item] = look(item);
    }
  }
}

TEST_F(MainChapterTest, AFolderWithAllItsRunesFoundOpens) {
  Begin();
  game().flags->SetEventDone("opn_entrypoint");
  // All eight runes are found but the event isn't done, as in a game saved between the last find
  // and the opening. Showing the folder after the load must finish it.
  game().save.Event("std", "use_eyepiece")->state = {1, 1, 1, 1, 1, 1, 1, 1};
  game().profiles->Save();
  Begin();
  game().iface->ComplexInvShow("inv_complex_folder");
  Pass(6);
  EXPECT_TRUE(Done("use_eyepiece"));
}

}  // namespace
}  // namespace game
