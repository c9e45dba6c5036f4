#include "game/levels/level/mg_greenhousegate/stars.h"

#include <algorithm>
#include <cstdlib>

namespace game::greenhousegate {
namespace {

using engine::Field;
using engine::Value;

/// Takes over numbers where the saved lists have the same shape as these, and where `fixed` stands
/// in the same places.
bool ReadOver(const Value& saved, int& number, int fixed, int low) {
  if (number == fixed) return saved == fixed;
  if (!saved.is_number_integer() || (saved != low && saved != low + 1)) return false;
  number = saved;
  return true;
}

template <typename T, size_t N>
bool ReadOver(const Value& saved, std::array<T, N>& list, int fixed, int low) {
  if (!saved.is_array() || saved.size() != N) return false;
  for (size_t i = 0; i < N; ++i) {
    if (!ReadOver(saved[i], list[i], fixed, low)) return false;
  }
  return true;
}

}  // namespace

void Stars::Reset() {
  // clang-format off
  elements_ = {Board{{{0, 1, 9, 9, 9, 0, 1},
                      {0, 1, 9, 1, 1, 0, 1},
                      {9, 0, 1, 0, 9, 1, 0},
                      {9, 0, 9, 0, 1, 0, 0},
                      {9, 9, 9, 9, 9, 9, 9}}},
               Board{{{0, 0, 1, 1, 1, 0, 0},
                      {0, 9, 1, 1, 1, 9, 0},
                      {0, 9, 1, 1, 1, 9, 0},
                      {0, 0, 1, 9, 1, 0, 0},
                      {9, 9, 9, 9, 9, 9, 9}}},
               Board{{{9, 1, 0, 1, 1, 9, 9},
                      {9, 1, 1, 1, 1, 9, 9},
                      {9, 9, 1, 1, 1, 0, 9},
                      {9, 9, 1, 1, 1, 9, 9},
                      {9, 9, 1, 9, 9, 9, 9}}}};
  // clang-format on
  lights_ = {Lights{0, 0, 1, 1, 1, 0, 1, 1, 0, 1, 1, 1, 0, 0, 0},
             Lights{0, 0, 1, 1, 1, 0, 1, 1, 1, 1, 0, 1, 1, 1, 0},
             Lights{1, 1, 1, 1, 0, 1, 1, 1, 1, 1, 0, 1, 1, 1, 1}};
}

void Stars::Solve() {
  level_ = kLevels;
  LightAll();
}

Value Stars::Save() const {
  return {{"level", level_}, {"lights", lights_}, {"elements", elements_}};
}

void Stars::Load(const Value& saved) {
  *this = Stars();
  Stars read;
  const Value& level = Field(saved, "level");
  if (!level.is_number_integer() || level < 1 || level > kLevels ||
      !ReadOver(Field(saved, "elements"), read.elements_, kWall, kHole) ||
      !ReadOver(Field(saved, "lights"), read.lights_, kUnused, kDark)) {
    return;
  }
  read.level_ = level;
  // What is still to be played needs a jump for each dark light.
  for (int l = read.level_ - 1; l < kLevels; ++l) {
    const auto dark = std::ranges::count(read.lights_[l], kDark);
    std::ptrdiff_t stars = 0;
    for (const auto& row : read.elements_[l]) stars += std::ranges::count(row, kStar);
    if (dark == 0 || stars != dark + 1) return;
  }
  *this = read;
}

Stars::Cell Stars::Between(Cell from, Cell to) {
  return {(from.row + to.row) / 2, (from.column + to.column) / 2};
}

bool Stars::CanJump(Cell from, Cell to) const {
  const int down = std::abs(to.row - from.row), across = std::abs(to.column - from.column);
  return down + across == 2 && down != 1 && At(from) == kStar && At(Between(from, to)) == kStar &&
         At(to) == kHole;
}

int Stars::Jump(Cell from, Cell to) {
  Put(from, kHole);
  Put(Between(from, to), kHole);
  Put(to, kStar);
  Lights& lights = lights_[level_ - 1];
  const auto next = std::ranges::find(lights, kDark);
  *next = kLit;
  return static_cast<int>(next - lights.begin()) + 1;
}

void Stars::LightAll() { std::ranges::replace(lights_[level_ - 1], kDark, kLit); }

bool Stars::IsLevelWon() const { return std::ranges::count(lights_[level_ - 1], kDark) == 0; }

}  // namespace game::greenhousegate
