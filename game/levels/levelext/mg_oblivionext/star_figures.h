#pragma once

#include <array>
#include <numbers>
#include <vector>

#include "platform/geometry.h"
#include "platform/value.h"

namespace game::oblivionext {

/// Three skies of constellations that have slipped. A figure only ever turns, counter-clockwise and
/// about one of its own stars. Levels, figures and stars are counted from 1.
class StarFigures {
 public:
  static constexpr int kLevels = 3;
  static constexpr double kStep = std::numbers::pi / 360;

  struct Pose {
    engine::Point at;
    double ang = 0;
    bool placed = false;  // it was dropped on its place, for good
  };

  StarFigures() { Reset(); }
  void Reset();
  void ResetLevel();  // what is on its place stays there
  void Solve();       // this level; the later ones aren't played then
  bool IsWon() const { return IsLevelWon() && (skipped_ || level_ == kLevels); }
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, unless play can have led there

  int level() const { return level_; }
  bool IsLevelWon() const;
  void NextLevel() { ++level_; }

  // Of the present level.
  int Figures() const { return static_cast<int>(poses_.at(level_ - 1).size()); }
  const Pose& PoseOf(int figure) const { return poses_.at(level_ - 1).at(figure - 1); }
  engine::Point PlaceOf(int figure) const;
  std::vector<engine::Point> StarsOf(int figure) const;  // from its centre, unturned
  bool IsOnPlace(int figure) const;
  void TurnAbout(int figure, int star);  // by one step
  void Place(int figure) { At(figure).placed = true; }

 private:
  Pose& At(int figure) { return poses_.at(level_ - 1).at(figure - 1); }

  int level_ = 1;
  bool skipped_ = false;
  std::array<std::vector<Pose>, kLevels> poses_;
};

}  // namespace game::oblivionext
