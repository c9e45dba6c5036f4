// A lantern. A hint blows out its flame, and the light rises again in the glass.

#include "game/interface/recharge_look.h"
#include "game/levels/common/sound.h"

namespace game {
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
    Part("tmr", "on").StopTimer();
    sounded_ = false;
    RechargeLook::ChangeToStatic();
  }

  /// Nearly ready: once in a recharge, also when the game mode changes on the way.
  void ChangeToReload(bool from_begin) override {
    RechargeLook::ChangeToReload(from_begin);
    if (sounded_) return;
    constexpr double kShare = 1368 / kFrames;
    Part("tmr", "on").StartTimer(GetTimeRemain() - (1 - kShare) * GetTimeFull(), [this] {
      game_.sounds->SoundSfx("reserved/aud_hinton");
      sounded_ = true;
    });
  }

  bool sounded_ = false;
};

const Registration kModule("assets/interface/int_button_hint/int_button_hint", Make<HintLook>);

}  // namespace
}  // namespace game
