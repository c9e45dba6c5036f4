/*
 * Holds the rules of the plates puzzle: where each plate lies, which crystals touch, when the
 * board is won and how it is saved. The drawing in kMap is read once into designs, and a plate's
 * number is its place in reading order, counted from 1. cells_ holds the current cell for each
 * number, and moves are swaps, so no two plates come to share a cell. Reset and Load both start
 * from the solved board and swap from there.
 */
#include "game/levels/level/rm_class/plates.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "game/levels/common/motion/maths.h"

namespace game::classroom {
namespace {

using engine::Value;

// Solved. O is a plate, L would be a locked one; a digit beside it is a crystal of that kind.
constexpr std::array<std::string_view, 19> kMap{"                             ",  //
                                                "              O              ",  //
                                                "            33 33            ",  //
                                                "           O     O           ",  //
                                                "         33       33         ",  //
                                                "        O     O     O        ",  //
                                                "      11 11       22 22      ",  //
                                                "     O     O     O     O     ",  //
                                                "   11       11 22       22   ",  //
                                                "  O     O     O     O     O  ",  //
                                                "   11       11 22       22   ",  //
                                                "     O     O     O     O     ",  //
                                                "      11 11       22 22      ",  //
                                                "        O     O     O        ",  //
                                                "         33       33         ",  //
                                                "           O     O           ",  //
                                                "            33 33            ",  //
                                                "              O              ",  //
                                                "                             "};

struct Way {
  int down, right;
};
// Sides 1 to 6 run up right, up, up left, down left, down, down right. Opposite sides are three
// apart, which IsLinked relies on.
constexpr std::array<Way, Plates::kSides> kWays{
    {{-1, 1}, {-1, 0}, {-1, -1}, {1, -1}, {1, 0}, {1, 1}}};

// Applied from first to last, and the order matters, because the pairs share plates. The first
// swap sends plate 1 to the home of 12, and the second brings it from there to the home of 2.
// Plate 13 is not listed, so it starts at home in the middle.
constexpr std::array<std::pair<int, int>, 21> kShuffle{
    {{12, 1},  {1, 2},   {2, 4},   {4, 7},   {7, 14},  {14, 23}, {23, 20},
     {20, 21}, {21, 25}, {25, 24}, {24, 22}, {22, 19}, {19, 8},  {8, 10},
     {10, 15}, {15, 9},  {3, 5},   {6, 3},   {16, 11}, {11, 17}, {17, 18}}};

constexpr double kReach = 40;  // of a drop, from the middle of a cell

// Throws outside the map. The blank border lets the outermost plates look past their edge without
// that.
char Sign(int row, int column) {
  return kMap.at(static_cast<size_t>(row)).at(static_cast<size_t>(column));
}

}  // namespace

const std::vector<Plates::Design>& Plates::Designs() {
  static const std::vector<Design> designs = [] {
    std::vector<Design> read;
    // Plates are drawn on odd rows and on every third column from 2. The one at row 5, column 8
    // gets the cell (3, 3), and its crystals are 3, 0, 0, 1, 0, 1.
    for (int row = 1; row < std::ssize(kMap); row += 2) {
      for (int column = 2; column < std::ssize(kMap.front()); column += 3) {
        if (Sign(row, column) == ' ') continue;
        Design design{{(row + 1) / 2, (column + 1) / 3}, Sign(row, column) == 'L'};
        std::ranges::transform(kWays, design.crystals.begin(), [&](Way way) {
          const char sign = Sign(row + way.down, column + way.right);
          return sign == ' ' ? 0 : sign == '|' ? 1 : sign - '0';
        });
        read.push_back(design);
      }
    }
    return read;
  }();
  return designs;
}

// Plate and side count from 1, and a 0 for either throws. The result is 0 where the side has no
// crystal.
int Plates::Crystal(int plate, int side) {
  return Designs().at(static_cast<size_t>(plate - 1)).crystals.at(static_cast<size_t>(side - 1));
}

bool Plates::IsLocked(int plate) { return Designs().at(static_cast<size_t>(plate - 1)).locked; }

void Plates::Solve() { std::ranges::transform(Designs(), cells_.begin(), &Design::home); }

// Made of swaps from the solved board, so the start can be solved by swapping.
void Plates::Reset() {
  Solve();
  for (const auto& [a, b] : kShuffle) Swap(a, b);
}

void Plates::Swap(int a, int b) {
  std::swap(cells_.at(static_cast<size_t>(a - 1)), cells_.at(static_cast<size_t>(b - 1)));
}

// Returns 0 for an empty cell or one off the board, which is why plates are numbered from 1.
int Plates::At(Cell cell) const {
  const auto found = std::ranges::find(cells_, cell);
  return found == cells_.end() ? 0 : static_cast<int>(found - cells_.begin()) + 1;
}

int Plates::Neighbour(int plate, int side) const {
  const Cell cell = CellOf(plate);
  const Way way = kWays.at(static_cast<size_t>(side - 1));
  // Straight up or down the next cell is two rows away, and slantwise it is one row and one
  // column. From (3, 5), side 2 leads to (1, 5) and side 3 to (2, 4).
  return At({cell.row + way.down * (way.right == 0 ? 2 : 1), cell.column + way.right});
}

bool Plates::IsLinked(int plate, int side, int lifted) const {
  const int kind = Crystal(plate, side), other = Neighbour(plate, side);
  if (kind == 0 || other == 0 || plate == lifted || other == lifted) return false;
  // Turns a side into the opposite one: 1 becomes 4, and 6 becomes 3.
  return Crystal(other, (side + 2) % kSides + 1) == kind;
}

// Asks whether the crystals match, not whether the plates are at home. Plates 3 and 23 carry the
// same crystals, so the board is also won with those two exchanged.
bool Plates::IsWon() const {
  for (int plate = 1; plate <= kCount; ++plate) {
    for (int side = 1; side <= kSides; ++side) {
      if (Crystal(plate, side) != 0 && !IsLinked(plate, side)) return false;
    }
  }
  return true;
}

Point Plates::PointOf(int plate) const {
  // The middle cell (5, 5) lies at (0, 2). Neighbours are about 58 apart in all six directions.
  return {-250.0 + 50 * CellOf(plate).column, -143.0 + 29 * CellOf(plate).row};
}

/// Of two that are equally near, the one that is read first.
std::optional<int> Plates::PlateNear(Point point) const {
  std::optional<int> nearest;
  double least = 0;
  // Goes through the cells in reading order, whichever plate lies there now. The circles of
  // neighbours overlap, as a reach of 40 is more than half of 58, so the distances have to be
  // compared.
  for (const Design& design : Designs()) {
    const int plate = At(design.home);
    const auto [near, distance] = PointWithCircle(point, PointOf(plate), kReach);
    if (!near || (nearest && distance >= least)) continue;
    nearest = plate;
    least = distance;
  }
  return nearest;
}

// Writes the whole square grid, with false where no plate lies. Homes count from 1, so the first
// row and column hold nothing but false.
Value Plates::Save() const {
  Value grid = Value::array();
  for (int row = 0; row < kSize; ++row) {
    Value& cells = grid.emplace_back(Value::array());
    for (int column = 0; column < kSize; ++column) {
      const int plate = At({row, column});
      cells.push_back(plate == 0 ? Value(false) : Value(plate));
    }
  }
  return {{"lvl", 1}, {"state", Value::array({grid})}};
}

void Plates::Load(const Value& saved) {
  Solve();
  for (const Design& design : Designs()) {
    const auto path = Value::json_pointer("/state/0") / static_cast<size_t>(design.home.row) /
                      static_cast<size_t>(design.home.column);
    const double plate = saved.contains(path) ? engine::AsNumber(saved.at(path)).value_or(0) : 0;
    // Brings the saved plate to this cell and sends the one that was there to its old place. A
    // missing or impossible number is passed over. A number that occurs twice or has a fraction
    // gives a board that differs from the saved one, and the comparison below then resets it.
    if (InBorders(plate, 1, kCount)) Swap(At(design.home), static_cast<int>(plate));
  }
  // A won board is never saved, and would wait for a move that spoils it.
  if (Save() != saved || IsWon()) Reset();
}

}  // namespace game::classroom
