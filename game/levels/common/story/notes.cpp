/*
 * Opens and closes readable notes that grow out of small ones lying in a place. A click on either
 * picture, or on the dark backdrop, ends in MDown, which opens or closes by whether the large
 * picture takes input. Both ways lock the game, start the movement and a timer of equal length,
 * and leave the rest to Settle when the timer ends. If the place closes, ResetNote cuts all this
 * short. NoteInit has to come first for each note. The backdrop, NoteOpened and the item lock are
 * shared by all notes.
 */
#include "game/levels/common/story/notes.h"

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/story/story.h"
#include "game/levels/common/timers.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

// Length of the movement and of the timer that ends it. An animation supplied in the options has
// to be finished within it, as Settle doesn't wait.
constexpr double kTime = 0.45;
constexpr double kInFront = 40;  // depth of an opened note, above all that lies in a place
constexpr const char* kLock = "noteanim";
constexpr const char* kBackdrop = "spr_note_init_black_back";

/// Exists exactly while the note moves.
std::string Timer(const std::string& lying) { return "tmr_note_" + lying; }

void Call(const Callback& callback) {
  if (callback) callback();
}

}  // namespace

// A repeated call for the same note replaces its options and nothing else. Going on would count
// its place twice and store the press handlers made here as those of the scene, so that they would
// call themselves without end.
void Notes::NoteInit(const std::string& lying, const std::string& opened, NoteOptions options) {
  Scene& scene = game_.scene;
  if (!scene.Exists(lying) || !scene.Exists(opened)) {
    game_.LogTrace({"ERROR: there is no note " + lying + " with " + opened});
    return;
  }
  if (!options.text.empty()) game_.story->Text("", "bbt_" + options.text);
  MakeBackdrop();
  Object& small = scene[lying];
  Object& large = scene[opened];
  const auto [entry, fresh] = notes_.try_emplace(lying);
  Note& note = entry->second;
  note.options = std::move(options);
  if (!fresh) return;

  note.lying = lying;
  note.opened = opened;
  note.holds = game_.places->GetOwnerPlace(lying);
  // A count, since several notes may hold the same place.
  ++game_.places->notes_held[note.holds];
  note.lying_press = small.on_press;
  note.opened_press = large.on_press;

  // The handlers, timers and reset step keep a reference to the note. That works because a
  // std::map never moves its entries, so notes_ must not become a container that does, and entries
  // must not be erased.
  const auto press = [this, &note](engine::Handler Note::*scene_press) {
    return [this, &note, scene_press](const engine::Pointer& pointer) {
      if (note.*scene_press) (note.*scene_press)(pointer);
      MDown(note);
    };
  };
  small.on_press = press(&Note::lying_press);
  game_.library->BindCursor(small, CURSOR_LOUPE);
  large.on_press = press(&Note::opened_press);
  game_.library->BindCursor(large, CURSOR_HAND);
  // Closed means transparent and without input, not invisible. MDown reads the input flag as the
  // state of the note.
  large.visible = true;
  large.alp = 0;
  large.input = false;
  if (large.pos_z != 0) return;
  // The backdrop lies in the place, just behind the note, and has to cover everything else.
  large.pos_z = kInFront;
  const std::string place = game_.places->GetOwnerPlace(opened);
  if (large.parent()->name() != place) game_.places->ReattachInPlace(opened, place);
}

void Notes::NoteRelaseLock(const std::string& lying) {
  const auto note = notes_.find(lying);
  if (note == notes_.end()) return;
  auto& held = game_.places->notes_held;
  // The name is emptied as it is read, so a second release of this note can't use up the count of
  // another one. With two notes in a place, the count goes from 2 to 1, and the second release
  // erases the entry.
  const auto place = held.find(std::exchange(note->second.holds, ""));
  if (place != held.end() && --place->second == 0) held.erase(place);
}

// The place is released at once, before the note has been read. The callback waits for the next
// closing.
void Notes::NoteRemovable(const std::string& lying, Callback callback) {
  NoteRelaseLock(lying);
  const auto note = notes_.find(lying);
  if (note == notes_.end()) return;
  note->second.removable = true;
  note->second.removed = std::move(callback);
}

void Notes::NoteMDown(const std::string& lying) {
  if (const auto note = notes_.find(lying); note != notes_.end()) MDown(note->second);
}

