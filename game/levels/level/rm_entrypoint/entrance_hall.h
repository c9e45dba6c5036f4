#pragma once

#include <string>
#include <vector>

#include "game/levels/common/story/story.h"

namespace game::entrypoint {

/// The first room: a hall at night, a girl who knows more than she says, and four corners to look
/// into.
class EntranceHall : public StoryPlace {
 public:
  explicit EntranceHall(Game& game) : StoryPlace(game, "rm_entrypoint") {}

  void Init() override;
  void PreOpen() override;
  void Open() override;

 private:
  std::string DueFilm() const override;
  void Wake(bool after_film) override;

  // intro.cpp
  void SeeIntro();
  void ReadLetter(const Callback& read);
  void Arrive();

  void Zaveze();
  void ClassDoor();
  void Stairs();      // stairs.cpp
  void LumberRoom();  // lumber_room.cpp
  void TouchCandle();
  void Cellar();  // cellar.cpp
  void WakeLizard();
  void SmallThings();
  void Elsewhere();

  /// What a new player is told when he opens a zone and when he has left it.
  using Lessons = std::vector<std::string>;
  void Teach(Spot& zone, const Lessons& opened, const Lessons& closed);
  void Teach(const Lessons& lessons);
};

}  // namespace game::entrypoint
