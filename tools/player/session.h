// One player's machine for tests and tools: the game on its own save folder, without a display.
#pragma once

#include <deque>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/shared/game.h"
#include "platform/host/headless.h"
#include "tools/player/temp_folder.h"

namespace tools {

bool IsError(std::string_view line);  // of the log

/// The game is started, closed, killed and started again.
class Session {
 public:
  explicit Session(std::filesystem::path assets);

  void NewPlayer(const std::string& name, int game_mode);  // on a fresh save folder
  void StartChapter(const std::string& chapter, const std::optional<std::string>& parameter = {});
  /// All before the event is done, and the player stands where it happens and needs no lessons.
  void StartAt(const std::string& chapter, const std::string& event);
  void StartAgain(bool closed);  // the program ends, closed or not, and continues the chapter
  void Launch();                 // closed if it runs, and started as players do: with the menu

  /// Loads what a kill would leave on another machine and opens the same zone there; then gives
  /// what the room, its zones, the inventory and the story show differently. Five seconds pass, so
  /// that what moves has arrived.
  std::vector<std::string> ReplayDifferences();

  engine::Headless& hand();  // clicks, drags and lets time pass
  /// The anchor of what something is dragged to; throws when there is no such object.
  engine::Point PlaceOf(const std::string& target) const;
  /// The item is dragged from the bar onto the object.
  void Drop(const std::string& item, const std::string& target);

  game::Game& game() const;
  engine::Engine& engine() const;

  /// What a callback has thrown since the last time. The game plays on after it; a test shouldn't.
  std::optional<std::string> TakeFault() { return std::exchange(fault_, std::nullopt); }
  std::vector<std::string> TakeErrors() { return std::exchange(errors_, {}); }  // lines of the log

  /// The last lines that the game logged, of the last second only.
  std::string RecentLog() const;

  bool wide = false;   // the screen of every start from now on
  std::string device;  // likewise the machine, as Phone::Become names it; "": a desktop

 private:
  void Boot();

  const std::filesystem::path assets_;
  const TempFolder saves_;
  std::deque<std::pair<double, std::string>> recent_;  // what the engine logged, and when
  std::optional<std::string> fault_;
  std::vector<std::string> errors_;
  std::unique_ptr<engine::Engine> engine_;
  engine::Subscription faults_;
  std::optional<engine::Headless> hand_;
  std::unique_ptr<game::Run> run_;
  std::string chapter_;
};

}  // namespace tools
