// A padlock on the rail of the inventory: open while the shelf comes and goes, closed to hold it.

#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/click_button.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"

namespace game::int_button_lock {
namespace {

class LockLook : public LockButton {
 public:
  using LockButton::LockButton;

  void Init(double depth) override {
    LockButton::Init(depth);
    BindButton(game_, {.zone = "obj_int_button_lock",
                       .press = [this] { Press(); },
                       .lights = {"spr_int_button_lock_light"}});
  }

 private:
  void Press() {
    const bool autohide = game_.iface->InventoryAutoHideGet();
    game_.sounds->SoundSfx(autohide ? "reserved/aud_inv_lock" : "reserved/aud_inv_unlock");
    MouseDown();
  }

  void LockAnim(bool autohide) override {
    scene["spr_int_button_lock"].alp = autohide;
    scene["spr_int_button_lock_1"].alp = !autohide;
  }
};

const Registration kModule("assets/interface/int_button_lock/int_button_lock", Make<LockLook>);

}  // namespace
}  // namespace game::int_button_lock
