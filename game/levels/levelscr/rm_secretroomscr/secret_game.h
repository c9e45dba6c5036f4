#pragma once

#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game::secretroom {

/// What the time panel shows, in seconds.
struct Times {
  std::optional<double> old_time, new_time, cur_time;
  bool first = false;  // there was no best time before
};

/// "02:05" for 125.7; an hour has no place of its own.
std::string MinutesAndSeconds(double seconds);

/// The secret room's side of the game against the clock, which is a chapter of its own: it begins
/// and resets runs, and takes their results.
class SecretGame {
 public:
  explicit SecretGame(Game& game);

  void PlaySg();
  void AskToReset();

  /// Keeps the time of a run that was won, if it is the best. Gives it while it waits to be shown.
  std::optional<Times> TakeResult();
  std::optional<double> BestTime() const;

  // --- for a secret room that is timed itself; the panel "int_panelscr" would show these
  void FailedWithoutHint() { Fail("without_hint"); }
  void FailedLess6min() { Fail("less_6min"); }
  void FailedLess12min() { Fail("less_12min"); }
  void GrantResults();

 private:
  void BeginRun();
  void ResetRun();
  void Fail(const std::string& result);

  Game& game_;
};

}  // namespace game::secretroom
