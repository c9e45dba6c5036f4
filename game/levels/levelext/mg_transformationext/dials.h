#pragma once

#include <array>

#include "platform/value.h"

namespace game::transformationext {

/// Four dials in two pairs. The big hand of each drives the small hand of its partner as a minute
/// hand drives an hour hand, and all eight are wanted in the sectors of their dials.
class Dials {
 public:
  static constexpr int kDials = 4;  // counted from 0
  static constexpr int kLeft = -9, kRight = 3;

  struct Hand {
    int dial = 0;
    bool big = false;
    int Couple() const { return big ? dial : Partner(dial); }  // the dial of its big hand
  };
  static int Partner(int dial) { return dial ^ 1; }

  void Reset() { *this = {}; }
  void Solve();
  bool IsWon() const;
  engine::Value Save() const { return {{"big", big_}, {"small", small_}}; }
  void Load(const engine::Value& saved);  // the start, unless play can have led there

  void Turn(int couple, int hours);
  double Hours(Hand hand) const;  // clockwise from the top
  bool IsLit(Hand hand) const;

 private:
  std::array<int, kDials> big_{4, 2, 11, 8}, small_{0, 9, 5, 1};
};

}  // namespace game::transformationext
