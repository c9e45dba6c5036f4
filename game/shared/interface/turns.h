// Tasks, lessons, notices and remarks are told unasked. None of them speaks into a dialogue or lies
// below something else: it waits for its turn here. What comes in front of them later, or leads the
// player away, makes them leave.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

class Widget;

/// The last thing that the player did in the picture or in a close-up: a click that something took,
/// or a drop.
struct Deed {
  int number = 0;
  std::string clicked, dropped;  // one of them names the thing
};

class Turns {
 public:
  explicit Turns(Game& game);

  // Who waits with a lesson about the place, which each adds its name to. Notices let it go first.
  static constexpr const char *kLesson = "lesson: ", *kFirstLessons = "first lessons";
  static constexpr const char* kWidgetLesson = "widget's lesson";  // about a notice or the map

  bool IsThere(const char* widget) const;  // also while it leaves
  bool IsOpen(const char* widget) const;
  bool IsStoryTold() const;  // people speak, or a film or a memory is shown
  bool IsJustTold() const;   // who clicks may still mean "Go on", and not what has come there
  void Told();               // a talk or a memory has ended
  bool IsCovered() const;    // by that, or by something else that stands in front of the scene
  bool IsTaught() const;     // a lesson is there, or comes next
  bool IsInRoom() const;     // has arrived there, and looks at nothing closer
  bool IsSearching() const;  // for what a scene's list names
  bool IsPuzzling() const;   // with the buttons of a puzzle
  bool IsPointing() const;   // something glitters: a hint points at it
  /// Nothing is told beside a screen that is only visited: the credits, the album ...
  bool IsAway() const;
  /// The lights go down, or stay down for a film.
  bool IsDark() const;
  std::string Where() const;  // what the player looks at: a room, a zone, a puzzle, the map ...
  std::string Place() const;  // the same without the map that may lie over it
  const Deed& deed() const { return deed_; }

  /// Calls as soon as the condition holds, at once if nobody who has waited longer comes first. Who
  /// asks again waits for the new thing only.
  void When(const std::string& who, std::function<bool()> condition, Callback then);
  void Forget(const std::string& who);
  /// Calls whose turn has come, before the player can do anything. Else that takes a moment.
  void Look();

 private:
  struct Waiting {
    std::string who;
    std::function<bool()> condition;
    Callback then;
  };
  const Widget* Find(const char* widget) const;
  /// Somebody whose name begins so waits, and will be called at the next look.
  bool IsDue(const std::string& prefix) const;
  void Watch();

  Game& game_;
  std::vector<Waiting> waiting_;
  bool watching_ = false;
  std::optional<double> told_;  // when the last talk or memory ended
  Deed deed_;
};

/// Words that lie over the picture while the player plays on. Once a slow reader has come to their
/// end, the next thing that he does makes them leave.
class Reading {
 public:
  Reading(Game& game, const std::string& name) : game_(game), timer_("tmr_reading_" + name) {}

  void Begin(const std::string& text_key, Callback read = {});  // the one before is forgotten
  bool IsRead() const { return read_.has_value(); }
  bool IsOver(const std::string& about = {}) const;  // to click this again isn't the next thing
  /// The same for what covers the middle of the picture: there may lie what the thing in his hand
  /// belongs to.
  bool IsInTheWay() const;

 private:
  Game& game_;
  const std::string timer_;
  std::optional<int> read_;  // by the deed with this number
};

}  // namespace game
