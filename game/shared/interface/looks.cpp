/*
 * Shared helpers for the looks of widgets, with no state of their own. BindButton and BindWayOut
 * put handlers on a zone, and Hover switches the cursor and the lights for them. Fade and
 * SlidingPanel::Slide turn two end values into an animation. FrameBox works in two steps:
 * GetParamsForGrid turns the size of the content into that of the frame, and FrameGridSet lays out
 * the grid, the click area and the anchor points for it.
 */
#include "game/shared/interface/looks.h"

#include <algorithm>
#include <cmath>

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"

namespace game {

void BindButton(Game& game, const Button& button) {
  Object& zone = game.scene[button.zone];
  auto lights = button.lights;
  if (lights.empty()) lights = {"spr_" + GetObjectName(button.zone).value_or("") + "_focus"};
  zone.atonce = true;
  if (button.press) zone.on_press = [press = button.press](const engine::Pointer&) { press(); };
  // The handlers copy the lights and the sound, so the Button may be gone by then; game is held by
  // reference and must outlive the zone.
  zone.on_enter = [&game, lights, sound = button.sound](const engine::Pointer&) {
    if (!sound.empty()) game.sounds->SoundSfx(sound);
    Hover(game, lights, true);
  };
  zone.on_leave = [&game, lights](const engine::Pointer&) { Hover(game, lights, false); };
}

void Hover(Game& game, const std::vector<std::string>& lights, bool on) {
  game.engine.ChooseCursor(on ? CURSOR_HAND : CURSOR_DEFAULT);
  for (const std::string& light : lights) {
    if (game.scene.Exists(light)) game.anim->Light(light, on, {.ease = on ? 2 : 1});
  }
}

void BindWayOut(Game& game, Object& zone, const Callback& press) {
  zone.on_press = [press](const engine::Pointer&) { press(); };
  zone.on_enter = [&game](const engine::Pointer&) { game.engine.ChooseCursor(CURSOR_DOWN); };
  zone.on_leave = [&game](const engine::Pointer&) { game.engine.ChooseCursor(CURSOR_DEFAULT); };
}

void Fade(Object& object, const Fading& fading, Callback end) {
  object.Animate(
      "alp", {{.a = fading.from}, {.time = fading.seconds, .ease = fading.ease, .a = fading.to}},
      std::move(end));
}

// Measures again after each step of one point and stops at kLeast even if the text is still too
// high. A size that starts at 12 or below isn't changed.
void FitText(Object& text, double fontsize, double height) {
  constexpr double kLeast = 12;
  text.fontsize = fontsize;
  while (text.DrawnSize().h > height && text.fontsize > kLeast) --text.fontsize;
}

void SlidingPanel::Slide(Object& panel, bool in, Callback end) const {
  // With the default values a panel slides in from 792 to 698. If from_end is false and it was
  // stopped at 740, it goes on from 740 without a jump.
  const double from = in ? hidden : shown, to = in ? shown : hidden;
  panel.Animate("pos_y",
                {{.a = from_end ? from : panel.pos_y},
                 {.time = seconds, .ease = in ? ease_in : ease_out, .a = to}},
                std::move(end));
}

// A fixed size wins over everything else. Otherwise most is applied last and so wins over least:
// content 100 with border 40 gives 140, a least of 200 makes it 200, and a most of 150 brings it
// down to 150.
engine::Size FrameBox::GetParamsForGrid(engine::Size content) const {
  const auto along = [this, &content](double engine::Size::*axis) {
    if (fixed.*axis > 0) return fixed.*axis;
    double size = content.*axis + border.*axis;
    if (least.*axis > 0) size = std::max(size, least.*axis);
    if (most.*axis > 0) size = std::min(size, most.*axis);
    return size;
  };
  return {along(&engine::Size::w), along(&engine::Size::h)};
}

void FrameBox::FrameGridSet(Scene& scene, const std::string& name, engine::Size size) const {
  const double w = std::max(size.w, 2 * corner.w + middle.w);
  const double h = std::max(size.h, 2 * corner.h + middle.h);
  // Whole pixels, so that the edges are sharp.
  const double half_w = std::floor(w / 2), half_h = std::floor(h / 2);

  Object& grid = scene["grd_" + name];
  // The points are appended below, so those of an earlier size have to go first.
  grid.grid.clear();
  // Sixteen points, row by row. A width of 201 with corners of 20 gives the columns -100, -80, 80
  // and 100, so just the middle part stretches.
  for (const double y : {-half_h, -half_h + corner.h, half_h - corner.h, half_h}) {
    for (const double x : {-half_w, -half_w + corner.w, half_w - corner.w, half_w}) {
      grid.grid.push_back({x, y});
    }
  }
  grid.SetInputRect({-w / 2, -h / 2, w, h});

  // x and y run from -1 to 1 across the frame, with -1 at the top: "rgt_top" of a 200 by 100 frame
  // lies at (100, -50).
  const auto anchor = [&](const char* place, double x, double y) {
    Object& point = scene.Optional("pnt_" + name + "_" + place);
    point.pos_x = x * w / 2;
    point.pos_y = y * h / 2;
  };
  anchor("mid", 0, 0);
  anchor("top", 0, -1);
  anchor("bot", 0, 1);
  anchor("lft", -1, 0);
  anchor("rgt", 1, 0);
  anchor("lft_top", -1, -1);
  anchor("rgt_top", 1, -1);
  anchor("lft_bot", -1, 1);
  anchor("rgt_bot", 1, 1);
}

}  // namespace game
