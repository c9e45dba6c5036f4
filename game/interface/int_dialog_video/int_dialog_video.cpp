// A film fills the screen. The lantern of the hints goes out for it.

#include "game/interface/dialog_look.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/dialog_video.h"

namespace game::int_dialog_video {
namespace {

class VideoLook : public DialogLook<DialogVideo> {
 public:
  using DialogLook::DialogLook;

 private:
  Object& Lantern() const { return scene.Optional("obj_int_button_hint_impl"); }

  void ShowAnim(Callback end) override {
    Lantern().active = false;
    DialogLook::ShowAnim(std::move(end));
  }

  void HideAnim(Callback end) override {
    HideSubtitle();
    game_.sounds->SoundVoiceStop();
    DialogLook::HideAnim([this, end = std::move(end)] {
      end();
      Lantern().active = true;
    });
  }
};

const Registration kModule("assets/interface/int_dialog_video/int_dialog_video", Make<VideoLook>);

}  // namespace
}  // namespace game::int_dialog_video
