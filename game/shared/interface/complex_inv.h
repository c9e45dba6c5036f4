// Some items open into a large picture of their own, in which there are things to click, to use and
// to take. The rest of the game treats that close-up like a zone.
#pragma once

#include <string>

#include "game/shared/interface/widget.h"
#include "game/shared/rooms.h"

namespace game {

class ComplexInv : public Widget {
 public:
  explicit ComplexInv(Game& game) : Widget(game, "int_complex_inv") {}
  void Init(double depth) override;

  /// Only one at a time: nothing while another is there, or still on its way in or out.
  void Show(const std::string& close_up);
  /// When nothing is left but things to take, the player gets them as it closes.
  void Hide();
  /// The player goes elsewhere, also while it still grows.
  void Leave();

  const std::string& GetCurrentName() const { return name_; }  // "" once it has closed
  bool IsOnScreen() const { return state() == State::kShown; }

 protected:
  void ShowEnd() override;
  void HideEnd() override;

 private:
  void TakeTheRest();
  void LeavePuzzle();
  void Run(Step step, const std::string& close_up);

  std::string name_;
  bool closing_ = false;  // while its hooks are told so, it is still the open close-up
};

}  // namespace game
