#pragma once

#include <memory>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// What scene data, the console and play scripts call by name: the modules "common", "common_impl",
/// "room", "room_impl", "subroom", "interface" and "port". `cmn`, `ld` and `int` are short for
/// them, and "level_inv" means the items of any chapter.
std::vector<std::unique_ptr<engine::Module>> NamedOperations(Game& game);

/// For modules that not every build or chapter has, such as the developer's console or the credits:
/// where the module or the operation isn't there, nothing happens and nothing is answered.
Value CallIfLoaded(const Game& game, const std::string& module, const std::string& operation,
                   const engine::Arguments& arguments = {});

}  // namespace game
