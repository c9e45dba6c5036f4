/*
 * Draws the menu button. Presses go to MouseDown of ClickButton, and the pointer lights one of two
 * focus sprites. Which one is settled once, in Init, by whether the chapter replays.
 */
#include "game/shared/interface/click_button.h"
#include "game/shared/interface/looks.h"

namespace game::int_button_menu {
namespace {

class MenuLook : public ClickButton {
 public:
  explicit MenuLook(Game& game) : ClickButton(game, "int_button_menu") { DIRECTION = -1; }

  void Init(double depth) override {
    ClickButton::Init(depth);
    const bool secret_room = game_.chapter.Replays();
    BindButton(game_, {.zone = "obj_int_button_menu",
                       .press = [this] { MouseDown(); },
                       .lights = {secret_room ? "spr_int_button_menu_focus_scr"
                                              : "spr_int_button_menu_focus"},
                       .sound = "reserved/aud_guidance"});
  }

 private:
  // The extra piece of backing is there only while the screen is wide; the check is made anew at
  // each update.
  void WideScreenUpdate() override { scene["spr_int_button_menu_back_add"].visible = WideScreen(); }
};

const Registration kModule("assets/interface/int_button_menu/int_button_menu", Make<MenuLook>);

}  // namespace
}  // namespace game::int_button_menu
