/*
 * Keeps the tasks of the open scene, writes one line for each and counts down as objects are
 * found. CompleteTask lowers the count at once and sends the object flying, while the line changes
 * only when HasFlown runs at the landing. `flying_` holds the objects in the air, and the end of
 * the scene waits until it is empty. A lock covers the time from the last find to that moment.
 * Drawing and animation are left to virtual-looking hooks such as SetTask and CompleteTaskAnim,
 * which get a line number counted from 1.
 */
#include "game/shared/interface/task_panel.h"

#include <algorithm>

#include "game/levels/common/locks.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/operations.h"

namespace game {
namespace {

constexpr const char* kTaskLock = "TaskPanelTaskComplete";  // from the last find to its dialog

}  // namespace

bool IsPossible(Scene& scene, const std::vector<std::string>& step) {
  const auto ready = [&scene](const std::string& object) { return Enabled(scene[object]); };
  // A step without objects would pass `all_of`, so it is ruled out by itself.
  return !step.empty() && std::ranges::all_of(step, ready);
}

void TaskPanel::Init(double depth) {
  Widget::Init(depth);
  On("Command_TaskPanel_IncreaseZ", [this](const Value&) { ++root().pos_z; });
  On("Command_TaskPanel_DecreaseZ", [this](const Value&) { --root().pos_z; });
  // From here on Iface passes its task panel calls to this object. Before that it finds no panel
  // and skips them.
  game_.iface->task_panel = this;
}

void TaskPanel::Show(const std::string& scene_name, std::vector<SceneTask> tasks, bool for_header) {
  for_header_ = for_header;
  scene_name_ = scene_name;
  tasks_ = std::move(tasks);
  flying_.clear();  // a scene that opens again takes away what was found, also in the air
  SetPosTaskByRule(tasks_.size());
  for (const SceneTask& task : tasks_) SetTask(LineOf(task), task);
  Widget::Show();
}

void TaskPanel::Hide(bool for_header) {
  for_header_ = for_header;
  // The header flag is stored even when the panel is already closed.
  if (IsOpen()) Widget::Hide();
}

void TaskPanel::Switch() { CallIfLoaded(game_, "int_taskheader", "MouseDown", {"taskpanel"}); }

SceneTask* TaskPanel::Find(const std::string& task) {
  const auto found = std::find_if(tasks_.begin(), tasks_.end(),
                                  [&](const SceneTask& other) { return other.name == task; });
  return found == tasks_.end() ? nullptr : &*found;
}

size_t TaskPanel::LineOf(const SceneTask& task) const {
  return static_cast<size_t>(&task - tasks_.data()) + 1;
}

/// The secret room's own copy of a scene, "atticscr", has the texts of "attic".
std::string TaskPanel::TextKey(const SceneTask& task) const {
  std::string key = task.name;
  const size_t end = key.find("scr_");
  if (game_.chapter.Replays() && scene_name_.ends_with("scr") && end != key.npos) {
    // Only "scr" is cut and the underscore stays: "tsk_atticscr_key" becomes "tsk_attic_key".
    key.erase(end, 3);
  }
  return task.count == 0 ? key + done_suffix_ : key;
}

void TaskPanel::WriteLine(size_t line, const std::string& text_key, int count) {
  Object& text = LineText(line);
  text.text = count > 1 ? "str_int_taskpanel_pattern_multiple" : "str_int_taskpanel_pattern";
  text.param3 = game_.engine.strings.Find(text_key);
  text.param4 = std::to_string(count);
}

void TaskPanel::ColourLine(size_t line, const Colour& colour) {
  Object& text = LineText(line);
  text.param0 = engine::ToText(colour[0]);
  text.param1 = engine::ToText(colour[1]);
  text.param2 = engine::ToText(colour[2]);
}

// --- finds

bool TaskPanel::IsNothingLeft() const {
  return std::all_of(tasks_.begin(), tasks_.end(),
                     [](const SceneTask& task) { return task.count == 0; });
}

void TaskPanel::CompleteTask(const std::string& task, std::string object, bool no_animation) {
  // While a game loads, the object is deleted at once and its name is dropped, so the steps below
  // no longer refer to it.
  if (game_.engine.loading()) scene[std::exchange(object, "")].Delete();
  scene.Optional(object).input = false;
  SceneTask* found = Find(task);
  if (!found) return;
  if (found->count > 0) --found->count;
  // The lock is set before the flight starts, so it already holds while the last object is in the
  // air.
  if (IsNothingLeft()) game_.locks->LockCustom(kTaskLock, true);
  // The object must be entered before the animation starts, since HasFlown takes it out again when
  // that ends.
  flying_.insert(object);
  Switch();
  CompleteTaskAnim(object, LineOf(*found), no_animation,
                   [this, task, object] { HasFlown(task, object); });
}

void TaskPanel::HasFlown(const std::string& task, const std::string& object) {
  // The task is looked up afresh, because the panel may have been given other tasks during the
  // flight.
  if (const SceneTask* found = Find(task)) SetTask(LineOf(*found), *found);
  flying_.erase(object);
  // With two objects in the air the first landing stops here. The second one asks for the dialog,
  // if the panel is open and nothing is left, and releases the lock in any case.
  if (!flying_.empty()) return;
  if (IsOpen() && IsNothingLeft()) game_.engine.messages.Send("Event_DialogHo_Show");
  game_.locks->LockCustom(kTaskLock, false);
}

void TaskPanel::SetTaskMark(const std::string& task, bool marked) {
  SceneTask* found = Find(task);
  if (!found) return;
  found->marked = marked;
  marked ? MarkTaskAnim(LineOf(*found)) : UnmarkTaskAnim(LineOf(*found));
}

void TaskPanel::StdFlyAnimation(Object& object, const Object& target, Callback end,
                                double reduced_time) {
  // The object moves in its parent's coordinates, so the target is converted to them and the
  // object must have a parent.
  const Point to = target.PositionIn(*object.parent());
  const double seconds = engine::Transporter::kFly - reduced_time;
  object.Animate(
      "pos_xy",
      {{.a = object.pos_x, .b = object.pos_y}, {.time = seconds, .ease = 2, .a = to.x, .b = to.y}},
      std::move(end));
}

// --- hint

void TaskPanel::ShowHoHint() {
  if (!IsOpen()) return;
  std::vector<const std::vector<std::string>*> steps;
  bool blocked = false;
  for (const SceneTask& task : tasks_) {
    if (task.count == 0) continue;
    // Each unfinished task offers its first step whose objects are all enabled, and one of these
    // steps is then picked at random. The pointers lead into `tasks_`, which must not change until
    // the hint is shown.
    const auto step = std::ranges::find_if(
        task.hint, [this](const auto& objects) { return IsPossible(scene, objects); });
    if (step != task.hint.end()) steps.push_back(&*step);
    blocked = blocked || !task.hint.empty();
  }
  if (!steps.empty()) {
    const int last = static_cast<int>(steps.size()) - 1;
    // When no step is possible, the message below is sent if some unfinished task has hints at
    // all. Otherwise only the log hears of it.
    game_.iface->ShowHoHint(*steps[static_cast<size_t>(game_.engine.random.Whole(0, last))]);
  } else if (blocked) {
    game_.engine.messages.Send("Event_HoHint_NoObjects");
  } else {
    game_.LogTrace({"Warning! No available tasks for hinterface."});
  }
}

}  // namespace game
