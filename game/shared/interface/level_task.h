// What the player is to do next. Some events of a chapter bring up a new task, which a popup tells
// at once; a button on the inventory tells it again.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "game/shared/interface/widget.h"

namespace game {

/// Tells a task until it is clicked away.
class DialogTask : public Widget {
 public:
  explicit DialogTask(Game& game) : Widget(game, "int_dialog_task") {}
  void Init(double depth) override;

  /// Closes the popup instead when it is there already. `state`: "new_task", "current_task" or
  /// "done_task"; the callback runs when the popup has closed again.
  void DialogTaskShow(const std::string& state, const std::string& task, Callback end = {});
  void DialogTaskHide();  // only when it is fully there

 protected:
  virtual void Write(const std::string& header, const std::string& text) = 0;
  void SetInput(bool) override {}  // it catches every click as long as it can be seen
  void HideEnd() override;

 private:
  Callback func_end_;
};

/// Follows the story and keeps the task. Hangs in the inventory.
class TaskButton : public Widget {
 public:
  explicit TaskButton(Game& game);
  void Init(double depth) override;

  void Update_FromSetEventDone(const std::string& event);
  void SetTask(const std::string& task);  // and tells it, unless a level is loading
  void KeyTaskAdd(const std::string& task, Callback end = {});
  void KeyTaskDone(bool tell);  // there is no task any more
  void KeyUpdate();

 private:
  std::string Task() const;  // of the story that is played; "" before the first
  void Keep(const std::string& task);
  void Tell(const std::string& state, Callback end = {});
  void Click();

  /// Each with the event that it begins with, and the one that ends it if nothing else does.
  std::vector<std::pair<std::string, std::vector<std::string>>> tasks_;
};

}  // namespace game
