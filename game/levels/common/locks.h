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

 private:
  Game& game_;
  bool locked_ = false;
};

/// One-shot timers under "cmn_timers". They stand still while the level is paused.
class Timers {
 public:
  explicit Timers(Game& game);

  static constexpr const char* kRoot = "cmn_timers";

  void StartTimer(double seconds, Callback callback);
  /// The object of that name exists exactly while the timer runs; deleting it cancels the timer.
  void StartTimer(const std::string& name, double seconds, Callback callback);

  /// A new object with the properties of another.
  void CopyObj(const std::string& source, const std::string& name, const std::string& type = "spr",
               const std::string& parent = "");

 private:
  Game& game_;
};

}  // namespace game
