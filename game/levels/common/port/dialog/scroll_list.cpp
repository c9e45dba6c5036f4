/*
 * Places the entries of a drum and turns it through an invisible handle. A press notes the grip, a
 * drag scrolls by it and a release settles on a whole entry, all by way of ScrollTo. The handlers
 * keep a pointer to this object, so it must stay where it is.
 */
#include "game/levels/common/port/dialog/scroll_list.h"

#include <algorithm>
#include <cmath>

namespace game::port {
namespace {

constexpr int kRows = 3;

}  // namespace

// What the finger drags is a handle that nobody sees.
ScrollList::ScrollList(Object& list) : list_(list) {
  Object& handle = list.scene().Create(list.name() + "_drag", engine::Kind::kGroup);
  handle.SetInputRect({list.croprect_x, list.croprect_y, list.croprect_w, list.croprect_h});
  handle.pos_x = list.pos_x;
  handle.pos_y = list.pos_y;
  handle.candrag = handle.realdrag = handle.draghome = true;
  handle.AttachTo(*list.parent());

  handle.on_press = [this](const engine::Pointer& pointer) {
    grip_ = position_ + RowsFromMiddle(pointer.at);
    dragged_ = false;
  };
  handle.on_drag = [this](const engine::Pointer& pointer) {
    dragged_ = true;
    ScrollTo(grip_ - RowsFromMiddle(pointer.at));
  };
  handle.on_release = [this](const engine::Pointer&) {
    // Without a drag the touched entry is chosen: at position 4, a tap one row below the middle
    // gives 5.
    ScrollTo(std::round(dragged_ ? position_ : grip_));
  };
}

double ScrollList::RowsFromMiddle(Point at) const {
  return list_.ToOwn(at) ? at.y * kRows / list_.croprect_h : 0;
}

void ScrollList::ScrollTo(double position) {
  const std::vector<Object*> entries = list_.Children();
  // There must be at least three entries, or the upper bound falls below zero.
  position_ = std::clamp(position, 0.0, static_cast<double>(entries.size()) - kRows);
  list_.Set("scroll", position_);
  double row = -1 - position_;
  for (Object* entry : entries) {
    entry->pos_y = row * list_.croprect_h / kRows;
    // The middle row is opaque, its neighbours have 0.45, and from two rows away nothing is seen.
    entry->alp = std::max(1 - 0.55 * std::abs(row), 0.0);
    ++row;
  }
}

}  // namespace game::port
