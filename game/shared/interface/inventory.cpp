/*
 * Flies picked objects into their slots and decides when the bar stands open. AddObject counts the
 * item, starts the flight and calls Show; the landing deletes the scene object, wakes the slot,
 * runs the callback and calls Hide. Hide doesn't shut the bar itself: it starts a short timer that
 * ends in TryToShut, which checks the open, hover, header and auto-hide flags and the items in
 * flight or in the hand.
 */
#include "game/shared/interface/inventory.h"

#include <algorithm>
#include <cmath>

#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/operations.h"

namespace game {
namespace {

constexpr const char* kBack = "spr_int_inventory";
constexpr const char* kStay = "int_inventory_timer_active_portable";
constexpr double kLongest = 10;   // seconds that it stays open for nothing
constexpr double kRest = 1;       // and after an item was put back: the next click may be for it
constexpr double kItemSize = 80;  // in its slot

}  // namespace

Inventory::Inventory(Game& game) : SlotBar(game, "int_inventory") {
  InvSetDropable = [this](const std::string& item, bool dropable, bool once) {
    if (Entry* entry = Find(item)) {
      entry->dropable = dropable;
      entry->once = once;
    } else {
      game_.LogTrace({"EROR: Trying set dropable not existing object " + item});
    }
  };
  RegisterOperations(
      *this, {{"Show", &Inventory::Show},
              {"Switch", &Inventory::Switch},
              {"InvSetDropable", [this](std::string item, bool dropable, std::optional<bool> once) {
                 // Goes through the member at each call, so a function put in its place later is
                 // used here too.
                 InvSetDropable(item, dropable, once.value_or(false));
               }}});
}

void Inventory::Init(double depth) {
  SlotBar::Init(depth);
  scene.Create(kStay, engine::Kind::kTimer).AttachTo(root());
  On("Command_Inventory_IncreaseZ", [this](const Value&) { ++root().pos_z; });
  On("Command_Inventory_DecreaseZ", [this](const Value&) { --root().pos_z; });
  game_.iface->inventory = this;
}

// --- in and out

void Inventory::AddObject(const std::string& item, const std::string& from, Callback callback) {
  // A second call for an object on its way is dropped together with its callback, so nothing is
  // counted twice.
  if (IsFlying(from)) return;
  Object& object = scene[from];
  object.input = false;
  // Nothing flies during loading: the object is gone by the check below, and the callback runs at
  // once.
  if (game_.engine.loading()) object.Delete();

  if (!Has(item)) {
    Append(item);
    scene[item].candrag = true;
  }
  // Comes before Fly, which takes the count for its group's name and to know the item's first
  // object.
  ++Find(item)->count;
  Reveal(item);
  if (object.exists()) {
    Fly(item, object, std::move(callback));
  } else if (callback) {
    callback();
  }
  Show();
  Layout();
}

void Inventory::Fly(const std::string& item, Object& from, Callback callback) {
  game_.sounds->PlayGetSound();
  const int count = Find(item)->count;
  Object& fly = scene.Create("fly_int_inventory_" + ShortName(item) + "_" + std::to_string(count),
                             engine::Kind::kGroup);
  fly.input = false;
  fly.AttachTo(Iface::kTop);
  const Point at = from.ScenePosition();
  fly.pos_x = at.x;
  fly.pos_y = at.y;
  game_.places->ReattachInPlace(from.name(), fly.name());

  // The slot stays empty until the first object of the item is there.
  if (count == 1) Holder(item).visible = Holder(item).active = false;
  // The callback may say that the item can't be dragged.
  if (callback) {
    // With two such flights the count goes to 2, and the slot takes input again only when the
    // second has landed.
    ++InventoryItemAddFly[item];
    Slot(item).input = false;
  }
  flying_.insert(from.name());
  const engine::Size size = from.DrawnSize();
  const double longest = std::max(std::abs(size.w * from.scale_x), std::abs(size.h * from.scale_y));
  game_.engine.transporter.Move(
      engine::Transporter::Trip::kSceneToInventory, fly, Inside(item),
      [this, item, from = from.name(), fly = fly.name(), callback = std::move(callback)] {
        scene[from].Delete();
        scene[fly].Delete();
        flying_.erase(from);
        Holder(item).visible = Holder(item).active = true;
        if (callback) {
          if (--InventoryItemAddFly[item] == 0) Slot(item).input = true;
          callback();
        }
        AnimEnd();
        Hide();
      },
      longest > 0 ? kItemSize / longest : 1);
}

void Inventory::DeleteObject(const std::string& item) {
  const Entry* entry = Find(item);
  if (!entry) return;
  const bool in_hand = entry->place == Place::kHand;
  Remove(item);
  // An item used up from the hand ends the hover as well; otherwise the hover stays as it was and
  // may keep the bar open.
  Hide(in_hand ? std::optional(false) : std::nullopt);
}

// --- up and down

void Inventory::Show(std::optional<bool> hover) {
  hover_ = hover.value_or(false);
  // An open bar is asked to shut instead. A closed one under auto-hide comes up only for a hover
  // or a flight, which is why AddObject starts the flight first.
  if (open_ || (autohide_ && !hover_ && !IsAnythingFlying())) return Hide(false);
  open_ = opening_ = true;
  scene[kBack].input = false;
  StayOpen();
  ShowAnim([this] { AnimEnd(); });
}

void Inventory::Open() {
  if (!open_) return Show(true);
  hover_ = true;
  StayOpen();
}

void Inventory::Hide(std::optional<bool> hover) {
  hover_ = hover.value_or(hover_);
  timer().StartTimer(0.1, [this] { TryToShut(); });
}

void Inventory::CameBack(bool put) {
  Hide(false);
  // Starts the timer of Hide anew, so the bar waits 1 s and not 0.1 s.
  if (put) timer().StartTimer(kRest, [this] { TryToShut(); });
}

void Inventory::PutOnto(const std::string& item, const std::string& other) {
  game_.items->PutInto(item, other);
}

void Inventory::TryToShut() {
  // Gives up without trying again, so whatever held the bar has to call Hide when it lets go, as a
  // landing does.
  if (!open_ || for_header_ || hover_ || !autohide_) return;
  if (IsAnythingFlying() || IsAnyAt(Place::kHand)) return;
  open_ = false;
  scene[kStay].StopTimer();
  HideAnim([this] { AnimEnd(); });
}

/// It asks again and again, since a layout can come in between.
void Inventory::StayOpen() {
  scene[kStay].StartTimer(kLongest, [this] {
    Hide(false);
    StayOpen();
  });
}

void Inventory::AnimEnd() {
  // Only the first call after Show gets past this; a landing item calls it too.
  if (!std::exchange(opening_, false)) return;
  scene[kBack].input = true;
  if (open_) StayOpen();
}

void Inventory::SetAutohide(bool on, bool force) {
  autohide_ = on;
  if (on || !force) return;
  // Set here because ForceShow leaves the flag alone.
  open_ = true;
  ForceShow();
}

void Inventory::TempLock(bool on) {
  if (on) {
    temp_lock_ = true;
    if (!autohide_ || open_) return;
    // Off for this one call, or Show would turn to Hide with no hover and nothing in flight.
    autohide_ = false;
    Show();
    autohide_ = true;
  } else if (autohide_ && std::exchange(temp_lock_, false)) {
    Hide();
  }
}

// --- with a task header

void Inventory::ShowForTaskHeader() {
  open_ = for_header_ = true;
  TaskHeaderShowAnim([this] { AnimEnd(); });
}

/// Only once: when a won scene closes, its reward is already on the way to the bar.
void Inventory::HideForTaskHeader() {
  if (!std::exchange(for_header_, false)) return;
  open_ = false;
  TaskHeaderHideAnim([this] {
    // Cleared again, since a Show during the animation may have set it.
    open_ = false;
    AnimEnd();
  });
}

void Inventory::Switch() { CallIfLoaded(game_, "int_taskheader", "MouseDown", {"inventory"}); }

}  // namespace game
