/*
 * Starts unnamed timers as plain runs on the timeline and named ones as scene objects, both under
 * the root group that the constructor creates.
 */
#include "game/levels/common/timers.h"

#include <algorithm>

namespace game {

Timers::Timers(Game& game) : game_(game) {
  game_.scene.Create(kRoot, engine::Kind::kGroup).AttachTo(game_.scene.level());
}

void Timers::StartTimer(double seconds, Callback callback) {
  engine::Run run;
  run.owner = &game_.scene[kRoot];
  // A negative time counts as none: -1 becomes 0.
  run.length = std::max(seconds, 0.0);
  run.end = std::move(callback);
  game_.engine.timeline.Start(std::move(run));
}

void Timers::StartTimer(const std::string& name, double seconds, Callback callback) {
  if (!game_.scene.Exists(name)) CopyObj("tmr_common_timer", name, "timer", kRoot);
  game_.scene[name].StartTimer(seconds, [this, name, callback = std::move(callback)] {
    // Deleted before the callback is called, so that the callback can start a new timer of the
    // same name.
    game_.scene[name].Delete();
    if (callback) callback();
  });
}

void Timers::CopyObj(const std::string& source, const std::string& name, const std::string& type,
                     const std::string& parent) {
  Object& copy = game_.scene.Create(name, engine::KindNamed(type));
  copy.CopyFrom(game_.scene[source]);
  if (!parent.empty()) copy.AttachTo(parent);
}

}  // namespace game
