/*
 * Opens and closes a puzzle that lies in an overlay of its zoom zone. mmgZoomInit hides the
 * overlay and ties clicks on it and on its click zone to mmgZoomShow, which flips the state,
 * starts the fade under a lock and leaves the rest to Moved when the fade ends. The input of the
 * overlay tells whether it is open, and it changes at the start of a move, not at its end. When
 * the zone closes, Reset shuts an open overlay at once; before the zone opens, ResetFast opens one
 * that is marked as fast.
 */
#include "game/levels/common/puzzle/puzzle_zoom.h"

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/puzzle/minigames.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

constexpr double kTime = 0.5;
constexpr const char* kLock = "mmgzoom";
constexpr const char* kFindTimer = "tmr_common_impl_fx_anm_obj";

/// Exists exactly while the overlay moves. It lives outside the zone, which may close meanwhile.
std::string Timer(const std::string& event) { return "tmr_mmgzoom_" + event; }

}  // namespace

// Null for an event that isn't set up. The pointer stays good while other events are added, as the
// entries of a map don't move.
PuzzleOptions* PuzzleZoom::Find(const std::string& event) {
  const auto puzzle = puzzles_.find(event);
  return puzzle == puzzles_.end() ? nullptr : &puzzle->second;
}

// The name is built from the zone and the event: "win_lattice" in the zone "stairs" gives
// "obj_stairs_win_lattice_zoom".
Object& PuzzleZoom::Overlay(const std::string& event) const {
  const HintRecord* record = game_.hints->Find(event);
  return game_.scene[record ? "obj_" + ShortName(record->zz) + "_" + event + "_zoom" : ""];
}

Object& PuzzleZoom::ClickZone(const std::string& event) const {
  const HintRecord* record = game_.hints->Find(event);
  return game_.scene[record ? record->use_place : ""];
}

PlayedBoard* PuzzleZoom::Board() const {
  const std::string place = game_.places->GetCurrentPlace();
  for (const auto& [event, board] : boards) {
    // An event in boards must have a hint record, since its place is read from that.
    if (game_.hints->Find(event)->place() == place && !game_.flags->Done(event)) return board.get();
  }
  return nullptr;
}

bool PuzzleZoom::IsOpen(const std::string& event) const {
  return puzzles_.contains(event) && Enabled(Overlay(event));
}

bool PuzzleZoom::PutAway() {
  for (const auto& [event, puzzle] : puzzles_) {
    if (!IsOpen(event)) continue;
    // This toggles, so it may be called just for an overlay that is open; otherwise it would open
    // one.
    mmgZoomShow(event);
    return true;
  }
  return false;
}

void PuzzleZoom::mmgZoomInit(const std::string& event, PuzzleOptions options) {
  const HintRecord* record = game_.hints->Find(event);
  if (!record || game_.flags->Done(event)) return;
  if (!options.off_event.empty() && game_.flags->Done(options.off_event)) return;
  const bool fresh = puzzles_.insert_or_assign(event, std::move(options)).second;

  const auto toggle = [this, event](const engine::Pointer&) { mmgZoomShow(event); };
  Object& overlay = Overlay(event);
  overlay.SetInputRect({-1024, -1024, 2048, 2048});  // a click anywhere beside the puzzle closes it
  overlay.input = overlay.visible = false;
  overlay.alp = 0;
  overlay.on_press = toggle;
  game_.library->BindCursor(overlay, CURSOR_DOWN);
  Object& click_zone = ClickZone(event);
  click_zone.on_press = toggle;
  game_.library->BindCursor(click_zone, CURSOR_LOUPE);
  // A second call replaces the options and closes the overlay again, but must not add the room
  // steps twice. Those capture the event and not the options, so they find the new ones.
  if (!fresh) return;
  StepHandlers& steps = game_.rooms->steps;
  steps.ZRMeventAdd(When::kAfter, Step::kClose, record->zz, [this, event] { Reset(event); });
  steps.ZRMeventAdd(When::kAfter, Step::kPreOpen, record->zz, [this, event] { ResetFast(event); });
}

void PuzzleZoom::mmgZoomInitFast(const std::string& event) {
  if (PuzzleOptions* puzzle = Find(event)) puzzle->fast = true;
}

void PuzzleZoom::mmgZoomShow(const std::string& event) {
  const PuzzleOptions* puzzle = Find(event);
  Object& overlay = Overlay(event);
  if (!puzzle || !overlay) return;
  // Read before SetOpen turns it: an overlay without input is closed and is to open now.
  const bool open = !overlay.input;
  // Held until Moved or Reset frees it, so that no further click turns the move round halfway.
  game_.locks->LockCustom(kLock, true);
  const auto& animate = open ? puzzle->anim_open : puzzle->anim_close;
  // A custom animation has to call this when it ends, because the lock is freed there.
  const Callback moved = [this, event, open] { Moved(event, open); };
  if (animate) {
    animate(moved);
  } else {
    FadeTo(overlay, open, kTime);
    game_.timers->StartTimer(Timer(event), kTime, moved);
  }
  overlay.bake = true;  // all pieces fade as one picture
  overlay.visible = true;
  // Done already at the start, so that IsOpen tells where the move leads; Moved and Reset rely on
  // that.
  SetOpen(event, open);
  game_.sounds->SoundSfx(open ? puzzle->sfx_zoom_in : puzzle->sfx_zoom_out);
  if (open) {
    game_.minigames->MiniGameShow(ShortName(event));
  } else {
    game_.minigames->MiniGameHide(ShortName(event));
  }
  // A copy, so that the step still exists if it replaces the options while it runs.
  if (const Callback hook = open ? puzzle->preopen : puzzle->preclose) hook();
}