// Goes through the press handler of the open note, so the scene's own answer runs as with a real
// click. True says that there was a handler to call; a note that is still moving ignores it.
bool Notes::NoteHide() {
  Object& opened = game_.scene[NoteOpened];
  const engine::Handler press = opened.on_press;
  if (press) press({&opened, game_.engine.input.cursor()});
  return press != nullptr;
}

void Notes::MDown(Note& note) {
  const Scene& scene = game_.scene;
  if (!scene.Exists(note.lying) || !scene.Exists(note.opened)) return;
  // A click during the movement is dropped, or two timers would settle the note in opposite ways.
  if (scene.Exists(Timer(note.lying))) return;
  if (game_.scene[note.opened].input) {
    CloseNote(note);
  } else {
    OpenNote(note);
  }
}

void Notes::OpenNote(Note& note) {
  game_.locks->LockCustom(kLock, true);
  // The place is remembered at the first opening, so the reset is registered once and not again
  // each time.
  if (note.place.empty()) {
    note.place = game_.places->GetCurrentPlace();
    game_.rooms->steps.ZRMeventAdd(When::kAfter, Step::kClose, note.place,
                                   [this, &note] { ResetNote(note); });
  }
  // Runs before Remember, so where it puts the large picture becomes the home that the note grows
  // towards.
  Call(note.options.func_preopen);
  Remember(note);
  NoteOpened = note.opened;

  // Zones and close-ups have their origin in the middle. A close-up is dark around it already.
  const bool close_up = note.place.starts_with("inv_complex_");
  const bool centred = close_up || note.place.starts_with("zz_");
  Object& backdrop = game_.scene[kBackdrop];
  backdrop.pos_x = centred ? 0 : 512;
  backdrop.pos_y = centred ? 0 : 384;
  // Just behind the note: 39.99 for one at the usual depth of 40.
  backdrop.pos_z = game_.scene[note.opened].pos_z - 0.01;
  backdrop.AttachTo(note.place);
  FadeTo(backdrop, close_up ? 0 : 0.45, kTime);

  game_.sounds->SoundSfx(note.options.open_sound.value_or(""));
  game_.items->UseItemLock = true;
  const auto& animate = note.options.func_anim_open;
  // An animation that gives false leaves the movement to Move.
  if (!animate || !animate(kTime)) Move(note, true);
  game_.timers->StartTimer(Timer(note.lying), kTime, [this, &note] {
    // The lock goes first, so that the callback and the narration find the note open and the game
    // free.
    Settle(note, true);
    Call(note.options.func_open);
    if (!note.options.text.empty()) game_.narration->ShowBbt(note.options.text);
  });
}

void Notes::CloseNote(Note& note) {
  game_.locks->LockCustom(kLock, true);
  Call(note.options.func_preclose);
  Remember(note);
  game_.sounds->SoundSfx(note.options.close_sound.value_or(""));
  // Released as the closing starts and not when it ends: UseItem puts a note away and tries the
  // dropped item in the same step.
  game_.items->UseItemLock = false;
  NoteOpened.clear();
  Object& backdrop = game_.scene[kBackdrop];
  FadeTo(backdrop, 0, kTime, 2, [&backdrop] { backdrop.Detach(); });
  const auto& animate = note.options.func_anim_close;
  if (!animate || !animate(kTime)) Move(note, false);
  game_.timers->StartTimer(Timer(note.lying), kTime, [this, &note] {
    Settle(note, false);
    // The removal comes before func_close, which therefore finds the lying note already dealt
    // with.
    if (note.removable) Call(note.removed);
    Call(note.options.func_close);
  });
}

void Notes::Remember(Note& note) {
  const Object& opened = game_.scene[note.opened];
  note.home = {opened.pos_x, opened.pos_y};
  note.scale = {opened.scale_x, opened.scale_y};
}

/// Out of the lying note, or back into it.
void Notes::Move(Note& note, bool open) {
  Object& lying = game_.scene[note.lying];
  Object& opened = game_.scene[note.opened];
  // The two notes may hang on different parents, so the place of the lying one is converted into
  // the coordinates in which the large one moves.
  Point from = lying.PositionIn(*opened.parent()), to = note.home;
  double from_scale = 0.5, to_scale = 1;
  if (!open) {
    std::swap(from, to);
    std::swap(from_scale, to_scale);
  }
  opened.Animate("pos_xy",
                 {{.a = from.x, .b = from.y}, {.time = kTime, .ease = 2, .a = to.x, .b = to.y}});
  opened.Animate("scale_xy", {{.a = from_scale, .b = from_scale},
                              {.time = kTime, .ease = 2, .a = to_scale, .b = to_scale}});
  FadeTo(opened, open, kTime, 2);
  // A note that can be read once must not fade in again just before it is taken away.
  if (!open && note.removable) return;
  FadeTo(lying, !open, kTime, 2);
}

