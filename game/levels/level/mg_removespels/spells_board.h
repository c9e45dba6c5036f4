#pragma once

#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/mg_removespels/spells.h"

namespace game::removespels {

/// The animation of a scroll in its slot.
inline std::string Scroll(int level) {
  return "anm_removespels_anm_scroll_" + std::to_string(level);
}

/// The paper of one scroll at a time floats over the buttons.
class SpellsBoard : public BoardPuzzle<Spells> {
 public:
  explicit SpellsBoard(Game& game) : BoardPuzzle(game, "win_removespels") {}

  Act Begin();                  // with the last scroll
  void ShowUndone(int levels);  // so many scrolls shine

 private:
  void LayOut() override;
  void Show(Callback end) override;
  void ShowWin(Callback end) override;

  void Press(int button);

  void BuildButtons();
  void BuildField();
  void LightSpots(Spells::Field which);
  void Float();

  // The paper of the present level leaves its scroll, and goes back.
  void BringOut(Callback end);
  void PutBack(Callback end);
  double FlyPaper(Point to, double scale, Callback end);

  std::string Paper() const;
  std::string Holder() const;  // its place in the scroll
  std::string Field() const;
  std::string SpotOf(size_t cell) const;
};

}  // namespace game::removespels
