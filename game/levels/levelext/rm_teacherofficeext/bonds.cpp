/*
 * Keeps the rules of the hands puzzle, without drawing. It has two stages, told apart by chips_:
 * while that is empty the lamps are moved until no ropes cross, and BeginChain then fills it for
 * the sliding of chips. Moves change lamps_ at once, but Save writes settled_, which changes when
 * SettleLamps is called.
 */
#include "game/levels/levelext/rm_teacherofficeext/bonds.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game::teacherofficeext {
namespace {

using engine::Point;
using engine::Value;

// The closest two, (69, -90) and (91, -52), lie about 44 apart, just over the 40 that Fits
// demands.
constexpr std::array<Point, Bonds::kLamps> kTangled{{{-58, 31},
                                                     {69, -90},
                                                     {199, 176},
                                                     {-168, -35},
                                                     {91, -52},
                                                     {-157, 91},
                                                     {13, 135},
                                                     {-142, -97},
                                                     {165, 94}}};
// Chip 1 and the empty socket 4 begin where they must end; chips 4, 3 and 2 have to change places.
constexpr Bonds::Chips kChained{4, 1, 3, 2, 0}, kUnchained{2, 1, 4, 3, 0};
constexpr double kEdge = 250;

/// A little shorter at both ends, so that ropes which meet at a lamp don't cross there.
std::pair<Point, Point> Shortened(Point from, Point to) {
  // Takes 0.01 units off each end, whatever the length. The points must differ, or this divides by
  // zero.
  const double part = 0.01 / std::hypot(to.x - from.x, to.y - from.y);
  const double x = (to.x - from.x) * part, y = (to.y - from.y) * part;
  return {{from.x + x, from.y + y}, {to.x - x, to.y - y}};
}

/// Its sign tells on which side of the line from a to b the point lies.
double Side(Point a, Point b, Point point) {
  return (b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x);
}

}  // namespace

void Bonds::Reset() {
  if (chips_) {
    chips_ = kChained;
  } else {
    lamps_ = kTangled;
  }
}

void Bonds::Solve() { chips_ = kUnchained; }

// An empty chips_ equals no arrangement, so the tangle never counts as won.
bool Bonds::IsWon() const { return chips_ == kUnchained; }

Value Bonds::Save() const {
  Value saved = Value::object();
  if (!settled_.is_null()) saved["lamp"] = settled_;
  if (chips_) saved["state"] = *chips_;
  return saved;
}

void Bonds::Load(const Value& saved) {
  *this = Bonds();
  const Value &lamps = engine::Field(saved, "lamp"), &state = engine::Field(saved, "state");
  if (state.is_null()) {
    // A failed LoadLamps may have overwritten lamps_, so Reset puts the first tangle back; chips_
    // is still empty here.
    if (LoadLamps(lamps)) return SettleLamps();
    return Reset();
  }
  settled_ = lamps;
  BeginChain();
  // Keeps an unsolved arrangement of the same five numbers: {4, 1, 0, 2, 3} is taken, while {4, 1,
  // 3, 3, 0} or the solved one leaves the chain at its start.
  if (state.is_array() &&
      std::is_permutation(state.begin(), state.end(), kChained.begin(), kChained.end()) &&
      state != Value(kUnchained)) {
    chips_ = state.get<Chips>();
  }
}

bool Bonds::LoadLamps(const Value& saved) {
  if (!saved.is_array() || saved.size() != kLamps) return false;
  for (int lamp = 0; lamp < kLamps; ++lamp) {
    // A missing coordinate becomes 250, which Fits refuses, and with it the whole save.
    lamps_[lamp] = {engine::AsNumber(engine::Field(saved[lamp], "x")).value_or(kEdge),
                    engine::AsNumber(engine::Field(saved[lamp], "y")).value_or(kEdge)};
  }
  for (int lamp = 0; lamp < kLamps; ++lamp) {
    if (!Fits(lamp, lamps_[lamp])) return false;
  }
  return true;
}

bool Bonds::Fits(int lamp, Point at) const {
  for (int other = 0; other < kLamps; ++other) {
    const double distance = std::hypot(at.x - lamps_[other].x, at.y - lamps_[other].y);
    if (other != lamp && distance <= 2 * kRadius) return false;
  }
  return std::abs(at.x) < kEdge && std::abs(at.y) < kEdge;
}

bool Bonds::MoveLamp(int lamp, Point to) {
  if (!Fits(lamp, to)) return false;
  lamps_[lamp] = to;
  return true;
}

void Bonds::SettleLamps() {
  settled_ = Value::array();
  for (int lamp = 0; lamp < kLamps; ++lamp) {
    // Neighbours are saved counting from 1, so lamp 0 gets 9 and 2.
    settled_.push_back({{"x", lamps_[lamp].x},
                        {"y", lamps_[lamp].y},
                        {"c", {Previous(lamp) + 1, Next(lamp) + 1}},
                        {"r", kRadius},
                        {"light_on", IsFree(lamp) && IsFree(Previous(lamp))}});
  }
}

std::optional<Point> Bonds::Crossing(int rope, int other) const {
  // Neighbouring ropes share a lamp and can't count as crossing.
  if (rope == other || Next(rope) == other || Next(other) == rope) return std::nullopt;
  const auto [a, b] = Shortened(lamps_[rope], lamps_[Next(rope)]);
  const auto [c, d] = Shortened(lamps_[other], lamps_[Next(other)]);
  const double from = Side(c, d, a), to = Side(c, d, b);
  if (from == to || from * to > 0 || Side(a, b, c) * Side(a, b, d) > 0) return std::nullopt;
  // With sides 30 and -10 the crossing lies 30 / 40 = 0.75 of the way from a to b. Equal sides,
  // which would divide by zero, have returned above.
  const double part = from / (from - to);
  return Point{a.x + (b.x - a.x) * part, a.y + (b.y - a.y) * part};
}

bool Bonds::IsFree(int rope) const {
  for (int other = 0; other < kLamps; ++other) {
    if (Crossing(rope, other)) return false;
  }
  return true;
}

bool Bonds::IsUntangled() const {
  for (int rope = 0; rope < kLamps; ++rope) {
    if (!IsFree(rope)) return false;
  }
  return true;
}

void Bonds::BeginChain() { chips_ = kChained; }

int Bonds::Empty() const {
  return static_cast<int>(std::ranges::find(*chips_, 0) - chips_->begin());
}

bool Bonds::CanMove(int socket) const {
  // A chip moves between the pair and the other three: with socket 4 empty, those in 1 and 2 can
  // go.
  const auto in_pair = [](int one) { return one == 1 || one == 2; };  // linked to the other three
  return chips_ && in_pair(socket) != in_pair(Empty());
}

int Bonds::MoveChip(int socket) {
  const int target = Empty();
  std::swap((*chips_)[socket], (*chips_)[target]);
  return target;
}

}  // namespace game::teacherofficeext
