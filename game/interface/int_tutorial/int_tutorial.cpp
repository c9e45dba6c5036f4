// A playbill with labels to tear off, and golden arrows that nod towards what it speaks of.

#include <algorithm>
#include <cmath>

#include "game/levels/common/hud.h"
#include "game/levels/common/library.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/tutorial_panel.h"
#include "game/shared/navigation.h"

namespace game::int_tutorial {
namespace {

constexpr double SHOW_ANIM_TIME = 0.2, MOUSE_OVER_ANIM_TIME = 0.3;

/// A click on what lies around a zone or a close-up would close it, when only the bubble is meant.
bool IsBackdrop(const Object& object) {
  // One long side is enough: 600 by 100 is a backdrop, 512 by 512 isn't. An object without a hit
  // area is none either.
  engine::Rect area;
  return object.HitArea(area) && std::max(area.w, area.h) > 512;
}

// Gives the bubble its buttons, its arrows and its fades. Each arrow is a copy made for one bubble
// and found again by its number, so ArrowShow and ArrowHide must be given the same one.
class TutorialLook : public TutorialPanel {
 public:
  explicit TutorialLook(Game& game) : TutorialPanel(game) {
    box_ = {.corner = {91, 91}, .border = {0, 80}, .fixed = {500, 0}, .least = {0, 80}};
  }

  void Init(double depth) override {
    TutorialPanel::Init(depth);
    for (const auto& [side, answer] :
         {std::pair{"left", "yes"}, {"center", "skip"}, {"right", "no"}}) {
      const std::string button = std::string("int_tutorial_buttons_") + side;
      Object& zone = scene["obj_" + button];
      // The name and the answer are captured by value, because the loop's variables are gone when
      // the pointer comes.
      zone.on_press = [this, answer](const engine::Pointer&) { MouseDown(answer); };
      zone.on_enter = [this, button](const engine::Pointer&) { Hover(button, true); };
      zone.on_leave = [this, button](const engine::Pointer&) { Hover(button, false); };
    }
    // Who clicks what the bubble asks for shouldn't have to click again.
    scene["obj_int_tutorial_transpanent"].on_press = [this](const engine::Pointer& pointer) {
      // What lies below is looked up before the bubble hears of the click, while the scene is
      // still as it was when pressed.
      Object* below = scene.Hit(pointer.at, pointer.sender);
      game_.hud->Tutorial_Click("empty");
      // The bubble gets its click in any case; the press goes on only to an object that isn't a
      // backdrop.
      if (below && !IsBackdrop(*below)) game_.engine.input.PassOn(*below);
    };
    // The middle label gets 16 when the language is French and 22 otherwise.
    const double center = game_.port->ios_lang() == "fr" ? 16 : 22;
    game_.library->SetButtonTextColor({{"txt_int_tutorial_buttons_left", {}},
                                       {"txt_int_tutorial_buttons_center", center},
                                       {"txt_int_tutorial_buttons_right", {}}},
                                      {.size = 24, .outline = 1});
  }

 private:
  void ShowAnim(Callback end) override { Fade(skin(), {0, 1, SHOW_ANIM_TIME, 2}, std::move(end)); }
  void HideAnim(Callback end) override { Fade(skin(), {1, 0, SHOW_ANIM_TIME, 2}, std::move(end)); }

  void ArrowShow(int number, const TutorialBubble::Arrow& arrow) override {
    const std::string name = ArrowName(number);
    scene.Optional(name).Delete();  // of a bubble that was cut short
    // The copy hangs on the skin, so it fades together with the bubble.
    game_.timers->CopyObj("spr_int_tutorial_arrow", name, "spr", skin().name());
    Object& object = scene[name];
    const auto [x, y] = arrow.at;
    object.ang = arrow.ang;
    // The arrow goes 20 units along its own angle and back: at angle 0 that is along y, at a
    // quarter turn along x. The first and last keys are the same place, so the nod can repeat
    // without a jump.
    object.Animate("pos_xy",
                   {{.ease = 3, .a = x, .b = y},
                    {.time = 0.7,
                     .ease = 3,
                     .a = x + 20 * std::sin(arrow.ang),
                     .b = y + 20 * std::cos(arrow.ang)},
                    {.time = 1.4, .ease = 3, .a = x, .b = y}},
                   {}, true);
    Fade(object, {0, 1});
  }

  void ArrowHide(int number) override {
    Object& arrow = scene[ArrowName(number)];
    // Deleted only after the fade, or the arrow would vanish at once.
    Fade(arrow, {1, 0, SHOW_ANIM_TIME, 2}, [&arrow] { arrow.Delete(); });
  }

  static std::string ArrowName(int number) {
    return "spr_int_tutorial_arrow_" + std::to_string(number);
  }

  void Hover(const std::string& button, bool on) {
    if (on) game_.sounds->SoundSfx("reserved/aud_guidance");
    game_.engine.ChooseCursor(on ? CURSOR_HAND : CURSOR_DEFAULT);
    Object& light = scene["spr_" + button + "_focus"];
    // The light may be caught halfway, so the fade starts from where it is and takes only its
    // share of the time. At 0.25, lighting up takes 0.225 s and going out 0.075 s.
    const double lit = light.alp;
    Fade(light, {lit, on ? 1.0 : 0.0, MOUSE_OVER_ANIM_TIME * (on ? 1 - lit : lit), 0});
    const auto [r, g, b] = on ? Library::ButtonTextColorEnter() : Library::ButtonTextColorLeave();
    scene["txt_" + button].Animate(
        "color_rgb", {{.a = 1, .b = 1, .c = 1},
                      {.time = MOUSE_OVER_ANIM_TIME * (1 - lit), .a = r, .b = g, .c = b}});
  }
};

const Registration kModule("assets/interface/int_tutorial/int_tutorial", Make<TutorialLook>);

}  // namespace
}  // namespace game::int_tutorial
