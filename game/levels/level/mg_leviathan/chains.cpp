#include "game/levels/level/mg_leviathan/chains.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace game::leviathan {
namespace {

using engine::Value;

/// False unless the list has as many whole numbers, all within the bounds.
template <size_t kCount>
bool ReadNumbers(const Value& list, int least, int most, std::array<int, kCount>& numbers) {
  if (!list.is_array() || list.size() != kCount) return false;
  for (size_t i = 0; i < kCount; ++i) {
    if (!list[i].is_number() || list[i] < least || list[i] > most) return false;
    numbers[i] = list[i].get<int>();
  }
  return list == Value(numbers);
}

}  // namespace

std::vector<Chains::Cell> Chains::AllCells() {
  std::vector<Cell> cells;
  for (int row = 1; row <= kSide; ++row) {
    for (int column = 1; column <= kSide; ++column) cells.push_back({row, column});
  }
  return cells;
}

void Chains::Reset() {
  for (const Cell cell : AllCells()) At(cell) = random_->Whole(1, kSymbols);
  left_.fill(kToSpend);
  chains_left_ = kChains;
  chain_.clear();
}

void Chains::Solve() { left_.fill(0); }

bool Chains::IsWon() const { return std::ranges::count(left_, 0) == kSymbols; }

void Chains::Reach(Cell cell) {
  if (chain_.empty()) return;
  const Cell head = chain_.back();
  const bool near = std::abs(cell.row - head.row) <= 1 && std::abs(cell.column - head.column) <= 1;
  if (!near || SymbolAt(cell) != SymbolAt(head)) return;
  chain_.erase(std::ranges::find(chain_, cell), chain_.end());
  chain_.push_back(cell);
}

Chains::Burnt Chains::Burn() {
  Burnt burnt{.cells = std::exchange(chain_, {})};
  if (burnt.cells.size() < 2) return {};
  burnt.symbol = SymbolAt(burnt.cells.front());
  int& left = left_.at(burnt.symbol - 1);
  if (left > 0 && (burnt.symbol != 4 || FourthCounts())) {
    left = std::max(left - static_cast<int>(burnt.cells.size()), 0);
    burnt.retreats = left == 0;
    burnt.opened = left == 0 && burnt.symbol == 3;
  }
  --chains_left_;
  Refill(burnt);
  return burnt;
}

void Chains::Refill(Burnt& burnt) {
  for (const Cell cell : burnt.cells) At(cell) = 0;
  for (int column = 1; column <= kSide; ++column) {
    int lowest_free = kSide;
    for (int row = kSide; row >= 1; --row) {
      const Cell from{row, column}, to{lowest_free, column};
      if (At(from) == 0) continue;
      if (from != to) burnt.falls.push_back({from, to});
      std::swap(At(from), At(to));
      --lowest_free;
    }
    for (int row = 1; row <= lowest_free; ++row) {
      At({row, column}) = random_->Whole(1, kSymbols);
      burnt.fresh.push_back({row, column});
    }
  }
}

// --- a save also tells what follows from the counters

Value Chains::Save() const {
  Value moves = left_, check = Value::array();
  moves.push_back(chains_left_);
  for (const int left : left_) check.push_back(left == 0);
  return {{"pole", pole_}, {"moves", moves}, {"four_element", FourthCounts()}, {"check", check}};
}

void Chains::Load(const Value& saved) {
  const Value& pole = engine::Field(saved, "pole");
  std::array<int, kSymbols + 1> moves{};
  bool sound = pole.is_array() && pole.size() == kSide &&
               ReadNumbers(engine::Field(saved, "moves"), 0, kChains, moves);
  for (size_t row = 0; sound && row < kSide; ++row) {
    sound = ReadNumbers(pole[row], 1, kSymbols, pole_[row]);
  }
  std::copy_n(moves.begin(), kSymbols, left_.begin());
  chains_left_ = moves.back();
  if (!sound || IsWon() || chains_left_ == 0 || std::ranges::max(left_) > kToSpend) Reset();
}

}  // namespace game::leviathan
