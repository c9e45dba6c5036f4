// Builds the dialogs of phones and opens them by name. Of the system's messages one is shown at a
// time, and the others wait.
#pragma once

#include <deque>
#include <string>

#include "game/shared/game.h"

namespace game::port {

class PortDialog : public engine::Module {
 public:
  explicit PortDialog(Game& game);

  void Show(const std::string& name);  // a dialog, or a row of the system dialog
  void ShowNextMessage();              // one has been closed

  bool system_is_show = false;  // also between two messages

 private:
  static constexpr double ANIM_TIME = 0.3, DIALOG_HIDE_ANIM_TIME = 0.35;

  Object& root() const { return game_.scene[module_name()]; }
  void Init();
  void JustInit();
  void BuildDialogs();
  void SetData(const std::string& name, const Value& data);
  void Hide();
  void EventAnimEnd(const std::string& event);
  void AddSizingOperations();

  Game& game_;
  std::deque<std::string> system_dialog_queue_;
  bool initialized_ = false;
  engine::Subscription signed_in_;
};

}  // namespace game::port
