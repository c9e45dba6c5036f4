// The hint button and the skip button: each is ready or recharging. How long that takes follows the
// game mode, and the share that is left goes into the save table.
#pragma once

#include "game/shared/interface/widget.h"

namespace game {

class RechargeButton : public Widget {
 public:
  void Init(double depth) override;

  /// Starts a recharge with this share of it still to run, in whole seconds; with none the button
  /// is ready.
  void Reload(double fraction);
  double GetTime() const;  // the share still to run; more than 1 while the button goes out
  void UpdateGameMode(int mode, int realmode);
  void MouseDown();  // tells the game whether the button was ready, and leaves the rest to it

  /// The skin shows that a hint was given, right after the recharge has begun.
  virtual void StartAnimReloadBegin() {}

 protected:
  struct Kind;
  static const Kind kHint, kSkip;
  RechargeButton(Game& game, const Kind& kind);

  // --- the look
  virtual void ChangeToStatic() = 0;  // ready
  virtual void ChangeToReload(bool from_begin) = 0;
  virtual void SetHardcore(bool hardcore) = 0;  // the mode knows no hints or no skips
  double RELOAD_BEGIN_ANIM_TIME = 0;            // of a full recharge, before the display fills

 private:
  double FullTime() const;
  Object& timer() const;

  const Kind& kind_;
  bool charging_ = false;
  double full_ = 0;  // seconds that the display takes
};

}  // namespace game
