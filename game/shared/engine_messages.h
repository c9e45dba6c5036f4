#pragma once

#include <vector>

#include "game/shared/game.h"

namespace game {

/// Hears the clicks of the widgets and the events of the application, for the whole run, and hands
/// them to the game of the moment.
class EngineMessages {
 public:
  explicit EngineMessages(Run& run);

 private:
  void On(const char* message, void (EngineMessages::*handler)(const Value&));
  void DeveloperKey(const Value& record);
  void ScreenMode(const Value& record);
  void Closing(const Value& record);
  void GotoMainMenu(const Value& record);
  void LogicError(const Value& record);

  Run& run_;
  bool logging_error_ = false;
  std::vector<engine::Subscription> subscriptions_;
};

}  // namespace game
