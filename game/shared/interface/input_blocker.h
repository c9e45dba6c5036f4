// Layers over everything that catch each click while their input is on. None counts how often it
// was raised: one release drops it.
#pragma once

#include "game/shared/interface/widget.h"

namespace game {

class InputBlocker : public Widget {
 public:
  explicit InputBlocker(Game& game) : Widget(game, "int_lock") {}
  void Init(double depth) override;

  /// The layer "", "room" or "task", or a named one, which is made when it is raised first.
  void Raise(const std::string& layer);
  void Drop(const std::string& layer);
  bool IsAnyCustomNow() const;  // of the named ones
  bool IsAnyNow() const;

 private:
  static std::string ObjectOf(const std::string& layer);
};

}  // namespace game
