// The header, the inventory and the list move as one: first the foot of the screen is cleared, then
// all three rise together.
#pragma once

#include "game/shared/game.h"

namespace game::int_taskheader {

constexpr double MOVE_ANIM_TIME_BEG = 0.6, MOVE_ANIM_TIME_END = 1.2;
constexpr double MOVE_ANIM_POS_Y_TOP = 691, MOVE_ANIM_POS_Y_BOT = 854;  // of the header

/// The way of something that keeps this far below the header.
struct HeaderSlide {
  double offset = 0;

  constexpr double top() const { return MOVE_ANIM_POS_Y_TOP + offset; }
  constexpr double bottom() const { return MOVE_ANIM_POS_Y_BOT + offset; }

  void Rise(Object& skin, Callback end) const {
    skin.Animate("pos_y",
                 {{.a = bottom()},
                  {.time = MOVE_ANIM_TIME_BEG, .a = bottom()},
                  {.time = MOVE_ANIM_TIME_END, .ease = 2, .a = top()}},
                 std::move(end));
  }

  void Fall(Object& skin, Callback end) const {
    skin.Animate("pos_y",
                 {{.a = skin.pos_y},
                  {.time = MOVE_ANIM_TIME_BEG, .ease = 1, .a = bottom()},
                  {.time = MOVE_ANIM_TIME_END, .a = bottom()}},
                 std::move(end));
  }
};

}  // namespace game::int_taskheader
