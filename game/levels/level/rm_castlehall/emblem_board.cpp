/*
 * Draws the emblem puzzle and turns button presses into calls on its rules. A press on a piece's
 * button updates the rules and then turns the sprite by the same quarter; the play button asks the
 * rules to join the pieces and flies them along kWays. Each animated step takes an end callback
 * and hands it to its last animation, so whoever started the step learns when it is over.
 */
#include "game/levels/level/rm_castlehall/emblem_board.h"

#include <numbers>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::castlehall {
namespace {

constexpr double kStep = 0.5;
constexpr size_t kLegs = 3;

/// From a piece's resting place to its place in the emblem.
struct Way {
  // Three legs need four points. The rotations of a way add up to minus the piece's winning angle:
  // for the first, -1.61 - 1.11 + 0.98 = -1.74 against 1.74, so a piece that set out right arrives
  // at angle 0. Change a way and its winning angle together.
  std::array<Point, kLegs + 1> points;
  std::array<double, kLegs> ang_rot, spiral;
};
constexpr std::array<Way, Emblem::kPieces> kWays{
    {{{{{-174, -67}, {-151, -187}, {-100, -65}, {-27, -25}}},
      {-1.61, -1.11, 0.98},
      {-0.1, -0.15, 0.1}},
     {{{{174, -67}, {151, -187}, {100, -65}, {24, -25}}}, {1.61, 1.11, -0.98}, {0.1, 0.15, -0.1}},
     {{{{-167, 186}, {-152, 107}, {-54, 96}, {-28, 29}}}, {-1.45, 0.15, 0.83}, {-0.3, 0, 0.1}},
     {{{{167, 186}, {152, 107}, {54, 96}, {25, 29}}}, {1.45, -0.15, -0.83}, {0.3, 0, -0.1}}}};
constexpr std::array<Point, Emblem::kPieces> kHover{{{0, 0}, {186, 0}, {0, 410}, {186, 410}}};

std::string Piece(size_t i) { return "spr_gallerydoor_mmg_emblempiece_" + std::to_string(i + 1); }
std::string Button(size_t i) { return "obj_gallerydoor_mmg_but" + std::to_string(i + 1); }

void TurnTo(Object& piece, double angle, Callback end = {}) {
  piece.Animate("ang", {{.a = piece.ang}, {.time = kStep, .a = angle}}, std::move(end));
}

void Flash(Object& light) {
  light.Animate("alp", {{.ease = 3, .a = 0},
                        {.time = kStep / 2, .ease = 3, .a = 1},
                        {.time = kStep, .ease = 3, .a = 0}});
}

}  // namespace

void EmblemBoard::LayOut() {
  // Once the puzzle is won, the pieces are not placed and the buttons are not bound.
  if (rules_.IsWon()) return;
  for (size_t i = 0; i < Emblem::kPieces; ++i) {
    Object& piece = game_.scene[Piece(i)];
    Put(piece, kWays[i].points.front());
    piece.ang = rules_.angle(i);
    BindButton(Button(i), "obj_button_rev", kHover[i], [this, i] { TurnPiece(i); });
  }
  BindButton("obj_gallerydoor_mmg_play", "obj_button_play", {},
             [this] { Turn([this](Callback end) { Launch(std::move(end)); }); });
  Keep();
}

void EmblemBoard::BindButton(const std::string& button, const std::string& highlight,
                             Point highlight_at, Callback press) {
  Object& object = game_.scene[button];
  object.on_press = [press = std::move(press)](const engine::Pointer&) { press(); };
  // The handlers outlive this call, so they copy the names and the point. The four turn buttons
  // share one highlight sprite, which is why it is moved into place on entering and not once at
  // the start.
  object.on_enter = [=, this](const engine::Pointer&) {
    game_.library->ShCur(CURSOR_HAND);
    Put(game_.scene[highlight], highlight_at);
    Perform(game_, {Fade(highlight, 1, kStep / 2)});
  };
  object.on_leave = [=, this](const engine::Pointer&) {
    game_.library->ShCur(CURSOR_DEFAULT);
    Perform(game_, {Fade(highlight, 0, kStep / 2)});
  };
}

