/*
 * Draws the ring of skulls and turns presses into moves on the rules. Each move runs inside
 * Turn(), which supplies a callback for its end: the rules change at once, fades show the change,
 * and ShowAfter() then sets the pictures and their input from the rules. LayOut() has to run
 * first, since it hooks up the presses, aims the lights and creates the eyes that ShowWin()
 * flashes. Lights are named after the skull they point at, not the one they start from.
 */
#include "game/levels/level/rm_dungeon/skulls_board.h"

#include <cmath>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::dungeon {
namespace {

// Fades, the shake and the wait after a move share this length, so Show() comes when the fades
// have finished.
constexpr double kStep = 0.5;
constexpr double kQuick = 0.2, kApart = 0.1;  // of skulls that follow each other
constexpr const char* kRattle = "aud_wrong skull";

std::string Skull(int skull) { return "spr_dungeondoor_mmg_part_" + std::to_string(skull); }
std::string Light(int skull) { return Skull(skull) + "_light"; }
std::string Ray(int skull) { return Skull(skull) + "_ray"; }
std::string Eyes(int skull) { return Skull(skull) + "_eyes"; }

/// As one of a row of fades, with so many before it.
void FadeInTurn(Object& object, int before, double from, double to) {
  // The starting value is repeated at the start time, so the object holds it until its turn. With
  // three before it, it waits until 0.3 seconds and is done at 0.5.
  const double start = kApart * before;
  object.Animate("alp",
                 {{.a = from}, {.time = start, .a = from}, {.time = start + kQuick, .a = to}});
}

}  // namespace

void SkullsBoard::LayOut() {
  for (int position = 1; position <= Skulls::kCount; ++position) {
    const int number = Skulls::At(position);
    Object& skull = game_.scene[Skull(number)];
    skull.SetInputRect({-25, -25, 50, 50});
    // The number is captured by value because the handler outlives this pass of the loop.
    skull.on_press = [this, number](const engine::Pointer&) { Press(number); };
    game_.library->BindCursor(skull, CURSOR_HAND);

    Object& eyes = game_.scene.Create(Eyes(number), engine::Kind::kSprite);
    eyes.res = "assets/levels/level/rm_dungeon/zz_dungeondoor/mmg/light_eyes";
    eyes.pos_x = skull.pos_x;
    eyes.pos_y = skull.pos_y + 29;
    eyes.alp = 0;
    eyes.blendmode = 2;
    // The eyes lie over the skull and must not catch its clicks.
    eyes.input = false;
    eyes.AttachTo("spr_dungeondoor_mmg_back");

    // The first skull has no predecessor, so no light points at it.
    if (position == 1) continue;
    const Object& before = game_.scene[Skull(Skulls::At(position - 1))];
    Object& light = game_.scene[Light(number)];
    light.pos_x = before.pos_x;
    light.pos_y = before.pos_y;
    light.pos_z = 5;
    // The difference in y is taken the other way round than that in x, so a skull at a smaller y
    // gives a positive angle: 100 to the right and 100 less in y gives a quarter of pi.
    light.ang = std::atan2(before.pos_y - skull.pos_y, skull.pos_x - before.pos_x);
    // From the arrow to the rim of its skull, for a shorter one would end beside another.
    constexpr double kArrow = 48, kRim = 32;
    Object& ray = game_.scene[Ray(number)];
    // For skulls 200 apart the ray is 200 - 48 - 32 = 120 long. Its middle lies at 48 + 60 = 108,
    // so it runs from 48 to 168 and stops 32 short of the skull's centre.
    ray.width = std::hypot(skull.pos_x - before.pos_x, skull.pos_y - before.pos_y) - kArrow - kRim;
    ray.pos_x = kArrow + ray.width / 2;
  }
  Show([] {});
}

void SkullsBoard::Show(Callback end) {
  for (int position = 1; position <= Skulls::kCount; ++position) {
    Object& skull = game_.scene[Skull(Skulls::At(position))];
    // One comparison sets both: a skull still in the ring gets alpha 1 and takes input, a taken
    // one gets 0 and doesn't. At the start just position 1 is hidden; after a win all are.
    skull.alp = skull.input = position > rules_.taken();
  }
  end();
}

void SkullsBoard::ShowAfter(double seconds, Callback end) {
  // The callback is moved into the timer's closure and passed on from there as a copy, for a
  // lambda that isn't mutable holds it as const.
  game_.timers->StartTimer(seconds, [this, end = std::move(end)] { Show(end); });
}

