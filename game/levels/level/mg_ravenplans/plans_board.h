#pragma once

#include <optional>
#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/mg_ravenplans/plans.h"

namespace game::ravenplans {

/// The sheets on the desk. One that is solved shows its plan, the raven speaks, and a click turns
/// it away. Only that saves it.
class PlansBoard : public BoardPuzzle<Plans> {
 public:
  explicit PlansBoard(Game& game) : BoardPuzzle(game, "win_ravenplans"), scene_(game.scene) {}

  void Reset() override;
  void Shown() override;
  void Hidden() override;
  std::optional<std::string> GetInfoId() const override;

 private:
  void LayOut() override;
  void BeginSkip() override;
  void Show(Callback end) override;

  // --- the pile (plans_board.cpp)
  Object& Sheet(int level, const std::string& part = "") const;
  void Build();
  void PutAway(int level);
  bool Begin();  // a move: false when none can be made now
  void Check();  // its end
  void Emerge();
  void TurnSheet();
  void ShowResetButton(bool on);

  // --- its sheets (sheets.cpp)
  void SetUpPieces();
  void PressPiece(int piece);
  void ShowPieces(const Callback& end);

  void SetUpFigures();
  void PressFigure(Plans::Cell cell);
  void Select(Plans::Cell cell);
  void Match(Plans::Cell first, Plans::Cell second);
  void ShowFigures(const Callback& end);

  void SetUpPainting();
  void BindPalette();
  void Hover(Object& object, const std::function<void(bool over)>& also);
  void PressPart(int part);
  void ShowPainting(const Callback& end);
  void FollowCursor();
  void StopBrush();
  void PutPaintsAway();

  Scene& scene_;
  std::optional<Plans::Cell> push_;  // the selected figure
  std::optional<int> color_click_;   // on the brush
};

}  // namespace game::ravenplans
