#pragma once

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/rm_mysteryroom/vessels.h"

namespace game::mysteryroom {

/// Each vessel has a light that tells when its level is right, and a gauge out in the aquarium.
class VesselsBoard : public BoardPuzzle<Vessels> {
 public:
  explicit VesselsBoard(Game& game);

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowReset(Callback end) override;
  void ShowSkip(Callback end) override;
  void ShowWin(Callback end) override;

  void Press(size_t plate);
  void Flow(double seconds, Callback end);  // to the levels; then lights and gauges follow
  double Share(size_t vessel) const { return rules_.level(vessel) / double{Vessels::kFull}; }

  bool skipped_ = false;
};

}  // namespace game::mysteryroom
