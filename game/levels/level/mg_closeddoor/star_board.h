#pragma once

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/mg_closeddoor/star.h"

namespace game::closeddoor {

/// Each circle's object stands for a place: after a turn it is back there, in another dress.
class StarBoard : public BoardPuzzle<Star> {
 public:
  explicit StarBoard(Game& game) : BoardPuzzle(game, "win_closeddoor") {}

  void Shown() override;

 private:
  void LayOut() override;
  void Show(Callback end) override;  // the lights
  void ShowReset(Callback end) override;
  void ShowSkip(Callback end) override;
  void ShowWin(Callback end) override;

  void SetUpTriangle(size_t triangle);
  void Press(size_t triangle);
  void Dress();
  void LightTriangles(int ease);

  bool lit_ = false;
};

}  // namespace game::closeddoor
