#pragma once

#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game {

/// The HUD of a puzzle: no inventory, buttons for rules, reset and skip, and the skip's charge.
class Minigames {
 public:
  explicit Minigames(Game& game) : game_(game) {}

  /// True on the first entry. With `slow_skip` the skip takes about three times as long to charge.
  bool MiniGameShow(const std::string& name, bool slow_skip = false);
  /// With the sound of a win when it has just been won.
  bool MiniGameHide(const std::string& name, bool win_sound = false);

 private:
  struct BackGate {  // made harder to hit while the puzzle is played
    std::string gate;
    double inputrect_y;
  };
  void ShiftBackGate(const std::string& name);
  void RestoreBackGate();

  Game& game_;
  std::optional<BackGate> back_gate_;
};

}  // namespace game
