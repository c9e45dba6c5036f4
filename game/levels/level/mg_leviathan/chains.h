#pragma once

#include <array>
#include <vector>

#include "platform/random.h"
#include "platform/value.h"

namespace game::leviathan {

/// The spell against the leviathan: chains of like symbols are burnt until twelve of each of the
/// four kinds are spent, in seventeen chains at most. The fourth counts only after the third.
class Chains {
 public:
  static constexpr int kSide = 4, kSymbols = 4, kToSpend = 12, kChains = 17;

  /// Rows, columns and symbols are counted from 1; row 1 is at the top.
  struct Cell {
    int row = 0, column = 0;
    friend bool operator==(const Cell&, const Cell&) = default;
  };
  static std::vector<Cell> AllCells();

  struct Fall {
    Cell from, to;
  };
  struct Burnt {
    int symbol = 0;
    std::vector<Cell> cells;
    bool opened = false;    // the fourth symbol counts from now on
    bool retreats = false;  // the last of its kind, for the first time
    std::vector<Fall> falls;
    std::vector<Cell> fresh;
  };

  explicit Chains(engine::Random& random) : random_(&random) { Reset(); }
  void Reset();  // a new deal
  void Solve();
  bool IsWon() const;
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // a new deal, if that is no game still to be won

  int SymbolAt(Cell cell) const { return pole_.at(cell.row - 1).at(cell.column - 1); }
  int Left(int symbol) const { return left_.at(symbol - 1); }
  int chains_left() const { return chains_left_; }
  bool FourthCounts() const { return Left(3) == 0; }

  // The chain that the player draws.
  const std::vector<Cell>& chain() const { return chain_; }
  void Begin(Cell cell) { chain_ = {cell}; }
  /// A like neighbour of its head makes the chain longer, or cuts it back if it is part of it.
  void Reach(Cell cell);
  void Abandon() { chain_.clear(); }
  Burnt Burn();  // nothing happens to fewer than two cells

 private:
  int& At(Cell cell) { return pole_.at(cell.row - 1).at(cell.column - 1); }
  void Refill(Burnt& burnt);

  engine::Random* random_;
  std::array<std::array<int, kSide>, kSide> pole_{};
  std::array<int, kSymbols> left_{};
  int chains_left_ = 0;
  std::vector<Cell> chain_;
};

}  // namespace game::leviathan
