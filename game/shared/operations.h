#pragma once

#include <memory>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// What scene data, the console and play scripts call by name: the modules "common", "common_impl",
/// "room", "subroom", "interface" and "port". `cmn`, `ld` and `int` are short for them.
std::vector<std::unique_ptr<engine::Module>> NamedOperations(Game& game);

}  // namespace game
