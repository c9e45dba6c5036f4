#pragma once

#include <array>
#include <vector>

#include "platform/value.h"

namespace game::ravenplans {

/// The raven's three plans, one sheet on the other: pieces to turn upright, figures to take away in
/// pairs, and a picture to paint. Everything is counted from 1.
class Plans {
 public:
  static constexpr int kSheets = 3, kPieces = 12, kParts = 12, kColours = 7;

  struct Cell {
    int layer = 0, row = 0, column = 0;
    friend bool operator==(const Cell&, const Cell&) = default;
  };

  Plans() { Reset(); }
  void Reset();  // every sheet; the level stays
  void Solve() { level_ = kSheets + 1; }
  bool IsWon() const { return level_ > kSheets; }
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, if no game can have left that

  int level() const { return level_; }
  bool IsSheetSolved() const;  // and not yet turned
  void SolveSheet();
  void TurnSheet();

  double Angle(int piece) const;
  void TurnPiece(int piece);  // it swings two steps to either side

  static std::vector<Cell> Cells();  // that hold a figure at the start
  static int FirstFigure(Cell cell);
  int Figure(Cell cell) const;  // 0: gone
  bool IsPair(Cell a, Cell b) const;
  void TakePair(Cell a, Cell b);

  int Colour(int part) const;  // 0: none yet
  void Paint(int part, int colour);

  using Figures = std::array<std::array<std::array<int, 3>, 6>, 2>;

 private:
  /// In whole steps, so that an angle comes back from a save bit for bit.
  struct Piece {
    int steps = 0, way = 1;
    void TurnRoundAtEnd();
  };
  void LoadPieces(const engine::Value& saved);
  bool LoadFigures(const engine::Value& saved);  // false: one has lost its partner
  void LoadColours(const engine::Value& saved);

  int level_ = 1;
  std::array<Piece, kPieces> pieces_;
  Figures figures_{};
  std::array<int, kParts> colours_{};
};

}  // namespace game::ravenplans
