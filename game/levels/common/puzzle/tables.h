// What puzzles do with their lists beyond the standard library.
#pragma once

#include <vector>

#include "platform/random.h"

namespace game {

/// The same elements in another order than given, unless they are all equal.
template <typename T>
std::vector<T> Shuffled(const std::vector<T>& list, engine::Random& random) {
  std::vector<T> shuffled = list;
  for (int tries = 0; tries < 100 && shuffled == list; ++tries) random.Shuffle(shuffled);
  return shuffled;
}

/// How far two lists agree, element by element; lists in them are compared in the same way.
struct Agreement {
  bool same_shape = true;
  int equal = 0, compared = 0;
};

template <typename T>
Agreement Compare(const T& a, const T& b) {
  return {.equal = a == b, .compared = 1};
}

template <typename T>
Agreement Compare(const std::vector<T>& a, const std::vector<T>& b) {
  Agreement all{.same_shape = a.size() == b.size()};
  for (size_t i = 0; all.same_shape && i < a.size(); ++i) {
    const Agreement each = Compare(a[i], b[i]);
    all = {each.same_shape, all.equal + each.equal, all.compared + each.compared};
  }
  return all;
}

}  // namespace game
