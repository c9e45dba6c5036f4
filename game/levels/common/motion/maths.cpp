/*
 * Computes angles, distances and crossings for the motion code. The crossing functions build on
 * each other: LineWithPolygon asks LineWithLine for each edge, and LineWithCircle starts from the
 * foot that NormalFromDotToLine finds. Where there is no such point they return nothing, so
 * callers have to check before they use the result.
 */
#include "game/levels/common/motion/maths.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {
namespace {

constexpr double kPi = std::numbers::pi;
constexpr double kTolerance = 1e-6;  // pixels; a crossing is rounded, and a box can be flat

bool Vertical(Point a, Point b) { return std::abs(a.x - b.x) < 0.001; }

// Divides by the difference in x, so LineWithLine sorts out vertical lines before it asks.
double Slope(Point a, Point b) { return (a.y - b.y) / (a.x - b.x); }

/// In the box that two points span, edges included.
bool Between(Point point, Point a, Point b) {
  const auto [left, right] = std::minmax(a.x, b.x);
  const auto [top, bottom] = std::minmax(a.y, b.y);
  return point.x >= left - kTolerance && point.x <= right + kTolerance &&
         point.y >= top - kTolerance && point.y <= bottom + kTolerance;
}

}  // namespace

double Clamp(double value, double min, double max) {
  if (value > max) return max;
  return value < min ? min : value;
}

bool InBorders(double value, double min, double max) { return min <= value && value <= max; }

double AngNorm(double ang) {
  // fmod keeps the sign: -pi/2 stays -pi/2 and is then lifted to 3 pi/2.
  const double rest = std::fmod(ang, 2 * kPi);
  const double turned = rest < 0 ? rest + 2 * kPi : rest;
  return turned < 2 * kPi ? turned : 0;  // a tiny negative angle rounds up to a full turn
}

double AngCloser(double begin, double end) {
  if (std::abs(begin - end) <= kPi) return begin;
  // One full turn is enough while the two angles lie within three half turns of each other. From
  // 0.1 to 6.2, begin becomes about 6.38, and the turn is -0.18 instead of 6.1.
  return begin > end ? begin - 2 * kPi : begin + 2 * kPi;
}

std::pair<double, double> AngGip(Point from, Point to) {
  const double distance = Len(from, to);
  if (distance == 0) return {0, 0};
  // The y difference is taken the other way round because y points down: a target straight above
  // gives pi/2.
  const double ang = std::atan2(from.y - to.y, to.x - from.x);
  return {ang > 0 ? ang : ang + 2 * kPi, distance};  // straight right is a full turn, not 0
}

double Len(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

std::pair<bool, double> PointWithCircle(Point point, Point centre, double radius) {
  const double distance = Len(point, centre);
  return {distance <= radius, distance};
}

std::optional<Point> LineWithLine(Point a1, Point a2, Point b1, Point b2, bool in_line) {
  const bool a_vertical = Vertical(a1, a2), b_vertical = Vertical(b1, b2);
  if (a_vertical && b_vertical) return std::nullopt;
  Point cross;
  if (a_vertical) {
    cross = {a1.x, b1.y + Slope(b1, b2) * (a1.x - b1.x)};
  } else if (b_vertical) {
    cross = {b1.x, a1.y + Slope(a1, a2) * (b1.x - a1.x)};
  } else {
    const double a = Slope(a1, a2), b = Slope(b1, b2);
    if (a == b) return std::nullopt;
    // For a line through (0, 0) with slope 1 and one through (0, 4) with slope -1 this gives 4 / 2
    // = 2.
    const double x = (b1.y - a1.y + a * a1.x - b * b1.x) / (a - b);
    // The flatter line tells the height more exactly.
    cross = {x, std::abs(a) < std::abs(b) ? a1.y + a * (x - a1.x) : b1.y + b * (x - b1.x)};
  }
  if (in_line && !(Between(cross, a1, a2) && Between(cross, b1, b2))) return std::nullopt;
  return cross;
}

std::optional<Point> NormalFromDotToLine(Point dot, Point a, Point b, bool in_line) {
  constexpr double kReach = 1000;
  const double length = Len(a, b);
  if (length == 0) return std::nullopt;
  const Point along = {(b.x - a.x) / length, (b.y - a.y) / length};
  // The way from a to the foot, in pixels along the line: for a (0, 0), b (10, 0) and dot (3, 4)
  // it is 3, and the foot is (3, 0).
  const double at = (dot.x - a.x) * along.x + (dot.y - a.y) * along.y;
  const Point foot = {a.x + at * along.x, a.y + at * along.y};
  // With in_line a dot farther than kReach from the line has no foot either.
  if (in_line && !(Between(foot, a, b) && Len(dot, foot) <= kReach)) return std::nullopt;
  return foot;
}

std::optional<std::pair<Point, Point>> LineWithCircle(Point a, Point b, Point centre, double radius,
                                                      std::optional<bool> first_closer_to_a) {
  const auto foot = NormalFromDotToLine(centre, a, b, true);
  if (!foot) return std::nullopt;
  const Point off = {foot->x - centre.x, foot->y - centre.y};
  const double distance = Len(off);
  if (distance > radius) return std::nullopt;

  // Half the chord, to the left of the way from the centre to the line.
  double half = std::sqrt(radius * radius - distance * distance) / Len(a, b);
  const Point line = {b.x - a.x, b.y - a.y};
  // The sign of the cross product tells the side. A line straight through the centre has no side,
  // and then first is the point towards b.
  if (line.x * off.y < line.y * off.x) half = -half;
  Point first = {foot->x + half * line.x, foot->y + half * line.y};
  Point second = {foot->x - half * line.x, foot->y - half * line.y};

  const double first_way = Len(first, a), second_way = Len(second, a);
  // Points equally far from a keep their order, as neither is closer.
  if (first_closer_to_a && first_way != second_way &&
      *first_closer_to_a != (first_way < second_way)) {
    std::swap(first, second);
  }
  if (!Between(first, a, b) && !Between(second, a, b)) return std::nullopt;
  return std::pair{first, second};
}

std::optional<Point> LineWithPolygon(Point a, Point b, const std::vector<Point>& polygon,
                                     bool nearest) {
  std::optional<Point> found;
  for (size_t i = 0; i < polygon.size(); ++i) {
    const auto point = LineWithLine(a, b, polygon[i], polygon[(i + 1) % polygon.size()], true);
    // An edge just as near as the one found does not replace it, so the earlier edge wins. Without
    // nearest the first crossing in the polygon's own order is taken.
    if (!point || (found && Len(*point, a) >= Len(*found, a))) continue;
    found = point;
    if (!nearest) break;
  }
  return found;
}

}  // namespace game
