#pragma once

#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game {

/// The library's side of hidden-object scenes, whether they fill the screen or lie in a zone.
class Finds {
 public:
  explicit Finds(Game& game) : game_(game) {}

  void HoTaskFind(const std::string& object, const std::string& task = "",
                  bool no_animation = false, double depth = 1);
  void HoItemFind(const std::string& object, const std::string& panel_item = "");
  void ProcessHoStart(const std::string& scene);  // what was found already is gone

  void DialogHo_Show();
  void DialogHo_Hide();
  void HoHint_NoObjects();

  /// The scene being played: the room's own, or the one inside a zone or close-up.
  std::string Scene() const;

 private:
  std::string SceneOfCloseUp() const;

  Game& game_;
  std::string close_up_scene_;
};

}  // namespace game
