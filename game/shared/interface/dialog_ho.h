// A searched scene is complete: its reward is shown, and a click takes it.
#pragma once

#include <string>

#include "game/shared/interface/widget.h"

namespace game {

class DialogHo : public Widget {
 public:
  explicit DialogHo(Game& game) : Widget(game, "int_dialog_ho") {}
  void Init(double depth) override;

  void Show(const std::string& reward);  // an object, which stays in the dialog until it is taken
  void MouseDown();                      // what was won happens while the dialog still shrinks away

 protected:
  /// The root keeps every click from the scene as long as the dialog can be seen.
  void SetInput(bool on) override { skin().input = on; }
  void HideEnd() override { root().input = false; }
};

}  // namespace game
