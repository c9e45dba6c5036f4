/*
 * Keeps a row of items, slides it under a window of `visible_` slots, and lets the player carry
 * items out and back. Append nests each item in objects of its own and puts the bar's handlers in
 * place of the item's, which wait in the entry until Release returns them. Changes to `entries_`
 * or `left_` show only after Layout, which gives every entry its slot through Put. A drag takes an
 * entry from its slot to the hand, and a drop sends it back in two steps. Handlers of the item may
 * remove it on the way, so entries are looked up again after such calls.
 */
#include "game/shared/interface/slot_bar.h"

#include <algorithm>

#include "game/levels/common/port/port.h"
#include "game/shared/interface/looks.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"

namespace game {

using engine::Handler;
using engine::Pointer;
using Trip = engine::Transporter::Trip;

void SlotBar::Init(double depth) {
  Widget::Init(depth);
  // There is at least one slot whatever the setting says, which Reveal needs for valid bounds in
  // its clamp.
  visible_ = std::max(1, static_cast<int>(game_.engine.config.Number("inventory_size", 6)));
  for (const char* side : {"left", "right"}) {
    BindButton(game_, {.zone = Part("obj", std::string("btn_") + side).name(),
                       .press = [this, side] { ArrowClick(side); }});
  }
  Layout();
}

// --- what is in it

const SlotBar::Entry* SlotBar::Find(std::string_view item) const {
  // The pointer leads into `entries_` and holds only until an entry is added or erased.
  const auto found = std::find_if(entries_.begin(), entries_.end(),
                                  [item](const Entry& entry) { return entry.item == item; });
  return found == entries_.end() ? nullptr : &*found;
}

SlotBar::Entry* SlotBar::Find(std::string_view item) {
  return const_cast<Entry*>(std::as_const(*this).Find(item));
}

std::vector<std::string> SlotBar::Items() const {
  std::vector<std::string> items;
  for (const Entry& entry : entries_) items.push_back(entry.item);
  return items;
}

bool SlotBar::IsAnyAt(Place place) const {
  return std::ranges::any_of(entries_,
                             [place](const Entry& entry) { return entry.place == place; });
}

Object& SlotBar::Slot(const std::string& item) const { return Part("hub", ShortName(item)); }
Object& SlotBar::Inside(const std::string& item) const { return Part("sub", ShortName(item)); }
Object& SlotBar::Holder(const std::string& item) const { return Part("itm", ShortName(item)); }
Object& SlotBar::timer() const { return Part("tmr", "items_move"); }

// Builds the chain hub, sub, itm, with the item innermost, so the row can move the hub while the
// hand moves the holder. The item must not be in the row yet: a second call would store the bar's
// handlers as the item's own.
void SlotBar::Append(const std::string& item) {
  const auto create = [this, &item](const char* kind, const std::string& end, engine::Kind what,
                                    const std::string& parent) -> Object& {
    const std::string name = std::string(kind) + "_" + module_name() + "_" + ShortName(item) + end;
    Object& object = scene.Create(name, what);
    object.AttachTo(parent);
    return object;
  };
  const auto group = engine::Kind::kGroup;
  Object& slot = create("hub", "", group, "obj_" + module_name());
  Object& inside = create("sub", "", group, slot.name());
  Object& back = create("spr", "_back", engine::Kind::kSprite, inside.name());
  back.res = "assets/interface/resources/item_back";
  back.input = false;
  back.blendmode = 2;
  Object& holder = create("itm", "", group, inside.name());
  holder.pos_z = 13;
  holder.scale_x = holder.scale_y = ITEM_SCALE;

  Object& object = scene[item];
  object.pos_x = object.pos_y = 0;
  object.input = object.atonce = true;
  object.AttachTo(holder);
  // The handlers must be copied here, before the lines below overwrite them. The entry has no slot
  // number yet, which tells Put to place it without a slide.
  entries_.push_back({.item = item, .own = object});
  object.on_drag_start = [this, item](const Pointer& pointer) { DragStart(item, pointer); };
  object.on_drop = [this, item](const Pointer& pointer) { Drop(item, pointer); };
  object.on_enter = [this, item](const Pointer& pointer) { Hover(item, true, pointer); };
  object.on_leave = [this, item](const Pointer& pointer) { Hover(item, false, pointer); };
}

/// The object is its own again, also when the hand has just held it.
void SlotBar::Release(const Entry& entry) {
  if (entry.place == Place::kHand) game_.engine.transporter.Stop(Holder(entry.item));
  Object& object = scene[entry.item];
  object.on_drag_start = entry.own.on_drag_start;
  object.on_drop = entry.own.on_drop;
  object.on_enter = entry.own.on_enter;
  object.on_leave = entry.own.on_leave;
}

void SlotBar::DeleteSlot(const std::string& item) {
  Holder(item).Delete();
  Slot(item).Delete();
}

// The name is still used after the entry is erased, so it must not be a reference to the string
// inside that entry.
bool SlotBar::Remove(const std::string& item) {
  const Entry* entry = Find(item);
  if (!entry) return false;
  Release(*entry);

  // The row stays full: what was left of it moves in.
  const int index = static_cast<int>(entry - entries_.data());
  // With 8 items, 6 slots and `left_` at 2, taking out item 4 makes `left_` 1, and the 7 that
  // remain still fill the row. An item right of the window changes nothing in view, so `left_`
  // stays.
  if (left_ > 0 && index < left_ + visible_) --left_;
  entries_.erase(entries_.begin() + index);
  Layout();

  Object& object = scene[item];
  object.Detach();  // a hand that still holds it is empty now
  if (DONT_DELETE_ITEMS) {
    object.AttachTo(module_name() + "_items_hub");
  } else {
    // The item goes before its slot does. In the other case it has already moved to the items hub
    // when DeleteSlot removes its old holder.
    object.Delete();
  }
  DeleteSlot(item);
  return true;
}

void SlotBar::Clear(const std::string& home) {
  // The row is emptied first, so nothing called from the loop finds an entry that is being taken
  // apart. No layout runs here, and the arrows keep their state until the next one.
  for (const Entry& entry : std::exchange(entries_, {})) {
    Release(entry);
    scene[entry.item].AttachTo(home);
    DeleteSlot(entry.item);
  }
  left_ = 0;
}

// --- the row

bool SlotBar::Reveal(const std::string& item) {
  const Entry* entry = Find(item);
  if (!entry) return false;
  const int index = static_cast<int>(entry - entries_.data());
  // Moves the window as little as possible. With 6 slots and `left_` at 0, item 8 gives 3, so
  // items 3 to 8 are seen. With `left_` at 4, item 2 gives 2. An item already in view leaves
  // `left_` alone.
  const int left = std::clamp(left_, index + 1 - visible_, index);
  return std::exchange(left_, left) != left;
}

void SlotBar::ShowObject(const std::string& item) {
  if (Reveal(item)) Layout();
}

void SlotBar::ArrowClick(const std::string& side) {
  const int left = left_ + (side == "left" ? -1 : 1);
  // With 8 items and 6 slots `left_` may go up to 2. When all items fit it stays at 0 and neither
  // arrow does anything.
  const int last = std::max(static_cast<int>(entries_.size()) - visible_, 0);
  if (moving_ || left < 0 || left > last) return;
  left_ = left;
  Layout();
}

void SlotBar::Layout() {
  const bool more_left = left_ > 0, more_right = left_ + visible_ < std::ssize(entries_);
  for (const auto& [side, more] : {std::pair{"left", more_left}, {"right", more_right}}) {
    Part("obj", std::string("btn_") + side).input = more;
    ArrowSetVisible(side, more);
  }
  // This must come before the loop, since Put raises the flag again for each entry that had a slot
  // before. The timer below lowers it as well, unless something else has taken the timer over.
  moving_ = false;
  for (int i = 0; i < std::ssize(entries_); ++i) {
    // With `left_` at 2 and 6 slots, item 0 gets -1, item 2 gets 0 and item 9 gets 6. Items out of
    // view so wait just one step beyond either end, however far off they are in the list.
    Put(entries_[static_cast<size_t>(i)], std::clamp(i - left_, -1, visible_));
  }
  timer().StartTimer(ITEM_MOVE_ANIM_TIME, [this] { moving_ = false; });
}

void SlotBar::ArrowSetVisible(const std::string& side, bool visible) {
  Part("spr", "btn_" + side + "_na").visible = !visible;
}

void SlotBar::Put(Entry& entry, int slot) {
  Object& hub = Slot(entry.item);
  const double x = ITEM_POSITION_OFFSET * slot, size = IsSeen(slot) ? 1 : 0;
  const auto old = std::exchange(entry.slot, slot);
  // A new entry has no place to slide from, so it stands in its slot at once and doesn't block the
  // arrows.
  if (!old) {
    hub.pos_x = x;
    hub.alp = hub.scale_x = hub.scale_y = size;
    return;
  }
  moving_ = true;
  hub.Animate("pos_x", {{.a = hub.pos_x}, {.time = ITEM_MOVE_ANIM_TIME, .ease = 3, .a = x}},
              [this] {
                moving_ = false;
                AnimEnd();
              });
  // A slot that stays in view or stays out of it only slides. One that crosses the edge also grows
  // and fades in, or shrinks and fades out, during the same time.
  if (IsSeen(*old) == IsSeen(slot)) return PlainMove(hub, size);
  const int ease = IsSeen(slot) ? 1 : 2;
  hub.Animate("scale_xy", {{.a = hub.scale_x, .b = hub.scale_y},
                           {.time = ITEM_MOVE_ANIM_TIME, .ease = ease, .a = size, .b = size}});
  hub.Animate("alp", {{.a = hub.alp}, {.time = ITEM_MOVE_ANIM_TIME, .ease = ease, .a = size}});
}

// --- the hand

namespace {

void Call(const Handler& handler, const Pointer& pointer) {
  if (handler) handler(pointer);
}

}  // namespace

void SlotBar::Hover(const std::string& item, bool on, const Pointer& pointer) {
  Object& holder = Holder(item);
  // On a device an item being dragged takes the size for the hand, whether the pointer enters or
  // leaves.
  const bool tapped = game_.engine.input.dragged() == &scene[item] && game_.port->inDevices();
  const double scale = tapped ? game_.engine.input.in_hand : on ? ITEM_SCALE_FOCUS : ITEM_SCALE;
  holder.Animate("scale_xy",
                 {{.a = holder.scale_x, .b = holder.scale_y},
                  {.time = ITEM_MOUSE_OVER_ANIM_TIME, .ease = 3, .a = scale, .b = scale}},
                 [this] { AnimEnd(); });
  const Entry* entry = Find(item);
  // The handler is copied before the call, because it may remove the item and with it the entry
  // that owns the handler.
  if (entry) Call(Handler(on ? entry->own.on_enter : entry->own.on_leave), pointer);
}

// State, input and flight are set before the item's own handler runs. That handler may remove the
// item, so `entry` must not be used after the call.
void SlotBar::DragStart(const std::string& item, const Pointer& pointer) {
  Entry* entry = Find(item);
  if (!entry) return;
  entry->place = Place::kHand;
  scene[item].input = false;  // until it is back
  game_.engine.transporter.Move(Trip::kInventoryToCursor, Holder(item), Inside(item),
                                [this] { AnimEnd(); });
  Call(Handler(entry->own.on_drag_start), pointer);
}

void SlotBar::Drop(const std::string& item, const Pointer& pointer) {
  Entry* entry = Find(item);
  // Only an item in the hand can be dropped, so a second drop during the flight back is ignored.
  if (!entry || entry->place != Place::kHand) return;
  const Object* below = scene.Hit(pointer.at);
  const bool home = pointer.home || (below && below->HangsBelow(root()));
  if (home || entry->dropable) {
    Call(Handler(entry->own.on_drop), {pointer.sender, pointer.at, home});
  }

  // The drop may have taken the item away, or refused it.
  entry = Find(item);
  if (!entry || entry->place != Place::kHand) return;
  // Dropped elsewhere, such an item stays in the hand and its own handler isn't called. If `once`
  // is set, this drop uses it up and makes the item dropable, so the next drop goes through.
  // Without it only a drop on the bar brings the item home.
  if (!home && !entry->dropable) {
    entry->dropable = std::exchange(entry->once, false);
    return;
  }
  entry->place = Place::kOnTheWayBack;
  game_.engine.transporter.Stop(Holder(item));
  game_.engine.transporter.Move(
      Trip::kCursorToInventory, Holder(item), Inside(item),
      [this, item, home] {
        // The item may have left the row during the flight. It gets its input back only if it is
        // still here and still on this way.
        if (Entry* back = Find(item); back && back->place == Place::kOnTheWayBack) {
          back->place = Place::kSlot;
          scene[item].input = true;
        }
        AnimEnd();
        CameBack(home);
      },
      ITEM_SCALE);
  if (pointer.home || !home) return;  // the click that puts it back means what lies there anyway
  // `below` can't be null here: without `pointer.home`, only an object under the pointer that
  // belongs to the bar makes `home` true.
  const auto other = std::ranges::find_if(
      entries_, [&](const Entry& each) { return below->HangsBelow(scene[each.item]); });
  if (other != entries_.end()) PutOnto(item, other->item);
}

}  // namespace game
