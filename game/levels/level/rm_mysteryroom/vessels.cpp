/*
 * Changes the two levels by plate presses and restores them from a save, where anything but two
 * whole numbers from 0 to 9 leaves both vessels empty.
 */
#include "game/levels/level/rm_mysteryroom/vessels.h"

#include <algorithm>

namespace game::mysteryroom {

void Vessels::Press(const Plate& plate) {
  // Levels stop at the rims: 8 plus 2 gives 9, and 2 minus 3 gives 0.
  levels_.at(plate.vessel) = std::clamp(level(plate.vessel) + plate.change, 0, kFull);
}

void Vessels::Load(const engine::Value& saved) {
  Reset();
  const auto is_level = [](const engine::Value& level) {
    return level.is_number_integer() && level >= 0 && level <= kFull;
  };
  if (!saved.is_array() || saved.size() != levels_.size()) return;
  if (!std::all_of(saved.begin(), saved.end(), is_level)) return;
  saved.get_to(levels_);
  if (IsWon()) Reset();  // the winning press is never saved
}

}  // namespace game::mysteryroom
