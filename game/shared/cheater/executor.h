#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {
struct HintRecord;
struct Progress;
}  // namespace game

namespace game::cheater {

class Cheater;

/// Before an event is marked done that isn't played. Its handlers may stop or take away what an
/// action waits for, which then can't free the input or show the item in use again; and a puzzle
/// keeps its buttons when it is won before they have gone.
void Interrupt(Game& game, const std::string& event);

/// Moves the story without playing it. To execute an event is to mark it done and run the handlers
/// that a load would replay; to roll it back is to clear its flags, which only a load can show.
/// Positions in the chapter's progress list count from 1.
class Executor {
 public:
  Executor(Game& game, Cheater& console) : game_(game), console_(console) {}

  /// Forwards it executes what is pending from `first` to `last`. When `last` lies further back, it
  /// rolls back all behind `last` up to `first` and loads the chapter again.
  void ProgressExecute(int first, int last);
  int ProgressFind() const;  // the first pending event, else the last one
  void ProgressStep();       // the first pending event, be it a step of the tutorial
  void ExecuteNext();        // the first pending event of the story
  /// To the moment just before the event.
  void InsertFastExecuterFunc(const std::string& event);

  void AddInGameDoneOrder(const std::string& event) { InGameDoneOrder.push_back(event); }
  void RollBackLast();

  void ExecuteToPlace();   // until there is something to do where the player stands
  void RollBackToPlace();  // to before the first thing that was done there
  void FetchItems(const std::string& zone);
  void Load(const std::string& chapter);
  /// Sets the flags to the moment after an action and loads again. False: the story has no such
  /// one.
  bool JumpBehind(const std::string& event);

  bool is_progress_executing_now() const { return executing_; }

  /// Fast-execute mode: a click on a place that wants an item leads to the moment before its use,
  /// and of a range only the last event is executed.
  bool InsertFastExecuter = false;

 private:
  int Count() const;
  const std::string& Name(int position) const;
  std::optional<int> Position(const std::string& event) const;
  Progress* Record(const std::string& event) const;
  Progress& RecordAt(int position) const;
  bool IsPending(const std::string& event) const;
  bool IsDone(const std::string& event) const;
  bool IsHere(const HintRecord& hint, bool own_screen) const;
  std::optional<int> BeforePlace(bool done) const;

  void Execute(const std::string& event);
  void RunQueue();
  void FitTask();
  void Reload();
  void ReloadBehind(int position);

  Game& game_;
  Cheater& console_;
  bool rolled_back_ = false;  // and nothing shows it yet
  bool executing_ = false;
  std::vector<std::string> InGameDoneOrder;  // kept in super-cheat mode only
};

}  // namespace game::cheater