void SkullsBoard::LightNext() {
  game_.sounds->SoundSfxGame("aud_correct_skull");
  // Call it after the rules have changed, as it lights whatever is next by then. After the last
  // skull Next() is 0, which has no light, so just the sound is played.
  if (!rules_.IsWon()) FadeTo(game_.scene[Light(rules_.Next())], 1, kStep);
}

void SkullsBoard::Shown() {
  Turn([this](Callback end) {
    LightNext();
    ShowAfter(kStep, std::move(end));
  });
}

void SkullsBoard::Press(int skull) {
  Turn([this, skull](Callback end) {
    // A skull out of turn is shaken and the rules stay as they were. From the start, pressing
    // skull 10 fades it out with the light that pointed at it, and the light of skull 1 comes up.
    if (!rules_.Take(skull)) return Shake(skull, std::move(end));
    FadeTo(game_.scene[Skull(skull)], 0, kStep);
    FadeTo(game_.scene[Light(skull)], 0, kStep);
    LightNext();
    ShowAfter(kStep, std::move(end));
  });
}

void SkullsBoard::Shake(int skull, Callback end) {
  game_.sounds->SoundSfxGame(kRattle);
  Object& object = game_.scene[Skull(skull)];
  // The skull must be at rest here: these values are where both animations end. They last equally
  // long, so the callback is given to just one of them.
  const double x = object.pos_x, y = object.pos_y, ang = object.ang;
  object.Animate("pos_xy", {{0, 1, x, y},
                            {0.1, 1, x + 1, y + 1},
                            {0.2, 1, x - 1, y + 1},
                            {0.3, 1, x + 1, y - 1},
                            {0.4, 1, x - 1, y - 1},
                            {kStep, 1, x, y}});
  object.Animate("ang",
                 {{0, 3, ang},
                  {0.1, 1, ang + 0.15},
                  {0.2, 1, ang - 0.15},
                  {0.3, 1, ang + 0.15},
                  {0.4, 1, ang - 0.15},
                  {kStep, 1, ang}},
                 std::move(end));
}

/// The skulls come back, the last one taken first.
void SkullsBoard::Reset() {
  Turn([this](Callback end) {
    // The light is looked up before the rules are reset, since Next() names another skull
    // afterwards.
    FadeTo(game_.scene[Light(rules_.Next())], 0, kQuick);
    int faded = 0;
    // With four taken, positions 4, 3 and 2 return with 0, 1 and 2 before them. The last is back
    // at 0.4 seconds and the wait is 0.2 + 0.3 = 0.5. Position 1 stays out, being gone from the
    // start.
    for (int position = rules_.taken(); position > 1; --position) {
      FadeInTurn(game_.scene[Skull(Skulls::At(position))], faded++, 0, 1);
    }
    rules_.Reset();
    ShowAfter(kQuick + kApart * faded, [this, end = std::move(end)] {
      // The turn is ended first, and then the light for position 2 comes up.
      end();
      LightNext();
    });
  });
}

void SkullsBoard::BeginSkip() {
  Turn([this](Callback end) {
    // Solve() makes Next() 0, so the light to put out has to be found before it.
    FadeTo(game_.scene[Light(rules_.Next())], 0, kQuick);
    int faded = 0;
    for (int position = rules_.taken(); position <= Skulls::kCount; ++position) {
      game_.timers->StartTimer(kApart * faded, [this] { game_.sounds->SoundSfx(kRattle); });
      FadeInTurn(game_.scene[Skull(Skulls::At(position))], faded++, 1, 0);
    }
    rules_.Solve();
    ShowAfter(kQuick + kApart * faded, std::move(end));
  });
}

/// Eyes flash in the empty hollows, once round the ring.
void SkullsBoard::ShowWin(Callback end) {
  game_.scene["anm_dungeondoor_anm"].Show("use_door", 0);  // the door behind has lost them too
  game_.sounds->SoundSfxGame("aud_win_mmg_skulls");
  // Counts by the skulls' own numbers and not through At(), so the flash doesn't follow the order
  // of taking.
  for (int skull = 1; skull <= Skulls::kCount; ++skull) {
    const double start = kApart * (skull - 1);
    game_.scene[Eyes(skull)].Animate("alp", {{.a = 0},
                                             {.time = start, .a = 0},
                                             {.time = start + 0.2, .a = 1},
                                             {.time = start + 0.3, .a = 1},
                                             {.time = start + 0.4, .a = 0}});
  }
  // The eyes of skull 14 start at 1.3 seconds and are dark again at 1.7; the callback comes at
  // 1.8.
  game_.timers->StartTimer(0.4 + kApart * Skulls::kCount, std::move(end));
}

}  // namespace game::dungeon
