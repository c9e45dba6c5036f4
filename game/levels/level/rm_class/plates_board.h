#pragma once

#include <optional>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/rm_class/plates.h"

namespace game::classroom {

/// The plates as the player sees them: crystals that touch their own kind shine, and a plate that
/// lands makes a ripple.
class PlatesBoard : public BoardPuzzle<Plates> {
 public:
  static constexpr const char* kEvent = "win_labtable";  // also the pool of its ripples

  explicit PlatesBoard(Game& game) : BoardPuzzle(game, kEvent) {}

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowWin(Callback end) override;
  void MakePlate(int plate);

  void Enter(int plate);
  void Leave(int plate);
  void Press(int plate);
  void Drop(int plate, bool home);

  void PutAll();
  void Shine(int plate, std::optional<bool> lit = std::nullopt);  // else as its crystals touch
  void ShineAround(int plate, std::optional<bool> lit = std::nullopt);
  void Fly(int plate, Callback end);
  void Ripple(int plate);

  int lifted_ = 0;  // the plate in the player's hand
};

}  // namespace game::classroom
