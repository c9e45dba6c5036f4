#pragma once

#include <string>
#include <vector>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/level/mg_leviathan/chains.h"

namespace game::leviathan {

/// The scroll as the player sees it: lightning links what he draws through, the chain burns, the
/// rest falls, and the leviathan answers.
class ChainsBoard : public BoardPuzzle<Chains> {
 public:
  explicit ChainsBoard(Game& game)
      : BoardPuzzle(game, "win_leviathan", Chains(game.engine.random)) {}

  void Reset() override;

 private:
  void LayOut() override;
  void Show(Callback end) override { end(); }  // a skip leaves the symbols as they lie
  void ShowWin(Callback end) override;

  void MakeCell(Chains::Cell cell);
  Object& Make(const std::string& name, engine::Kind kind, const std::string& picture, Point at);
  void Dress();

  void Drag(Point pointer);
  void Drop();
  void ShowLinks();

  void Burn();
  void ShowCount(const Chains::Burnt& burnt);
  void Deal();
  void BurnCells(const Chains::Burnt& burnt, double fade);
  void Refill(const Chains::Burnt& burnt);
  void Slide(Object& symbol, double y, Callback end = {});

  int links_ = 0;  // that are shown
};

}  // namespace game::leviathan
