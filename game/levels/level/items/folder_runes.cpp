/*
 * Runs the search for hidden runes with a lens that can be in the bar, in the hand or on the
 * table. Open builds the runes from the scene's sprites and restores earlier finds. A drag then
 * goes through PickUp, ShowRunes and Drop, and a drop on a rune leads to Found, which saves, sends
 * a light to the crystal and, after the last rune, calls Win and so the callback won_. The visible
 * flag of kResting tells whether the lens lies on the table, and held_ whether it is raised.
 */
#include "game/levels/level/items/folder_runes.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/pools.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/shared/save.h"

namespace game {
namespace {

constexpr const char* kFolder = "inv_complex_folder";
constexpr const char* kEvent = "use_eyepiece";
constexpr const char* kEyepiece = "inv_eyepiece";
constexpr const char* kLens = "anm_folder_anm_use_lupa";   // in the inventory item
constexpr const char* kResting = "spr_folder_loupe_port";  // laid down on the table
constexpr const char* kCrystal = "anm_folder_anm_light_crystal";
constexpr const char* kLeather = "gfx_folder_eyepiece_zone";
constexpr double kCrystalStep = 60;  // frames for each rune

// Indexes start at 0 and sprite names at 1, so rune 0 is spr_folder_w_1. The names must run on
// without a gap, because Open stops counting at the first one that does not exist.
std::string Sprite(size_t rune) { return "spr_folder_w_" + std::to_string(rune + 1); }
std::string Shine(size_t rune) { return "fx_folder_w_" + std::to_string(rune + 1); }

}  // namespace

// Stores the table position in beside_ now, before LayDown starts animating kResting away from it.
// The handlers keep this, so the object has to live as long as they can be called.
FolderRunes::FolderRunes(Game& game, Callback won)
    : game_(game),
      won_(std::move(won)),
      beside_{game.scene[kResting].pos_x, game.scene[kResting].pos_y} {
  Object& eyepiece = game.scene[kEyepiece];
  eyepiece.on_drag_start = [this](const engine::Pointer&) { PickUp(); };
  eyepiece.on_drag = [this](const engine::Pointer&) {
    if (IsInPlay()) ShowRunes(Lens());
  };
  eyepiece.on_drop = [this](const engine::Pointer& pointer) { Drop(pointer.home); };
  // Its empty slot in the bar calls it, too.
  eyepiece.on_press = [this](const engine::Pointer&) { TakeFromTable(); };
  // TakeFromTable has to come before the drag: it does nothing once kResting is hidden, and PickUp
  // hides it.
  game.scene[kResting].on_press = [this](const engine::Pointer&) {
    TakeFromTable();
    game_.engine.input.StartDrag(game_.scene[kEyepiece]);
  };
  game.scene[kLeather].StartEmitter();
}

/// Not while the professor's note lies open over the leather.
bool FolderRunes::IsInPlay() const {
  return game_.places->GetCurrentPlace() == kFolder && !game_.items->UseItemLock;
}

// Moves the cursor into the coordinates of the rune sprites, whose origin lies at (512, 384) on
// the screen. A cursor at (612, 334) becomes (100, -50).
Point FolderRunes::Lens() const {
  const Point at = game_.engine.input.cursor();
  return {at.x - 512, at.y - 384};
}

// --- the folder opens

void FolderRunes::Open() {
  // The close-up can open many times, but the emitters and the pool must be created once. Later
  // openings keep the runes as they are in memory.
  if (runes_.size() > 0) return;
  std::vector<Point> places;
  for (size_t rune = 0; game_.scene.Exists(Sprite(rune)); ++rune) {
    const Object& sprite = game_.scene[Sprite(rune)];
    places.push_back({sprite.pos_x, sprite.pos_y});
    Object& glow = game_.scene.Create(Shine(rune), engine::Kind::kEmitter);
    glow.res = "assets/levels/level/inv_deploy/inv_complex_folder/fx_const_rune";
    glow.input = false;
    glow.AttachTo(Sprite(rune));
  }
  // Load sizes its list by runes_.size(), so the runes have to be in place first.
  runes_ = Runes(std::move(places));
  Load();
  // Once the event is done all runes count as found, but their glow stays off.
  const bool solved = game_.flags->Done(kEvent);
  for (size_t rune = 0; rune < runes_.size(); ++rune) {
    if (runes_.found()[rune] && !solved) game_.scene[Shine(rune)].StartEmitter();
  }
  ShowRunes(std::nullopt);
  // Sets the crystal without a movement: three finds give frame 60 * 3 = 180.
  game_.scene[kCrystal].frame = kCrystalStep * runes_.Count();

  const auto emitter = [](const char* resource, double depth) {
    return Pool::Rule{.type = "fx",
                      .owner = kFolder,
                      .set = {{"res", resource}, {"pos_z", depth}, {"input", false}}};
  };
  Pool& pool = *game_.pools->New(kFolder);
  pool.obj_new("click",
               emitter("assets/levels/level/inv_deploy/inv_complex_folder/fx_click_rune", 9));
  Pool::Rule fly = emitter("assets/levels/common/fx/fx_fly", 33);
  fly.set["color_g"] = 0;
  pool.obj_new("fly", std::move(fly));

  // All runes are found but the event has not run, so the finale is played from here, with the
  // lock set until then.
  if (runes_.IsWon() && !solved) {
    game_.locks->Lock(true);
    game_.timers->StartTimer(1, [this] { Win(); });
  }
}

// Does nothing unless the lens lies on the table; otherwise it fades back into the bar.
void FolderRunes::Close() { LayDown(false, 0.3); }

// Starts with all runes found if the event is done, or else with none, and saved marks can only
// add to that. A missing or non-array state adds nothing, and the smaller size limits the loop:
// with eight runes, a state of [1, 0, 1] marks runes 0 and 2.
void FolderRunes::Load() {
  std::vector<bool> found(runes_.size(), game_.flags->Done(kEvent));
  const Progress* progress = game_.save.Event(game_.chapter.progress, kEvent);
  const Value state = progress ? progress->state : Value();
  for (size_t rune = 0; state.is_array() && rune < std::min(found.size(), state.size()); ++rune) {
    if (engine::IsSet(state[rune])) found[rune] = true;
  }
  runes_.SetFound(std::move(found));
}

void FolderRunes::Save() {
  Progress* progress = game_.save.Event(game_.chapter.progress, kEvent);
  if (!progress) return;
  progress->state = Value::array();
  for (const bool found : runes_.found()) progress->state.push_back(found ? 1 : 0);
}

// Picks one hidden rune at random and sparkles on it and on the lens, wherever that lies. The
// early return keeps the random range from becoming 0 to -1.
void FolderRunes::Hint() {
  std::vector<size_t> hidden;
  for (size_t rune = 0; rune < runes_.size(); ++rune) {
    if (!runes_.found()[rune]) hidden.push_back(rune);
  }
  if (hidden.empty()) return;
  const int which = game_.engine.random.Whole(0, static_cast<int>(hidden.size()) - 1);
  game_.sparkle->HintShowAnm(game_.scene[kResting].visible ? kResting : kEyepiece, true);
  game_.sparkle->HintShowAnm(Sprite(hidden[static_cast<size_t>(which)]), true);
}

// --- the lens in the hand

/// It is the bar's eyepiece that comes into the hand, from where this one lies.
void FolderRunes::TakeFromTable() {
  const Object& resting = game_.scene[kResting];
  Object& holder = *game_.scene[kEyepiece].parent();
  // ToOwn rewrites this point into the coordinates of the holder's parent, as pos_x and pos_y
  // need. The visible test matters because the slot in the bar calls this even when nothing lies
  // on the table.
  Point at = resting.ScenePosition();
  if (!resting.visible || !holder.parent()->ToOwn(at)) return;
  holder.pos_x = at.x;
  holder.pos_y = at.y;
}

void FolderRunes::PickUp() {
  // Read before LayDown clears the flag. A lens from the table gets its held pose at once, so that
  // it does not fly in from the shelf.
  const bool lay = game_.scene[kResting].visible;
  LayDown(false);
  if (!IsInPlay()) return;
  if (lay) {  // as large as it is held
    Object& lens = game_.scene[kLens];
    lens.pos_x = lens.pos_y = lens.ang = 0;
    lens.scale_x = lens.scale_y = 1;
  }
  HoldLens(true);
}

/// On the table beside the folder, where it is at hand, or else in the bar.
void FolderRunes::LayDown(bool beside, double seconds) {
  Object& resting = game_.scene[kResting];
  // The visible flag doubles as the state, so a repeated call neither fades nor slides the lens
  // again.
  if (resting.visible == beside) return;
  resting.visible = resting.input = beside;
  game_.anim->Light(kLens, !beside, {.time = seconds});
  if (!beside) return;
  const Point from = Lens();
  resting.Animate("pos_xy", {{.a = from.x, .b = from.y},
                             {.time = 0.25, .ease = 2, .a = beside_.x, .b = beside_.y}});
}

/// It grows around the pointer, and back to its place on the shelf.
void FolderRunes::HoldLens(bool up) {
  // A drop may come without a lift, for example when PickUp found the folder not in play. Then old
  // and new state match, and no movement or sound starts.
  if (std::exchange(held_, up) == up) return;
  const Object& lens = game_.scene[kLens];
  // Kept from the first lift on, before the flight below changes it; a later reading could catch
  // the lens on its way.
  if (!rest_) rest_ = Pose{lens.pos_x, lens.pos_y, lens.ang, lens.scale_x};
  const Pose to = up ? Pose{0, 0, 0, 1} : *rest_;
  const double way = game_.anim->Fly(kLens, {.x = to.x, .y = to.y, .speed = 50});
  const double turn = game_.anim->AngNorm(kLens, to.ang, {}, {.speed = 2});
  // Scaling takes as long as the slower of flight and turn: with 0.3 and 0.5 it takes 0.5.
  game_.anim->Scale(kLens, to.scale, {.t = std::max(way, turn)});

  Object& leather = game_.scene[kLeather];
  leather.input = !up;
  if (up) {
    leather.StopEmitter(true);
  } else {
    leather.RestartEmitter();
  }
  game_.sounds->SoundSfx("aud_use_eyepiece_folder");
}

void FolderRunes::ShowRunes(std::optional<Point> lens) {
  for (size_t rune = 0; rune < runes_.size(); ++rune) {
    game_.scene[Sprite(rune)].alp = runes_.Alpha(rune, lens);
  }
}

void FolderRunes::Drop(bool home) {
  HoldLens(false);  // also when the folder has closed meanwhile
  ShowRunes(std::nullopt);
  const bool back =
      IsInPlay() && game_.scene.DropTest(game_.scene[kEyepiece], game_.scene[kResting]);
  // No rune is looked for on this path, and the lens stays on the table just when it was dropped
  // on its resting place.
  if (home) return LayDown(back);
  // A note that lies open over the runes only closes.
  if (game_.places->GetCurrentPlace() == kFolder && game_.notes->NoteHide()) return;
  if (!IsInPlay()) return game_.items->UseItem(kEyepiece);
  // While the lock is set a drop finds nothing. Found relies on runes_ already counting this find.
  const auto rune = game_.locks->locked() ? std::nullopt : runes_.Find(Lens());
  if (rune) Found(*rune);

  // Tested against the raw cursor, not against Lens(), whose origin is shifted.
  constexpr engine::Rect kBook{278, 178, 468, 462};
  if (runes_.IsWon()) {
    game_.anim->Light(kLens, false);
  } else if (rune || back || kBook.Contains(game_.engine.input.cursor())) {
    // The lens stays at hand after a find or a miss over the book. Elsewhere it returns to the bar
    // under a lock of 0.5, which the timer lifts only if Lock(true) succeeded here.
    LayDown(true);
  } else if (game_.locks->Lock(true)) {
    game_.timers->StartTimer(0.5, [this] { game_.locks->Lock(false); });
  }
}

// --- a find

/// A light flies from the rune into the crystal. With the last one nothing else can be done until
/// the folder is open.
void FolderRunes::Found(size_t rune) {
  // The last find is not written by Save. It leads through Win to use_eyepiece, and Load counts
  // all runes as found once that is done.
  const bool last = runes_.IsWon();
  if (last) {
    game_.locks->Lock(true);
  } else {
    Save();
  }
  ShowRunes(std::nullopt);
  Burst(rune);
  // Copied into the callback, so another find during the flight cannot change this light's goal.
  // The third find flies to y = 60 - 18 * 3 = 6 and drives the crystal to frame 180.
  const int count = runes_.Count();
  const std::string trail = game_.pools->Find(kFolder)->obj_get("fly");
  Object& light = game_.scene[trail];
  light.pos_x = runes_.place(rune).x;
  light.pos_y = runes_.place(rune).y;
  light.RestartEmitter();
  game_.anim->Fly(trail, {.x = 185, .y = 60.0 - 18 * count, .end = [this, trail, count, last] {
                            game_.scene[trail].StopEmitter();
                            game_.pools->Find(kFolder)->obj_put(trail, 1);
                            Object& crystal = game_.scene[kCrystal];
                            crystal.Animate("frame",
                                            {{.a = crystal.frame},
                                             {.time = 0.45, .ease = 2, .a = kCrystalStep * count}});
                            if (last) Win();
                          }});
}

void FolderRunes::Burst(size_t rune) {
  game_.sounds->SoundSfxGame("aud_clk_mmg_runes_folder", 0.04, std::pair{1, 3});
  game_.scene[Shine(rune)].StartEmitter();
  Object& burst = game_.scene[game_.pools->Find(kFolder)->obj_get("click", 3)];
  burst.pos_x = runes_.place(rune).x;
  burst.pos_y = runes_.place(rune).y;
  burst.RestartEmitter();
  // burst refers to an object of the scene, not to a local, so the capture outlives this method.
  game_.timers->StartTimer(0.2, [&burst] { burst.StopEmitter(); });
}

/// Each rune flares up once more and goes out.
void FolderRunes::Win() {
  // With eight runes the bursts start from 0 to 0.7, and won_ follows at 1.8, when they are over.
  for (size_t rune = 0; rune < runes_.size(); ++rune) {
    game_.timers->StartTimer(0.1 * static_cast<double>(rune), [this, rune] {
      Burst(rune);
      game_.scene[Shine(rune)].StopEmitter();
    });
  }
  game_.timers->StartTimer(1.8, won_);
}

}  // namespace game
