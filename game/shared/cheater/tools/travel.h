#pragma once

#include <string>

#include "game/shared/game.h"

namespace game::cheater {

/// The small picture of a room, scene or minigame of the running chapter, or the back of a zone.
std::string PictureOfPlace(Game& game, const std::string& place);

/// An ordinary, saved room change, but from wherever the player is: films and dialogues are
/// skipped, what he has begun comes to its end, zones and close-ups are closed.
void TravelTo(Game& game, const std::string& room);

/// The way a player would take, one zone after the other: out of those that are open, through the
/// zone that owns this one, and into it. It ends when the room is left.
void TravelToZone(Game& game, const std::string& room, const std::string& zone);

}  // namespace game::cheater
