// The curtain falls between two acts.

#include "game/levels/common/port/port.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/pause.h"

namespace game::int_pause {
namespace {

class PauseLook : public Pause {
 public:
  using Pause::Pause;

 private:
  // A fade begun by HideAnim may still be running and would go on pulling alp towards 0, so it is
  // stopped before alp is set. There is no fade in: end is called at once.
  void ShowAnim(Callback end) override {
    curtain().StopAnimation("alp");
    curtain().alp = 1;
    curtain().input = !game_.port->inDevices();
    end();
  }

  void HideAnim(Callback end) override { Fade(curtain(), {1, 0}, std::move(end)); }

  Object& curtain() const { return scene["obj_int_pause_pause"]; }
};

const Registration kModule("assets/interface/int_pause/int_pause", Make<PauseLook>);

}  // namespace
}  // namespace game::int_pause