void EmblemBoard::TurnPiece(size_t i) {
  Turn([=, this](Callback end) {
    game_.sounds->SoundSfxGame("aud_turn_element_mg_gallerydoor");
    Object& knob = game_.scene["spr_gallerydoor_mmg_knop_sh"];
    // The knob's flash is one shared sprite too. Shifting the hover points by this much spreads it
    // around the middle: the first piece gives (-91, -208), the last (95, 202).
    Put(knob, {kHover[i].x - 91, kHover[i].y - 208});
    Flash(knob);
    rules_.Turn(i);
    Object& piece = game_.scene[Piece(i)];
    // The sprite turns on from its own angle and not to the one in the rules, which has been
    // through AngNorm: a wrapped value could send it round the long way.
    TurnTo(piece, piece.ang - std::numbers::pi / 2, std::move(end));
  });
}

/// All four fly to the middle, and back again unless they fit.
void EmblemBoard::Launch(Callback end) {
  // The verdict is taken before anything moves, since it decides both the sound and whether the
  // flights include a way back.
  const bool fits = rules_.Join();
  Flash(game_.scene["spr_gallerydoor_mmg_play"]);
  game_.sounds->SoundSfxGame(fits ? "aud_win_mg_gallerydoor" : "aud_no_win_mg_gallerydoor");
  Action flights;
  for (size_t i = 0; i < Emblem::kPieces; ++i) {
    Action flight{Leg(i, 0, true), Leg(i, 1, true), Leg(i, 2, true)};
    if (!fits) {
      // The way back runs the same legs in reverse order with opposite signs, so a piece ends at
      // the place and angle it left.
      flight.insert(flight.end(),
                    {Wait(kStep), Leg(i, 2, false), Leg(i, 1, false), Leg(i, 0, false)});
    }
    flights.push_back(InOrder(std::move(flight)));
  }
  Perform(game_, {Together(std::move(flights))}, std::move(end));
}

Act EmblemBoard::Leg(size_t i, size_t leg, bool inwards) {
  return Until([=, this](Callback done) {
    const Way& way = kWays[i];
    const double sign = inwards ? 1 : -1;
    // The bool counts as 0 or 1. Leg 2 inwards goes from point 2 to point 3, and outwards from
    // point 3 to point 2.
    const Point from = way.points[leg + !inwards], to = way.points[leg + inwards];
    Object& piece = game_.scene[Piece(i)];
    // The angle is read when the leg runs, so it builds on what the leg before has left. The
    // position's animation alone reports the end of the leg.
    TurnTo(piece, piece.ang + sign * way.ang_rot[leg]);
    piece.Animate("pos_xy", Anim::Spiral(from, to, sign * way.spiral[leg], kStep, 20),
                  std::move(done));
  });
}

void EmblemBoard::Show(Callback end) {
  // The count must match the number of turns started below, as each of them reports to this
  // callback once.
  const Callback turned = AfterAll(Emblem::kPieces, std::move(end));
  for (size_t i = 0; i < Emblem::kPieces; ++i) {
    TurnTo(game_.scene[Piece(i)], rules_.angle(i), turned);
  }
}

void EmblemBoard::ShowSkip(Callback end) {
  Perform(game_, {Wait(kStep)}, [this, end = std::move(end)] {
    game_.sounds->SoundSfxGame("aud_skip_mg_gallerydoor");
    // The pieces must stand at the rules' angles before they set out. Launch asks Join again, so
    // the flight stays in the middle only if the rules hold the winning angles by then.
    Show([this, end] { Launch(end); });
  });
}

void EmblemBoard::ShowWin(Callback end) {
  const std::string whole = "anm_gallerydoor_mmg_anm";
  // The single pieces make way for one animation of the whole emblem. The door is put on
  // finish_mmg, the track that the hall's Puzzle row plays next.
  for (size_t i = 0; i < Emblem::kPieces; ++i) game_.scene[Piece(i)].alp = 0;
  Perform(game_, {Alpha(whole, 1), Frame(kDoor, "finish_mmg"), Play(whole, "finish")},
          std::move(end));
}

}  // namespace game::castlehall
