#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/shared/game.h"
#include "game/shared/rooms.h"

namespace game {

/// What a room does when one of its zones opens and closes.
struct ZoneHooks {
  Callback PreOpen, Open, PreClose, Close;
  Callback SmartScreenShotStep;
  Callback Skip;  // for the bot, where no skip button ends the zone's puzzle
  std::function<std::optional<std::string>()> GetInfoId;
  bool isRound = false;
};

struct ZoneOptions {
  std::string owner;  // the zone that this one opens inside of
  bool round = false;
};

/// Zoom zones grow out of the room, one above the other; the room stands still below them.
class Zones {
 public:
  explicit Zones(Game& game);

  static constexpr const char* kLayer = "subroom";

  /// Replaces earlier hooks of the zone.
  ZoneHooks& Define(const std::string& zone, const ZoneOptions& options = {});
  ZoneHooks* Hooks(std::string_view zone);

  void Open(const std::string& zone, Point begin, Point end);  // nothing when it is open already
  void Close();  // the top one; nothing while another closes
  void Close(const std::string& zone);
  void CloseAll();

  std::optional<std::string> GetSubRoomOpened() const;  // the top one
  bool IsSubRoomOwned(std::string_view zone) const;
  std::optional<Point> GetSubRoomOwnedInitPos(std::string_view zone) const;
  std::optional<std::string> GetSubRoomOwner(std::string_view zone) const;
  std::string GetSubRoomExitButton() const;
  std::string GetSubRoomExitButton(std::string_view zone) const;

  // A zone is on its way in or out; drops and hints wait.
  bool open_anim() const { return !opening_.empty(); }
  bool close_anim() const { return !closing_.empty(); }
  bool IsAnim() const { return open_anim() || close_anim(); }

 private:
  struct Opened {
    std::string name;
    Point begin, end;
  };
  struct Owned {
    Point at;
    std::string owner;
  };
  std::vector<Opened>::iterator Find(std::string_view zone);
  void Execute(const std::string& zone, Step step);
  void OpenEnd(const std::string& zone);
  void CloseEntry(std::vector<Opened>::iterator entry);
  void CloseEnd(const std::string& zone);
  void Guard();
  void PlaceFrame(const std::string& zone);
  void ClipToFrame();

  Game& game_;
  std::vector<Opened> opened_;  // the top one last
  std::set<std::string> opening_, closing_;
  std::map<std::string, Owned, std::less<>> owned_;
  std::map<std::string, ZoneHooks, std::less<>> hooks_;
  std::optional<double> frame_depth_;  // of the frame, while a nested zone has moved it
  engine::Subscription view_;
};

}  // namespace game
