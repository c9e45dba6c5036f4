#pragma once

#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/rm_kingroom/scraps.h"

namespace game::kingroom {

/// A scrap that is touched flies into the frame. This puzzle has no buttons, and no wrong move.
class PortraitBoard : public BoardPuzzle<Scraps> {
 public:
  explicit PortraitBoard(Game& game) : BoardPuzzle(game, "win_portraitzaveze") {}

  static std::string Scrap(int scrap) { return "spr_shelf_door_p" + std::to_string(scrap); }
  void Hint();

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void Put(int scrap);
  void Fly(int scrap);
};

}  // namespace game::kingroom
