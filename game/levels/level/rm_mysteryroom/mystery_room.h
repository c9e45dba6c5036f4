#pragma once

#include <string>

#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/story/story.h"

namespace game::mysteryroom {

/// The room above the tower, where the big picture hangs. The first act ends here, and so does the
/// whole story.
class MysteryRoom : public StoryPlace {
 public:
  explicit MysteryRoom(Game& game) : StoryPlace(game, "rm_mysteryroom") {}

  void Init() override;
  void PreOpen() override;

 private:
  std::string DueFilm() const override;
  void Wake(bool after_film) override;

  void EndOfFirstAct();
  void IntoThePicture();
  void Homecoming();
  void Finale();
  void ClosedDoor();

  void Library();       // library.cpp
  void StoneGorvane();  // stone_gorvane.cpp
  void MagicTable();    // magic_table.cpp
  void Aquarium();      // aquarium.cpp
  void LatticeWall();   // lattice_wall.cpp

  /// The aquarium stands still for a film, and the film when it is skipped.
  Act Screen(const Cutscene& film);
  /// The professor holds it out with his third phrase.
  Gift HandsOver(const std::string& dialogue, const std::string& event);
};

}  // namespace game::mysteryroom
