// What is done on each of the three sheets.
#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/level/mg_ravenplans/plans_board.h"
#include "game/shared/navigation.h"

namespace game::ravenplans {
namespace {

using engine::Pointer;

constexpr double kTurnTime = 0.3, kTime = 0.5;
constexpr int kSoft = 3;

constexpr const char* kShine = "spr_ravenplans_level2_figure_shine";
constexpr const char* kSecondShine = "spr_ravenplans_level2_figure_shine_dub";
constexpr const char* kPalette = "obj_ravenplanslevel3_colors";
constexpr const char* kBrush = "spr_ravenplanslevel3_colors_brush";

std::string PieceName(int piece) { return "spr_ravenplans_level1_" + std::to_string(piece); }
std::string PartName(int part) { return "spr_ravenplans_level3_imagespart" + std::to_string(part); }
// Row and column make one number, so layer 2, row 6, column 3 ends in "_2_63". With three columns
// no two cells share a name.
std::string FigureName(Plans::Cell cell) {
  return "spr_ravenplans_level2_figure_" + std::to_string(cell.layer) + "_" +
         std::to_string(cell.row * 10 + cell.column);
}

// Both layers use the same places, 139 apart across and 96 down: row 4, column 3 lies at 391, 411
// in either layer.
void PutOn(Object& object, Plans::Cell cell) {
  object.pos_x = 113 + 139 * (cell.column - 1);
  object.pos_y = 123 + 96 * (cell.row - 1);
}

void Blend(Object& object, double from, double to, double seconds, Callback end = {}) {
  object.Animate("alp", {{.a = from}, {.time = seconds, .a = to}}, std::move(end));
}

using Rgb = std::array<double, 3>;
// Row 0 is white, for a part that has no colour yet, so the colour numbers from 1 to 7 index the
// table directly. Any other number throws.
Rgb RgbOf(int colour) {
  constexpr std::array<Rgb, Plans::kColours + 1> kPaints{{{1, 1, 1},
                                                          {1, 0, 0.16},
                                                          {1, 1, 0},
                                                          {0.28, 1, 0},
                                                          {0.42, 0.19, 0.12},
                                                          {0.77, 0.97, 1},
                                                          {0.29, 0, 1},
                                                          {0.08, 0.51, 1}}};
  return kPaints.at(static_cast<size_t>(colour));
}
Rgb RgbOf(const Object& object) { return {object.color_r, object.color_g, object.color_b}; }

void Dye(Object& object, int colour) {
  const Rgb rgb = RgbOf(colour);
  object.color_r = rgb[0];
  object.color_g = rgb[1];
  object.color_b = rgb[2];
}

// Starts from the colour the object has at this moment, so a new stroke on a part that is still
// changing goes on from there without a jump.
void Soak(Object& object, int colour, Callback end = {}) {
  const Rgb from = RgbOf(object), to = RgbOf(colour);
  object.Animate("color_rgb",
                 {{0, kSoft, from[0], from[1], from[2]}, {kTime, kSoft, to[0], to[1], to[2]}},
                 std::move(end));
}

}  // namespace

// --- pieces to turn

void PlansBoard::SetUpPieces() {
  for (int number = 1; number <= Plans::kPieces; ++number) {
    Object& piece = scene_[PieceName(number)];
    // The handlers keep a copy of this lambda. It refers to the shine in the scene, not to a
    // local, so it stays valid after the loop.
    const auto hover = [this, &shine = scene_[piece.name() + "_shine"]](bool over) {
      game_.library->ShCur(over ? CURSOR_HAND : CURSOR_DEFAULT);
      shine.alp = over;
    };
    piece.ang = rules_.Angle(number);
    piece.on_enter = [=](const Pointer&) { hover(true); };
    piece.on_leave = [=](const Pointer&) { hover(false); };
    piece.on_press = [=, this](const Pointer&) { PressPiece(number); };
  }
}

// The rules turn first and the picture follows: piece 1 goes from 2 steps to 1, so its angle runs
// from 0.3 to 0.15. Check waits for the end of that, which keeps the lock on and a second press
// out meanwhile.
void PlansBoard::PressPiece(int piece) {
  if (!Begin()) return;
  game_.sounds->SoundSfxGame("aud_move_picture_ravenplans");
  rules_.TurnPiece(piece);
  Object& object = scene_[PieceName(piece)];
  object.Animate("ang", {{.a = object.ang}, {.time = kTurnTime, .a = rules_.Angle(piece)}},
                 [this] { Check(); });
}

void PlansBoard::ShowPieces(const Callback& end) {
  // The count has to match the number of animations that are given this callback, here one for
  // each piece.
  const Callback ended = AfterAll(Plans::kPieces, end);
  for (int piece = 1; piece <= Plans::kPieces; ++piece) {
    Object& object = scene_[PieceName(piece)];
    object.Animate("ang", {{.a = object.ang}, {kTime, kSoft, rules_.Angle(piece)}}, ended);
  }
}

// --- figures to pair

void PlansBoard::SetUpFigures() {
  // Figures that are gone are created too, unseen and without input, because ShowFigures may have
  // to bring them back after a reset.
  for (const Plans::Cell cell : Plans::Cells()) {
    Object& figure = scene_.Create(FigureName(cell), engine::Kind::kSprite);
    // The picture comes from the figure at the start, since the present one is 0 once it is gone.
    figure.res =
        "assets/levels/level/mg_ravenplans/layers/2/" + std::to_string(Plans::FirstFigure(cell));
    PutOn(figure, cell);
    // The first row and column hold figure 10 in layer 1 and figure 1 in layer 2 at the very same
    // place, so depth has to tell them apart. The rules don't ask whether a figure is covered.
    figure.pos_z = 10 * (cell.layer - 1);
    figure.input = rules_.Figure(cell) != 0;
    figure.alp = figure.input;
    figure.on_press = [=, this](const Pointer&) { PressFigure(cell); };
    game_.library->BindCursor(figure, CURSOR_HAND);
    figure.AttachTo(Sheet(2, "_objs"));
  }
}

// Four cases: nothing was selected, so this figure is; it pairs with the selected one, so both go;
// it is the selected one, so the selection ends; or it is another, and the selection moves there.
// Each way releases the lock once its animations are done.
void PlansBoard::PressFigure(Plans::Cell cell) {
  if (!Begin()) return;
  // Taken out at once, so a match or a second press on the same figure leaves nothing selected.
  // Select alone sets it again.
  const std::optional<Plans::Cell> selected = std::exchange(push_, std::nullopt);
  if (selected && rules_.IsPair(*selected, cell)) return Match(*selected, cell);
  game_.sounds->SoundSfxGame("aud_clk_chips_ravenplans");
  if (!selected) return Select(cell);
  // One shine serves every selection, so it fades out here before Select moves it; otherwise it
  // would jump across the sheet.
  Blend(scene_[kShine], 1, 0, kTime / 3, [=, this] {
    if (*selected != cell) return Select(cell);
    game_.locks->Lock(false);
  });
}

void PlansBoard::Select(Plans::Cell cell) {
  push_ = cell;
  PutOn(scene_[kShine], cell);
  Blend(scene_[kShine], 0, 1, kTime / 2, [this] { game_.locks->Lock(false); });
}

void PlansBoard::Match(Plans::Cell first, Plans::Cell second) {
  game_.sounds->SoundSfxGame("aud_clk_snd_chips_ravenplans");
  // The first shine already lies on the first figure, where Select put it.
  PutOn(scene_[kSecondShine], second);
  for (const char* shine : {kShine, kSecondShine}) Blend(scene_[shine], 0, 1, kTime / 2);
  Perform(game_, {Wait(kTime)}, [=, this] {
    // The figures leave the rules only after the pause in which both shine.
    rules_.TakePair(first, second);
    for (const Plans::Cell cell : {first, second}) {
      // PressFigure would let an emptied cell be selected, so a figure that is gone must not take
      // presses any more.
      scene_[FigureName(cell)].input = false;
      Blend(scene_[FigureName(cell)], 1, 0, kTime);
    }
    Blend(scene_[kSecondShine], 1, 0, kTime);
    // The last fade started carries the callback. The others last just as long, so Check finds the
    // pair faded.
    Blend(scene_[kShine], 1, 0, kTime, [this] { Check(); });
  });
}

/// All fade away, and those that the board holds come back.
void PlansBoard::ShowFigures(const Callback& end) {
  const Callback ended = AfterAll(Plans::Cells().size(), end);
  for (const Plans::Cell cell : Plans::Cells()) {
    Object& figure = scene_[FigureName(cell)];
    figure.input = rules_.Figure(cell) != 0;
    std::vector<engine::Key> keys{{.a = figure.alp}, {.time = kTime}};
    // A figure that stays has faded out after 0.5 seconds and is back after 1; one that is gone
    // has no third key and ends at 0.5.
    if (figure.input) keys.push_back({.time = 2 * kTime, .a = 1});
    figure.Animate("alp", std::move(keys), ended);
  }
}

// --- a picture to paint

void PlansBoard::SetUpPainting() {
  for (int number = 1; number <= Plans::kParts; ++number) {
    Object& part = scene_[PartName(number)];
    // A part may consist of several objects. Its children get the same number and the same shine
    // as the part itself, so it answers as one wherever it is touched.
    std::vector<Object*> areas = part.Children();
    areas.push_back(&part);
    for (Object* area : areas) {
      area->on_press = [=, this](const Pointer&) { PressPart(number); };
      Hover(*area, [&shine = scene_[part.name() + "_shine"]](bool over) {
        FadeTo(shine, over, kTime, kSoft);
      });
    }
  }
  // Gives the parts the colours of a loaded game; nothing has to wait for it, so the callback is
  // empty.
  ShowPainting([] {});
  BindPalette();
  Hover(Sheet(3, "_bigobj"), [](bool) {});

  game_.library->ShCur(CURSOR_NULL);
  Object& brush = scene_[kBrush];
  const Point cursor = game_.engine.input.cursor();
  // The brush glides from where it lies to where the cursor is now. If the cursor moves on
  // meanwhile, FollowCursor catches up at the end.
  brush.Animate("pos_xy", {{.a = brush.pos_x, .b = brush.pos_y}, {0.2, kSoft, cursor.x, cursor.y}},
                [this] { FollowCursor(); });
}

void PlansBoard::BindPalette() {
  Object &tip = scene_[kBrush + std::string("_1")], &drop = scene_[kBrush + std::string("_drop")];
  for (int colour = 1; colour <= Plans::kColours; ++colour) {
    Object& blot = scene_["obj_ravenplanslevel3_color_blot_" + std::to_string(colour)];
    // The drop shows the colour under the cursor, the tip the one that was chosen, so passing over
    // a blot doesn't change what the brush paints.
    Hover(blot, [&drop, colour](bool over) {
      drop.alp = over;
      Dye(drop, colour);
    });
    blot.on_press = [this, &tip, colour](const Pointer&) {
      // Choosing needs no lock and isn't a move. The colour stays on the brush from stroke to
      // stroke until another is chosen.
      color_click_ = colour;
      game_.sounds->SoundSfxGame("aud_choose_color_ravenplans");
      tip.alp = 0.6;
      Dye(tip, colour);
    };
  }
}

/// Over it the brush stands in for the cursor.
void PlansBoard::Hover(Object& object, const std::function<void(bool over)>& also) {
  // Copies the function it was given, since the handlers call it long after Hover has returned.
  const auto hover = [=, this](bool over) {
    game_.library->ShCur(over ? CURSOR_NULL : CURSOR_DEFAULT);
    scene_[kBrush].alp = over;
    also(over);
  };
  object.on_enter = [=](const Pointer&) { hover(true); };
  object.on_leave = [=](const Pointer&) { hover(false); };
}

/// The next stroke needn't wait for this one to dry.
void PlansBoard::PressPart(int part) {
  // The colour is tested first, so that a press with a clean brush doesn't take a lock that nobody
  // would release.
  if (!color_click_ || !Begin()) return;
  Object& object = scene_[PartName(part)];
  // Has to come before the soaking starts. A part that already has exactly this colour makes no
  // sound, though the stroke still counts as a move.
  if (RgbOf(object) != RgbOf(*color_click_)) game_.sounds->SoundSfxGame("aud_painting_ravenplans");
  Soak(object, *color_click_);
  rules_.Paint(part, *color_click_);
  Check();
}

void PlansBoard::ShowPainting(const Callback& end) {
  const Callback ended = AfterAll(Plans::kParts, end);
  for (int part = 1; part <= Plans::kParts; ++part) {
    Soak(scene_[PartName(part)], rules_.Colour(part), ended);
  }
}

// Sets its own timer again at every call, so one call keeps the brush moving until StopBrush stops
// that timer.
void PlansBoard::FollowCursor() {
  Object& brush = scene_[kBrush];
  brush.pos_x = game_.engine.input.cursor().x;
  brush.pos_y = game_.engine.input.cursor().y;
  brush.StartTimer(0.01, [this] { FollowCursor(); });
}

void PlansBoard::StopBrush() {
  scene_[kBrush].StopTimer();
  game_.library->ShCur(CURSOR_DEFAULT);
}

// Runs when the painting is solved and again when Build finds the game won. Fading from the
// present value keeps the palette from flashing up the second time.
void PlansBoard::PutPaintsAway() {
  Object& palette = scene_[kPalette];
  palette.input = Sheet(3, "_bigobj").input = false;
  Blend(palette, palette.alp, 0, 0.2);
}

}  // namespace game::ravenplans
