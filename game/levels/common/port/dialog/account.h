// The page of the player's account. It leads to the forms, and keeps and sends nothing.
#pragma once

#include <string>

#include "game/levels/common/port/dialog/port_window.h"

namespace game::port {

class Account : public PortWindow {
 public:
  explicit Account(Game& game) : PortWindow(game, "myaccount") {}

  void Open(const std::string&) override;
  void Close() override;
  void TryChangeMail() { ShowAbove("system", "mail_changed"); }

 private:
  void Press(const std::string& button) override;
  void TryChangeSex(const std::string& sex);
  void TryShowInformation();

  void MarkSex(const std::string& sex);
  void ShowPopup(bool on);
  void LayOutLinks();
  void LayOutPopup();

  std::string current_sex_;
  bool information_opened_ = false;
};

}  // namespace game::port
