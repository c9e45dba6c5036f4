/*
 * Runs the microscope table and the view through its eyepiece. On the table a box gives up a
 * crystal, and three parts have to be fitted before the view opens. In the view, arrow presses
 * change focus_, and MoveFocus glides four ghost images of the writing towards their new places
 * under a lock. A timer then calls CheckFocus, which either unlocks the arrows or sets off
 * clk_combination, where the writing is taken down. The focus lives in the Classroom object, so
 * leaving the view does not reset it.
 */
#include <array>

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/timers.h"
#include "game/levels/level/rm_class/classroom.h"
#include "game/shared/navigation.h"

namespace game::classroom {
namespace {

constexpr const char* kViewGate = "gzz_microscopes_microscopeszoom";
constexpr const char* kSharpText = "txt_microscopeszoom_text";
constexpr const char* kArrow = "spr_microscopeszoom_arrow_";
// Both the length of a glide and the delay before CheckFocus. They have to stay equal, or the
// check would cut into the movement or leave the arrows locked for longer than it lasts.
constexpr double kStepTime = 0.1;

/// One of four images of the writing, which meet when it is in focus.
struct Ghost {
  // The suffix that the names of the text and of its base share.
  const char* number;
  // Each ghost has its own pair of x and y signs, so the four spread into the four corners around
  // the sharp text.
  int x_sign, y_sign, ang_sign;

