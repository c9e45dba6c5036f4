/*
 * Keeps a stack of open windows, the last entry of the list being the one on top. Show pushes a
 * window and Hide pops it. Both change the list first and let Move, Darken and Shade animate the
 * result. Input is taken away at once and given back only when an animation ends, by asking the
 * list again which window is on top by then. The back button goes through the same stack before it
 * tries the other things that can be closed.
 */
#include "game/shared/interface/window.h"

#include <algorithm>

#include "game/levels/common/hint/sparkle.h"
#include "game/shared/interface/travel.h"
#include "game/shared/interface/tutorial_panel.h"
#include "game/shared/operations.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

constexpr const char* kHub = "int_window_hub";
constexpr double SHOW_ANIM_TIME = 0.3, BLACKBACK_ALPHA = 0.8, SHADE_RGB = 0.1;

const Registration kWindowStack("assets/interface/int_window/int_window", Make<WindowStack>);

}  // namespace

WindowStack::WindowStack(Game& game) : Widget(game, "int_window") {
  RegisterOperations(*this, {{"GetIntShown", &WindowStack::GetIntShown}});
}

// Other code reaches the stack through this pointer, so it can be used only after Init.
void WindowStack::Init(double depth) {
  Widget::Init(depth);
  game_.iface->window = this;
}

// The window's open callback runs before the check for a known one, so a second call refreshes the
// content without moving the window. With A below B, showing A again fills A and leaves it below
// B.
void WindowStack::Show(const Window& window) {
  if (!scene.Exists(window.object)) game_.LoadModule(window.module);
  if (window.open) window.open();
  const bool known = std::any_of(list_.begin(), list_.end(), [&window](const Window& other) {
    return other.object == window.object;
  });
  if (known) return;

  if (list_.empty()) {
    Darken(true);
  } else {
    // Must come before the push, while the back of the list is still the window that is about to
    // be covered.
    Shade(list_.back().object, true);
  }
  list_.push_back(window);
  Object& object = scene[window.object];
  object.input = false;
  // A window closed or covered earlier may still be fading its colour; the running animation would
  // overwrite the full brightness set next.
  object.StopAnimation("color_rgb");
  object.color_r = object.color_g = object.color_b = 1;
  object.AttachTo(kHub);
  // The name is copied because the callback runs after this call. Input depends on the stack at
  // that time: a window covered while it grew stays closed to clicks.
  Move(window, true, [this, name = window.object] { scene[name].input = IsOnTop(name); });
}

void WindowStack::Hide(const std::string& name) {
  if (!IsOnTop(name)) return;
  // A copy, since pop_back destroys the entry and Move still needs its points.
  const Window window = list_.back();
  list_.pop_back();
  scene[name].input = false;
  // Detached only when the shrinking is over, or the animation would not be seen.
  Move(window, false, [this, name] { scene[name].Detach(); });
  if (list_.empty()) {
    Darken(false);
  } else {
    Shade(list_.back().object, false);
  }
}

/// A window grows out of the point where it was asked for, and shrinks back to it.
void WindowStack::Move(const Window& window, bool in, Callback end) {
  Object& object = scene[window.object];
  // On the way out the current position counts and not window.to, so a window that was moved
  // shrinks from where it stands.
  const Point from = in ? window.from : Point{object.pos_x, object.pos_y};
  const Point to = in ? window.to : window.from;
  const double small = in ? 0 : 1, large = 1 - small;
  object.Animate("pos_xy",
                 {{.a = from.x, .b = from.y}, {.time = SHOW_ANIM_TIME, .a = to.x, .b = to.y}},
                 std::move(end));
  object.Animate("scale_xy",
                 {{.a = small, .b = small}, {.time = SHOW_ANIM_TIME, .a = large, .b = large}});
  const int ease = in ? 2 : 1;
  // Opacity changes in one half of the time only. Opening goes 0, 0, 1 at times 0, 0.15 and 0.3,
  // so the window appears once it has some size; closing goes 1, 0, 0 and it is gone halfway.
  object.Animate("alp", {{.ease = ease, .a = small},
                         {.time = SHOW_ANIM_TIME / 2, .ease = ease, .a = 0},
                         {.time = SHOW_ANIM_TIME, .ease = ease, .a = large}});
}

void WindowStack::Darken(bool on) {
  scene["int_lock"].input = !on;  // what it holds back lies below the windows
  Object& back = scene["spr_int_window_blackback"];
  // The backdrop must be active and visible before it can fade in; when it fades out the same
  // flags are cleared at the end.
  if (on) back.active = back.visible = back.input = true;
  back.Animate(
      "alp",
      {{.a = on ? 0 : BLACKBACK_ALPHA}, {.time = SHOW_ANIM_TIME, .a = on ? BLACKBACK_ALPHA : 0}},
      [&back, on] { back.active = back.visible = back.input = on; });
}

void WindowStack::Shade(const std::string& name, bool on) {
  Object& object = scene[name];
  object.input = false;
  // Starts from the present shade, so a change halfway through another does not jump. Red stands
  // for all three channels, which are kept equal here.
  const double from = object.color_r, to = on ? SHADE_RGB : 1;
  object.Animate(
      "color_rgb",
      {{.a = from, .b = from, .c = from}, {.time = SHOW_ANIM_TIME, .a = to, .b = to, .c = to}},
      [this, name] { scene[name].input = IsOnTop(name); });
}

// Tries the candidates in a fixed order and stops at the first that is open, so one press deals
// with one thing.
bool WindowStack::GetIntShown() {
  if (!list_.empty()) {
    // A copy, because the close callback may take the window off the list while it is still in
    // use.
    const Window top = list_.back();
    if (top.close) {
      top.close();
    } else {
      Hide(top.object);
    }
    // Only the last window to go lets the level run on; with another still below, the pause stays.
    if (list_.empty()) game_.engine.PauseLevel(false);  // options pause the game
    return true;
  }
  Iface& iface = *game_.iface;
  if (!iface.GetCurrentComplexInv().empty()) {
    iface.ComplexInvHide();
    return true;
  }
  if (engine::IsSet(CallIfLoaded(game_, "int_strategy_guide", "isActive"))) {
    CallIfLoaded(game_, "int_strategy_guide", "Hide");
    return true;
  }
  if (game_.is_inmenunow) return false;  // the menu has nothing else of these
  if (iface.map && iface.map->is_in_map()) {
    if (game_.rooms->GetCurrent() == "rm_achievements") {
      CallIfLoaded(game_, "rm_achievements", "Hide");
    } else {
      iface.map->Close();
    }
    return true;
  }
  if (iface.dialog_hint && !game_.sparkle->dialog.empty()) {
    iface.DialogHintHide();
    return true;
  }
  // A tutorial is only reported and not closed: true tells the caller that the press has been
  // answered.
  return iface.tutorial && iface.tutorial->GetTutorialActive();
}

}  // namespace game
