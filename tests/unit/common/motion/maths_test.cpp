/*
 * Tests the plain geometry of the motion code and two table helpers, without a game or a scene.
 * Points lie in screen coordinates, where y grows downwards, while angles grow counterclockwise as
 * seen on the screen. Functions that may find nothing return an optional, and most cases of that
 * kind go through one helper that compares presence first and coordinates after.
 */
#include "game/levels/common/motion/maths.h"

#include <gtest/gtest.h>

#include <numbers>

#include "game/levels/common/puzzle/tables.h"

namespace game {
namespace maths_test {

constexpr double kPi = std::numbers::pi;

void ExpectPoint(const std::optional<Point>& found, std::optional<Point> wanted) {
  // A failed assertion leaves just this helper, which is enough to keep the lines below from
  // reading an empty value.
  ASSERT_EQ(found.has_value(), wanted.has_value());
  if (!found) return;
  EXPECT_NEAR(found->x, wanted->x, 1e-6);
  EXPECT_NEAR(found->y, wanted->y, 1e-6);
}

TEST(Maths, Angles) {
  EXPECT_NEAR(AngNorm(-kPi / 2), 3 * kPi / 2, 1e-12);
  EXPECT_NEAR(AngNorm(5 * kPi), kPi, 1e-12);
  EXPECT_EQ(AngNorm(2 * kPi), 0);
  // Adding a full turn to so small a negative number rounds to exactly 2 pi, which lies outside
  // the range from 0 up to but without 2 pi.
  EXPECT_LT(AngNorm(-1e-20), 2 * kPi);
  // The first angle is moved by a whole turn if that brings it nearer to the second: 0.1 becomes
  // about 6.383, which is 0.183 from 6.2 instead of 6.1.
  EXPECT_NEAR(AngCloser(0.1, 6.2), 0.1 + 2 * kPi, 1e-12);
  EXPECT_NEAR(AngCloser(6.2, 0.1), 6.2 - 2 * kPi, 1e-12);
  EXPECT_EQ(AngCloser(1, 2), 1);

  // Up, with negative y, is a quarter turn. Right gives a full turn rather than 0, which is left
  // for two points that coincide.
  struct {
    Point to;
    double ang;
  } const kDirections[] = {
      {{10, 0}, 2 * kPi},     {{0, -10}, kPi / 2},       {{-10, 0}, kPi}, {{0, 10}, 3 * kPi / 2},
      {{10, -10}, kPi / 4},   {{-10, -10}, 3 * kPi / 4}, {{0, 0}, 0},     {{-10, 10}, 5 * kPi / 4},
      {{10, 10}, 7 * kPi / 4}};
  for (const auto& [to, ang] : kDirections) {
    EXPECT_NEAR(AngGip({}, to).first, ang, 1e-12) << to.x << " " << to.y;
    EXPECT_NEAR(AngGip({}, to).second, Len(to), 1e-12);
  }
  EXPECT_EQ(Clamp(2, 3, 1), 1);  // the upper end goes first
}

TEST(Maths, LinesCross) {
  struct {
    Point a1, a2, b1, b2;
    // What is wanted for lines without ends, and for stretches that must both contain the
    // crossing. The two differ in the last row, where the lines meet at (5, 5) but the first
    // stretch ends at (1, 1).
    std::optional<Point> line, stretch;
  } const kCases[] = {
      {{0, 0}, {10, 10}, {0, 10}, {10, 0}, Point{5, 5}, Point{5, 5}},
      {{0, 0}, {10, 0}, {10, 0}, {15, 8}, Point{10, 0}, Point{10, 0}},  // end to end
      {{0, 0}, {10, 0}, {0, 5}, {10, 5}, {}, {}},
      {{3, 0}, {3, 9}, {7, 0}, {7, 9}, {}, {}},
      {{3, 0}, {3, 9}, {0, 4}, {9, 4}, Point{3, 4}, Point{3, 4}},
      {{0, 0}, {1, 1}, {0, 10}, {10, 0}, Point{5, 5}, {}},
  };
  for (const auto& each : kCases) {
    ExpectPoint(LineWithLine(each.a1, each.a2, each.b1, each.b2, false), each.line);
    ExpectPoint(LineWithLine(each.a1, each.a2, each.b1, each.b2, true), each.stretch);
    // For stretches, the order of the two must not matter.
    ExpectPoint(LineWithLine(each.b1, each.b2, each.a1, each.a2, true), each.stretch);
  }
}

// A flat stretch has a box without height, which a rounded crossing must not miss.
TEST(Maths, NoCrossingOfAFlatStretchIsMissed) {
  engine::Random random;
  for (int i = 0; i < 20000; ++i) {
    const double y = random.Unit() * 768;
    // The flat stretch covers at least x from 400 to 600, and the other one stays within that and
    // passes from above y to below it, so a crossing exists in every round.
    const Point a{random.Unit() * 400, y}, b{600 + random.Unit() * 400, y};
    const Point above{400 + random.Unit() * 200, y - 1 - random.Unit() * 700};
    const Point below{400 + random.Unit() * 200, y + 1 + random.Unit() * 700};
    ASSERT_TRUE(LineWithLine(a, b, above, below, true)) << a.x << " " << y << " " << above.x;
    // The same crossing with the roles changed and the steep stretch reversed, since rounding may
    // differ by order.
    ASSERT_TRUE(LineWithLine(below, above, a, b, true)) << a.x << " " << y << " " << above.x;
  }
}

TEST(Maths, CircleIsCutOnTheStretch) {
  // The centre lies 3 above or below the line and the radius is 5, so the cuts are sqrt(25 - 9) =
  // 4 to each side of x = 0.
  const Point left{-4, 0}, right{4, 0};
  const auto cut = [](std::optional<bool> closer, Point b = {20, 0}) {
    return LineWithCircle({-20, 0}, b, {0, 3}, 5, closer);
  };
  ExpectPoint(cut({})->first, left);
  ExpectPoint(cut({})->second, right);
  // With true the cut nearer to the start comes first, with false the farther one; without a
  // choice they come here from left to right.
  ExpectPoint(cut(true)->first, left);
  ExpectPoint(cut(false)->first, right);
  // The test is on the foot of the perpendicular from the centre, here (0, 0), and not on the
  // cuts: a stretch ending at -2 gives nothing although it has passed the cut at -4.
  EXPECT_FALSE(cut({}, {-2, 0}));               // the nearest point lies beyond the end
  ExpectPoint(cut({}, {1, 0})->second, right);  // told though it lies beyond the end
  EXPECT_FALSE(LineWithCircle({-20, 0}, {20, 0}, {0, 6}, 5));

  const auto through = LineWithCircle({-20, -20}, {20, 20}, {0, 0}, std::sqrt(2.0), true);
  ExpectPoint(through->first, Point{-1, -1});
  ExpectPoint(through->second, Point{1, 1});

  ExpectPoint(NormalFromDotToLine({3, 7}, {0, 0}, {10, 0}, true), Point{3, 0});
  ExpectPoint(NormalFromDotToLine({13, 7}, {0, 0}, {10, 0}, true), {});
  ExpectPoint(NormalFromDotToLine({13, 7}, {0, 0}, {10, 0}, false), Point{13, 0});
  // A line given by two equal points has no direction, so there is no foot even without the limit
  // to the stretch.
  ExpectPoint(NormalFromDotToLine({3, 7}, {5, 5}, {5, 5}, false), {});
}

TEST(Maths, PolygonIsHitAtItsFirstOrNearestEdge) {
  const std::vector<Point> square{{0, 0}, {10, 0}, {10, 10}, {0, 10}};
  // Without the last flag the first edge in the order of the corners wins, here the right side,
  // though the left one is nearer to the start.
  ExpectPoint(LineWithPolygon({-5, 5}, {15, 5}, square, false), Point{10, 5});
  ExpectPoint(LineWithPolygon({-5, 5}, {15, 5}, square, true), Point{0, 5});
  ExpectPoint(LineWithPolygon({4, 4}, {6, 6}, square, true), {});
}

TEST(Tables, ShuffledDiffersWhereItCan) {
  engine::Random random;
  using List = std::vector<int>;
  for (int i = 0; i < 100; ++i) {
    // Two different values have just one other order, so every round must give it; a plain shuffle
    // would fail about half of them.
    ASSERT_EQ(Shuffled(List{1, 2}, random), (List{2, 1}));
    const List many = Shuffled(List{1, 2, 3, 3}, random);
    ASSERT_NE(many, (List{1, 2, 3, 3}));
    ASSERT_TRUE(std::is_permutation(many.begin(), many.end(), List{1, 2, 3, 3}.begin()));
  }
  // Equal values have no other order, and the call must still return.
  EXPECT_EQ(Shuffled(List{7, 7, 7}, random), (List{7, 7, 7}));
  EXPECT_EQ(Shuffled(List{}, random), List{});
}

TEST(Tables, CompareCountsWhatAgrees) {
  using Grid = std::vector<std::vector<int>>;
  const auto [same_shape, equal, compared] = Compare(Grid{{1}, {2, 3}}, Grid{{1}, {2, 4}});
  EXPECT_TRUE(same_shape);
  // The 1 and the 2 agree and 3 against 4 does not, so 2 of 3. Different values leave the shape
  // the same; a row of another length does not.
  EXPECT_EQ(equal, 2);
  EXPECT_EQ(compared, 3);
  EXPECT_FALSE(Compare(Grid{{1}, {2, 3}}, Grid{{1}, {2}}).same_shape);
}

}  // namespace maths_test
}  // namespace game
