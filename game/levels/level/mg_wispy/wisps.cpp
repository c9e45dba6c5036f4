/*
 * Runs a swarm of coloured lights drawn from one object pool: dim ones that drift at the left of
 * the screen, and bright ones that fly. Gather creates the pool and must come before Fly, since
 * Call takes its objects from there. Fly sends one light along each route, and when the last has
 * arrived, Shoot hurls them all at a target and reports back after the last hit.
 */
#include "game/levels/level/mg_wispy/wisps.h"

#include <algorithm>
#include <array>

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/pools.h"
#include "game/levels/common/timers.h"

namespace game::wispy {
namespace {

constexpr int kResting = 90;
constexpr double kSway = 48;  // room for one to float in, wholly in view
constexpr std::array<std::array<double, 3>, 6> kColours{
    {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {1, 1, 0}, {1, 0, 1}, {0, 1, 1}}};

}  // namespace

void Wisps::Gather() {
  pool_ = game_.pools->New("mg_wispy");
  pool_->obj_new("wisp", {.type = "fx",
                          .owner = "mg_wispy",
                          .set = {{"res", "assets/levels/common/fx/fx_fly"},
                                  {"pos_z", 10},
                                  {"blendmode", 2},
                                  {"input", false}}});
  for (int i = 0; i < kResting; ++i) Call(true);
}

void Wisps::Dismiss() {
  // The pointer is cleared as it is tested, so a second dismissal, or one before Gather, does
  // nothing.
  if (std::exchange(pool_, nullptr)) game_.pools->Destroy("mg_wispy");
}

/// Of what the screen shows; a narrow one ends beside the lanterns.
double Wisps::LeftEdge() const { return (1024 - game_.scene.width()) / 2; }

double Wisps::Chance(double most) const { return game_.engine.random.Unit() * most; }

std::string Wisps::Call(bool resting) {
  const std::string name = pool_->obj_get("wisp");
  game_.anim->ObjLevitationStop(name);
  const auto& colour = kColours.at(static_cast<size_t>(game_.engine.random.Whole(0, 5)));
  const double strength = resting ? 0.25 : 1;
  Object& wisp = game_.scene[name];
  wisp.color_r = colour[0] * strength;
  wisp.color_g = colour[1] * strength;
  wisp.color_b = colour[2] * strength;
  wisp.alp = 0.75 * strength;
  // On a scene 1024 wide the edge is 0 and x falls between 48 and 98. On one 1366 wide the sum
  // would be -123, so -66 takes over as the least value.
  wisp.pos_x = std::max(-66.0, LeftEdge() + kSway) + Chance(50);
  wisp.pos_y = 150 + Chance(500);
  wisp.RestartEmitter();

  constexpr Swing kShimmer{4.5, 6.5, 0, 0.25};
  Swings swings{{"color_r", kShimmer},
                {"color_g", kShimmer},
                {"color_b", kShimmer},
                {"alp", {4.5, 6.5, 0, 0.125}}};
  // Only resting lights sway in place; the position of a flying one belongs to its path.
  if (resting) swings.insert({{"pos_x", {3.5, 5.5, 15, 40}}, {"pos_y", {3.5, 6.5, 25, 100}}});
  game_.anim->ObjLevitationStart(name, swings);
  return name;
}

void Wisps::Fly(std::vector<std::vector<Point>> routes, int level, Callback end) {
  // The longest routes come first and so leave first, as the delay below grows with the index: 0,
  // 0.08, 0.16 seconds and so on.
  std::ranges::stable_sort(routes, std::greater(), &std::vector<Point>::size);
  std::vector<std::string> wisps;
  while (wisps.size() < routes.size()) wisps.push_back(Call(false));
  const Callback arrived = AfterAll(wisps.size(), [=, this] { Shoot(wisps, level, end); });

  for (size_t k = 0; k < wisps.size(); ++k) {
    Object& wisp = game_.scene[wisps[k]];
    wisp.StopEmitter(true);
    std::vector<Point>& route = routes[k];
    // Each route needs at least two points, as the first two are shifted here. The light's own
    // position then goes in front, so that the flight starts where it was called up.
    route[0] = {route[0].x - 100, route[0].y - 10};
    route[1].y -= 10;
    route.insert(route.begin(), {wisp.pos_x, wisp.pos_y});
    game_.timers->StartTimer(0.08 * static_cast<double>(k), [=, this, name = wisps[k]] {
      game_.scene[name].StartEmitter();
      game_.anim->ObjPath(name, route, {.speed = 500, .end = arrived});
    });
  }
}

void Wisps::Shoot(const std::vector<std::string>& wisps, int level, Callback end) {
  const Callback hit = AfterAll(wisps.size(), std::move(end));
  for (const std::string& wisp : wisps) {
    game_.anim->Fly(
        wisp, {.x = 925 + Chance(50), .y = 175 + 150 * (level - 1) + Chance(50), .end = [=, this] {
                 game_.scene[wisp].StopEmitter();
                 pool_->obj_put(wisp, 2);
                 hit();
               }});
  }
}

}  // namespace game::wispy
