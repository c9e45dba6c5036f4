#pragma once

#include <cmath>

namespace engine {

struct Point {
  double x = 0, y = 0;
  bool operator==(const Point&) const = default;
};

struct Size {
  double w = 0, h = 0;
  bool operator==(const Size&) const = default;
};

/// An area relative to an object's anchor, in the object's own units.
struct Rect {
  double x = 0, y = 0, w = 0, h = 0;
  bool Contains(Point p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
};

/// Maps an object's own coordinates to those of a frame around it. Angles run counter-clockwise on
/// a screen whose y points down.
struct Transform {
  double a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;  // (a c x; b d y)

  static Transform Of(Point at, double ang, double scale_x, double scale_y) {
    if (ang == 0) return {scale_x, 0, 0, scale_y, at.x, at.y};
    const double s = std::sin(ang), k = std::cos(ang);
    return {k * scale_x, -s * scale_x, s * scale_y, k * scale_y, at.x, at.y};
  }
  Point operator()(Point p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
  Transform operator*(const Transform& inner) const {
    const Point at = (*this)({inner.x, inner.y});
    return {a * inner.a + c * inner.b,
            b * inner.a + d * inner.b,
            a * inner.c + c * inner.d,
            b * inner.c + d * inner.d,
            at.x,
            at.y};
  }
  /// The way back; false when the area is squeezed to nothing.
  bool Invert(Transform& back) const {
    const double det = a * d - b * c;
    if (std::abs(det) < 1e-12) return false;
    back = {d / det, -b / det, -c / det, a / det, 0, 0};
    const Point at = back({x, y});
    back.x = -at.x;
    back.y = -at.y;
    return true;
  }
  double angle() const { return std::atan2(-b, a); }
};

}  // namespace engine
