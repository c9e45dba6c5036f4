#pragma once

#include <string>

#include "game/shared/game.h"

namespace game::cheater {

/// The small picture of a room, scene or minigame of the running chapter, or the back of a zone.
std::string PictureOfPlace(Game& game, const std::string& place);

/// An ordinary, saved room change, but from wherever the player is: zones and close-ups are closed,
/// and a film ends.
void TravelTo(Game& game, const std::string& room);

/// The way a player would take, one zone after the other: out of those that are open, through the
/// zone that owns this one, and into it. It ends when the room is left.
void TravelToZone(Game& game, const std::string& room, const std::string& zone);

}  // namespace game::cheater
