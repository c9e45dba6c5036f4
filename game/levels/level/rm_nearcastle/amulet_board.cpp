/*
 * Lets the player pick one of six amulets and slide it from slot to slot. PressAmulet sets
 * selected_ and lights what the rules call reachable; PressSlot changes the rules first, then
 * animates the slide under the input lock, and either lights the next slots or lets go. A turn is
 * closed by LetGo and not by each slide, so it can span many of them. Every position shown is
 * worked out from rules_ through PointOf.
 */
#include "game/levels/level/rm_nearcastle/amulet_board.h"

#include <algorithm>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::nearcastle {
namespace {

constexpr const char* kOverlay = "obj_grotto_win_grotto_zoom";
constexpr double kFlash = 0.1, kSlide = 0.2, kExchange = 0.3;  // seconds

// The first six points are the ring, the next six the outer ends of the spokes: slot 1 at (-62,
// -110) leads out to slot 7 at (-113, -200). Slots count from 1, and at() throws for one outside 1
// to 12.
Point PointOf(int slot) {
  // clang-format off
  constexpr std::array<Point, AmuletRing::kSlots> kPoints{{
      {-62, -110},  {62, -110},  {120, -4}, {62, 110},  {-62, 110},  {-120, -2},
      {-113, -200}, {114, -200}, {201, -4}, {128, 200}, {-120, 200}, {-201, -2}}};
  // clang-format on
  return kPoints.at(static_cast<size_t>(slot - 1));
}

std::string Slot(int slot) { return "obj_grotto_mmg_zone_" + std::to_string(slot); }
std::string Amulet(int amulet) { return "spr_grotto_mmg_part_" + std::to_string(amulet); }
std::string HomeGlow(int amulet) { return Amulet(amulet) + "_light_correct"; }

}  // namespace

void AmuletBoard::LayOut() {
  if (game_.flags->Done("win_grotto")) return DressStone();  // the overlay has gone
  const auto bind = [this](Object& object, Callback press) {
    object.SetInputRect({-40, -40, 80, 80});
    object.on_press = [press](const engine::Pointer&) { press(); };
    game_.library->BindCursor(object, CURSOR_HAND);
  };
  for (int slot = 1; slot <= AmuletRing::kSlots; ++slot) {
    Object& place = game_.scene[Slot(slot)];
    place.pos_x = PointOf(slot).x;
    place.pos_y = PointOf(slot).y;
    bind(place, [=, this] { PressSlot(slot); });
    // Every slot has its handler from the start, but takes no input until LightSlots finds it
    // reachable.
    place.input = false;
  }
  for (int amulet = 1; amulet <= AmuletRing::kAmulets; ++amulet) {
    bind(game_.scene[Amulet(amulet)], [=, this] { PressAmulet(amulet); });
  }
  PlaceAmulets();
}

/// An amulet stays picked, but what he has done with it is kept.
void AmuletBoard::Hidden() {
  // Slides change rules_ without closing a turn. With nothing selected, LetGo has already closed
  // the last one.
  if (selected_) Keep();
}

// --- the player's hand

void AmuletBoard::PressAmulet(int amulet) {
  if (!CanBePlayed() || game_.locks->locked()) return;
  game_.sounds->SoundSfxGame("aud_clk_chip_mg_grotto");
  // LetGo clears selected_ through Deselect, so the old pick is held here for the tests below.
  const int before = selected_;
  if (before) LetGo();
  // Pressing the picked amulet again only puts it down. If putting down another one has won the
  // board, no new pick is made.
  if (amulet == before || (before && rules_.IsWon())) return;
  selected_ = amulet;
  FadeTo(game_.scene[Amulet(amulet) + "_light"], 1, kFlash);
  FadeTo(game_.scene[HomeGlow(amulet)], 0, kFlash);
  LightSlots(rules_.Reachable(amulet), kSlide);
}

void AmuletBoard::PressSlot(int slot) {
  // Slide has to be tested last because it moves the amulet in rules_ when it succeeds. Tested
  // before the lock, it could change the rules with nothing moving on the screen.
  if (!selected_ || game_.locks->locked() || !rules_.Slide(selected_, slot)) return;
  game_.locks->Lock(true);
  DressStone();
  LightSlots({}, kSlide);
  game_.sounds->SoundSfxGame("aud_move_amulet_mmg_grotto");
  Object& amulet = game_.scene[Amulet(selected_)];
  amulet.Animate("pos_x", {{.a = amulet.pos_x}, {.time = kSlide, .a = PointOf(slot).x}});
  // Both channels last kSlide, so the callback of one is enough to tell that the slide is over.
  amulet.Animate("pos_y", {{.a = amulet.pos_y}, {.time = kSlide, .a = PointOf(slot).y}}, [this] {
    game_.locks->Lock(false);
    if (rules_.IsHome(selected_)) return LetGo();
    LightSlots(rules_.Reachable(selected_), kSlide);
  });
}

