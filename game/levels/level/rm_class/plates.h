#pragma once

#include <array>
#include <optional>
#include <vector>

#include "platform/geometry.h"
#include "platform/value.h"

namespace game::classroom {

/// The lid of the crystal box: six-sided plates with crystals on some of their sides. Any two can
/// change places, until every crystal touches one of its kind.
///
/// Plates are counted from 1, and so are their sides: against the clock from the upper right.
class Plates {
 public:
  static constexpr int kCount = 25, kSides = 6;

  Plates() { Reset(); }
  void Reset();
  void Solve();
  bool IsWon() const;
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, if that is no layout of these plates

  static int Crystal(int plate, int side);  // its kind, 0 for none
  static bool IsLocked(int plate);

  /// A plate that is lifted touches nothing.
  bool IsLinked(int plate, int side, int lifted = 0) const;
  int Neighbour(int plate, int side) const;  // 0 for none
  engine::Point PointOf(int plate) const;
  std::optional<int> PlateNear(engine::Point point) const;
  void Swap(int a, int b);

 private:
  static constexpr int kSize = 11;
  struct Cell {
    int row = 0, column = 0;  // from 0; a column has a cell in every other row
    friend bool operator==(const Cell&, const Cell&) = default;
  };
  struct Design {
    Cell home;
    bool locked = false;
    std::array<int, kSides> crystals{};
  };
  static const std::vector<Design>& Designs();

  int At(Cell cell) const;
  Cell CellOf(int plate) const { return cells_.at(static_cast<size_t>(plate - 1)); }

  std::array<Cell, kCount> cells_;  // by plate
};

}  // namespace game::classroom
