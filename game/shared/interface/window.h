// Windows of the menu and the like, one above the other. Only the one on top can be clicked; the
// others stand in its shadow, and the game behind all of them.
#pragma once

#include <string>
#include <vector>

#include "game/shared/interface/iface.h"
#include "game/shared/interface/widget.h"

namespace game {

class WindowStack : public Widget {
 public:
  explicit WindowStack(Game& game);
  void Init(double depth) override;

  /// One that is there already is only filled anew.
  void Show(const Window& window);
  void Hide(const std::string& object);  // when it is on top

  bool IsAnyShown() const { return !list_.empty(); }

  /// The back button of a phone: closes what is on top, or answers it. False: there was nothing.
  bool GetIntShown();

 private:
  bool IsOnTop(const std::string& object) const {
    return !list_.empty() && list_.back().object == object;
  }
  void Darken(bool on);                            // the game behind
  void Shade(const std::string& object, bool on);  // a window below another
  void Move(const Window& window, bool in, Callback end);

  std::vector<Window> list_;
};

}  // namespace game
