#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "platform/messages.h"
#include "tools/player/session.h"

namespace tools {

/// A player without ideas of his own: he presses the hint button and clicks or drags what it points
/// at. He travels where it offers to, and skips what people say, and puzzles. He knows
/// the way also where the mode gives no hints.
class HintFollower {
 public:
  explicit HintFollower(Session& session) : session_(session) {}

  /// Goes on until something new has happened in the story; gives its event, or several.
  std::string Next();
  /// The same with hints for this event; gives "" when nothing comes of them.
  std::string Pursue(const std::string& event);

  void Settle();  // until he can go on
  /// Follows one hint and doesn't wait for what comes of it; gives what it pointed at, if anything.
  std::optional<std::string> Step(const std::string& event = "");

 private:
  using Names = std::vector<std::string>;

  bool ClickAway();     // what asks for a click, one thing at a time
  bool IsBusy() const;  // something moves
  std::set<std::string> Done() const;

  std::string Follow(const std::string& event, std::string& last);
  Names AskForHint(const std::string& event);
  void Act(const Names& targets);
  void Insist(const std::string& object);
  void Click(const std::string& object);

  Session& session_;
};

}  // namespace tools
