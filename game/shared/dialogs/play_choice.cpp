// Which story to play, and whether to continue it or to begin anew.
#include "game/levels/common/library.h"
#include "game/levels/common/port/port.h"
#include "game/shared/chapters.h"
#include "game/shared/dialogs/windows.h"
#include "game/shared/profiles.h"
#include "game/shared/save.h"

namespace game {
namespace {

// A click on a story either asks whether to reset it or hides the window and starts it. The
// question is answered later through a message that is registered once, so the story's name waits
// in a field until then.
class PlayChoice : public DialogWindow {
 public:
  PlayChoice(Game& game, Dialogs& dialogs) : DialogWindow(game, "playchoice") {
    dialogs.messages["reset"] = {.left = {"yes",
                                          [this] {
                                            game_.dialogs->Reset(resetprogress_);
                                            // Opening again fills the slots anew, since the reset
                                            // may have changed what is started or won.
                                            Open("");  // the player may come back to it
                                          }},
                                 .right = {"no"}};
  }

  void Open(const std::string&) override {
    // The second story appears once the first is won. Until then "std" stands alone in the middle
    // and "ext" is neither seen nor clicked.
    const bool won = game_.save.progress["std"].common.gamewin;
    Slot("std").pos_x = won ? -220 : 0;
    Slot("ext").pos_x = won ? 220 : 0;
    Slot("ext").visible = Slot("ext").input = won;
    for (const char* progress : {"std", "ext", "scr"}) Fill(progress);
  }

  void ButtonMouseDown(const std::string& button, const std::string& progress) override {
    if (button == "center") return Hide();
    const CommonRecord& common = game_.save.progress[progress].common;
    // A story that is won and has no game under way leads to the question as well, even by its
    // play button; there is nothing to continue in it.
    if (button == "reset" || (!common.gamestart && common.gamewin)) {
      resetprogress_ = progress;
      game_.dialogs->DialogWindowShow("common", "reset", true);
    } else {
      Hide();
      // The name is captured by value, for the start may run after this call has returned.
      game_.dialogs->DynamicStart([this, progress] {
        if (game_.port->inDevices()) game_.engine.services->Analytics(6, "");
        game_.dialogs->StartChapter(progress);
      });
    }
  }

 private:
  Object& Slot(const std::string& progress) const {
    return scene.Optional("spr_dialog_playchoice_" + progress);
  }

  void Fill(const std::string& progress) {
    const bool started = game_.save.progress[progress].common.gamestart;
    const std::string slot = Slot(progress).name();
    scene.Optional("txt_dialog_playchoice_" + progress + "_button_play").text =
        started ? "str_dialog_playchoice_continue" : "str_dialog_playchoice_play";
    scene.Optional(slot + "_miniback").res = Preview(progress, started);
    // The reset button and its "off" picture take turns: without a started game the button is
    // dead, the picture shows, and the caption below turns grey.
    scene.Optional(slot + "_button_reset").input = started;
    scene.Optional(slot + "_button_reset_off").visible = !started;

    Object& caption = scene.Optional("txt_dialog_playchoice_" + progress + "_button_reset");
    const auto [r, g, b] =
        started ? Library::ButtonTextColorLeave("playchoice") : Library::Colour{0.4, 0.4, 0.4};
    caption.color_r = r;
    caption.color_g = g;
    caption.color_b = b;
  }

  /// The place where the player stopped, or the first one. What a save names may be anything.
  std::string Preview(const std::string& progress, bool started) const {
    if (started) {
      const std::string room = game_.save.progress[progress].common.currentroom.value_or("");
      std::string picture = "assets/levels/" + game_.chapters->SavedChapter(progress) + "/" + room +
                            "/miniback" + game_.profiles->GetMinibackPostfixForRoom(room, progress);
      // A picture is used if it is found. A room that is missing or unknown falls through to the
      // entry room, just as a story that hasn't started does.
      if (game_.engine.assets.FindPicture(picture)) return picture;
    }
    return progress == "ext" ? "assets/levels/levelext/rm_entrypointext/miniback"
                             : "assets/levels/level/rm_entrypoint/miniback";
  }

  // The story that the open question is about; set before the message is shown.
  std::string resetprogress_;
};

}  // namespace

std::unique_ptr<DialogWindow> MakePlayChoice(Game& game, Dialogs& dialogs) {
  return std::make_unique<PlayChoice>(game, dialogs);
}

}  // namespace game
