// What the looks of many widgets share.
#pragma once

#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// An object that can be clicked: under the pointer there is a hand, and its lights go on.
struct Button {
  std::string zone;
  Callback press;                   // nothing: what the zone does already
  std::vector<std::string> lights;  // none: "spr_NAME_focus" for a zone "obj_NAME"
  std::string sound;                // as the pointer comes
};
void BindButton(Game& game, const Button& button);
void Hover(Game& game, const std::vector<std::string>& lights, bool on);

/// A place beside what is shown, where a click leaves it.
void BindWayOut(Game& game, Object& zone, const Callback& press);

/// From one alpha to another.
struct Fading {
  double from, to, seconds = 0.3;
  int ease = 3;
};
void Fade(Object& object, const Fading& fading, Callback end = {});

/// A long text is written smaller, but never so small that nobody can read it.
void FitText(Object& text, double fontsize, double height);

/// A bar that waits below the screen and slides in.
struct SlidingPanel {
  double shown = 698, hidden = 792;  // y
  double seconds = 0.5;
  int ease_in = 2, ease_out = 1;
  bool from_end = true;  // of its way; else from wherever it stands

  void Slide(Object& panel, bool in, Callback end) const;
};

/// A frame that is stretched around what it holds: its corners keep their size.
struct FrameBox {
  engine::Size corner, middle;      // of the picture; the frame is never smaller than these
  engine::Size border;              // around the content
  engine::Size fixed, least, most;  // 0: not set

  engine::Size GetParamsForGrid(engine::Size content) const;
  /// Stretches the grid "grd_NAME" and puts the points "pnt_NAME_top", "_lft_bot", "_mid" and so on
  /// on its edges.
  void FrameGridSet(Scene& scene, const std::string& name, engine::Size size) const;
};

}  // namespace game
