#pragma once

#include <string>
#include <vector>

#include "game/interface/int_map/pages.h"
#include "game/shared/game.h"

namespace game::int_map {

bool IsEntered(Game& game, const std::string& key);
bool MarksAreOn(const Game& game);  // by the game mode
bool KeepsakesAreMarked(const Game& game);

/// Pins on the rooms: where the player is, where something can be done or found, what is locked.
class Marks {
 public:
  Marks(Game& game, const std::vector<MapRoom>& rooms)
      : game_(game), scene(game.scene), rooms_(rooms) {}

  void Update(int page);

 private:
  void PlacePlayer();
  void MapPuzzleInit();
  void Log(int page, const std::vector<std::string>& tasks);

  Game& game_;
  Scene& scene;
  const std::vector<MapRoom>& rooms_;
};

}  // namespace game::int_map
