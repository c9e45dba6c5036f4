// What the hint button and the skip button show alike. Ready, small videos follow each other. While
// it recharges, one video fills in exactly that time.
#pragma once

#include "game/shared/interface/looks.h"
#include "game/shared/interface/recharge_button.h"

namespace game {

class RechargeLook : public RechargeButton {
 protected:
  /// The parts that name two of its videos: the light that goes out, and the display that fills.
  RechargeLook(Game& game, const Kind& kind, const char* begin, const char* display);

  void ShowAnim(Callback end) override { Fade(root(), {0, 1}, std::move(end)); }
  void HideAnim(Callback end) override { Fade(root(), {1, 0}, std::move(end)); }
  void WideScreenUpdate() override;
  void ChangeToStatic() override;
  void ChangeToReload(bool from_begin) override;
  void SetHardcore(bool hardcore) override;

  /// The light goes out; the display comes into sight when it has.
  void PlayBegin();
  virtual void Filled(double /*share*/) {}  // the display has moved on

 private:
  void PlayIdle();
  void ReloadAnim();

  const char *begin_, *display_;
};

}  // namespace game
