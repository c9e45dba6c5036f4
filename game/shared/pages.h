// Pages outside the game. Their addresses stand in the configuration, or nowhere.
#pragma once

#include <string>

#include "game/shared/game.h"

namespace game {

/// False, and no browser opens, when there is no address under this key.
bool OpenConfiguredPage(Game& game, const std::string& key);

/// For a button that does nothing else: without an address the player is told that there is none.
void OpenPageOrTell(Game& game, const std::string& key);

}  // namespace game
