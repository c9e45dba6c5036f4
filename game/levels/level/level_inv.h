#pragma once

#include <memory>

#include "game/levels/common/story/story.h"

namespace game {

class FolderRunes;

/// What the player holds, and what happens inside those of his things that are places of their own.
/// Each of these is told in a file of the folder items/.
class LevelInv : public StoryPlace {
 public:
  explicit LevelInv(Game& game);
  ~LevelInv() override;
  void Init() override;

 private:
  void ZavezeBag();
  void GretaClutch();
  void Folder();
  void GlassFlask();
  void GoldWatch();
  void MagicCasket();
  void SecretBox();

  std::unique_ptr<FolderRunes> runes_;
};

}  // namespace game
