/*
 * Keeps the player's save table: makes defaults, loads a stored one over them, resets a story and
 * writes changes back. ProfileSet runs the whole path, from choosing the profile through
 * ProfileInit and ProfileCheck to owning and saving the table. Ownership decides what Load does,
 * for it reads storage only while the table in memory is owned by nobody. KeepSaveTable hangs the
 * table on the engine's events, so that saving, closing and the end of a step work on what the
 * game holds at that moment.
 */
#include "game/shared/profiles.h"

#include <algorithm>
#include <array>
#include <utility>

#include "game/levels/common/awards/awards.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/timers.h"
#include "game/shared/chapters.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

// Pairs the key of a streak in achievements.data with its counter, so that one loop serves both
// stories.
constexpr std::array kStreaks = {std::pair{"ho_without_hint", &Streaks::ho_without_hint},
                                 std::pair{"mg_without_skip", &Streaks::mg_without_skip},
                                 std::pair{"ho_less_3min", &Streaks::ho_less_3min}};

Achievements NewAchievements() {
  Achievements achievements;
  for (const char* flag :
       {"ho_complete_task_3", "ho_complete_task_5", "ho_complete_task_10", "ho_less_1min",
        "ho_more_10min", "mg_less_1min", "ho_without_hint_all", "mg_without_skip_all", "morph_all",
        "puzzle_all", "coll_all", "sgm_wingame"}) {
    achievements.flag[flag] = false;
  }
  return achievements;
}

/// A story that starts anew takes its share out of the running streaks; the other story's stays.
void ResetStreaks(Achievements& achievements, const std::string& type) {
  // The old data only tells which streaks were running; what else it held is dropped.
  const Value old = std::exchange(achievements.data, Value::object());
  for (const std::string& each : Chapters::ProgressTypes()) {
    achievements.data[each] = Value::object();
  }
  if (type != "std" && type != "ext") return;
  Streaks& own = type == "std" ? achievements.counter_std : achievements.counter_ext;
  const Streaks& other = type == "std" ? achievements.counter_ext : achievements.counter_std;
  for (const auto& [name, streak] : kStreaks) {
    if (!old.contains(name)) continue;
    // With 4 in this story and 3 in the other, the counter goes on from 3 and this story's share
    // becomes 0.
    achievements.data[name]["counter"] = other.*streak;
    own.*streak = 0;
  }
}

}  // namespace

void KeepSaveTable(Run& run) {
  run.engine.profiles.before_save = [&run] {
    SaveTable table = *run.save;  // play goes on from the other, where the clocks of trophies run
    if (run.game && table.achievements) {
      run.game->awards->SaveAchievementsTimers(run.game->rooms->GetCurrent(), *table.achievements);
    }
    run.engine.profiles.table = ToValue(table);
  };
  run.engine.on_saved = [&run](bool saved) {
    if (saved) {
      run.saving = Run::Saving::kWorks;
    } else if (run.game) {
      run.game->profiles->SaveFailed();
    }
  };
  // Reads run.game unchecked, so callers make sure first that there is a game.
  const auto answers = [&run] {
    return !run.engine.loading_screen && !run.game->locks->IsBlocked();
  };
  run.engine.on_leave = [&run, answers] {
    // While the game can't answer, closing first tries to save everything. If that fails, leaves
    // stays set and after_step asks again as soon as the game can answer; by then answers() is
    // true, which clears the flag.
    run.leaves = run.game && !answers() && !run.engine.SaveAll();
    if (run.leaves) return;
    const auto quit = [&run] { run.engine.Quit(); };
    run.game ? run.game->dialogs->Leave(quit) : quit();
  };
  run.engine.after_step = [&run, answers] {
    if (!run.game) return;
    if (run.leaves && answers()) run.engine.on_leave();
    if (run.game->rooms->autosave()) run.game->profiles->SaveChanges();
  };
}

Profiles::Profiles(Game& game) : game_(game) {
  // ProfileCheck calls notice without a test, so it has to hold something from the start; until it
  // is replaced, the log gets the message.
  notice = [this](const std::string& what) { game_.engine.log.Write("Profile: " + what); };
}

void Profiles::ProfileInit() {
  game_.engine.log.Write("[ - ] Инициализация глобальных переменных.");
  // Without this, the Load that follows would take the defaults for the player's table and return
  // at once.
  game_.engine.profiles.Disown();
  game_.save = SaveTable();
  game_.save.project = {game_.engine.strings.Find("window_title_ce"), game_.engine.Version()};
  for (const std::string& type : Chapters::ProgressTypes()) ProgressReset(type);
  game_.save.achievements = NewAchievements();
}

void Profiles::ProfileSet(const std::string& name, bool skip_check) {
  engine::Log& log = game_.engine.log;
  engine::Profiles& store = game_.engine.profiles;
  log.Write("[ - ] Установка профиля: профиль установлен.");
  if (store.state() == engine::Profiles::State::kReady && !store.Choose(name)) {
    log.Write("ERROR: the profile " + name + " can't be chosen");
    if (name == store.current()) return SaveFailed();
    if (std::ranges::count(store.names(), name))
      game_.dialogs->DialogWindowShow("common", "notdone");
    return;
  }
  // Asked before ProfileInit, which disowns the table in any case.
  const bool another = !store.owned();
  if (another) game_.run.notices.clear();  // they were for who played until now
  ProfileInit();
  if (!skip_check) ProfileCheck();
  const bool anew = !store.owned();  // nothing was loaded
  store.Own();                       // the defaults too
  Save();
  if (chosen && (another || anew)) chosen();
}

