// Particles are worked out from the emitter's age alone: nothing is kept between two pictures.
#include <algorithm>
#include <cmath>

#include "platform/host/drawing.h"

namespace engine {
namespace {

/// A number from 0 to 1 that belongs to a particle for all its life.
double Chance(unsigned seed, unsigned particle, unsigned what) {
  // The products bind before ^ and wrap as unsigned, so this is one fixed hash of the three
  // numbers, always just below 1. Each `what` is a separate draw: 0 and 1 for the start, 2
  // direction, 3 speed, 4 size, 5 turn.
  unsigned x = seed ^ particle * 0x9e3779b9u ^ what * 0x85ebca6bu;
  x = (x ^ x >> 16) * 0x7feb352du;
  x = (x ^ x >> 15) * 0x846ca68bu;
  return double(x ^ x >> 16) / 4294967296.0;
}

// The shapes are white, so that the tint given to Draw alone decides the colour. An unknown shape
// becomes a soft disc.
Image Shape(Tools& tools, const std::string& shape) {
  return tools.textures.Drawing("particle " + shape, 64, 64, [&]() -> std::string {
    const std::string head = "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 64 64'>";
    if (shape == "star") {
      return head +
             "<path fill='#fff' d='M32 2Q34 30 62 32Q34 34 32 62Q30 34 2 32Q30 30 32 2Z'/></svg>";
    }
    if (shape == "drop") {
      return head + "<path fill='#fff' d='M32 4Q48 30 48 42A16 16 0 1 1 16 42Q16 30 32 4Z'/></svg>";
    }
    const char* middle = shape == "dust" ? ".9" : shape == "smoke" ? ".25" : ".45";
    return head +
           "<defs><radialGradient id='g'><stop offset='0' "
           "stop-color='#fff'/><stop offset='.4' stop-color='#fff' stop-opacity='" +
           middle +
           "'/><stop offset='1' stop-color='#fff' stop-opacity='0'/></radialGradient></defs>"
           "<circle cx='32' cy='32' r='32' fill='url(#g)'/></svg>";
  });
}

}  // namespace

void DrawParticles(Tools& tools, const Object& emitter, const Pose& pose) {
  const double age = emitter.emitter_age();
  if (age <= 0) return;
  static const Particles kDefault;
  const Particles* found = tools.engine.assets.FindParticles(emitter.res);
  const Particles& kind = found ? *found : kDefault;
  // Both are divisors below.
  if (kind.rate <= 0 || kind.life <= 0) return;

  // They start anywhere in the area of the mask, as it lies in the emitter's own frame.
  Rect from{0, 0, 0, 0};
  // An emitter whose mask doesn't exist keeps an empty rectangle, and its particles start at one
  // point.
  Transform mask, back;
  Object& shape = tools.engine.scene[emitter.mask];
  if (shape.exists() && shape.DrawnArea(from) && pose.place.Invert(back))
    mask = back * shape.World();

  const Image image = Shape(tools, kind.shape);
  const Tint colour = pose.tint * ColourOf(kind.colour);
  const unsigned seed = SeedOf(emitter.name());
  const double last_born = age - emitter.emitter_stopped();
  // Particle i is born at i / rate seconds. With rate 10, life 2 and age 5, i runs from 30 to 49;
  // had the emitter stopped 1 second ago, from 30 to 39. The max keeps a negative number from
  // being cast to unsigned.
  const auto first = unsigned(std::max(0.0, std::ceil((age - kind.life) * kind.rate)));
  const auto end = unsigned(std::max(0.0, std::ceil(last_born * kind.rate)));
  for (unsigned i = first; i < end; ++i) {
    const double lived = age - i / kind.rate, share = lived / kind.life;
    if (share < 0 || share > 1) continue;
    const auto chance = [&](unsigned what) { return Chance(seed, i, what); };
    const Point start = mask({from.x + from.w * chance(0), from.y + from.h * chance(1)});
    const double way = kind.direction + (chance(2) - 0.5) * kind.spread;
    const double speed = kind.speed * (0.6 + 0.8 * chance(3));
    // y grows downwards, hence the minus for the angle and the plus for gravity.
    const Point at{start.x + std::cos(way) * speed * lived,
                   start.y - std::sin(way) * speed * lived + kind.gravity * lived * lived / 2};
    const double grown = kind.shape == "smoke" ? 0.6 + share : 1 - 0.4 * share;
    const double size = kind.size * (0.7 + 0.6 * chance(4)) * grown;
    const double turn = kind.shape == "star" ? (chance(5) - 0.5) * lived : 0;
    // Light rises over the first sixth of the life and falls over the second half: a share of 0.1
    // gives 0.6, and 0.75 gives 0.5.
    const double light = std::min({1.0, share * 6, (1 - share) * 2});
    tools.canvas.Draw(pose.place * Transform::Of(at, turn, size, size), {-0.5, -0.5, 1, 1},
                      image.texture, colour.Faded(light), pose.blend);
  }
}

}  // namespace engine
