#pragma once

#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game {

/// What the buttons around the scene do.
class Hud {
 public:
  explicit Hud(Game& game) : game_(game) {}

  void ButtonInfo_Click();
  void ButtonInfoHint_Click();
  void ButtonReset_Click();
  void ButtonSkip_Click(bool ready);
  void ButtonMap_Click();
  void Tutorial_Click(const std::string& button);
  void PanelNotification_Click(const std::string& type);
  void CheaterKeyPress(int key);

  std::string GetInfoText() const;
  std::optional<std::string> GetInfoLongText() const;

  bool HintsAllowed() const;
  bool SkipsAllowed() const;

  Callback ButtonInfoHintFunc;
  bool Panel_NotificationClk = false;

  /// What the running chapter does when a button of the tutorial bubble is clicked.
  struct Tutorial {
    Callback click, click_no;  // of the step that is shown; the second may be missing
    Callback disable, special_disable;
  };
  Tutorial tutorial;
  /// The player has found out by himself what this step would have told; not every chapter has one.
  void SkipTutorialStep(const std::string& step);

 private:
  PlaceModule* PuzzleOwner() const;  // of the place whose puzzle is played

  Game& game_;
};

}  // namespace game
