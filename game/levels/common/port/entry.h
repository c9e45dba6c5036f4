#pragma once

#include <string>

#include "game/shared/game.h"

namespace game::port {

/// Where the game's requests to the layer of phones arrive: "init" alone brings its modules, and
/// ("dialog", "show", "signin") is Show("signin") of "port_dialog". A desktop has none of them.
void Enter(Game& game, const std::string& module, const std::string& verb,
           const std::string& argument);

}  // namespace game::port
