// Where and how the player performs each action of the story. Rooms write it as they register their
// rows; the hint button, item drops, zone completion and the test bot read it.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/shared/game.h"

namespace game {

enum class HintType { kNone, kGet, kUse, kClick, kWin };  // none: a collectible, never hinted at

struct HintRecord {
  HintType type = HintType::kNone;
  std::string get_obj;    // what to take
  std::string inv_obj;    // what to drop ...
  std::string use_place;  // ... where; or what to click
  std::string room;       // "inv_complex_inv" for actions inside a close-up
  std::string zz;         // the zone, minigame, scene or close-up that holds it, if any ...
  std::string zz_gate;    // ... and what opens that
  std::string subzz;      // for the bot: a zone inside `zz`
  Callback customhint;    // instead of the sparkle

  const std::string& place() const { return zz.empty() ? room : zz; }
};

inline constexpr const char* kCloseUpRoom = "inv_complex_inv";

/// Keeps the order of registration; a later record under the same event replaces the earlier one.
class Hints {
 public:
  void Set(const std::string& event, HintRecord record);
  HintRecord* Find(std::string_view event);
  const HintRecord* Find(std::string_view event) const;

  // Events by what they need, in the order they were registered.
  const std::vector<std::string>& Uses(std::string_view item) const;
  const std::vector<std::string>& In(std::string_view place) const;  // by `zz`
  const std::vector<std::string>& All() const { return order_; }

 private:
  using Index = std::map<std::string, std::vector<std::string>, std::less<>>;
  std::map<std::string, HintRecord, std::less<>> records_;
  std::vector<std::string> order_;
  Index by_item_, by_place_;
};

}  // namespace game
