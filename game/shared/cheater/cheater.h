// The developers' console: a panel behind Alt+F1, hot keys (hot_keys.h), and the means to move
// through the story without playing it (executor.h). A player's program holds none of it.
//
// Lists and tools are operations of this module and are reached by name, through Tool; where one
// isn't there, its button or key does nothing.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/shared/cheater/executor.h"
#include "game/shared/cheater/hot_keys.h"
#include "game/shared/game.h"

namespace game::cheater {

class Cheater : public engine::Module {
 public:
  explicit Cheater(Game& game);

  void Init();
  void Destroy();

  bool IsLdCheater();  // super-cheat mode
  bool IsSoundCheater();

  void UpdateRoom(const std::optional<std::string>& room);
  void StartUpdateSubroom(const std::string& zone);
  /// The room that the player is in, or on his way to.
  std::string room() const;

  /// Opens or closes the list "room", "progress" or "execute", and closes the others.
  void ButtonDown(const std::string& list);
  void Close();
  bool IsListOpen(const std::string& list) const;

  void SkipVideo();
  void BotTryStartStop();
  Value Tool(const std::string& name, const engine::Arguments& arguments = {});

  Executor& executor() { return executor_; }

 private:
  double MarkerWidth();
  void InitButtons();
  void Button(const std::string& part, const std::string& name, Callback press);
  void ButtonMouseEnter(const std::string& part, const std::string& name);
  void ButtonMouseLeave(const std::string& part, const std::string& name);
  void ButDown();
  void ShowFPS(bool on);
  void HandleAltF1();
  void BotInit();

  Game& game_;
  Scene& scene;
  Executor executor_;
  HotKeys hot_keys_;
  std::vector<engine::Subscription> subscriptions_;
  std::optional<double> marker_width_;
  std::string room_;
  std::optional<std::string> target_name_;  // what the latest hint points at
};

}  // namespace game::cheater
