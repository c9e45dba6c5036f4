#pragma once

#include <functional>
#include <string_view>

#include "platform/engine.h"

namespace engine {

/// Drives an engine without a display. Its clock goes as fast as the machine can, and a hand that
/// clicks and drags reaches only what a player could reach.
class Headless {
 public:
  explicit Headless(Engine& engine) : engine_(engine) {}

  static constexpr double kFrame = 1.0 / 60;
  void Step();  // one frame
  void Wait(double seconds);

  /// A point where the object is on top. Throws std::runtime_error when there is none, with what
  /// is in the way.
  Point PointOn(std::string_view object) const;
  /// Nothing where there is none; `above` then tells what is in the way.
  std::optional<Point> FindPointOn(const Object& object, std::string* above = nullptr) const;
  void Click(Point at);
  /// With the button held, or every other time by two clicks where the thing allows it.
  void Drag(Point from, Point to);

  std::function<void(Point from, Point to)> witness;  // is told before each click and drag

 private:
  void Read(const Object& object);

  Engine& engine_;
  int steps_ = 0;
  bool by_clicks_ = false;
};

}  // namespace engine
