/*
 * Draws a Beetles board in the scene and turns clicks into slides. A press on a piece chooses it
 * and brings the four shared arrows to it. A press on an arrow lets the rules slide the piece
 * first, and the sprite then flies to the cell the rules report. chosen_ links the two clicks, and
 * the lock keeps further presses out while arrows fade.
 */
#include "game/levels/levelext/mg_magiccacheext/beetles_board.h"

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::magiccacheext {
namespace {

constexpr std::array kWays{Beetles::kUp, Beetles::kRight, Beetles::kDown, Beetles::kLeft};
constexpr double kFlight = 0.3, kArrowFade = kFlight / 2;
constexpr const char* kGleam = "beetleshaine";

std::string Arrow(Beetles::Way way) { return "spr_magiccacheext_arrow_" + std::to_string(way); }

// Cells count from 1, so row 3, column 2 lies at 261 + 62.2 = 323.2 and 101 + 2 * 63.7 = 228.4.
Point PointOf(Beetles::Cell cell) {
  return {261 + (cell.column - 1) * 62.2, 101 + (cell.row - 1) * 63.7};
}

// Input changes at once and only the look takes time, so an arrow that is fading out can't be
// pressed.
void Offer(Object& arrow, bool on) {
  arrow.input = on;
  FadeTo(arrow, on, kArrowFade, 3);
}

}  // namespace

std::string PieceName(int piece) { return "spr_magiccacheext_" + std::to_string(piece); }

void BeetlesBoard::LayOut() {
  if (rules_.IsWon() && !game_.flags->Done("win_magiccacheext")) {
    game_.LogTrace({"WARNING: the saved board of win_magiccacheext is damaged"});
    rules_.Reset();
  }
  for (int piece = 1; piece <= Beetles::kButterfly; ++piece) {
    Object& object = game_.scene[PieceName(piece)];
    const std::optional<Beetles::Cell> cell = rules_.Find(piece);
    object.visible = cell.has_value();
    if (!cell) continue;
    object.pos_x = PointOf(*cell).x;
    object.pos_y = PointOf(*cell).y;
    if (piece <= Beetles::kBeetles) object.Show(kGleam, rules_.IsWon() ? 999 : 0);
    object.on_press = [=, this](const engine::Pointer&) { Press(piece); };
    game_.library->BindCursor(object, CURSOR_HAND);
  }
  for (const Beetles::Way way : kWays) {
    Object& arrow = game_.scene[Arrow(way)];
    arrow.on_press = [=, this](const engine::Pointer&) { Push(way); };
    game_.library->BindCursor(arrow, CURSOR_HAND);
  }
  if (game_.flags->CheckRequirements(after)) Shine();
}

void BeetlesBoard::Shine() {
  for (int beetle = 1; beetle <= Beetles::kBeetles; ++beetle) {
    // Dividing by 5.0 keeps the fraction. A draw of 20 gives t = 4: the shine is full from 6 to
    // 10, gone at 12 and stays dark until 24.
    const double t = game_.engine.random.Whole(10, 30) / 5.0;
    game_.scene[PieceName(beetle) + "_shine"].Animate(
        "alp", {{0, 3, 0}, {1.5 * t, 3, 1}, {2.5 * t, 3, 1}, {3 * t, 3, 0}, {6 * t, 3, 0}}, {},
        true);
  }
}

// --- turns

void BeetlesBoard::Press(int piece) {
  if (!CanBePlayed() || !game_.locks->Lock(true)) return;
  game_.sounds->SoundSfxGame("aud_clk_chip_magiccacheext");
  // Read before Unchoose sets it to 0. Pressing the chosen piece again only drops the choice;
  // pressing another one moves it.
  const int before = chosen_;
  Action steps;
  if (before) {
    Unchoose();
    steps = {Wait(kArrowFade)};
  }
  if (piece != before) {
    // Choose has to wait for the fade, since it attaches the same four arrows to the new piece and
    // would carry them off while still visible.
    steps.push_back(Then([=, this] { Choose(piece); }));
    steps.push_back(Wait(kArrowFade));
  }
  Perform(game_, std::move(steps), [this] { game_.locks->Lock(false); });
}

void BeetlesBoard::Choose(int piece) {
  chosen_ = piece;
  for (const Beetles::Way way : kWays) {
    Object& arrow = game_.scene[Arrow(way)];
    arrow.AttachTo(PieceName(piece));
    Offer(arrow, rules_.CanMove(piece, way));
  }
}

void BeetlesBoard::Unchoose() {
  chosen_ = 0;
  for (const Beetles::Way way : kWays) Offer(game_.scene[Arrow(way)], false);
}

void BeetlesBoard::Push(Beetles::Way way) {
  if (!chosen_) return;
  Turn([=, this](Callback end) {
    // Kept here because Unchoose clears chosen_ before the flight, and the piece is chosen again
    // after it.
    const int piece = chosen_;
    rules_.Slide(piece, way);
    game_.sounds->SoundSfxGame("aud_move_chip_magiccacheext");
    Unchoose();
    Fly(piece, 3, [=, this] {
      if (rules_.IsWon()) game_.sounds->SoundSfx("aud_win_magiccacheext");
      end();
      Press(piece);  // a win keeps the lock, and then nothing is chosen
    });
  });
}

// --- what is shown

void BeetlesBoard::Fly(int piece, int ease, Callback end) {
  const std::optional<Beetles::Cell> cell = rules_.Find(piece);
  // A piece that is off the board still has to report its end, or the count of six in Show would
  // never be full.
  if (!cell) return end();
  const Point to = PointOf(*cell);
  game_.anim->Fly(PieceName(piece),
                  {.x = to.x, .y = to.y, .t = kFlight, .ease = ease, .end = std::move(end)});
}

void BeetlesBoard::Show(Callback end) {
  const Callback arrived = AfterAll(Beetles::kButterfly, std::move(end));
  for (int piece = 1; piece <= Beetles::kButterfly; ++piece) Fly(piece, 0, arrived);
}

void BeetlesBoard::ShowReset(Callback end) {
  Unchoose();
  for (int beetle = 1; beetle <= Beetles::kBeetles; ++beetle) {
    game_.anim->AnimPlay(PieceName(beetle), kGleam,
                         [=, this] { game_.anim->AnimReverse(PieceName(beetle)); });
  }
  Perform(game_, {Wait(0.5)}, [=, this] { Show(end); });
}

void BeetlesBoard::ShowSkip(Callback end) {
  Unchoose();
  const std::string butterfly = PieceName(Beetles::kButterfly);
  // This runs beside the flights and nothing waits for it. With the butterfly taken off by Solve,
  // Show moves the beetles alone.
  Perform(game_, {Hear("aud_skip_magiccacheext"), Fade(butterfly, 0, 0.1, 3), Hide(butterfly)});
  Show(std::move(end));
}

void BeetlesBoard::ShowWin(Callback end) {
  for (int beetle = 1; beetle <= Beetles::kBeetles; ++beetle) {
    game_.anim->AnimPlay(PieceName(beetle), kGleam);
  }
  Perform(game_, {Input(kRoot, false), Play(kShutters, "gain"), Enable(kMonogram)}, std::move(end));
}

}  // namespace game::magiccacheext
