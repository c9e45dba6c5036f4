#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// A story chapter's module describes the chapter and then calls LevelLoad.
class ChapterModule : public engine::Module {
 public:
  ChapterModule(Game& game, std::string name)
      : Module(game.engine.modules, std::move(name)), game_(game) {}
  virtual void Start(const std::optional<std::string>& parameter) = 0;

 protected:
  Game& game_;
};

class Chapters {
 public:
  explicit Chapters(Game& game) : game_(game) {}

  /// Loads the module of the chapter asked for, or of the menu, and hands over to it.
  void Start(const std::optional<engine::StartRequest>& request);

  /// Loads the places of `game.chapter`, replays the saved progress and enters the saved room, or
  /// the start room. A jump key puts the progress to its breakpoint first.
  void LevelLoad(const std::string& start_room, const std::optional<std::string>& jump_key);
  /// Loads and initialises modules of the chapter's folder and parks their scenes.
  void InitLevelModules(const std::string& chapter, const std::vector<std::string>& names);

  /// Ends this chapter and starts another; takes effect at the end of the update.
  void LevelSwitch(const std::string& chapter,
                   const std::optional<std::string>& parameter = std::nullopt);

  /// A developer key F1 to F12 that starts a chapter at a fixed point of its progress.
  struct JumpKey {
    std::string chapter;
    std::optional<std::string> breakpoint, startroom;
  };
  void SetCheaterKeyF(int number, JumpKey key);
  void Jump(int number);  // nothing for a number without a key
  /// In the save table, everything before the breakpoint is done and the rest is not.
  void JumpTo(const JumpKey& key);
  /// Loads the developer's console, in a developer's build that has one.
  void CheaterReset();

  static bool Exists(const std::string& chapter);
  static const std::vector<std::string>& ProgressTypes();  // "std", "ext", "scr", "sgm"
  static std::string ChapterOf(const std::string& progress);
  std::string SavedChapter(const std::string& progress) const;  // where this story goes on

 private:
  Game& game_;
  std::array<std::optional<JumpKey>, 13> keys_;
};

}  // namespace game
