// A playbill.

#include "game/shared/interface/dialog.h"

namespace game::int_dialog {
namespace {

// Stands by itself on Dialog; the template of the same name in dialog_look.h is not used here.
class DialogLook : public Dialog {
 public:
  explicit DialogLook(Game& game) : Dialog(game) {
    box_ = {.corner = {91, 91}, .border = {80, 80}, .least = {220, 150}, .most = {440, 500}};
  }

  void Init(double depth) override {
    Dialog::Init(depth);
    scene["obj_dialog_transpanent"].on_press = [this](const engine::Pointer&) { MouseDown(); };
  }

 private:
  void ShowAnim(Callback end) override { Fade(root(), {0, 1, 0.3, 2}, std::move(end)); }
  // Starts from the present alpha: closed while it has only reached 0.4, the dialog fades from
  // there and doesn't flash up to 1 first.
  void HideAnim(Callback end) override { Fade(root(), {root().alp, 0, 0.3, 2}, std::move(end)); }
};

const Registration kModule("assets/interface/int_dialog/int_dialog", Make<DialogLook>);

}  // namespace
}  // namespace game::int_dialog
