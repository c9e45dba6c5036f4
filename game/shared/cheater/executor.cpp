/*
 * Moves a chapter's story forwards by marking pending events done and running the handlers queued
 * for them, and back by clearing the flags of done events and loading the chapter again. What is
 * done is kept in the save's event records, and positions come from the chapter's progress_names.
 * Forward moves go through ProgressExecute or ProgressStep, which hold executing_ up around
 * Execute and RunQueue. Backward moves raise rolled_back_, and the next Load then works out the
 * task anew before it switches the level.
 */
#include "game/shared/cheater/executor.h"

#include <algorithm>

#include "game/levels/common/hint/hint_button.h"
#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/puzzle/minigames.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/chapters.h"
#include "game/shared/cheater/cheater.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game::cheater {
namespace {

bool IsTutorial(const std::string& event) { return event.starts_with("tutorial_"); }

}  // namespace

void Interrupt(Game& game, const std::string& event) {
  const auto puzzle = game.navigation->current_mg;
  if (puzzle && event == "win_" + *puzzle) game.minigames->MiniGameHide(*puzzle);
  // With no lock there is no action to cut short, so the items keep the visibility they have.
  if (!game.locks->locked()) return;
  game.locks->Lock(false);
  for (const std::string& item : game.iface->InventoryItems()) game.scene[item].visible = true;
}

// --- the progress list

int Executor::Count() const { return static_cast<int>(game_.chapter.progress_names.size()); }

// Position 1 is index 0. Position 0 makes at() throw, which is why ProgressStep checks for an
// empty list first.
const std::string& Executor::Name(int position) const {
  return game_.chapter.progress_names.at(static_cast<size_t>(position - 1));
}

std::optional<int> Executor::Position(const std::string& event) const {
  for (int i = 1; i <= Count(); ++i) {
    if (Name(i) == event) return i;
  }
  return std::nullopt;
}

Progress* Executor::Record(const std::string& event) const {
  return game_.save.Event(game_.save.currentprogress, event);
}

Progress& Executor::RecordAt(int position) const {
  return game_.save.progress[game_.save.currentprogress].events[Name(position)];
}

bool Executor::IsPending(const std::string& event) const {
  const Progress* record = Record(event);
  return record && !record->done;
}

bool Executor::IsDone(const std::string& event) const {
  const Progress* record = Record(event);
  return record && record->done;
}

// The loop stops one short, because the last position is returned whether its event is pending or
// not; callers have to check that. An empty list gives 0.
int Executor::ProgressFind() const {
  for (int i = 1; i < Count(); ++i) {
    if (IsPending(Name(i))) return i;
  }
  return Count();
}

// --- forwards and back

void Executor::Execute(const std::string& event) {
  // An event that has no record or is already done is passed over, so its handlers aren't queued a
  // second time.
  if (!IsPending(event)) return;
  Interrupt(game_, event);
  game_.flags->SetEventDone(event);
  game_.events->AddSubscribersToQueue(event);
}

void Executor::RunQueue() { game_.events->CallRoomEventHandlers(console_.room()); }

void Executor::Load(const std::string& chapter) {
  // Taking the flag down here makes one load answer for a rollback, however long before it
  // RollBackLast was called.
  if (std::exchange(rolled_back_, false)) FitTask();
  game_.chapters->LevelSwitch(chapter);
}

/// The task that the events call for which are still done.
void Executor::FitTask() {
  const bool executing = std::exchange(executing_, true);  // no popup tells it
  game_.save.task_current.erase(game_.save.currentprogress);
  for (const std::string& event : game_.chapter.progress_names) {
    if (IsDone(event)) game_.iface->TaskUpdate(event);
  }
  // ProgressExecute may be the caller, by way of Reload, so the former value is put back and not
  // simply false.
  executing_ = executing;
}

void Executor::Reload() {
  const std::string& type = game_.save.currentprogress;
  // Raised before the check, so that with another kind of progress, where nothing is loaded here,
  // the flag waits for the next Load.
  rolled_back_ = true;
  if (type == "std" || type == "ext") Load(game_.chapter.name);
}

// With position 4 of 10, events 1 to 4 end up done, done events from 5 on are reset, and a pending
// one there keeps its start flag.
void Executor::ReloadBehind(int position) {
  for (int i = 1; i <= Count(); ++i) {
    Progress& record = RecordAt(i);
    if (i <= position && !record.done) record.done = record.start = true;
    if (i > position && record.done) record = {};
  }
  Reload();
}

bool Executor::JumpBehind(const std::string& event) {
  InsertFastExecuter = false;
  const auto position = Position(event);
  // The last event is refused as well, since no position lies behind it.
  if (!position || *position == Count() || !game_.hints->Find(event)) return false;
  ReloadBehind(*position);
  return true;
}

