#pragma once

#include <string>

#include "game/shared/game.h"

namespace game {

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
