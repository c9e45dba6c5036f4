/*
 * Draws the two stages of the hands puzzle and turns the player's input into calls on rules_.
 * Build makes the scene objects for the current stage; in the tangle, Grab, Drag and Drop move a
 * lamp and ShowRopes redraws what follows from it. Once a drop leaves no crossing, BeginChain
 * fades the tangle out and builds the chain over it, where a press swaps a chip into the empty
 * socket. The rules change first and the pictures follow, so the drawing methods read the new
 * state from rules_.
 */
#include "game/levels/levelext/rm_teacherofficeext/bonds_board.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "game/levels/common/hud.h"
#include "game/levels/common/library.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::teacherofficeext {
namespace {

using engine::Kind;
using engine::Point;
using engine::Pointer;

constexpr const char *kTangle = "obj_handsext_root_lvl1", *kChain = "obj_handsext_root",
                     *kHandle = "obj_handsext_drag";
constexpr const char* kCrackle = "common/audio/aud_crossline_handsext";
constexpr const char* kLightOn = "aud_lamps_light_on";
// A wire is scaled by the lamps' distance over this length: lamps 144 apart give a scale of 2.
constexpr double kWireLength = 72, kLampDepth = 10000;
// Indexed by socket, while kColours below is indexed by chip colour, with 0 for no chip.
constexpr Point kSocketAt[] = {{-164, -125}, {202, -55}, {-185, 58}, {166, 153}, {44, -7}};
constexpr const char* kColours[] = {"", "green", "red", "violet", "yellow"};

// Names in the scene count from 1, so lamp 0 is obj_handsext_lamp_1.
std::string Numbered(const std::string& name, int index) {
  return name + std::to_string(index + 1);
}
std::string LampName(int lamp) { return Numbered("obj_handsext_lamp_", lamp); }
std::string LightName(int lamp) { return Numbered("spr_handsext_light_", lamp); }
std::string ChipName(int colour) { return "spr_handsext_elem_" + std::to_string(colour); }

/// The lower lamp first.
std::pair<int, int> Ends(int rope) { return std::minmax({rope, Bonds::Next(rope)}); }
std::string RopeName(int rope) {
  const auto [from, to] = Ends(rope);
  return Numbered("spr_handsext_wire_", from) + Numbered("_", to);
}

}  // namespace

void BondsBoard::Build() {
  // The order matters: built_ is set just when the board can be played, so a call that comes too
  // early doesn't use up the one build.
  if (!CanBePlayed() || std::exchange(built_, true)) return;
  game_.hud->UpdateInfoText();
  rules_.chips() ? BuildChain() : BuildTangle();
}

std::optional<std::string> BondsBoard::GetInfoId() const {
  return rules_.chips() ? "ifo_handsext_2" : "ifo_handsext_1";
}

void BondsBoard::BeginSkip() {
  if (rules_.chips()) return BoardPuzzle::BeginSkip();
  // Skipping the tangle leads on to the chain and doesn't win the puzzle; the chain has a skip of
  // its own.
  Turn([this](Callback end) { BeginChain(std::move(end)); });
}

void BondsBoard::ShowReset(Callback end) {
  if (rules_.chips()) return FlyAll(true, std::move(end));
  // Settled at once, so that a save holds the reset lamps and not those of the last drop.
  rules_.SettleLamps();
  // The lamps jump to their places while the tangle is faded out.
  Perform(game_, {Fade(kTangle, 0, 0.35), Then([this] { ShowTangle(); }), Fade(kTangle, 1, 0.35)},
          std::move(end));
}

Object& BondsBoard::Piece(const std::string& name, Kind kind, const std::string& parent,
                          const std::string& picture, double depth) {
  Object& piece = game_.scene.Create(name, kind);
  if (!picture.empty()) {
    piece.res = "assets/levels/levelext/rm_teacherofficeext/zz_handsext/mmg/" + picture;
  }
  piece.pos_z = depth;
  // Groups take input and pictures don't, unless the caller turns it on as BuildTangle does for
  // the lamps.
  piece.input = kind == Kind::kGroup;
  piece.AttachTo(parent);
  return piece;
}

// --- the tangle

