#pragma once

#include <bitset>
#include <vector>

namespace game::castlecorridor {

/// The runes around the niche's door, counted from 1. The written code shows the first four.
class Runes {
 public:
  static constexpr int kCount = 9, kInCode = 4;

  /// Whether it is lit now.
  bool Toggle(int rune) { return lit_.flip(Bit(rune)).test(Bit(rune)); }

  std::vector<int> Wrong() const {
    std::vector<int> wrong;
    for (int rune = 1; rune <= kCount; ++rune) {
      if (lit_.test(Bit(rune)) != (rune <= kInCode)) wrong.push_back(rune);
    }
    return wrong;
  }
  bool IsWon() const { return Wrong().empty(); }

 private:
  static size_t Bit(int rune) { return static_cast<size_t>(rune - 1); }

  std::bitset<kCount> lit_;
};

}  // namespace game::castlecorridor
