// Lets a room be played and checked while other places of its chapter aren't built.
#pragma once

#include <string_view>

#include "game/shared/game.h"

namespace game {

/// The object is named after such a place, so nothing is known of it.
bool IsOfUnbuiltPlace(const Game& game, std::string_view object);

/// Events that no row tells of still give and use up their items when a load repeats them.
void StandInForUnbuiltPlaces(Game& game);

}  // namespace game
