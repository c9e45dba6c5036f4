/*
 * Turns the player's choices in the hub into a value for the save and back, so that whatever was
 * stored comes out as numbers that can index the catalogue.
 */
#include "game/levels/levelscr/rm_secretroomscr/hub_state.h"

#include <array>
#include <cmath>

namespace game::secretroom {

std::string NameOf(Tab tab) {
  return std::array{"minigames", "hogames", "secretgame"}.at(static_cast<size_t>(tab - 1));
}

engine::Value HubState::Save() const {
  return {{"tab_current", static_cast<int>(tab_current)},
          {"minigames_current", minigames_current},
          {"hogames_current", hogames_current},
          {"secretgame_current", 1}};
}

HubState HubState::Load(const engine::Value& saved) {
  const auto index = [&](const char* field, int last) {
    const double number = engine::AsNumber(engine::Field(saved, field)).value_or(1);
    // The range is tested before the cast, since converting a double too large for int is
    // undefined. For the tab, 0, 4 and 2.5 all give 1.
    const bool fits = number >= 1 && number <= last && number == std::floor(number);
    return fits ? static_cast<int>(number) : 1;
  };
  return {.tab_current = static_cast<Tab>(index("tab_current", kSecretGameTab)),
          .minigames_current = index("minigames_current", kEntries),
          .hogames_current = index("hogames_current", kEntries)};
}

}  // namespace game::secretroom
