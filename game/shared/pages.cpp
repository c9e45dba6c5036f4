/*
 * Reads a page's address from the configuration and has the platform services open it.
 */
#include "game/shared/pages.h"

#include "game/shared/dialogs/dialogs.h"

namespace game {

bool OpenConfiguredPage(Game& game, const std::string& key) {
  const std::string address = game.engine.config.Text(key);
  // The word "empty" in the configuration counts as no address.
  if (address.empty() || address == "empty") return false;
  game.engine.services->OpenPage(address);
  return true;
}

void OpenPageOrTell(Game& game, const std::string& key) {
  if (!OpenConfiguredPage(game, key)) game.dialogs->DialogWindowShow("common", "nopage", true);
}

}  // namespace game
