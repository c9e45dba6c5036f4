#pragma once

#include <optional>
#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/mg_greenhousegate/stars.h"

namespace game::greenhousegate {

/// A click chooses a star, the next one the hole that it jumps into. The boards lie one upon the
/// other, and each sinks away when it is won.
class StarsBoard : public BoardPuzzle<Stars> {
 public:
  explicit StarsBoard(Game& game) : BoardPuzzle(game, "win_greenhousegate") {}

  /// The sprite of the first or second star that the player brings.
  static std::string MagicStar(int number);

 private:
  using Cell = Stars::Cell;

  void LayOut() override;
  void BeginSkip() override;  // one level
  void Show(Callback end) override;
  void ShowReset(Callback end) override;
  void ShowWin(Callback end) override;

  Object& Part(const std::string& kind, const std::string& name) const;
  Object& Star(Cell cell) const;
  void SetStars(double alpha);
  void SetLights();
  void Select(std::optional<Cell> cell);

  void Press(Cell cell);
  void Enter(Cell cell);
  void Leave();
  void Jump(Cell from, Cell to, Callback end);
  void NextBoard(Callback end);

  std::optional<Cell> selected_;
};

}  // namespace game::greenhousegate
