#pragma once

#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game {

/// Cursors in the order in which every level loads them.
enum CursorNumber {
  CURSOR_NULL,
  CURSOR_DEFAULT,
  CURSOR_LOUPE,
  CURSOR_GET,
  CURSOR_HAND,
  CURSOR_USE,
  CURSOR_DOWN,
  CURSOR_UP,
  CURSOR_LEFT,
  CURSOR_RIGHT,
  CURSOR_LOCK,
  CURSOR_TALK,
  // The companion's, and their looks in the main and in the bonus chapter. His widget loads them;
  // without it they show the arrow.
  CURSOR_SIMON_USE,
  CURSOR_SIMON_HOWER,
  CURSOR_SIMON_DRAG,
  CURSOR_HELPER2,
  CURSOR_HELPER2_HOWER,
  CURSOR_HELPER2_DRAG,
  CURSOR_HELPER3,
  CURSOR_HELPER3_HOWER,
  CURSOR_HELPER3_DRAG
};

/// The front door of every move: it records where to resume and runs the handlers that wait for the
/// place before the way there begins.
class Navigation {
 public:
  explicit Navigation(Game& game) : game_(game) {}

  void GotoRoom(const std::string& room, bool dontsave = false);
  void GotoStartRoom(const std::string& start_room, bool forcibly);

  /// Opens a zoom zone; it grows from the point, or from the cursor. Not in a room that is being
  /// left.
  void GotoSubRoom(const std::string& zone, std::optional<Point> begin = std::nullopt);
  void CloseSubRoom();

  /// The room last asked for. The one on screen is Rooms::GetCurrent, which changes under the
  /// black.
  std::optional<std::string> GetCurrentRoom() const;
  std::optional<std::string> GetPrevRoom() const { return previousroom_; }
  std::optional<std::string> GetCurrentSubRoom() const;  // the top one
  std::optional<std::string> GetPrevSubRoom() const { return previous_zz_; }
  bool IsInSubRoom() const { return GetCurrentSubRoom().has_value(); }

  /// Whether a dragged object counts as dropped on a target: never while a zone moves, and only
  /// with a zone open exactly when the target lies in one.
  bool ApplyObj(const std::string& object, const std::string& target, bool in_zone,
                const std::string& parent = "") const;

  int GetGameMode() const;
  void UpdateGameMode(int mode);  // tells the widgets
  void SaveInterfaceTimers();     // hint and skip charges into the save table
  void ProjectSet() const;        // at a launch, the banner with name and version in the log

  std::optional<std::string> current_mg;  // short name of the minigame that is shown

 private:
  bool IsOfChapter(const std::string& room) const;
  void ShowPlusMarkers();
  void ProjectVersion() const;

  Game& game_;
  std::optional<std::string> currentroom_, previousroom_, previous_zz_;
};

}  // namespace game
