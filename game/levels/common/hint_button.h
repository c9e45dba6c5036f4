#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/levels/common/hints.h"

namespace game {

/// The glitter that points at what to click or drag. One target never carries two.
class Sparkle {
 public:
  explicit Sparkle(Game& game) : game_(game) {}

  void HintShowAnm(const std::string& target, bool close_up_layer = false);
  void DeleteHintFx();                           // all that still run
  void DeleteZzHintFx(const std::string& zone);  // those left in a zone
  static std::vector<Point> GetCircleCoord(int count, double radius = 70, double shift = 0);

  std::string dialog;  // the event whose travel dialog is open

 private:
  std::string Layer(const std::string& target, bool close_up_layer) const;
  void OnScene(const std::string& target, const std::string& layer);
  void OnItem(const std::string& target, const std::string& layer);
  void Flyer(int index, const std::string& target, Point from, Point to, double seconds);
  void End(const std::string& target, const std::string& layer);

  Game& game_;
  std::map<std::string, std::string> running_;  // target or layer -> what runs there
  std::vector<std::string> holders_;
};

/// What should the player do next, and where.
class HintButton {
 public:
  explicit HintButton(Game& game) : game_(game) {}
  void Click(bool charged);

 private:
  void Place(const std::string& event, HintRecord record);
  void InZoneOrScene(const HintRecord& record, const std::string& room);
  void OnAction(const HintRecord& record, bool close_up_layer);
  bool OnNoteOrClose(bool in_close_up);

  Game& game_;
  bool clicked_ = false, sounded_ = false;
};

}  // namespace game
