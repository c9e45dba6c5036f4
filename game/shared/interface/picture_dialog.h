// What the dialogs that tell the story have in common: people who speak, a film, a memory. Each
// shows something that its caller brings along, and there is always a way to skip. From the start a
// dialog takes every click on the scene below; its own buttons wait until it is there.
#pragma once

#include <optional>
#include <string>

#include "game/shared/interface/widget.h"

namespace game {

class PictureDialog : public Widget {
 public:
  void Init(double depth) override;
  void Hide();  // when it is open
  void SkipClick();

  /// What it shows, until that has faded away.
  const std::optional<std::string>& object_current() const { return object_current_; }

 protected:
  PictureDialog(Game& game, const std::string& name);

  /// The skip button comes so many seconds after the dialog, or with it.
  void Open(const std::string& object, Callback skip, double skip_delay = 0);
  void SetSkip(Callback skip) { skip_func_ = std::move(skip); }
  void ReportShown();  // on phones

  void ShowSubtitle(const std::string& text);
  void HideSubtitle();

  void SetInput(bool on) override;
  void ShowEnd() override;
  void HideEnd() override;

  // --- the look
  virtual void SkipShowAnim(Callback end) = 0;
  virtual void SubtitleAnim(bool on) = 0;

 private:
  void FitInput(const char* button);

  std::optional<std::string> object_current_;
  Callback skip_func_;
  double skip_delay_ = 0;
};

}  // namespace game
