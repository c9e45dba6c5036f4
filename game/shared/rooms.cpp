#include "game/shared/rooms.h"

#include "game/levels/common/motion/transitions.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/profiles.h"
#include "game/shared/zones.h"

namespace game {

void StepHandlers::ZRMeventAdd(When when, Step step, std::string_view place, Callback handler) {
  handlers_[{{when, step}, std::string(place)}].push_back(std::move(handler));
}

void StepHandlers::ZRMeventRun(When when, Step step, std::string_view place) const {
  const auto found = handlers_.find({{when, step}, std::string(place)});
  if (found == handlers_.end()) return;
  const auto handlers = found->second;  // one of them may add another
  for (const Callback& handler : handlers) handler();
}

Rooms::Rooms(Game& game) : game_(game) {}

PlaceModule* Rooms::Current() const { return game_.Place(current_); }

void Rooms::SetCurrentRoomActive(bool active) { game_.scene[current_].active = active; }

void Rooms::SetCurrentRoomInput(bool input) { game_.scene[current_].input = input; }

void Rooms::RunStep(Step step, const std::string& place, const Callback& hook) {
  // Guarded, since what follows a step gives the input back.
  engine::Timeline& timeline = game_.engine.timeline;
  timeline.Guard([&] { steps.ZRMeventRun(When::kBefore, step, place); });
  if (hook) timeline.Guard(hook);
  timeline.Guard([&] { steps.ZRMeventRun(When::kAfter, step, place); });
  if (step == Step::kClose && is_autosave_) game_.profiles->Save();
}

void Rooms::Execute(const std::string& room, Step step) {
  RunStep(step, room, [&] {
    if (PlaceModule* module = game_.Place(room)) module->TakeStep(step);
  });
}

bool Rooms::IsZoomable(const std::string& room) const {
  const PlaceModule* module = game_.Place(room);
  return module && module->IsZoomable();
}

/// It would come along: behind a zone the next room stands still, and a close-up hides it. Who asks
/// for another room needn't think of them.
void Rooms::CloseAllThatIsOpen() {
  game_.zones->CloseAll();
  game_.iface->LeavePlace();
}

void Rooms::Switch(const std::string& room) {
  target_ = room;
  game_.engine.Tell("Command_Place_Prepare", {{"object", room}});
  CloseAllThatIsOpen();
  RoomTransitions& transitions = *game_.room_transitions;
  // The fade to black leads there now; after it, the room waits for Open.
  if (std::exchange(switching_, true)) return transitions.ReturnInventory();
  if (!current_.empty()) Execute(current_, Step::kPreClose);
  SetCurrentRoomInput(false);

  const bool zoom = !transitions.VIA_BLACK_SCREEN || IsZoomable(current_) || IsZoomable(target_);
  if (zoom && target_ != current_) return ZoomOver();  // no room can fade into itself
  if (current_.empty()) return UnderBlack();
  SetCurrentRoomActive(false);
  transitions.ShowBlack([this] { UnderBlack(); });
}

void Rooms::UnderBlack() {
  Leave(current_);
  Enter();
  game_.room_transitions->HideBlack([this] { Shown(); });
}

/// Both rooms are on screen for a while, so the new one prepares before the old one closes.
void Rooms::ZoomOver() {
  const std::string left = current_;
  if (left.empty()) Leave(left);
  Enter();
  game_.room_transitions->ZoomSwitch(left, current_, IsZoomable(current_), [this, left] {
    if (!left.empty()) Leave(left);
    Shown();
  });
}

/// The first switch leaves no room, and saves all the same.
void Rooms::Leave(const std::string& room) {
  if (!room.empty()) Execute(room, Step::kClose);
  Object& object = game_.scene[room];
  object.AttachTo(kHub);
  object.active = true;
  if (room.empty() && is_autosave_) game_.profiles->Save();
}

void Rooms::Enter() {
  previous_ = std::exchange(current_, std::exchange(target_, ""));
  game_.scene[current_].AttachTo(game_.scene.level());
  Execute(current_, Step::kPreOpen);
  Object& room = game_.scene[current_];
  room.input = room.active = false;
  room.visible = true;
  room.alp = 1;
}

void Rooms::Shown() {
  // A puzzle that can still be played takes it again. An album that was opened in its middle has
  // put it away for itself.
  if (current_ == game_.navigation->GetCurrentRoom()) game_.room_transitions->ReturnInventory();
  Execute(current_, Step::kOpen);
  const bool in_zone = game_.zones->GetSubRoomOpened().has_value();  // opened by the room itself
  SetCurrentRoomInput(!in_zone);
  SetCurrentRoomActive(!in_zone);
  switching_ = false;
  if (!target_.empty()) return Switch(std::exchange(target_, ""));
  game_.iface->turns.Look();
}

}  // namespace game
