#pragma once

#include <string>
#include <vector>

#include "game/shared/game.h"

namespace tools {

/// Goes through a new game event by event, as loads would show it, and tells of each thing that the
/// player couldn't click or drop on when its turn has come, collectibles included. The game can't
/// be played afterwards.
std::vector<std::string> OutOfReach(game::Game& game);

}  // namespace tools