void BondsBoard::BuildTangle() {
  // One handle is dragged on behalf of whichever lamp was pressed; dragged_ remembers which.
  Object& handle = game_.scene[kHandle];
  handle.candrag = handle.realdrag = handle.draghome = true;
  handle.on_drag = [this](const Pointer&) { Drag(); };
  handle.on_drop = [this](const Pointer&) { Drop(); };

  for (int i = 0; i < Bonds::kLamps; ++i) {
    Piece(LampName(i), Kind::kGroup, kTangle, "");
    Object& lamp = Piece(Numbered("spr_handsext_lamp_", i), Kind::kSprite, LampName(i), "round");
    lamp.scale_x = lamp.scale_y = 0.6;
    lamp.input = true;
    lamp.on_press = [=, this](const Pointer&) { Grab(i); };
    game_.library->BindCursor(lamp, CURSOR_GET);

    Object& light = Piece(LightName(i), Kind::kAnim, lamp.name(), "anm");
    light.Play("st_start");
    // The lights start ten frames apart, from 10 for lamp 0 to 90 for lamp 8, so they don't
    // flicker in step.
    light.frame = 10 * (i + 1);

    Piece(RopeName(i), Kind::kSprite, kTangle, "rope", -2).drawoff_x = kWireLength / 2;
    Piece(RopeName(i) + "_green", Kind::kSprite, kTangle, "rope_light", -1.9).drawoff_x =
        kWireLength / 2;
  }
  // Comes after the loop, because ShowRopes looks up the wires and lights of the whole ring.
  ShowTangle();
}

void BondsBoard::ShowTangle() {
  for (int lamp = 0; lamp < Bonds::kLamps; ++lamp) {
    Object& holder = game_.scene[LampName(lamp)];
    Put(holder, rules_.Lamp(lamp));
    holder.pos_z = kLampDepth - holder.pos_x + holder.pos_y / 2000;
  }
  ShowRopes();
}

void BondsBoard::ShowRopes() {
  constexpr int kLast = Bonds::kLamps - 1;
  constexpr double kTurn = 2 * std::numbers::pi;
  bool came_on = false;
  for (int rope = 0; rope < Bonds::kLamps; ++rope) {
    const Point from = rules_.Lamp(Ends(rope).first), to = rules_.Lamp(Ends(rope).second);
    for (const char* layer : {"", "_green"}) {
      Object& wire = game_.scene[RopeName(rope) + layer];
      Put(wire, from);
      // The y difference is turned round for the angle, and the full turn brings it into 0 to 2
      // pi: a wire that runs straight towards greater y gets 3/2 pi, not -1/2 pi.
      wire.ang = std::fmod(std::atan2(from.y - to.y, to.x - from.x) + kTurn, kTurn);
      wire.scale_x = std::hypot(to.x - from.x, to.y - from.y) / kWireLength;
    }
    const bool free = rules_.IsFree(rope);
    // The green layer lies over the plain rope and shows when nothing crosses it.
    game_.scene[RopeName(rope) + "_green"].alp = free;
    // Going through lower ropes only, each pair is handled once and its emitter keeps one name.
    for (int other = 0; other < rope; ++other) ShowSparks(other, rope);
    if (rope == kLast) continue;
    // Must be read before Light, which overwrites lit_.
    came_on = came_on || (free && !lit_[rope]);
    Light(rope, free);
  }
  // The last lamp waits for ropes 7, 8 and 0, so it is handled once the others are done.
  Light(kLast, rules_.IsFree(kLast) && rules_.IsFree(0) && rules_.IsFree(kLast - 1));
  if (came_on && game_.sounds->SoundSfxTick(kLightOn, 2)) game_.sounds->SoundSfx(kLightOn);
}

void BondsBoard::ShowSparks(int rope, int other) {
  const std::string name = "fx_handsext_" + RopeName(rope) + "_" + RopeName(other);
  const std::optional<Point> at = rules_.Crossing(rope, other);
  // The emitter is made at the first crossing of a pair, so here there may be none yet.
  if (!at) return game_.scene.Optional(name).StopEmitter(true);
  if (!game_.scene.Exists(name)) Piece(name, Kind::kEmitter, kTangle, "electric_sparkles", -1);
  Put(game_.scene[name], *at);
  game_.scene[name].StartEmitter();
}

void BondsBoard::Light(int lamp, bool on) {
  // Plays the animation on a change only; otherwise each step of a drag would start it again.
  if (std::exchange(lit_[lamp], on) == on) return;
  game_.scene[LightName(lamp)].Play(on ? "st_finish" : "st_start");
}

void BondsBoard::Crackle(bool on) {
  // Drag calls this on each move, so a sound that already runs is left alone.
  if (std::exchange(crackles_, on) == on) return;
  if (on) {
    game_.sounds->tracks.PlayAudio("sfx", kCrackle, true);
  } else {
    game_.sounds->tracks.StopAudio("sfx", kCrackle, 0.1);
  }
}

Point BondsBoard::Cursor() const {
  Point at = game_.engine.input.cursor();
  // Lamps are placed in the tangle's own coordinates, so the cursor is brought into them before
  // the two are compared.
  game_.scene[kTangle].ToOwn(at);
  return at;
}

void BondsBoard::Grab(int lamp) {
  game_.engine.input.StartDrag(game_.scene[kHandle]);
  game_.sounds->SoundSfx("aud_drag_lamp");
  dragged_ = lamp;
  tried_.reset();
  // Keeps the lamp from jumping to the cursor: grabbed 5 to the right of its centre, it stays 5 to
  // the left of the cursor.
  grip_ = {Cursor().x - rules_.Lamp(lamp).x, Cursor().y - rules_.Lamp(lamp).y};
}

