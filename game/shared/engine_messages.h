#pragma once

#include <vector>

#include "game/shared/game.h"

namespace game {

/// A story is left: the table keeps what still runs of it, for whoever comes back.
void ApplicationClose(Game& game);

/// Hears the clicks of the widgets and the events of the application, for the whole run, and hands
/// them to the game of the moment.
class EngineMessages {
 public:
  explicit EngineMessages(Run& run);

 private:
  void Closing(Game& game);
  void LogicError(Game& game, const Value& record);

  Run& run_;
  bool logging_error_ = false;
  std::vector<engine::Subscription> subscriptions_;
};

}  // namespace game
