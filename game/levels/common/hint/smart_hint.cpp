/*
 * Finds the pending action nearest to the player by searching outwards: the open close-up or zone
 * first, then the current room or scene, then the places linked to that room. Init walks the
 * chapter's progress list once to build the event lists and the links between places.
 * GetNearestPrg trims finished events with Refresh before it searches; the narrower GetNearestPrg_
 * methods work on the lists as they stand. An answer is an event name, or nullopt when nothing can
 * be done there.
 */
#include "game/levels/common/hint/smart_hint.h"

#include <algorithm>

#include "game/levels/common/motion/static_videos.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/zones.h"

namespace game {

// --- the index

void SmartHint::Init() {
  full.clear();
  owner.clear();
  linked.clear();
  smart_hint.clear();
  gates_.clear();
  position_.clear();
  head_ = 0;
  for (const std::string& event : game_.chapter.progress_names) {
    // Positions follow the progress list and later decide which of two answers comes earlier in
    // the story.
    position_.emplace(event, position_.size());
    const HintRecord* hint = game_.hints->Find(event);
    if (hint) {
      const std::string& place = hint->place();
      full[place].push_back(event);
      if (!game_.flags->Done(event)) smart_hint[place].push_back(event);
      // Link asks GetRoomParent, which sees just the gates gathered so far. A zoomable room
      // therefore finds its parent only if an earlier event has already linked the parent's gates.
      Link(event, *hint);
      LinkGates(hint->room);
    } else if (event.starts_with("opn_")) {
      const std::string room = "rm_" + ShortName(event);
      if (game_.scene.Exists(room)) LinkGates(room);
    }
  }
  game_.sounds->SoundEnvInitAll();
  game_.static_videos->VidStaticInitAll();
}

/// A zone, scene or minigame belongs to the room that opens it, a zone inside a zone to that one.
void SmartHint::Link(const std::string& event, const HintRecord& hint) {
  const auto& rooms = game_.chapter.room_names;
  if (hint.zz.empty()) {
    const PlaceModule* room = game_.Place(hint.room);
    const auto parent = room && room->IsZoomable() ? GetRoomParent(hint.room) : std::nullopt;
    if (!parent) return;
    // A zoomable room's events count for its parent as well, so `full` holds them under both
    // places.
    full[*parent].push_back(event);
    auto& places = linked[*parent];
    if (std::find(places.begin(), places.end(), hint.room) == places.end()) {
      places.push_back(hint.room);
    }
    return;
  }
  // The first record of a zone settles its owner; later ones stop here, which keeps `linked` free
  // of duplicates.
  if (owner.contains(hint.zz) || std::find(rooms.begin(), rooms.end(), hint.room) == rooms.end()) {
    return;
  }
  const auto around = game_.zones->GetSubRoomOwner(hint.zz);
  // An outer zone may have no record of its own yet, so it is linked here too. For zone A inside
  // zone B in room R, B's owner is R and A's owner is B, while linked[R] holds both B and A.
  if (around && owner.try_emplace(*around, hint.room).second) linked[hint.room].push_back(*around);
  owner[hint.zz] = around.value_or(hint.room);
  linked[hint.room].push_back(hint.zz);
}

/// Gates lead both ways; a place that was named earlier in the story isn't behind this one.
void SmartHint::LinkGates(const std::string& place) {
  const auto known = [this](const std::string& name) {
    return std::any_of(gates_.begin(), gates_.end(),
                       [&](const auto& entry) { return entry.first == name; });
  };
  if (known(place)) return;
  // The place is entered before its gates are read, so it counts as known and can't end up behind
  // itself.
  gates_.push_back({place, {}});
  for (const std::string& gate : GetObjGates(place)) {
    const auto parts = StringDivide(gate);
    if (parts.size() < 3) continue;
    // Drops the leading g of the first part and joins the third: the parts "grm", "hall", "attic"
    // give "rm_attic".
    const std::string behind = parts[0].substr(1) + "_" + parts[2];
    if (!known(behind)) gates_.back().second.insert(behind);
  }
}

// Only the finished head of each list is cut, so finished events may remain behind an unfinished
// one and readers must still check the flags. Lists that run empty are removed, which is why Open
// and GetNearestPrg_InMgHo may call front() without a test.
void SmartHint::Refresh() {
  for (auto& [place, events] : smart_hint) {
    const auto first = std::find_if(events.begin(), events.end(), [this](const std::string& event) {
      return !game_.flags->Done(event);
    });
    events.erase(events.begin(), first);
  }
  std::erase_if(smart_hint, [](const auto& entry) { return entry.second.empty(); });
}

// head_ only moves forward until the next Init, so repeated calls don't walk the finished part
// again. The span views the chapter's own list and is valid only while that list stays unchanged.
std::span<const std::string> SmartHint::FromFirstUndone() {
  const std::span<const std::string> story = game_.chapter.progress_names;
  while (head_ < story.size() && game_.flags->Done(story[head_])) ++head_;
  return story.subspan(head_);
}

// --- what can be done now

bool SmartHint::IsInvItemUsable(const std::string& item) const {
  // Companions are judged by being visible in the scene, without asking the inventory.
  if (game_.items->companions.contains(item)) return game_.scene[item].visible;
  return game_.iface->InventoryHas(item) && game_.scene[item].candrag;
}

bool SmartHint::IsActivePrg(const std::string& event) const {
  const HintRecord* hint = game_.hints->Find(event);
  if (!hint || game_.flags->Done(event)) return false;
  switch (hint->type) {
    case HintType::kGet:
      return Enabled(game_.scene[hint->get_obj]);
    case HintType::kUse:
      return Enabled(game_.scene[hint->use_place]) && IsInvItemUsable(hint->inv_obj);
    case HintType::kClick:
    case HintType::kWin:
      // An action that has already begun stays active even if its place is no longer enabled.
      return Enabled(game_.scene[hint->use_place]) || game_.flags->IsEventStart(event);
    case HintType::kNone:
      break;
  }
  return false;
}

SmartHint::Answer SmartHint::FirstActive(const std::vector<std::string>& events) const {
  const auto found = std::find_if(events.begin(), events.end(),
                                  [this](const std::string& event) { return IsActivePrg(event); });
  if (found == events.end()) return std::nullopt;
  return *found;
}

const std::vector<std::string>* SmartHint::Open(const std::string& place) const {
  const auto events = smart_hint.find(place);
  if (events == smart_hint.end()) return nullptr;
  // The gate is taken from the first event left at the place and decides for the whole list.
  const HintRecord& first = *game_.hints->Find(events->second.front());
  return Enabled(game_.scene[first.zz_gate]) ? &events->second : nullptr;
}

SmartHint::Answer SmartHint::GetNearestPrg() {
  Refresh();
  const std::string close_up = game_.iface->GetCurrentComplexInv();
  const auto zone = game_.navigation->GetCurrentSubRoom();
  Answer answer;
  // An open close-up hides the zone from this search: if it has no answer, the next place asked is
  // the current room, not the zone.
  if (!close_up.empty()) {
    answer = GetNearestPrg_InComplexInv(close_up);
  } else if (zone) {
    answer = GetNearestPrg_InSubRoom(*zone);
  }
  return answer ? answer : GetNearestPrg_InRmMgHo(game_.rooms->GetCurrent());
}

SmartHint::Answer SmartHint::GetNearestPrg_InRmMgHo(const std::string& place) {
  return place.starts_with("rm") ? GetNearestPrg_InRoom(place) : GetNearestPrg_InMgHo(place);
}

SmartHint::Answer SmartHint::GetNearestPrg_InComplexInv(const std::string& close_up) {
  const auto events = smart_hint.find(close_up);
  return events == smart_hint.end() ? std::nullopt : FirstActive(events->second);
}

SmartHint::Answer SmartHint::GetNearestPrg_InSubRoom(const std::string& zone) {
  const auto* events = Open(zone);
  return events ? FirstActive(*events) : std::nullopt;
}

/// The win comes last, unless it has begun or nothing stands before it.
SmartHint::Answer SmartHint::GetNearestPrg_InMgHo(const std::string& place) {
  // With [get_a, win_x], get_a is the answer while it is active. If it is blocked, win_x is given
  // only once it has begun. When get_a is done and trimmed, win_x stands alone and is the answer
  // even if its use place is disabled.
  const auto* events = Open(place);
  if (!events) return std::nullopt;
  for (const std::string& event : *events) {
    const HintRecord& hint = *game_.hints->Find(event);
    if (hint.type != HintType::kWin) {
      if (IsActivePrg(event)) return event;
    } else if (!game_.flags->Done(event)) {
      const bool first = event == events->front() && Enabled(game_.scene[hint.use_place]);
      if (first || game_.flags->IsEventStart(event)) return event;
    }
  }
  const std::string win = "win_" + ShortName(place);
  if (events->size() > 1 || events->front() != win) return std::nullopt;
  return win;
}

/// What can be done in the room itself, else the earliest thing in the story that it leads to.
SmartHint::Answer SmartHint::GetNearestPrg_InRoom(const std::string& room) {
  // An active event of the room itself wins even over an earlier one in a linked place.
  if (const auto own = smart_hint.find(room); own != smart_hint.end()) {
    if (auto answer = FirstActive(own->second)) return answer;
  }
  const auto places = linked.find(room);
  if (places == linked.end()) return std::nullopt;
  Answer best;
  for (const std::string& place : places->second) {
    const Answer answer =
        place.starts_with("zz_") ? GetNearestPrg_InSubRoom(place) : GetNearestPrg_InRmMgHo(place);
    // Between linked places the story decides: an answer at position 7 beats one at position 12.
    if (answer && (!best || position_[*answer] < position_[*best])) best = answer;
  }
  return best;
}

// --- links

std::vector<std::string> SmartHint::GetObjGates(const std::string& object) const {
  std::vector<std::string> gates;
  for (const Object* child : game_.scene.Optional(object).Children()) {
    // A child without a prefix gets an empty kind, which matches no gate.
    const std::string kind = GetObjectPrefix(child->name()).value_or("");
    if (kind == "grm" || kind == "gho" || kind == "gmg" || kind == "gzz") {
      gates.push_back(child->name());
    }
  }
  return gates;
}

std::optional<std::string> SmartHint::GetRoomParent(std::string_view room) const {
  // gates_ is kept in the order of linking, so of several places that lead to the room the first
  // one linked is its parent.
  for (const auto& [place, behind] : gates_) {
    if (behind.contains(room)) return place;
  }
  return std::nullopt;
}

// Nested zones are included, because Link lists them under the room beside the zone around them.
std::vector<std::string> SmartHint::GetZzListInRoom(std::string_view room) const {
  std::vector<std::string> zones;
  if (const auto places = linked.find(room); places != linked.end()) {
    std::copy_if(places->second.begin(), places->second.end(), std::back_inserter(zones),
                 [](const std::string& place) { return place.starts_with("zz"); });
  }
  return zones;
}

}  // namespace game
