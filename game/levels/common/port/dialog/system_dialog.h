// What the phone and the account have to say: a title, a text and up to three answers.
#pragma once

#include <map>
#include <string>

#include "game/levels/common/port/dialog/port_window.h"

namespace game::port {

class Account;
class PortDialog;

// One window object serves all rows; what it shows and what its buttons do depend on the row
// opened last.
class SystemDialog : public PortWindow {
 public:
  SystemDialog(Game& game, PortDialog& host, Account& account);

  // To be asked before Open, which throws for a row that the table doesn't have.
  static bool HasRow(const std::string& row) { return buttons().contains(row); }
  void Open(const std::string& row) override;
  void Close() override;

 private:
  struct Slot {
    const char* text = nullptr;  // "ok" for "str_common_ok", or else "str_system_ok"
    // Called on the window itself, so an answer has to be a member without arguments.
    void (SystemDialog::*func)() = nullptr;
  };
  struct Row {
    Slot left, center, right;
    const Slot& On(const std::string& side) const;
  };
  static const std::map<std::string, Row>& buttons();

  void Press(const std::string& side) override;
  void CloseWithLine(const std::string& action);

  void SkipUpdate() { Close(); }
  void Update();
  void AnotherUser_Retry();
  void LoginCurrentAccount() { CloseWithLine("LoginCurrentAccount"); }
  void LoginNewAccount() { CloseWithLine("LoginNewAccount"); }
  void ResumeSaveContent() { CloseWithLine("ContentSaveError"); }
  void TryChangeMailAgain();
  void TrySignErrorOk();
  void AccountInfoAccept();
  void LoadData();
  void DeleteData();

  void ReConnect();
  void OnConnectionRestored() { EndReconnect("connectrestored"); }
  void OnConnectionError() { EndReconnect("serverexit"); }
  void EndReconnect(const std::string& row);

  // Both are held by reference and have to outlive the window.
  PortDialog& host_;
  Account& account_;
  // Set by Open and read by Press, which finds the answer through it.
  std::string current_;
  // Held from ReConnect to EndReconnect, thus beyond the closing of the window that asked for it.
  engine::Subscription restored_;
};

}  // namespace game::port
