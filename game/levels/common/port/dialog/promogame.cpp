/*
 * Shows the poster, and on any press opens the page for linktype and closes.
 */
#include "game/levels/common/port/dialog/promogame.h"

#include "game/shared/pages.h"

namespace game::port {

void PromoGame::Open(const std::string&) {
  if (linktype != "endgame") return;
  Object& poster = Part("spr", "frame_endgame");
  poster.visible = poster.input = true;
}

void PromoGame::Press(const std::string&) {
  OpenConfiguredPage(game_, "crosspromo_links." + linktype);
  Close();
}

void PromoGame::Close() {
  // Emptied before it is called, so a Close from within it does not run it again.
  if (func_after) std::exchange(func_after, {})();
  Hide();
}

}  // namespace game::port
