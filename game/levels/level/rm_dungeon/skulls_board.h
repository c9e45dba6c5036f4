#pragma once

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/rm_dungeon/skulls.h"

namespace game::dungeon {

/// The skulls stand in a ring. From the hollow of the last one taken a light points at the next.
class SkullsBoard : public BoardPuzzle<Skulls> {
 public:
  explicit SkullsBoard(Game& game) : BoardPuzzle(game, "win_dungeondoor") {}

  void Shown() override;
  void Reset() override;

 private:
  void LayOut() override;
  void BeginSkip() override;
  void Show(Callback end) override;
  void ShowWin(Callback end) override;

  void Press(int skull);
  void Shake(int skull, Callback end);
  void LightNext();
  void ShowAfter(double seconds, Callback end);
};

}  // namespace game::dungeon