void Notes::Settle(Note& note, bool open) {
  game_.locks->LockCustom(kLock, false);
  Object& opened = game_.scene[note.opened];
  opened.input = open;
  if (open) return;
  // Closing has left the large picture on the lying one at half size. Without this, the next
  // Remember would take that for its home, and the note would open where it lies.
  opened.pos_x = note.home.x;
  opened.pos_y = note.home.y;
  opened.scale_x = note.scale.x;
  opened.scale_y = note.scale.y;
}

/// Its place has closed, whatever the note was doing.
void Notes::ResetNote(Note& note) {
  Object& lying = game_.scene[note.lying];
  Object& opened = game_.scene[note.opened];
  // Animations still running would overwrite the values set below.
  for (const char* channel : {"alp", "pos_xy", "scale_xy"}) opened.StopAnimation(channel);
  lying.StopAnimation("alp");
  // With the timer gone, neither its Settle nor its callbacks can come after the reset. Settle is
  // called here instead, to give back the lock that a broken movement still holds.
  game_.scene[Timer(note.lying)].Delete();
  Settle(note, false);
  lying.alp = 1;
  opened.alp = 0;
  if (NoteOpened == note.opened) {
    NoteOpened.clear();
    game_.items->UseItemLock = false;
  }
  // Another note may be open by now and need the backdrop. Otherwise it is detached here, because
  // the fade that would have done so has just been stopped.
  if (NoteOpened.empty()) {
    Object& backdrop = game_.scene[kBackdrop];
    backdrop.StopAnimation("alp");
    backdrop.alp = 0;
    backdrop.Detach();
  }
  Call(note.options.func_reset);
}

/// Darkens what lies behind an open note; a click on it puts the note back.
void Notes::MakeBackdrop() {
  // One backdrop serves all notes; OpenNote attaches it to the place where it is needed.
  if (game_.scene.Exists(kBackdrop)) return;
  Object& backdrop = game_.scene.Create(kBackdrop, engine::Kind::kSprite);
  backdrop.res = "assets/levels/common/black";
  backdrop.width = 2 * 1366;
  backdrop.height = 2 * 768;
  backdrop.alp = 0;
  game_.library->BindCursor(backdrop, CURSOR_HAND);
  backdrop.on_press = [this](const engine::Pointer&) { NoteHide(); };
}

void Notes::NoteScale(bool open, const std::string& small) {
  constexpr double kTime = 0.3;
  Scene& scene = game_.scene;
  // Does nothing while the current room itself takes input.
  if (scene[game_.rooms->GetCurrent()].input) return;
  game_.locks->Lock(true);
  const double from = open ? 0 : 1, to = 1 - from;
  for (Object* lying : {&scene[small], &scene.Optional(small + "_shadow")}) {
    // Runs opposite to the large picture: on opening, the small one goes from 1 to 0.
    lying->Animate("alp", {{.a = to}, {.time = kTime, .a = from}});
  }
  Object& big = scene["spr_" + ShortName(small) + "_big"];
  if (open) {
    // Stored on opening, as the way back needs the same point.
    note_scale_ = {scene[small].pos_x, scene[small].pos_y};
    big.alp = big.input = true;
    // Reaches far beyond the picture, so that clicks beside it land on it too.
    big.SetInputRect({-1000, -1000, 2000, 2000});
  }
  const auto [x, y] = note_scale_;
  // The middle is 0, 0. With the small one at 120, -80, opening runs from there to 0, 0, and
  // closing runs back.
  big.Animate("pos_xy", {{.a = x * to, .b = y * to},
                         {.time = kTime, .ease = 3, .a = x * from, .b = y * from}});
  big.Animate("scale_xy", {{.a = from, .b = from}, {.time = kTime, .ease = 3, .a = to, .b = to}},
              [this, &big, open] {
                game_.locks->Lock(false);
                // On closing, the large picture stays opaque while it shrinks and vanishes only
                // here.
                big.alp = big.input = open;
              });
}

}  // namespace game
