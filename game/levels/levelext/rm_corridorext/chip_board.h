#pragma once

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/levelext/rm_corridorext/chip_lock.h"

namespace game::corridorext {

/// The lock as the player sees it: the chosen chip glows and so do the slots that it can go to. A
/// lamp under each of the last three says whether it holds the right chip the right way up.
class ChipBoard : public BoardPuzzle<ChipLock> {
 public:
  explicit ChipBoard(Game& game) : BoardPuzzle(game, "win_agnesdoorext") {}

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowWin(Callback end) override;

  // Neither choosing nor the turntable is a turn: they can't win, and aren't saved.
  void Choose(int chip);
  void TurnTable();
  void MoveTo(int slot);

  void Draw();
  void Put(int chip);
  void Offer();
  void Withdraw(double seconds);
  void LightLamps(bool at_once);
  Act FadeChips(double alpha);

  int chosen_ = 0;
};

}  // namespace game::corridorext
