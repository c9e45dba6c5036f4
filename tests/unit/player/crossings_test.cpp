// Moments in which something moves, crossed with all that may come between. Whatever the player
// does, everything comes to rest: no lock stays, nothing of the place that he left lies over the
// next one, the widgets stand as they should, and the hint leads on.
#include <gtest/gtest.h>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/item_panel.h"
#include "game/shared/interface/task_panel.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/phone.h"
#include "tools/player/erratic_player.h"
#include "tools/player/hint_follower.h"

namespace crossings_test {

using game::Game;
using tools::HintFollower;
using tools::Session;

// Does nothing if the object is missing or no point of it can be hit. An interruption may come
// when its button is hidden or covered, and that is a valid case, not a failure.
void TryClick(Session& session, const std::string& object) {
  const engine::Object& found = session.engine().scene.Optional(object);
  if (!found) return;
  if (const auto at = session.hand().FindPointOn(found)) session.hand().Click(*at);
}

// --- what may come between

struct Interruption {
  // The test calls announce ahead of the moment and come in the middle of it.
  std::string name;
  std::function<void(Session&)> come;
  std::function<void(Session&)> announce = [](Session&) {};  // before the moment
};

// Built once and shared by the tests. The entries take the session as an argument and keep none of
// it, so they can be used with any session.
const std::vector<Interruption>& Interruptions() {
  static const std::vector<Interruption> all{
      {"journey on the map",
       [](Session& session) {
         TryClick(session, "obj_int_button_map");
         session.hand().Wait(0.4);
         // Travels to the first of these rooms that is not the current one and whose picture lives
         // on the map. If there is none, the map just stays open, and coming to rest has to deal
         // with that.
         for (const std::string room : {"entrypoint", "corridor", "laboratoryext"}) {
           const std::string picture = "spr_map_impl_" + room + "2";
           if (session.game().navigation->GetCurrentRoom() == "rm_" + room) continue;
           if (!session.engine().scene.Optional(picture).Lives()) continue;
           TryClick(session, picture);
           break;
         }
       }},
      {"options",
       [](Session& session) {
         TryClick(session, "obj_int_button_menu");
         session.hand().Wait(0.4);
         TryClick(session, "dialog_options_button_right");
       }},
      {"back key",
       [](Session& session) {
         // The second press, 0.4 s later, meets whatever the first one brought about.
         session.engine().phone->Back();
         session.hand().Wait(0.4);
         session.engine().phone->Back();
       }},
      {"close-up of an item",
       [](Session& session) {
         // Takes the first item that has a close-up in the scene; with none in the inventory
         // nothing happens.
         for (const std::string& item : session.game().iface->InventoryItems()) {
           if (session.engine().scene.Exists("inv_complex_" + game::ShortName(item))) {
             return TryClick(session, item);
           }
         }
       }},
      {"guide",
       [](Session& session) {
         TryClick(session, "obj_int_button_guide");
         session.hand().Wait(0.6);
         TryClick(session, "btn_int_strategy_guide_button_close");
       }},
      {"notice",
       [](Session& session) { TryClick(session, "btn_int_panel_notification_achievement_goto"); },
       [](Session& session) {
         // The notice is put up and given 1.7 s before the moment begins. Waiting for it in the
         // middle would let the moment pass, as some last only fractions of a second.
         session.game().iface->PanelNotificationShow(
             {.text = "str_achievement_puzzle", .count = 1, .num = 1, .type = "achievement"});
         session.hand().Wait(1.7);
       }},
      {"main menu",
       [](Session& session) {
         TryClick(session, "obj_int_button_menu");
         session.hand().Wait(0.4);
         TryClick(session, "dialog_options_button_left");
         session.hand().Wait(1);
       }},
      {"closing", [](Session& session) { session.StartAgain(true); }},
      {"kill", [](Session& session) { session.StartAgain(false); }}};
  return all;
}

// --- the moments

struct Moment {
  std::string name, event;              // the player stands where it can be done ...
  std::function<void(Session&)> begin;  // ... and this leads into the middle of the moment
  std::string place = {};               // "": that of the event
  std::string chapter = "level";
};

// Googletest finds this by the type of its argument and prints the name instead of the raw bytes
// of the struct.
void PrintTo(const Moment& moment, std::ostream* out) { *out << moment.name; }

std::string PlaceOf(const Game& game, const Moment& moment) {
  if (!moment.place.empty()) return moment.place;
  // The result of Find is used at once, so a moment without a place of its own needs an event that
  // the hints know.
  return game.hints->Find(moment.event)->place();
}

// Follows hints for the event until the player stands in the wanted place. It settles before each
// look, so that the place is not read halfway through a move. After eight rounds without success
// it throws, which the test turns into a failure of that one interruption.
void Approach(Session& session, const Moment& moment) {
  HintFollower follower(session);
  for (int hint = 0; hint < 8; ++hint) {
    follower.Settle();
    if (session.game().places->GetCurrentPlace() == PlaceOf(session.game(), moment)) return;
    follower.Step(moment.event);
  }
  throw std::runtime_error("there is no way to " + PlaceOf(session.game(), moment));
}

/// Follows hints for the event until this holds, and goes on for so long.
std::function<void(Session&)> Until(const std::string& event,
                                    std::function<bool(const Game&)> holds, double seconds) {
  // Captures by value, because the function is kept in kMoments long after the arguments are gone.
  return [=](Session& session) {
    HintFollower follower(session);
    for (int hint = 0; hint < 60 && !holds(session.game()); ++hint) {
      follower.Step(event);
      // After each hint up to 60 single frames run, with the condition tested before each. This
      // stops close to the frame in which it begins to hold, before a short state such as a flying
      // item is over.
      for (int frame = 0; frame < 60 && !holds(session.game()); ++frame) session.hand().Step();
    }
    // The loops also end when their limits run out, so the condition is asked once more; otherwise
    // the interruption would be tried at a wrong moment.
    if (!holds(session.game())) throw std::runtime_error("the moment never comes");
    session.hand().Wait(seconds);
  };
}

// Waits a fixed time instead of for a condition: the seconds choose how far into the movement the
// interruption comes.
std::function<void(Session&)> Click(const std::string& object, double seconds) {
  return [=](Session& session) {
    session.hand().Click(session.hand().PointOn(object));
    session.hand().Wait(seconds);
  };
}

std::function<bool(const Game&)> IsDone(const std::string& event) {
  return [=](const Game& game) { return game.flags->Done(event); };
}

bool AStepRuns(const Game& game) { return game.locks->locked(); }
bool AFilmPlays(const Game& game) { return game.iface->GetDialogVideoActive().has_value(); }
bool ATalkBegins(const Game& game) { return game.scene["int_dialog_character"].Lives(); }
bool ANoteIsOpen(const Game& game) { return !game.notes->NoteOpened.empty(); }
// Reads the saved state of the puzzle instead of its done flag, since this moment lies just before
// the win: the sheets are at level 4 while the event may still be open.
bool TheLastSheetIsTurned(const Game& game) {
  const game::Progress* desk = game.save.Event("std", "win_ravenplans");
  return engine::Field(desk->state, "level") == 4;
}

// The time picks the phase: the same door is clicked for the first two, with 0.25 s while the old
// room fades and 0.75 s when the new one appears. Moves that start in the room name rm_corridor as
// their place, as their event would lead elsewhere. The last two pass an empty place merely to
// reach the chapter behind it.
const Moment kMoments[] = {
    {"ARoomFades", "use_partcoatarms", Click("grm_corridor_entrypoint", 0.25), "rm_corridor"},
    {"ARoomAppears", "use_partcoatarms", Click("grm_corridor_entrypoint", 0.75), "rm_corridor"},
    {"AZoneGrows", "use_partcoatarms", Click("gzz_corridor_coatarms", 0.2), "rm_corridor"},
    {"AZoneShrinks", "use_partcoatarms", Click("obj_int_frame_subroom_button", 0.2)},
    {"AZoneLeadsIntoAPuzzle", "use_partcoatarms",
     Until("use_partcoatarms", IsDone("use_partcoatarms"), 0.1)},
    {"AZoneIsOpenInAnother", "clk_combination", [](Session&) {}},
    {"AStepRuns", "use_partcoatarms", Until("use_partcoatarms", AStepRuns, 0.2)},
    {"AnItemFlies", "get_zavezescarf", Until("get_zavezescarf", IsDone("get_zavezescarf"), 0.1)},
    {"AFilmPlays", "clk_anmscare1", Until("clk_anmscare1", AFilmPlays, 0.5)},
    {"ATalkBegins", "dlg_corridor_zaveze2", Until("dlg_corridor_zaveze2", ATalkBegins, 0.1)},
    {"ANoteIsOpen", "get_laurelwreath", Until("get_laurelwreath", ANoteIsOpen, 0.3)},
    {"ASceneIsWon", "win_understairs", Until("win_understairs", IsDone("win_understairs"), 0.3)},
    {"APuzzleIsWon", "win_lattice", Until("win_lattice", IsDone("win_lattice"), 0.1)},
    {"APuzzleIsAboutToBeWon", "win_ravenplans", Until("win_ravenplans", TheLastSheetIsTurned, 0.1)},
    {"AFilmFollowsAZone", "get_haroldnotesext",
     Until("get_haroldnotesext", IsDone("get_haroldnotesext"), 0.1), "", "levelext"},
    {"AFilmFollowsASearch", "win_mirrorext", Until("win_mirrorext", IsDone("win_mirrorext"), 0.05),
     "", "levelext"}};

// --- what must hold

void CheckWidgets(const Game& game) {
  // What should be seen follows from two facts, whether a puzzle is open and whether a search
  // panel is. The inventory gives way to both, the hint button only to a puzzle, where reset and
  // skip take its place; map, menu and guide stay throughout.
  const game::Iface& iface = *game.iface;
  const bool puzzle = game.navigation->current_mg.has_value();
  const bool search = iface.task_panel->IsOpen() || iface.item_panel->IsOpen();
  for (const auto& [widget, shown] : {std::pair{"int_inventory", !puzzle && !search},
                                      {"int_button_hint", !puzzle},
                                      {"int_button_reset", puzzle},
                                      {"int_button_skip", puzzle},
                                      {"int_button_map", true},
                                      {"int_button_menu", true},
                                      {"int_button_guide", true}}) {
    const engine::Object& root = game.scene[widget];
    // A widget may live and yet be faded out, so it counts as shown only with some opacity.
    EXPECT_EQ(root.Lives() && root.alp > 0, shown) << widget;
    // One that is seen must also take input; for a hidden one the input flag does not matter.
    EXPECT_TRUE(root.input || !shown) << widget;
  }
}

/// An open zone, or the one that it opened in, is one of the room that the player stands in.
void CheckPlace(const Game& game) {
  // Zones can open inside zones, so this climbs from one to its parent until the name no longer
  // starts with "zz_". A zone within a zone of rm_corridor thus ends at rm_corridor. With no zone
  // open, or no parent found, the current room stands in and the comparison holds.
  auto place = game.navigation->GetCurrentSubRoom();
  while (place && place->starts_with("zz_")) place = game.places->ZoneParent(*place);
  EXPECT_EQ(place.value_or(game.rooms->GetCurrent()), game.rooms->GetCurrent());
  // Over a minigame no close-up of an item may be left open.
  if (game.rooms->GetCurrent().starts_with("mg_")) {
    EXPECT_EQ(game.iface->GetCurrentComplexInv(), "");
  }
}

/// What the story does by itself waits until the player sees the room again.
void CheckMap(Session& session) {
  // The short wait gives the game time to start something by itself, which is what must not happen
  // while the map covers the room.
  session.hand().Wait(0.3);
  const Game& game = session.game();
  const game::Turns& turns = game.iface->turns;
  EXPECT_FALSE(turns.IsOpen("int_map") && (turns.IsStoryTold() || game.locks->locked()));
}

class CrossingsTest : public testing::TestWithParam<Moment> {};

TEST_P(CrossingsTest, EverythingComesToRest) {
  const Moment& moment = GetParam();
  ErraticPlayer player({.chapter = moment.chapter, .device = "android"});
  Session& session = player.session();
  session.StartAt(moment.chapter, moment.event);
  // A copy of the progress at the event, so that each interruption starts from the same state and
  // not from what the one before has won or used up.
  const game::SaveTable before = session.game().save;
  for (const Interruption& interruption : Interruptions()) {
    SCOPED_TRACE(interruption.name);
    // Caught inside the loop, so that a fault in one interruption does not keep the others from
    // being tried.
    try {
      // The order matters: the progress is put back, then stored in the profile, and only then
      // does the game start again, which also drops whatever the last round left on the screen.
      session.game().save = before;
      session.game().profiles->Save();
      session.StartAgain(false);
      Approach(session, moment);
      interruption.announce(session);
      moment.begin(session);
      interruption.come(session);
      // CheckMap has to look before things calm down, as it is about what happens while the map is
      // still open. The later checks describe the state at rest and would fail in the middle of a
      // move.
      CheckMap(session);
      player.CalmDown();
      player.CheckThatAllAnswers();
      CheckPlace(session.game());
      CheckWidgets(session.game());
      // Last of all a hint is asked for, to show that the game can still be continued from here.
      HintFollower(session).Next();
    } catch (const std::runtime_error& fault) {
      ADD_FAILURE() << fault.what();
    }
  }
}

// The names become part of the test names, where googletest takes only letters, digits and
// underscores and wants no duplicates. New rows of kMoments have to keep to that, as do those of
// kStarts.
INSTANTIATE_TEST_SUITE_P(When, CrossingsTest, testing::ValuesIn(kMoments),
                         [](const auto& info) { return info.param.name; });

// --- ways in and out

using Clicks = std::vector<std::string>;

struct Screen {
  std::string name;
  Clicks open, leave;  // also what else has to answer there
  double wait = 1;     // after either
};

const std::string kMap = "obj_int_button_map";
const Clicks kLeaveAlbum{"spr_cards_arrow_right", "spr_cards_button_main_menu"};

// These are tried from each start, after those that the start adds itself. A click is followed by
// 1 s and the whole list by its wait, so the credits get 5 s after the last click.
const std::vector<Screen> kScreens{
    {"options", {"obj_int_button_menu"}, {"dialog_options_button_right"}},
    {"guide", {"obj_int_button_guide"}, {"btn_int_strategy_guide_button_close"}},
    {"map", {kMap}, {"obj_map_btn_close"}},
    {"album", {kMap, "spr_map_btn_card", "spr_map_btn_card"}, kLeaveAlbum},
    {"album from a notice", {"btn_int_panel_notification_achievement_goto"}, kLeaveAlbum},
    {"jigsaws",
     {kMap, "spr_map_btn_puzzle", "spr_map_btn_puzzle"},
     {"spr_screensaver_button_screensaver_arrow_left",
      "spr_screensaver_button_screensaver_arrow_right", "spr_screensaver_button_main_menu"}},
    {"badges",
     {kMap, "spr_map_btn_achievement", "spr_map_btn_achievement"},
     {"spr_achievements_button_main_menu"}},
    {"credits",
     {"obj_int_button_menu", "dialog_options_button_credits"},
     {"obj_credits_btn_quit"},
     4}};
// Kept out of the common list because they depend on the start: the task button is tried from a
// room, a zone and a close-up, the skip button from puzzles, where CheckWidgets expects it.
const Screen kTask{"task", {"obj_int_button_task"}, {"obj_int_dialog_task"}},
    kSkipIsLoading{"skip", {"obj_int_button_skip_impl"}, {"obj_dialog_transpanent"}};

struct Start {
  std::string name, event;
  // Clicked in the room to get to where the screens are opened; empty if the event's own place
  // will do.
  Clicks enter;
  std::vector<Screen> more;  // than can be opened everywhere
};

void PrintTo(const Start& start, std::ostream* out) { *out << start.name; }

const Start kStarts[] = {
    {"ARoom", "use_partcoatarms", {}, {kTask}},
    {"AZone", "use_partcoatarms", {"gzz_corridor_coatarms"}, {kTask}},
    {"ACloseUp", "use_dagger_closedbag", {"inv_closedbag"}, {kTask}},
    {"AScene", "win_sketches", {}, {}},
    {"AMinigame", "win_mosaic", {}, {kSkipIsLoading}},
    {"APuzzleOverItsZone", "win_lattice", {"gzz_entrypoint_stairs"}, {kSkipIsLoading}}};

class WaysTest : public testing::TestWithParam<Start> {};

TEST_P(WaysTest, ClicksLeadIntoEachScreenAndBack) {
  ErraticPlayer player({.chapter = "level"});
  Session& session = player.session();
  session.StartAt("level", GetParam().event);
  HintFollower(session).Settle();
  // Remembered after settling, as the room to which each screen has to lead back.
  const std::string room = session.game().rooms->GetCurrent();
  const auto click = [&session](const Clicks& objects, double wait) {
    for (const std::string& object : objects) {
      session.hand().Click(session.hand().PointOn(object));
      session.hand().Wait(1);
    }
    session.hand().Wait(wait);
  };
  std::vector<Screen> screens = GetParam().more;
  // Works on a copy, since the parameter is shared and constant.
  screens.insert(screens.end(), kScreens.begin(), kScreens.end());
  for (const Screen& screen : screens) {
    SCOPED_TRACE(screen.name);
    try {
      // A zone or close-up may still be open after the last screen was left. The way in is
      // therefore clicked only when the player stands in the bare room again.
      if (session.game().places->GetCurrentPlace() == room) click(GetParam().enter, 1);
      if (screen.name == "album from a notice") {
        if (session.game().iface->turns.IsSearching()) continue;  // there it leads nowhere
        session.game().iface->PanelNotificationShow(
            {.text = "str_achievement_card", .count = 1, .num = 1, .type = "achievement"});
        // The same 1.7 s as for the notice in Interruptions, so that its button can be hit.
        session.hand().Wait(1.7);
      }
      click(screen.open, screen.wait);
      click(screen.leave, screen.wait);
      player.CheckThatAllAnswers();
      CheckWidgets(session.game());
      // Opening and leaving a screen must not move the player, not even by way of the map.
      EXPECT_EQ(session.game().rooms->GetCurrent(), room);
    } catch (const std::runtime_error& fault) {
      ADD_FAILURE() << fault.what();
    }
  }
}

INSTANTIATE_TEST_SUITE_P(From, WaysTest, testing::ValuesIn(kStarts),
                         [](const auto& info) { return info.param.name; });

}  // namespace crossings_test
