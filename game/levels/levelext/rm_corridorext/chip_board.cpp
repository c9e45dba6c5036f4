/*
 * Shows a ChipLock on scene objects and turns presses into changes of it. LayOut binds the
 * presses; Choose marks a chip and Offer opens the slots it may go to, and MoveTo then plays the
 * move as a turn. The rules say where the chips are, and Draw, Put and LightLamps read them, so a
 * change to the rules has to come before the drawing that depends on it. Input stays locked while
 * a choice or the turntable is being animated.
 */
#include "game/levels/levelext/rm_corridorext/chip_board.h"

#include <numbers>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::corridorext {
namespace {

constexpr const char* kView = "obj_agnesdoorext_win_agnesdoorext_zoom";
constexpr const char* kButton = "spr_agnesdoorext_mmg_button";
constexpr const char* kTable = "spr_agnesdoorext_mmg_button_base";
constexpr const char* kCarrier = "obj_agnesdoorext_mmg_button_part_zone";

constexpr double kQuarter = std::numbers::pi / 2;
constexpr double kBlink = 0.1, kGlide = 0.2, kBeforeCheck = 0.15, kFade = 0.3, kRide = 0.5;
constexpr double kBoltDrawn = 87, kBoltShot = 154;

std::string Chip(int chip) { return "spr_agnesdoorext_mmg_part_" + std::to_string(chip); }
std::string Halo(int chip) { return Chip(chip) + "_light"; }
std::string Lamp(int chip) { return Chip(chip) + "_light_correct"; }
std::string Slot(int slot) { return "obj_agnesdoorext_mmg_zone_" + std::to_string(slot); }

}  // namespace

void ChipBoard::LayOut() {
  const auto bind = [this](const std::string& name, Callback press) {
    Object& object = game_.scene[name];
    // The handler outlives this call, so it owns its callback, and the loops below capture the
    // chip or slot number by value.
    object.on_press = [press = std::move(press)](const engine::Pointer&) { press(); };
    game_.library->BindCursor(object, CURSOR_HAND);
  };
  bind(kButton, [this] { TurnTable(); });
  for (int chip = 1; chip <= ChipLock::kChips; ++chip) {
    bind(Chip(chip), [=, this] { Choose(chip); });
  }
  for (int slot = 1; slot <= ChipLock::kSlots; ++slot) {
    bind(Slot(slot), [=, this] { MoveTo(slot); });
  }
  Draw();
  LightLamps(true);
}

void ChipBoard::Show(Callback end) {
  chosen_ = 0;
  for (int chip = 1; chip <= ChipLock::kBolts; ++chip) FadeTo(game_.scene[Lamp(chip)], 0, kFade);
  // Draw runs between the two fades, so the chips jump to their places while they can't be seen.
  // The lamps come last, and the wait gives them time to light before end is called.
  Perform(game_,
          {FadeChips(0), Then([this] { Draw(); }), FadeChips(1),
           Then([this] { LightLamps(false); }), Wait(kBlink)},
          std::move(end));
}

/// The three chips shoot into their sockets like bolts.
void ChipBoard::ShowWin(Callback end) {
  game_.sounds->SoundSfxGame("aud_win_agnesdoor");
  Withdraw(kFade);
  for (int chip = 1; chip <= ChipLock::kBolts; ++chip) {
    FadeTo(game_.scene[Lamp(chip)], 0, kFade);
    // The first two keys hold the chip at 87 for 0.3 s while the lamps go out; then it slides to
    // 154 by 0.6 s. The wait below is the same 0.6 s, so the door opens when the bolts have
    // arrived.
    game_.scene[Chip(chip)].Animate(
        "pos_x",
        {{.a = kBoltDrawn}, {.time = kFade, .a = kBoltDrawn}, {.time = 2 * kFade, .a = kBoltShot}});
  }
  Perform(game_, {Wait(2 * kFade), Play("anm_agnesdoorext_mmg_anm", "open")}, std::move(end));
}

// --- the player's hand

void ChipBoard::Choose(int chip) {
  // The lock is asked for only on a playable board, so an early return leaves nothing to undo.
  // Past this line, both ways out have to call unlock.
  if (!CanBePlayed() || !game_.locks->Lock(true)) return;
  game_.sounds->SoundSfxGame("aud_clk_chip_agnesdoor");
  const Callback unlock = [this] { game_.locks->Lock(false); };
  if (chosen_) FadeTo(game_.scene[Halo(chosen_)], 0, kBlink);
  Withdraw(kBlink);
  // Pressing the chosen chip again drops it: with 2 chosen, 2 gives 0 and 3 gives 3.
  chosen_ = chip == chosen_ ? 0 : chip;
  if (!chosen_) return unlock();
  FadeTo(game_.scene[Halo(chip)], 1, kBlink, 0, unlock);
  // Has to follow Withdraw, which would otherwise shut the slots just opened.
  Offer();
}

