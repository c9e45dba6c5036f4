// Achievements: watches how hidden-object scenes and minigames are played, keeps the counts in the
// save table and announces what was earned. Scenes and minigames are named without their prefix.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

struct Achievements;

/// So many hidden-object scenes are in both stories, and as many minigames.
inline constexpr int kAllOfAKind = 13;

/// Gives counts and times that make no sense their start value, and tells which they were.
std::vector<std::string> MendAchievements(Achievements& saved);

class Awards {
 public:
  explicit Awards(Game& game);
  ~Awards();

  Achievements& Saved() const;

  /// A toast. The count is a level or how many are collected; `num` tells which one was.
  void AchShow(const std::string& name, std::optional<int> count = {}, std::optional<int> num = {});
  void GetAchievement(const std::string& name);  // sets the flag and says so, once

  void StartHoAchievements(const std::string& scene);
  void CountTaskHoAchievement();
  void CountHintHoAchievement();
  void TaskHoWithoutHintFailed();
  void StopHoAchievements();             // the scene is complete: what does that earn?
  void ShowHoAchievements() { Tell(); }  // it is left

  void StartMgAchievements(const std::string& minigame);
  void CountSkipMgAchievement();
  void ShowMgAchievements();  // it is won

  void SaveAchievementsTimers(const std::string& room) { SaveAchievementsTimers(room, Saved()); }
  /// Into a copy while play goes on, since who comes back to a place begins with its saved times.
  void SaveAchievementsTimers(const std::string& room, Achievements& to);

  void LastHoCheckAchievement() { AwardUnlessFailed("ho_without_hint_all"); }
  void LastMgCheckAchievement() { AwardUnlessFailed("mg_without_skip_all"); }

 private:
  struct Trackers;

  bool Has(const std::string& flag) const;
  /// What is earned counts at once, but may have to wait until it can be told.
  void Earn(const std::string& name, std::optional<int> level = {});
  void Tell();
  void CountUnaided(const std::string& streak);
  void AwardUnlessFailed(const std::string& flag);

  Game& game_;
  std::unique_ptr<Trackers> trackers_;
};

}  // namespace game
