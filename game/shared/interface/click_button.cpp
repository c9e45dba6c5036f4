/*
 * Turns a press on a small button into its message, with sounds and an analytics report where the
 * table has them. MouseDown finds the row by the widget's own name, sends the message and then
 * calls Clicked, which the inventory's lock overrides to open or close the inventory. The info
 * plate and the lock enter themselves in iface during Init, so they can be reached there only
 * afterwards.
 */
#include "game/shared/interface/click_button.h"

#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/iface.h"

namespace game {
namespace {

// An empty sound means none and 0 means no report. The sounds are tested by their first character,
// so they must not be null.
struct Click {
  std::string_view button;
  const char* message;
  const char* sound_before = "";
  const char* sound_after = "";
  int analytics = 0;  // on phones
};

constexpr Click kClicks[] = {
    {.button = "int_button_guide", .message = "Event_ButtonGuide_Click", .analytics = 17},
    {.button = "int_button_info",
     .message = "Event_ButtonInfo_Click",
     .sound_before = "reserved/aud_hint_txt_sfx"},
    {.button = "int_button_lock", .message = "Event_ButtonLock_Click"},
    {.button = "int_button_map",
     .message = "Event_ButtonMap_Click",
     .sound_after = "reserved/aud_openmap"},
    {.button = "int_button_menu",
     .message = "Event_ButtonMenu_Click",
     .sound_before = "reserved/aud_click_menu"},
    {.button = "int_button_reset", .message = "Event_ButtonReset_Click"},
};

}  // namespace

ClickButton::ClickButton(Game& game, const std::string& name) : Widget(game, name) {
  RegisterOperations(*this, {{"MouseDown", &ClickButton::MouseDown}});
}

// A name without a row sends nothing, yet Clicked still runs.
void ClickButton::MouseDown() {
  for (const Click& click : kClicks) {
    if (click.button != module_name()) continue;
    if (click.analytics && game_.port->inDevices()) {
      game_.engine.services->Analytics(click.analytics, "");
    }
    if (*click.sound_before) game_.sounds->SoundSfx(click.sound_before);
    game_.engine.messages.Send(click.message);
    if (*click.sound_after) game_.sounds->SoundSfx(click.sound_after);
  }
  Clicked();
}

// --- the info plate

void InfoPlate::Init(double depth) {
  ClickButton::Init(depth);
  game_.iface->button_info = this;
}

// Only the step from no minigame to one shows the widget. Going from "a" to "b" just changes the
// name.
void InfoPlate::Show(const std::string& minigame) {
  if (std::exchange(ShowForGame, minigame).empty()) Widget::Show();
}

// The name is cleared so that the next Show brings the widget up again.
void InfoPlate::Hide() {
  ShowForGame.clear();
  Widget::Hide();
}

// --- the inventory's lock

LockButton::LockButton(Game& game) : ClickButton(game, "int_button_lock") {
  holder_ = "obj_int_inventory_lock";
}

void LockButton::Init(double depth) {
  ClickButton::Init(depth);
  game_.iface->button_lock = this;
}

void LockButton::SetLock(bool autohide) {
  LockAnim(autohide);
  game_.engine.messages.Send("Event_Inventory_Lock_Change", {{"changeto", autohide}});
}

/// The message has turned the lock by now.
void LockButton::Clicked() {
  // So this reads the new state: autohide just switched on closes the inventory, switched off
  // opens it.
  if (game_.iface->InventoryAutoHideGet()) {
    game_.iface->InventoryClose();
  } else {
    game_.iface->InventoryOpen();
  }
}

}  // namespace game
