// For something that takes the whole screen for a while: the buttons go, the room takes no clicks,
// and an open zone fades away with its frame.
#pragma once

#include "game/shared/game.h"

namespace game {

void HideCurrentInterface(Game& game);
void ShowCurrentInterface(Game& game);  // input is locked until the zone is back

}  // namespace game
