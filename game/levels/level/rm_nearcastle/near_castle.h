#pragma once

#include "game/levels/level/magic_sphere/magic_sphere.h"

namespace game::nearcastle {

/// The ground before the castle. A cyclops stands in the gate, and all that it takes to move him
/// lies round about.
class NearCastle : public CalledPlace {
 public:
  explicit NearCastle(Game& game) : CalledPlace(game, "rm_nearcastle") {}

  void Init() override;
  void PreOpen() override;
  void Open() override;

 private:
  void Welcome();
  void Arrive();
  Act Attack();
  void Cyclops();

  void Stump();     // stump.cpp
  void Skeleton();  // skeleton.cpp
  void Creek();     // creek.cpp
  void SweepWebs();
  void Grotto();  // grotto.cpp
};

}  // namespace game::nearcastle
