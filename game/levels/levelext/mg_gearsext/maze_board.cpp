#include "game/levels/levelext/mg_gearsext/maze_board.h"

#include <map>
#include <numbers>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::gearsext {
namespace {

using std::numbers::pi;

constexpr std::array kWays{Maze::kUp, Maze::kRight, Maze::kDown, Maze::kLeft};
constexpr const char* kKey = "spr_gearsext_key";
constexpr double kStep = 0.4, kQuick = 0.2;

Point PointOf(Maze::Cell crossing) {
  static const std::map<Maze::Cell, Point> kCrossings{
      {{1, 1}, {86, 100}},   {{1, 3}, {164, 100}},  {{1, 5}, {245, 100}},  {{1, 7}, {367, 100}},
      {{1, 13}, {656, 100}}, {{1, 15}, {738, 100}}, {{1, 19}, {925, 100}}, {{3, 3}, {164, 228}},
      {{3, 17}, {842, 186}}, {{5, 3}, {164, 341}},  {{5, 5}, {245, 341}},  {{5, 7}, {367, 341}},
      {{5, 11}, {535, 341}}, {{5, 13}, {656, 341}}, {{5, 15}, {738, 341}}, {{5, 17}, {842, 341}},
      {{7, 7}, {367, 487}},  {{7, 11}, {535, 487}}, {{7, 13}, {656, 457}}, {{7, 17}, {808, 457}},
      {{9, 13}, {656, 513}}, {{9, 17}, {808, 513}}, {{11, 1}, {86, 596}},  {{11, 3}, {164, 596}},
      {{11, 5}, {245, 596}}, {{11, 19}, {925, 596}}};
  return kCrossings.at(crossing);
}

}  // namespace

std::string GearName(int gear) { return "spr_gearsext_gear_" + std::to_string(gear); }

void MazeBoard::LayOut() {
  for (const Maze::Way way : kWays) {
    Object& glow = Glow(way);
    glow.on_enter = [=, this](const engine::Pointer&) { Enter(way); };
    glow.on_leave = [=, this](const engine::Pointer&) { Leave(way); };
    glow.on_press = [=, this](const engine::Pointer&) { Push(way); };
  }
  Object& key = game_.scene[kKey];
  key.pos_x = PointOf(rules_.key()).x;
  key.pos_y = PointOf(rules_.key()).y;
  for (int i = 0; i < Maze::kGears; ++i) game_.scene[GearName(i + 1)].ang = rules_.angles[i];
  if (CanBePlayed()) FlashArrows();
}

// --- turns

void MazeBoard::Push(Maze::Way way) {
  Turn([=, this](Callback end) {
    const Maze::Walk walk = rules_.Move(way);
    if (walk.turned) ShowTurn(*walk.turned);
    if (!walk.arrived) {
      game_.locks->Lock(false);  // nothing is saved
      return;
    }
    game_.sounds->SoundSfxGame("aud_move_mg_gearsext");
    FlyKey(kStep, std::move(end));
  });
}

void MazeBoard::ShowTurn(const Maze::Eighths& turned) {
  game_.sounds->SoundSfxGame("aud_turn_mg_gearsext");
  for (int i = 0; i < Maze::kGears; ++i) {
    // From where the last turn ends, or a hasty press would leave the grooves askew for good.
    rules_.angles[i] -= turned[i] * pi / 4;
    Object& gear = game_.scene[GearName(i + 1)];
    gear.Animate("ang", {{0, 3, gear.ang}, {kStep, 3, rules_.angles[i]}});
  }
}

void MazeBoard::FlyKey(double seconds, Callback end) {
  const Point to = PointOf(rules_.key());
  game_.anim->Fly(kKey, {.x = to.x, .y = to.y, .t = seconds, .ease = 3, .end = std::move(end)});
}

void MazeBoard::Show(Callback end) {
  for (int i = 1; i <= Maze::kGears; ++i) {
    Object& gear = game_.scene[GearName(i)];
    gear.Animate("ang", {{0, 3, gear.ang}, {kQuick, 3, gear.ang == 0 ? 2 * pi : 0}},
                 [&gear] { gear.ang = 0; });
  }
  FlyKey(kQuick, std::move(end));
}

void MazeBoard::ShowWin(Callback end) {
  DarkenArrows();
  Perform(game_, {Input(kArrows, false), Play(kCache, "open_cache", "aud_win_mg_gearsext")},
          std::move(end));
}

// --- the arrows' light

Object& MazeBoard::Glow(Maze::Way way) const {
  constexpr std::array kNames{"up", "right", "down", "left"};
  return game_.scene[std::string("spr_gearsext_arrow_add_") + kNames.at(way)];
}

void MazeBoard::Enter(Maze::Way way) {
  game_.library->ShCur(CURSOR_HAND);
  over_arrow_ = true;
  DarkenArrows();
  Glow(way).Animate("alp", {{0, 0, 0}, {kQuick, 0, 1}});
}

void MazeBoard::Leave(Maze::Way way) {
  game_.library->ShCur(CURSOR_DEFAULT);
  over_arrow_ = false;
  Glow(way).Animate("alp", {{0, 3, Glow(way).alp}, {kQuick, 3, 0}});
  Perform(game_, {Wait(3)}, [this] {
    if (!over_arrow_ && !rules_.IsWon()) FlashArrows();
  });
}

/// After a rest, once round and back to the top.
void MazeBoard::FlashArrows() {
  for (const Maze::Way way : kWays) {
    const double start = 5 + static_cast<int>(way) * kQuick;
    std::vector<engine::Key> keys{
        {0, 3, 0}, {start, 3, 0}, {start + kQuick, 3, 1}, {start + 2 * kQuick, 3, 0}};
    if (way == Maze::kUp) keys.insert(keys.end(), {{5.8, 3, 0}, {6, 3, 1}});
    keys.push_back({6.2, 3, 0});
    Glow(way).Animate("alp", std::move(keys), {}, true);
  }
}

void MazeBoard::DarkenArrows() {
  for (const Maze::Way way : kWays) {
    Glow(way).StopAnimation("alp");
    Glow(way).alp = 0;
  }
}

}  // namespace game::gearsext
