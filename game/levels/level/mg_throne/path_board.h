#pragma once

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/mg_throne/paths.h"

namespace game::throne {

/// What is dragged is an unseen handle on the chip; the path grows behind it. A drag is no turn
/// and takes no lock.
class PathBoard : public BoardPuzzle<Paths> {
 public:
  explicit PathBoard(Game& game) : BoardPuzzle(game, "win_throne") {}

  void Reset() override;

 private:
  void LayOut() override;
  void Show(Callback end) override { end(); }  // a skip: the finale draws the solution
  void ShowWin(Callback end) override;

  void SetUpChip(int colour, int end);
  void StartDrag(int colour, int end);
  void Sample(int colour, int end);
  void CatchUp(int colour);
  void Drop(int colour);
  void DrawLines(bool fade = false);
  void FadeOut();
  void DeletePieces();

  std::vector<Point> trail_;  // where the handle has been since the last sample
};

}  // namespace game::throne
