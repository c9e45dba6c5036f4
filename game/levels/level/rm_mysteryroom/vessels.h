#pragma once

#include <array>
#include <cstddef>

#include "platform/value.h"

namespace game::mysteryroom {

/// Two vessels, of tears and of blood. Each has one plate that fills it and one that drains it.
class Vessels {
 public:
  static constexpr int kFull = 9;

  struct Plate {
    size_t vessel;
    int change;
  };
  static constexpr std::array<Plate, 4> kPlates{{{0, -3}, {0, 2}, {1, -4}, {1, 3}}};

  void Reset() { levels_ = {}; }
  void Solve() { levels_ = kAnswer; }
  bool IsWon() const { return levels_ == kAnswer; }
  engine::Value Save() const { return levels_; }
  void Load(const engine::Value& saved);  // both empty, if those are no levels

  int level(size_t vessel) const { return levels_.at(vessel); }
  bool IsRight(size_t vessel) const { return level(vessel) == kAnswer.at(vessel); }
  void Press(const Plate& plate);

 private:
  static constexpr std::array kAnswer{5, 4};

  std::array<int, 2> levels_{};
};

}  // namespace game::mysteryroom
