#pragma once

#include <functional>
#include <string>

#include "game/shared/game.h"

namespace game::cheater {

/// Visits an object and all below it, hidden or not: each before its children, and those in the
/// order they were attached. An object that isn't there is reported in the log.
void WalkObjects(Game& game, const std::string& root, const std::function<void(Object&)>& visit);

}  // namespace game::cheater
