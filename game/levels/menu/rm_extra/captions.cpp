/*
 * Colours the captions of the extras screen and changes them as the pointer comes and goes. Main
 * buttons get fixed letters at rest and are blended between two pairs of colours here, while panel
 * buttons take both their resting style and their hover from the library. Which way a button goes
 * is decided by its presence in kMainButtons, so a new one has to be listed there to be blended.
 */
#include "game/levels/menu/rm_extra/captions.h"

#include <algorithm>
#include <array>

namespace game::extra {
namespace {

using Colour = Library::Colour;

constexpr std::array kMainButtons{"wallpaper",  "art",  "music",      "screensaver",
                                  "secretroom", "card", "achievments"};
constexpr std::array kPanelButtons{"playplayextra", "closeplayextra", "saveart",   "closeart",
                                   "setwallpaper",  "closewallpaper", "savemusic", "closemusic"};
constexpr Colour kWhite{1, 1, 1}, kBlack{0, 0, 0};
constexpr Colour kIce{141 / 255.0, 251 / 255.0, 1}, kDeep{25 / 255.0, 65 / 255.0, 78 / 255.0};

Object& Caption(Game& game, const std::string& button) {
  return game.scene["txt_extra_button_" + button];
}

// Starts from the colour the text has now, so a blend that is turned round half-way does not jump.
// With "fontcolor" the three properties are fontcolor_r, fontcolor_g and fontcolor_b.
void Blend(Object& text, const std::string& colour, const Colour& to, double seconds) {
  for (size_t i = 0; i < to.size(); ++i) {
    const std::string property = colour + "_" + "rgb"[i];
    text.Animate(property, {{.a = text.Get(property)}, {.time = seconds, .a = to[i]}});
  }
}

}  // namespace

void StyleCaptions(Game& game) {
  const auto [outline, colour] = Library::ButtonTextOutlineColor();
  for (const char* button : kPanelButtons) {
    game.library->SetButtonTextColor({{Caption(game, button).name(), std::nullopt}},
                                     {.size = 18, .outline = outline, .colour = colour});
  }
  for (const char* button : kMainButtons) {
    Caption(game, button).fontsize = 21;
    SetLetters(Caption(game, button), kIce);
  }
}

void HoverButton(Game& game, const std::string& button, bool on) {
  const std::string glow = "spr_extra_button_" + button + "_focus";
  // Has to be read before Focus() sets the glow in motion. At alp 0 the blend takes the whole
  // animtime, at alp 0.75 a quarter of it.
  const double seconds = Library::animtime * (1 - game.scene[glow].alp);
  if (button == "playextra") {
    game.library->Focus(glow, on);
    Blend(Caption(game, button), "fontcolor", kWhite, seconds);
  } else if (std::ranges::find(kMainButtons, button) != kMainButtons.end()) {
    game.library->Focus(glow, on);
    Blend(Caption(game, button), "outline_color", on ? kWhite : kBlack, seconds);
    Blend(Caption(game, button), "fontcolor", on ? kDeep : kIce, seconds);
  } else {
    game.library->Hover("extra_button_" + button, on,
                        on ? Library::ButtonTextColorEnter() : Library::ButtonTextColorLeave());
  }
}

void SetLetters(Object& text, const Colour& colour) {
  text.fontcolor_r = colour[0];
  text.fontcolor_g = colour[1];
  text.fontcolor_b = colour[2];
}

}  // namespace game::extra
