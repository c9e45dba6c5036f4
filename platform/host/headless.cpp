/*
 * Runs the engine in frames of fixed length and feeds it pointer input as a player's hand would.
 * Each step updates the engine and saves the screenshots asked for; every fifteenth also walks the
 * visible objects for texts that look like unresolved keys. PointOn and FindPointOn turn an object
 * into a point where the scene's own hit test returns it, and Click and Drag act on such points.
 */
#include "platform/host/headless.h"

#include <cmath>
#include <stdexcept>
#include <utility>

#include "platform/host/painter.h"

namespace engine {

void Headless::Step() {
  constexpr int kGlance = 15;  // nobody reads in less than a quarter of a second
  engine_.Update(kFrame);
  SaveScreenshots(engine_);
  if (++steps_ % kGlance == 0) Read(engine_.scene.application());
}

/// A key that no table has is shown as it stands, like the name that a player has typed.
void Headless::Read(const Object& object) {
  if (!object.visible || object.alp == 0) return;
  if (object.kind() == Kind::kText && !object.disprawtext) {
    const bool known = engine_.strings.Has(object.text);
    // A known text becomes empty and so passes the test below. The params are judged by form
    // alone: an underscore and no space.
    for (const std::string& words : {known ? "" : object.text, object.param0, object.param1,
                                     object.param2, object.param3, object.param4}) {
      if (words.find('_') == words.npos || words.find(' ') != words.npos) continue;
      engine_.log.WriteOnce("ERROR: " + object.name() + " shows \"" + words +
                            "\", which is in no strings." + engine_.strings.language + ".txt");
    }
  }
  for (const Object* child : object.DrawOrder()) Read(*child);
}

void Headless::Wait(double seconds) {
  for (auto frames = std::llround(seconds / kFrame); frames > 0; --frames) Step();
}

Point Headless::PointOn(std::string_view name) const {
  const auto fail = [&](const std::string& was) {
    throw std::runtime_error("expected " + std::string(name) + " to click, was " + was);
  };
  const Object& object = engine_.scene.Optional(name);
  Rect area;
  if (!object) fail("missing");
  if (!object.Lives()) fail("not in the scene");
  if (!object.HitArea(area)) fail("without any area");
  // Stays like this only if no tested point was on the screen.
  std::string above = "outside the screen";
  const auto found = FindPointOn(object, &above);
  if (!found) fail(above);
  return *found;
}

std::optional<Point> Headless::FindPointOn(const Object& object, std::string* above) const {
  Rect area;
  if (!object.HitArea(area)) return std::nullopt;
  // The middle first, then finer and finer rows of points.
  const Transform world = object.World();
  // The scene grows evenly on both sides of 1024 units: a width of 1366 gives 171 on each, so x
  // runs from -171 to 1195.
  const double side = (engine_.scene.width() - 1024) / 2;
  const Rect screen{-side, 0, engine_.scene.width(), 768};
  // Two parts test 1 point, four test 9, and 32 test 961. An object that shows only between those
  // points isn't found.
  for (int parts = 2; parts <= 32; parts *= 2) {
    for (int row = 1; row < parts; ++row) {
      for (int column = 1; column < parts; ++column) {
        const Point at = world({area.x + area.w * column / parts, area.y + area.h * row / parts});
        if (!screen.Contains(at)) continue;
        const Object* hit = engine_.scene.Hit(at);
        if (hit == &object) return at;
        if (above) *above = hit ? "below " + hit->name() : "without input";
      }
    }
  }
  return std::nullopt;
}

void Headless::Click(Point at) {
  if (witness) witness(at, at);
  engine_.input.Move(at);
  engine_.input.Press(at);
  engine_.input.Release(at);
}

void Headless::Drag(Point from, Point to) {
  if (witness) witness(from, to);
  Input& input = engine_.input;
  input.Move(from);
  input.Press(from);
  // by_clicks_ flips only when free_hand() is true, so the first such drag holds the button and
  // the second clicks.
  const bool clicks = input.free_hand() && std::exchange(by_clicks_, !by_clicks_);
  if (clicks) input.Release(from);
  input.Move({from.x + (to.x < from.x ? -5 : 5), from.y});  // a held object starts to move
  Wait(0.2);                                                // an item comes to the pointer
  input.Move(to);
  Step();
  if (!clicks) input.Release(to);
  // After clicks this is the second one, which puts the thing down. After a held drag it is needed
  // only if the release left something on the pointer.
  if (!input.dragged()) return;
  input.Press(to);
  input.Release(to);
}

}  // namespace engine
