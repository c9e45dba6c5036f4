/*
 * Runs the awards cabinet: a chain and a stone that each yield to an item, and a puzzle in which
 * cups change places until a box opens. Presses and releases go through ClickCup and DropCup,
 * which change cups_, and PlaceCups then moves the objects to match it. lifted_ and held_ carry an
 * exchange from one press to the next. Whichever step completes the row goes through OpenBox,
 * which starts clk_schoolcup and keeps a callback until the box animation is over. PrepareCups has
 * to run before the cups can be pressed, as it sets their handlers.
 */
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/timers.h"
#include "game/levels/level/rm_teacheroffice/office.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game::teacheroffice {
namespace {

// This cup keeps its place in the row even before it is found, so the gap can be exchanged like
// any other cup.
constexpr int kMissingCup = 1;
constexpr double kLiftTime = 0.1, kLift = -20;
constexpr const char* kClink = "aud_use_xx_schoolcup_teacheroffice";
constexpr const char* kBox = "anm_awards_anm_open_box";

std::string Cup(int cup) { return "spr_awards_schoolcup_" + std::to_string(cup); }
std::string FarCup(int cup) { return "spr_teacheroffice_cup_" + std::to_string(cup); }
// A reference into the save, so assigning to it changes the saved order directly.
Value& SavedCups(Game& game) { return game.save.Event("std", "clk_schoolcup")->state; }

}  // namespace

/// A row of cups, and three things locked up below it.
void Office::Awards() {
  Spot cabinet = DefineZone("zz_awards");
  const std::string stone = "anm_awards_anm_use_schoolflag", chain = "anm_awards_anm_use_magicray";
  for (const std::string& prop : {std::string(kBox), stone, chain}) game_.anim->ReTag(prop);

  Cups(cabinet);
  cabinet.Add(Take{.event = "get_bluestar", .end = {Remove("spr_teacheroffice_bluestar")}});

  cabinet.Add(
      Use{.event = "use_magicray",
          .action = {Play(chain, "use_magicray", "aud_use_magicray_teacheroffice")},
          .end = {LastFrame(chain, "use_magicray"), Remove("spr_teacheroffice_chain_closed"),
                  Show("spr_teacheroffice_chain_open")},
          .logic = {Enable("spr_awards_schoolstamp")},
          .need = Need{chain, "idle_chain", "aud_xx_chain_zz_awards"}});
  cabinet.Add(Take{.event = "get_schoolstamp",
                   .end = {Remove("spr_awards_schoolstamp_sh", "spr_teacheroffice_chain_open"),
                           Show("spr_teacheroffice_chain")}});

  // The spell is shown before the stone's animation starts, but enabled only through the event's
  // logic.
  cabinet.Add(Use{.event = "use_schoolflag",
                  .action = {Show("spr_awards_directorspell"),
                             Play(stone, "use_schoolflag", "aud_use_schoolflag_teacheroffice")},
                  .end = {LastFrame(stone, "use_schoolflag"), Show("spr_teacheroffice_schoolflag"),
                          Remove("spr_teacheroffice_stone")},
                  .logic = {Enable("spr_awards_directorspell")},
                  .need = Need{.sound = "aud_xx_use_schoolflag_teacheroffice"}});
  cabinet.Add(
      Take{.event = "get_directorspell", .end = {Remove("spr_teacheroffice_directorspell")}});
}

