/*
 * Draws a StarTilt grid as sprites and turns presses on the arrows into moves. The grid in rules_
 * is the single source of positions: LayOut places walls and stars from it, Press replaces it with
 * a tilted copy, and Show slides the stars to wherever it now says. Rules are updated before the
 * animation starts.
 */
#include "game/levels/levelext/rm_hallext/star_board.h"

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::hallext {
namespace {

constexpr int kArrows = 4, kArrowParts = 6, kSoftly = 3;
constexpr double kMoveTime = 0.5, kPitch = 85;

std::string Star(int number) { return "spr_classdoorext_star_" + std::to_string(number); }
std::string Shine(int arrow) { return "spr_classdoor_but_" + std::to_string(arrow) + "_shine"; }

// Column gives x and row gives y. Cell {2, 2} lies at -228 + 170 = -58 and -169 + 170 = 1.
Point CentreOf(StarTilt::Cell cell) {
  return {-228 + kPitch * cell.column, -169 + kPitch * cell.row};
}

}  // namespace

void StarBoard::LayOut() {
  for (int arrow = 1; arrow <= kArrows; ++arrow) {
    for (int part = 1; part <= kArrowParts; ++part) {
      Object& button =
          game_.scene["obj_classdoor_but_" + std::to_string(arrow) + "_" + std::to_string(part)];
      game_.library->BindCursor(button, CURSOR_HAND);
      button.on_press = [=, this](const engine::Pointer&) { Press(arrow); };
    }
  }

  const auto put = [this](const std::string& name, StarTilt::Cell cell) {
    game_.scene[name].pos_x = CentreOf(cell).x;
    game_.scene[name].pos_y = CentreOf(cell).y;
  };
  int wall = 0;
  for (const StarTilt::Cell cell : rules_.Find(StarTilt::kWall)) {
    put("spr_classdoorext_blocks_" + std::to_string(++wall), cell);
  }
  for (int star = 1; star <= StarTilt::kStars; ++star) put(Star(star), rules_.Find(star).front());
}

// The arrow flashes even if nothing can move, but a turn is spent just when the copy has changed.
// Arrow numbers must match StarTilt::Way, so 3 is left. The lambda borrows tilted, so Turn has to
// run it before Press returns.
void StarBoard::Press(int arrow) {
  if (!CanBePlayed()) return;
  Flash(arrow, 0, kMoveTime / 2, kMoveTime);
  StarTilt tilted = rules_;
  if (!tilted.Tilt(StarTilt::Way{arrow})) return;
  Turn([&](Callback end) {
    rules_ = tilted;
    game_.sounds->SoundSfxGame("aud_clk_arrow_classdoor");
    game_.sounds->SoundSfxGame("aud_move_objects_classdoor");
    Show(std::move(end));
  });
}

void StarBoard::Show(Callback end) {
  // Counts one arrival per star, so stars that stay put must be animated too; otherwise end would
  // not be called.
  const Callback arrived = AfterAll(StarTilt::kStars, std::move(end));
  for (int number = 1; number <= StarTilt::kStars; ++number) {
    Object& star = game_.scene[Star(number)];
    const Point to = CentreOf(rules_.Find(number).front());
    star.Animate("pos_xy",
                 {{.a = star.pos_x, .b = star.pos_y},
                  {.time = kMoveTime, .ease = kSoftly, .a = to.x, .b = to.y}},
                 arrived);
  }
}

void StarBoard::ShowReset(Callback end) {
  Keep();
  Flash(1, 0, 0.15, 0.3);
  Flash(2, 0.1, 0.25, 0.4);
  Flash(3, 0.2, 0.35, 0.5);
  Flash(4, 0.3, 0.4, 0.5);
  Show(std::move(end));
}

void StarBoard::ShowWin(Callback end) {
  game_.anim->AnimPlay("anm_classdoorext_anm_open", "open", std::move(end), "aud_win_clasdoor");
}

// Starts from the present alpha, so a repeated press does not make the glow jump.
void StarBoard::Flash(int arrow, double from, double peak, double to) {
  Object& shine = game_.scene[Shine(arrow)];
  shine.Animate("alp", {{.time = from, .a = shine.alp},
                        {.time = peak, .ease = kSoftly, .a = 1},
                        {.time = to, .ease = kSoftly, .a = 0}});
}

}  // namespace game::hallext
