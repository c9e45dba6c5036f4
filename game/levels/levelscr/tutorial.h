#pragma once

#include <string>

#include "game/shared/game.h"

namespace game::secretroom {

/// Five words about a secret room that is played against the clock. The hub explains itself, so no
/// start sets this up: `levelscr.TutorialInit` does.
class Tutorial {
 public:
  /// Adds the steps to the events of the running chapter, and takes the buttons of the bubble.
  explicit Tutorial(Game& game);

  void First(const std::string& name);  // shows the step if this is its moment
  void TutorialDisable();

 private:
  struct Step;
  static const Step kSteps[];

  void Show(const Step& step);
  void Click();
  void ClickNo();

  Game& game_;
  const Step* current_ = nullptr;
};

}  // namespace game::secretroom
