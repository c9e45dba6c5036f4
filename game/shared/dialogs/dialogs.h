// Windows in which the game asks the player something: messages, profiles, how hard it is to be,
// options. Each has a name, and is "wnd_dialog_NAME" on the screen.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "game/shared/game.h"

namespace game {

/// One of them. What it looks like lies in game/interface/dialogs/NAME.xml.
class DialogWindow {
 public:
  DialogWindow(Game& game, const std::string& name);
  virtual ~DialogWindow() = default;
  DialogWindow(const DialogWindow&) = delete;

  /// Fills the window, each time it is asked for, also when it is shown already.
  virtual void Open(const std::string& parameter) = 0;
  /// A check box is the button "check" with its name as parameter.
  virtual void ButtonMouseDown(const std::string& button, const std::string& parameter) = 0;
  /// The back key of a phone: the way out for somebody who chose no button.
  virtual void Back() { Hide(); }

  virtual Point Place() const { return {512, 384}; }
  const std::string& name() const { return name_; }

 protected:
  void Hide();
  /// Of the buttons "left", "center" and "right" only those whose name is in the text can be seen.
  void ButtonsSet(std::string_view sides);
  Object& Button(const std::string& button) const;

  Game& game_;
  Scene& scene;

 private:
  const std::string name_;
};

/// What the message dialog can say, with the text "str_dialog_common_ROW". A button closes it, and
/// then does something. One without a caption isn't there.
struct Message {
  struct Button {
    std::string text;  // "ok" for the caption "str_common_ok"
    Callback func;
  };
  Button left, center, right;
};

class OptionsDialog;

class Dialogs {
 public:
  explicit Dialogs(Game& game);
  ~Dialogs();

  // | dialog       | parameter                                                               |
  // | addprofile   | "new": there is no way out without a profile; "add"                     |
  // | common       | a row of the message dialog: "quit", "complete_std", "personaldata" ... |
  // | gamemode     | "newgame", which then starts the chapter; "options"                     |
  // | gdpr         |                                                                         |
  // | options      | "menu", "game"                                                          |
  // | playchoice   |                                                                         |
  // | profile      |                                                                         |
  // | togglescreen | "wide", "full"                                                          |
  /// The window grows out of the cursor, or in its place.
  void DialogWindowShow(const std::string& dialog, const std::string& parameter = "",
                        bool from_cursor = false);
  void DialogWindowHide(const std::string& dialog);  // when it is on top

  std::map<std::string, Message> messages;  // rows of the dialog "common"

  /// A dialog of a platform's own, also in place of one of the same name.
  void Add(std::unique_ptr<DialogWindow> dialog);
  DialogWindow* Find(const std::string& dialog) const;
  /// A film is held while a dialog is open, or has faded away below it.
  bool HoldsFilm() const { return film_.has_value(); }
  void ButtonMouseDown(const std::string& dialog, const std::string& button,
                       const std::string& parameter = "");
  void button_click_sound();

  // --- the checks of a launch, one after the other: forced full screen, sound device, profile.
  // What has to be told is told, and the answer goes on with the next one.
  void CheckForceFullScreen();
  void SoundDeviceCheck();
  void CheckProfile();
  bool is_fromgame = false;  // the menu was entered from a chapter: nothing is told again

  void TellOfFailedSave();  // as soon as no other message is on the screen
  /// The player leaves the game or a story. Everything is saved, and if that fails he is asked
  /// whether he would rather stay. Once he has had the time to read that, "yes" can be pressed, and
  /// who wants to leave once more, instead of an answer, does.
  void Leave(Callback leave);
  Callback leave_unsaved;  // when he says yes

  void ScreenModeChanged(bool refused);
  /// For the log, once the pictures come at an even pace.
  void FrameRateCheck();
  std::string is_changed;  // "fullscreen" or "widescreen" while the options try to change it

  // --- pages of the platform, which may replace them
  Callback TermsDown, SupportDown, PolicyDown;

  /// A story begins anew, after the question how hard it is to be.
  void Reset(const std::string& progress);
  /// Starts or continues a story at once.
  void StartChapter(const std::string& progress);

  // --- what the screens of the menu do for the dialogs. They put themselves in here.
  Callback gdprAcceptNextStep;                      // the intro goes on after the consent
  std::function<void(Callback then)> DynamicStart;  // the film that each player sees once

 private:
  void HoldFilm(bool on);

  Game& game_;
  std::map<std::string, std::unique_ptr<DialogWindow>> dialogs_;
  OptionsDialog* options_ = nullptr;
  std::optional<std::string> film_;
};

}  // namespace game
