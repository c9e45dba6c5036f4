// Small things that a room does with its scenery.
#pragma once

#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game {

struct Puff {
  double depth = 39;
  double interval = 0.2;    // that it emits; meanwhile no other one starts, anywhere
  std::optional<int> most;  // of one kind in one place; else as many as fit into their life
  double life = 2;
};
/// A puff of particles under the pointer, for a click that does nothing else: "dust_small_wall"
/// shows "fx/fx_micro_click_dust_small_wall" of the common level.
void MicroClick(Game& game, const std::string& kind, const Puff& puff = {});

/// Deletes something that follows a track of its animated parent. An empty "taged_NAME" follows the
/// track in its stead.
void TagedObjDel(Game& game, const std::string& object);

}  // namespace game
