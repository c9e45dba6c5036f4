#include "game/shared/rooms.h"

#include "game/levels/common/transitions.h"
#include "game/shared/place.h"
#include "game/shared/profiles.h"
#include "game/shared/zones.h"

namespace game {

void StepHandlers::Add(When when, Step step, std::string_view place, Callback handler) {
  handlers_[{{when, step}, std::string(place)}].push_back(std::move(handler));
}

void StepHandlers::Run(When when, Step step, std::string_view place) const {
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
  timeline.Guard([&] { steps.Run(When::kBefore, step, place); });
  if (hook) timeline.Guard(hook);
  timeline.Guard([&] { steps.Run(When::kAfter, step, place); });
}

void Rooms::Execute(const std::string& room, Step step) {
  static constexpr void (PlaceModule::*kHooks[])() = {&PlaceModule::PreOpen, &PlaceModule::Open,
                                                      &PlaceModule::PreClose, &PlaceModule::Close};
  const auto hook = kHooks[static_cast<int>(step)];
  RunStep(step, room, [&] {
    if (PlaceModule* module = game_.Place(room)) (module->*hook)();
  });
}

void Rooms::Switch(const std::string& room) {
  target_ = room;
  if (switching_) return;  // the fade to black leads there now; after it, the room waits for Open
  switching_ = true;
  if (current_.empty()) return UnderBlack();
  Execute(current_, Step::kPreClose);
  SetCurrentRoomInput(false);
  SetCurrentRoomActive(false);
  game_.room_transitions->ShowBlack([this] { UnderBlack(); });
}

void Rooms::UnderBlack() {
  if (!current_.empty()) {
    Execute(current_, Step::kClose);
    game_.scene[current_].AttachTo(kHub);
    SetCurrentRoomActive(true);
  }
  if (is_autosave_) game_.profiles->Save();

  current_ = std::exchange(target_, "");
  game_.scene[current_].AttachTo(game_.scene.level());
  Execute(current_, Step::kPreOpen);
  Object& room = game_.scene[current_];
  room.input = room.active = false;
  room.visible = true;
  room.alp = 1;
  game_.room_transitions->HideBlack([this] { Shown(); });
}

void Rooms::Shown() {
  Execute(current_, Step::kOpen);
  const bool in_zone = game_.zones->GetSubRoomOpened().has_value();  // opened by the room itself
  SetCurrentRoomInput(!in_zone);
  SetCurrentRoomActive(!in_zone);
  switching_ = false;
  if (!target_.empty()) Switch(std::exchange(target_, ""));
}

}  // namespace game
