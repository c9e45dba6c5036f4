// How the words on the extras screen look, at rest and under the pointer.
#pragma once

#include <string>

#include "game/levels/common/library.h"

namespace game::extra {

void StyleCaptions(Game& game);

/// The glow "spr_extra_button_BUTTON_focus", the cursor, and the caption where there is one.
void HoverButton(Game& game, const std::string& button, bool on);

/// The colour of the letters alone, not of their outline.
void SetLetters(Object& text, const Library::Colour& colour);

}  // namespace game::extra
