/*
 * Gathers the close-ups of the level's inventory items in one class, where a method such as
 * DustRecipe opens its close-up by name and adds the steps to it.
 */
#pragma once

#include <memory>

#include "game/levels/common/story/story_chapter.h"

namespace game {

class FolderRunes;

/// Each close-up is told in a file of the folder items/.
class LevelInv : public StoryItems {
 public:
  explicit LevelInv(Game& game);
  // FolderRunes is incomplete here, so the destructor has to be defined where the full type is
  // known, or runes_ couldn't be deleted.
  ~LevelInv() override;

 private:
  void Tell() override;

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
