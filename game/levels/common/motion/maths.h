// Angles are radians from "right", growing counter-clockwise as the player sees it; y points down.
#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "platform/geometry.h"

namespace game {

using engine::Point;

double Clamp(double value, double min, double max);
bool InBorders(double value, double min, double max);  // both ends included
double AngNorm(double ang);                            // into [0, 2 pi)
double AngCloser(double begin, double end);  // begin, moved so that the turn is the short way
std::pair<double, double> AngGip(Point from, Point to);  // direction and distance
double Len(Point a, Point b = {});

std::pair<bool, double> PointWithCircle(Point point, Point centre, double radius);
/// Where two lines cross; with in_line only within both stretches.
std::optional<Point> LineWithLine(Point a1, Point a2, Point b1, Point b2, bool in_line);
std::optional<Point> NormalFromDotToLine(Point dot, Point a, Point b, bool in_line);
/// Both points, though one may lie beyond an end; by default the left one first, seen from the
/// centre.
std::optional<std::pair<Point, Point>> LineWithCircle(Point a, Point b, Point centre, double radius,
                                                      std::optional<bool> first_closer_to_a = {});
std::optional<Point> LineWithPolygon(Point a, Point b, const std::vector<Point>& polygon,
                                     bool nearest);

}  // namespace game
