// Names what lies under the pointer, when it has rested there for a moment.
#pragma once

#include <array>
#include <string>

#include "game/shared/interface/looks.h"
#include "game/shared/interface/widget.h"

namespace game {

class Popup : public Widget {
 public:
  explicit Popup(Game& game);
  void Init(double depth) override;

  void Show(const std::string& text, const std::array<std::string, 5>& parameters);
  void Hide();

 protected:
  void SetInput(bool) override {}  // never in the way

  // --- the look
  FrameBox box_;
  Point offset_;     // to the pointer, and to the edges of the screen
  Point from_, to_;  // where it comes from and where it stays

 private:
  void Open(const std::string& text, const std::array<std::string, 5>& parameters);
  Point Fit(engine::Size size) const;
};

}  // namespace game
