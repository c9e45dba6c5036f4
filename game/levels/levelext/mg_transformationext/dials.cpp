/*
 * Keeps the hours of four big and four small clock hands and judges where they stand. Turn moves
 * one big hand and carries into the small hand of the partner dial; IsLit, IsWon and Hours read
 * the two arrays as it leaves them. Load takes over a saved position only when it passes every
 * check.
 */
#include "game/levels/levelext/mg_transformationext/dials.h"

namespace game::transformationext {
namespace {

constexpr std::array kSectorStart{9, 0, 6, 3};
constexpr int kSector = 3;

bool ReadHours(const engine::Value& saved, int most, std::array<int, Dials::kDials>& hours) {
  if (!saved.is_array() || saved.size() != hours.size()) return false;
  for (size_t i = 0; i < hours.size(); ++i) {
    if (!saved[i].is_number() || saved[i] < 0 || saved[i] > most) return false;
    hours[i] = saved[i].get<int>();
  }
  return true;
}

}  // namespace

void Dials::Solve() {
  big_ = {11, 2, 8, 5};
  small_ = {10, 1, 7, 4};
}

bool Dials::IsLit(Hand hand) const {
  const int into = (hand.big ? big_ : small_).at(hand.dial) - kSectorStart.at(hand.dial);
  return into >= (hand.big ? 1 : 0) && into < kSector;
}

/// A small hand just past its sector is dark, and still counts.
bool Dials::IsWon() const {
  for (int dial = 0; dial < kDials; ++dial) {
    const int into = small_[dial] - kSectorStart[dial];
    if (!IsLit({dial, true}) || into < 0 || into > kSector) return false;
  }
  return true;
}

void Dials::Load(const engine::Value& saved) {
  Reset();
  Dials loaded;
  if (!ReadHours(engine::Field(saved, "big"), 12, loaded.big_) ||
      !ReadHours(engine::Field(saved, "small"), 11, loaded.small_)) {
    return;
  }
  // A turn adds -9 or 3 and a carry shifts by 12, all multiples of 3, so a hand that starts at 4
  // can only stand at 1, 4, 7 or 10.
  for (int dial = 0; dial < kDials; ++dial) {
    if (loaded.big_[dial] % kRight != big_[dial] % kRight) return;  // no turn changes that
  }
  if (!loaded.IsWon() && loaded.Save() == saved) *this = loaded;
}

void Dials::Turn(int couple, int hours) {
  int &big = big_.at(couple), &small = small_.at(Partner(couple));
  big += hours;
  // From 9, a turn by 3 gives 12, kept as 0 with the small hand one on; a turn by -9 gives 0, kept
  // as 12 with it one back. Hours adds big / 12, so both come out right.
  const int carry = big <= 0 ? -1 : big >= 12 ? 1 : 0;
  big -= 12 * carry;
  small = (small + carry + 12) % 12;
}

double Dials::Hours(Hand hand) const {
  const int big = big_.at(hand.Couple());
  return hand.big ? big : small_.at(hand.dial) + big / 12.0;
}

}  // namespace game::transformationext
