/*
 * Keeps the open zoom zones as a stack in `opened_`, while `opening_` and `closing_` name those
 * still on the move. Opening puts the room to sleep, hands the zone to the transition and ends in
 * OpenEnd. Closing takes the zone off the stack at once, lets the transition hide it and ends in
 * CloseEnd, which wakes the room after the last one. Guard derives the click locks from these
 * three containers, so it has to run after they change.
 */
#include "game/shared/zones.h"

#include <algorithm>

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/story/story.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "platform/phone.h"

namespace game {

Zones::Zones(Game& game) : game_(game) {
  view_ = game.engine.messages.Subscribe(engine::Phone::kViewMoved,
                                         [this](const Value&) { ClipToFrame(); });
}

// --- what is known about a zone

ZoneHooks& Zones::Define(const std::string& zone, const ZoneOptions& options) {
  if (!options.owner.empty()) {
    const Object& object = game_.scene[zone];
    // The position is taken at definition, so GetSubRoomOwnedInitPos still gives it after the
    // object has moved.
    owned_[zone] = {{object.pos_x, object.pos_y}, options.owner};
  }
  // The reference stays good while other zones are defined, as a map doesn't move its entries;
  // defining the same zone again empties the hooks behind it.
  return hooks_[zone] = {.isRound = options.round};
}

ZoneHooks* Zones::Hooks(std::string_view zone) {
  const auto found = hooks_.find(zone);
  return found == hooks_.end() ? nullptr : &found->second;
}

bool Zones::IsSubRoomOwned(std::string_view zone) const { return owned_.contains(zone); }

std::optional<Point> Zones::GetSubRoomOwnedInitPos(std::string_view zone) const {
  const auto found = owned_.find(zone);
  if (found == owned_.end()) return std::nullopt;
  return found->second.at;
}

std::optional<std::string> Zones::GetSubRoomOwner(std::string_view zone) const {
  const auto found = owned_.find(zone);
  if (found == owned_.end()) return std::nullopt;
  return found->second.owner;
}

std::string Zones::GetSubRoomExitButton() const {
  return GetSubRoomExitButton(GetSubRoomOpened().value_or(""));
}

std::string Zones::GetSubRoomExitButton(std::string_view zone) const {
  return IsSubRoomOwned(zone) ? "obj_" + ShortName(zone) + "_exit" : "obj_int_frame_subroom_button";
}

std::optional<std::string> Zones::GetSubRoomOpened() const {
  if (opened_.empty()) return std::nullopt;
  return opened_.back().name;
}

std::vector<Zones::Opened>::iterator Zones::Find(std::string_view zone) {
  return std::find_if(opened_.begin(), opened_.end(),
                      [zone](const Opened& opened) { return opened.name == zone; });
}

// --- steps

void Zones::Execute(const std::string& zone, Step step) {
  // Indexed by the number of the Step, so the order here has to be that of the enum. A zone
  // without hooks still goes through RunStep, with an empty callback.
  static constexpr Callback ZoneHooks::*kHooks[] = {&ZoneHooks::PreOpen, &ZoneHooks::Open,
                                                    &ZoneHooks::PreClose, &ZoneHooks::Close};
  const ZoneHooks* hooks = Hooks(zone);
  game_.rooms->RunStep(step, zone, hooks ? hooks->*kHooks[static_cast<int>(step)] : Callback());
}

/// What blocks clicks follows from what is open and what moves, so that no way out can forget it.
void Zones::Guard() {
  game_.locks->LockCustom("subroom_impl", open_anim());
  // A zone that closes while another is open keeps this lock on, as does one that closes during a
  // story. When the last zone closes and no story is going on, the lock stays off.
  const bool waits = !opened_.empty() || game_.story->IsGoingOn();
  game_.locks->LockCustom("subroom_deep", close_anim() && waits);
  Object& outside = game_.scene["obj_subroom_deep"];  // below the top zone, where a click closes it
  outside.pos_z = static_cast<double>(opened_.size());
  outside.input = !IsAnim();
}

void Zones::Open(const std::string& zone, Point begin, Point end) {
  if (Find(zone) != opened_.end()) return;
  opened_.push_back({zone, begin, end});
  // A zone may be opened again while it is still closing. Taking its name out here is what
  // CloseEntry looks for after the PreClose hook.
  closing_.erase(zone);
  opening_.insert(zone);

  game_.rooms->SetCurrentRoomActive(false);
  game_.rooms->SetCurrentRoomInput(false);
  Object& layer = game_.scene[kLayer];
  layer.AttachTo(game_.scene.level());
  layer.input = layer.visible = layer.active = true;
  game_.scene[ZoneTransitions::kBlack].AttachTo(kLayer);
  Object& object = game_.scene[zone];
  object.pos_z = static_cast<double>(opened_.size());
  object.input = false;
  object.AttachTo(kLayer);

  Guard();
  PlaceFrame(zone);
  game_.zone_transitions->Show(zone, begin, end, opened_.size() > 1,
                               [this, zone] { OpenEnd(zone); });
  game_.sparkle->DeleteZzHintFx(zone);
  Execute(zone, Step::kPreOpen);
}

/// The frame surrounds the first zone; while others are open above, it stays below them.
void Zones::PlaceFrame(const std::string& zone) {
  Object& object = game_.scene[zone];
  if (opened_.size() == 1) {
    const engine::Size size = object.DrawnSize();
    object.croprect_on = true;
    ClipToFrame();
    const ZoneHooks* hooks = Hooks(zone);
    game_.iface->ConstructFrameSubroom(size.w, size.h, hooks && hooks->isRound);
  }
  Object& frame = game_.scene["int_frame_subroom"];
  // For a second zone the frame's own depth is put aside and the frame goes into the layer at
  // depth 1, below the new zone's 2. It returns to the interface only when a zone is next opened
  // as the first.
  if (opened_.size() == 1 && frame_depth_) {
    frame.pos_z = *std::exchange(frame_depth_, std::nullopt);
    frame.AttachTo(game_.scene.interface_hub());
  } else if (opened_.size() > 1 && !frame_depth_) {
    frame_depth_ = std::exchange(frame.pos_z, 1);
    frame.AttachTo(kLayer);
  }
}

/// The frame stays where it is when two fingers zoom what it surrounds.
void Zones::ClipToFrame() {
  if (opened_.empty()) return;
  const auto& [name, begin, end] = opened_.front();
  const Object& level = game_.scene.level();
  Object& zone = game_.scene[name];
  const auto [w, h] = zone.DrawnSize();
  // The crop is relative to `end` and in the level's units. With w = 600 and end.x = 512, a level
  // at 0 with scale 1 gives 212 - 512 = -300; at -512 with scale 2 it gives 362 - 512 = -150 and a
  // width of 300, the same stretch of the screen.
  zone.croprect_x = (end.x - w / 2 - level.pos_x) / level.scale_x - end.x;
  zone.croprect_y = (end.y - h / 2 - level.pos_y) / level.scale_y - end.y;
  zone.croprect_w = w / level.scale_x;
  zone.croprect_h = h / level.scale_y;
}

void Zones::OpenEnd(const std::string& zone) {
  game_.scene[zone].input = true;
  // The hook runs before the name leaves `opening_`, so open_anim() is still true inside it.
  Execute(zone, Step::kOpen);
  opening_.erase(zone);
  Guard();
}

void Zones::Close() {
  if (!opened_.empty() && !close_anim()) CloseEntry(opened_.end() - 1);
}

void Zones::Close(const std::string& zone) {
  const auto entry = Find(zone);
  if (entry != opened_.end() && !close_anim()) CloseEntry(entry);
}

// Goes straight to CloseEntry: Close does nothing while a zone is closing, so a loop over it could
// hang after the first.
void Zones::CloseAll() {
  while (!opened_.empty()) CloseEntry(opened_.end() - 1);
}

void Zones::CloseEntry(std::vector<Opened>::iterator entry) {
  // The entry is moved out first, because erasing it destroys the name and points needed below.
  const auto [zone, begin, end] = std::move(*entry);
  opened_.erase(entry);
  opening_.erase(zone);
  closing_.insert(zone);
  game_.scene[zone].input = false;
  Guard();
  Execute(zone, Step::kPreClose);
  if (!closing_.contains(zone)) return;  // opened again by its own hook
  game_.zone_transitions->Hide(zone, begin, !opened_.empty(),
                               [this, zone = zone] { CloseEnd(zone); });
}

void Zones::CloseEnd(const std::string& zone) {
  Execute(zone, Step::kClose);
  closing_.erase(zone);
  Guard();
  if (!opened_.empty() || close_anim()) return;
  game_.scene[zone].Detach();
  game_.scene[ZoneTransitions::kBlack].Detach();
  Object& layer = game_.scene[kLayer];
  layer.input = layer.visible = layer.active = false;
  if (game_.rooms->switching()) return;  // the room is on its way out; the next one wakes by itself
  game_.rooms->SetCurrentRoomActive(true);
  game_.rooms->SetCurrentRoomInput(true);
  game_.iface->turns.Look();
}

}  // namespace game
