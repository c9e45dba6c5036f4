/*
 * Shows the dials and turns clicks into moves of the rules. LayOut sets the hands at their angles
 * and binds the handlers; Press puts a couple into chosen_, Push turns it in rules_ and swings its
 * two hands, and ShowLights redraws from the rules. Hover, dimming and the pulsing buttons go by
 * chosen_, so it is changed before they are called. Show, ShowSkip and ShowWin drop the choice
 * before a hand swings.
 */
#include "game/levels/levelext/mg_transformationext/dials_board.h"

#include <numbers>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/maths.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::transformationext {
namespace {

using std::numbers::pi;
using Hand = Dials::Hand;

// An hour is 30 degrees, and negative because hours run clockwise while angles grow the other way:
// 3 o'clock is -pi / 2.
constexpr double kTime = 0.5, kHour = -pi / 6;
constexpr int kSoft = 3;
constexpr std::array kSides{"left", "right"};
constexpr std::array<Hand, 8> kHands{
    {{0, true}, {0, false}, {1, true}, {1, false}, {2, true}, {2, false}, {3, true}, {3, false}}};

std::string Suffix(Hand hand) { return std::to_string(hand.dial + 1) + (hand.big ? "_b" : "_s"); }
std::string HandName(Hand hand) { return "spr_transformationext_arrow_" + Suffix(hand); }
std::string GlowName(Hand hand) { return HandName(hand) + "_add"; }
std::string Button(const std::string& side) { return "obj_transformationext_arr_" + side; }
std::string ButtonLight(const std::string& side) { return "spr_transformationext_lights_" + side; }

void Swing(Object& hand, double from, double to, Callback end = {}) {
  hand.Animate("ang", {{0, 3, from}, {kTime, 3, to}}, std::move(end));
}

}  // namespace

void DialsBoard::LayOut() {
  for (const Hand hand : kHands) {
    game_.scene[HandName(hand)].ang = rules_.Hours(hand) * kHour;
    BindHand(hand);
  }
  BindButton("left", Dials::kLeft);
  BindButton("right", Dials::kRight);
  ShowLights();
}

void DialsBoard::BindHand(Hand hand) {
  Object& object = game_.scene[HandName(hand)];
  object.on_press = [=, this](const engine::Pointer&) { Press(hand); };
  object.on_enter = [=, this](const engine::Pointer&) {
    game_.library->ShCur(CURSOR_HAND);
    if (chosen_ != hand.Couple()) FadeTo(game_.scene[GlowName(hand)], 0.6, kTime / 2, kSoft);
  };
  object.on_leave = [=, this](const engine::Pointer&) {
    game_.library->ShCur(CURSOR_DEFAULT);
    if (chosen_ != hand.Couple()) DimOthers();
  };
}

void DialsBoard::BindButton(const std::string& side, int hours) {
  Object& button = game_.scene[Button(side)];
  // Dead until Press chooses a couple; Unchoose takes the input away again.
  button.input = false;
  button.on_press = [=, this](const engine::Pointer&) { Push(hours); };
  button.on_enter = [=, this](const engine::Pointer&) {
    game_.library->ShCur(CURSOR_HAND);
    FadeTo(game_.scene[ButtonLight(side)], 1, kTime / 2, kSoft);
  };
  button.on_leave = [=, this](const engine::Pointer&) {
    game_.library->ShCur(CURSOR_DEFAULT);
    // Entering replaced the pulse with a steady light, so it is started again, but only while
    // there is something to turn.
    if (chosen_) Beckon(side);
  };
}

// --- turns

void DialsBoard::Press(Hand hand) {
  if (!CanBePlayed()) return;
  game_.sounds->SoundSfxGame("aud_clk_arrows_transformationext");
  // Either hand of the couple undoes the choice, since both give the same Couple().
  if (chosen_ == hand.Couple()) return Unchoose();
  chosen_ = hand.Couple();
  DimOthers();
  FadeTo(game_.scene[GlowName(hand)], 1, kTime, kSoft);
  // The mate has the other size on the partner dial: for the big hand of dial 0 it is the small
  // hand of dial 1, and both belong to couple 0.
  FadeTo(game_.scene[GlowName({Dials::Partner(hand.dial), !hand.big})], 1, kTime, kSoft);
  for (const char* side : kSides) {
    game_.scene[Button(side)].input = true;
    Beckon(side);
  }
}