void ChipBoard::MoveTo(int slot) {
  if (!chosen_) return;
  Turn([=, this](Callback end) {
    game_.sounds->SoundSfxGame("aud_move_chip_agnesdoor");
    Withdraw(kGlide);
    // The rules move before the picture does, so the Offer after the glide already counts from the
    // new slot. The chip stays chosen and can go straight on.
    rules_.Move(chosen_, slot);
    const Act glide = Until([=, this](Callback done) {
      Object& chip = game_.scene[Chip(chosen_)];
      const Object& to = game_.scene[Slot(slot)];
      chip.Animate(
          "pos_xy",
          {{.a = chip.pos_x, .b = chip.pos_y}, {.time = kGlide, .a = to.pos_x, .b = to.pos_y}},
          std::move(done));
    });
    // From glide to end this takes 0.2 + 0.15 + 0.1 = 0.45 s.
    Perform(game_,
            {glide, Then([this] { Offer(); }), Wait(kBeforeCheck),
             Then([this] { LightLamps(false); }), Wait(kBlink)},
            std::move(end));
  });
}

void ChipBoard::TurnTable() {
  if (!CanBePlayed() || !game_.locks->Lock(true)) return;
  game_.sounds->SoundSfxGame("aud_turn_wheel_agnesdoor");
  Object& table = game_.scene[kTable];
  const int rider = rules_.Rider();
  if (rider) {
    Object& chip = game_.scene[Chip(rider)];
    chip.AttachTo(kCarrier);
    chip.pos_x = chip.pos_y = 0;
    // On the carrier the table's angle is added to the chip's, so it is subtracted here to keep
    // the chip from jumping. With the table at a quarter and the chip at one quarter, the chip's
    // own angle becomes 0, and it ends upright when the table is back at 0.
    chip.ang -= table.ang;
  }
  Withdraw(kGlide);
  const double to = rules_.turned() ? 0 : kQuarter;
  // The rules turn only when the ride is over. Put comes after that, since it reads the rider's
  // new slot and quarters and takes it off the carrier; Offer is last because the turn changes
  // which slots are free.
  table.Animate("ang", {{.a = table.ang}, {.time = kRide, .a = to}}, [=, this] {
    game_.locks->Lock(false);
    rules_.TurnTable();
    if (rider) Put(rider);
    Offer();
  });
}

// --- what is shown

void ChipBoard::Draw() {
  for (int slot = 1; slot <= ChipLock::kSlots; ++slot) {
    Object& target = game_.scene[Slot(slot)];
    target.input = false;
    target.alp = 0;
  }
  for (int chip = 1; chip <= ChipLock::kChips; ++chip) {
    Put(chip);
    game_.scene[Halo(chip)].alp = 0;
  }
  game_.scene[kTable].ang = rules_.turned() ? kQuarter : 0;
}

void ChipBoard::Put(int chip) {
  Object& piece = game_.scene[Chip(chip)];
  const Object& slot = game_.scene[Slot(rules_.SlotOf(chip))];
  piece.AttachTo(kView);
  piece.pos_x = slot.pos_x;
  piece.pos_y = slot.pos_y;
  piece.ang = rules_.quarters(chip) * kQuarter;
}

void ChipBoard::Offer() {
  if (!chosen_) return;
  for (const int slot : rules_.FreeNeighbours(chosen_)) {
    game_.scene[Slot(slot)].input = true;
    FadeTo(game_.scene[Slot(slot)], 1, kBlink);
  }
}

void ChipBoard::Withdraw(double seconds) {
  // Goes through all the slots, so nobody has to remember which were offered.
  for (int slot = 1; slot <= ChipLock::kSlots; ++slot) {
    game_.scene[Slot(slot)].input = false;
    FadeTo(game_.scene[Slot(slot)], 0, seconds);
  }
}

void ChipBoard::LightLamps(bool at_once) {
  for (int chip = 1; chip <= ChipLock::kBolts; ++chip) {
    Object& lamp = game_.scene[Lamp(chip)];
    // A lamp belongs to a socket: it is lit when any chip stands there and green only for the
    // right one, upright. Chip 1 on slot 6 lights lamp 2 in red.
    const bool lit = rules_.ChipOn(ChipLock::HomeOf(chip)) != 0, right = rules_.IsHome(chip);
    const engine::Key tint{.time = kBlink, .a = right ? 0.2 : 1, .b = right ? 1 : 0.2, .c = 0.2};
    if (at_once) {
      lamp.alp = lit;
      lamp.color_r = tint.a;
      lamp.color_g = tint.b;
      lamp.color_b = tint.c;
      continue;
    }
    FadeTo(game_.scene[Lamp(chip)], lit, kBlink);
    // An empty socket's lamp keeps its colour while it goes out.
    if (!lit) continue;
    lamp.Animate("color_rgb", {{.a = lamp.color_r, .b = lamp.color_g, .c = lamp.color_b}, tint});
  }
}

Act ChipBoard::FadeChips(double alpha) {
  Action fades;
  for (int chip = 1; chip <= ChipLock::kChips; ++chip) {
    fades.push_back(Fade(Chip(chip), alpha, kFade));
  }
  return Together(std::move(fades));
}

}  // namespace game::corridorext
