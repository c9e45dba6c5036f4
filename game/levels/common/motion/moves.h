// The two commonest things that are done with an object.
#pragma once

#include <utility>

#include "game/shared/interface/looks.h"

namespace game {

inline void Put(Object& object, Point at) {
  object.pos_x = at.x;
  object.pos_y = at.y;
}

/// From the alpha that it has now.
inline void FadeTo(Object& object, double alpha, double seconds, int ease = 0, Callback end = {}) {
  Fade(object, {object.alp, alpha, seconds, ease}, std::move(end));
}

}  // namespace game
