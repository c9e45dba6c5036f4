#pragma once

#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// The glitter that points at what to click or drag. One target never carries two.
class Sparkle {
 public:
  explicit Sparkle(Game& game) : game_(game) {}

  void HintShowAnm(const std::string& target, bool close_up_layer = false);
  void DeleteHintFx();                           // all that still run
  void DeleteZzHintFx(const std::string& zone);  // those left in a zone
  std::vector<std::string> show_hint() const;    // the targets whose sparkles are running
  /// The lights of the gates to hidden-object scenes stay within those; once, after the load.
  void SetGHOMask();
  static std::vector<Point> GetCircleCoord(int count, double radius = 70, double shift = 0);

  std::string dialog;  // the event whose travel dialog is open

 private:
  std::string Layer(bool close_up_layer) const;
  void OnScene(const std::string& target, const std::string& layer);
  void OnItem(const std::string& item);
  Object& Holder(const std::string& target);
  Object& Emitter(Object& holder, const std::string& name, const char* particles);

  Game& game_;
  std::vector<std::string> holders_;  // one for each target; what it carries goes with it
};

}  // namespace game
