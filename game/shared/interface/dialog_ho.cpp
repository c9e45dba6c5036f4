/*
 * Hangs the reward in the middle of the dialog and waits for a click, which counts once the dialog
 * is fully shown, then hides it and sends Event_DialogHo_Hide.
 */
#include "game/shared/interface/dialog_ho.h"

#include "game/shared/interface/iface.h"

namespace game {

void DialogHo::Init(double depth) {
  Widget::Init(depth);
  game_.iface->dialog_ho = this;
}

void DialogHo::Show(const std::string& reward) {
  game_.LogTrace({reward});
  Object& object = scene[reward];
  object.AttachTo("obj_int_dialog_ho");
  object.pos_x = object.pos_y = 0;
  object.active = object.visible = true;
  object.input = false;
  root().input = true;
  Widget::Show();
}

void DialogHo::MouseDown() {
  if (state() != State::kShown) return;
  Hide();
  game_.engine.messages.Send("Event_DialogHo_Hide");
}

}  // namespace game
