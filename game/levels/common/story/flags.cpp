/*
 * Keeps the progress records of events and answers questions about them. Record looks an event up
 * in the chapter's progress, and where it finds nothing the writers change no record and the
 * readers give false, zero or nullopt. The tasks of a scene live in the record of its "win_"
 * event; InitHo empties them, so it must run before tasks are marked. Requirements are looked up
 * in the save's current progress instead, and may also be met by collectibles.
 */
#include "game/levels/common/story/flags.h"

#include <algorithm>
#include <charconv>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/operations.h"
#include "game/shared/save.h"

namespace game {
namespace {

/// The collectible that a text such as "puzzle12" names, its kind left out.
template <size_t N>
bool Held(const std::array<bool, N>& list, std::string_view number) {
  size_t place = 0;
  const char* end = number.data() + number.size();
  const auto read = std::from_chars(number.data(), end, place);
  // Numbers count from 1, so "12" reads list[11]. Empty text, trailing letters as in "12b", 0 and
  // numbers above N give false before the list is touched.
  return read.ec == std::errc() && read.ptr == end && place >= 1 && place <= N && list[place - 1];
}

}  // namespace

Value AskConsole(const Game& game, const char* name, const engine::Arguments& arguments) {
  return CallIfLoaded(game, "cheater", name, arguments);
}

void CheaterUpdateSubroom(const Game& game, const std::string& place) {
  AskConsole(game, "StartUpdateSubroom", {place});
}

bool IsLdCheater(const Game& game) { return engine::IsSet(AskConsole(game, "IsLdCheater")); }

Progress* Flags::Record(std::string_view event) const {
  return game_.save.Event(game_.chapter.progress, event);
}

void Flags::SetEventDone(const std::string& event) {
  Progress* record = Record(event);
  if (!record) {
    game_.LogTrace({"ERROR! There is no progress " + event + " in " + game_.chapter.progress});
    return;
  }
  record->done = true;
  // Repeated calls for one event must not add handlers again. "get_rope" gets one for "get_rope"
  // and one for "get_rope_end"; both read the markers when they fire, so later markers are
  // refreshed too.
  if (followed_.insert(event).second) {
    for (const std::string& each : {event, event + "_end"}) {
      game_.events->AddSubscriber(each, [this] {
        game_.iface->CheckInvPlus();
        for (const auto& [widget, refresh] : markers) refresh();
      });
    }
  }
  if (!event.starts_with("tutorial_")) game_.iface->BBTHideRefusal();
  game_.iface->TaskUpdate(event);
  game_.sounds->SoundBackTheme();
  if (game_.engine.machine.developer && game_.engine.modules.Find("cheater")) {
    if (IsLdCheater(game_)) {
      AskConsole(game_, "AddInGameDoneOrder", {event});
    } else {
      game_.LogTrace({"SetEventDone", event});
    }
  }
  if (game_.port->inDevices()) {
    if (event.starts_with("opn_")) game_.engine.services->Analytics(13, ShortName(event));
    if (event.starts_with("get_")) game_.engine.services->Analytics(16, ShortName(event));
  }
}

// An event that is known but not done gives an optional holding false, which still passes a bare
// `if`; test the value. Nullopt means there is no record.
std::optional<bool> Flags::IsEventDone(std::string_view event) const {
  if (const Progress* record = Record(event)) return record->done;
  game_.engine.log.Write("ERROR! You try to check unexist progress " + std::string(event) + " in " +
                         game_.chapter.progress);
  return std::nullopt;
}

void Flags::SetEventStart(const std::string& event) {
  if (Progress* record = Record(event)) record->start = true;
}

bool Flags::IsEventStart(std::string_view event) const {
  const Progress* record = Record(event);
  return record && record->start;
}

bool Flags::Done(std::string_view event) const {
  const Progress* record = Record(event);
  // A missing record is reported only on a developer machine, and not if the hints or the
  // chapter's progress names know the event.
  if (!record && game_.engine.machine.developer && !game_.chapter.progress.empty() &&
      !game_.hints->Find(event) && !std::ranges::count(game_.chapter.progress_names, event)) {
    game_.engine.log.WriteOnce("ERROR: there is no event " + std::string(event));
  }
  return record && record->done;
}

// An empty list is fulfilled, as 0 equals 0. A name listed twice counts twice on both sides.
bool Flags::CheckRequirements(const std::vector<std::string>& names) const {
  return CountRequirements(names) == static_cast<int>(names.size());
}

int Flags::CountRequirements(const std::vector<std::string>& names) const {
  SaveTable& save = game_.save;
  const auto fulfilled = [&](std::string_view name) {
    const Progress* record = save.Event(save.currentprogress, name);
    // A record that is not done doesn't settle it: "card3" can still be met by card[2].
    if (record && record->done) return true;
    if (!save.achievements) return false;
    if (name.starts_with("puzzle")) return Held(save.achievements->puzzle, name.substr(6));
    if (name.starts_with("card")) return Held(save.achievements->card, name.substr(4));
    return false;
  };
  return static_cast<int>(std::count_if(names.begin(), names.end(), fulfilled));
}

void Flags::InitHo(const std::string& scene) {
  // Clears marks and finds but leaves `done` as it was.
  if (Progress* record = Record("win_" + scene)) {
    record->start = true;
    record->unmark.clear();
    record->found.clear();
  }
}

void Flags::SetMarkedTask(const std::string& scene, const std::string& task) {
  // The entry itself is the mark, and its `done` says whether it was unmarked. Marking again
  // reopens the task.
  if (Progress* record = Record("win_" + scene)) record->unmark[task].done = false;
}

void Flags::UnmarkTask(const std::string& scene, const std::string& task) {
  if (Progress* record = Record("win_" + scene)) {
    record->unmark[task].done = true;
    record->start = true;
    game_.iface->TaskPanelTaskUnmark(scene, task);
  }
}

bool Flags::IsMarkedTask(std::string_view scene, std::string_view task) const {
  const Progress* record = Record("win_" + std::string(scene));
  // Stays true after UnmarkTask, which keeps the entry and even creates a missing one.
  return record && record->unmark.contains(task);
}

bool Flags::IsUnmarkedTask(std::string_view scene, std::string_view task) const {
  const Progress* record = Record("win_" + std::string(scene));
  if (!record) return false;
  const auto mark = record->unmark.find(task);
  return mark != record->unmark.end() && mark->second.done;
}

bool Flags::IsFindedTask(std::string_view scene, std::string_view name) const {
  const Progress* record = Record("win_" + std::string(scene));
  return record && std::any_of(record->found.begin(), record->found.end(), [&](const Find& find) {
           return find.task == name || find.object == name || find.item == name;
         });
}

int Flags::GetFindedTaskCount(std::string_view scene, std::string_view task) const {
  const Progress* record = Record("win_" + std::string(scene));
  if (!record) return 0;
  // Counts finds by task only, so a name that IsFindedTask knows as an object or item may give 0
  // here.
  return static_cast<int>(std::count_if(record->found.begin(), record->found.end(),
                                        [&](const Find& find) { return find.task == task; }));
}

}  // namespace game
