/*
 * Answers where a place lies, what leads into it and whether its events are done, and on that
 * basis shuts gates and leaves finished places. Prefixes such as "zz_" and "mg_" in the names
 * choose the branch. Once an event is over, CloseIfComplete first has the gate shut, then compares
 * the event's zone with the current place and leaves it if they agree; both steps rest on
 * ZzCompleteCheck. The remaining methods test drops, open close-ups, show or hide the interface
 * and move objects between parents.
 */
#include "game/levels/common/story/places.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/zones.h"

namespace game {
namespace {

const std::vector<std::string> kHud{"int_inventory", "int_button_hint", "int_button_guide",
                                    "int_button_menu", "int_button_map"};

}  // namespace

// --- who leads where

std::string Places::GateName(std::string_view from, std::string_view to) {
  // Only the destination gives the prefix, so the kind of place one comes from cannot be read from
  // the name. A destination without a prefix gives a name that begins with "g_".
  return "g" + GetObjectPrefix(to).value_or("") + "_" + ShortName(from) + "_" + ShortName(to);
}

PlaceModule* Places::ItemModule() const { return game_.Place(game_.chapter.name + "_inv"); }

// A minigame has a module of its own, while a zone is served by its room: a record with room
// "rm_yard" and zz "zz_shed" leads to the module of "rm_yard". Close-ups are sorted out first,
// since their room is only a marker.
PlaceModule* Places::ModuleOf(const HintRecord& record) const {
  if (record.room == kCloseUpRoom) return ItemModule();
  return game_.Place(record.zz.starts_with("mg_") ? record.zz : record.room);
}

std::optional<std::string> Places::Parent(std::string_view room) const {
  return game_.smart_hint->GetRoomParent(room);
}

std::optional<std::string> Places::ParentGate(std::string_view room) const {
  const auto parent = Parent(room);
  if (!parent) return std::nullopt;
  return GateName(*parent, room);
}

// Three answers: nothing if the room has no parent or the gate is not in the scene, otherwise
// whether the gate takes input. A bare test of the result tells only that a gate exists.
std::optional<bool> Places::GateAwailable(std::string_view room) const {
  const auto gate = ParentGate(room);
  if (!gate || !game_.scene.Exists(*gate)) return std::nullopt;
  return game_.scene[*gate].input;
}

// The first source that knows the zone wins: its declared owner, then the links of the smart hint,
// then the place around it in the scene. The empty name that GetOwnerPlace gives for "none"
// becomes nullopt here, so that no gate name is built from it.
std::optional<std::string> Places::ZoneParent(std::string_view zone) const {
  if (auto owner = game_.zones->GetSubRoomOwner(zone)) return owner;
  const auto& links = game_.smart_hint->owner;
  if (const auto link = links.find(zone); link != links.end()) return link->second;
  std::string around = GetOwnerPlace(std::string(zone));
  if (around.empty()) return std::nullopt;
  return around;
}

std::optional<std::string> Places::ZoneGate(std::string_view zone) const {
  const auto parent = ZoneParent(zone);
  if (!parent) return std::nullopt;
  return GateName(*parent, zone);
}

// Goes up one step at most: for a zone that lies in "zz_shed" this is the gate of "zz_shed", and
// for a zone without an owner its own gate.
std::optional<std::string> Places::OwnerGate(std::string_view zone) const {
  return ZoneGate(game_.zones->GetSubRoomOwner(zone).value_or(std::string(zone)));
}

void Places::CloseSubRoom() {
  game_.navigation->CloseSubRoom();
  CheaterUpdateSubroom(game_, "");
}

std::string Places::GetCurrentPlace() const {
  const std::string close_up = game_.iface->GetCurrentComplexInv();
  if (!close_up.empty()) return close_up;
  // A close-up can lie over an open zone and a zone over its room, so the order runs from the
  // front to the back.
  if (const auto zone = game_.navigation->GetCurrentSubRoom()) return *zone;
  if (game_.chapter.Replays()) return game_.rooms->GetCurrent();  // no replay is recorded
  return game_.navigation->GetCurrentRoom().value_or("");
}

std::string Places::GetOwnerPlace(const std::string& object) const {
  constexpr std::array kPlaces{"zz_", "rm_", "mg_", "ho_", "inv_complex_"};
  // The search starts at the parent, so a place that is asked about itself gets the one around it.
  for (const Object* o = game_.scene[object].parent(); o; o = o->parent()) {
    if (std::any_of(kPlaces.begin(), kPlaces.end(),
                    [&](const char* prefix) { return o->name().starts_with(prefix); })) {
      return o->name();
    }
  }
  return "";
}

// --- is everything done?

bool Places::ZzCompleteCheck(const std::string& event) {
  const HintRecord* hint = game_.hints->Find(event);
  if (!hint || hint->zz.empty()) {
    game_.LogTrace({"Error: You try to check not zoomable progress " + event +
                    " (common_impl:public.ZzCompleteCheck)"});
    return false;
  }
  const std::string& zone = hint->zz;
  // Held notes are looked at before the list is made and on later calls too, so a note can keep
  // even a zone with all events done from counting as complete.
  if (const auto notes = notes_held.find(zone); notes != notes_held.end() && notes->second > 0) {
    return false;
  }
  const auto [entry, first] = pending_.try_emplace(zone);
  // The list is taken once, at the first question that gets this far. Events that the hints learn
  // of later are not waited for.
  if (first) entry->second = game_.hints->In(zone);
  if (!game_.flags->CheckRequirements(entry->second)) return false;
  // Later calls have nothing left to check but the notes.
  entry->second.clear();
  return true;
}

bool Places::ZzCompleteCheck(const std::string& place, HintType type, bool exclude) const {
  if (const auto notes = notes_held.find(place); notes != notes_held.end() && notes->second > 0) {
    return false;
  }
  std::vector<std::string> events;
  for (const std::string& event : game_.hints->In(place)) {
    // The two tests differ exactly when the event is wanted: with exclude false those of the type
    // pass, with exclude true the others. An event of another type gives false != true, so it is
    // kept.
    if ((game_.hints->Find(event)->type == type) != exclude) events.push_back(event);
  }
  return game_.flags->CheckRequirements(events);
}

bool Places::ZzIsStarted(std::string_view place) const {
  const auto events = game_.smart_hint->full.find(place);
  return events != game_.smart_hint->full.end() &&
         std::any_of(events->second.begin(), events->second.end(), [&](const std::string& event) {
           // One event that is done or merely begun is enough. A place that the smart hint does
           // not list counts as not started.
           return game_.flags->Done(event) || game_.flags->IsEventStart(event);
         });
}

void Places::ShutGateIfComplete(const std::string& event) {
  const HintRecord* hint = game_.hints->Find(event);
  if (!hint || !hint->zz.starts_with("zz_") || !ZzCompleteCheck(event)) return;
  Object& gate = game_.scene[hint->zz_gate];
  // Input goes at once, so that the gate cannot be clicked while it fades.
  gate.input = false;
  // A gate for which Lives is false is hidden without a fade. The next line then returns, as it
  // does for one that was hidden before.
  if (!gate.Lives()) gate.visible = false;
  if (!gate.visible) return;
  // The player looks at its gleam, and that of a way which it has opened only comes slowly.
  FadeTo(gate, 0, 0.75, 0, [&gate] {
    gate.visible = false;
    // Opacity is restored once the gate is hidden, or it would be transparent when something shows
    // it again.
    gate.alp = 1;
  });
}

void Places::CloseIfComplete(const std::string& event) {
  ShutGateIfComplete(event);
  const HintRecord* hint = game_.hints->Find(event);
  // If the player is somewhere else by now, the gate is shut but he is not moved.
  if (!hint || hint->zz != GetCurrentPlace() || !ZzCompleteCheck(event)) return;
  if (hint->room == kCloseUpRoom) {
    HideComplexItem();
  } else if (hint->zz.starts_with("zz_")) {
    CloseSubRoom();
  } else if (hint->zz.starts_with("mg_") && !game_.chapter.Replays()) {
    // A minigame may name its own exit; otherwise the player goes back to the room of the record.
    // In a replay he is not sent anywhere.
    const std::string& exit = game_.chapter.relations[hint->zz].exitroom;
    game_.navigation->GotoRoom(exit.empty() ? hint->room : exit);
  }
}

// --- what lies on what

bool Places::ApplyCheck(const std::string& object, const std::string& target, bool in_zone,
                        const std::string& parent, bool by_edge) const {
  return Enabled(game_.scene[target]) &&
         game_.navigation->ApplyObj(object, target, in_zone, parent, by_edge);
}

bool Places::IntersectCheck(const std::string& object, const std::string& target) const {
  // The second part of the target's name tells which close-up it belongs to. That close-up must
  // take input as well as the target, and a name with a single part never matches.
  const auto parts = StringDivide(target);
  return parts.size() > 1 && Enabled(game_.scene["inv_complex_" + parts[1]]) &&
         Enabled(game_.scene[target]) &&
         game_.scene.Overlap(game_.scene[object], game_.scene[target]);
}

// --- close-ups

void Places::ShowComplexItem(const std::string& item) {
  // Works as a switch: while any close-up is open, even that of another item, the call only closes
  // it.
  if (!game_.iface->GetCurrentComplexInv().empty()) return HideComplexItem();
  const std::string close_up = "inv_complex_" + item;
  game_.hud->SkipTutorialStep("tutorial_deploy");  // he has found out how
  // The handlers run before the close-up is shown, so what they change is in place when it
  // appears.
  game_.events->CallRoomEventHandlers(close_up);
  game_.iface->ComplexInvShow(close_up);
  game_.sparkle->DeleteHintFx();
  CheaterUpdateSubroom(game_, close_up);
}

void Places::HideComplexItem() { game_.iface->ComplexInvHide(); }

// --- the interface around story moments

void Places::InterfaceSetVisible(bool visible) {
  for (const char* widget : {"int_inventory", "int_button_hint", "int_button_map",
                             "int_button_menu", "int_button_guide", "int_button_diary"}) {
    Object& root = game_.scene.Optional(widget);
    root.input = visible;
    // Only showing touches this flag. Clearing it when hiding would cut off the fade at its start.
    if (visible) root.visible = true;
    FadeTo(root, visible, 0.3);
  }
}

void Places::SetWidgetsVisible(const std::string& widgets, bool visible, bool fast) {
  static const std::map<std::string, std::vector<std::string>> kPresets{
      {"DialogVideoShow", kHud},
      {"DialogVideoHide", kHud},
      {"DialogStoryMG",
       {"int_button_skip", "int_button_reset", "int_button_info", "int_button_guide",
        "int_button_menu", "int_button_map"}}};
  const auto found = kPresets.find(widgets);
  // A name that is not a preset is read as a list of widgets, so a misspelt preset ends up as the
  // name of a widget.
  for (const std::string& widget :
       found == kPresets.end() ? StringDivide(widgets, " ") : found->second) {
    game_.iface->WidgetSetVisible(widget, visible, !fast);
  }
}

void Places::ReattachInPlace(const std::string& object, const std::string& parent) {
  Object& moved = game_.scene[object];
  Object& frame = game_.scene[parent];
  engine::Transform inwards;
  // A frame squeezed to nothing has no inverse. Then, as when either object does not exist,
  // nothing is changed.
  if (!moved || !frame || !frame.World().Invert(inwards)) return;
  // Taken before any property changes, because World() depends on the angle, scale and position
  // that are set below.
  const engine::Transform there = inwards * moved.World();
  moved.ang = moved.AngleIn(frame);
  const double s = std::sin(moved.ang), k = std::cos(moved.ang);
  // Measured along the turned axes, which keeps the sign that a plain length would lose: at angle
  // 0 a mirrored thing with a = -1 keeps scale -1. At a quarter turn, a = 0 and b = -2 give 0 * 0
  // + 2 * 1 = 2.
  moved.scale_x = there.a * k - there.b * s;
  moved.scale_y = there.c * s + there.d * k;
  moved.pos_x = there.x;
  moved.pos_y = there.y;
  // Last, since the values above were worked out while the old parent still counted.
  moved.AttachTo(frame);
}

}  // namespace game
