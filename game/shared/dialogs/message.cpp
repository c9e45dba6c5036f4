// Short messages: the dialog with all its rows, the notice about the screen, and the consent.
#include <algorithm>
#include <filesystem>

#include "game/levels/common/port/port.h"
#include "game/shared/dialogs/windows.h"
#include "game/shared/interface/looks.h"
#include "game/shared/navigation.h"
#include "platform/phone.h"

namespace game {
namespace {

using Side = std::pair<const char*, Message::Button Message::*>;
// Limits for the drawn words, by which Open shrinks a long text.
constexpr engine::Size kRoom{530, 150};  // for the words of a message
// Ties the name of each button on the screen to its member in Message, so that filling and
// answering go through the same table.
constexpr Side kSides[] = {
    {"left", &Message::left}, {"center", &Message::center}, {"right", &Message::right}};

// Shows one row of messages at a time. Open remembers the row, and a click looks up its answer
// there.
class MessageDialog : public DialogWindow {
 public:
  // Runs while Dialogs is still being constructed, and therefore fills the rows through the
  // argument.
  MessageDialog(Game& game, Dialogs& dialogs) : DialogWindow(game, "common"), dialogs_(dialogs) {
    const Message::Button ok{"ok"}, no{"no"};
    // Marks a failed save as told, which ends the waiting in TellOfFailedSave. A state other than
    // kFails is left alone, so a late "ok" can't overwrite it.
    const Message::Button told{"ok", [&game] {
                                 if (game.run.saving == Run::Saving::kFails)
                                   game.run.saving = Run::Saving::kFailsAndTold;
                               }};
    dialogs.messages = {
        {"noaudio",
         {.center = {"ok",
                     [&game, &dialogs] {
                       // Windows are allowed again before the profile is checked, since
                       // SoundDeviceCheck had turned them off for this message.
                       game.is_enabled_show_window = true;
                       dialogs.CheckProfile();
                     }}}},
        {"corrupt",
         {.center = {"ok",
                     [&game, &dialogs] {
                       // With no profile left the player has to make one. Otherwise the launch
                       // goes on with the current one.
                       if (game.engine.profiles.names().empty()) {
                         dialogs.DialogWindowShow("addprofile", "new");
                       } else {
                         dialogs.CheckProfile();
                       }
                     }}}},
        {"notsaved", {.center = told}},
        {"notdone", {.center = told}},
        {"quit",
         {.left = {"yes", [&game, &dialogs] { dialogs.Leave([&game] { game.engine.Quit(); }); }},
          .right = no}},
        {"nopage", {.center = ok}},
        {"thxplaying", {.center = ok}},
        {"fpscheck",
         {.left = {"yes", [&game] { game.engine.settings.Set("perfmode", 1); }}, .right = no}},
        {"complete_std", {.center = ok}},
        {"personaldata",
         {.left = {"loaddata", [&game] { game.dialogs->DialogWindowShow("common", "loaddata"); }},
          .right = {"deletedata", [this] { DeleteData(); }}}},
        {"loaddata", {.center = ok}},
    };
  }

  void Open(const std::string& row) override {
    current_ = row;
    Object& text = scene["txt_dialog_common"];
    const bool about_data = row == "loaddata";
    // On a device the text is the player's own data and is drawn raw. Elsewhere it is the key of a
    // row, with the full path of the saves as its parameter.
    text.disprawtext = about_data && game_.port->inDevices();
    text.text = text.disprawtext ? game_.engine.phone->PersonalData() : "str_dialog_common_" + row;
    text.param0 = about_data ? std::filesystem::absolute(game_.engine.options.saves).string() : "";
    engine::Rect words;
    text.DrawnArea(words);
    // A path can be long, and ends a line only at its blanks.
    text.scale_x = text.scale_y = std::min({1.0, kRoom.w / words.w, kRoom.h / words.h});
    for (const auto& [side, button] : kSides) {
      // A row that isn't in messages makes at() throw, so a new message needs its entry before it
      // is shown.
      const std::string& caption = (dialogs_.messages.at(row).*button).text;
      ShowButton(side, caption, row == "personaldata" ? 17 : 20);
    }
  }

  void ButtonMouseDown(const std::string& side, const std::string&) override {
    for (const auto& [name, button] : kSides) {
      if (side != name) continue;
      // The answer is copied and the window hidden before it runs, because it may show this same
      // dialog again with another row, as "loaddata" does. Hiding afterwards would close the new
      // message.
      const Callback answer = (dialogs_.messages.at(current_).*button).func;
      Hide();
      if (answer) answer();
    }
  }

  /// The only answer counts as given: the checks of a launch wait for it.
  void Back() override { ButtonMouseDown("center", ""); }

 private:
  void ShowButton(const std::string& side, const std::string& caption, double size) {
    Object& button = Button(side);
    button.visible = button.input = !caption.empty();
    // A hidden button keeps its old caption, which the next row that uses it replaces.
    if (caption.empty()) return;
    Object& text = scene["txt_dialog_common_button_" + side];
    text.text = "str_common_" + caption;
    text.fontsize = size;
  }

