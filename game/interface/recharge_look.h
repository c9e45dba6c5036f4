// What the hint button and the skip button show alike. Ready, small videos follow each other. While
// it recharges, one video fills in exactly that time.
#pragma once

#include "game/shared/interface/recharge_button.h"

namespace game {

class RechargeLook : public RechargeButton {
 protected:
  RechargeLook(Game& game, const Kind& kind);

  void ShowAnim(Callback end) override { Fade(0, 1, std::move(end)); }
  void HideAnim(Callback end) override { Fade(1, 0, std::move(end)); }
  void WideScreenUpdate() override;
  void ChangeToStatic() override;
  void ChangeToReload(bool from_begin, double full, double remain) override;
  void SetHardcore(bool hardcore) override;

  /// The light goes out; the display comes into sight when it has.
  void PlayBegin();

  /// "obj_int_button_hint_static" for "obj" and "static".
  Object& Part(const std::string& kind, const std::string& part) const;

  static constexpr double kFrames = 1439;  // of the display

 private:
  void Fade(double from, double to, Callback end);
  void PlayIdle();
};

}  // namespace game
