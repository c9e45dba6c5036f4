#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/random.h"
#include "tools/player/hint_follower.h"
#include "tools/player/session.h"

/// An impatient player. He follows a hint, and while its effect is still on its way he clicks and
/// drags whatever he sees, looks into another window, and closes or kills the program.
class ErraticPlayer {
 public:
  struct Evening {
    int seed = 1;
    std::string chapter, goal;
    int game_mode = 0;
    bool wide = false;
    bool from_launch = false;  // as nobody yet, and through the menu after every restart
    int bursts = 10;           // then he only follows the hints
    std::string device = {};   // as Session has it; on "android" he also presses the back key
    double restless = 0.4;     // the share of hints that one of them comes before
    bool compares = true;      // after each, what he sees with what a load shows
  };
  explicit ErraticPlayer(Evening evening);

  /// Up to the goal. Throws std::runtime_error at the first thing that is wrong.
  void Play();

  // For tests that bring a trouble of their own.
  /// He lets go of what he holds and answers what is asked, until he stands in the story again.
  void CalmDown();
  void CheckThatAllAnswers();  // and nothing may be left of it

  tools::Session& session() { return session_; }
  std::function<void(const std::string&)> tell = [](const std::string&) {};  // each thing he does

 private:
  void Burst();
  void Fidget();
  void Restart(bool closed);
  void Pass(double longest);
  engine::Point Somewhere();
  engine::Point OnSomething(const std::string& prefix = "");

  bool LeaveCollection();
  void FindTheStory();
  void FollowHint();
  bool TryClick(const std::string& object);

  using Progress = std::map<std::string, size_t>;  // by event: the finds so far, or more when done
  Progress Reached() const;
  void CheckLog();
  void CompareWithALoad();
  void CheckAtRest();

  bool InStory() const { return session_.game().chapter.name == evening_.chapter; }
  bool Chance(double share) { return random_.Unit() < share; }

  const Evening evening_;
  engine::Random random_;
  tools::Session session_;
  tools::HintFollower follower_{session_};
  Progress saved_;  // what nothing may take from him any more
};
