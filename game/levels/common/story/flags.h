#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/shared/game.h"

namespace game {

struct Progress;

/// Asks the developer's console; nothing where it isn't loaded.
Value AskConsole(const Game& game, const char* name, const engine::Arguments& arguments = {});
/// Whether the developer's console is loaded and plays by itself.
bool IsLdCheater(const Game& game);
/// The console shows which zone or close-up is open; "" for none.
void CheaterUpdateSubroom(const Game& game, const std::string& place);

/// What is started and done in the running chapter. Marking an event runs none of its handlers and
/// saves nothing: the action raises the event, and the end of the step saves.
class Flags {
 public:
  explicit Flags(Game& game) : game_(game) {}

  void SetEventDone(const std::string& event);
  /// Nothing, with a log line, for an event without a record.
  std::optional<bool> IsEventDone(std::string_view event) const;
  void SetEventStart(const std::string& event);
  bool IsEventStart(std::string_view event) const;
  bool Done(std::string_view event) const;  // without a log line

  /// Every name is done; "puzzle12" and "card3" are done when that collectible is held.
  bool CheckRequirements(const std::vector<std::string>& names) const;
  int CountRequirements(const std::vector<std::string>& names) const;
  bool IsLastActionLeft(const std::vector<std::string>& names) const {
    return CountRequirements(names) + 1 == std::ssize(names);
  }

  /// By widget: what shows whether there is something to do looks again after each event.
  std::map<std::string, Callback> markers;

  // Hidden-object scenes, by short name. Marked tasks can't be found until an action frees them.
  void InitHo(const std::string& scene);
  void SetMarkedTask(const std::string& scene, const std::string& task);
  void UnmarkTask(const std::string& scene, const std::string& task);
  bool IsMarkedTask(std::string_view scene, std::string_view task) const;
  bool IsUnmarkedTask(std::string_view scene, std::string_view task) const;
  bool IsFindedTask(std::string_view scene, std::string_view name) const;
  int GetFindedTaskCount(std::string_view scene, std::string_view task) const;

 private:
  Progress* Record(std::string_view event) const;

  Game& game_;
  std::set<std::string> followed_;  // events whose handlers refresh the markers
};

}  // namespace game
