// What scene data and asset tables name and nobody has.
#pragma once

#include <string>
#include <vector>

namespace engine {

class Engine;

/// Looks at every object in the scene and every entry of the asset tables.
std::vector<std::string> CheckData(Engine& engine);

}  // namespace engine
