#pragma once

#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/levelext/mg_magiccacheext/beetles.h"

namespace game::magiccacheext {

inline constexpr const char* kRoot = "obj_magiccacheext_root";
inline constexpr const char* kShutters = "anm_magiccacheext_close";
inline constexpr const char* kMonogram = "spr_magiccacheext_monogramaext";

std::string PieceName(int piece);

/// A click chooses a piece, and arrows around it offer the ways that are free.
class BeetlesBoard : public BoardPuzzle<Beetles> {
 public:
  explicit BeetlesBoard(Game& game) : BoardPuzzle(game, "win_magiccacheext") {}

  void Shine();             // each beetle at a pace of its own
  using BoardPuzzle::Keep;  // the beetles stay where they have won

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowReset(Callback end) override;
  void ShowSkip(Callback end) override;
  void ShowWin(Callback end) override;

  void Press(int piece);
  void Choose(int piece);
  void Unchoose();
  void Push(Beetles::Way way);
  void Fly(int piece, int ease, Callback end);

  int chosen_ = 0;  // none
};

}  // namespace game::magiccacheext
