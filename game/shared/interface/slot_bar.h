// A row of slots at the foot of the screen: what the player holds, or what is to be found in some
// scenes. It shows some of its items at a time, and two arrows move them along. An item that is
// dragged out comes back, unless the drop took it away.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/shared/interface/widget.h"

namespace game {

class SlotBar : public Widget {
 public:
  using Widget::Widget;
  void Init(double depth) override;

  bool Has(std::string_view item) const { return Find(item) != nullptr; }
  std::vector<std::string> Items() const;

  void ArrowClick(const std::string& side);  // "left" or "right"; nothing while the slots move
  void ShowObject(const std::string& item);  // moves the slots until it is seen

 protected:
  static constexpr double ITEM_POSITION_OFFSET = 110;  // from slot to slot
  static constexpr double ITEM_MOVE_ANIM_TIME = 0.3, ITEM_MOUSE_OVER_ANIM_TIME = 0.15;

  double ITEM_SCALE = 0.8, ITEM_SCALE_FOCUS = 0.9;
  bool DONT_DELETE_ITEMS = false;  // what leaves the bar is kept in "NAME_items_hub"

  enum class Place : uint8_t { kSlot, kHand, kOnTheWayBack };
  struct Entry {
    std::string item;
    int count = 0;            // how often it was added
    std::optional<int> slot;  // -1 left of those seen, one too many right of them
    Place place = Place::kSlot;
    bool dropable = true, once = false;  // not: it stays in the hand, with `once` for one drop
    engine::Handlers own;                // the item's, while the bar has put its own in their place
  };
  const Entry* Find(std::string_view item) const;
  Entry* Find(std::string_view item);
  bool IsAnyAt(Place place) const;

  /// A new item at the end. It gets its place with the next layout, at once.
  void Append(const std::string& item);
  bool Remove(const std::string& item);  // false: it isn't here
  void Clear(const std::string& home);   // all go back below it at once
  bool Reveal(const std::string& item);  // true: it needs a new layout
  void Layout();

  virtual void AnimEnd() {}  // after each move of a slot or an item
  /// An item has reached its slot; `put`: the player has put it back there.
  virtual void CameBack(bool /*put*/) {}
  /// An item was carried onto another one of the row, and is on its way back.
  virtual void PutOnto(const std::string& /*item*/, const std::string& /*other*/) {}

  virtual void ArrowSetVisible(const std::string& side, bool visible);  // else it is greyed out
  /// A slot sets out that neither enters the row nor leaves it; `size` is 1 within, else 0.
  virtual void PlainMove(Object& /*slot*/, double /*size*/) {}

  Object& Slot(const std::string& item) const;    // moves along the row
  Object& Inside(const std::string& item) const;  // where things fly to
  Object& Holder(const std::string& item) const;  // what the hand carries, with the item in it
  Object& timer() const;  // of the layout; who starts it for something else puts that in its place

 private:
  void Release(const Entry& entry);
  void DeleteSlot(const std::string& item);
  bool IsSeen(int slot) const { return slot >= 0 && slot < visible_; }
  void Put(Entry& entry, int slot);
  void DragStart(const std::string& item, const engine::Pointer& pointer);
  void Drop(const std::string& item, const engine::Pointer& pointer);
  void Hover(const std::string& item, bool on, const engine::Pointer& pointer);

  std::vector<Entry> entries_;
  int visible_ = 6;  // slots
  int left_ = 0;     // the first item that is seen
  bool moving_ = false;
};

}  // namespace game
