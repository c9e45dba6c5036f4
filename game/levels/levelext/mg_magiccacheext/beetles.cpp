#include "game/levels/levelext/mg_magiccacheext/beetles.h"

#include <algorithm>
#include <utility>

namespace game::magiccacheext {
namespace {

constexpr int kSide = 9, kFloor = 0, kWall = 9;
constexpr std::array<Beetles::Cell, Beetles::kBeetles> kFlowers{
    {{1, 6}, {4, 4}, {4, 8}, {6, 2}, {9, 5}}};

Beetles::Cell Beside(Beetles::Cell cell, Beetles::Way way) {
  return {cell.row + (way == Beetles::kDown) - (way == Beetles::kUp),
          cell.column + (way == Beetles::kRight) - (way == Beetles::kLeft)};
}

}  // namespace

void Beetles::Reset() {
  grid_ = {{{9, 9, 0, 0, 0, 0, 0, 9, 9},
            {9, 9, 0, 0, 0, 0, 0, 0, 9},
            {9, 0, 0, 0, 0, 0, 0, 0, 0},
            {0, 0, 0, 0, 1, 6, 0, 0, 0},
            {0, 0, 0, 0, 2, 3, 0, 0, 0},
            {0, 0, 0, 0, 4, 5, 0, 0, 9},
            {9, 0, 0, 0, 0, 0, 0, 9, 9},
            {9, 9, 0, 0, 0, 0, 9, 9, 9},
            {9, 9, 9, 0, 0, 9, 9, 9, 9}}};
}

void Beetles::Solve() {
  if (IsWon()) return;
  for (auto& row : grid_) row.fill(kWall);
  int beetle = 0;
  for (const Cell flower : kFlowers) At(flower) = ++beetle;
}

bool Beetles::IsWon() const {
  return std::ranges::all_of(
      kFlowers, [this](Cell flower) { return Holds(flower) >= 1 && Holds(flower) <= kBeetles; });
}

void Beetles::Load(const engine::Value& saved) {
  Reset();
  Solve();
  if (Save() == saved) return;

  // The pieces go where the save has them, on the true floor; any other difference is damage.
  Reset();
  if (!saved.is_array() || saved.size() != kSide) return;
  Beetles loaded;
  for (int piece = 1; piece <= kButterfly; ++piece) loaded.At(*Find(piece)) = kFloor;
  for (int piece = 1; piece <= kButterfly; ++piece) {
    int row = 0;
    for (const engine::Value& cells : saved) {
      const auto found = std::find(cells.begin(), cells.end(), piece);
      const Cell cell{++row, static_cast<int>(std::distance(cells.begin(), found)) + 1};
      if (found == cells.end() || loaded.Holds(cell) != kFloor) continue;
      loaded.At(cell) = piece;
      break;
    }
    if (!loaded.Find(piece)) return;
  }
  if (loaded.Save() == saved) *this = loaded;
}

int Beetles::Holds(Cell cell) const {
  if (std::min(cell.row, cell.column) < 1 || std::max(cell.row, cell.column) > kSide) return kWall;
  return grid_.at(cell.row - 1).at(cell.column - 1);
}

std::optional<Beetles::Cell> Beetles::Find(int piece) const {
  for (int row = 1; row <= kSide; ++row) {
    for (int column = 1; column <= kSide; ++column) {
      if (Holds({row, column}) == piece) return Cell{row, column};
    }
  }
  return std::nullopt;
}

bool Beetles::CanMove(int piece, Way way) const {
  const std::optional<Cell> cell = Find(piece);
  return cell && Holds(Beside(*cell, way)) == kFloor;
}

void Beetles::Slide(int piece, Way way) {
  while (CanMove(piece, way)) {
    const Cell cell = *Find(piece);
    std::swap(At(cell), At(Beside(cell, way)));
  }
}

}  // namespace game::magiccacheext
