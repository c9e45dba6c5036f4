// Puzzles on a board. Each has three parts. Its rules are a plain value that knows no scene, and is
// tested without any:
//
//   void Reset();                                          how it begins, also when it is made
//   void Solve();  bool IsWon() const;
//   Value Save() const;  void Load(const Value& saved);    a save may hold anything; what doesn't
//                                                          come back from Save is logged
//
// Its board is a BoardPuzzle of those rules: it shows them and turns clicks into turns. And a row
// tells when the puzzle can be played and what winning it changes:
//
//   stairs.Add(Puzzle{.event = "win_lattice",
//                     .after = {"use_schoolemblem1", "use_schoolemblem2"},
//                     .board = std::make_shared<LatticeBoard>(game_),
//                     .action = {CloseZone(), Play("anm_entrypoint_stairs", "open")},
//                     .logic = {OpenGate("grm_entrypoint_corridor")}});
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/levels/common/locks.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/story.h"
#include "game/shared/save.h"

namespace game {

/// What a room needs to know of its puzzle.
class PlayedBoard {
 public:
  virtual ~PlayedBoard() = default;
  virtual void Open() = 0;  // as it was left; it is laid out once in a chapter load
  virtual void Reset() = 0;
  virtual void Skip() = 0;
  virtual void Shown() {}   // its buttons have come, or its overlay has faded in ...
  virtual void Hidden() {}  // ... and that is gone again
  /// The text of its rules, where that changes with the stage; see Hud::UpdateInfoText.
  virtual std::optional<std::string> GetInfoId() const { return std::nullopt; }
  virtual void SmartScreenShotStep() {}  // on to its next level

  bool cut_off = false;            // the program ended while it was being skipped
  std::vector<std::string> after;  // no move is made until these events are done
  Callback won;                    // after the last move; the input is still locked
};

template <typename Rules>
class BoardPuzzle : public PlayedBoard {
 public:
  /// The event is that of its win, which keeps the board.
  BoardPuzzle(Game& game, std::string event, Rules rules = Rules())
      : game_(game), rules_(std::move(rules)), event_(std::move(event)) {}

  void Open() final {
    if (std::exchange(laid_out_, true)) return;
    const Progress* record = Record();
    cut_off = record && record->skipped.value_or(false);
    if (record && !record->state.is_null()) {
      rules_.Load(record->state);
      if (rules_.Save() != record->state) {
        game_.LogTrace({"WARNING: the saved board of " + event_ + " is damaged"});
      }
    }
    if (game_.flags->Done(event_)) rules_.Solve();  // the winning move isn't saved
    LayOut();
  }
  void Reset() override {
    Turn([this](Callback end) {
      rules_.Reset();
      ShowReset(std::move(end));
    });
  }
  /// It counts from now on, though the pieces still move.
  void Skip() final {
    if (!CanBePlayed() || game_.locks->locked()) return;
    if (Progress* record = Record()) record->skipped = true;
    BeginSkip();
  }

 protected:
  virtual void LayOut() = 0;  // makes the pieces where they belong
  /// A board that skips one level at a time has its own.
  virtual void BeginSkip() {
    Turn([this](Callback end) {
      rules_.Solve();
      ShowSkip(std::move(end));
    });
  }
  virtual void Show(Callback end) = 0;  // moves all of them to where they belong
  virtual void ShowReset(Callback end) { Show(std::move(end)); }
  virtual void ShowSkip(Callback end) { Show(std::move(end)); }
  virtual void ShowWin(Callback end) { end(); }

  /// Nothing else can be touched until the move has ended. Then the board is won or saved.
  void Turn(const std::function<void(Callback end)>& move) {
    if (!CanBePlayed() || !game_.locks->Lock(true)) return;
    move([this] {
      if (rules_.IsWon()) return ShowWin(won);
      Keep();
      game_.locks->Lock(false);
    });
  }

  // For what is no turn, such as a drag.
  bool CanBePlayed() const {
    return !game_.flags->Done(event_) && game_.flags->CheckRequirements(after);
  }
  void Keep() {
    Progress* record = Record();
    if (!record) return;
    record->state = rules_.Save();
    // That has led here, and a win has yet to count it.
    if (!cut_off && !rules_.IsWon()) record->skipped.reset();
  }

  Game& game_;
  Rules rules_;

 private:
  Progress* Record() const { return game_.save.Event(game_.save.currentprogress, event_); }

  const std::string event_;
  bool laid_out_ = false;
};

/// While it can be played and the player is there, the buttons of a puzzle stand in place of the
/// inventory. They go with the win, before its action. Where the row is added tells its form:
///   a minigame   it fills the screen, has music of its own beside the ambience of its room, and
///                leads back when all is done there. What it lacks are Use rows, what it keeps are
///                Take and Click rows. Its win waits 0.5 s unless it has an action
///   a zone       hints point at "gfx_stairs_win_lattice_zone". If the zone has an overlay
///                "obj_stairs_win_lattice_zoom", the pieces lie in that, and a click there opens it
///   a close-up   as a zone without an overlay
struct Puzzle {
  std::string event;
  std::vector<std::string> after;  // it can be played once these are done; the last one opens it
  std::shared_ptr<PlayedBoard> board;
  bool fast = false;  // the overlay is open whenever its zone is, and stays through the action
  Action action = {};
  Effects end = {}, logic = {};
  bool after_text = false;
  std::vector<std::string> next = {};
  Callback then = {};
  Effects ready = {};         // what changes once it can be played, such as the board's input
  bool music_waits = false;   // a minigame's music begins with the next visit, not with `after`
  std::string exitroom = {};  // where a minigame leads, if not back
};

}  // namespace game
