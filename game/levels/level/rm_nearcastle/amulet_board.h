#pragma once

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/rm_nearcastle/amulet_ring.h"

namespace game::nearcastle {

/// The player picks an amulet and leads it from light to light. The board is won or saved when he
/// lets go of it, which he does by himself when it comes home.
class AmuletBoard : public BoardPuzzle<AmuletRing> {
 public:
  explicit AmuletBoard(Game& game) : BoardPuzzle(game, "win_grotto") {}

  void Hidden() override;

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowSkip(Callback end) override;
  void ShowWin(Callback end) override;

  void PressAmulet(int amulet);
  void PressSlot(int slot);
  void LetGo();

  void PlaceAmulets();
  void DressStone();
  void Deselect();
  void LightSlots(const std::vector<int>& lit, double seconds);  // only these take clicks
  void GlowAtHome();

  int selected_ = 0;  // an amulet, or none
};

}  // namespace game::nearcastle
