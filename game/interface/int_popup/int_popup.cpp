// A luggage label that grows out of the pointer.

#include "game/shared/interface/popup.h"

namespace game::int_popup {
namespace {

class PopupLook : public Popup {
 public:
  explicit PopupLook(Game& game) : Popup(game) {
    box_ = {.corner = {67, 49}, .border = {50, 0}};
    offset_ = {20, 20};
  }

 private:
  // The label travels from from_ to to_ while it grows. Only Grow gets the end, so that it is
  // called once and not by both animations.
  void ShowAnim(Callback end) override {
    root().Animate("pos_xy", {{.ease = 1, .a = from_.x, .b = from_.y},
                              {.time = kTime, .ease = 1, .a = to_.x, .b = to_.y}});
    Grow(0, 1, 1, std::move(end));
  }
  void HideAnim(Callback end) override { Grow(1, 0, 2, std::move(end)); }

  // Scale and opacity run side by side with the same time and ease, so they finish together. The
  // end hangs on the fade alone; giving it to both would call it twice.
  void Grow(double from, double to, int ease, Callback end) {
    root().Animate("scale_xy", {{.ease = ease, .a = from, .b = from},
                                {.time = kTime, .ease = ease, .a = to, .b = to}});
    Fade(root(), {from, to, kTime, ease}, std::move(end));
  }

  static constexpr double kTime = 0.2;
};

const Registration kModule("assets/interface/int_popup/int_popup", Make<PopupLook>);

}  // namespace
}  // namespace game::int_popup