// With 7 and 3 it resets events 7, 6, 5 and 4 and loads again; with 3 and 5 it executes 3, 4 and
// 5. With 4 and 3 the story already stands at the target, so no event is touched, though the queue
// is still run.
void Executor::ProgressExecute(int first, int last) {
  const bool fast = InsertFastExecuter;
  if (fast) first = last;
  executing_ = true;
  if (first > last + 1) {
    for (int i = first; i > last; --i) {
      Progress& record = RecordAt(i);
      const bool done = record.done;
      if (done) record = {};
      game_.LogTrace({done ? 1 : 2, Name(i), {{"done", 0}, {"start", record.start ? 1 : 0}}});
    }
    Reload();
  } else if (first >= 1) {
    for (int i = first; i <= last; ++i) Execute(Name(i));
  }
  RunQueue();
  executing_ = false;
  if (!fast) return;
  // This toggles the progress list, and opening the list clears fast mode, so the mode has to be
  // set again afterwards.
  console_.ButtonDown("progress");
  InsertFastExecuter = true;
}

void Executor::ProgressStep() {
  executing_ = true;
  if (Count() > 0) Execute(Name(ProgressFind()));
  RunQueue();
  executing_ = false;
}

void Executor::ExecuteNext() {
  for (int i = 1; i <= Count(); ++i) {
    if (IsPending(Name(i)) && !IsTutorial(Name(i))) return ProgressExecute(i, i);
  }
}

void Executor::InsertFastExecuterFunc(const std::string& event) {
  // Fast mode would cut the range below down to its last event.
  InsertFastExecuter = false;
  const auto position = Position(event);
  const int first = ProgressFind();
  // For an event at position 5 the range ends at 4: earlier pending events are executed, or, if
  // the story is further on, those from 5 up are rolled back. When everything is done,
  // ProgressFind returns a done event and nothing happens.
  if (position && IsPending(Name(first))) ProgressExecute(first, *position - 1);
}

void Executor::RollBackLast() {
  const auto counts = [this](const std::string& event) {
    return IsDone(event) && !IsTutorial(event);
  };
  while (!InGameDoneOrder.empty() && !counts(InGameDoneOrder.back())) InGameDoneOrder.pop_back();
  // The order of play decides which event is the last; the chapter's own order stands in when no
  // entry of it counts any more.
  const auto& order = InGameDoneOrder.empty() ? game_.chapter.progress_names : InGameDoneOrder;
  const auto last = std::find_if(order.rbegin(), order.rend(), counts);
  if (last == order.rend()) return;
  Progress& record = *Record(*last);
  record.done = record.start = false;
  rolled_back_ = true;
  game_.LogTrace({"set progress " + *last + " done = 0"});
}

// --- the place where the player stands

/// With `own_screen` a minigame or scene is the place of its own events.
bool Executor::IsHere(const HintRecord& hint, bool own_screen) const {
  const auto zone = game_.navigation->GetCurrentSubRoom();
  const std::string close_up = game_.iface->GetCurrentComplexInv();
  if (zone || !close_up.empty()) {
    // With a zone open and no close-up, close_up is empty, and a hint with an empty zz would match
    // it.
    return !hint.zz.empty() && (hint.zz == zone || hint.zz == close_up);
  }
  const auto room = game_.navigation->GetCurrentRoom();
  return hint.room == room || (own_screen && hint.zz == room);
}

/// The position before the first event of this place that is done, or that is pending.
std::optional<int> Executor::BeforePlace(bool done) const {
  // The event tested is the one at i + 1, so a match at position 5 gives 4. One that directly
  // follows a tutorial step is passed over.
  for (int i = 1; i < Count(); ++i) {
    const std::string& next = Name(i + 1);
    if (IsTutorial(Name(i)) || !(done ? IsDone(next) : IsPending(next))) continue;
    const HintRecord* hint = game_.hints->Find(next);
    if (hint && IsHere(*hint, done)) return i;
  }
  return std::nullopt;
}

void Executor::ExecuteToPlace() {
  // No match gives 0: nothing is executed, and the hint button is still clicked.
  const int last = BeforePlace(false).value_or(0);
  for (int i = 1; i <= last; ++i) {
    // A call for each event runs its handlers before the next event is checked.
    if (IsPending(Name(i)) && !IsTutorial(Name(i))) ProgressExecute(i, i);
  }
  game_.hint_button->Click(true);
}

void Executor::RollBackToPlace() {
  InsertFastExecuter = false;
  const std::string& room = game_.rooms->GetCurrent();
  Progress* win = room.starts_with("mg_") ? Record("win_" + *Postfix(room)) : nullptr;
  // Clears start and keeps done, even if no event to roll back is found below.
  if (win && win->start) *win = {.done = win->done};
  if (const auto last = BeforePlace(true)) ReloadBehind(*last);
}

void Executor::FetchItems(const std::string& zone) {
  // In fast mode ProgressExecute would toggle the progress list with each item.
  InsertFastExecuter = false;
  const auto& by_place = game_.smart_hint->smart_hint;
  const auto found = by_place.find(zone);
  if (found == by_place.end()) return;
  const std::vector<std::string> pending = found->second;  // handlers may prune the list
  for (const std::string& event : pending) {
    const HintRecord* hint = game_.hints->Find(event);
    if (!hint || hint->type != HintType::kUse) continue;
    const std::string get = "get_" + Postfix(hint->inv_obj).value_or("");
    const auto position = Position(get);
    if (position && IsPending(get)) ProgressExecute(*position, *position);
  }
}

}  // namespace game::cheater
