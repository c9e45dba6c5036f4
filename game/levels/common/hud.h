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
  void ButtonInfoLong_Click();
  void ButtonInfoHint_Click();
  void ButtonReset_Click();
  void ButtonSkip_Click(bool ready);
  void SkipPuzzle();  // whether the button is ready or not
  void ButtonMap_Click();
  void Tutorial_Click(const std::string& button);
  void PanelNotification_Click(const std::string& type, int find = 0);  // opens where that lies
  void CheaterKeyPress(int key);

  std::string GetInfoText() const;
  std::optional<std::string> GetInfoLongText() const;
  void UpdateInfoText();  // a puzzle has come to a stage with other rules

  bool HintsAllowed() const;
  bool SkipsAllowed() const;

  Callback ButtonInfoHintFunc;
  bool Panel_NotificationClk = false;

  /// How the running chapter teaches the player, and what the buttons of the bubble do. Not every
  /// chapter has that.
  struct Tutorial {
    std::function<void(const std::string& step)> first;
    Callback click;     // of the step that is shown
    Callback click_no;  // where that has an answer of its own to "no"
    Callback disable, special_disable;
  };
  Tutorial tutorial;
  void TutorialFirst(const std::string& step);     // the player meets what it explains
  void SkipTutorialStep(const std::string& step);  // he has found it out by himself

 private:
  PlaceModule* PuzzleOwner() const;  // of the place whose puzzle is played

  Game& game_;
};

}  // namespace game
