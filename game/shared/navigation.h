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
  CURSOR_TALK  // a widget that brings cursors of its own counts on from here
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

  /// A room that the player carries with him in an item. It can be entered from anywhere and is
  /// never recorded, and its gates lead back out. Few chapters have one.
  struct CarriedRoom {
    std::string room, item;
    std::string button;  // that rides on the item
    Callback leave;
  };
  std::optional<CarriedRoom> carried;
  bool IsInCarriedRoom() const;

  /// Whether a dragged object counts as dropped on a target: never while a zone moves, and only
  /// with a zone open exactly when the target lies in one.
  bool ApplyObj(const std::string& object, const std::string& target, bool in_zone,
                const std::string& parent = "", bool by_edge = false) const;

  int GetGameMode() const;
  void UpdateGameMode(int mode);  // tells the widgets
  void SaveInterfaceTimers();     // hint and skip charges into the save table
  void ProjectSet() const;        // at a launch, the banner with name and version in the log

  std::optional<std::string> current_mg;  // short name of the minigame that is shown
  Callback save_clock;                    // of a chapter that is played against time

 private:
  bool IsOfChapter(const std::string& room) const;
  void ShowPlusMarkers();
  void ProjectVersion() const;

  Game& game_;
  std::optional<std::string> currentroom_, previousroom_, previous_zz_;
};

}  // namespace game