  void DeleteData() {
    // Data and consent are removed on a device only; the way back to the intro is taken on each
    // platform.
    if (game_.port->inDevices()) {
      game_.engine.phone->DeletePersonalData();
      game_.engine.phone->SetConsent(false);
    }
    game_.navigation->GotoRoom("rm_intro");
  }

  Dialogs& dialogs_;
  // The row shown last, in which ButtonMouseDown looks for the answer.
  std::string current_;
};

/// The screen can't be changed as somebody wishes.
class ToggleScreen : public DialogWindow {
 public:
  explicit ToggleScreen(Game& game) : DialogWindow(game, "togglescreen") {}

  void Open(const std::string& kind) override {
    scene["txt_dialog_togglescreen"].text =
        kind == "wide" ? "str_dialog_widescreen" : "str_dialog_fullscreen";
  }
  // The window only tells something, so whichever button is pressed is the way out.
  void ButtonMouseDown(const std::string&, const std::string&) override { Back(); }
  void Back() override {
    Hide();
    // Goes on with the launch when this window had interrupted it. Once the sound device has been
    // checked, or outside the menu, closing it has no further effect.
    if (game_.is_inmenunow && !game_.run.is_sounddevicechecked) game_.dialogs->SoundDeviceCheck();
  }
};

/// What was done last isn't on the disk. A window of its own, for another message may still wait
/// for its answer.
class LeaveDialog : public DialogWindow {
 public:
  explicit LeaveDialog(Game& game) : DialogWindow(game, "leave") {}

  // Nothing to fill: Dialogs::Leave sets up the "yes" button itself, after showing the window.
  void Open(const std::string&) override {}
  void ButtonMouseDown(const std::string& button, const std::string&) override {
    Hide();
    // Leave has stored the callback before it shows the window. Any other button just closes it,
    // and the player stays.
    if (button == "left") game_.dialogs->leave_unsaved();
  }
};

/// Stands between the logos and the film of the intro, which only goes on when it is accepted.
class Consent : public DialogWindow {
 public:
  explicit Consent(Game& game) : DialogWindow(game, "gdpr") {}

  void Open(const std::string&) override {
    constexpr FrameBox kFrame{.corner = {85, 85},
                              .middle = {85, 85},
                              .border = {40, 150},
                              .least = {0, 540},
                              .most = {0, 768}};
    Object& text = scene["txt_dialog_gdpr"];
    if (game_.engine.machine.platform == "ios" && game_.port->ios_lang() == "en") {
      text.text = "str_gdpr_text_info_ios";
    }
    engine::Rect words;  // they aren't on the screen yet
    text.DrawnArea(words);
    // The words are measured first, as the height of the frame follows from them; the width asked
    // for is fixed at 850.
    const engine::Size size = kFrame.GetParamsForGrid({850, words.h});
    kFrame.FrameGridSet(scene, "dialog_gdpr", size);
    // Counted from the middle of the frame: half its height and 20 more, so a frame 540 high puts
    // the point at 290, just below its edge.
    scene["pnt_dialog_gdpr_bot"].pos_y = size.h / 2 + 20;
    scene["spr_dialog_gdpr_back"].alp = 1;
  }

  void ButtonMouseDown(const std::string& button, const std::string&) override {
    if (button == "privacypolicy") {
      game_.dialogs->PolicyDown();
    } else if (button == "termsofuse") {
      game_.dialogs->TermsDown();
    } else if (button == "accept") {
      // The consent is recorded before the intro goes on, so that the next step finds it given.
      if (game_.port->inDevices()) game_.engine.phone->SetConsent(true);
      if (game_.dialogs->gdprAcceptNextStep) game_.dialogs->gdprAcceptNextStep();
      // Takes away the backing that Open made opaque. The two buttons for documents leave it, and
      // the window, in place.
      scene["spr_dialog_gdpr_back"].alp = 0;
      Hide();
    }
  }
  // Overrides the usual closing, since the back key would otherwise pass the question without an
  // answer.
  void Back() override {}
  Point Place() const override { return {512, 334}; }  // room for the buttons below its frame
};

}  // namespace

std::unique_ptr<DialogWindow> MakeMessageDialog(Game& game, Dialogs& dialogs) {
  return std::make_unique<MessageDialog>(game, dialogs);
}
std::unique_ptr<DialogWindow> MakeToggleScreen(Game& game, Dialogs&) {
  return std::make_unique<ToggleScreen>(game);
}
std::unique_ptr<DialogWindow> MakeLeaveDialog(Game& game, Dialogs&) {
  return std::make_unique<LeaveDialog>(game);
}
std::unique_ptr<DialogWindow> MakeConsent(Game& game, Dialogs&) {
  return std::make_unique<Consent>(game);
}

}  // namespace game
