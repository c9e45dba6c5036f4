/*
 * Records what the player finds in a searched scene and leads through its completion. Scene works
 * out where a find belongs; HoTaskFind and HoItemFind hand it to Keep, which stores it in the
 * progress of the scene's win event, and they go on just when it was new. An object dragged to its
 * target is the exception and isn't stored. Once the registered scene is complete, SetWon marks
 * the win in the save. DialogHo_Show remembers the scene in won_, and DialogHo_Hide takes it from
 * there to give the win and leave.
 */
#include "game/levels/common/search/finds.h"

#include <algorithm>
#include <tuple>

#include "game/levels/common/port/port.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/search/searched_scene.h"
#include "game/levels/common/story/places.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game {
namespace {

/// "aaa" from "spr_wardrobe_aaa".
std::string TaskOf(const std::string& object) {
  // A name of two parts, such as "spr_wardrobe", holds no task and gives an empty string.
  const auto parts = StringDivide(object);
  return parts.size() > 2 ? parts[2] : "";
}

}  // namespace

// The narrowest scene comes first: a small one in an open complex item, then a small one of the
// room, then the room itself. For the first two, inside is true and the module is never null; for
// the last the module may be null.
Finds::Played Finds::Scene() const {
  PlaceModule* items = game_.places->ItemModule();
  if (items && items->mini_ho && !game_.iface->GetCurrentComplexInv().empty()) {
    return {*items->mini_ho, items, true};
  }
  PlaceModule* room = game_.rooms->Current();
  if (room && room->mini_ho) return {*room->mini_ho, room, true};
  return {ShortName(game_.rooms->GetCurrent()), room, false};
}

SearchedScene* Finds::Searched(const Played& scene) const {
  const auto found = scenes.find(scene.name);
  return found == scenes.end() ? nullptr : found->second;
}

// A scene without an entry in scenes is never complete here; it can still be won through
// DialogHo_Show.
bool Finds::IsComplete(const Played& scene) const {
  const SearchedScene* searched = Searched(scene);
  return searched && searched->IsComplete();
}

/// From now on a load gives the reward and begins in the room that the scene leads back to, so what
/// it counts for the trophies is settled too.
void Finds::SetWon(const Played& scene) {
  // The record must exist: finds have passed Keep, and DialogHo_Show tests for it. Being called a
  // second time for the same win sets the same values again.
  game_.save.Event(game_.save.currentprogress, "win_" + scene.name)->done = true;
  if (scene.inside || game_.chapter.Replays()) return;
  game_.iface->StopHoAchievements();
  game_.save.Current().currentroom = game_.chapter.relations["ho_" + scene.name].exitroom;
}

// --- finds

/// False for what the scene doesn't ask for, or what was found before.
bool Finds::Keep(const std::string& scene, const Find& find) {
  Progress* progress = game_.save.Event(game_.save.currentprogress, "win_" + scene);
  if (!progress) return false;
  // A scene without an entry in scenes can't be asked, so its finds are tested for duplicates
  // alone.
  if (const auto row = scenes.find(scene); row != scenes.end() && !row->second->IsWanted(find)) {
    game_.LogTrace({"ERROR! The list of " + scene + " doesn't ask for " + find.object + find.item});
    return false;
  }
  // All three fields have to match, so two objects of one task are two finds.
  const auto all = [](const Find& f) { return std::tie(f.task, f.object, f.item); };
  const auto same = [&](const Find& other) { return all(other) == all(find); };
  auto& found = progress->found;
  if (std::any_of(found.begin(), found.end(), same)) return false;
  progress->start = true;
  found.push_back(find);
  return true;
}

void Finds::Count(const Played& scene) {
  if (!scene.inside && !game_.chapter.Replays()) game_.iface->CountTaskHoAchievement();
}

void Finds::HoTaskFind(const std::string& object, const std::string& task, bool no_animation,
                       double depth) {
  const Played scene = Scene();
  const std::string name = task.empty() ? TaskOf(object) : task;
  // Stops a second click on the same object before it is counted again or completes the scene
  // twice.
  if (!Keep(scene.name, {.task = name, .object = object})) return;
  game_.scene.Optional(object).pos_z = depth;
  Count(scene);
  if (IsComplete(scene)) {
    // Comes before HoComplete and the panel, so that both meet the scene as won.
    SetWon(scene);
    if (!scene.inside) scene.module->HoComplete();
  }
  game_.iface->TaskPanelTaskComplete(scene.name, name, object, no_animation);
  if (scene.module) scene.module->ItemFound(name, "");
  if (SearchedScene* searched = Searched(scene)) searched->Found();
}

