// Signing in, by name and password or through somebody else's service.
#pragma once

#include <string>

#include "game/levels/common/port/dialog/port_window.h"

namespace game::port {

class SignIn : public PortWindow {
 public:
  explicit SignIn(Game& game);

  void Open(const std::string&) override;
  void Handle_CallBackInfo(const Value& record);  // the phone's answer

 private:
  void Press(const std::string& button) override;
  void TrySignIn(const std::string& provider);  // "": name and password

  bool untouched_ = false;  // the password field holds the stars that it began with
};

}  // namespace game::port