void AmuletBoard::LetGo() {
  Turn([this](const Callback& end) {
    GlowAtHome();
    Deselect();
    end();
  });
}

// --- what is shown

/// The amulets fade away, and come back where they belong now.
void AmuletBoard::Show(Callback end) {
  Deselect();
  for (int amulet = 1; amulet <= AmuletRing::kAmulets; ++amulet) {
    FadeTo(game_.scene[Amulet(amulet)], 0, kExchange);
  }
  const Act come_back = Then([this] {
    PlaceAmulets();
    for (int amulet = 1; amulet <= AmuletRing::kAmulets; ++amulet) {
      game_.scene[Amulet(amulet)].Animate("alp", {{.a = 0}, {.time = kExchange, .a = 1}});
      // PlaceAmulets has just set the glow of amulets at home to 1. This fades it out again, so
      // with all six at home they only flash.
      FadeTo(game_.scene[HomeGlow(amulet)], 0, kFlash);
    }
  });
  Perform(game_, {Wait(0.2), come_back, Wait(0.2)}, std::move(end));
}

void AmuletBoard::ShowSkip(Callback end) {
  game_.sounds->SoundSfx("aud_skip_mmg_grotto");
  Show(std::move(end));
}

/// A flicker runs round the ring.
void AmuletBoard::ShowWin(Callback end) {
  game_.sounds->SoundSfx("aud_win_mmg_grotto");
  for (int amulet = 1; amulet <= AmuletRing::kAmulets; ++amulet) {
    // Each amulet starts 0.1 s after the one before: the sixth starts at 0.5 s and is dark again
    // at 0.9 s. The timer below runs 0.8 + 0.6 = 1.4 s, which leaves half a second before the end.
    const double start = kFlash * (amulet - 1);
    game_.scene[HomeGlow(amulet)].Animate("alp", {{.time = start, .a = 1},
                                                  {.time = start + 0.2, .a = 0},
                                                  {.time = start + 0.3, .a = 1},
                                                  {.time = start + 0.4, .a = 0}});
  }
  game_.timers->StartTimer(0.8 + kFlash * AmuletRing::kAmulets, std::move(end));
}

void AmuletBoard::PlaceAmulets() {
  for (int amulet = 1; amulet <= AmuletRing::kAmulets; ++amulet) {
    Object& piece = game_.scene[Amulet(amulet)];
    piece.pos_x = PointOf(rules_.SlotOf(amulet)).x;
    piece.pos_y = PointOf(rules_.SlotOf(amulet)).y;
    if (rules_.IsHome(amulet)) game_.scene[HomeGlow(amulet)].alp = 1;
  }
  DressStone();
}

/// The stone in its zone, and as it is seen from the room, bears them as they lie.
void AmuletBoard::DressStone() {
  // The copies on the stone use the board's points at this scale: slot 9 at (201, -4) comes to
  // about (91.5, -1.8).
  constexpr double kSmall = 0.455;
  for (int amulet = 1; amulet <= AmuletRing::kAmulets; ++amulet) {
    const Point place = PointOf(rules_.SlotOf(amulet));
    for (const char* stone : {"spr_grotto_cap_part_", "spr_nearcastle_zz_groto_part_"}) {
      Object& piece = game_.scene.Optional(stone + std::to_string(amulet));
      piece.pos_x = kSmall * place.x;
      piece.pos_y = kSmall * place.y;
    }
  }
}

void AmuletBoard::Deselect() {
  // Clears the pick and reads the old one in one step, so a second call finds 0 and fades no
  // light.
  if (const int amulet = std::exchange(selected_, 0))
    FadeTo(game_.scene[Amulet(amulet) + "_light"], 0, kFlash);
  LightSlots({}, kFlash);
}

void AmuletBoard::LightSlots(const std::vector<int>& lit, double seconds) {
  for (int slot = 1; slot <= AmuletRing::kSlots; ++slot) {
    const bool on = std::ranges::count(lit, slot) != 0;
    // Input and light follow the same test, so a slot that looks open is open. An empty list
    // closes all twelve, as PressSlot does during a slide.
    game_.scene[Slot(slot)].input = on;
    FadeTo(game_.scene[Slot(slot) + "_light"], on, seconds);
  }
}

void AmuletBoard::GlowAtHome() {
  for (int amulet = 1; amulet <= AmuletRing::kAmulets; ++amulet) {
    if (rules_.IsHome(amulet)) FadeTo(game_.scene[HomeGlow(amulet)], 1, kFlash);
  }
}

}  // namespace game::nearcastle
