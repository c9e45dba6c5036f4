// A medal with what was won in the middle, growing out of the light.

#include <numbers>

#include "game/levels/common/library.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/dialog_ho.h"
#include "game/shared/interface/looks.h"

namespace game::int_dialog_ho {
namespace {

constexpr double SHOW_ANIM_TIME = 0.6;
constexpr const char *kButton = "obj_int_dialog_ho_button", *kLabel = "txt_int_dialog_ho_button";
constexpr const char* kRays = "spr_int_dialog_ho_rays";

// Button, medal and the field around them all end in MouseDown, so there is one way to close the
// dialog however the player clicks. Opening and closing share Grow, run in opposite directions.
class DialogHoLook : public DialogHo {
 public:
  using DialogHo::DialogHo;

  void Init(double depth) override {
    DialogHo::Init(depth);
    game_.library->SetButtonTextColor({{kLabel, 24}}, {.outline = 1});
    BindButton(game_, {.zone = kButton, .press = [this] { MouseDown(); }});
    Object& button = scene[kButton];
    // BindButton has to come before this. The handler found here is kept in light and called
    // first, and the text colour is added to it. Bound afterwards, the button could lose the
    // colour again.
    button.on_enter = [this, light = button.on_enter](const engine::Pointer& pointer) {
      light(pointer);
      Paint(Library::ButtonTextColorEnter());
    };
    button.on_leave = [this, light = button.on_leave](const engine::Pointer& pointer) {
      light(pointer);
      Paint(Library::ButtonTextColorLeave());
    };
    scene["spr_int_dialog_ho"].on_press = [this](const engine::Pointer&) { MouseDown(); };
    BindWayOut(game_, scene["obj_int_dialog_ho_exit"], [this] { MouseDown(); });
  }

 private:
  void Paint(const Library::Colour& colour) {
    Object& label = scene[kLabel];
    label.color_r = colour[0];
    label.color_g = colour[1];
    label.color_b = colour[2];
  }

  void ShowAnim(Callback end) override {
    game_.sounds->SoundSfx("reserved/aud_ho_win");
    // One turn takes 40 seconds, 9 degrees in each. It ends at the angle where it began, so it can
    // go round again without a visible jump.
    scene[kRays].Animate("ang", {{.a = 0}, {.time = 40, .a = 2 * std::numbers::pi}}, {}, true);
    Grow(0, 1, 2, std::move(end));
  }
  void HideAnim(Callback end) override { Grow(1, 0, 1, std::move(end)); }

  /// Small as it is at one end of the way, it is unseen in that half.
  void Grow(double from, double to, int ease, Callback end) {
    // Only the scale carries the callback. Both tracks last 0.6 s, so the picture has reached its
    // final alp by then too.
    scene["obj_int_dialog_ho_root"].Animate(
        "scale_xy",
        {{.a = from, .b = from}, {.time = SHOW_ANIM_TIME, .ease = ease, .a = to, .b = to}},
        std::move(end));
    // On the way in alp stays 0 until 0.3 s and reaches 1 at 0.6 s. On the way out it falls from 1
    // to 0 by 0.3 s and stays there while the medal goes on shrinking.
    skin().Animate("alp", {{.a = from},
                           {.time = SHOW_ANIM_TIME / 2, .ease = ease, .a = 0},
                           {.time = SHOW_ANIM_TIME, .ease = ease, .a = to}});
  }
};

const Registration kModule("assets/interface/int_dialog_ho/int_dialog_ho", Make<DialogHoLook>);

}  // namespace
}  // namespace game::int_dialog_ho