void BondsBoard::Drag() {
  if (!dragged_ || rules_.chips()) return;
  const Point to{std::floor(Cursor().x) - grip_.x, std::floor(Cursor().y) - grip_.y};
  // A place is tried once, even if it was refused. On a refusal the lamp stays at the last place
  // that fitted.
  if (std::exchange(tried_, to) != to && rules_.MoveLamp(*dragged_, to)) {
    Object& holder = game_.scene[LampName(*dragged_)];
    Put(holder, to);
    holder.pos_z = kLampDepth + to.y / 2000;
    ShowRopes();
  }
  Crackle(!rules_.IsUntangled());
}

void BondsBoard::Drop() {
  // Cleared before the check, so a drop that comes after the chain has begun still lets go of the
  // lamp.
  const std::optional<int> lamp = std::exchange(dragged_, std::nullopt);
  if (!lamp || rules_.chips()) return;
  game_.sounds->SoundSfx("aud_drop_lamp");
  game_.library->ShCur(CURSOR_DEFAULT);
  game_.scene[LampName(*lamp)].pos_z = kLampDepth + rules_.Lamp(*lamp).y / 2000;
  if (rules_.IsUntangled()) return Turn([this](Callback end) { BeginChain(std::move(end)); });
  rules_.SettleLamps();
  Keep();
}

// --- the chain

void BondsBoard::BeginChain(Callback end) {
  Crackle(false);
  Perform(game_, {Fade(kTangle, 0, 0.3, 3)}, std::move(end));
  // The rules must switch before the rest: Keep saves the new stage, BuildChain reads the chips,
  // and the info text is chosen by them. The fade runs meanwhile, and its end finishes the turn.
  rules_.BeginChain();
  Keep();
  BuildChain();
  game_.hud->UpdateInfoText();
}

void BondsBoard::BuildChain() {
  // The faded tangle is still in the scene, and its lamps must not take presses meant for the
  // chain.
  game_.scene[kTangle].input = false;
  game_.scene["spr_handsext_root_chains"].alp = 1;
  for (int socket = 0; socket < Bonds::kSockets; ++socket) {
    const Point at = kSocketAt[socket];
    Put(Piece(Numbered("spr_handsext_base_", socket), Kind::kSprite, kChain, "base_green"), at);
    if (const int colour = (*rules_.chips())[socket]) {
      Put(Piece(ChipName(colour), Kind::kSprite, kChain, kColours[colour], 5), at);
    }
    // Buttons belong to sockets and stay put while the chips fly, so a press always means the
    // socket.
    Object& button = Piece(Numbered("obj_handsext_elem_but", socket), Kind::kGroup, kChain, "", 10);
    Put(button, at);
    button.SetInputRect({-35, -35, 70, 70});
    button.on_press = [=, this](const Pointer&) { MoveChip(socket); };
    button.on_enter = [=, this](const Pointer&) {
      // Looked up on entering, not when built, since the chip may have moved since.
      if ((*rules_.chips())[socket]) game_.library->ShCur(CURSOR_HAND);
    };
    button.on_leave = [this](const Pointer&) { game_.library->ShCur(CURSOR_DEFAULT); };
  }
}

void BondsBoard::MoveChip(int socket) {
  if (!rules_.CanMove(socket)) return;
  Turn([=, this](Callback end) {
    game_.sounds->SoundSfx("aud_clk_colorchip_hands");
    // The rules swap first and give the socket the chip went to; Fly then finds the chip by its
    // new place.
    Fly(rules_.MoveChip(socket), 0.5, true, std::move(end));
  });
}

/// The chip that belongs in this socket.
void BondsBoard::Fly(int socket, double seconds, bool hop, Callback end) {
  Object& chip = game_.scene[ChipName((*rules_.chips())[socket])];
  const Point to = kSocketAt[socket];
  if (hop) {
    // Grows to one and a half times its size halfway, so a flight of 0.5 seconds peaks at 0.25.
    chip.Animate("scale_xy", {{0, 3, 1, 1}, {seconds / 2, 3, 1.5, 1.5}, {seconds, 3, 1, 1}});
  }
  chip.Animate("pos_xy", {{0, 3, chip.pos_x, chip.pos_y}, {seconds, 3, to.x, to.y}},
               std::move(end));
}

void BondsBoard::FlyAll(bool hop, Callback end) {
  for (int socket = 0; socket < Bonds::kSockets; ++socket) {
    // The empty socket has no picture to fly. The flights get no callback; the single wait of
    // equal length below calls end once.
    if ((*rules_.chips())[socket]) Fly(socket, 0.3, hop);
  }
  Perform(game_, {Wait(0.3)}, std::move(end));
}

}  // namespace game::teacherofficeext
