/*
 * Moves scene objects by building lists of keys and handing them to the objects' animations.
 * Longer motions chain themselves: the end of one animation starts the flight back, the next
 * stretch of a walk or the next swing, and each link looks the object up by name again. Spiral and
 * Liquid start nothing and only return keys. Groups of falling objects go through DropAll, which
 * gives each its own pause and runs one common end. The callbacks hold this, so the Anim has to
 * outlive the motions it starts.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/maths.h"
#include "game/levels/common/timers.h"

namespace game {

using engine::Key;

// --- along a way

double Anim::Fly(const std::string& object, Flight flight) {
  Object& o = game_.scene[object];
  Point to{flight.x.value_or(o.pos_x), flight.y.value_or(o.pos_y)};
  // The object first flies past its target and then a second flight brings it back. From x = 0 to
  // 100 with overfly 0.1 it goes to 110, then to 100. The second flight has overfly 0, so it does
  // not repeat, and it carries the caller's end, which therefore runs only after the return.
  if (flight.overfly > 0) {
    Flight back = flight;
    back.overfly = 0;
    back.ease = flight.overfly_ease;
    // By default the return is slower in proportion: at speed 500 and overfly 0.1 it has speed 50,
    // so with speed_pow 1 the 10 pixels back take 0.2 seconds.
    back.speed = flight.overfly_speed.value_or(flight.speed * flight.overfly);
    to = {to.x + (to.x - o.pos_x) * flight.overfly, to.y + (to.y - o.pos_y) * flight.overfly};
    flight.end = [this, object, back = std::move(back)] {
      if (back.overfly_func) back.overfly_func();
      Fly(object, back);
    };
  }
  const double way = Len({o.pos_x, o.pos_y}, to);
  // The power bends the time for long ways: 400 pixels at speed 100 take 4 seconds with power 1,
  // but 2 with power 0.5.
  const double t = flight.t.value_or(std::pow(way / flight.speed, flight.speed_pow));
  o.Animate("pos_xy",
            {{.a = o.pos_x, .b = o.pos_y},
             {.time = flight.pause, .a = o.pos_x, .b = o.pos_y},
             {.time = flight.pause + t, .ease = flight.ease, .a = to.x, .b = to.y}},
            std::move(flight.end));
  // Neither the pause nor a flight back is counted in this time.
  return t;
}

void Anim::ObjPath(const std::string& object, const std::vector<Point>& path, const Walk& walk) {
  // A path without a stretch has nothing to animate, but its end still has to run.
  if (path.size() < 2) return game_.engine.timeline.Soon(walk.end);
  WalkOn(object, path, walk, 1);
}

void Anim::WalkOn(const std::string& object, const std::vector<Point>& path, const Walk& walk,
                  size_t stretch) {
  // The stretch is the index of the point it leads to, so it starts at 1 and must stay below
  // path.size().
  const Point from = path[stretch - 1], to = path[stretch];
  const auto [direction, length] = AngGip(from, to);
  const double t = length / walk.speed;
  // The turn may not outlast its stretch: one of 0.5 seconds on a stretch of 0.2 takes 0.2.
  if (walk.turn) AngNorm(object, direction, {}, {.t = std::min(*walk.turn, t)});
  if (walk.step) walk.step(static_cast<int>(stretch));
  // Path and walk are captured by copy, since the caller's own may be gone when the stretch ends.
  const Callback next = [=, this] { WalkOn(object, path, walk, stretch + 1); };
  game_.scene[object].Animate("pos_xy",
                              {{.a = from.x, .b = from.y}, {.time = t, .a = to.x, .b = to.y}},
                              stretch + 1 < path.size() ? next : walk.end);
}

// --- keys for the caller to start

std::vector<Key> Anim::Spiral(Point from, Point to, double turns, double seconds, int steps) {
  const auto [direction, distance] = AngGip(from, to);
  std::vector<Key> keys;
  // Both ends are included, so there are steps + 1 keys, and steps has to be at least 1. The first
  // key lies at from, where the radius is the whole distance; the last lies at to, where it is 0.
  for (int n = 0; n <= steps; ++n) {
    const double share = double(n) / steps, radius = distance * (1 - share);
    const double ang = direction + 2 * std::numbers::pi * turns * share;
    keys.push_back({.time = share * seconds,
                    .a = to.x - radius * std::cos(ang),
                    .b = to.y + radius * std::sin(ang)});
  }
  return keys;
}

std::vector<std::vector<Key>> Anim::Liquid(double seconds, int count, double min, double max,
                                           double overlay, bool one_way) const {
  if (overlay < 0 || overlay > 1) {
    game_.LogTrace({"Warning: ld.Anim.Liquid percentOverlay wrong value parameter"});
  }
  // Chosen so that the last pulse ends exactly at seconds. With 4 seconds, 3 pulses and overlay
  // 0.5 the length is 4 / 2 = 2; the pulses start at 0, 1 and 2, and the last is over at 4.
  const double length = seconds / (count * (1 - overlay) + overlay);
  std::vector<std::vector<Key>> pulses;
  for (int i = 0; i < count; ++i) {
    const double start = i * length * (1 - overlay);
    // The second key holds min until the pulse's turn comes. The added hundredth keeps it apart
    // from the first key when start is 0.
    std::vector<Key> keys{{.ease = 3, .a = min}, {.time = start + 0.01, .ease = 3, .a = min}};
    if (!one_way) keys.push_back({.time = start + length / 2, .ease = 3, .a = max});
    keys.push_back({.time = start + length, .ease = 3, .a = one_way ? max : min});
    pulses.push_back(std::move(keys));
  }
  return pulses;
}

// --- what floats

const Swings Anim::kFloating{
    {"pos_x", {3.5, 5.5, 2, 4}}, {"pos_y", {4, 6, 2, 4}}, {"ang", {4.5, 6.5, 0.02, 0.04}}};

void Anim::ObjLevitationStart(const std::string& object, const Swings& swings, bool random_step) {
  // ObjLevitationStop reads the properties to stop from here.
  levitation_[object] = swings;
  for (const auto& [property, swing] : swings) Levitate(object, property, swing, random_step);
}

/// One swing up and down around the present value; the next one has another length and width.
void Anim::Levitate(const std::string& object, const std::string& property, const Swing& swing,
                    bool random_step) {
  Object& o = game_.scene[object];
  // With the object gone the chain of swings ends here.
  if (!o) return;
  engine::Random& random = game_.engine.random;
  const auto between = [&random](double min, double max) {
    return min + random.Unit() * (max - min);
  };
  const double quarter = between(swing.t_min, swing.t_max) / 4;
  const double delta = between(swing.delta_min, swing.delta_max);
  // Each swing ends at its centre, so the next one reads the same value again and the object does
  // not drift.
  const double centre = engine::AsNumber(o.Get(property)).value_or(0);
  std::vector<Key> keys{{.ease = 0, .a = centre},
                        {.ease = 2, .a = centre + delta},
                        {.ease = 1, .a = centre},
                        {.ease = 2, .a = centre - delta},
                        {.ease = 1, .a = centre}};
  // Drops up to three keys, so that objects started together are out of step. At least two keys
  // remain, and the last is still the centre.
  if (random_step) keys.erase(keys.begin(), keys.begin() + random.Whole(0, 3));
  for (size_t i = 0; i < keys.size(); ++i) keys[i].time = double(i) * quarter;
  // A shortened swing may begin away from the centre, so the object is put there first.
  o.Set(property, keys.front().a);
  // Only the first swing may start midway; a later one would make the object jump.
  o.Animate(property, std::move(keys),
            [this, object, property, swing] { Levitate(object, property, swing, false); });
}

bool Anim::ObjLevitationStop(const std::string& object) {
  const auto found = levitation_.find(object);
  if (found == levitation_.end()) return false;
  for (const auto& [property, swing] : found->second) game_.scene[object].StopAnimation(property);
  return true;
}

// --- what falls

void Anim::ObjDrop(const std::string& object, const Fall& fall) {
  constexpr double kStep = 0.05;
  constexpr size_t kMost = 2000;  // something without weight never leaves
  Object& o = game_.scene[object];
  engine::Random& random = game_.engine.random;
  // Speeds are tenths of a pixel per step of 0.05 seconds, given ones too: 40 means 4 pixels a
  // step, or 80 a second. A negative v_y throws the object up first.
  const double v_x = fall.v_x.value_or(random.Whole(-40, 40)) / 10;
  double v_y = fall.v_y.value_or(random.Whole(-80, -40)) / 10;
  // The side it turns to is drawn even when the caller gives v_a.
  const double v_a = fall.v_a.value_or(random.Unit() * 0.75) * (random.Whole(0, 1) ? 1 : -1);
  const double g = (fall.reverse ? -fall.g : fall.g) / 10;

  std::vector<Key> way{{.time = fall.pause, .a = o.pos_x, .b = o.pos_y}};
  do {
    // This reference is void once push_back moves the vector; the new key is computed from it
    // before that.
    const Key& last = way.back();
    way.push_back({.time = last.time + kStep, .a = last.a + v_x, .b = last.b + v_y});
    v_y += g;
  } while (way.back().b >= fall.y_min && way.back().b <= fall.y_max && way.size() < kMost);

  struct Pose {
    double x, y, scale_x, scale_y, ang;
  };
  Pose from{o.pos_x, o.pos_y, o.scale_x, o.scale_y, o.ang};
  Pose to{way.back().a, way.back().b, std::copysign(fall.scale, o.scale_x),
          std::copysign(fall.scale, o.scale_y), o.ang + v_a};
  // The way was computed from the object's place outwards; run backwards, it ends there. Only the
  // positions are swapped, as the times must go on rising.
  if (fall.reverse) {
    std::swap(from, to);
    for (size_t i = 0, last = way.size() - 1; i < last; ++i, --last) {
      std::swap(way[i].a, way[last].a);
      std::swap(way[i].b, way[last].b);
    }
  }
  const double seconds = way.back().time;
  // The way's first key lies at the end of the pause, so another one at 0 holds the object until
  // then.
  if (fall.pause > 0) way.insert(way.begin(), {.a = from.x, .b = from.y});
  o.Animate("pos_xy", std::move(way));
  o.Animate("scale_xy", {{.a = from.scale_x, .b = from.scale_y},
                         {.time = fall.pause, .a = from.scale_x, .b = from.scale_y},
                         {.time = fall.pause + 0.4, .ease = 2, .a = to.scale_x, .b = to.scale_y}});
  o.Animate("ang", {{.a = from.ang},
                    {.time = fall.pause, .a = from.ang},
                    {.time = seconds, .ease = 2, .a = to.ang}});
  // A timer closes the fall, not one of the animations, because they differ in length: the scale
  // takes 0.4 seconds after the pause, even if the fall is shorter. All three are stopped before
  // the final pose is set, so none can write over it.
  game_.timers->StartTimer("tmr_common_impl_anim_objdrop_" + object, seconds,
                           [this, object, to, end = fall.end] {
                             Object& fallen = game_.scene[object];
                             for (const char* channel : {"pos_xy", "scale_xy", "ang"})
                               fallen.StopAnimation(channel);
                             fallen.pos_x = to.x;
                             fallen.pos_y = to.y;
                             fallen.scale_x = to.scale_x;
                             fallen.scale_y = to.scale_y;
                             fallen.ang = to.ang;
                             if (end) end();
                           });
}

void Anim::DropAll(const std::vector<std::string>& objects, const std::vector<double>& pauses,
                   const Fall& fall, Callback end) {
  // One more than there are objects, so that an empty list ends as well.
  const Callback ended = AfterAll(objects.size() + 1, std::move(end));
  for (size_t i = 0; i < objects.size(); ++i) {
    Fall each = fall;
    // Needs one pause for each object, in the same order.
    each.pause = pauses[i];
    each.end = [own = fall.end, ended] {
      if (own) own();
      ended();
    };
    ObjDrop(objects[i], each);
  }
  // This is the one more that is counted. For an empty list it is the only one.
  game_.timers->StartTimer(pauses.empty() ? 0 : pauses.back(), ended);
}

void Anim::ObjsDrop(const std::vector<std::string>& objects, Callback end, double interval,
                    const Fall& fall) {
  std::vector<double> pauses;
  // The first object waits one interval too: with 0.2, three objects fall at 0.2, 0.4 and 0.6.
  for (size_t i = 1; i <= objects.size(); ++i) pauses.push_back(double(i) * interval);
  DropAll(objects, pauses, fall, std::move(end));
}

void Anim::ObjsDropWave(const std::vector<std::string>& objects, const Wave& wave, const Fall& fall,
                        std::optional<bool> rising) {
  std::vector<double> pauses, depths;
  for (const std::string& object : objects) {
    Object& o = game_.scene[object];
    // The wave reaches an object 300 pixels away at speed 600 after 0.5 seconds.
    const double delay = Len({o.pos_x, o.pos_y}, wave.from) / wave.speed;
    pauses.push_back(delay);
    depths.push_back(o.pos_z);
    // Shifts the depth by a fraction that follows the distance: with rising true the nearer
    // objects get more, with false the farther ones. A delay of 0.5 adds 0.995 or 0.005. The old
    // depths were noted above and come back when all have fallen.
    if (rising) o.pos_z += *rising ? 1 - delay / 100 : delay / 100;
  }
  DropAll(objects, pauses, fall, [this, objects, depths, rising, end = wave.end] {
    for (size_t i = 0; rising && i < objects.size(); ++i) game_.scene[objects[i]].pos_z = depths[i];
    if (end) end();
  });
}

}  // namespace game
