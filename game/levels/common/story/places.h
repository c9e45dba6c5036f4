#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/levels/common/hint/hints.h"

namespace game {

/// There and ready to be clicked or dropped on.
inline bool Enabled(const Object& object) { return object.exists() && object.input; }

/// How places hang together, when a zone is complete, and what lies on what.
class Places {
 public:
  explicit Places(Game& game) : game_(game) {}

  /// What leads from one place to another: "gzz_yard_shed" from "rm_yard" to "zz_shed".
  static std::string GateName(std::string_view from, std::string_view to);
  /// The module that tells what happens inside close-ups: "level_inv" in the chapter "level".
  PlaceModule* ItemModule() const;
  /// The module whose action does what the record says.
  PlaceModule* ModuleOf(const HintRecord& record) const;

  // --- rooms: any place that fills the screen
  std::optional<std::string> Parent(std::string_view room) const;
  std::optional<std::string> ParentGate(std::string_view room) const;
  std::optional<bool> GateAwailable(std::string_view room) const;

  // --- zones
  std::optional<std::string> ZoneParent(std::string_view zone) const;
  std::optional<std::string> ZoneGate(std::string_view zone) const;
  std::optional<std::string> OwnerGate(std::string_view zone) const;
  void CloseSubRoom();

  /// The close-up, else the open zone, else the room that the player looks at.
  std::string GetCurrentPlace() const;
  /// The nearest place that the object hangs in.
  std::string GetOwnerPlace(const std::string& object) const;

  /// Every event of the event's zone is done, its collectible taken and its notes released.
  bool ZzCompleteCheck(const std::string& event);
  /// Every event of the place that has this type, or any other one, is done.
  bool ZzCompleteCheck(const std::string& place, HintType type, bool exclude) const;
  bool ZzIsStarted(std::string_view place) const;
  /// The way into the zone that holds the event, or the collectible, is gone.
  void ShutGateIfComplete(const std::string& event);
  /// That too, and the player leaves the zone, close-up or minigame if he is still in it.
  void CloseIfComplete(const std::string& event);

  /// Notes that keep their place from completing, by place.
  std::map<std::string, int, std::less<>> notes_held;

  // --- drops
  /// Its middle lies there, or with `by_edge` any part of it.
  bool ApplyCheck(const std::string& object, const std::string& target, bool in_zone,
                  const std::string& parent = "", bool by_edge = false) const;
  bool IntersectCheck(const std::string& object, const std::string& target) const;

  // --- close-ups of complex items
  void ShowComplexItem(const std::string& item);  // or closes the one that is open
  void HideComplexItem();

  // --- the interface around story moments
  void InterfaceSetVisible(bool visible);
  /// Those of a preset such as "DialogVideoShow", or their names with blanks between them.
  void SetWidgetsVisible(const std::string& widgets, bool visible, bool fast = false);

  /// Another parent, the same place, angle and size on screen.
  void ReattachInPlace(const std::string& object, const std::string& parent);

 private:
  Game& game_;
  /// What each zone waits for, since it was first asked about; nothing more once it is complete.
  std::map<std::string, std::vector<std::string>, std::less<>> pending_;
};

}  // namespace game
