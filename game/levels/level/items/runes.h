#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "platform/geometry.h"

namespace game {

/// Runes that can only be seen through a lens, and are found where the lens is put down.
class Runes {
 public:
  static constexpr double kSight = 120, kReach = 44;  // pixels from the middle of the lens

  explicit Runes(std::vector<engine::Point> places = {})
      : places_(std::move(places)), found_(places_.size()) {}

  size_t size() const { return places_.size(); }
  engine::Point place(size_t rune) const { return places_.at(rune); }

  /// 0 to 1; the lens may not be there.
  double Alpha(size_t rune, std::optional<engine::Point> lens) const;
  /// The first hidden rune within reach. From now on it is found.
  std::optional<size_t> Find(engine::Point lens);

  const std::vector<bool>& found() const { return found_; }
  void SetFound(std::vector<bool> found) { found_ = std::move(found); }
  int Count() const;
  bool IsWon() const { return Count() == static_cast<int>(size()); }

 private:
  std::vector<engine::Point> places_;
  std::vector<bool> found_;
};

}  // namespace game