// The overlay and its click zone take input in turns, so that one click can't mean both opening
// and closing.
void PuzzleZoom::SetOpen(const std::string& event, bool open) {
  Overlay(event).input = open;
  ClickZone(event).input = !open;
  game_.items->UseItemLock = open;
}

void PuzzleZoom::Moved(const std::string& event, bool open) {
  const bool gone = open && !IsOpen(event);  // the zone has closed meanwhile, or the puzzle is won
  const PuzzleOptions* puzzle = Find(event);
  const Callback hook = open ? puzzle->open : puzzle->close;
  if (hook && !gone) game_.engine.timeline.Guard(hook);  // guarded: the input returns after it
  // Freed also when the overlay is gone: a custom animation has no timer that Reset could delete,
  // so its call still arrives here.
  game_.locks->LockCustom(kLock, false);
  if (gone) return;
  Object& overlay = Overlay(event);
  overlay.StopAnimation("alp");
  // Sets the end values whatever the animation has left: visible with an alpha of 1 when open,
  // hidden with 0 when closed.
  overlay.alp = overlay.visible = open;
  overlay.bake = false;
}

/// The zone has closed over an open puzzle.
void PuzzleZoom::Reset(const std::string& event) {
  // A closing overlay counts as closed already, so its timer runs on and Moved finishes the move.
  if (!IsOpen(event)) return;
  // Without its timer Moved won't come after a fade, so the lock has to be freed here.
  game_.scene.Optional(Timer(event)).Delete();
  game_.locks->LockCustom(kLock, false);
  Object& overlay = Overlay(event);
  overlay.StopAnimation("alp");
  overlay.alp = 0;
  overlay.bake = false;
  SetOpen(event, false);
  if (const Callback reset = Find(event)->reset) reset();
}

// Sets the open state at once, without fade, sound or the steps of the options, because the zone
// itself is only about to open.
void PuzzleZoom::ResetFast(const std::string& event) {
  if (!Find(event)->fast || !Enabled(ClickZone(event))) return;  // it is won when that is gone
  Object& overlay = Overlay(event);
  overlay.input = overlay.visible = true;
  overlay.alp = 1;
  game_.items->UseItemLock = true;
  game_.minigames->MiniGameShow(ShortName(event));
}

Object& PuzzleZoom::Glitter(const std::string& object, const std::string& particles,
                            const std::string& parent) {
  Scene& scene = game_.scene;
  if (!scene.Exists(kFindTimer)) {  // several finds at once sound once
    game_.sounds->SoundSfx("reserved/aud_ho_clk");
    game_.timers->StartTimer(kFindTimer, 0, [] {});
  }
  const std::string name = "fx_item_name_collect_" + object;
  // The name must be free for Create, and an earlier find of the same object may have left its
  // emitter.
  scene.Optional(name).Delete();
  Object& glitter = scene.Create(name, engine::Kind::kEmitter);
  glitter.res = particles;
  glitter.mask = object;
  glitter.pos_x = scene[object].drawoff_x;
  glitter.pos_y = scene[object].drawoff_y;
  glitter.input = false;
  glitter.blendmode = 2;
  glitter.pos_z = 50;
  glitter.AttachTo(parent);
  glitter.StartEmitter();
  // Looks the emitter up by name, as this one may have been deleted and made anew within the 5 s.
  game_.timers->StartTimer(5, [&scene, name] {
    Object& glitter = scene[name];
    glitter.active = glitter.visible = false;
  });
  return glitter;
}

void PuzzleZoom::FxAnmObj(const std::string& object, const std::string& particles, Callback end) {
  Object& found = game_.scene[object];
  // For a missing object nothing happens, and end isn't called either.
  if (!found) return;
  game_.places->ReattachInPlace(object, Iface::kTop);
  found.pos_z = 1;
  found.input = false;
  Object& glitter = Glitter(
      object, particles.empty() ? "assets/interface/resources/effects_ho" : particles, Iface::kTop);
  // The object stays full up to the key at 0.3 and falls to 0 at the key at 0.6, so the sparkles
  // are seen on it before it fades.
  found.Animate("alp", {{.a = 1}, {.time = 0.3, .a = 1}, {.time = 0.6, .a = 0}},
                [&found, &glitter, end = std::move(end)] {
                  // Switched off before end runs, so that end finds the object gone.
                  found.input = found.visible = found.active = false;
                  glitter.StopEmitter();  // no shape is left to start from; the rest lives on
                  if (end) end();
                });
}

}  // namespace game
