/*
 * Sets the pins of the rooms on one map page and moves the player's marker to the room the save
 * names. An update goes through the page's rooms for tasks and locks, then adds the pins for
 * things still to be found, and last traces the tasks it met. The pins are scene objects named
 * after their room, so nothing is kept here between updates.
 */
#include "game/interface/int_map/marks.h"

#include "game/levels/common/awards/awards.h"
#include "game/levels/common/awards/collectibles.h"
#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/story/places.h"
#include "game/shared/names.h"
#include "game/shared/place.h"
#include "game/shared/save.h"

namespace game::int_map {

bool IsEntered(Game& game, const std::string& key) {
  // A room without an event in this progress counts as not entered, just like one whose event
  // isn't done.
  const Progress* opened = game.save.Event(game.save.currentprogress, "opn_" + key);
  return opened && opened->done;
}

bool MarksAreOn(const Game& game) {
  const int mode = game.save.gamemode;
  // Modes below kHardcore have marks. From there on only kCustom can have them, by its own switch.
  return mode < kHardcore || (mode == kCustom && game.save.gamemode_custom.tasks);
}

bool KeepsakesAreMarked(const Game& game) {
  return MarksAreOn(game) && game.save.currentprogress == "std";
}

void Marks::Update(int page) {
  PlacePlayer();
  // The loop asks for the nearest task room by room, so the hints are brought up to date first.
  game_.smart_hint->Refresh();
  std::vector<std::string> tasks;
  for (const MapRoom& room : rooms_) {
    if (room.page != page) continue;
    const auto event = game_.smart_hint->GetNearestPrg_InRoom("rm_" + room.key);
    const bool action = event && MarksAreOn(game_);
    // Of these two pins exactly one shows; the bool becomes an alpha of 1 or 0.
    scene[room.Mark("action")].alp = action;
    scene[room.Mark("place")].alp = !action;
    scene[room.Mark("lock")].alp = room.lock;
    // Cleared here because MapPuzzleInit only ever switches this pin on, and so has to run after
    // the loop.
    scene[room.Mark("puzzle")].alp = 0;
    if (!event) continue;
    if (room.lock) game_.LogTrace({"map_error: locked room have tasks: " + room.key});
    // A room not yet entered keeps its action pin but is left out of the traced tasks.
    if (!IsEntered(game_, room.key)) continue;
    const HintRecord* hint = game_.hints->Find(*event);
    const std::string zone = hint && !hint->zz.empty() ? hint->zz + " | " : "";
    tasks.push_back(room.key + " | " + zone + *event);
  }
  MapPuzzleInit();
  Log(page, tasks);
}

/// What a save names may be anything.
void Marks::PlacePlayer() {
  std::string room = game_.save.Current().currentmaproom.value_or("");
  // A zoomable place is replaced by its parent, which can have a pin on the map; without a parent
  // its own name stays.
  if (const PlaceModule* place = game_.Place(room); place && place->IsZoomable()) {
    room = game_.places->Parent(room).value_or(room);
  }
  Object& marker = scene["spr_map_impl_pointer_screen_player"];
  // Detached before the search, so that a room that isn't on the map leaves the marker on none
  // rather than on the last one.
  marker.Detach();
  const auto here = std::ranges::find(rooms_, ShortName(room), &MapRoom::key);
  if (here != rooms_.end()) marker.AttachTo(here->Marks());
}

void Marks::MapPuzzleInit() {
  if (!KeepsakesAreMarked(game_)) return;
  const Achievements& saved = game_.awards->Saved();
  for (const Collectible& each : game_.collectibles->All()) {
    // Numbers count from 1 and the saved arrays from 0: number 1 is read at index 0. The kind is
    // tested first, so a number is only looked up in the array of its own kind.
    const bool piece = each.kind == Collectible::kPuzzle && !saved.puzzle[each.number - 1];
    const bool miniature = each.kind == Collectible::kMiniature &&
                           !saved.miniature[each.number - 1] && scene.Exists(each.object);
    const auto room = std::ranges::find(rooms_, ShortName(each.room), &MapRoom::key);
    if ((piece || miniature) && room != rooms_.end()) scene[room->Mark("puzzle")].alp = 1;
  }
}

void Marks::Log(int page, const std::vector<std::string>& tasks) {
  game_.LogTrace({"MapUpdate", page, game_.save.Current().currentmaproom.value_or("")});
  for (const std::string& task : tasks) game_.LogTrace({task});
  // What follows is for a page without tasks only: it lists all rooms of the map, sorted by
  // whether they have been entered.
  if (!tasks.empty()) return;
  game_.LogTrace({"ERROR: Map Not Have Tasks !"});
  std::string entered = "entered:", others = "not entered:";
  for (const MapRoom& room : rooms_) {
    (IsEntered(game_, room.key) ? entered : others) +=
        " " + std::to_string(room.page) + "." + room.key;
  }
  game_.LogTrace({others, entered});
}

}  // namespace game::int_map
