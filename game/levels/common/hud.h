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

  /// The chapter's answers to the tutorial bubble.
  std::function<void(const std::string& button)> tutorial;

 private:
  PlaceModule* PuzzleOwner() const;  // of the place whose puzzle is played

  Game& game_;
};

}  // namespace game
