/*
 * Shows the mosaic and lets the player move its tiles by clicks. Zones belong to slots and stay,
 * while tile sprites are named by their number and fly from slot to slot. Press decides between
 * choosing, moving and letting go; Select and Deselect keep selected_ in step with the lights, and
 * Slide changes the rules before it moves the sprite. Reset and skip gather the tiles at one point
 * and spread them again as the rules then say. A win sinks the door with the tiles on it.
 */
#include "game/levels/level/mg_mosaic/mosaic_board.h"

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::mosaic {
namespace {

constexpr double kStep = 0.5, kFadeOut = kStep / 3;
constexpr double kDoorWay = 546, kDoorTime = 2.5;

constexpr const char* kTileGroup = "obj_mosaic_sprs";
constexpr const char* kLight = "spr_mosaic_light";
constexpr const char* kPending = "tmr_mosaic_select";  // a choice waits for the old lights to go
constexpr const char* kClick = "aud_clk_chip_mgmosiac";
// The tile group sinks as a part of its own, which takes all the tiles along.
constexpr std::array kDoorParts{"spr_mosaic_doorpart_left", "spr_mosaic_doorpart_right", kMiddle,
                                kTileGroup};

struct Slot {
  const char* name;  // row and column
  Point at;
};
constexpr std::array<Slot, Mosaic::kSlots> kSlotList{{{"11", {214, 149}},
                                                      {"12", {415, 149}},
                                                      {"13", {619, 149}},
                                                      {"14", {820, 149}},
                                                      {"15", {934, 149}},
                                                      {"21", {109, 313}},
                                                      {"22", {515, 313}},
                                                      {"23", {918, 313}},
                                                      {"31", {91, 477}},
                                                      {"32", {209, 477}},
                                                      {"33", {409, 477}},
                                                      {"34", {614, 477}},
                                                      {"35", {816, 477}}}};
// Tile n has picture n - 1. The size is also the number of flights that Show and Gather wait for,
// so it must equal the number of tiles.
constexpr std::array kPictures{"skull", "crown",  "raven",  "moon", "feathers",
                               "hat",   "scroll", "emblem", "cup",  "sun"};

std::string Tile(int number) { return "spr_mosaic_elem_" + std::to_string(number); }
std::string ShineOf(size_t slot) { return std::string("anm_mosaic_light_") + kSlotList[slot].name; }

Object& PutOn(size_t slot, Object& object) {
  object.pos_x = kSlotList[slot].at.x;
  object.pos_y = kSlotList[slot].at.y;
  return object;
}

/// To that size at the first time, and back at the second.
std::vector<engine::Key> Swell(double scale, double there, double back) {
  return {{.a = 1, .b = 1},
          {.time = there, .ease = 3, .a = scale, .b = scale},
          {.time = back, .ease = 3, .a = 1, .b = 1}};
}

// The part trembles sideways in a loop while it goes down. The tremble may be stopped at any point
// of its swing, so x is set back to where it began.
void Sink(Object& part) {
  const double x = part.pos_x;
  part.Animate(
      "pos_x",
      {{.a = x}, {.time = 0.1, .a = x + 0.5}, {.time = 0.2, .a = x - 1}, {.time = 0.3, .a = x}}, {},
      true);
  part.Animate("pos_y", {{.a = part.pos_y}, {.time = kDoorTime, .a = part.pos_y + kDoorWay}},
               [&part, x] {
                 part.StopAnimation("pos_x");
                 part.pos_x = x;
               });
}

}  // namespace

void MosaicBoard::LayOut() {
  Scene& scene = game_.scene;
  for (size_t slot = 0; slot < Mosaic::kSlots; ++slot) {
    const std::string name = std::string("obj_mosaic_elem_") + kSlotList[slot].name;
    Object& zone = PutOn(slot, scene.Create(name, engine::Kind::kGroup));
    zone.SetInputRect({-50, -50, 100, 100});
    zone.on_press = [=, this](const engine::Pointer&) { Press(slot); };
    zone.on_enter = [=, this](const engine::Pointer&) { Enter(slot); };
    zone.on_leave = [this](const engine::Pointer&) { Leave(); };
    zone.AttachTo(kSlotGroup);

    const int number = rules_.tile(slot);
    if (number == 0) continue;
    Object& tile = PutOn(slot, scene.Create(Tile(number), engine::Kind::kSprite));
    tile.res = std::string("assets/levels/level/mg_mosaic/layers/") +
               kPictures.at(static_cast<size_t>(number - 1));
    tile.input = false;
    tile.AttachTo(kTileGroup);
  }
  // A won board is laid out with the door already down, by the same distance that Sink moves it.
  if (!rules_.IsWon()) return Keep();
  for (const char* part : kDoorParts) scene[part].pos_y += kDoorWay;
}

/// The program may have ended between the last move and the win. After a skip that counts first.
void MosaicBoard::Shown() {
  if (rules_.IsWon() && !cut_off) won();
}

// A position that is already in order goes straight to its win, without the gathering of a skip.
void MosaicBoard::BeginSkip() {
  if (rules_.IsWon()) return won();
  BoardPuzzle::BeginSkip();
}

// --- the player's hand

void MosaicBoard::Press(size_t slot) {
  // Deselect clears selected_, so the old choice is copied first. With nothing chosen, a tile is
  // selected at once. With a choice, a slot in reach gets the tile, the chosen slot itself only
  // lets go, and another slot is tried as the new choice once the old lights have faded.
  const std::optional<size_t> from = selected_;
  // A newer click replaces a choice that is still waiting; otherwise the old one would light up
  // after it.
  game_.scene.Optional(kPending).Delete();
  if (!from && rules_.tile(slot) != 0) return Select(slot);
  Deselect();
  if (from && rules_.CanMove(*from, slot)) return Slide(*from, slot);
  if (from) game_.sounds->SoundSfxGame(kClick);
  if (from != slot) game_.timers->StartTimer(kPending, kFadeOut + 0.1, [=, this] { Select(slot); });
}

// The hand shows over tiles and over empty slots that the chosen tile can reach. The light follows
// the pointer only while nothing is chosen, since there is one light and the choice needs it.
// hovered_ is set after LightUp, so on a new tile the light starts from dark.
void MosaicBoard::Enter(size_t slot) {
  const bool taken = rules_.tile(slot) != 0;
  if (taken || (selected_ && rules_.CanMove(*selected_, slot))) game_.library->ShCur(CURSOR_HAND);
  if (!taken || selected_) return;
  LightUp(slot, 0.7, 0);
  hovered_ = slot;
}

void MosaicBoard::Leave() {
  game_.library->ShCur(CURSOR_DEFAULT);
  if (!selected_) FadeTo(game_.scene[kLight], 0, kStep / 2, 0);
}

// Press has checked the move. It is made in the rules first, so the tile is looked up at its new
// slot. It lies above the others while it flies, and swelling and flight both end after 0.25.
void MosaicBoard::Slide(size_t from, size_t to) {
  Turn([=, this](Callback end) {
    game_.sounds->SoundSfxGame("aud_move_chip_mgmosaic");
    rules_.Move(from, to);
    Object& tile = game_.scene[Tile(rules_.tile(to))];
    tile.pos_z = 30;
    tile.Animate("scale_xy", Swell(1.2, kStep / 4, kStep / 2), [&tile] { tile.pos_z = 0; });
    const Point at = kSlotList[to].at;
    game_.anim->Fly(tile.name(),
                    {.x = at.x, .y = at.y, .t = kStep / 2, .ease = 3, .end = std::move(end)});
  });
}

// --- lights

void MosaicBoard::Select(size_t slot) {
  // selected_ must be empty on entry, for it is set only when a free neighbour is found and so
  // tells afterwards whether there was one. In the opening position slot 2 can reach slot 6 and is
  // chosen, while slot 0 has tiles on both sides and is let go. An empty slot ends the same way.
  for (size_t to = 0; to < Mosaic::kSlots; ++to) {
    if (!rules_.CanMove(slot, to)) continue;
    selected_ = slot;
    Shine(to);
  }
  if (!selected_) return Deselect();
  game_.sounds->SoundSfxGame(kClick);
  LightUp(slot, 1, 3);
  game_.scene[kLight].Animate("scale_xy", Swell(1.6, 1, 1.5), {}, true);
}

void MosaicBoard::Deselect() {
  Scene& scene = game_.scene;
  selected_.reset();
  scene.Optional(kPending).Delete();
  for (size_t slot = 0; slot < Mosaic::kSlots; ++slot) {
    Object& shine = scene.Optional(ShineOf(slot));
    if (shine) FadeTo(shine, 0, kFadeOut, 3, [&shine] { shine.Delete(); });
  }
  Object& light = scene[kLight];
  FadeTo(light, 0, kFadeOut, 0);
  // The pulse may have the light at any size from 1 to 1.6, so the way back starts at its present
  // scale.
  light.Animate("scale_xy",
                {{.a = light.scale_x, .b = light.scale_y}, {.time = kFadeOut, .a = 1, .b = 1}});
}

void MosaicBoard::Shine(size_t slot) {
  game_.scene.Optional(ShineOf(slot)).Delete();  // it may still be fading
  Object& shine = PutOn(slot, game_.scene.Create(ShineOf(slot), engine::Kind::kAnim));
  shine.res = "assets/levels/level/mg_mosaic/anims/anm_mosaic";
  shine.input = false;
  shine.scale_x = shine.scale_y = Mosaic::IsSmall(slot) ? 0.85 : 1;
  shine.AttachTo(kTileGroup);
  shine.Play("shineignition");
}

// On the slot last hovered the light goes on from its present strength, so a click there brightens
// it without a flicker. On another slot it starts from 0, since it has just been moved there.
void MosaicBoard::LightUp(size_t slot, double alpha, int ease) {
  Object& light = PutOn(slot, game_.scene[kLight]);
  light.Animate(
      "alp", {{.a = hovered_ == slot ? light.alp : 0}, {.time = kStep, .ease = ease, .a = alpha}});
}

// --- all tiles at once

void MosaicBoard::Show(Callback end) {
  const Callback arrived = AfterAll(kPictures.size(), std::move(end));
  for (size_t slot = 0; slot < Mosaic::kSlots; ++slot) {
    if (rules_.tile(slot) == 0) continue;
    const Point at = kSlotList[slot].at;
    game_.anim->Fly(Tile(rules_.tile(slot)),
                    {.x = at.x, .y = at.y, .t = kStep, .ease = 3, .end = arrived});
  }
}

// Show reads the rules only when the tiles have met, so the new position must be in them by then.
void MosaicBoard::Gather(Point at, Callback end) {
  Deselect();
  game_.sounds->SoundSfxGame("aud_reset_n_skip_mgmosaic");
  const Callback gathered = AfterAll(kPictures.size(), [this, end = std::move(end)] { Show(end); });
  for (int number = 1; number <= std::ssize(kPictures); ++number) {
    game_.anim->Fly(Tile(number), {.x = at.x, .y = at.y, .t = kStep, .ease = 3, .end = gathered});
  }
}

/// The tiles stay where the player has put them; the save gets the one solution that it knows.
void MosaicBoard::ShowWin(Callback end) {
  rules_.Solve();
  const Act sink = Then([this] {
    for (const char* part : kDoorParts) Sink(game_.scene[part]);
  });
  // The wait is as long as the sinking, so Keep comes when the door is down.
  Perform(game_,
          {Input(kSlotGroup, false), Play("anm_mosaic_gain", "gain", "aud_win_mgmosaic"),
           Frame("anm_mosaic_gain", "gain"), sink, Wait(kDoorTime), Then([this] { Keep(); })},
          std::move(end));
}

}  // namespace game::mosaic
