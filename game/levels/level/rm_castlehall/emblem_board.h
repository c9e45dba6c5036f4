#pragma once

#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/rm_castlehall/emblem.h"

namespace game::castlehall {

inline constexpr const char* kDoor = "anm_gallerydoor_anm_door";

/// The lock of the gallery door: a button for each piece, and one that sends all four off.
class EmblemBoard : public BoardPuzzle<Emblem> {
 public:
  explicit EmblemBoard(Game& game) : BoardPuzzle(game, "win_gallerydoor") {}

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowSkip(Callback end) override;
  void ShowWin(Callback end) override;

  void BindButton(const std::string& button, const std::string& highlight, Point highlight_at,
                  Callback press);
  void TurnPiece(size_t piece);
  void Launch(Callback end);
  Act Leg(size_t piece, size_t leg, bool inwards);
};

}  // namespace game::castlehall
