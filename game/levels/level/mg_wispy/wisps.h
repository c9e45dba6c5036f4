#pragma once

#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {
class Pool;
}

namespace game::wispy {

/// The swarm that waits at the left edge, and those of it that fly through a solved level.
class Wisps {
 public:
  explicit Wisps(Game& game) : game_(game) {}

  void Gather();
  /// One along each route, which begins at an exit; then all of them against the level's latch.
  void Fly(std::vector<std::vector<Point>> routes, int level, Callback end);
  void Dismiss();

 private:
  std::string Call(bool resting);
  void Shoot(const std::vector<std::string>& wisps, int level, Callback end);
  double LeftEdge() const;
  double Chance(double most) const;

  Game& game_;
  Pool* pool_ = nullptr;
};

}  // namespace game::wispy
