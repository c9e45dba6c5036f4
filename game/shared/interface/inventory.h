// What the player holds. The bar comes up by itself when something flies in and goes when there is
// nothing to see any more, unless its lock keeps it open.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>

#include "game/shared/interface/slot_bar.h"

namespace game {

class Inventory : public SlotBar {
 public:
  explicit Inventory(Game& game);
  void Init(double depth) override;

  /// Another object of an item that is held already, such as its second part, flies into the same
  /// slot. Each flight runs its own callback; without an object there is none, and it runs at once.
  void AddObject(const std::string& item, const std::string& from = "", Callback callback = {});
  void DeleteObject(const std::string& item);
  bool IsFlying(const std::string& from) const { return flying_.contains(from); }

  /// `hover`: somebody wants to look into it, so it stays open. Asked again, it shuts.
  void Show(std::optional<bool> hover = std::nullopt);
  /// Shuts 0.1 s later if nothing keeps it open, such as an item in the hand.
  void Hide(std::optional<bool> hover = std::nullopt);
  void Open();  // or stays open

  void SetAutohide(bool on, bool force = false);  // force: with auto-hide off it is up at once
  bool GetAutohide() const { return autohide_; }
  /// Up while something points at an item, also with auto-hide on.
  void TempLock(bool on);
  virtual void ForceShow() = 0;  // comes up at once; whether it counts as open stays as it was

  // With a task header it stays open behind a scene's list, and has a tab that brings it forward.
  void ShowForTaskHeader();
  void HideForTaskHeader();
  void Switch();

  /// Whether drops of the item count. `once`: only the next one doesn't. Replaced by the test bot.
  std::function<void(const std::string& item, bool dropable, bool once)> InvSetDropable;

  /// Flights with a callback that are under way; none for an item that never had one.
  std::map<std::string, int, std::less<>> InventoryItemAddFly;

 protected:
  void AnimEnd() override;
  void CameBack(bool put) override;
  void PutOnto(const std::string& item, const std::string& other) override;
  virtual void TaskHeaderShowAnim(Callback end) { end(); }
  virtual void TaskHeaderHideAnim(Callback end) { end(); }

  bool for_header_ = false;

 private:
  bool IsAnythingFlying() const { return !flying_.empty() || IsAnyAt(Place::kOnTheWayBack); }
  void Fly(const std::string& item, Object& from, Callback callback);
  void StayOpen();
  void TryToShut();

  bool autohide_ = true, open_ = false, hover_ = false;
  bool opening_ = false;          // a double click doesn't shut what it opened
  bool temp_lock_ = false;        // TempLock is on
  std::set<std::string> flying_;  // objects of the scene on their way in
};

}  // namespace game
