#pragma once

#include "game/shared/game.h"

namespace game {

/// Lets scene data, the console and scripts add, remove and switch widgets. They name one by its
/// type, "InterfaceWidget_Inventory", or as code does, by its root "int_inventory".
void AddWidgetOperations(Game& game, engine::Module& facade);

}  // namespace game
