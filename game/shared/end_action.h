#pragma once

#include <optional>
#include <string>

#include "game/shared/game.h"
#include "platform/statement.h"

namespace game {

/// Who calls an operation by name gives what is to follow it as a statement.
inline Callback EndAction(const Game& game, const std::optional<std::string>& statement) {
  if (!statement) return {};
  return [&game, parsed = engine::ParseStatement(*statement)] {
    std::string error = parsed.error;
    if (error.empty()) engine::RunStatement(parsed, game.engine.modules, &error);
    if (!error.empty()) game.engine.log.Write("ERROR: " + error);
  };
}

}  // namespace game
