/*
 * Draws the box puzzle and turns presses on the arrows into moves. A press changes the rules
 * first; then the pieces fly to where the rules now have them, and the turn ends when they arrive.
 * If that solves a board before the last, the next one gets its pieces while the old one slides
 * down. Pieces exist for the present level and are found by names made from kind, level and
 * number, so the level in the rules must be right before they are created or moved.
 */
#include "game/levels/level/mg_cache/crates_board.h"

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::cache {
namespace {

constexpr std::array kWays{Crates::kRight, Crates::kUp, Crates::kLeft, Crates::kDown};
constexpr double kCellSize = 64;
constexpr std::array<Point, Crates::kLevels> kMiddles{{{-13, -10}, {-5, 11}, {-4, 13}}};
constexpr const char* kFolder = "assets/levels/level/mg_cache/";

std::string Root(int level) { return "obj_cache_root_" + std::to_string(level); }
std::string FieldOf(int level) { return "spr_cache_field_" + std::to_string(level) + "_tr"; }
std::string Lamp(int level) { return "spr_cache_win_light_" + std::to_string(level); }
std::string Arrow(Crates::Way way) { return "spr_cache_controller_" + std::to_string(way); }

// The boards come to rest 10 apart: 464, 454 and 444.
double Lowered(int level) { return 464 - 10 * (level - 1); }

}  // namespace

void CratesBoard::LayOut() {
  Scene& scene = game_.scene;
  for (int level = 1; level <= Crates::kLevels; ++level) {
    // Boards before the present one are done, and after the win the last one is too. They are laid
    // out lowered with their lamps lit, as if they had slid down already.
    const bool done = level < rules_.level() || rules_.IsWon();
    scene[Root(level)].pos_y = done ? Lowered(level) : 0;
    scene[Lamp(level)].alp = done;
    Object& field = scene[FieldOf(level)];
    field.scale_x = field.scale_y = 1 - 0.02 * level;
  }
  // After the win the last board is down as well, so no pieces are made for it.
  if (!rules_.IsWon()) SetUpLevel();

  for (const Crates::Way way : kWays) {
    Object& arrow = scene[Arrow(way)];
    // The shade is set at once here; during play ShadeArrows changes it through an animation.
    arrow.color_r = arrow.color_g = arrow.color_b = rules_.CanMove(way) ? Grey().max : Grey().min;
    arrow.on_press = [=, this](const engine::Pointer&) { Press(way); };
    arrow.on_enter = [=, this](const engine::Pointer&) {
      if (!rules_.CanMove(way)) return;
      game_.library->ShCur(CURSOR_HAND);
      game_.anim->Light(Arrow(way) + "_menter", true);
    };
    // Leaving isn't tied to CanMove: a move may have blocked the way since the pointer entered,
    // and the cursor and light must still go back.
    arrow.on_leave = [=, this](const engine::Pointer&) {
      game_.library->ShCur(CURSOR_DEFAULT);
      game_.anim->Light(Arrow(way) + "_menter", false);
    };
  }
}

void CratesBoard::SetUpLevel() {
  Object& player = MakePiece("player", 0, rules_.player());
  player.pos_z = 2;
  player.drawoff_x = player.drawoff_y = 1;
  for (size_t number = 0; number < rules_.boxes().size(); ++number) {
    const Crates::Cell cell = rules_.boxes()[number];
    Object& box = MakePiece("box", number, cell);
    box.pos_z = 1;
    box.drawoff_x = box.drawoff_y = 2;
    // The glow hangs on its box and so moves along with it. It is there from the start, with alp 1
    // on a target and 0 elsewhere, and FlyBox changes it later.
    Object& glow = game_.scene.Create(box.name() + "_wright", engine::Kind::kSprite);
    glow.res = kFolder + std::string("box_wright");
    glow.blendmode = 2;
    glow.alp = rules_.IsTarget(cell);
    glow.input = false;
    glow.AttachTo(box);
  }
}

Object& CratesBoard::MakePiece(const std::string& kind, size_t number, Crates::Cell cell) {
  Object& piece = game_.scene.Create(Piece(kind, number), engine::Kind::kSprite);
  piece.res = kFolder + kind;
  piece.pos_x = PointOf(cell).x;
  piece.pos_y = PointOf(cell).y;
  piece.input = false;
  piece.AttachTo(FieldOf(rules_.level()));
  return piece;
}

// The number in the name counts from 1 and the argument from 0: box 0 on level 2 is
// spr_cache_box_2_1.
std::string CratesBoard::Piece(const std::string& kind, size_t number) const {
  return "spr_cache_" + kind + "_" + std::to_string(rules_.level()) + "_" +
         std::to_string(number + 1);
}

// The middle of the grid falls on the board's middle point. On level 1, with 7 rows and 9 columns,
// row 6, column 2 gives x = -13 - 3 * 64 = -205 and y = -10 + 2 * 64 = 118.
Point CratesBoard::PointOf(Crates::Cell cell) const {
  const Point middle = kMiddles.at(static_cast<size_t>(rules_.level() - 1));
  return {middle.x + (cell.column - 0.5 - rules_.size().column / 2.0) * kCellSize,
          middle.y + (cell.row - 0.5 - rules_.size().row / 2.0) * kCellSize};
}

// --- turns

void CratesBoard::Press(Crates::Way way) {
  // The arrows take presses also when they are dim, so the way is checked here before a turn
  // begins.
  if (!rules_.CanMove(way)) return;
  Turn([=, this](Callback end) {
    game_.anim->Scale(
        Arrow(way), 0.9,
        {.end = [=, this] { game_.anim->Scale(Arrow(way), 1, {.t = 0.1}); }, .t = 0.1});
    // The boxes are copied before the move and compared by index afterwards, which works because
    // Move keeps their order. A move shifts at most one box, so at most one flies beside the
    // player.
    const std::vector<Crates::Cell> before = rules_.boxes();
    rules_.Move(way);
    Action flights{FlyPlayer()};
    for (size_t box = 0; box < before.size(); ++box) {
      if (before[box] != rules_.boxes()[box]) flights.push_back(FlyBox(box));
    }
    ShadeArrows();
    Perform(game_, {Together(std::move(flights))},
            [=, this] { rules_.IsLevelWon() && !rules_.IsWon() ? NextLevel(end) : end(); });
  });
}

// The solved level is noted before the rules go on, since its lamp and board are still needed. The
// new pieces come after that step, because their names, places and parent follow the present
// level.
void CratesBoard::NextLevel(Callback end) {
  const int solved = rules_.level();
  rules_.NextLevel();
  SetUpLevel();
  game_.scene[Lamp(solved)].alp = 1;
  SlideDown(solved, std::move(end));
}

void CratesBoard::BeginSkip() {
  Turn([this](const Callback& end) { SkipLevels(end); });
}

void CratesBoard::SkipLevels(const Callback& end) {
  // Each board slides down before the next is dealt with: from level 1 this runs twice through
  // NextLevel and then solves level 3. The lambda keeps its own copy of end, which is called long
  // after this function has returned.
  if (rules_.level() < Crates::kLevels) return NextLevel([=, this] { SkipLevels(end); });
  rules_.Solve();
  end();
}

void CratesBoard::SmartScreenShotStep() {
  if (rules_.level() < Crates::kLevels) Turn([this](Callback end) { NextLevel(std::move(end)); });
}

// --- what is shown

void CratesBoard::Show(Callback end) {
  Action flights{FlyPlayer()};
  for (size_t box = 0; box < rules_.boxes().size(); ++box) flights.push_back(FlyBox(box));
  ShadeArrows();
  Perform(game_, {Together(std::move(flights))}, std::move(end));
}

void CratesBoard::ShowWin(Callback end) {
  // NextLevel lights the lamps of the earlier boards; the last board never passes through it.
  game_.anim->Light(Lamp(Crates::kLevels), true);
  SlideDown(Crates::kLevels, std::move(end));
}

Act CratesBoard::FlyPlayer() {
  return Until([this](Callback done) {
    const Point to = PointOf(rules_.player());
    game_.sounds->SoundSfxGame("aud_movement_figure_mg_cache", 0.04, std::pair{1, 3});
    game_.anim->Fly(Piece("player", 0), {.x = to.x, .y = to.y, .ease = 3, .end = std::move(done)});
  });
}

Act CratesBoard::FlyBox(size_t box) {
  return Until([=, this](Callback done) {
    // The cell is read when the step runs, so it is the one after the move. The glow follows it:
    // on when the box reaches a target, off when it leaves one.
    const Crates::Cell cell = rules_.boxes()[box];
    const Point to = PointOf(cell);
    game_.sounds->SoundSfxGame("aud_movement_cube_mg_cache", 0.04, std::pair{1, 4});
    game_.anim->Light(Piece("box", box) + "_wright", rules_.IsTarget(cell));
    game_.anim->Fly(Piece("box", box),
                    {.x = to.x, .y = to.y, .pause = 0.05, .end = std::move(done)});
  });
}

void CratesBoard::ShadeArrows() {
  for (const Crates::Way way : kWays) game_.anim->Color(Arrow(way), rules_.CanMove(way));
}

void CratesBoard::SlideDown(int level, Callback end) {
  game_.sounds->SoundSfxGame("aud_next_level_mg_cache");
  ShadeArrows();
  // The pieces are deleted after the slide, so they go down with their board, and end follows once
  // they are gone.
  const Callback down = [=, this] {
    for (Object* piece : game_.scene[FieldOf(level)].Children()) piece->Delete();  // out of sight
    end();
  };
  game_.anim->Fly(Root(level), {.y = Lowered(level), .speed = 1000, .pause = 0.3, .end = down});
}

}  // namespace game::cache
