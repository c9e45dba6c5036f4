#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// The plus on a complex item is bright while something inside it can be done.
class PlusMarkers {
 public:
  explicit PlusMarkers(Game& game) : game_(game) {}
  void ArrInvPlus();    // once a chapter load
  void CheckInvPlus();  // after every change
  void CheckInvPlusOnOff(const std::string& item, bool on);

 private:
  bool CanBeDone(const std::string& event) const;

  Game& game_;
  std::map<std::string, std::vector<std::string>> pending_;  // item -> its events
};

}  // namespace game
