// A second way of looking at a room. While it is on, the groups "obj_ROOM_gates" and "obj_ROOM_use"
// are hidden, and what else is hidden is seen:
//
//   obj_ROOM_providence_item_I           until clk_ROOM_providence_I is done
//   obj_ROOM_use_providence_invitem_J    until use_ROOM_providence_invitem_J is done
//
// A room says how many of each it has with `ProvidenceRoom`. A chapter that explains the mode
// subscribes to "tutorial_page_13" and "_15", which the start raises, and "_17", which the stop
// does.
#pragma once

#include "game/shared/game.h"

namespace game {

/// The button's widget, and the `zz` of the hint records of what is seen in this mode only.
inline constexpr const char* kProvidence = "int_button_providence";

void AddProvidenceOperations(Game& game, engine::Module& library);
bool IsProvidenceOn(const Game& game);

}  // namespace game
