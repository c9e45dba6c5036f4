#pragma once

#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/rm_entrypoint/lattice.h"

namespace game::entrypoint {

/// The lattice as the player sees it: places that he can go to glow, and an emblem that has arrived
/// shines green.
class LatticeBoard : public BoardPuzzle<Lattice> {
 public:
  explicit LatticeBoard(Game& game) : BoardPuzzle(game, "win_lattice") {}

 private:
  using Cell = Lattice::Cell;

  void LayOut() override;
  void Show(Callback end) override;
  void ShowWin(Callback end) override;

  void Press(int maze, Cell place);
  void Enter(int maze, Cell place);
  void Leave(int maze, Cell place);

  bool Glows(int maze, Cell place) const { return !rules_.IsWon() && rules_.CanMove(maze, place); }
  bool IsBright(int maze) const { return rules_.turn() == maze || rules_.IsWon(); }

  // Steps of what is shown.
  Act LightPlaces(int maze);
  Act Fly(int maze);    // an emblem to its place
  Act Shine(int maze);  // an emblem as it is its turn or not
};

}  // namespace game::entrypoint
