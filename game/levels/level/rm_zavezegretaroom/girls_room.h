#pragma once

#include "game/levels/common/story/story.h"

namespace game::girls_room {

/// The room of Zaveze and Greta. Both of them keep everything locked.
class GirlsRoom : public StoryPlace {
 public:
  explicit GirlsRoom(Game& game);

  void Init() override;
  void PreOpen() override;

 private:
  void Whisper();
  void Dragonfly();
  void Cupboard();
  void Desk();
  void Bookshelves();
  void Casket();

  void KeepCoin();
  void ShuffleSlippers(const std::string& slippers);
};

}  // namespace game::girls_room
