// The close-up grows out of its item's slot and goes back into it.

#include "game/levels/common/motion/anim.h"
#include "game/shared/interface/complex_inv.h"
#include "game/shared/interface/looks.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"

namespace game::int_complex_inv {
namespace {

constexpr double SHOW_ANIM_TIME = 0.5, SKIP_MOUSE_OVER_ANIM_TIME = 0.5;

class ComplexInvLook : public ComplexInv {
 public:
  using ComplexInv::ComplexInv;

  void Init(double depth) override {
    ComplexInv::Init(depth);
    const std::string skin = "int_complex_inv_impl_";
    // The backdrop, the close button and the exit all do the same: they hide the close-up.
    const auto press = [this](const engine::Pointer&) { Hide(); };
    scene["spr_" + skin + "back"].on_press = press;
    // The first entry spells out the tuple type and the second follows it. The handlers below copy
    // light and cursor, because this list is gone when the loop ends, long before the pointer
    // comes.
    for (const auto& [zone, light, cursor] :
         {std::tuple{"btn_" + skin + "close", "spr_" + skin + "close_focus", CURSOR_HAND},
          {"obj_" + skin + "exit", "spr_" + skin + "exit_focus", CURSOR_DOWN}}) {
      scene[zone].on_press = press;
      scene[zone].on_enter = [this, light, cursor](const engine::Pointer&) {
        Hover(light, true, cursor);
      };
      scene[zone].on_leave = [this, light](const engine::Pointer&) {
        Hover(light, false, CURSOR_DEFAULT);
      };
    }
  }

 private:
  void Hover(const std::string& light, bool on, int cursor) {
    game_.engine.ChooseCursor(cursor);
    game_.anim->Light(light, on, {.time = SKIP_MOUSE_OVER_ANIM_TIME, .ease = on ? 2 : 1});
  }

  void ShowAnim(Callback end) override {
    // The surroundings take 0.5 * 0.75 = 0.375 s and so stand before the picture has reached its
    // full size at 0.5 s. The end callback goes with this shorter fade.
    Fade(root(), {0, 1, SHOW_ANIM_TIME * 0.75, 2}, std::move(end));
    Object& picture = scene[GetCurrentName()];
    // A window of 1366 by 768 around the picture's own middle: 683 and 384 are the halves. What
    // reaches beyond it is cut off.
    picture.croprect_x = -683;
    picture.croprect_y = -384;
    picture.croprect_w = 1366;
    picture.croprect_h = 768;
    picture.croprect_on = true;
    Grow(0, 1, InSlot(), {});
  }

  // The way back runs for the full 0.5 s on both sides, so the picture is in its slot when the
  // fade is over.
  void HideAnim(Callback end) override {
    Fade(root(), {1, 0, SHOW_ANIM_TIME, 1}, std::move(end));
    Grow(1, 0, {}, InSlot());
  }

  // Size and place run side by side with the same time and ease, which keeps the picture on a
  // straight way between slot and middle. The first key of each sets the start outright, so
  // whatever size or place the picture had before is dropped. An empty Point is the middle.
  void Grow(double from_size, double to_size, Point from, Point to) {
    Object& picture = scene[GetCurrentName()];
    picture.Animate("scale_xy", {{.a = from_size, .b = from_size},
                                 {.time = SHOW_ANIM_TIME, .ease = 2, .a = to_size, .b = to_size}});
    picture.Animate("pos_xy", {{.a = from.x, .b = from.y},
                               {.time = SHOW_ANIM_TIME, .ease = 2, .a = to.x, .b = to.y}});
  }

  /// Where the item lies, seen from the middle. An item that has gone leaves the middle of the
  /// edge.
  Point InSlot() const {
    // The picture's name is shortened twice to get the part that the slot's name ends in.
    const Object& slot = scene["hub_int_inventory_" + ShortName(ShortName(GetCurrentName()))];
    // A slot at x 300 gives 36, and one at 264 lies right below the middle. The 384 is half the
    // height of the window that ShowAnim cuts, so the picture comes from its edge.
    return {slot.exists() ? slot.pos_x - 264 : 0, 384};
  }
};

const Registration kModule("assets/interface/int_complex_inv/int_complex_inv",
                           Make<ComplexInvLook>);

}  // namespace
}  // namespace game::int_complex_inv
