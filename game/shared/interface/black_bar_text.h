// The narrator's words, in a bar of their own. They stay until somebody clicks them away, has read
// them and plays on, or others come, which wait until the bar has gone. They don't follow the
// player to a place that they aren't about, or into what hides the scene.
#pragma once

#include <optional>
#include <string>

#include "game/levels/common/speech/narration.h"
#include "game/shared/interface/turns.h"
#include "game/shared/interface/widget.h"

namespace game {

class BlackBarText : public Widget {
 public:
  explicit BlackBarText(Game& game);
  void Init(double depth) override;

  void Show(const std::string& text, const Speaker& speaker);
  void Hide();
  void MouseDown() { Hide(); }
  /// The player has got something right since: that it was wrong, or too early, isn't true any
  /// more.
  void HideRefusal();

  /// Who speaks falls silent, and the face goes from the place. With a zone that is closing the
  /// face goes with it.
  virtual void HideLipSink(const std::string& zone) = 0;

 protected:
  void HideEnd() override;

  Speaker speaker_;  // of the words that are shown

 private:
  struct Line {
    std::string text;
    Speaker speaker;
  };
  void Say(const Line& line);
  void Stay();
  void Leave();
  bool IsOld() const { return said_ < game_.engine.input.answered(); }
  bool IsOver() const;

  std::optional<Line> next_;
  int said_ = 0;  // after so many clicks
  bool refusal_ = false;
  Reading reading_{game_, module_name()};
  std::string about_;  // what he clicked to hear them
};

}  // namespace game
