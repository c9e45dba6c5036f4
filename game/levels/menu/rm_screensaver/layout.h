// Where the pieces lie. All four pictures are cut alike, four pieces by three.
#pragma once

#include <array>

#include "platform/geometry.h"

namespace game::screensaver {

constexpr int kPieces = 12;  // of one picture

struct Cut {
  engine::Point heap;  // before the picture is opened, each above the one before
  double heap_angle;
  engine::Point scattered;
  int quarters;  // by which it is turned then
};

/// The animation "anm_puzzles" takes each piece from the one to the other.
constexpr std::array<Cut, kPieces> kCuts{{
    {{430.517, 394.5931}, 0.4842, {160.7159, 153.1709}, 2},
    {{586.8584, 304.5518}, -0.2167, {70.3181, 416.6116}, 3},
    {{570.9592, 474.0414}, 0, {924.409, 620.5971}, 1},
    {{612.032, 415.7794}, -0.724, {763.3552, 144.5759}, 1},
    {{343.0718, 431.669}, 0.1618, {98.2457, 541.0337}, 0},
    {{453.0408, 244.9655}, 0, {100.5077, 283.0803}, 1},
    {{718.0261, 446.2345}, 0, {916.1771, 142.6009}, 3},
    {{457.0155, 540.2483}, -2.4607, {141.3478, 436.7835}, 2},
    {{309.9485, 358.8414}, -0.479, {384.3408, 146.1409}, 0},
    {{740.55, 300.5793}, -0.8917, {936.1284, 506.85}, 3},
    {{583.6008, 157.4676}, -1.9488, {270.3436, 114.2707}, 2},
    {{533.1387, 384.7287}, -0.7643, {956.1987, 337.3799}, 2},
}};

/// In the frame, for the cuts 1 to 12.
constexpr engine::Point PlaceOf(int cut) {
  const int column = (cut - 1) % 4, row = (cut - 1) / 4;
  return {317.0 + 130 * column, 295.0 + 130 * row};
}

}  // namespace game::screensaver
