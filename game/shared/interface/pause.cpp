#include "game/shared/interface/pause.h"

#include "game/levels/common/port/port.h"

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
  if (game_.port->inDevices()) Rest(true);
}

void Pause::Hide() {
  if (game_.engine.machine.editor) return;
  if (state() != State::kHidden) Widget::Hide();
  if (game_.port->inDevices()) Rest(false);
}

void Pause::Rest(bool on) {
  game_.engine.PauseLevel(on);
  game_.engine.audio.PauseAll(on);
  for (const char* dialog : {"int_dialog_character", "int_dialog_story", "int_dialog_video"}) {
    if (on && scene.Exists(dialog) && scene[dialog].active) resting_.push_back(dialog);
  }
  for (const char* dialog : resting_) scene[dialog].active = !on;
  if (!on) resting_.clear();
}

}  // namespace game
