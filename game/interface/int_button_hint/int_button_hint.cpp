// A lantern. A hint blows out its flame, and the light rises again in the glass.

#include <utility>

#include "game/interface/recharge_look.h"
#include "game/levels/common/sound/sound.h"

namespace game::int_button_hint {
namespace {

class HintLook : public RechargeLook {
 public:
  explicit HintLook(Game& game) : RechargeLook(game, kHint, "close", "loader") {
    RELOAD_BEGIN_ANIM_TIME = 1.5;
  }

  void Init(double depth) override {
    RechargeLook::Init(depth);
    BindButton(game_, {.zone = "obj_int_button_hint_button", .press = [this] { MouseDown(); }});
  }

  void StartAnimReloadBegin() override {
    PlayBegin();
    game_.sounds->SoundSfx("reserved/aud_hint");
  }

 private:
  void ChangeToStatic() override {
    sounded_ = false;
    RechargeLook::ChangeToStatic();
  }

  /// Nearly ready: once in a recharge, also when the game mode changes on the way.
  void Filled(double share) override {
    if (share < 0.95 || std::exchange(sounded_, true)) return;
    game_.sounds->SoundSfx("reserved/aud_hinton");
  }

  bool sounded_ = false;
};

const Registration kModule("assets/interface/int_button_hint/int_button_hint", Make<HintLook>);

}  // namespace
}  // namespace game::int_button_hint
