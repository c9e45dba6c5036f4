#pragma once

#include <functional>
#include <string>

#include "game/shared/game.h"

namespace game {

struct WidgetKeys;

/// How rooms come and go.
class RoomTransitions {
 public:
  explicit RoomTransitions(Game& game) : game_(game) {}

  static constexpr const char* kBlack = "spr_room_black_screen";
  static constexpr double kFadeTime = 1;  // of both fades together

  void ShowBlack(Callback end);  // takes the room lock
  void HideBlack(Callback end);  // frees it after the end
  /// It gives way to a puzzle as soon as the player goes there, who may win it or turn away before
  /// he has arrived.
  void ReturnInventory();

  bool VIA_BLACK_SCREEN = true;  // false: no switch goes through black, zoomable or not
  /// One room fades in over another. The outer one of the two is zoomed at its gate to the inner
  /// one: `inwards` when that is `to`. There is no `from` at the start of a chapter.
  void ZoomSwitch(const std::string& from, const std::string& to, bool inwards, Callback end);

  /// A short camera move of the shown room toward an object, or back.
  void Zoom(const std::string& room, const std::string& target, bool zoom_in, Callback end = {},
            double scale = 1.1);

 private:
  void Fade(double from, double to, Callback end);
  void HideInventoryFor(const std::string& minigame, bool fade);
  void AskForMusic(const std::string& room);

  Game& game_;
  std::string black_mg_;  // the minigame that ShowBlack has seen to
  bool inventory_waits_ = false;
};

/// How zones grow and shrink.
class ZoneTransitions {
 public:
  explicit ZoneTransitions(Game& game);

  static constexpr const char* kBlack = "spr_subroom_black_screen";
  /// Parts of an open zone hang here when they are drawn above its frame.
  static constexpr const char* kFrame = "int_frame_subroom_impl";
  static constexpr double kTime = 0.5;

  /// Nested: another zone is open below, so the room is dark already.
  void Show(const std::string& zone, Point begin, Point end, bool nested, Callback done);
  void Hide(const std::string& zone, Point begin, bool nested, Callback done);

 private:
  void Move(const std::string& zone, const WidgetKeys& keys, Callback done);
  void FadeRoom(double from, double to);
  void LeavePuzzle();
  /// A click on this object leaves the zone.
  void BindExit(Object& object, const std::string& focus, Callback show_cursor);

  Game& game_;
};

}  // namespace game
