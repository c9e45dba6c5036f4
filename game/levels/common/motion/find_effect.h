#pragma once

#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game {

/// Particles rise from the shape of something that was found; the object itself stays as it is.
void FxFind(Game& game, const std::string& object,
            const std::optional<std::string>& res = std::nullopt);

}  // namespace game