void Finds::HoItemFind(const std::string& object, const std::string& panel_item) {
  const Played scene = Scene();
  if (panel_item.empty()) {  // dragged to where it belongs
    const std::string target = "obj_" + ShortName(object);
    Progress* progress = game_.save.Event(game_.save.currentprogress, "win_" + scene.name);
    // A drop beside the target changes nothing. A hit marks the start and is counted, but it isn't
    // put into found, so ProcessHoStart won't remove the object on a later visit.
    if (!progress || !game_.scene.DropTest(game_.scene[object], game_.scene[target])) return;
    progress->start = true;
    Count(scene);
    if (scene.module) scene.module->ItemFound(object, target);
    return;
  }
  if (!Keep(scene.name, {.item = object})) return;
  if (scene.module) scene.module->ItemFound(object, "");
  game_.iface->ItemPanelItemRemove(panel_item);
  game_.scene[object].input = false;
  game_.puzzles->FxAnmObj(object);
  Count(scene);
  if (SearchedScene* searched = Searched(scene)) searched->Found();
  if (!IsComplete(scene)) return;
  SetWon(scene);
  if (!scene.inside) scene.module->HoComplete();
  DialogHo_Show();  // a row of pictures tells nobody that it is empty
}

void Finds::ProcessHoStart(const std::string& scene) {
  const Progress* progress = game_.save.Event(game_.save.currentprogress, "win_" + scene);
  if (!progress) return;
  for (const Find& find : progress->found) {
    // HoTaskFind fills the task and the object, HoItemFind just the item, so an empty task tells
    // which field holds the name.
    game_.scene.Optional(find.task.empty() ? find.item : find.object).Delete();
  }
}

// --- completion

void Finds::DialogHo_Show() {
  // Taken out before the call: it serves once, and it may set the next one itself.
  if (const Callback custom = std::exchange(DialogHo_Show_Custom, {})) return custom();
  const bool secret = game_.chapter.Replays();
  const std::string& here = game_.rooms->GetCurrent();
  PlaceModule* room = game_.rooms->Current();
  if (!secret && game_.iface->GetCurrentComplexInv().empty() && room &&
      room->DialogHo_Show_Custom()) {
    return;
  }
  if (game_.port->inDevices()) game_.engine.services->Analytics(14, ShortName(here));
  const Played scene = Scene();
  Progress* progress = game_.save.Event(game_.save.currentprogress, "win_" + scene.name);
  if (!progress || (!scene.inside && !here.starts_with("ho_"))) return;
  // Kept for DialogHo_Hide, since Scene may answer differently by the time the dialog closes.
  won_ = scene;
  game_.iface->TaskPanelHide();
  game_.iface->ItemPanelHide();
  game_.iface->DialogHoShow(scene.name);
  SetWon(scene);
}

void Finds::DialogHo_Hide() {
  // Emptied at once, so that a second call, or one without a dialog before it, gives no win.
  const auto scene = std::exchange(won_, std::nullopt);
  if (!scene) return;
  const std::string win = "win_" + scene->name;
  for (const std::string& event : {win, win + "_end"}) {
    // Has to come before the win is given below, or its event would pass unheard. For the scene
    // "attic" the two are "win_attic" and "win_attic_end".
    game_.events->AddSubscriber(event, [this] { game_.iface->CheckInvPlus(); });
  }
  // The first case that fits ends the method: a scene inside a place gives its win through that
  // module and the player stays, then come the custom ways out, then the replay, which resets the
  // scene instead of giving a win.
  if (scene->inside) return scene->module->Do(win);
  if (const Callback custom = std::exchange(DialogHo_Hide_Custom, {})) return custom();
  if (scene->module && scene->module->DialogHo_Hide_Custom()) return;
  if (game_.chapter.Replays()) {
    if (PlaceModule* secret = game_.Place("rm_secretroomscr")) secret->Do("ResetHoGame");
    return;
  }
  game_.events->CallEventHandler(win);
  // The same room that SetWon has put into the save, so a load and the closed dialog lead to one
  // place.
  game_.navigation->GotoRoom(game_.chapter.relations["ho_" + scene->name].exitroom);
  game_.iface->ShowHoAchievements();
}

void Finds::HoHint_NoObjects() {
  // The room's own hint has its turn when the scene isn't registered or its HintPiece returns
  // false.
  if (const SearchedScene* searched = Searched(Scene()); searched && searched->HintPiece()) return;
  if (PlaceModule* room = game_.rooms->Current()) room->CustomHint();
}

}  // namespace game
