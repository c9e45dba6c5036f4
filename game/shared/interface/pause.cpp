/*
 * Shows and hides the pause curtain on commands, and on devices also when the application is
 * paused or resumed. There Rest stops the level, the audio and the open dialogs too, and puts them
 * back from what it remembered. In the editor both calls do nothing.
 */
#include "game/shared/interface/pause.h"

#include "game/levels/common/port/port.h"
#include "game/shared/dialogs/dialogs.h"

namespace game {

Pause::Pause(Game& game) : Widget(game, "int_pause") {
  RegisterOperations(*this, {{"Hide", &Pause::Hide}});
}

void Pause::Init(double depth) {
  Widget::Init(depth);
  On("Command_Pause_Show", [this](const Value&) { Show(); });
  On("Command_Pause_Hide", [this](const Value&) { Hide(); });
  if (!game_.port->inDevices()) return;
  On("Event_Application_Paused", [this](const Value&) { Show(); });
  On("Event_Application_Resumed", [this](const Value&) { Hide(); });
}

void Pause::Show() {
  if (game_.engine.machine.editor) return;
  Widget::Show();
  scene.drag_layer().visible = false;  // what was in the hand lies in front even of the curtain
  if (game_.port->inDevices()) Rest(true);
}

void Pause::Hide() {
  if (game_.engine.machine.editor) return;
  if (state() != State::kHidden) Widget::Hide();
  scene.drag_layer().visible = true;
  if (game_.port->inDevices()) Rest(false);
}

void Pause::Rest(bool on) {
  // Two calls to Show may come before one Hide. The first answer is kept, since the second would
  // see the pause made here.
  if (on && !level_was_paused_) level_was_paused_ = game_.engine.level_paused();
  game_.engine.PauseLevel(on || std::exchange(level_was_paused_, std::nullopt).value_or(false));
  game_.engine.audio.PauseAll(on || game_.dialogs->HoldsFilm());
  for (const char* dialog : {"int_dialog_character", "int_dialog_story", "int_dialog_video"}) {
    // A dialog already at rest is inactive, so a repeated call doesn't list it twice.
    if (on && scene.Exists(dialog) && scene[dialog].active) resting_.push_back(dialog);
  }
  for (const char* dialog : resting_) scene[dialog].active = !on;
  if (!on) resting_.clear();
}

}  // namespace game
