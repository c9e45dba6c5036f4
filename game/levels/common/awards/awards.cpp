/*
 * Gives trophies for quick scenes and minigames, for finds close together and for places done
 * without help. The Start methods set the trackers going, the Count methods feed or spoil them,
 * and StopHoAchievements and ShowMgAchievements settle them. Earn puts a trophy in a queue that
 * Tell shows later, while GetAchievement shows it at once. Flags and counts live in the save's
 * Achievements; the clocks are written there by SaveAchievementsTimers, and MendAchievements
 * resets values that can't be right.
 */
#include "game/levels/common/awards/awards.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "game/levels/common/awards/trackers.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/search/finds.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game {
namespace {

constexpr std::array kLevels{1, 3, 5, 10};

/// A running count of scenes or minigames, with levels.
struct Streak {
  // The key of its record in the saved data; the field below is the same streak in each Streaks.
  const char* name;
  double Streaks::*field;
  int first_level;

  bool IsLevel(double count) const {
    // With a first level of 3, a count of 1 is no level though it is in the list.
    return count >= first_level && std::ranges::count(kLevels, count) > 0;
  }
};
constexpr Streak kWithoutHint{"ho_without_hint", &Streaks::ho_without_hint, 1};
constexpr Streak kWithoutSkip{"mg_without_skip", &Streaks::mg_without_skip, 1};
constexpr Streak kThreeMinutes{"ho_less_3min", &Streaks::ho_less_3min, 3};

struct Limit {
  const char* achievement;
  double seconds;
};
// The three-minute limit shares its name with the streak, so its time and its counter lie in one
// saved record.
constexpr Limit kSceneMinute{"ho_less_1min", 60}, kSceneThree{kThreeMinutes.name, 180},
    kSceneTen{"ho_more_10min", 601}, kMinigameMinute{"mg_less_1min", 60};
constexpr std::array kWindows{3, 5, 10};

int CountOf(const Achievements& saved, const Streak& streak) {
  // A missing record or counter reads as 0.
  const Value& count = engine::Field(engine::Field(saved.data, streak.name), "counter");
  return static_cast<int>(engine::AsNumber(count).value_or(0));
}

void KeepCount(Achievements& saved, const Streak& streak, int count) {
  saved.data[streak.name]["counter"] = count;
}

/// One more for the story that is played. Gives the level that this reaches for the first time.
std::optional<int> Raise(SaveTable& save, const Streak& streak) {
  Achievements& saved = *save.achievements;
  // Stops at kAllOfAKind, so later wins leave the count there.
  const int count = std::min(CountOf(saved, streak) + 1, kAllOfAKind);
  KeepCount(saved, streak, count);
  // The record in data counts both stories together, while counter_std and counter_ext hold the
  // share of each.
  Streaks& story = save.currentprogress == "ext" ? saved.counter_ext : saved.counter_std;
  double& share = story.*streak.field;
  share = std::min<double>(share + 1, kAllOfAKind);
  double& highest = saved.counter.*streak.field;
  // The highest level told so far is kept, so none is told twice: 5 after 3 is new, 4 is no level,
  // and 5 again gives nothing.
  if (!streak.IsLevel(count) || count <= highest) return std::nullopt;
  highest = count;
  return count;
}

/// A place has one chance at its minute.
void StartMinute(Achievements& saved, Countdown& minute, const std::string& place) {
  const std::string missed = minute.achievement() + "_miss";
  // Does nothing if the list is already there, so earlier misses stay.
  saved.data.emplace(missed, Value::object());
  if (saved.flag[minute.achievement()] || saved.data[missed].contains(place)) return;
  // The place is copied, but the saved data is held by reference and has to outlive the countdown.
  minute.Start([&saved, missed, place] { saved.data[missed][place] = true; });
}

}  // namespace

// What runs while a place is open, and what has been won but not yet shown. Of this, only the
// clocks and windows are written to the save.
struct Awards::Trackers {
  explicit Trackers(Game& game)
      : minute(game, kSceneMinute.achievement, kSceneMinute.seconds),
        three(game, kSceneThree.achievement, kSceneThree.seconds),
        ten(game, kSceneTen.achievement, kSceneTen.seconds),
        mg_minute(game, kMinigameMinute.achievement, kMinigameMinute.seconds) {
    for (const int finds : kWindows) windows.emplace_back(game, finds);
  }

  Countdown minute, three, ten, mg_minute;
  std::vector<FindWindow> windows;
  std::optional<bool> without_hint, without_skip;  // nothing: no such place was opened yet

  /// A trophy, or a level of one.
  std::vector<std::pair<std::string, std::optional<int>>> to_tell;
};

