/*
 * Keeps the angles of four pieces and judges whether they fit. Turn moves one piece by a quarter;
 * Join tests them all against kWinAngles and sets the flag that IsWon reads. Saves carry the
 * angles but not that flag.
 */
#include "game/levels/level/rm_castlehall/emblem.h"

#include <cmath>
#include <numbers>

#include "game/levels/common/motion/maths.h"

namespace game::castlehall {
namespace {

constexpr double kQuarter = std::numbers::pi / 2, kTolerance = 0.2;
constexpr std::array<double, Emblem::kPieces> kWinAngles{1.74, -1.74, 0.47, -0.47};
// Four quarters make a full turn, so being 2, 3, 4 and 1 behind leaves 2, 1, 0 and 3 presses to
// make.
constexpr std::array<int, Emblem::kPieces> kQuartersOff{2, 3, 4, 1};  // at the start

}  // namespace

void Emblem::Reset() {
  for (size_t i = 0; i < kPieces; ++i) angles_[i] = kWinAngles[i] - kQuartersOff[i] * kQuarter;
  joined_ = false;
}

void Emblem::Solve() {
  angles_ = kWinAngles;
  joined_ = true;
}

/// An angle is only taken if quarter turns can put it right.
void Emblem::Load(const engine::Value& saved) {
  Reset();
  if (!saved.is_array() || saved.size() != kPieces) return;
  // The checks fill a copy, so one bad entry leaves the whole starting position in place.
  auto angles = angles_;
  for (size_t i = 0; i < kPieces; ++i) {
    if (!saved[i].is_number()) return;
    angles[i] = saved[i].get<double>();
    const double off = std::remainder(angles[i] - kWinAngles[i], kQuarter);
    // The negated comparison also turns away a NaN, which a plain >= would let through.
    if (!(std::abs(off) < kTolerance) || std::abs(angles[i]) > 8 * kQuarter) return;
  }
  angles_ = angles;
}

void Emblem::Turn(size_t piece) { angles_.at(piece) = AngNorm(angle(piece) - kQuarter); }

bool Emblem::IsRight(size_t piece) const {
  return std::abs(AngNorm(angles_[piece]) - AngNorm(kWinAngles[piece])) < kTolerance;
}

bool Emblem::Join() {
  joined_ = true;
  for (size_t i = 0; i < kPieces; ++i) joined_ &= IsRight(i);
  return joined_;
}

}  // namespace game::castlehall
