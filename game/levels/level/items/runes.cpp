/*
 * Fades hidden runes in as a lens comes near and marks one as found when the lens is within reach;
 * found_ is read by the index of places_, so the two must keep the same length.
 */
#include "game/levels/level/items/runes.h"

#include <algorithm>

#include "game/levels/common/motion/maths.h"

namespace game {

double Runes::Alpha(size_t rune, std::optional<engine::Point> lens) const {
  if (found_.at(rune)) return 1;
  if (!lens) return 0;
  constexpr double kClear = kSight / 3;
  // kClear is 40 here: up to 40 pixels away a rune is fully visible, at 80 it is at 0.5, and from
  // 120 on it is gone.
  return Clamp(1 - (Len(places_[rune], *lens) - kClear) / (kSight - kClear), 0, 1);
}

std::optional<size_t> Runes::Find(engine::Point lens) {
  for (size_t rune = 0; rune < size(); ++rune) {
    if (found_[rune] || Len(places_[rune], lens) > kReach) continue;
    found_[rune] = true;
    return rune;
  }
  return std::nullopt;
}

int Runes::Count() const {
  return static_cast<int>(std::count(found_.begin(), found_.end(), true));
}

}  // namespace game
