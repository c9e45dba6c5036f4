// What dialogs are made of. Their scene files only place a sprite for each button and check box;
// what is in it, how it glows and whom it tells of a click is the same everywhere.
#pragma once

#include <functional>
#include <string>

#include "game/shared/game.h"

namespace game {

/// Fits the frame "grd_dialog_NAME" to its size, and furnishes below the window
///   dialog_NAME_button_BUTTON  its text is the caption "txt_dialog_NAME_button_BUTTON"
///   dialog_NAME_CHECK_check    a box with a mark "spr_dialog_NAME_CHECK_check_light"
void FurnishDialog(Game& game, const std::string& name);

/// The glow of one thing under the pointer.
void GlowUnderPointer(Game& game, Object& zone, const std::string& light);

/// A knob on a rail "dialog_NAME_scroll". What the player drags is a wide handle that nobody sees:
/// that follows the pointer, and the knob keeps to the rail.
class Slider {
 public:
  Slider(Game& game, const std::string& name, double width, std::function<void(double x)> moved);

  void Put(double x);  // without telling
  double x() const;

  Callback dragged, dropped;

 private:
  void Move(double x);
  void PutHandle();

  Game& game_;
  const std::string handle_, knob_;
  const double width_;
  const std::function<void(double x)> moved_;
};

}  // namespace game
