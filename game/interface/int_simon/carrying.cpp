/*
 * Lets the companion be picked up and dragged like an item, with an arrow that points to where he
 * can be used next. A pick-up runs SimonActiveCursor, each move SimonDrag, and a drop UseItem.
 * After the drop he either goes back through SimonDeActiveCursor, or a jump has begun, which
 * SimonReturn has to conclude. The zone callbacks act only while drag_simon is set. SitDown takes
 * back what the pick-up did to the carried object and its look, so the two must be changed
 * together.
 */
#include <algorithm>
#include <cmath>

#include "game/interface/int_simon/int_simon.h"
#include "game/levels/common/library.h"
#include "game/levels/common/motion/maths.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"

namespace game::int_simon {
namespace {

constexpr const char* kArrow = "spr_simon_arrow";

/// His first step that can be done now in the room or close-up on screen.
const HintRecord* NextStep(Game& game, const std::string& dragged) {
  if (game.items->UseItemLock) return nullptr;
  // An open close-up goes before the room behind it, so steps of that room are not offered until
  // it is closed.
  const bool close_up = !game.iface->GetCurrentComplexInv().empty();
  const auto room = close_up ? kCloseUpRoom : game.navigation->GetCurrentRoom().value_or("");
  for (const std::string& event : game.chapter.progress_names) {
    if (event.find("use_elf") == event.npos && event.find("use_mouse") == event.npos) continue;
    const HintRecord* step = game.hints->Find(event);
    // The first event in the order of progress_names that passes all of this wins. A step without
    // a gate needs only its place to be enabled.
    if (step && step->inv_obj == dragged && step->room == room && !game.flags->Done(event) &&
        Enabled(game.scene[step->use_place]) &&
        (step->zz_gate.empty() || Enabled(game.scene[step->zz_gate]))) {
      return step;
    }
  }
  return nullptr;
}

/// What the arrow points at for that step, or "".
std::string Target(Game& game, const HintRecord& step) {
  if (step.room == kCloseUpRoom) {
    // The step's close-up must be the one that hangs in the open window; in another one there is
    // nothing to point at.
    const bool open = game.scene[step.zz].parent() == &game.scene["int_complex_inv_impl"];
    return open ? step.use_place : "";
  }
  // Inside a zone only a step of that very zone gets an arrow. Outside, the arrow leads to the
  // gate of the step's zone first, or straight to the place if the step has no zone.
  if (const auto zone = game.navigation->GetCurrentSubRoom()) {
    return zone == step.zz ? step.use_place : "";
  }
  if (step.room.starts_with("ho_")) return "";
  return step.zz.empty() ? step.use_place : step.zz_gate;
}

}  // namespace

void Simon::BindCarrying() {
  // His three cursors follow the standard ones, once for each of his three looks.
  for (int look = 0; look < 3; ++look) {
    // The order has to match CompanionCursor: use, hower and drag take these three images in turn,
    // and the next look begins three numbers further on.
    for (const char* image : {"cursor_use", "cursor_use", "cursor_get"}) {
      game_.engine.LoadCursor(std::string("assets/cursors/") + image, 4);
    }
  }
  game_.library->dress_cursor = [this](int cursor) { return Dress(cursor); };
  game_.items->companions.insert(kCarried);
  Object& carried = scene[kCarried];
  game_.library->BindCursor(carried, CURSOR_GET);
  // While he is carried the pointer may leave the object too, and must then keep the drag cursor.
  carried.on_leave = [this](const engine::Pointer&) {
    if (drag_simon) return game_.library->ShCur(CURSOR_SIMON_DRAG);
    game_.library->ShCur(CURSOR_DEFAULT);
  };
  carried.on_drag_start = [this](const engine::Pointer&) { SimonActiveCursor(); };
  carried.on_drag = [this](const engine::Pointer&) { SimonDrag(kCarried); };
  // SimonJump calls SitDown, which hangs the object back on the root. Its parent therefore tells
  // after UseItem whether a jump has begun.
  carried.on_drop = [this, &carried](const engine::Pointer&) {
    game_.items->UseItem(kCarried);
    // No jump: the drop was wrong, or has only opened a zone.
    if (carried.parent() != &root()) SimonDeActiveCursor();
  };
  SitDown();
}

// Shifts a cursor to the same place in another look: for the mouse, CURSOR_SIMON_HOWER becomes
// CURSOR_HELPER2_HOWER. Cursors outside his first three pass unchanged.
int Simon::Dress(int cursor) const {
  if (cursor < CURSOR_SIMON_USE || cursor > CURSOR_SIMON_DRAG) return cursor;
  const std::string& type = game_.chapter.progress;
  if (type == "std" && IsMouse()) return cursor + CURSOR_HELPER2 - CURSOR_SIMON_USE;
  const bool fairy = type == "ext" && game_.flags->CheckRequirements({"get_fairyext"});
  return fairy ? cursor + CURSOR_HELPER3 - CURSOR_SIMON_USE : cursor;
}

void Simon::SimonActiveCursor() {
  SimonStaticStop();
  // The last two would begin to idle in an empty seat.
  PutAway({"start", "static", "end", "vid_first", "vid_doreturn", "vid_dobackready"});
  drag_simon = true;
  Play("vid_doready");
  game_.sounds->SoundSfx("aud_doready");
  Object& carried = scene[kCarried];
  carried_look().AttachTo(carried);
  // SimonVidStart takes an alp of 1 as the sign that he is being carried, and then does nothing.
  carried_look().alp = 1;
  carried.AttachTo(Iface::kTop);
  // Only 2 by 2 around the origin while he is carried; SitDown gives back the full area of his
  // seat.
  carried.SetInputRect({-1, -1, 2, 2});
}

void Simon::SimonDrag(const std::string& dragged) {
  const HintRecord* step = NextStep(game_, dragged);
  const std::string target = step ? Target(game_, *step) : "";
  Object& arrow = scene[kArrow];
  // Hidden by alp and not by visible, because OverZone switches visible on its own. The arrow
  // shows only if both allow it.
  arrow.alp = target.empty() ? 0 : 1;
  if (target.empty()) return;
  const Point from = game_.engine.input.cursor(), to = scene[target].ScenePosition();
  // With the target straight to the right, from x 100 to 300, this is atan2(0, -200), half a turn;
  // straight to the left it is 0.
  arrow.ang = AngNorm(std::atan2(to.y - from.y, from.x - to.x));  // it is drawn pointing left
}

// No zone counts as a place to enter as well, and is tested first, since the lambda reads *zone. A
// zone "cellar" is compared as "zz_cellar".
void Simon::SimonEnterZone(const std::optional<std::string>& zone) {
  const auto waits_there = [&](const std::string& event) {
    return game_.hints->Find(event)->zz == "zz_" + *zone && !game_.flags->Done(event);
  };
  if (drag_simon && (!zone || std::ranges::any_of(game_.hints->Uses(kCarried), waits_there))) {
    OverZone(true);
  }
}

void Simon::SimonLeaveZone() {
  if (drag_simon) OverZone(false);
}

void Simon::OverZone(bool over) {
  game_.library->ShCur(over ? CURSOR_SIMON_HOWER : CURSOR_SIMON_DRAG);
  scene[kArrow].visible = !over;
}

// Restores the object, its look and the arrow, but neither drag_simon nor the videos; those are up
// to the caller.
void Simon::SitDown() {
  Object& carried = scene[kCarried];
  carried.AttachTo(root());
  Put(carried, {0, 0});
  carried.SetInputRect({-55, -109, 107, 214});
  carried_look().alp = carried_look().frame = 0;
  carried_look().AttachTo(kParked);
  scene[kArrow].visible = true;
}

void Simon::SimonDeActiveCursor() {
  drag_simon = attention = false;
  game_.library->ShCur(CURSOR_DEFAULT);
  SitDown();
  PutAway({"vid_doready"});
  PlayThenIdle("vid_dobackready");
}

// drag_simon stays set during the jump and the action after it, until SimonReturn. The ready video
// is only parked here, and stopped there.
void Simon::SimonJump(Callback end) {
  SitDown();
  Park({"vid_doready"});
  Play("vid_dojump", std::move(end));
  game_.sounds->SoundSfx("aud_dojump");
}

void Simon::SimonReturn() {
  drag_simon = false;
  game_.library->ShCur(CURSOR_DEFAULT);
  SitDown();
  SetHere(true);
  SimonStaticStop();
  PutAway({"vid_dojump", "vid_doready"});
  Video("vid_doready").visible = true;  // he may have been away
  PlayThenIdle("vid_doreturn");
  game_.sounds->SoundSfx("aud_doreturn");
}

}  // namespace game::int_simon
