/*
 * Puts a way to skip and subtitles around a film that others play. Show keeps a device awake and
 * sets whether the scene below is blocked, and HideEnd lets the device sleep again. Subtitles come
 * through Command_Subtitle or by direct calls.
 */
#include "game/shared/interface/dialog_video.h"

#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/iface.h"

namespace game {

DialogVideo::DialogVideo(Game& game) : PictureDialog(game, "int_dialog_video") {
  RegisterOperations(*this, {{"GetDialogVideoActive", &DialogVideo::GetDialogVideoActive}});
}

void DialogVideo::Init(double depth) {
  PictureDialog::Init(depth);
  game_.iface->dialog_video = this;
  On("Command_Subtitle", [this](const Value& record) {
    if (engine::IsSet(engine::Field(record, "show"))) {
      ShowSubtitle(engine::AsString(engine::Field(record, "text_id")).value_or(""));
    } else {
      HideSubtitle();
    }
  });
}

void DialogVideo::Show(const std::string& object, bool block_input, const Callback& skip,
                       double skip_delay) {
  if (IsOpen()) return;
  if (game_.port->inDevices()) game_.engine.services->KeepAwake(true);
  Part("obj", "input").input = block_input;
  Open(
      object,
      [this, skip] {
        // Without a callback there is nothing to skip, so the sound stays out too.
        if (!skip) return;
        game_.sounds->SoundVid();
        skip();
      },
      skip_delay);
  ReportShown();
}

void DialogVideo::HideEnd() {
  // This waits for the end of the closing, so the device stays awake while the dialog is still on
  // its way out.
  if (game_.port->inDevices()) game_.engine.services->KeepAwake(false);
  PictureDialog::HideEnd();
}

}  // namespace game
