#pragma once

#include <algorithm>
#include <cstdint>
#include <random>
#include <vector>

namespace engine {

/// The one source of chance, so that a seed repeats a whole session.
class Random {
 public:
  void Seed(uint64_t seed) { engine_.seed(seed); }

  /// 0 <= x < 1.
  double Unit() { return static_cast<double>(engine_() >> 11) * 0x1.0p-53; }
  /// Both ends included.
  int Whole(int first, int last) { return first + static_cast<int>(Unit() * (last - first + 1)); }
  template <typename T>
  void Shuffle(std::vector<T>& list) {
    for (size_t i = list.size(); i > 1; --i) std::swap(list[i - 1], list[Whole(0, int(i) - 1)]);
  }

 private:
  std::mt19937_64 engine_{1};
};

}  // namespace engine