  std::string Text() const { return std::string(kSharpText) + "_" + number; }
  std::string Base() const { return std::string("spr_microscopes_base_") + number; }
  // Two units for each step out of focus. At the starting focus of (-5, 6) the first ghost stands
  // at (-10, 12) and the fourth at (10, -12), and at (0, 0) all four meet.
  Point At(Focus focus) const { return {2.0 * x_sign * focus.x, 2.0 * y_sign * focus.y}; }
  // Tilt comes from x alone: at x = -5 the first ghost is turned by 0.1 and the second by -0.1.
  // Moving along y leaves the angle as it is.
  double Angle(Focus focus) const { return 0.02 * ang_sign * std::abs(focus.x); }
};
constexpr std::array<Ghost, 4> kGhosts{
    {{"1", 1, 1, 1}, {"2", -1, 1, -1}, {"3", 1, -1, -1}, {"4", -1, -1, 1}}};

/// The view slides aside, and a slip of paper takes down what was seen.
void WriteDown(Scene& scene, Callback written) {
  scene["obj_microscopeszoom_root"].Animate("pos_x", {{.a = 0}, {.time = 0.5, .a = -250}});
  Object& slip = scene["spr_microscopeszoom_combination_back"];
  slip.Animate("ang", {{.a = -1.3}, {.time = 0.5, .a = 0}});
  slip.Animate("alp", {{.a = 0}, {.time = 0.5, .a = 1}});
  slip.Animate("pos_xy", {{.a = 150, .b = 200}, {.time = 0.5, .a = 150, .b = 0}});
  // The text stays invisible while the slip comes in, and appears on it afterwards. The callback
  // goes with this animation because it is the longest one. On one of the others it would let the
  // click finish before the writing can be read.
  scene["txt_microscopeszoom_text_combination"].Animate(
      "alp", {{.a = 0}, {.time = 0.5, .a = 0}, {.time = 1, .a = 1}, {.time = 1.3, .a = 1}},
      std::move(written));
}

}  // namespace

/// A small box has lost its lock, and the great microscope nearly everything else.
void Classroom::Microscopes() {
  Spot table = DefineZone("zz_microscopes");
  const std::string far = "spr_class_zz_microscope_", box = "anm_microscopes_box";

  // The box goes in two steps: the lock part is put in, and that enables the zone where it is
  // pushed. The push opens the box and frees the crystal.
  table.Add(Use{.event = "use_partlock",
                .action = {Play(box, "use_castle_1", "aud_use_partlock_class")},
                .end = {LastFrame(box, "use_castle_1"), Show(far + "gate")},
                .logic = {Enable("gfx_microscopes_clk_partlock_zone")},
                .need = Need{box, "idle_box", "aud_xx_box_on_micsocsopes_table"}});

  table.Add(Click{.event = "clk_partlock",
                  .action = {Play(box, "use_castle_2", "aud_push_partlock_class")},
                  .end = {LastFrame(box, "use_castle_2"), Remove(far + "cover_close"),
                          Show(far + "crystal", far + "cover", "spr_microscopes_crystal_shad")},
                  .logic = {Enable("spr_microscopes_crystal")}});

  // The keychain gets a different answer before and after the lock part is in, since the two
  // states have different zones.
  table.Add(Nearly{.items = {"inv_keychain"},
                   .place = "gfx_microscopes_partlock_zone",
                   .text = "need_partlock"});
  table.Add(Nearly{.items = {"inv_keychain"},
                   .place = "gfx_microscopes_clk_partlock_zone",
                   .text = "microscopes_keys"});

  table.Add(Take{.event = "get_crystal",
                 .end = {Remove("spr_microscopes_crystal_shad", far + "crystal")}});

  // The damaged screw and lens have to be cleared away first. These two clicks enable the zones
  // where the new parts go.
  table.Add(Click{.event = "clk_breakscrew",
                  .action = {Play("anm_microscopes_screw", "use_screw", "aud_repair_microscope")},
                  .end = {LastFrame("anm_microscopes_screw", "use_screw"), Remove(far + "screw"),
                          Show(far + "screw_use")},
                  .logic = {Enable("gfx_microscopes_screw_zone")}});

  table.Add(Click{
      .event = "clk_breaklens",
      .action = {Play("anm_microscopes_lens", "break_glass", "aud_breaking_glass_microscope")},
      .end = {LastFrame("anm_microscopes_lens", "break_glass"), Remove(far + "glass")},
      .logic = {Enable("gfx_microscopes_lens_zone")}});

  // With the third part, whichever it is, he looks through it.
  const auto fit = [&](Use part) {
    // Each of the three parts gets the same list as its condition, so the order of fitting is
    // free. After the ring and the lens, for example, the gate is still shut, and the screw opens
    // it.
    const std::vector<std::string> fitted{"use_engravedring", "use_lens", "use_screw"};
    part.logic = {Enable(kViewGate).When(fitted)};
    // The list is copied into the callback, which runs long after this function has returned.
    part.then = [this, fitted] {
      if (game_.flags->CheckRequirements(fitted)) game_.items->Gate_MDown(kViewGate);
    };
    table.Add(std::move(part));
  };
  fit({.event = "use_lens",
       .action = {Play("anm_microscopes_lens", "use_lens", "aud_use_lens_class")},
       .end = {LastFrame("anm_microscopes_lens", "use_lens"), Show(far + "lens_br")},
       .need = Need{"anm_microscopes_lens", "idle_micro1", "aud_xx_use_lens_class"}});
  fit({.event = "use_screw",
       .action = {Wait(0), Film("vid_microscopes_use_bolts", "aud_use_screw_class")},
       .end = {Show("spr_microscopes_bolt", far + "bolt"), Remove("vid_microscopes_use_bolts")},
       .need = Need{"anm_microscopes_screw", "idlee_screw", "aud_xx_use_gears_microscope"}});
  fit({.event = "use_engravedring",
       .action = {Play("anm_microscopes_ring", "use_ring", "aud_use_engravedring_class")},
       .end = {LastFrame("anm_microscopes_ring", "use_ring"), Show(far + "ring")},
       .need = Need{"anm_microscopes_ring", "idle_micro2", "aud_xx_use_mcrscp_stand_class"}});

  // The lens has one zone while the broken glass is in and another once it is out. A new lens is
  // refused at the first, while the small mirror is refused at both.
  const std::string lens = "gfx_microscopes_lens_zone",
                    broken = "gfx_microscopes_clk_breaklens_zone";
  table.Add(Nearly{.items = {"inv_lens"}, .place = broken, .text = "microscopes_broken_lens"});
  table.Add(Nearly{.items = {"inv_screw"},
                   .place = "gfx_microscopes_clk_breakscrew_zone",
                   .text = "microscopes_broken_screw"});
  for (const std::string& eye : {broken, lens}) {
    table.Add(
        Nearly{.items = {"inv_smallmirror"}, .place = eye, .text = "microscopes_small_mirror"});
  }
  table.Add(Nearly{.items = {"inv_clockbutton"},
                   .place = "gfx_microscopes_engravedring_zone",
                   .text = "microscopes_small_knob"});

  table.Add(Take{.event = "get_combination",
                 .end = {Remove(far + "paper", "spr_microscopes_combination_shadow")}});
}

// The ghosts are placed in PreOpen, so they already stand where focus_ puts them when the view
// appears.
void Classroom::MicroscopeView() {
  Spot view = DefineZone("zz_microscopeszoom", {.owner = "zz_microscopes", .round = true});
  view.hooks().PreOpen = [this] { ShowBlur(); };

  // Only the arrows solve it.
  game_.story->Text("clk_combination", "bbt_class_blurred");
  scene["gfx_microscopeszoom_clk_combination_zone"].on_press = [this](const engine::Pointer&) {
    game_.narration->ShowBbt("class_blurred");
  };

  game_.library->BindCursor(scene["obj_microscopeszoom_exit"], CURSOR_HAND);
  // Collected here and used as the beginning of clk_combination, so that the arrows take no more
  // presses once the writing is sharp.
  Effects arrows_off;
  for (const std::string way : {"up", "down", "left", "right"}) {
    game_.library->BindCursor(scene[kArrow + way], CURSOR_HAND);
    arrows_off.push_back(Input(kArrow + way, false));
  }
  // The end state repeats the final alphas of WriteDown and adds the copies of the text on the
  // table and in the room. It also enables the slip that get_combination takes.
  view.Add(Click{.event = "clk_combination",
                 .action = {Hear("aud_write_vergil"),
                            Until([this](Callback done) { WriteDown(scene, std::move(done)); })},
                 .beg = arrows_off,
                 .end = {Alpha("spr_microscopeszoom_combination_back", 1),
                         Alpha("txt_microscopeszoom_text_combination", 1),
                         Alpha("txt_microscopes_combination_text", 1),
                         Alpha("txt_spr_class_zz_microscope_paper", 1)},
                 .logic = {Enable("spr_microscopes_combination")},
                 .after_text = true,
                 .customhint = [this] { HintFocus(); }});
}

// Sets everything at once, without a glide. The opening alpha has a formula of its own: at (-5, 6)
// it gives 0.95, where StepAlpha, used from the first move on, would give 0.45.
void Classroom::ShowBlur() {
  for (const Ghost& ghost : kGhosts) {
    Object& text = scene[ghost.Text()];
    text.pos_x = ghost.At(focus_).x;
    text.pos_y = ghost.At(focus_).y;
    text.ang = ghost.Angle(focus_);
    text.alp = focus_.OpeningAlpha();
  }
  scene[kSharpText].alp = focus_.OpeningAlpha();
}

// A press that would take the axis past 9 is dropped without a sound: at x = 9 a step of 1 is
// refused and a step of -1 goes through. The limit also keeps StepAlpha at 0.1 or more.
void Classroom::PressArrow(int dir, int axis) {
  if (!focus_.CanMove(dir, axis)) return;
  game_.sounds->SoundSfxGame("aud_microscope_setting", 0.04, std::pair{1, 4});
  MoveFocus(dir, axis);
}

// Does not check the range itself, as PressArrow has done that. The focus is changed first, since
// the targets of the glides are worked out from it.
void Classroom::MoveFocus(int dir, int axis) {
  focus_.On(axis) += dir;
  const double alpha = focus_.StepAlpha();
  // Both a and b are filled in, so that the same keys serve single channels and the scale_xy pair.
  const auto glide = [](Object& object, const char* channel, double from, double to, int ease = 1) {
    object.Animate(channel,
                   {{.a = from, .b = from}, {.time = kStepTime, .ease = ease, .a = to, .b = to}});
  };
  for (const Ghost& ghost : kGhosts) {
    Object& text = scene[ghost.Text()];
    Object& base = scene[ghost.Base()];
    const char* along = axis == 1 ? "pos_x" : "pos_y";
    // The base starts from the position of its text, not from its own, which keeps the two
    // together.
    const double from = axis == 1 ? text.pos_x : text.pos_y;
    const double to = axis == 1 ? ghost.At(focus_).x : ghost.At(focus_).y;
    glide(base, along, from, to);
    // The base grows as the picture sharpens: at (0, 1) its scale is 0.95, and in focus it is 1.
    glide(base, "scale_xy", base.scale_x, alpha);
    glide(text, along, from, to);
    glide(text, "ang", text.ang, ghost.Angle(focus_));
    glide(text, "alp", text.alp, alpha, 3);
  }
  glide(scene[kSharpText], "alp", scene[kSharpText].alp, alpha);
  // Locked until the timer runs out, so that a second press cannot start a glide from halfway.
  game_.locks->Lock(true);
  game_.timers->StartTimer(kStepTime, [this] { CheckFocus(); });
}

// The lock is released here only while the writing is still blurred. In focus, control passes
// straight to clk_combination.
void Classroom::CheckFocus() {
  if (focus_.IsSharp()) return Do("clk_combination");
  game_.locks->Lock(false);
}

// Corrects x first and then y. From (-5, 6) it points right until x is 0, and then up until y is
// 0. The last case needs no test, because a sharp focus has already returned.
void Classroom::HintFocus() {
  if (focus_.IsSharp()) return;
  const std::string way = focus_.x < 0   ? "right"
                          : focus_.x > 0 ? "left"
                          : focus_.y < 0 ? "down"
                                         : "up";
  game_.sparkle->HintShowAnm(kArrow + way);
}

}  // namespace game::classroom
