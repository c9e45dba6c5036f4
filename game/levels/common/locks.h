#pragma once

#include <functional>
#include <string>

#include "game/shared/game.h"

namespace game {

/// Input is blocked while a step runs. No layer counts: one release frees it.
class Locks {
 public:
  explicit Locks(Game& game) : game_(game) {}

  /// False when it was locked already, so that a second click can stop at once.
  bool Lock(bool on);
  void LockRm(bool on);
  void LockTask(bool on);
  void LockCustom(const std::string& layer, bool on);
  bool locked() const { return locked_; }
  /// Some layer is up, or a step runs. What a key closed or paused now might never free the input
  /// again.
  bool IsBlocked() const;

 private:
  Game& game_;
  bool locked_ = false;
};

}  // namespace game
