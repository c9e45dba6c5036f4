// In the picture world the professor speaks through the magic ball. It appears in the room, the way
// back and the map are shut, and they open again when the player has clicked it and heard him out.
#pragma once

#include <string>

#include "game/levels/common/story/story.h"

namespace game {

/// The room has the click zones of both events, the dialogue's root object, its four texts, the
/// voices of the second and third, and the narration after the arrival.
struct BallCall {
  std::string arrival;   // "clk_magicball1"
  std::string dialogue;  // "dlg_rocks_professor4"
  int clip = 0;          // the first of the professor's two
  std::string way_back;  // a gate
  Effects logic = {};    // what his words open besides
};

/// A room in which he calls. The ball hovers on the click zone of the dialogue.
class CalledPlace : public StoryPlace {
 public:
  using StoryPlace::StoryPlace;

  void SwitchFrase(const std::string& dialogue, int number) override;

 protected:
  void AddCall(BallCall call);
  /// The arrival as a step of another action; only its remark when the ball has come before.
  Act BallArrives();

 private:
  void AddArrival();
  void AddDialogue();
  void HoldBall();
  void PlaceBall();
  void ClearSphere();
  void Continue();
  std::string BallZone() const;
  std::string DialogueId() const;  // "professor4"
  std::string Clip(int number) const;

  BallCall call_;
  Callback arrived_;
};

}  // namespace game
