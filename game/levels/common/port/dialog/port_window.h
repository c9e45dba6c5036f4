// What the dialogs of phones share. Each lies in NAME.xml beside this file, where a group with the
// picture of a button and a text is all that a button needs.
#pragma once

#include <memory>
#include <string>

#include "game/shared/dialogs/dialogs.h"

namespace game::port {

class PortWindow : public DialogWindow {
 public:
  using DialogWindow::DialogWindow;

  void ButtonMouseDown(const std::string& button, const std::string&) final;
  void Back() override { Close(); }
  virtual void Close() { Hide(); }

  Value data;  // for Open, from whoever asks for the dialog

 protected:
  virtual void Press(const std::string& button) = 0;

  std::string stem() const { return "dialog_" + name(); }
  /// "txt_dialog_NAME_title" for "txt" and "title".
  Object& Part(const std::string& kind, const std::string& part) const;
  void HideWithoutBackdrop();
  void ShowAbove(const std::string& dialog, const std::string& parameter = "");
  void Request(const std::string& dialog);  // by way of the phone, and so of its queue
  void Log(const std::string& line);
};

/// Reads the window "wnd_dialog_NAME", in place of one that is there.
Object& LoadWindow(Game& game, const std::string& name);

using WindowMaker = std::unique_ptr<DialogWindow>(Game& game);
WindowMaker MakePortConsent, MakeForgot, MakeResetPassword, MakePasswordChange, MakeBirthdayChange;

}  // namespace game::port
