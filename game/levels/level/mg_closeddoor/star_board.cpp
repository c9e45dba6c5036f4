#include "game/levels/level/mg_closeddoor/star_board.h"

#include <numbers>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::closeddoor {
namespace {

constexpr double kStep = 0.3, kQuick = kStep / 2;

struct Home {
  const char* name;  // row and place
  Point at;
};
constexpr std::array<Home, Star::kCircles> kHomes{{{"1_1", {518, 137}},
                                                   {"2_1", {329, 244}},
                                                   {"2_2", {455, 244}},
                                                   {"2_3", {581, 244}},
                                                   {"2_4", {707, 244}},
                                                   {"3_1", {392, 351}},
                                                   {"3_2", {518, 351}},
                                                   {"3_3", {644, 351}},
                                                   {"4_1", {329, 458}},
                                                   {"4_2", {455, 458}},
                                                   {"4_3", {581, 458}},
                                                   {"4_4", {707, 458}},
                                                   {"5_1", {518, 565}}}};
constexpr std::array<const char*, Star::kTriangles> kTriangleNames{
    "1_1", "2_1", "2_2", "2_3", "2_4", "2_5", "3_1", "3_2", "3_3", "3_4", "3_5", "4_1"};

std::string Circle(size_t i) {
  return std::string("obj_closeddoor_symbol_circle_") + kHomes[i].name;
}
std::string Base(size_t i) { return std::string("spr_closeddoor_symbol_circle_") + kHomes[i].name; }
std::string Gem(size_t i) { return Base(i) + "_color"; }
std::string Halo(size_t i) { return Base(i) + "_hover"; }

std::string Arrow(size_t i) { return std::string("obj_closeddoor_arrow_") + kTriangleNames[i]; }
std::string Highlight(size_t i) {
  return std::string("spr_closeddoor_arrow_hv_out_") + kTriangleNames[i];
}
std::array<std::string, 2> Lights(size_t i) {
  return {std::string("spr_closeddoor_arrow_hv_in_") + kTriangleNames[i], Arrow(i) + "_lines"};
}

/// There and back, a step each.
void Pulse(Object& object, double there, double back) {
  object.Animate("alp", {{.a = object.alp},
                         {.time = kStep, .ease = 1, .a = there},
                         {.time = 2 * kStep, .ease = 1, .a = back}});
}

void Shine(Object& light, Star::Colour colour, int ease) {
  const double r = colour == Star::kRed || colour == Star::kYellow,
               g = colour == Star::kGreen || colour == Star::kYellow, b = colour == Star::kBlue;
  FadeTo(light, 1, kStep, ease);
  light.Animate("color_rgb", {{.a = light.color_r, .b = light.color_g, .c = light.color_b},
                              {.time = kStep, .ease = ease, .a = r, .b = g, .c = b}});
}

void PutOut(Object& light) {
  light.StopAnimation("alp");
  light.StopAnimation("color_rgb");
  light.alp = 0;
  light.color_r = light.color_g = light.color_b = 1;
}

}  // namespace

void StarBoard::LayOut() {
  for (size_t triangle = 0; triangle < Star::kTriangles; ++triangle) SetUpTriangle(triangle);
  Dress();
  if (rules_.IsWon()) {
    LightTriangles(0);
  } else if (CanBePlayed()) {
    Shown();
  }
}

/// The star lights up as soon as it is whole.
void StarBoard::Shown() {
  if (std::exchange(lit_, true)) return;
  Show([] {});
  Keep();
}

void StarBoard::SetUpTriangle(size_t triangle) {
  const auto [a, b, c] = Star::Corners(triangle);
  Object& arrow = game_.scene[Arrow(triangle)];
  arrow.pos_x = (kHomes[a].at.x + kHomes[b].at.x + kHomes[c].at.x) / 3;
  arrow.pos_y = (kHomes[a].at.y + kHomes[b].at.y + kHomes[c].at.y) / 3;
  const bool points_down = kHomes[a].at.y == kHomes[b].at.y;
  arrow.ang = points_down ? std::numbers::pi : 0;

  const auto hover = [=, this](bool on) {
    return [=, this](const engine::Pointer&) {
      game_.library->ShCur(on ? CURSOR_HAND : CURSOR_DEFAULT);
      FadeTo(game_.scene[Highlight(triangle)], on, kQuick);
    };
  };
  for (int strip = 1; strip <= 5; ++strip) {
    Object& zone = game_.scene[Arrow(triangle) + "_input_" + std::to_string(strip)];
    zone.on_press = [=, this](const engine::Pointer&) { Press(triangle); };
    zone.on_enter = hover(true);
    zone.on_leave = hover(false);
  }
}

