/*
 * Turns the dragging of a chip's handle into a path on the grid and draws what the rules then
 * hold. A drag runs through StartDrag, then Sample as points gather in trail_, then Drop; CatchUp
 * is the step that feeds those points to rules_.Extend. DrawLines brings the line sprites and the
 * eyes into step with rules_, so the drag steps call it after they change a path. Reset and
 * ShowWin share FadeOut and DeletePieces, and the finale puts the stored solution in place of the
 * player's paths.
 */
#include "game/levels/level/mg_throne/path_board.h"

#include <cmath>
#include <map>
#include <optional>
#include <utility>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::throne {
namespace {

// kReach is less than half a cell, which is 31.5 by 31, so the circles round neighbouring centres
// never touch and a hand that cuts a corner enters no cell there.
constexpr double kFade = 0.2, kSample = 0.2, kReach = 30;
constexpr Point kFirst{217, 112}, kStep{63, 62};  // of the cells
constexpr const char* kTimer = "mg_throne_timer_check";
constexpr const char *kLines = "obj_throne_lines", *kHeadLight = "spr_throne_chip_light",
                     *kChipLight = "spr_throne_chip_light2",
                     *kPartnerLight = "spr_throne_chip_light2_2";

struct Rgb {
  double r, g, b;
};
constexpr Rgb kTints[Paths::kColours] = {{0.21, 0.34, 0.84}, {0.89, 0.72, 0.29}, {0.87, 0.34, 0.89},
                                         {0.96, 0.41, 0.11}, {0.15, 0.88, 0.81}, {0.89, 0.18, 0.17},
                                         {0.34, 0.69, 0.24}};
// Keyed by Paths::Code, in radians. A corner looks the same from both ends, so two codes share its
// angle: "rd" and "ul" both join the left side to the lower one. A turn straight back, such as
// "rl", needs no entry, because Extend refuses a cell that its own path already holds.
const std::map<std::string, double> kPieceAngles = {
    {"r", 0},     {"l", 0},     {"u", -1.57}, {"d", -1.57}, {"rd", -1.57}, {"ul", -1.57},
    {"ru", 3.14}, {"dl", 3.14}, {"lu", 1.57}, {"dr", 1.57}, {"ld", 0},     {"ur", 0}};

std::vector<Cell> AllCells() {
  std::vector<Cell> cells;
  for (int row = 1; row <= Paths::kSide; ++row) {
    for (int column = 1; column <= Paths::kSide; ++column) cells.push_back({row, column});
  }
  return cells;
}

Point Centre(Cell cell) {
  return {kFirst.x + kStep.x * (cell.column - 1), kFirst.y + kStep.y * (cell.row - 1)};
}

/// It may lie beside the board.
Cell NearestCell(Point at) {
  // A point at x 252 gives 35 / 63 = 0.56, which rounds to 1 and so lands in column 2.
  return {1 + static_cast<int>(std::lround((at.y - kFirst.y) / kStep.y)),
          1 + static_cast<int>(std::lround((at.x - kFirst.x) / kStep.x))};
}

void PutOn(Object& object, Cell cell) { Put(object, Centre(cell)); }

std::string Digits(Cell cell) { return std::to_string(10 * cell.row + cell.column); }
std::string Field(Cell cell) { return "obj_throne_field_" + Digits(cell); }
std::string Chip(const std::string& kind, int colour, int end) {
  return kind + "_throne_chip_" + std::to_string(colour) + "_" + std::to_string(end);
}
std::string Head(int colour) { return "spr_throne_chip_" + std::to_string(colour) + "_input"; }
std::string Eye(int colour) { return "spr_throne_magiceye_" + std::to_string(colour) + "_sh"; }

void Blend(Object& object, double alpha) { FadeTo(object, alpha, kFade); }

}  // namespace

