// Films. Who opens the dialog starts and stops the film, and closes the dialog when it has ended.
#pragma once

#include <string>

#include "game/shared/interface/picture_dialog.h"

namespace game {

class DialogVideo : public PictureDialog {
 public:
  explicit DialogVideo(Game& game);
  void Init(double depth) override;

  /// Ignored while another film is shown. Without an object the film plays in the room below, and
  /// the dialog brings the way to skip and the subtitles. The scene can be clicked unless blocked.
  void Show(const std::string& object, bool block_input, const Callback& skip, double skip_delay);
  using PictureDialog::HideSubtitle;
  using PictureDialog::ShowSubtitle;
  std::optional<std::string> GetDialogVideoActive() const { return object_current(); }

 protected:
  void HideEnd() override;
};

}  // namespace game
