/*
 * Draws the lattice and turns clicks on its places into moves. LayOut puts the objects straight
 * into the state of rules_, while the animated steps bring them there in time. Press changes
 * rules_ first and animates afterwards, so the steps read the new state when they run and need not
 * be told what has changed. Object names, built from maze, row and column, tie the rules to the
 * scene.
 */
#include "game/levels/level/rm_entrypoint/lattice_board.h"

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::entrypoint {
namespace {

constexpr double kGlowTime = 0.35, kHovered = 1.2, kDim = 0.5;

// Place(2, {8, 2}) is "obj_lattice_mmg_place_2_8_2". LayOut creates the places under these names
// and the later steps find their lights by them.
std::string Place(int maze, Lattice::Cell cell) {
  return "obj_lattice_mmg_place_" + std::to_string(maze) + "_" + std::to_string(cell.row) + "_" +
         std::to_string(cell.column);
}
std::string LightOf(int maze, Lattice::Cell cell) { return Place(maze, cell) + "_menter"; }

std::string Emblem(int maze) { return "obj_stairs_mmg_schoolemblem_" + std::to_string(maze); }
std::string Picture(int maze) { return "spr_stairs_mmg_schoolemblem_" + std::to_string(maze); }
std::string Halo(int maze) { return Picture(maze) + "_light"; }

/// In the overlay, where the second maze is the left one.
Point PointOf(int maze, Lattice::Cell cell) {
  // Home {2, 6} lies at (151.5, -98) in maze 1 and at (-62.5, -98) in maze 2. Neighbouring nodes
  // are two cells apart, 61 across or 66 down, so their input squares of 50 don't overlap.
  return {(maze == 1 ? -1 : -215) + 30.5 * (cell.column - 1), -131.0 + 33 * (cell.row - 1)};
}

}  // namespace

void LatticeBoard::LayOut() {
  for (const int maze : {1, 2}) {
    for (const Cell& cell : Lattice::Nodes(maze)) {
      Object& place = game_.scene.Create(Place(maze, cell), engine::Kind::kGroup);
      place.pos_x = PointOf(maze, cell).x;
      place.pos_y = PointOf(maze, cell).y;
      place.SetInputRect({-25, -25, 50, 50});
      // Maze and cell are captured by value, because the handler outlives the loop.
      place.on_press = [=, this](const engine::Pointer&) { Press(maze, cell); };
      place.on_enter = [=, this](const engine::Pointer&) { Enter(maze, cell); };
      place.on_leave = [=, this](const engine::Pointer&) { Leave(maze, cell); };
      place.AttachTo("obj_stairs_win_lattice_zoom");

      Object& glow = game_.scene.Create(LightOf(maze, cell), engine::Kind::kSprite);
      glow.res = "assets/levels/level/rm_entrypoint/zz_stairs/mmg/light";
      glow.blendmode = 2;
      glow.input = false;
      // Glows is a bool used as a number: 1 for full size and opaque, 0 for gone.
      glow.alp = glow.scale_x = glow.scale_y = Glows(maze, cell);
      glow.AttachTo(place);
    }
    Object& emblem = game_.scene[Emblem(maze)];
    emblem.pos_x = PointOf(maze, rules_.emblem(maze)).x;
    emblem.pos_y = PointOf(maze, rules_.emblem(maze)).y;
    Object& picture = game_.scene[Picture(maze)];
    picture.color_r = picture.color_g = picture.color_b = IsBright(maze) ? 1 : kDim;
    Object& halo = game_.scene[Halo(maze)];
    halo.alp = IsBright(maze);
    // Green is left alone. At home red and blue drop to 0 and the halo turns green; elsewhere they
    // are 1 and it keeps its own colour.
    halo.color_r = halo.color_b = !rules_.IsHome(maze);
  }
}

void LatticeBoard::Show(Callback end) {
  Perform(game_, {Together({LightPlaces(1), LightPlaces(2), Fly(1), Fly(2)})}, std::move(end));
}

/// A wave of light runs down both mazes and goes out again.
void LatticeBoard::ShowWin(Callback end) {
  std::vector<std::string> glows;
  for (const int maze : {1, 2}) {
    // Once the lock is won Glows is false for each place, so the lights are dark before the wave
    // starts.
    for (const Cell& cell : Lattice::Nodes(maze)) glows.push_back(LightOf(maze, cell));
  }
  game_.sounds->SoundSfxGame("aud_schoolemblem_finish");
  game_.anim->AnimPlay("anm_stairs_mmg_anm", "win");
  const Point top{700, 100};
  game_.anim->ScaleWave(glows, 1, {.from = top}, {.t = 0.3, .ease = 2});
  game_.anim->ObjsLightWave(glows, true, {.from = top});
  // The names and the callback are copied into the timer, which fires after this method has
  // returned. Only the last wave carries end.
  game_.timers->StartTimer(0.5, [=, this] {
    game_.anim->ScaleWave(glows, 0, {.from = top}, {.t = 0.3, .ease = 1});
    game_.anim->ObjsLightWave(glows, false, {.from = top, .end = end});
  });
}

// --- the player's hand

void LatticeBoard::Press(int maze, Cell place) {
  // Places take clicks even when dark, so this check is what keeps out a wrong turn, a place out
  // of reach and a lock already won.
  if (!Glows(maze, place)) return;
  Turn([=, this](Callback end) {
    rules_.Move(maze, place);
    // Move has passed the turn on, so this is the emblem that follows.
    const int other = rules_.turn();
    // Started loose, with an empty end: nothing waits for these steps.
    const auto start = [this](const Act& act) { Perform(game_, {act}, [] {}); };
    start(LightPlaces(maze));
    start(Fly(other));
    // The next places light up only when the moved emblem has landed. The follower flies even if
    // it was blocked; its target is then where it stands, but it still gets its new shade.
    Perform(game_, {Fly(maze), Then([=, this] { start(LightPlaces(other)); }), Shine(maze)},
            std::move(end));
  });
}

void LatticeBoard::Enter(int maze, Cell place) {
  if (!Glows(maze, place)) return;
  game_.library->ShCur(CURSOR_HAND);
  game_.anim->Scale(LightOf(maze, place), kHovered);
}

void LatticeBoard::Leave(int maze, Cell place) {
  game_.library->ShCur(CURSOR_DEFAULT);
  // Back to the size the rules give now. A place that was pressed while hovered shrinks to 0 here,
  // not to 1.
  game_.anim->Scale(LightOf(maze, place), Glows(maze, place));
}

// --- what is shown

Act LatticeBoard::LightPlaces(int maze) {
  Action glows;
  for (const Cell& cell : Lattice::Nodes(maze)) {
    glows.push_back(Until([=, this](Callback done) {
      // Asked when the step runs, not when it is built, so a list made earlier still shows the
      // latest move.
      const bool on = Glows(maze, cell);
      game_.anim->Scale(LightOf(maze, cell), on, {.t = kGlowTime});
      game_.anim->Light(LightOf(maze, cell), on, {.end = std::move(done)});
    }));
  }
  return Together(std::move(glows));
}

Act LatticeBoard::Fly(int maze) {
  return Until([=, this](Callback done) {
    const Point to = PointOf(maze, rules_.emblem(maze));
    game_.sounds->SoundSfxGame("aud_schoolemblem_movement", 0.04, std::pair{1, 4});
    // Given a speed and not a time, so both emblems move at the same pace whatever the distance.
    // The shading below runs beside the flight and doesn't hold up done.
    game_.anim->Fly(Emblem(maze), {.x = to.x, .y = to.y, .speed = 1250, .end = std::move(done)});
    Perform(game_, {Shine(maze)}, [] {});
  });
}

Act LatticeBoard::Shine(int maze) {
  return Until([=, this](Callback done) {
    const double shade = IsBright(maze) ? 1 : kDim, not_green = !rules_.IsHome(maze);
    game_.anim->ColorRGB(Picture(maze), {.r = shade, .g = shade, .b = shade});
    game_.anim->ColorRGB(Halo(maze), {.r = not_green, .b = not_green});
    game_.anim->Light(Halo(maze), IsBright(maze), {.end = std::move(done)});
  });
}

}  // namespace game::entrypoint
