/*
 * Carries the game against the clock from one run to the next, with its state in the save. The
 * record "sgm" holds the run itself, and "scr" the results that outlast it. PlaySg goes on with a
 * run, begins one, or asks first when the last was won; a "yes" passes through ResetRun and back
 * into PlaySg. TakeResult copies a better time from the first record to the second, so it must
 * come before a reset, which sets the run's time to 0.
 */
#include "game/levels/levelscr/rm_secretroomscr/secret_game.h"

#include <algorithm>

#include "game/levels/common/awards/awards.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/chapters.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/interface/iface.h"
#include "game/shared/operations.h"
#include "game/shared/save.h"

namespace game::secretroom {
namespace {

constexpr const char* kChapter = "levelsgm";
constexpr const char* kFirstRoom = "rm_entrypointsgm";
constexpr double kLongest = 1e9;  // seconds that can still be counted and shown

CommonRecord& RunOf(const Game& game) { return game.save.progress["sgm"].common; }
Value& ResultsOf(const Game& game) { return game.save.progress["scr"].common.more; }

/// A save may hold anything.
std::optional<double> TimeIn(const Value& record, const char* field) {
  // A missing number compares as less than 0, so it is refused here just as -5 or 2e9 is.
  const auto seconds = engine::AsNumber(engine::Field(record, field));
  return seconds >= 0 && seconds <= kLongest ? seconds : std::nullopt;
}

/// Where the run goes on; nothing when its record doesn't tell that.
std::optional<std::string> RoomOf(const CommonRecord& run) {
  const auto room = engine::AsString(engine::Field(run.more, "cur_room"));
  if (!room || !engine::AsString(engine::Field(run.more, "cur_quest"))) return std::nullopt;
  // An empty name holds no forbidden character and would pass this test alone, hence the second
  // one below.
  const bool name = room->find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") == room->npos;
  return name && !room->empty() ? room : std::nullopt;
}

}  // namespace

std::string MinutesAndSeconds(double seconds) {
  const auto padded = [](long number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  // Clamped before the cast, since a double too large for a long has no defined result there. 3725
  // seconds become "62:05".
  const auto whole = static_cast<long>(std::clamp(seconds, 0.0, kLongest));
  return padded(whole / 60) + ":" + padded(whole % 60);
}

SecretGame::SecretGame(Game& game) : game_(game) {
  auto& messages = game.dialogs->messages;
  // The answers keep `this`, so the object must outlive these messages. ResetRun goes before
  // PlaySg because it clears gamewin; otherwise PlaySg would only ask again.
  messages["finishsgm"] = {.left = {"yes",
                                    [this] {
                                      game_.sounds->SoundSfx("reserved/aud_click_menu");
                                      ResetRun();
                                      PlaySg();
                                    }},
                           .right = {"no"}};
  messages["resetsgm"] = {.left = {"yes", [this] { ResetRun(); }}, .right = {"no"}};
}

// --- runs

void SecretGame::PlaySg() {
  game_.sounds->SoundSfx("reserved/aud_click_menu");
  CommonRecord& run = RunOf(game_);
  if (run.gamewin) return game_.dialogs->DialogWindowShow("common", "finishsgm", true);
  // BeginRun writes a room and a quest that RoomOf accepts, so the room can be dereferenced below
  // even if the record was spoilt.
  if (!run.gamestart || !RoomOf(run)) BeginRun();
  run.gamestart = true;
  game_.save.more["MOD_MASTERSCR_GOTO_ROOM"] = *RoomOf(run);
  game_.chapters->LevelSwitch(kChapter, RoomOf(run));
  if (!Chapters::Exists(kChapter)) game_.iface->DialogShow("str_secretgame_missing");
}

void SecretGame::AskToReset() { game_.dialogs->DialogWindowShow("common", "resetsgm", true); }

void SecretGame::BeginRun() {
  RunOf(game_).more.update({{"cur_quest", "portrait"},
                            {"cur_room", kFirstRoom},
                            {"time", 0},
                            {"failed_without_hint", false},
                            {"failed_less_6min", false},
                            {"failed_less_12min", false}});
}

void SecretGame::ResetRun() {
  BeginRun();
  CommonRecord& run = RunOf(game_);
  run.gamestart = run.gamewin = false;
  run.currentroom = run.currentmaproom = kFirstRoom;
  // Events with other names stay done, and the best time under "scr" is not touched.
  for (auto& [event, record] : game_.save.progress["sgm"].events) {
    if (event.starts_with("get_")) record.done = false;
  }
}

// --- results

std::optional<double> SecretGame::BestTime() const { return TimeIn(ResultsOf(game_), "time_sgm"); }

std::optional<Times> SecretGame::TakeResult() {
  const CommonRecord& run = RunOf(game_);
  const auto time = TimeIn(run.more, "time");
  if (!run.gamewin || run.gamestart || !time) return std::nullopt;
  // Read before the new time is stored: with 500 kept and 430 run, 430 is saved and old_time is
  // still 500.
  const auto best = BestTime();
  if (!best) game_.awards->GetAchievement("sgm_wingame");
  Value& results = ResultsOf(game_);
  if (!best || time < best) results["time_sgm"] = *time;
  // ShowTime lets a result out once. Later calls return nothing, though a better time is still
  // kept.
  if (!engine::IsSet(engine::Field(results, "ShowTime"))) return std::nullopt;
  results["ShowTime"] = false;
  return Times{.old_time = best, .new_time = time, .first = !best};
}

void SecretGame::Fail(const std::string& result) {
  // The flag lies under "scr", apart from those of the same name that BeginRun clears under "sgm".
  // The panel hears of a failure only when the flag was not yet set.
  if (engine::IsSet(std::exchange(ResultsOf(game_)["failed_" + result], true))) return;
  CallIfLoaded(game_, "int_panelscr", "FailedAch", {"scr_" + result});
}

void SecretGame::GrantResults() {
  const Value& results = ResultsOf(game_);
  // Without a valid time the longest one stands in, so neither time badge is given. 350 earns
  // both, 360 only the second.
  const double time = TimeIn(results, "time").value_or(kLongest);
  Awards& awards = *game_.awards;
  if (time < 360) awards.GetAchievement("scr_less_6min");
  if (time < 720) awards.GetAchievement("scr_less_12min");
  if (!engine::IsSet(engine::Field(results, "failed_without_hint"))) {
    awards.GetAchievement("scr_without_hint");
  }
  awards.GetAchievement("scr_wingame");
}

}  // namespace game::secretroom
