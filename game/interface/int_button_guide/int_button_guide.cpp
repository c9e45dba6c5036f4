/*
 * Puts the guide button on screen: a press on its zone goes to MouseDown of ClickButton, which
 * does the work under the module name "int_button_guide".
 */
#include "game/levels/common/port/port.h"
#include "game/shared/interface/click_button.h"
#include "game/shared/interface/looks.h"

namespace game::int_button_guide {
namespace {

class GuideLook : public ClickButton {
 public:
  explicit GuideLook(Game& game) : ClickButton(game, "int_button_guide") { DIRECTION = 1; }

  void Init(double depth) override {
    ClickButton::Init(depth);
    BindButton(game_, {.zone = "obj_int_button_guide", .press = [this] { MouseDown(); }});
    // French alone gets 16; in other languages the label keeps the size it already has.
    if (game_.port->ios_lang() == "fr") scene["txt_int_button_guide"].fontsize = 16;
  }
};

const Registration kModule("assets/interface/int_button_guide/int_button_guide", Make<GuideLook>);

}  // namespace
}  // namespace game::int_button_guide
