#include "game/levels/level/mg_closeddoor/star.h"

#include <algorithm>
#include <span>

namespace game::closeddoor {
namespace {

using engine::Value;

//       0
//  1  2   3  4
//    5  6  7
//  8  9  10 11
//      12
constexpr std::array<std::array<size_t, 3>, Star::kTriangles> kCorners{{{0, 3, 2},
                                                                        {1, 2, 5},
                                                                        {2, 6, 5},
                                                                        {2, 3, 6},
                                                                        {3, 7, 6},
                                                                        {3, 4, 7},
                                                                        {5, 9, 8},
                                                                        {5, 6, 9},
                                                                        {6, 10, 9},
                                                                        {6, 7, 10},
                                                                        {7, 11, 10},
                                                                        {9, 10, 12}}};

Value InRows(std::span<const Star::Colour> colours, std::initializer_list<size_t> lengths) {
  Value rows;
  for (const size_t length : lengths) {
    Value& row = rows.emplace_back();
    for (const int colour : colours.first(length)) row.push_back(colour);
    colours = colours.subspan(length);
  }
  return rows;
}

/// Takes what it can; the shape of the rows is for the caller to test.
void FromRows(const Value& rows, std::span<Star::Colour> colours, Star::Colour last) {
  size_t next = 0;
  for (const Value& row : rows) {
    for (const Value& code : row) {
      for (int colour = Star::kNone; colour <= last && next < colours.size(); ++colour) {
        if (code == colour) colours[next] = static_cast<Star::Colour>(colour);
      }
      ++next;
    }
  }
}

}  // namespace

void Star::Reset() {
  circles_ = {kBlue,   kGreen, kGreen, kYellow, kYellow, kGreen, kStar,
              kYellow, kBlue,  kRed,   kRed,    kBlue,   kRed};
  triangles_.fill(kNone);
}

bool Star::IsWon() const {
  return std::ranges::all_of(triangles_, [](Colour colour) { return colour == kBlue; });
}

Value Star::Save() const {
  return {{"star", InRows(circles_, {1, 4, 3, 4, 1})},
          {"triangle", InRows(triangles_, {1, 5, 5, 1})}};
}

void Star::Load(const Value& saved) {
  Reset();
  Star loaded;
  FromRows(engine::Field(saved, "star"), loaded.circles_, kStar);
  FromRows(engine::Field(saved, "triangle"), loaded.triangles_, kYellow);
  if (loaded.Save() != saved || !std::ranges::is_permutation(loaded.circles_, circles_)) return;
  Star lit = loaded;
  lit.Match();
  if (!lit.IsWon()) *this = loaded;
}

std::array<size_t, 3> Star::Corners(size_t triangle) { return kCorners.at(triangle); }

void Star::Rotate(size_t triangle) {
  const auto [a, b, c] = Corners(triangle);
  std::swap(circles_[a], circles_[b]);
  std::swap(circles_[a], circles_[c]);
}

Star::Circles Star::Match() {
  Circles matched;
  for (size_t triangle = 0; triangle < kTriangles; ++triangle) {
    const auto [a, b, c] = Corners(triangle);
    if (circles_[a] != circles_[b] || circles_[a] != circles_[c]) continue;
    triangles_[triangle] = circles_[a];
    matched.set(a).set(b).set(c);
  }
  return matched;
}

}  // namespace game::closeddoor
