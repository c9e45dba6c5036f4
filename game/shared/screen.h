#pragma once

#include <algorithm>

#include "platform/geometry.h"

namespace game {

/// How the field of 1024 by 768, in which everything is placed, lies on the screen. For layouts
/// that go by the screen.
class Screen {
 public:
  static constexpr engine::Size kField{1024, 768};

  explicit Screen(engine::Size size) : kx_(size.w / kField.w), ky_(size.h / kField.h) {}

  double InterfaceScale() const { return std::min(kx_, ky_); }
  engine::Point CorrectCoords(engine::Point at) const { return {at.x * kx_, at.y * ky_}; }
  /// What lies left of or above the middle moves outwards.
  engine::Point CorrectCoordsTutorial(engine::Point at) const {
    return {at.x * (at.x < kField.w / 2 ? 2 - kx_ : kx_),
            at.y * (at.y < kField.h / 2 ? 2 - ky_ : ky_)};
  }
  /// Scales that were made for the screen's proportions, without its distortion.
  engine::Point CorrectInterfaceScale(engine::Point scale) const {
    return {scale.x / kx_ * InterfaceScale(), scale.y / ky_ * InterfaceScale()};
  }

 private:
  double kx_, ky_;
};

}  // namespace game
