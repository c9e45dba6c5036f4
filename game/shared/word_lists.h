#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/engine.h"

namespace game {

/// The lines "key = word word" of an asset's text file, in their order; none without the file.
using WordLists = std::vector<std::pair<std::string, std::vector<std::string>>>;
WordLists ReadWordLists(engine::Engine& engine, const std::string& asset);

}  // namespace game
