/*
 * Shows and hides named layers that block input, and remembers for the unnamed layer whether a
 * step holds it.
 */
#include "game/levels/common/locks.h"

#include <utility>

#include "game/shared/interface/iface.h"
#include "game/shared/interface/input_blocker.h"

namespace game {

bool Locks::Lock(bool on) {
  LockCustom("", on);
  Object& indicator = game_.scene.Optional("spr_cheater_current_lock");  // of the developer panel
  indicator.color_r = on;
  indicator.color_g = !on;
  // The old state is read as the new one is set. Only locking what was already locked gives false;
  // a release gives true.
  const bool was_locked = std::exchange(locked_, on);
  return !(on && was_locked);
}

bool Locks::IsBlocked() const {
  const InputBlocker* blocker = game_.iface->input_blocker;
  return locked_ || (blocker && blocker->IsAnyNow());
}

void Locks::LockRm(bool on) { LockCustom("room", on); }

void Locks::LockTask(bool on) { LockCustom("task", on); }

void Locks::LockCustom(const std::string& layer, bool on) {
  if (on) {
    game_.iface->LockShow(layer);
  } else {
    game_.iface->LockHide(layer);
  }
}

}  // namespace game
