#pragma once

#include <map>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "game/levels/common/hint/hints.h"

namespace game {

/// Which pending action is nearest to the player. Built once a chapter load over the hint records.
class SmartHint {
 public:
  explicit SmartHint(Game& game) : game_(game) {}

  void Init();
  void Refresh();

  using Answer = std::optional<std::string>;
  Answer GetNearestPrg();  // for what is on screen
  Answer GetNearestPrg_InRmMgHo(const std::string& place);
  Answer GetNearestPrg_InRoom(const std::string& room);
  Answer GetNearestPrg_InMgHo(const std::string& place);
  Answer GetNearestPrg_InSubRoom(const std::string& zone);
  Answer GetNearestPrg_InComplexInv(const std::string& close_up);

  /// The chapter's progress list without what is done at its head.
  std::span<const std::string> FromFirstUndone();

  bool IsActivePrg(const std::string& event) const;
  bool IsInvItemUsable(const std::string& item) const;
  std::vector<std::string> GetObjGates(const std::string& object) const;
  std::optional<std::string> GetRoomParent(std::string_view room) const;
  std::vector<std::string> GetZzListInRoom(std::string_view room) const;

  /// By place, its events that weren't done at the load, without those done at their head since.
  std::map<std::string, std::vector<std::string>, std::less<>> smart_hint;

  // The links between places.
  std::map<std::string, std::vector<std::string>, std::less<>> full;  // place -> its events
  std::map<std::string, std::string, std::less<>> owner;  // zone, scene... -> room or zone
  std::map<std::string, std::vector<std::string>, std::less<>> linked;  // room -> what it opens

 private:
  void Link(const std::string& event, const HintRecord& hint);
  void LinkGates(const std::string& place);
  /// What is left to do at a place; nothing while the gate to it is closed.
  const std::vector<std::string>* Open(const std::string& place) const;
  Answer FirstActive(const std::vector<std::string>& events) const;

  std::vector<std::pair<std::string, std::set<std::string, std::less<>>>> gates_;
  std::map<std::string, size_t, std::less<>> position_;
  size_t head_ = 0;  // of the progress list: all before it is done
  Game& game_;
};

}  // namespace game