Awards::Awards(Game& game) : game_(game), trackers_(std::make_unique<Trackers>(game)) {}
Awards::~Awards() = default;

Achievements& Awards::Saved() const {
  auto& saved = game_.save.achievements;
  // Makes the record on first use, so the other methods needn't ask whether the save has one.
  return saved ? *saved : saved.emplace();
}

bool Awards::Has(const std::string& flag) const {
  // Looks the flag up without adding it, as the index operator would.
  const auto found = Saved().flag.find(flag);
  return found != Saved().flag.end() && found->second;
}

void Awards::AchShow(const std::string& name, std::optional<int> count, std::optional<int> num) {
  game_.iface->PanelNotificationShow(
      {.text = "str_achievement_" + name, .count = count, .num = num});
}

void Awards::GetAchievement(const std::string& name) {
  // Sets and tests the flag in one step, so only the first call shows the trophy.
  if (!std::exchange(Saved().flag[name], true)) AchShow(name);
}

void Awards::Earn(const std::string& name, std::optional<int> level) {
  // A level has no flag, as Raise already sees to it that it comes once. A trophy is flagged now,
  // not when shown, so it can't enter the queue twice.
  if (!level && std::exchange(Saved().flag[name], true)) return;
  trackers_->to_tell.emplace_back(name, level);
}

void Awards::Tell() {
  // The queue is emptied before the first one is shown, so anything earned meanwhile waits for the
  // next call.
  for (const auto& [name, level] : std::exchange(trackers_->to_tell, {})) AchShow(name, level);
}

void Awards::CountUnaided(const std::string& name) {
  const Streak& streak = name == kWithoutHint.name ? kWithoutHint : kWithoutSkip;
  if (const auto level = Raise(game_.save, streak)) Earn(name, level);
  // The count stays at its cap, so this can be true again; the flag checked in Earn keeps the
  // trophy from coming twice.
  if (CountOf(Saved(), streak) == kAllOfAKind) Earn(name + "_all");
}

void Awards::AwardUnlessFailed(const std::string& flag) {
  const Value& record = engine::Field(Saved().data, flag);
  // Without a record there is no trophy: it must exist and not be marked as failed.
  if (record.is_object() && !engine::IsSet(engine::Field(record, "is_failed"))) {
    GetAchievement(flag);
  }
}

// --- hidden-object scenes

void Awards::StartHoAchievements(const std::string& scene) {
  Trackers& now = *trackers_;
  const std::string room = "ho_" + scene;
  // The clocks are told the room before any of them is started.
  for (Countdown* each : {&now.minute, &now.three, &now.ten}) each->Enter(room);
  StartMinute(Saved(), now.minute, scene);
  now.three.Start();
  // This one is won by running out, so its trophy comes from the callback and not from
  // StopHoAchievements.
  if (!Has(kSceneTen.achievement)) now.ten.Start([this] { GetAchievement(kSceneTen.achievement); });
  for (FindWindow& window : now.windows) window.Start(room);
  now.without_hint = true;
}

void Awards::CountTaskHoAchievement() {
  for (FindWindow& window : trackers_->windows) {
    // A window already won is passed over before it counts anything.
    if (Has(window.achievement()) || !window.Count()) continue;
    window.Stop();
    Earn(window.achievement());
  }
  if (!game_.finds->IsComplete()) Tell();  // else "Found!" comes first
}

void Awards::CountHintHoAchievement() { trackers_->without_hint = false; }

void Awards::TaskHoWithoutHintFailed() {
  Saved().data["ho_without_hint_all"] = {{"is_failed", true}};
}

void Awards::StopHoAchievements() {
  Trackers& now = *trackers_;
  // Not opened and spoiled both fail this test. Setting it to false keeps a second stop from
  // counting the same scene again.
  if (std::exchange(now.without_hint, false) == true) CountUnaided(kWithoutHint.name);
  if (now.minute.Stop()) Earn(kSceneMinute.achievement);
  if (now.three.Stop()) {
    if (const auto level = Raise(game_.save, kThreeMinutes)) Earn(kThreeMinutes.name, level);
  }
  now.ten.Stop();
  for (FindWindow& window : now.windows) window.Stop();
}

// --- minigames

void Awards::StartMgAchievements(const std::string& minigame) {
  trackers_->without_skip = true;
  trackers_->mg_minute.Enter("mg_" + minigame);
  StartMinute(Saved(), trackers_->mg_minute, minigame);
}

void Awards::CountSkipMgAchievement() {
  trackers_->without_skip = false;
  // A skip also costs the minute, whereas a hint in a scene leaves the clocks alone.
  trackers_->mg_minute.Forfeit();
  Saved().data["mg_without_skip_all"] = {{"is_failed", true}};
}

