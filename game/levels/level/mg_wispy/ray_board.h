#pragma once

#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/mg_wispy/rays.h"
#include "game/levels/level/mg_wispy/wisps.h"

namespace game::wispy {

/// The nodes of a level rise from behind their flaps, and sink again when its latch is open.
class RayBoard : public BoardPuzzle<Rays> {
 public:
  explicit RayBoard(Game& game) : BoardPuzzle(game, "win_wispy"), wisps_(game) {}

  void DismissWisps() { wisps_.Dismiss(); }

 private:
  using Node = Rays::Node;
  using Way = Rays::Way;

  void LayOut() override;
  void BeginSkip() override;
  void Show(Callback end) override;

  std::string Root() const;
  std::string Name(const std::string& kind, int id) const;
  std::string Arrow(int id, Way way) const;
  std::string Ray(int id, Way way) const;
  std::vector<Node> Numbered() const;  // all but the exits, which have no objects

  void BuildLevel();
  void BuildWay(int id, Way way);
  void Combine(int id, bool on);

  void Press(int id, Way way);
  void FinishLevel(Callback end);

  void ShowNumbers(bool at_once);
  void FitInput(int id, Way way);
  double RayScale(int id, Way way, Point head) const;
  Act FlyArrow(int id, Way way, Point to, int ease);
  Act ShowLevel(bool on);
  Act Rise(const Node& node);
  Act Sink(const Node& node);
  Act Shade(int id, bool bright);

  Wisps wisps_;
};

}  // namespace game::wispy
