// Small buttons that turn a click into a message and leave the action to others.
#pragma once

#include "game/shared/interface/widget.h"

namespace game {

class ClickButton : public Widget {
 public:
  ClickButton(Game& game, const std::string& name);
  void MouseDown();

 protected:
  virtual void Clicked() {}  // after the message, and all that it led to
};

/// The rules of the minigame that is open.
class InfoPlate : public ClickButton {
 public:
  explicit InfoPlate(Game& game) : ClickButton(game, "int_button_info") {}
  void Init(double depth) override;

  void Show(const std::string& minigame);
  void Hide();
  virtual void UpdateInfoAnim() = 0;  // the text has changed

  std::string ShowForGame;  // or "" while it isn't shown
};

/// Keeps the inventory open, or lets it hide by itself. Hangs in the inventory.
class LockButton : public ClickButton {
 public:
  explicit LockButton(Game& game);
  void Init(double depth) override;

  void SetLock(bool autohide);

 protected:
  virtual void LockAnim(bool autohide) = 0;
  void Clicked() override;
};

}  // namespace game
