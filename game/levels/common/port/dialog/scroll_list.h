#pragma once

#include "game/shared/game.h"

namespace game::port {

/// A drum that shows three of an object's children, of which the middle one is chosen. It is turned
/// by dragging, or by a tap on a neighbour. The object's property "scroll" counts the entry on top.
class ScrollList {
 public:
  explicit ScrollList(Object& list);
  ScrollList(const ScrollList&) = delete;

  Object& object() const { return list_; }
  void ScrollTo(double position);

 private:
  double RowsFromMiddle(Point at) const;

  Object& list_;
  double position_ = 0;
  double grip_ = 0;  // the position at which the entry under the finger is in the middle
  bool dragged_ = false;
};

}  // namespace game::port
