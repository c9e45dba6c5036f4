// What the player is to do next. Some events of a chapter bring up a new task, which a popup tells
// at once; a button on the inventory tells it again.
#pragma once

#include <optional>
#include <string>

#include "game/shared/interface/turns.h"
#include "game/shared/interface/widget.h"
#include "game/shared/word_lists.h"

namespace game {

/// Tells a task until it is clicked away, or the player goes elsewhere. A new one waits until he
/// looks at a whole room and can read it; when he couldn't read it to its end, it is told again.
/// Who has had the time for that also makes it leave by playing on.
class DialogTask : public Widget {
 public:
  explicit DialogTask(Game& game) : Widget(game, "int_dialog_task") {}
  void Init(double depth) override;

  /// One that is there already closes; that is all when the player has asked. Without a task it
  /// tells the saved one. `state`: "new_task", "current_task" (at once, for the player has asked)
  /// or "done_task"; the callback runs when the popup has closed again.
  void DialogTaskShow(const std::optional<std::string>& task, const std::string& state,
                      Callback end = {});
  void DialogTaskHide();  // only when it is fully there

 protected:
  virtual void Write(const std::string& header, const std::string& text) = 0;
  void SetInput(bool) override {}  // it catches every click as long as it can be seen
  void HideEnd() override;

 private:
  struct Told {
    std::string header, text;
    bool asked;  // by the player, who then knows where to ask again
    Callback end;
  };
  void Wait(const Told& told);
  void Tell(const Told& told);
  void Leave(const Told& told);

  Callback func_end_;
  Reading reading_{game_, module_name()};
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
  void Keep(const std::string& task);
  void Tell(const std::string& state, Callback end = {});
  void Click();

  /// Each with the event that it begins with, and the one that ends it if nothing else does.
  WordLists tasks_;
};

}  // namespace game
