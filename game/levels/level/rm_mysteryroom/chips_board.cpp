/*
 * Draws the chip board in the scene and turns presses into moves. A press on a chip selects it and
 * shows arrows for its free ways; a press on an arrow changes the rules first and then glides the
 * chip to where the rules now place it. Lamps follow the length of the chain, and the win sequence
 * lights those still dark. The bookmark slides in and out apart from all this, under its own lock.
 */
#include "game/levels/level/rm_mysteryroom/chips_board.h"

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::mysteryroom {
namespace {

constexpr double kStep = 0.2, kArrowDistance = 45;
constexpr const char* kSelection = "spr_library_mmg_part_light";
constexpr const char* kArrowGlow = "spr_library_mmg_arr_light";
constexpr const char* kBookmark = "spr_library_zoom_bookmark";
constexpr Point kTuckedAway{251, 235};
constexpr double kTuckedAngle = 0.35;

std::string Chip(int chip) { return "spr_library_mmg_part_" + std::to_string(chip); }
std::string Lamp(int chip) { return Chip(chip) + "_light"; }
std::string Arrow(const Chips::Way& way) { return std::string("spr_library_mmg_arr_") + way.name; }
// Columns give x and rows give y, 55 apart and centred on the middle cell: row 0, column 0 is at
// (-110, -110) and row 2, column 2 at (0, 0).
Point PointOf(Chips::Cell cell) { return {-110.0 + 55 * cell.column, -110.0 + 55 * cell.row}; }

}  // namespace

void ChipsBoard::LayOut() {
  // A solved board gets no handlers, so its chips and arrows do not answer a press.
  if (rules_.IsWon()) return;
  for (int chip = 1; chip <= Chips::kCount; ++chip) {
    Object& piece = game_.scene[Chip(chip)];
    Put(piece, PointOf(rules_.CellOf(chip)));
    piece.on_press = [this, chip](const engine::Pointer&) {
      // Read before Deselect clears the selection. A second press on the chosen chip therefore
      // only puts it down.
      const bool again = selected_ == chip;
      Deselect();
      if (!again) Select(chip);
    };
    game_.library->BindCursor(piece, CURSOR_HAND);
  }
  game_.scene["spr_library_mmg_back"].on_press = [this](const engine::Pointer&) { Deselect(); };
  for (const Chips::Way& way : Chips::kWays) LayOutArrow(way);
  Object& bookmark = game_.scene[kBookmark];
  bookmark.on_press = [this](const engine::Pointer&) { DrawBookmark(); };
  game_.library->BindCursor(bookmark, CURSOR_HAND);
  LightChain();
  Pulse("spr_library_mmg_green_light");
  Keep();
}

void ChipsBoard::LayOutArrow(const Chips::Way& way) {
  Object& arrow = game_.scene[Arrow(way)];
  arrow.on_press = [this, way](const engine::Pointer&) { Slide(way); };
  arrow.on_enter = [this, &arrow](const engine::Pointer&) {
    game_.library->ShCur(CURSOR_HAND);
    // One glow serves all four arrows, so it takes over the position and angle of the arrow being
    // entered. They are read at that moment because Select moves the arrows about.
    Object& glow = game_.scene[kArrowGlow];
    Put(glow, {arrow.pos_x, arrow.pos_y});
    glow.ang = arrow.ang;
    FadeTo(game_.scene[kArrowGlow], 1, kStep, 1);
  };
  arrow.on_leave = [this](const engine::Pointer&) {
    game_.library->ShCur(CURSOR_DEFAULT);
    FadeTo(game_.scene[kArrowGlow], 0, kStep, 1);
  };
}

// --- the player's hand

void ChipsBoard::Select(int chip) {
  selected_ = chip;
  const Point at = PointOf(rules_.CellOf(chip));
  Put(game_.scene[kSelection], at);
  FadeTo(game_.scene[kSelection], 1, 0.4, 1);
  // Only free ways are switched on here, so Deselect must have run before to switch off the arrows
  // of the last chip. On the start board chip 5 at (-110, -110) gets just the right arrow, at
  // (-65, -110), because chip 6 lies below it.
  for (const Chips::Way& way : Chips::kWays) {
    if (!rules_.CanMove(chip, way)) continue;
    Object& arrow = game_.scene[Arrow(way)];
    Put(arrow, {at.x + kArrowDistance * way.right, at.y + kArrowDistance * way.down});
    arrow.input = true;
    FadeTo(game_.scene[Arrow(way)], 1, kStep, 0);
  }
}

void ChipsBoard::Deselect() {
  selected_.reset();
  for (const Chips::Way& way : Chips::kWays) {
    // Input goes off at once, so an arrow takes no press while it is still fading out.
    game_.scene[Arrow(way)].input = false;
    FadeTo(game_.scene[Arrow(way)], 0, kStep, 1);
  }
  FadeTo(game_.scene[kSelection], 0, 0.1, 1);
}

void ChipsBoard::Slide(const Chips::Way& way) {
  if (!selected_) return;
  // The chip is copied into the callback because Deselect empties the selection before the move is
  // made.
  Turn([this, way, chip = *selected_](const Callback& end) {
    game_.sounds->SoundSfxGame("aud_movement_chips_mg_mysteryroomlibrary");
    Deselect();
    // The move comes before Glide, which asks the rules for its target.
    rules_.Move(chip, way);
    Glide(chip, [this, chip, end] {
      // After the winning move the remaining lamps stay dark for ShowWin, and no chip is selected
      // again.
      if (!rules_.IsWon()) {
        LightChain();
        Select(chip);
      }
      end();
    });
  });
}

void ChipsBoard::DrawBookmark() {
  // Leaving before the flag is toggled keeps it in step with the picture when the lock is refused.
  if (!game_.locks->Lock(true)) return;
  bookmark_open_ = !bookmark_open_;
  const Point to = bookmark_open_ ? Point{} : kTuckedAway;
  game_.anim->Fly(kBookmark, {.x = to.x, .y = to.y, .t = kStep, .ease = 0});
  Object& bookmark = game_.scene[kBookmark];
  // The turn takes as long as the flight, so its end is also the moment to release the lock.
  bookmark.Animate("ang",
                   {{.a = bookmark.ang}, {.time = kStep, .a = bookmark_open_ ? 0 : kTuckedAngle}},
                   [this] { game_.locks->Lock(false); });
}

// Tucks the bookmark away without motion. Flag, position and angle change together, so the next
// DrawBookmark opens it.
void ChipsBoard::Hidden() {
  bookmark_open_ = false;
  Object& bookmark = game_.scene[kBookmark];
  Put(bookmark, kTuckedAway);
  bookmark.ang = kTuckedAngle;
}

// --- what is shown

void ChipsBoard::Show(Callback end) {
  Deselect();
  // The seven glides share this callback, so its count has to match the number of Glide calls
  // below.
  const Callback arrived = AfterAll(Chips::kCount, std::move(end));
  for (int chip = 1; chip <= Chips::kCount; ++chip) Glide(chip, arrived);
}

void ChipsBoard::ShowReset(Callback end) {
  Keep();
  for (int chip = 1; chip <= Chips::kCount; ++chip) {
    Object& lamp = game_.scene[Lamp(chip)];
    // The lamps flash and end dark, which fits the start board: chip 1 is not home there, so its
    // chain is 0.
    lamp.Animate("alp", {{.a = lamp.alp}, {.time = kStep / 2, .a = 1}, {.time = kStep, .a = 0}});
  }
  Show(std::move(end));
}

/// The light runs along the lamps that are still dark, and into the sign at their end.
void ChipsBoard::ShowWin(Callback end) {
  Action finale{Hear("aud_skip_mg_mysteryroomlibrary"), game::Show("spr_mysteryroom_library_mmg")};
  for (int chip = 1; chip <= Chips::kCount; ++chip) {
    // The chain can jump at the last move. If chip 3 comes home after all the others, it goes from
    // 2 to 7, and lamps 3 to 7 are added here one after another.
    if (game_.scene[Lamp(chip)].alp < 1) finale.push_back(Fade(Lamp(chip), 1, kStep));
  }
  finale.insert(finale.end(), {Then([this] { Pulse("spr_library_mmg_red_light"); }),
                               Together({Fade("spr_library_mmg_red", 0, 0.6),
                                         Fade("spr_library_mmg_red_2", 1, 0.6), Wait(1.4)}),
                               Then([this] { game_.puzzles->mmgZoomShow("win_library"); })});
  Perform(game_, std::move(finale), std::move(end));
}

void ChipsBoard::Glide(int chip, Callback end) {
  const Point to = PointOf(rules_.CellOf(chip));
  game_.anim->Fly(Chip(chip), {.x = to.x, .y = to.y, .t = kStep, .ease = 0, .end = std::move(end)});
}

void ChipsBoard::LightChain() {
  for (int chip = 1; chip <= Chips::kCount; ++chip) {
    // The comparison serves as the target alpha, 1 or 0. With a chain of 2, lamps 1 and 2 light up
    // and the rest go dark, even that of a later chip already home.
    FadeTo(game_.scene[Lamp(chip)], chip <= rules_.Chain(), kStep, 1);
  }
}

void ChipsBoard::Pulse(const std::string& lamp) {
  game_.scene[lamp].Animate("alp", {{.a = 0}, {.time = 2, .a = 0.6}, {.time = 3, .a = 0}}, {},
                            true);
}

}  // namespace game::mysteryroom
