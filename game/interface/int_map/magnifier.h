#pragma once

#include <optional>
#include <string>

#include "game/interface/int_map/pages.h"
#include "game/shared/game.h"

namespace game::int_map {

/// The glass that lies on the map. It shows the legend, and for a while the room that is pressed,
/// with its name around the rim.
class Magnifier {
 public:
  explicit Magnifier(Game& game) : game_(game), scene(game.scene) {}

  void Show(const MapRoom& room);
  void Leave();

 private:
  Object& Preview(const MapRoom& room);
  void LocationNameShow(const std::string& key, bool show, bool replay);
  Object& LocationLeterGet(const std::string& key, int n, const std::string& character);

  Game& game_;
  Scene& scene;
  std::optional<MapRoom> shown_;
};

}  // namespace game::int_map
