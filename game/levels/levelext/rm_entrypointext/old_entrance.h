#pragma once

#include "game/levels/common/story/story.h"

namespace game::entrypointext {

inline constexpr const char* kHarold = "anm_entrypointext_static_harold";

/// The entrance of the old wing, where the second story begins: Harold sits on the floor, and the
/// leaves have stopped falling.
class OldEntrance : public StoryPlace {
 public:
  explicit OldEntrance(Game& game) : StoryPlace(game, "rm_entrypointext") {}

  void Init() override;
  void PreOpen() override;

 private:
  void SeeIntro();
  void FadeIntro();
  void Arrive();
  void Harold();
  Act ZoomToHarold(bool in);
  void Agnes();
  void Raven();

  // corners.cpp
  void FirstAid(Spot harold);
  void Closet(Spot closet);
  void Birdcage(Spot cage);
  void Suitcase(Spot suitcase);
};

}  // namespace game::entrypointext
