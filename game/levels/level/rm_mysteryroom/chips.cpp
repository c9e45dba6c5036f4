/*
 * Keeps a five by five board as one string, row by row, and applies the rules of the sliding chips
 * to it. A move swaps a chip with an empty cell, so the characters stay the same set and a chip is
 * found by searching for its digit. A win is judged by comparing positions with the answer, and a
 * saved board replaces the start only after passing checks against it.
 */
#include "game/levels/level/rm_mysteryroom/chips.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace game::mysteryroom {
namespace {

constexpr int kSide = 5;
constexpr char kEmpty = '0', kStud = 'B';
constexpr std::string_view kStartCells =
    "50071"
    "6B000"
    "B00B0"
    "40B00"
    "B0023";
constexpr std::string_view kAnswerCells =
    "00000"
    "1B000"
    "B20B7"
    "30B60"
    "B4500";

size_t Find(std::string_view cells, int chip) { return cells.find(static_cast<char>('0' + chip)); }
size_t Index(int row, int column) { return static_cast<size_t>(row * kSide + column); }

engine::Value Saved(char cell) {
  return cell == kStud ? engine::Value("B") : engine::Value(cell - kEmpty);
}

}  // namespace

void Chips::Reset() { cells_ = kStartCells; }

void Chips::Solve() { cells_ = kAnswerCells; }

Chips::Cell Chips::CellOf(int chip) const {
  const int index = static_cast<int>(Find(cells_, chip));
  return {index / kSide, index % kSide};
}

// Both bounds are tested before the lookup: column 5 of row 0 would otherwise read index 5, the
// first cell of row 1. Studs and other chips block alike, since only '0' counts as free.
bool Chips::CanMove(int chip, const Way& way) const {
  const int row = CellOf(chip).row + way.down, column = CellOf(chip).column + way.right;
  return row >= 0 && row < kSide && column >= 0 && column < kSide &&
         cells_[Index(row, column)] == kEmpty;
}

void Chips::Move(int chip, const Way& way) {
  if (!CanMove(chip, way)) return;
  const auto [row, column] = CellOf(chip);
  std::swap(cells_[Index(row, column)], cells_[Index(row + way.down, column + way.right)]);
}

// Counts in chip order and stops at the first miss: with 1, 2 and 7 home but 3 elsewhere, the
// result is 2.
int Chips::Chain() const {
  int home = 0;
  while (home < kCount && Find(cells_, home + 1) == Find(kAnswerCells, home + 1)) ++home;
  return home;
}

engine::Value Chips::Save() const {
  engine::Value rows;
  for (size_t i = 0; i < cells_.size(); ++i) rows[i / kSide].push_back(Saved(cells_[i]));
  return rows;
}

void Chips::Load(const engine::Value& saved) {
  // With the reset done first, each early return below leaves the start board.
  Reset();
  if (!saved.is_array() || saved.size() != kSide) return;
  std::string cells;
  for (const engine::Value& row : saved) {
    if (!row.is_array() || row.size() != kSide) return;
    for (const engine::Value& cell : row) {
      const auto known = std::ranges::find(kStartCells, cell, Saved);
      if (known == kStartCells.end()) return;
      // The size so far is the index of the cell being read, so studs have to sit exactly where
      // the start board has them.
      if ((*known == kStud) != (kStartCells[cells.size()] == kStud)) return;
      cells += *known;
    }
  }
  // The winning move is never saved.
  if (std::ranges::is_permutation(cells, kStartCells) && cells != kAnswerCells) cells_ = cells;
}

}  // namespace game::mysteryroom