/// The box opens once the row is whole and in order, whichever comes last.
void Office::Cups(Spot& cabinet) {
  // `done` must be called on both paths, since Until waits for it: at once if the row is still
  // wrong, or after the box has opened.
  const auto open_if_in_order = [this](Callback done) {
    cups_.IsInOrder() ? OpenBox(std::move(done)) : done();
  };
  // Without the missing cup the gap still answers: the player hears what is needed, and a cup
  // already lifted changes places with the gap.
  const auto touch_gap = [this] {
    game_.anim->Need("", "", "need_schoolcup", "aud_xx_use_schoolcup_teacheroffice");
    ClickCup(kMissingCup, true);
  };
  cabinet.Add(Use{.event = "use_schoolcup",
                  .action = {Hear(kClink), Fade(Cup(kMissingCup), 1, 0.5), Until(open_if_in_order)},
                  .end = {Alpha(Cup(kMissingCup), 1), Alpha(FarCup(kMissingCup), 1)},
                  .logic = {Input("gfx_awards_clk_schoolcup_zone")},
                  .need = Need{.instead = touch_gap}});

  // A cup can still be raised when the box opens, for instance if cup 3 was lifted in an already
  // correct row and the missing cup was then added. The exchange clears lifted_ as well, so no
  // later click can swap with it.
  const auto set_down = [this] {
    if (lifted_) MoveCup(std::exchange(lifted_, 0), false);
  };
  // Emptied before it is called, so the callback runs once and the event can also play with nobody
  // waiting.
  const auto opened = [this] {
    if (const Callback callback = std::exchange(box_opened_, {})) callback();
  };
  cabinet.Add(
      Click{.event = "clk_schoolcup",
            .action = {Then(set_down), Show("spr_awards_bluestar"),
                       Play(kBox, "open_box", "aud_use_schoolcup_teacheroffice"), Then(opened)},
            .end = {LastFrame(kBox, "open_box"), Remove("obj_awards_box_bbt"),
                    Input("obj_awards_cups", false),
                    Show("spr_teacheroffice_cache_box_open", "spr_teacheroffice_bluestar")},
            .logic = {Enable("spr_awards_bluestar")},
            .customhint = [this] { HintCups(); }});
  // Done after the Click is added, so that the handlers the zone has by then are cleared and the
  // cups alone decide when the event comes.
  LeaveToPuzzle("gfx_awards_clk_schoolcup_zone");
}

void Office::PrepareCups() {
  // Later openings of the room must not reload the row or set the handlers again.
  if (std::exchange(cups_prepared_, true)) return;
  const Value& saved = SavedCups(game_);
  // With nothing saved, the row stays at kStart without a warning; a saved value that is no
  // ordering of the four cups is logged and then overwritten by SaveCups.
  if (const auto row = CupRow::From(saved)) {
    cups_ = *row;
  } else if (!saved.is_null()) {
    game_.LogTrace({"WARNING! The state of clk_schoolcup doesn't fit its cups."});
  }
  if (game_.flags->Done("clk_schoolcup")) cups_.order = CupRow::kWin;  // it is saved a moment later
  SaveCups();
  for (const int cup : CupRow::kStart) {
    scene[Cup(cup)].on_press = [this, cup](const engine::Pointer&) { ClickCup(cup, false); };
    scene[Cup(cup)].on_release = [this](const engine::Pointer& pointer) { DropCup(pointer.at); };
    game_.library->BindCursor(scene[Cup(cup)], CURSOR_HAND);
  }
  PlaceCups();
}

void Office::PlaceCups() {
  int stand = 0;
  // In the winning order 4, 1, 2, 3, cup 4 goes to pivot 1 and cup 1 to pivot 2. The zone of the
  // gap follows cup 1, so it stays pressable wherever the gap has moved.
  for (const int cup : cups_.order) {
    const std::string number = std::to_string(++stand), pivot = "obj_awards_cup_pivot_" + number;
    scene[Cup(cup)].AttachTo(pivot);
    scene[FarCup(cup)].AttachTo("obj_teacheroffice_cup_" + number);
    if (cup == kMissingCup) scene["gfx_awards_schoolcup_zone"].AttachTo(pivot);
  }
}

void Office::SaveCups() { SavedCups(game_) = cups_.order; }

