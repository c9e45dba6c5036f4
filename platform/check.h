// What scene data and asset tables name and nobody has.
#pragma once

#include <string>
#include <vector>

namespace engine {

class Engine;

struct Findings {
  std::vector<std::string> faults;   // a player would notice
  std::vector<std::string> notices;  // a person should look: what can't be seen but clicked
};

/// Looks at every object in the scene and every entry of the asset tables.
Findings CheckData(Engine& engine);

}  // namespace engine
