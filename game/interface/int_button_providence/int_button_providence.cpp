// Switches the second sight on; from then on the mode binds the click itself (providence.h).

#include "game/levels/common/providence/providence.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/widget.h"
#include "game/shared/operations.h"

namespace game::int_button_providence {
namespace {

constexpr double kFade = 0.6;

class ProvidenceButton : public Widget {
 public:
  explicit ProvidenceButton(Game& game) : Widget(game, kProvidence) {}

  void Init(double depth) override {
    Widget::Init(depth);
    // These can be called by name from other modules. MouseDown is among them, so the second sight
    // can be started without a click on the zone.
    RegisterOperations(*this, {{"Show", &ProvidenceButton::Show},
                               {"Hide", &ProvidenceButton::Hide},
                               {"MouseDown", &ProvidenceButton::MouseDown}});
    BindButton(game_, {.zone = "obj_int_button_providence", .press = [this] { MouseDown(); }});
  }

 private:
  // No state is kept here: the button only asks "common_impl" by name to start the mode, and
  // whether it is already on is not checked.
  void MouseDown() { CallIfLoaded(game_, "common_impl", "StartProvidence"); }
  // Both fades move the whole root between fixed ends, 0 and 1, over the full 0.6 s, whatever the
  // alpha was before. The end callback travels with the fade, so whoever waits for it waits for
  // the picture too.
  void ShowAnim(Callback end) override { Fade(root(), {0, 1, kFade, 2}, std::move(end)); }
  void HideAnim(Callback end) override { Fade(root(), {1, 0, kFade, 2}, std::move(end)); }
};

const Registration kModule("assets/interface/int_button_providence/int_button_providence",
                           Make<ProvidenceButton>);

}  // namespace
}  // namespace game::int_button_providence
