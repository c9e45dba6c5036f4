// What an achievement measures in the place that is being played. Each place has timers of its own
// below its room object, so they stand still while the player is elsewhere.
#pragma once

#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game {

struct Achievements;

/// A time limit. What is saved of it goes on only in the place that it was saved in.
class Countdown {
 public:
  Countdown(Game& game, std::string achievement, double seconds)
      : game_(game), achievement_(std::move(achievement)), seconds_(seconds) {}

  const std::string& achievement() const { return achievement_; }
  double seconds() const { return seconds_; }

  /// The place, such as "ho_wardrobe", has opened. Nothing runs there yet.
  void Enter(const std::string& room);
  /// From the saved time, else from the full one. Not where the time has run out before.
  void Start(Callback end = {});
  void Restart(double seconds);
  bool IsRunning() const;
  bool Stop();     // for good; true: in time
  void Forfeit();  // as if it had run out

  std::optional<double> SavedTime() const;
  void Save(Achievements& to);

 private:
  void DropSaved(Achievements& from) const;
  std::string TimerName() const;
  Object& Timer();

  Game& game_;
  const std::string achievement_;
  const double seconds_;
  std::string room_;
  bool started_ = false;
};

/// So many finds within as many seconds from the first of them.
class FindWindow {
 public:
  FindWindow(Game& game, int finds);

  const std::string& achievement() const { return time_.achievement(); }
  int finds() const { return static_cast<int>(time_.seconds()); }

  void Start(const std::string& room);
  bool Count();  // true: that was the last one needed
  void Stop();
  void Save(Achievements& to);

 private:
  Value& Record() const;

  Game& game_;
  Countdown time_;
  int found_ = 0;
};

}  // namespace game
