#pragma once

#include <string>

#include "platform/engine.h"

namespace game::cheater {

/// Asks for a picture of the screen as "screenshots/NAME_N.png" beside the saves, with the first
/// number that is free. "Event_Screenshot_Saved" follows.
void RequestScreenshot(engine::Engine& engine, const std::string& name);

}  // namespace game::cheater
