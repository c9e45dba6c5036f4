/*
 * Keeps the current task per story in the save and tells it in a popup. An event goes to
 * Update_FromSetEventDone, which looks it up in tasks_ and either saves and tells the task or
 * clears it. DialogTaskShow tells at once what the player asked for and hands other news to Wait,
 * which calls Tell when the room is free. While the popup is open, a second condition watches for
 * a reason to close it, and Leave then decides whether it has to wait and be told again.
 */
#include "game/shared/interface/level_task.h"

#include <algorithm>

#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/save.h"

namespace game {
namespace {

constexpr const char* kSound = "reserved/aud_global_task";
constexpr const char* kNone = "none";

/// Of the story that is played.
std::string SavedTask(const SaveTable& save) {
  // A story without an entry has no task, the same as one that holds kNone.
  const auto task = save.task_current.find(save.currentprogress);
  return task == save.task_current.end() ? kNone : task->second;
}

}  // namespace

// --- the popup

void DialogTask::Init(double depth) {
  Widget::Init(depth);
  PauseWithLevel();
  game_.iface->dialog_task = this;
  scene["obj_int_dialog_task"].on_press = [this](const engine::Pointer&) {
    if (state() == State::kShown) Hide();
  };
}

void DialogTask::DialogTaskShow(const std::optional<std::string>& task, const std::string& state,
                                Callback end) {
  if (engine::IsSet(AskConsole(game_, "is_progress_executing_now"))) return;
  const bool asked = state == "current_task";
  if (this->state() == State::kShown) {
    DialogTaskHide();
    if (asked) return;
  }
  const Told told{"str_dialog_task_header_" + state,
                  "str_dialog_task_" + task.value_or(SavedTask(game_.save)), asked, std::move(end)};
  if (!asked) return Wait(told);
  // Drops news that still waits for its turn, since the popup that was asked for comes now.
  game_.iface->turns.Forget(module_name());
  Tell(told);
}

void DialogTask::Wait(const Told& told) {
  game_.iface->turns.When(
      module_name(),
      [this] {
        const Turns& turns = game_.iface->turns;
        // A popup that is closing keeps its callback in func_end_ until HideEnd. Telling the next
        // one earlier would overwrite it.
        return state() != State::kHiding && turns.IsInRoom() && !turns.IsPuzzling() &&
               !turns.IsCovered() && !turns.IsOpen("int_tutorial") &&
               !turns.IsOpen("int_panel_notification");
      },
      [this, told] { Tell(told); });
}

void DialogTask::Tell(const Told& told) {
  game_.sounds->SoundSfx(kSound);
  func_end_ = told.end;
  Write(told.header, told.text);
  Show();
  reading_.Begin(told.text);
  Turns& turns = game_.iface->turns;
  // This key differs from the one in Wait, so a new task can wait while this one is being watched.
  turns.When(
      module_name() + " goes",
      [this, &turns, where = turns.Where(), asked = told.asked] {
        // A popup that was closed in another way also meets the condition; that ends the watch,
        // and Leave returns at once.
        return !IsOpen() || turns.IsCovered() || turns.IsPuzzling() || turns.Where() != where ||
               (!asked && reading_.IsInTheWay());
      },
      [this, told] { Leave(told); });
}

void DialogTask::Leave(const Told& told) {
  if (!IsOpen()) return;
  const bool again = state() != State::kShown && !told.asked;
  game_.sounds->SoundSfxStop(kSound, 0.5);
  // told still carries the callback for the next telling. Left in func_end_, it would run at this
  // HideEnd and then once more.
  if (again) func_end_ = {};
  Hide();
  if (again) Wait(told);
}

void DialogTask::DialogTaskHide() {
  if (state() != State::kShown) return;
  game_.sounds->SoundSfxStop(kSound, 0.5);
  Hide();
}

void DialogTask::HideEnd() {
  // func_end_ is emptied before the call, so a callback that opens the next popup can set a new
  // one without losing it.
  if (const Callback end = std::exchange(func_end_, {})) end();
  if (game_.save.currentprogress == "std") game_.events->CallEventHandler("hide_dialog_task");
}

// --- the button

TaskButton::TaskButton(Game& game) : Widget(game, "int_button_task") {
  holder_ = "obj_int_inventory_task";
}

void TaskButton::Init(double depth) {
  Widget::Init(depth);
  game_.iface->button_task = this;
  tasks_ = ReadWordLists(game_.engine, "assets/levels/" + game_.chapter.name + "/tasks");
  scene["obj_int_button_task"].on_press = [this](const engine::Pointer&) { Click(); };
}

void TaskButton::Keep(const std::string& task) {
  game_.save.task_current[game_.save.currentprogress] = task;
  KeyUpdate();
}

void TaskButton::Tell(const std::string& state, Callback end) {
  DialogTask* dialog = game_.iface->dialog_task;
  if (dialog) dialog->DialogTaskShow(std::nullopt, state, std::move(end));
}

void TaskButton::KeyUpdate() {
  Object& button = root();
  button.active = button.visible = button.input = SavedTask(game_.save) != kNone;
}

void TaskButton::Click() {
  DialogTask* dialog = game_.iface->dialog_task;
  if (!dialog) return;
  if (dialog->state() == State::kShown) {
    // While the popup is moving in or out, neither branch applies and the click does nothing.
    dialog->DialogTaskHide();
  } else if (dialog->state() == State::kHidden) {
    if (game_.port->inDevices()) game_.engine.services->Analytics(18, "");
    Tell("current_task");
  }
}

void TaskButton::Update_FromSetEventDone(const std::string& event) {
  const Flags& flags = *game_.flags;
  for (const auto& [task, events] : tasks_) {
    const bool named = std::find(events.begin(), events.end(), event) != events.end();
    // The name test comes first: a match proves that the list has a first event to look at.
    if (!named || !flags.Done(events.front())) continue;
    // With the events {a, b}, a brings the task up, and b clears it without a popup once both are
    // done. A list with one event can't end its own task.
    const bool over = events.size() > 1 && flags.Done(events.back());
    return over ? KeyTaskDone(false) : SetTask(task);
  }
}

void TaskButton::SetTask(const std::string& task) {
  // Saved first, because Tell passes no task and the popup then reads the saved one.
  Keep(task);
  if (!game_.engine.loading()) Tell("new_task");
}

void TaskButton::KeyTaskAdd(const std::string& task, Callback end) {
  Keep(task);
  Tell("new_task", std::move(end));
}

void TaskButton::KeyTaskDone(bool tell) {
  // Told before Keep, or the popup would look up the text for "none" instead of the finished task.
  if (tell) Tell("done_task");
  Keep(kNone);
}

}  // namespace game
