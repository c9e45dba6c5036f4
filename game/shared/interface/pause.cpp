#include "game/shared/interface/pause.h"

#include "game/levels/common/port.h"
#include "game/shared/interface/dialog_character.h"
#include "game/shared/interface/dialog_story.h"
#include "game/shared/interface/iface.h"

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
  Iface& iface = *game_.iface;
  if (const auto film = iface.GetDialogVideoActive()) {
    if (on) {
      scene[*film].PauseVideo();
    } else {
      scene[*film].ResumeVideo();
    }
  }
  if (on) {
    for (Widget* dialog :
         {static_cast<Widget*>(iface.dialog_character), static_cast<Widget*>(iface.dialog_story)}) {
      if (dialog && dialog->root().active) resting_.push_back(dialog);
    }
  }
  for (Widget* dialog : resting_) dialog->root().active = !on;
  if (!on) resting_.clear();
}

}  // namespace game
