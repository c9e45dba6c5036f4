#pragma once

#include <string>

#include "game/levels/common/story/story.h"

namespace game::corridor {

/// At the top of the stairs: a professor who forbids everything, a mirror with somebody in it, and
/// the door to the girls' room, which wants both their keys.
class Corridor : public StoryPlace {
 public:
  explicit Corridor(Game& game) : StoryPlace(game, "rm_corridor") {}

  void Init() override;
  void PreOpen() override;
  void Open() override;
  void Close() override;

 private:
  void People();
  void Scare();
  Act ZoomToMirror(bool in);
  void Violin();
  void Elsewhere();

  void Door(Spot door);  // door.cpp
  void Keyhole(Spot& door, const std::string& girl, const std::string& other,
               const std::string& seen_from_afar);
  void OpenDoor(Spot& door);
  void Mirror(Spot mirror);  // mirror.cpp
  void Parcel(Spot box);     // letters_box.cpp
  void Pigeonholes(Spot box);
  void CoatOfArms(Spot arms);  // coat_of_arms.cpp
};

}  // namespace game::corridor
