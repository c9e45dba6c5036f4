/*
 * Draws the reset button and makes it known to the shared interface, through which other code can
 * reach it. Presses go to MouseDown of ClickButton. Showing and hiding light the skin up and down,
 * and the end callback is handed on with the light.
 */
#include "game/levels/common/motion/anim.h"
#include "game/shared/interface/click_button.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"

namespace game::int_button_reset {
namespace {

class ResetLook : public ClickButton {
 public:
  explicit ResetLook(Game& game) : ClickButton(game, "int_button_reset") {}

  void Init(double depth) override {
    ClickButton::Init(depth);
    // Set only here, so before Init the interface doesn't know this button.
    game_.iface->button_reset = this;
    BindButton(game_, {.zone = "obj_int_button_reset", .press = [this] { MouseDown(); }});
  }

 private:
  void ShowAnim(Callback end) override {
    game_.anim->Light(skin().name(), true, {.end = std::move(end)});
  }
  void HideAnim(Callback end) override {
    game_.anim->Light(skin().name(), false, {.end = std::move(end)});
  }
};

const Registration kModule("assets/interface/int_button_reset/int_button_reset", Make<ResetLook>);

}  // namespace
}  // namespace game::int_button_reset
