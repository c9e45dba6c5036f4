// Aids for whoever builds a room, for code and for the console.
#pragma once

#include <array>
#include <string>

#include "game/shared/game.h"

namespace game {

/// A stopwatch of processor time that writes to the log.
class Clock : public engine::Module {
 public:
  explicit Clock(Game& game);

  void Start(const std::string& name = "");
  void Show();
  void Stop();
  void Restart();  // without the name

 private:
  Game& game_;
  std::string name_;
  double start_ = 0;
};

struct DebugPen {
  double t = 1;  // seconds until the drawing fades
  std::array<double, 3> colour{1, 1, 1};
};

/// Draws over the current place, in its coordinates and in super-cheat mode only. A name that is
/// used again in the same place moves its drawing.
class Debag : public engine::Module {
 public:
  explicit Debag(Game& game);

  static constexpr double kLabelTime = 100000;

  void Dot(const std::string& name, Point at, const DebugPen& pen = {});
  void Line(const std::string& name, Point from, Point to, const DebugPen& pen = {});
  void Text(const std::string& name, Point at, const std::string& text, const DebugPen& pen = {});
  /// A label that follows an object as long as there is one.
  void TextTarget(const std::string& text, const std::string& target,
                  const DebugPen& pen = {.t = kLabelTime});

 private:
  Object* Draw(const std::string& shape, const std::string& name, const DebugPen& pen);

  Game& game_;
};

}  // namespace game
