#pragma once

#include <optional>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/levelext/mg_transformationext/dials.h"

namespace game::transformationext {

/// A click on a hand chooses its couple, and two buttons turn that.
class DialsBoard : public BoardPuzzle<Dials> {
 public:
  explicit DialsBoard(Game& game) : BoardPuzzle(game, "win_transformationext") {}

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowSkip(Callback end) override;
  void ShowWin(Callback end) override;

  void BindHand(Dials::Hand hand);
  void BindButton(const std::string& side, int hours);
  void Press(Dials::Hand hand);
  void Unchoose();
  void Push(int hours);

  void DimOthers();  // all hands but the chosen ones
  void Beckon(const std::string& side);
  void ShowLights();

  std::optional<int> chosen_;  // couple
  bool skipped_ = false;
};

}  // namespace game::transformationext
