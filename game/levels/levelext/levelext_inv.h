#pragma once

#include "game/levels/common/story/story_chapter.h"

namespace game {

/// Each close-up is told in a file of the folder items/.
class LevelExtInv : public StoryItems {
 public:
  explicit LevelExtInv(Game& game) : StoryItems(game, "levelext_inv") {}

  void ItemFound(const std::string& task, const std::string& object) override;

 private:
  void Tell() override;

  void BookPage();
  void SchoolBag();
  void BrokenStepladder();
  void BrokenAmulet();
  void TorchBase();
  void BrokenWatch();
  void HaroldNotes();
  void CloseBook();
  void AgnesMedallion();
  void MapBase();
};

}  // namespace game