void Awards::ShowMgAchievements() {
  if (game_.port->inDevices()) {
    // The exchange clears skip_mg, so a skip is reported for one minigame only.
    game_.engine.services->Analytics(15, ShortName(game_.rooms->GetCurrent()),
                                     std::exchange(game_.port->skip_mg, false) ? "yes" : "no");
  }
  if (std::exchange(trackers_->without_skip, false) == true) CountUnaided(kWithoutSkip.name);
  if (trackers_->mg_minute.Stop()) Earn(kMinigameMinute.achievement);
  Tell();
}

// --- the save

void Awards::SaveAchievementsTimers(const std::string& room, Achievements& to) {
  if (game_.chapter.Replays()) return;  // none runs there, and the stories keep theirs
  Trackers& now = *trackers_;
  // Writes a counter back as it is, which puts a 0 where there was none.
  const auto keep = [&to](const Streak& streak) { KeepCount(to, streak, CountOf(to, streak)); };
  if (room.starts_with("ho_")) {
    now.minute.Save(to);
    now.ten.Save(to);
    for (FindWindow& window : now.windows) {
      if (!Has(window.achievement())) window.Save(to);
    }
    // Before the first scene is opened, the three-minute clock and the two counts are left out.
    if (!now.without_hint.has_value()) return;
    now.three.Save(to);
    keep(kThreeMinutes);
    keep(kWithoutHint);
  } else if (room.starts_with("mg_")) {
    if (now.without_skip.has_value()) keep(kWithoutSkip);
    now.mg_minute.Save(to);
  }
}

std::vector<std::string> MendAchievements(Achievements& saved) {
  std::vector<std::string> mended;
  const auto is_count = [](double n, double most) {
    // Whole numbers from 0 to the limit; one that isn't a number at all fails the comparisons too.
    return n >= 0 && n <= most && n == std::floor(n);
  };
  // These two come first, since the checks below look records up by name.
  for (const auto& [name, record] : {std::pair{"data", &saved.data}, {"done", &saved.done}}) {
    if (record->is_object()) continue;
    mended.push_back(name);
    *record = Value::object();
  }
  // A record is dropped whole: a time without its finds would be worth nothing.
  const auto check = [&](const std::string& name, double seconds, double most) {
    if (!saved.data.contains(name)) return;
    const Value& record = saved.data[name];
    const Value time = record.is_object() ? record.value("time", Value(0)) : Value();
    const Value count = record.is_object() ? record.value("counter", Value(0)) : Value();
    // The type is tested before the value is read, as reading a number from anything else would
    // throw.
    const bool good_count = count.is_number() && is_count(count.get<double>(), most);
    if (good_count && time.is_number() && time >= 0 && time <= seconds) return;
    mended.push_back("data." + name);
    saved.data[name] = Value::object();
    // A bad time needn't cost a streak: 200 s with a counter of 4 under the 180 s limit leaves the
    // 4. A window's count goes with its time.
    if (good_count && count > 0 && most == kAllOfAKind) saved.data[name]["counter"] = count;
  };
  for (const Limit& limit : {kSceneMinute, kSceneThree, kSceneTen, kMinigameMinute}) {
    check(limit.achievement, limit.seconds, kAllOfAKind);
  }
  for (const int finds : kWindows) {
    // The window for 5 finds may hold up to 5 s and 4 finds.
    check("ho_complete_task_" + std::to_string(finds), finds, finds - 1);
  }
  // These have no clock, so a time other than 0 is wrong.
  for (const Streak& streak : {kWithoutHint, kWithoutSkip}) check(streak.name, 0, kAllOfAKind);
  for (const char* list : {"ho_less_1min_miss", "mg_less_1min_miss"}) {
    if (!saved.data.contains(list) || saved.data[list].is_object()) continue;
    mended.push_back(std::string("data.") + list);
    // Erased, not emptied: StartMinute makes the list again.
    saved.data.erase(list);
  }

  for (const Streak& streak : {kWithoutHint, kWithoutSkip, kThreeMinutes}) {
    const auto reset = [&](const std::string& record, double& value) {
      mended.push_back(record + "." + streak.name);
      value = 0;
    };
    double &highest = saved.counter.*streak.field, &main = saved.counter_std.*streak.field,
           &bonus = saved.counter_ext.*streak.field;
    // Only 0 or a level can stand here: a 4 goes back to 0, and so does a 1 in the three-minute
    // streak.
    if (highest != 0 && !streak.IsLevel(highest)) reset("counter", highest);
    if (!is_count(main, kAllOfAKind)) reset("counter_std", main);
    if (!is_count(bonus, kAllOfAKind)) reset("counter_ext", bonus);
  }
  return mended;
}

}  // namespace game
