#pragma once

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/rm_antechamber/feathers.h"

namespace game::antechamber {

/// The tail of the raven on the locker's door. Two clicks swap two feathers.
class FeatherBoard : public BoardPuzzle<Feathers> {
 public:
  static constexpr double kSlide = 0.5;

  explicit FeatherBoard(Game& game) : BoardPuzzle(game, "win_locker") {}

  void SlideInMissing();
  void Reset() override;

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowSkip(Callback end) override;
  void ShowWin(Callback end) override;

  Object& Feather(int feather, const std::string& part = "");
  void Arrange();
  void Light(int feather, bool on);
  void Press(int feather);
  void Move(int feather, Callback end);

  std::optional<int> cur_part_;  // the selected feather
};

}  // namespace game::antechamber
