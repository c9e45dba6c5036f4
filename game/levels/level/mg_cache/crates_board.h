#pragma once

#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/mg_cache/crates.h"

namespace game::cache {

/// The boards as the player sees them: arrows that lead nowhere are dim, a box on its target glows,
/// and a board that is done slides down and lights a lamp.
class CratesBoard : public BoardPuzzle<Crates> {
 public:
  explicit CratesBoard(Game& game) : BoardPuzzle(game, "win_cache") {}

  void SmartScreenShotStep() override;

 private:
  void LayOut() override;
  void BeginSkip() override;
  void Show(Callback end) override;
  void ShowWin(Callback end) override;

  void Press(Crates::Way way);
  void NextLevel(Callback end);
  void SkipLevels(const Callback& end);

  void SetUpLevel();
  Object& MakePiece(const std::string& kind, size_t number, Crates::Cell cell);
  std::string Piece(const std::string& kind, size_t number) const;
  Point PointOf(Crates::Cell cell) const;

  // Steps of what is shown.
  Act FlyPlayer();
  Act FlyBox(size_t box);
  void ShadeArrows();
  void SlideDown(int level, Callback end);
};

}  // namespace game::cache
