#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

struct Progress;

/// Short words to a new player, each when he first meets what it explains. A step that was seen,
/// skipped or not wanted is done and never comes back. The first one asks whether he wants any.
class Tutorial {
 public:
  /// Adds the steps to the events of the chapter, which has its own already.
  explicit Tutorial(Game& game);

  void First(const std::string& name);  // shows the step if this is its moment, once it can be read
  void Click();                         // on its button
  void TutorialDisable();
  void TutorialSpecialDisable();  // some things are told even to those who skip the rest

 private:
  struct Step;
  static const std::vector<Step>& Steps();

  bool IsMoment(const Step& step) const;
  bool IsRefused(const Step& step) const;
  bool IsWanted(const Step& step) const;
  Progress& Record(const Step& step) const;
  double Times(const Step& step) const;  // that it was left unread
  bool WasLeft(const Step& step) const;
  bool IsInTheMiddle(const Step& step) const;
  bool Fits(const Step& step, const std::string& place) const;
  /// Also for another deed than this one.
  void Wait(const Step& step, const std::string& place, std::optional<int> last_deed = {});
  void Show(const Step& step, const std::string& place);
  void SetCurrent(const Step* step);
  void Finish(const Step& step);
  void Disable(const std::function<bool(const Step&)>& which);

  void AfterQuestion();
  void AfterDeploy();
  void AfterMap();

  Game& game_;
  const Step* current_ = nullptr;
  bool sp_skiped_ = false;
};

}  // namespace game
