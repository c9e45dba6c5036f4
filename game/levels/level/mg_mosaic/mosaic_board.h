/*
 * Declares the mosaic's board and the two scene names it shares with the code that sets up its
 * place. The base class drives the turns, reset and skip, and the overrides here supply what is
 * seen.
 */
#pragma once

#include <optional>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/mg_mosaic/mosaic.h"

namespace game::mosaic {

inline constexpr const char* kSlotGroup = "obj_mosaic_objs";
inline constexpr const char* kMiddle = "anm_mosaic_usemosaicpart";

/// A click chooses a tile and makes the slots shine that it can reach; a second one moves it.
class MosaicBoard : public BoardPuzzle<Mosaic> {
 public:
  explicit MosaicBoard(Game& game) : BoardPuzzle(game, "win_mosaic") {}

  void Shown() override;

 private:
  void LayOut() override;
  void BeginSkip() override;
  void Show(Callback end) override;
  void ShowReset(Callback end) override { Gather({512, 370}, std::move(end)); }
  void ShowSkip(Callback end) override { Gather({512, 313}, std::move(end)); }
  void ShowWin(Callback end) override;

  void Press(size_t slot);
  void Enter(size_t slot);
  void Leave();
  void Slide(size_t from, size_t to);

  void Select(size_t slot);
  void Deselect();
  void Shine(size_t slot);
  void LightUp(size_t slot, double alpha, int ease);
  void Gather(Point at, Callback end);

  // selected_ holds a tile only while it has a slot to go to. hovered_ keeps the last slot lit by
  // the pointer, even after the pointer has left.
  std::optional<size_t> selected_, hovered_;
};

}  // namespace game::mosaic