void Profiles::BeginAnew(const std::string& name) {
  ProfileSet(name, true);
  // Set after ProfileSet, since ProfileInit replaces the whole table there; the second save takes
  // the flag to storage.
  game_.save.load_corrupted_profile = true;
  Save();
}

void Profiles::ProfileCheck() {
  engine::Log& log = game_.engine.log;
  log.Write("[ - ] Проверка профилей.");
  switch (game_.engine.profiles.state()) {
    case engine::Profiles::State::kDamagedList:
      log.Write("[ - ] Проверка профилей: < profile_list > поврежден.");
      notice("corrupt");
      return;
    case engine::Profiles::State::kNone:
      log.Write("[ - ] Проверка профилей: нет профилей.");
      notice("new");
      return;
    case engine::Profiles::State::kReady:
      break;
  }
  log.Write("[ - ] Проверка профилей: существуют.");
  log.Write("[ - ] Проверка профилей: текущий выделен.");
  const bool loaded = Load();
  if (!loaded) log.Write("[ - ] Проверка профилей: текущий поврежден.");
  // The exchange stands first so that the flag is cleared even when loading failed, and both
  // causes lead to a single notice.
  if (std::exchange(game_.save.load_corrupted_profile, false) || !loaded) notice("corrupt");
  if (!loaded) return;

  log.Write("[ - ] Проверка профилей: текущий загружен, установка режима игры.");
  game_.navigation->UpdateGameMode(game_.save.gamemode);
  game_.timers->StartTimer("tmr_common_fps", 1, [this] { game_.dialogs->FrameRateCheck(); });
}

std::string Profiles::ProfileNameTrim(std::string_view name) {
  const size_t begin = name.find_first_not_of(' ');
  if (begin == name.npos) return "";
  // "  ab c " begins at 2 and ends at 5, so 5 + 1 - 2 = 4 characters stay: "ab c". Only spaces go,
  // not tabs.
  return std::string(name.substr(begin, name.find_last_not_of(' ') + 1 - begin));
}

void Profiles::ProgressReset(const std::string& type, const CommonRecord* kept) {
  SaveTable& save = game_.save;
  CommonRecord fresh;
  fresh.gamewin = kept && kept->gamewin;  // read first: it may lie in the slot that goes
  fresh.chapter = Chapters::ChapterOf(type);
  save.progress[type] = {.common = std::move(fresh)};
  // This and the investigation belong to the save as a whole, so a reset of one type resets them
  // for the others too.
  save.inventory_autohide = false;
  if (save.achievements) ResetStreaks(*save.achievements, type);
  save.minibackpostfix.erase(type);
  save.investigation = 1;
  save.task_current.erase(type);
}

void Profiles::SetMinibackPostfixForRoom(const std::string& room, const std::string& postfix,
                                         const std::string& type) {
  game_.save.minibackpostfix[type][room] = postfix;
}

std::string Profiles::GetMinibackPostfixForRoom(const std::string& room,
                                                const std::string& type) const {
  const auto rooms = game_.save.minibackpostfix.find(type);
  if (rooms == game_.save.minibackpostfix.end() || !rooms->second.contains(room)) return "";
  return rooms->second.at(room);
}

bool Profiles::Load() {
  engine::Profiles& store = game_.engine.profiles;
  if (store.owned()) return true;  // storage is older than what is in memory
  if (!store.LoadTable()) return false;
  std::vector<std::string> faults;
  game_.save = SaveTableFrom(store.table, faults);
  if (!game_.save.achievements) game_.save.achievements = NewAchievements();
  // What is mended here is logged but doesn't count as a fault, so by itself it leads to no
  // notice.
  for (const std::string& field : MendAchievements(*game_.save.achievements)) {
    game_.engine.log.Write("ERROR: achievements." + field + " makes no sense and begins anew");
  }
  const auto& types = Chapters::ProgressTypes();
  std::string& played = game_.save.currentprogress;
  // A story that is unknown, or whose chapter doesn't exist, gives way to the first type.
  if (!std::ranges::count(types, played) || !Chapters::Exists(Chapters::ChapterOf(played))) {
    faults.push_back("save.currentprogress is no story");
    played = types.front();
  }
  for (const std::string& type : types) {
    game_.save.progress[type].common.chapter = game_.chapters->SavedChapter(type);
  }
  if (std::exchange(store.mended, false)) game_.save.load_corrupted_profile = true;
  if (faults.empty()) return true;
  for (const std::string& fault : faults) game_.engine.log.Write("ERROR: " + fault);
  // Kept aside now, since ProfileSet goes on to save the repaired table.
  store.KeepAside();
  game_.save.load_corrupted_profile = true;
  return true;
}

void Profiles::Save() {
  game_.engine.profiles.Save();
  saved_ = game_.save;
}

void Profiles::SaveChanges() {
  // Compared before StoreRunning: the charges and times it writes change as play goes on, and
  // would otherwise cause a save after nearly every step.
  if (game_.save == saved_) return;
  StoreRunning();
  Save();
}

void Profiles::StoreRunning() {
  game_.navigation->SaveInterfaceTimers();
  game_.iface->InventoryAutoHideSave();
}

void Profiles::SaveFailed() {
  // The state returns to kWorks in on_saved, and from then on a failure is told again.
  if (game_.run.saving == Run::Saving::kFailsAndTold) return;
  game_.run.saving = Run::Saving::kFails;
  game_.dialogs->TellOfFailedSave();
}

}  // namespace game