void StarBoard::Dress() {
  const std::string folder = "assets/levels/level/mg_closeddoor/";
  for (size_t i = 0; i < Star::kCircles; ++i) {
    Object& circle = game_.scene[Circle(i)];
    circle.StopAnimation("pos_xy");
    circle.pos_x = kHomes[i].at.x;
    circle.pos_y = kHomes[i].at.y;
    const bool star = rules_.circle(i) == Star::kStar;
    const std::string code = std::to_string(rules_.circle(i));
    game_.scene[Base(i)].res = folder + (star ? "star" : "basis_" + code);
    game_.scene[Gem(i)].res = star ? "" : folder + "element_" + code;
    game_.scene[Gem(i)].visible = !star;
    game_.scene[Base(i) + "_sh"].res = folder + (star ? "star_sh" : "element_sh_2");
  }
}

// --- turns

void StarBoard::Press(size_t triangle) {
  Turn([=, this](const Callback& end) {
    game_.sounds->SoundSfxGame("aud_turn_elements_mgcloseddoor");
    const auto corners = Star::Corners(triangle);
    const Callback arrived = AfterAll(corners.size(), [=, this] {
      rules_.Rotate(triangle);
      Dress();
      Show(end);
    });
    for (size_t i = 0; i < corners.size(); ++i) {
      const Point to = kHomes[corners[(i + 1) % corners.size()]].at;
      game_.anim->Fly(Circle(corners[i]),
                      {.x = to.x, .y = to.y, .t = kStep, .ease = 3, .end = arrived});
    }
  });
}

void StarBoard::Show(Callback end) {
  const Star::Circles matched = rules_.Match();
  for (size_t i = 0; i < Star::kCircles; ++i) {
    if (matched[i]) {
      Shine(game_.scene[Halo(i)], rules_.circle(i), 1);
    } else {
      PutOut(game_.scene[Halo(i)]);
    }
  }
  LightTriangles(0);
  game_.timers->StartTimer(kStep, std::move(end));
}

void StarBoard::LightTriangles(int ease) {
  for (size_t i = 0; i < Star::kTriangles; ++i) {
    if (rules_.triangle(i) == Star::kNone) continue;
    for (const std::string& light : Lights(i)) Shine(game_.scene[light], rules_.triangle(i), ease);
  }
}

/// All goes dark, and the circles change their dress while nobody sees them.
void StarBoard::ShowReset(Callback end) {
  const auto each_circle = [this](void (*change)(engine::Scene&, size_t)) {
    return Then([=, this] {
      for (size_t i = 0; i < Star::kCircles; ++i) change(game_.scene, i);
    });
  };
  const Act dim = each_circle([](engine::Scene& scene, size_t i) {
    FadeTo(scene[Gem(i)], 0, kQuick);
    FadeTo(scene[Halo(i)], 0, kQuick);
  });
  const Act blink =
      each_circle([](engine::Scene& scene, size_t i) { Pulse(scene[Circle(i)], 0, 1); });
  const Act gems =
      each_circle([](engine::Scene& scene, size_t i) { FadeTo(scene[Gem(i)], 1, kQuick, 1); });
  for (size_t i = 0; i < Star::kTriangles; ++i) {
    for (const std::string& light : Lights(i)) FadeTo(game_.scene[light], 0, kStep);
  }
  Perform(game_,
          {dim, Wait(kQuick), blink, Wait(kStep), Then([this] { Dress(); }), Wait(kStep), gems,
           Until([this](Callback done) { Show(std::move(done)); })},
          std::move(end));
}

void StarBoard::ShowSkip(Callback end) {
  for (size_t i = 0; i < Star::kCircles; ++i) {
    if (rules_.circle(i) != Star::kStar) Shine(game_.scene[Halo(i)], Star::kBlue, 1);
  }
  LightTriangles(1);
  game_.timers->StartTimer(kStep, std::move(end));
}

void StarBoard::ShowWin(Callback end) {
  game_.sounds->SoundSfxGame("aud_win_mg_closeddoor");
  for (size_t i = 0; i < Star::kCircles; ++i) {
    if (rules_.circle(i) != Star::kStar) Pulse(game_.scene[Halo(i)], 1, 0);
  }
  Perform(game_, {Wait(2 * kStep), Play("anm_closeddoor_anm_open", "open")}, std::move(end));
}

}  // namespace game::closeddoor
