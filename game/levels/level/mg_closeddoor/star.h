#pragma once

#include <array>
#include <bitset>

#include "platform/value.h"

namespace game::closeddoor {

/// A six-pointed star of thirteen circles and twelve triangles, both counted from 0 in reading
/// order. A triangle takes the colour that its three circles share, and keeps it until they share
/// another. All have to be blue.
class Star {
 public:
  enum Colour { kNone, kRed, kGreen, kBlue, kYellow, kStar };
  static constexpr size_t kCircles = 13, kTriangles = 12;
  using Circles = std::bitset<kCircles>;

  Star() { Reset(); }
  void Reset();  // no triangle has a colour yet
  void Solve() { triangles_.fill(kBlue); }
  bool IsWon() const;
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, if no game is ever left like that

  static std::array<size_t, 3> Corners(size_t triangle);  // clockwise

  Colour circle(size_t index) const { return circles_.at(index); }
  Colour triangle(size_t index) const { return triangles_.at(index); }
  void Rotate(size_t triangle);
  /// Colours the triangles whose circles agree, and gives those circles.
  Circles Match();

 private:
  std::array<Colour, kCircles> circles_;
  std::array<Colour, kTriangles> triangles_;
};

}  // namespace game::closeddoor
