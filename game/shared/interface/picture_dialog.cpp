/*
 * Holds the common course of the story dialogs. Open attaches the caller's picture and shows the
 * dialog, ShowEnd brings a delayed skip button, and HideEnd reports the result, detaches the
 * picture and forgets the callback. SkipClick doesn't close anything itself but leaves that to the
 * callback.
 */
#include "game/shared/interface/picture_dialog.h"

#include "game/levels/common/port/port.h"
#include "game/shared/interface/iface.h"

namespace game {

PictureDialog::PictureDialog(Game& game, const std::string& name) : Widget(game, name) {
  RegisterOperations(*this, {{"SkipClick", &PictureDialog::SkipClick}});
}

void PictureDialog::Init(double depth) {
  Widget::Init(depth);
  root().input = false;
  game_.port->skip_click = false;
}

void PictureDialog::Open(const std::string& object, Callback skip, double skip_delay) {
  if (object_current_ != object && object_current_) scene.Optional(*object_current_).Detach();
  object_current_ = object;
  skip_func_ = std::move(skip);
  // Set before Show, because SetInput and ShowEnd choose by it how the skip button appears.
  skip_delay_ = skip_delay;

  root().input = true;
  Object& button = Part("obj", "skip");
  // A fade still running from the last time would overwrite the full alpha set next.
  button.StopAnimation("alp");
  button.alp = 1;
  button.visible = skip_delay == 0;
  FitInput("skip");
  FitInput("continue");
  Object& picture = scene.Optional(object);
  picture.pos_z = -1000;
  picture.AttachTo(root());
  Show();
}

/// A button is as large as its label, which ends where the button stands.
void PictureDialog::FitInput(const char* button) {
  // A label of 80 by 20 gives an area from -90 to 10 across and from -15 to 15 down.
  const engine::Size label = Part("txt", button).DrawnSize();
  Part("obj", button)
      .SetInputRect({-(label.w + 10), -(label.h + 10) / 2, label.w + 20, label.h + 10});
}

void PictureDialog::SetInput(bool on) {
  if (!on) Part("tmr", "skip").StopTimer();
  Part("obj", "continue").input = on;
  Part("obj", "skip").input = on && skip_delay_ == 0;
}

void PictureDialog::ShowEnd() {
  if (skip_delay_ == 0) return;
  Part("tmr", "skip").StartTimer(skip_delay_, [this] {
    Part("obj", "skip").visible = true;
    // The dialog may have been closed during the animation; then the button must stay dead.
    SkipShowAnim([this] { Part("obj", "skip").input = IsOpen(); });
  });
}

void PictureDialog::Hide() {
  if (!IsOpen()) return;
  if (Part("obj", "continue")) game_.iface->turns.Told();  // a film has no "Go on"
  Widget::Hide();
}

void PictureDialog::HideEnd() {
  // Reads the flag and clears it, so the next dialog doesn't count as skipped.
  const char* skipped = std::exchange(game_.port->skip_click, false) ? "yes" : "no";
  if (game_.port->inDevices()) game_.engine.services->Analytics(12, *object_current_, skipped);
  root().input = false;
  scene.Optional(*object_current_).Detach();
  object_current_.reset();
  skip_func_ = {};
}

void PictureDialog::SkipClick() {
  if (!IsOpen()) return;
  game_.port->skip_click = true;
  // Runs a copy, since the callback may replace or clear skip_func_ while it is running.
  if (const Callback skip = skip_func_) skip();
}

// Needs a current object, so it may be called from Open until HideEnd.
void PictureDialog::ReportShown() {
  if (game_.port->inDevices()) game_.engine.services->Analytics(11, *object_current_);
}

void PictureDialog::ShowSubtitle(const std::string& text) {
  Part("txt", "subtitle").text = text;
  SubtitleAnim(true);
}

void PictureDialog::HideSubtitle() { SubtitleAnim(false); }

}  // namespace game