void PathBoard::LayOut() {
  for (const Cell cell : AllCells()) {
    Object& field = game_.scene.Create(Field(cell), engine::Kind::kGroup);
    field.AttachTo("obj_throne_fields");
    field.SetInputRect({-31.5, -31, 63, 62});
    PutOn(field, cell);
  }
  for (int colour = 1; colour <= Paths::kColours; ++colour) {
    for (const int end : {1, 2}) SetUpChip(colour, end);
  }
  DrawLines();
}

void PathBoard::SetUpChip(int colour, int end) {
  using engine::Pointer;
  Object& handle = game_.scene[Chip("obj", colour, end)];
  PutOn(handle, Paths::Chip(colour, end));
  PutOn(game_.scene[Chip("spr", colour, end)], Paths::Chip(colour, end));
  handle.candrag = handle.realdrag = handle.draghome = true;
  handle.on_enter = [this](const Pointer&) { game_.library->ShCur(CURSOR_HAND); };
  handle.on_leave = [this](const Pointer&) { game_.library->ShCur(CURSOR_DEFAULT); };
  // At once, so that a plain click takes a path back.
  handle.on_press = [this](const Pointer& pointer) {
    game_.engine.input.StartDrag(*pointer.sender);
  };
  handle.on_drag_start = [=, this](const Pointer&) { StartDrag(colour, end); };
  handle.on_drag = [=, this](const Pointer& pointer) {
    // Positions are only gathered here and Sample decides when they count, so those that come
    // between two samples aren't lost.
    trail_.push_back({pointer.sender->pos_x, pointer.sender->pos_y});
    Sample(colour, end);
  };
  handle.on_drop = [=, this](const Pointer&) { Drop(colour); };
}

// Only cells between the two ends of a path have a code, so the head's cell gets its piece when
// the path moves on. A piece that exists is left as it is. Within one path a cell's code can't
// change, but code that replaces the paths wholesale must call DeletePieces first, or old angles
// and tints would stay.
void PathBoard::DrawLines(bool fade) {
  for (const Cell cell : AllCells()) {
    const std::string name = "spr_throne_line_" + Digits(cell), code = rules_.Code(cell);
    if (code.empty()) {
      game_.scene.Optional(name).Delete();
    } else if (!game_.scene.Exists(name)) {
      Object& piece = game_.scene.Create(name, engine::Kind::kSprite);
      piece.AttachTo(kLines);
      piece.input = false;
      piece.res =
          std::string("assets/levels/level/mg_throne/") + (code.size() == 1 ? "line" : "line_2");
      piece.ang = kPieceAngles.at(code);
      PutOn(piece, cell);
      // Chips are only ever the ends of a path, so a cell with a code is none. At therefore gives
      // 1 to 7 here, not a chip number such as 21, which would run past the table.
      const Rgb& tint = kTints[rules_.At(cell) - 1];
      piece.color_r = tint.r;
      piece.color_g = tint.g;
      piece.color_b = tint.b;
      piece.alp = !fade;
      if (fade) Blend(piece, 1);
    }
  }
  for (int colour = 1; colour <= Paths::kColours; ++colour) {
    Blend(game_.scene[Eye(colour)], rules_.IsJoined(colour));
  }
}

// --- a drag

void PathBoard::StartDrag(int colour, int end) {
  trail_.clear();
  rules_.Begin(colour, end);
  DrawLines();
  Keep();
  game_.sounds->SoundSfxGame("aud_clk_chip_mgthrone");
  // 3 - end is the other chip of the pair: 2 for 1, and 1 for 2.
  Change(game_, {Attach(kHeadLight, Head(colour)), Alpha(kHeadLight, 1),
                 Attach(kChipLight, Chip("spr", colour, end)),
                 Attach(kPartnerLight, Chip("spr", colour, 3 - end)),
                 game::Show(kChipLight, kPartnerLight)});
}

/// The path follows the hand only so often, but then all the way that it has gone.
void PathBoard::Sample(int colour, int end) {
  Object& timer = game_.scene[kTimer];
  // The first point is handled at once and starts the timer; later ones wait in trail_ until it
  // fires. It starts again only if points came in meanwhile, so a resting hand lets it run out.
  if (timer.playing() || trail_.empty()) return;
  timer.StartTimer(kSample, [=, this] { Sample(colour, end); });
  CatchUp(colour);
  if (rules_.IsJoined(colour)) game_.engine.input.StopDrag(game_.scene[Chip("obj", colour, end)]);
}

