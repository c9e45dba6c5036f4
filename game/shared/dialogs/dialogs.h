// Windows in which the game asks the player something: messages, profiles, how hard it is to be,
// options. Each has a name, and is "wnd_dialog_NAME" on the screen.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "game/shared/game.h"

namespace game {

/// One of them. Its scene file lies in game/interface/dialogs/.
class DialogWindow {
 public:
  DialogWindow(Game& game, const std::string& name);  // reads the scene unless it is there
  virtual ~DialogWindow() = default;
  DialogWindow(const DialogWindow&) = delete;

  /// Fills the window, each time it is asked for, also when it is shown already.
  virtual void Open(const std::string& parameter) = 0;
  virtual void ButtonMouseDown(const std::string& button, const std::string& parameter) = 0;
  /// The back key of a phone: the way out of somebody who chose no button.
  virtual void Back() { Hide(); }

  const std::string& name() const { return name_; }

 protected:
  void Hide();
  /// Of the buttons "left", "center" and "right" only these can be seen.
  void ButtonsSet(std::string_view sides);

  Game& game_;
  Scene& scene;

 private:
  const std::string name_;
};

/// What the message dialog can say, and what its buttons do. A button without a text isn't there.
struct MessageRow {
  struct Button {
    std::string text;  // "ok" for the caption "str_common_ok"
    Callback func;     // nothing: the message closes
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
  void DialogWindowHide(const std::string& dialog);

  /// Rows of the message dialog "common". Their text is "str_dialog_common_ROW".
  std::map<std::string, MessageRow> messages;

  /// A dialog of a platform's own, also in place of one of the same name.
  void Add(std::unique_ptr<DialogWindow> dialog);

  // --- the checks of a launch, one after the other: forced full screen, sound device, profile.
  // What has to be told is told, and the answer goes on with the next one.
  void CheckForceFullScreen();
  void SoundDeviceCheck();
  bool is_fromgame = false;  // the menu was entered from a chapter: nothing needs to be told again

  // --- pages of the platform; it may replace them
  Callback TermsDown, SupportDown, PolicyDown;

  /// The story of this type begins anew, after a question how hard it is to be.
  void Reset(const std::string& progress);

  // --- what the screens of the menu do for the dialogs, and put in here
  Callback gdprAcceptNextStep;  // the intro goes on after the consent
  std::function<void(Callback then)> DynamicStart;  // the film before the first chapter of a player
  std::function<void(const std::string& sender)> MenuCredits;

  void button_click_sound();

 private:
  Game& game_;
  std::map<std::string, std::unique_ptr<DialogWindow>> dialogs_;
  OptionsDialog* options_ = nullptr;
};

}  // namespace game
