// Covers the game while the platform pauses the program. On phones the program goes on for a while
// in the background, so there everything that sounds or moves rests as well.
#pragma once

#include <optional>
#include <vector>

#include "game/shared/interface/widget.h"

namespace game {

class Pause : public Widget {
 public:
  explicit Pause(Game& game);
  void Init(double depth) override;

  void Show();
  void Hide();

 private:
  void SetInput(bool) override {}  // the look covers everything as long as it can be seen
  void Rest(bool on);

  std::optional<bool> level_was_paused_;  // by the options; known while the phone rests
  std::vector<const char*> resting_;      // dialogs that were open, with all that they show
};

}  // namespace game