void DialsBoard::Unchoose() {
  chosen_.reset();
  DimOthers();
  for (const char* side : kSides) {
    game_.scene[Button(side)].input = false;
    FadeTo(game_.scene[ButtonLight(side)], 0, kTime / 3, kSoft);
  }
}

void DialsBoard::Push(int hours) {
  if (!chosen_) return;
  Turn([=, this](Callback end) {
    game_.sounds->SoundSfxGame("aud_move_arrows_transformationext");
    rules_.Turn(*chosen_, hours);
    Object& big = game_.scene[HandName({*chosen_, true})];
    Object& small = game_.scene[HandName({Dials::Partner(*chosen_), false})];
    // The swings start from the shown angles and add to them, so a turn of -9 goes 270 degrees
    // back instead of 90 on. The small hand moves a twelfth of that, 22.5 degrees.
    Swing(small, small.ang, small.ang + hours * kHour / 12);
    // Only this swing carries end; both last kTime, so the small hand has arrived as well.
    Swing(big, big.ang, big.ang + hours * kHour, std::move(end));
    ShowLights();
  });
}

// --- what is shown

void DialsBoard::DimOthers() {
  for (const Hand hand : kHands) {
    if (chosen_ != hand.Couple()) FadeTo(game_.scene[GlowName(hand)], 0, kTime / 3, kSoft);
  }
}

void DialsBoard::Beckon(const std::string& side) {
  Object& light = game_.scene[ButtonLight(side)];
  // The pulse begins at alpha 0, so the light is faded there first; after a hover it stands at 1
  // and would jump.
  FadeTo(light, 0, kTime, kSoft, [&light] {
    light.Animate("alp", {{0, 3, 0}, {0.5, 3, 0.6}, {1, 3, 0}, {3.5, 3, 0}}, {}, true);
  });
}

void DialsBoard::ShowLights() {
  for (const Hand hand : kHands) {
    const std::string light = "spr_transformationext_light_add_" + Suffix(hand);
    FadeTo(game_.scene[light], rules_.IsLit(hand) ? 1 : 0, kTime, kSoft);
    if (!rules_.IsLit(hand)) continue;
    Object& glow = game_.scene[light + "_add"];
    glow.Animate("alp", {{0, 3, glow.alp}, {1, 3, 0.35}, {2, 3, 0}, {3, 3, glow.alp}}, {}, true);
  }
}

void DialsBoard::Show(Callback end) {
  Unchoose();
  ShowLights();
  // One callback is shared by the eight swings, and end waits for the last of them.
  const Callback arrived = AfterAll(kHands.size(), std::move(end));
  for (const Hand hand : kHands) {
    Object& object = game_.scene[HandName(hand)];
    Swing(object, object.ang, AngNorm(rules_.Hours(hand) * kHour), arrived);
  }
}

void DialsBoard::ShowSkip(Callback end) {
  // Keeps ShowWin from playing the win sound after a skip.
  skipped_ = true;
  game_.sounds->SoundSfx("aud_skip_transformationext");
  Show(std::move(end));
}

/// Every hand goes to twelve the long way round.
void DialsBoard::ShowWin(Callback end) {
  Unchoose();
  for (const Hand hand : kHands) {
    Object& object = game_.scene[HandName(hand)];
    const double from = AngNorm(object.ang);
    // An angle over pi goes down to 0, another up to 2 * pi, so a hand covers at least half a
    // turn: from 90 degrees it swings 270.
    Swing(object, from, from > pi ? 0 : 2 * pi);
  }
  if (!skipped_) game_.sounds->SoundSfx("aud_win_transformationext");
  // The swings above have no callback; this wait lasts as long as they do and calls end in their
  // place.
  Perform(game_, {Wait(kTime)}, std::move(end));
}

}  // namespace game::transformationext
