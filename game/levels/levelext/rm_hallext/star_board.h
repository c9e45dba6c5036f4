#pragma once

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/levelext/rm_hallext/star_tilt.h"

namespace game::hallext {

/// The stars on the class door, with an arrow on each side of their frame.
class StarBoard : public BoardPuzzle<StarTilt> {
 public:
  explicit StarBoard(Game& game) : BoardPuzzle(game, "win_classdoorext") {}

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowReset(Callback end) override;
  void ShowWin(Callback end) override;

  void Press(int arrow);
  void Flash(int arrow, double from, double peak, double to);  // in seconds from now
};

}  // namespace game::hallext