void PathBoard::CatchUp(int colour) {
  std::optional<Cell> head;
  // The exchange empties trail_, so a point is used once. A refused point is skipped and the walk
  // goes on: if the hand jumps over a cell, the path waits until a later point lies beside its
  // head.
  for (const Point at : std::exchange(trail_, {})) {
    const Cell cell = NearestCell(at);
    const Point centre = Centre(cell);
    if (std::hypot(at.x - centre.x, at.y - centre.y) < kReach && rules_.Extend(colour, cell)) {
      head = cell;
    }
  }
  if (!head) return;
  Object& marker = game_.scene[Head(colour)];
  PutOn(marker, *head);
  marker.visible = true;
  DrawLines();
  if (!rules_.IsJoined(colour)) game_.sounds->SoundSfxGame("aud_clk_chip_mgthrone2");
}

void PathBoard::Drop(int colour) {
  game_.scene[kTimer].StopTimer();
  // The last points may still be waiting for the timer. Without this a quick drop on the partner
  // chip would lose the path, as one that isn't joined is erased below.
  CatchUp(colour);
  Change(game_, {Hide(Head(colour), kChipLight, kPartnerLight)});
  game_.sounds->SoundSfxGame("aud_clk_chip_mgthrone");
  if (!rules_.IsJoined(colour)) rules_.Erase(colour);
  DrawLines();
  // A won board isn't kept, and Paths::Load would turn it back into the start anyway.
  if (!rules_.IsWon()) return Keep();
  game_.locks->Lock(true);
  ShowWin(won);
}

// --- reset and finale

/// The paths go, and all eyes flash.
void PathBoard::FadeOut() {
  for (Object* piece : game_.scene[kLines].Children()) Blend(*piece, 0);
  for (int colour = 1; colour <= Paths::kColours; ++colour) {
    Object& eye = game_.scene[Eye(colour)];
    // Starting from the present alpha keeps a lit eye from jumping. The flash ends dark at 0.4,
    // and both callers wait that long.
    eye.Animate("alp", {{.a = eye.alp}, {.time = kFade, .a = 1}, {.time = 2 * kFade, .a = 0}});
  }
}

void PathBoard::DeletePieces() {
  for (Object* piece : game_.scene[kLines].Children()) piece->Delete();
}

void PathBoard::Reset() {
  if (!CanBePlayed() || !game_.locks->Lock(true)) return;
  const Act clear = Then([this] {
    // Partner chips are never neighbours, so a joined path has at least one piece; with none there
    // is nothing to reset.
    if (game_.scene[kLines].Children().empty()) return;
    DeletePieces();
    rules_.Reset();
    Keep();
  });
  FadeOut();
  // The pieces are deleted once they have faded, and the lock is held until the eyes are dark too.
  // That already fits the empty rules, so no DrawLines is needed.
  Perform(game_, {Wait(kFade), clear, Wait(kFade)}, [this] { game_.locks->Lock(false); });
}

/// Whatever the player has drawn, the throne shows its own solution.
void PathBoard::ShowWin(Callback end) {
  game_.sounds->SoundSfxGame("aud_skip_mg_throne");
  // The player's pieces must go first, since DrawLines would keep those that lie on the solution's
  // cells.
  const Act solution = Then([this] {
    DeletePieces();
    rules_.Solve();
    DrawLines(true);
  });
  FadeOut();
  Perform(game_,
          {Wait(2 * kFade), solution, Wait(1.2), Play("anm_throne_anm_gear", "gear"),
           Remove("anm_throne_anm_gear"),
           Meanwhile({Together({Fade(kLines, 0, 0.3), Fade("obj_throne_sprs_chips", 0, 0.3)})}),
           Play("anm_throne_anm_use_magiceye", "open_door")},
          std::move(end));
}

}  // namespace game::throne