/// A fake click can end an exchange, but not begin one: nobody lifts a gap.
void Office::ClickCup(int cup, bool fake) {
  // A real press can begin a drag if no cup is up, or if it is on the raised cup itself. A press
  // that completes an exchange clears held_, so the release after it does nothing.
  held_ = !fake && (!lifted_ || lifted_ == cup) ? cup : 0;
  game_.sounds->SoundSfx(kClink);
  if (!lifted_) {
    if (fake) return;
    lifted_ = cup;
    MoveCup(cup, true);
    return WaitForCup([] {});
  }
  // Pressing the raised cup again makes both numbers equal: the swap changes nothing and the cup
  // just goes down.
  const int other = std::exchange(lifted_, 0);
  cups_.Swap(cup, other);
  MoveCup(cup, false);
  MoveCup(other, false);
  PlaceCups();
  WaitForCup([this] {
    // The row may be right while the missing cup is still a gap; then it is only saved, and
    // use_schoolcup opens the box later. Otherwise the order is saved after the box animation.
    if (!cups_.IsInOrder() || !game_.flags->Done("use_schoolcup")) return SaveCups();
    OpenBox([this] { SaveCups(); });
  });
}

/// Carried onto another, a cup changes places with it, as by two clicks.
void Office::DropCup(engine::Point at) {
  if (!held_) return;
  if (game_.locks->locked()) {  // a quick hand: the cup still rises
    game_.timers->StartTimer(kLiftTime, [=, this] { DropCup(at); });
    return;
  }
  const int cup = std::exchange(held_, 0), other = CupAbove(at);
  // Let go over its own stand or beside the shelf, the cup stays as the press left it, so a plain
  // click still works.
  if (!other || other == cup) return;
  // Needed when the raised cup was pressed again and dragged: that press has put it down and
  // cleared lifted_, and without this line the target would be lifted instead of exchanged.
  lifted_ = cup;
  Object& gap = scene["gfx_awards_schoolcup_zone"];
  // While the gap's zone exists it takes the press, so that the use of the missing cup is handled
  // there and not by the cup's own handler.
  Object& target = other == kMissingCup && gap ? gap : scene[Cup(other)];
  target.on_press({&target, at});
}

/// The whole height of the shelf above a stand counts, since one cup is small. 0 beside the shelf.
int Office::CupAbove(engine::Point at) {
  const Object& shelf = scene["gfx_awards_clk_schoolcup_zone"];
  engine::Rect area;
  // The point is turned into the shelf's own coordinates before it is compared with the area, and
  // the index below relies on it being inside.
  if (!shelf.HitArea(area) || !shelf.ToOwn(at) || !area.Contains(at)) return 0;
  // With an area from x = 100 and 400 wide, a point at 250 gives 150 / 400 * 4 = 1.5, so the cup
  // on the second stand.
  return cups_.order[size_t((at.x - area.x) / area.w * double(cups_.order.size()))];
}

void Office::MoveCup(int cup, bool up) {
  scene[Cup(cup)].Animate(
      "drawoff_y", {{.a = up ? 0 : kLift}, {.time = kLiftTime, .ease = 1, .a = up ? kLift : 0}});
}

void Office::WaitForCup(Callback then) {
  // Locked for as long as the cup moves. The lock is released before `then` runs, because that may
  // open the box.
  game_.locks->Lock(true);
  game_.timers->StartTimer(kLiftTime, [this, then = std::move(then)] {
    game_.locks->Lock(false);
    then();
  });
}

void Office::OpenBox(Callback opened) {
  if (game_.flags->Done("clk_schoolcup")) return opened();  // a developer's tool was quicker
  // Stored before Do, since the event's action is what picks it up.
  box_opened_ = std::move(opened);
  Do("clk_schoolcup");
}

void Office::HintCups() {
  // From 1, 2, 3, 4 this shows cups 1 and 4. Exchanging them gives 4, 2, 3, 1, and the next hint
  // is 2 and 1, so following the hints puts one more stand right each time.
  const auto wrong = cups_.FirstWrong();
  if (!wrong) return;
  game_.sparkle->HintShowAnm(Cup(wrong->first));
  game_.sparkle->HintShowAnm(Cup(wrong->second));
}

}  // namespace game::teacheroffice
