// A poster for another game. A touch closes it, and opens that game's page where there is one.
#pragma once

#include <string>

#include "game/levels/common/port/dialog/port_window.h"

namespace game::port {

class PromoGame : public PortWindow {
 public:
  explicit PromoGame(Game& game) : PortWindow(game, "promogame") {}

  void Open(const std::string&) override;
  void Close() override;

  std::string linktype = "empty";  // a key below "crosspromo_links" in the configuration
  Callback func_after;             // once, as it closes

 private:
  void Press(const std::string&) override;
};

}  // namespace game::port
