#pragma once

#include <string>

#include "game/levels/common/story/story.h"

namespace game::basementext {

/// The basement of the old wing: a hound guards Harold's notes, and a mirror hides the way he went.
class Basement : public StoryPlace {
 public:
  explicit Basement(Game& game);

  void Init() override;

  void CustomHint() override { HintHeldPair(); }
  bool DialogHo_Show_Custom() override;

 private:
  void Hound();
  void Puppy();
  void Cured();

  // corners.cpp
  void Shelving(Spot shelving);
  void Stove(Spot stove);

  // mirror.cpp
  void Mirror(Spot mirror);
  void Pairs(Spot mirror);
  void Portal();
  void StirReflections();
  void ClickHalf(const std::string& half);
  void Light(const std::string& half, bool on);
  bool HintHeldPair();

  std::string cur_pair_;  // the half that is lit; not saved
  bool load_anim_ = false;
};

/// An item is used on a prop, which plays and stays as it is then. Without the item it only stirs.
Use Fit(const std::string& item, const std::string& prop, const std::string& move,
        const std::string& idle, Effects end, Effects logic);

}  // namespace game::basementext
