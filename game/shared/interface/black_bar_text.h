// The narrator's words, in a bar of their own. They stay until somebody clicks them away or the
// next ones come, which wait until the bar has gone.
#pragma once

#include <optional>
#include <string>

#include "game/levels/common/speech/narration.h"
#include "game/shared/interface/widget.h"

namespace game {

class BlackBarText : public Widget {
 public:
  explicit BlackBarText(Game& game);
  void Init(double depth) override;

  void Show(const std::string& text, const Speaker& speaker);
  void Hide();
  void MouseDown() { Hide(); }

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
  std::optional<Line> next_;
};

}  // namespace game
