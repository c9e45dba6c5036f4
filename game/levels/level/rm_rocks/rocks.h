#pragma once

#include <string>

#include "game/levels/level/magic_sphere/magic_sphere.h"

namespace game::rocks {

/// A strait between the player and the castle, and in it the leviathan, who has just had the
/// bridge.
class Rocks : public CalledPlace {
 public:
  explicit Rocks(Game& game) : CalledPlace(game, "rm_rocks") {}

  void Init() override;
  void PreOpen() override;

 private:
  std::string DueFilm() const override;
  void Wake(bool after_film) override;

  void BridgeBreaks();
  void Advice();
  void Duel();
  void Crossing();
  bool StunIsDue() const;

  void Well(Spot well);          // well.cpp
  void Bonfire(Spot bonfire);    // bonfire.cpp
  void RitualStone(Spot stone);  // ritual_stone.cpp
};

}  // namespace game::rocks
