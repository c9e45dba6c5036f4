#pragma once

#include <optional>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/rm_mysteryroom/chips.h"

namespace game::mysteryroom {

/// A chosen chip shows arrows to where it can go. A row of lamps tells how far the chain has come.
class ChipsBoard : public BoardPuzzle<Chips> {
 public:
  explicit ChipsBoard(Game& game) : BoardPuzzle(game, "win_library") {}

  void DrawBookmark();  // out of its pocket, or back in
  void Hidden() override;

 private:
  void LayOut() override;
  void LayOutArrow(const Chips::Way& way);
  void Show(Callback end) override;
  void ShowReset(Callback end) override;
  void ShowWin(Callback end) override;

  void Select(int chip);
  void Deselect();
  void Slide(const Chips::Way& way);

  void Glide(int chip, Callback end);
  void LightChain();
  void Pulse(const std::string& lamp);

  std::optional<int> selected_;
  bool bookmark_open_ = false;
};

}  // namespace game::mysteryroom
