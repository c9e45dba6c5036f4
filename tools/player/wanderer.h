#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "platform/random.h"
#include "tools/player/hint_follower.h"
#include "tools/player/session.h"

namespace tools {

/// A player who has his own ideas of what comes next. Of all that he could do and walk to, he does
/// anything, or the very latest thing of the story, and so leaves behind whatever he can. Now and
/// then he asks for a hint, or goes to bed.
class Wanderer {
 public:
  Wanderer(const std::string& chapter, int seed, int game_mode);

  /// Throws std::runtime_error when he is stuck, and at the first error in the log.
  void PlayTo(const std::string& goal);

  std::function<void(const std::string&)> tell = [](const std::string&) {};  // each thing he does

 private:
  std::set<std::string> RoomsInReach() const;
  bool CanBeDone(const std::string& event, const std::set<std::string>& rooms) const;
  std::vector<std::string> Choices();  // the favourite first
  void DoSomething();

  engine::Random random_;
  double haste_;  // how often he prefers the latest thing
  Session session_;
  HintFollower follower_{session_};
};

}  // namespace tools
