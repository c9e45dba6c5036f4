#pragma once

#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/levelext/mg_gearsext/maze.h"

namespace game::gearsext {

inline constexpr const char* kRoot = "obj_gearsext_root";
inline constexpr const char* kArrows = "obj_gearsext_arrows";
inline constexpr const char* kCache = "anm_gearsext_open";

std::string GearName(int gear);  // from 1

/// Four arrows send the key on its way.
class MazeBoard : public BoardPuzzle<Maze> {
 public:
  explicit MazeBoard(Game& game) : BoardPuzzle(game, "win_gearsext") {}

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowWin(Callback end) override;

  void Push(Maze::Way way);
  void ShowTurn(const Maze::Eighths& turned);
  void FlyKey(double seconds, Callback end);

  Object& Glow(Maze::Way way) const;
  void Enter(Maze::Way way);
  void Leave(Maze::Way way);
  void FlashArrows();
  void DarkenArrows();

  bool over_arrow_ = false;
};

}  // namespace game::gearsext
