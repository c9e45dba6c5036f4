#pragma once

#include <functional>
#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game::cheater::phone {

/// The newest lines of the debug log, for a device that has no terminal.
class LogOverlay {
 public:
  LogOverlay(Game& game, std::string& buffer)
      : engine_(game.engine), scene(game.scene), buffer_(buffer) {}
  ~LogOverlay();
  LogOverlay(const LogOverlay&) = delete;

  void Divert();  // from now on lines go to the buffer instead of the log's output
  void Show();    // what the buffer holds now
  void Hide();
  void ScrollDrag();
  void ScrollDragDrop();

 private:
  void Append(const std::string& line);
  void SetOpen(bool open);

  engine::Engine& engine_;
  Scene& scene;
  std::string& buffer_;
  std::optional<std::function<void(const std::string&)>> output_;  // that was replaced
};

}  // namespace game::cheater::phone
