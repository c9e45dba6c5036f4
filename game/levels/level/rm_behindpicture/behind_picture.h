#pragma once

#include "game/levels/common/story/story.h"

namespace game::behindpicture {

/// The first place of the painted country: a moor with a stone dragon, a chest, an echidna and a
/// stranded ship, and the road to the castle behind thorns.
class BehindPicture : public StoryPlace {
 public:
  explicit BehindPicture(Game& game) : StoryPlace(game, "rm_behindpicture") {}

  void Init() override;

 private:
  std::string DueFilm() const override;
  void Wake(bool after_film) override;

  void Ravens();
  void Randolph();
  void Thorns();
  void RuinedStatue();
  void AbandonedChest();
  void Echidna();
  void GhostShip();
};

}  // namespace game::behindpicture
