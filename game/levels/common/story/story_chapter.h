// What the two stories have in common: how they start, and how they keep their items.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/levels/common/story/story.h"
#include "game/shared/chapters.h"

namespace game {

/// Its folder holds the lists progress.txt, tasks.txt and widgets.txt, and the item module.
class StoryChapter : public ChapterModule {
 public:
  /// It begins in the first of its rooms.
  StoryChapter(Game& game, const std::string& name, std::string progress,
               std::vector<std::string> rooms);

  void Start(const std::optional<std::string>& parameter) final;

 private:
  virtual void BeforeLoad() {}  // widgets and items are there, the rooms not yet
  void Test();

  std::string progress_;
  std::vector<std::string> rooms_;
};

/// The tool is seen just for this step, in which it follows a track of the animation.
Act With(const std::string& tool, Act step);

/// What the player holds, and what happens inside those of his things that are places of their own.
/// The chapter's folder holds their pictures in items/, and parts.txt.
class StoryItems : public StoryPlace {
 public:
  using StoryPlace::StoryPlace;
  void Init() final;

 private:
  virtual void Tell() = 0;  // close-ups, and answers to drops
};

}  // namespace game
