// The list of a hidden-object scene: a line for each kind of thing, with how many are left. What is
// found flies up, its line counts down, and when the last one has flown the scene is complete.
#pragma once

#include <array>
#include <set>
#include <string>
#include <vector>

#include "game/shared/interface/widget.h"

namespace game {

/// One line of the list.
struct SceneTask {
  std::string name;     // "tsk_attic_shell", also the key of its text
  int count = 1;        // still to find
  bool marked = false;  // something must be done in the scene before it can be found
  /// Where it goes on. The first group that is all there and clickable counts: the thing itself, or
  /// what frees it.
  std::vector<std::vector<std::string>> hint;
};

/// Whether all objects of a group of a hint can be clicked.
bool IsPossible(Scene& scene, const std::vector<std::string>& step);

class TaskPanel : public Widget {
 public:
  explicit TaskPanel(Game& game) : Widget(game, "int_taskpanel") {}
  void Init(double depth) override;

  void Show(const std::string& scene_name, std::vector<SceneTask> tasks, bool for_header = false);
  void Hide(bool for_header = false);

  // With a task header it comes and goes with that, and has a tab that brings it forward.
  void ShowForTaskHeader(const std::string& scene_name, std::vector<SceneTask> tasks) {
    Show(scene_name, std::move(tasks), true);
  }
  void HideForTaskHeader() { Hide(true); }
  void Switch();

  /// The object is found. The scene counts as complete once nothing flies any more.
  void CompleteTask(const std::string& task, std::string object, bool no_animation);
  /// A new mark only shows when the line is written the next time.
  void SetTaskMark(const std::string& task, bool marked);
  /// Until the list has gone, this follows the text key of each line that is done.
  void SetTaskDoneSpecial(std::string suffix) { done_suffix_ = std::move(suffix); }
  void ShowHoHint();

  // The panel does these by itself as it comes, counts and goes; a scene may ask for them too.
  /// The scene's own panel "obj_SCENE_taskpanel", if it has one, takes the place of the words.
  virtual void HideTextPanel(const std::string& scene_name) = 0;
  virtual void ShowTextPanel(const std::string& scene_name) = 0;
  virtual void ShowTask13() = 0;        // the thirteenth line alone
  virtual void ResetTaskVisible() = 0;  // the twelve others

  using Colour = std::array<double, 3>;  // for scenes that bring a panel of their own
  static constexpr Colour TASK_COLOR{229 / 255.0, 211 / 255.0, 93 / 255.0};
  static constexpr Colour TASK_MARKED_COLOR{0, 247 / 255.0, 247 / 255.0};
  static constexpr Colour TASK_COMPLETED_COLOR{133 / 255.0, 133 / 255.0, 133 / 255.0};

 protected:
  // --- the look; lines count from 1
  virtual void SetPosTaskByRule(size_t lines) = 0;  // places so many, all empty
  virtual void SetTask(size_t line, const SceneTask& task) = 0;
  virtual void CompleteTaskAnim(const std::string& object, size_t line, bool no_animation,
                                Callback end) = 0;
  virtual void MarkTaskAnim(size_t /*line*/) {}
  virtual void UnmarkTaskAnim(size_t line) { SetTask(line, tasks_[line - 1]); }

  Object& LineText(size_t line) const { return Part("txt", "task_" + std::to_string(line)); }
  void WriteLine(size_t line, const std::string& text_key, int count);
  void ColourLine(size_t line, const Colour& colour);
  /// Within its parent, to where the target is now; so much faster than a flight to the inventory.
  void StdFlyAnimation(Object& object, const Object& target, Callback end, double reduced_time = 0);

  std::string TextKey(const SceneTask& task) const;
  const std::string& scene_name() const { return scene_name_; }
  const std::vector<SceneTask>& tasks() const { return tasks_; }

  bool for_header_ = false;  // the last show or hide

 private:
  void HideEnd() override { done_suffix_.clear(); }
  bool IsNothingLeft() const;
  SceneTask* Find(const std::string& task);
  size_t LineOf(const SceneTask& task) const;
  void HasFlown(const std::string& task, const std::string& object);

  std::string scene_name_, done_suffix_;
  std::vector<SceneTask> tasks_;
  std::set<std::string> flying_;  // things that were found a moment ago
};

}  // namespace game
