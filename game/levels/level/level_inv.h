#pragma once

#include <memory>

#include "game/levels/common/story/story.h"

namespace game {

class FolderRunes;

/// The tool is seen just for this step, in which it follows a track of the animation.
inline Act With(const std::string& tool, Act step) {
  return InOrder({Show(tool), std::move(step), Hide(tool)});
}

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
  void BrokenBall();
  void ClosedBag();
  void EmptyScroll();
  void Rope();
  void DustRecipe();
  void RavenCasket();
  void BrokenJug();
  void SnakePoison();
  void Foliant();
  void FrameMirror();
  void GretaBackpack();
  void ProfessorBundle();

  void AskMagicBall();

  std::unique_ptr<FolderRunes> runes_;
};

}  // namespace game
