// Puzzles on a board. Each has three parts. Its rules are a plain value that knows no scene, and is
// tested without any:
//
//   void Reset();                                          how it begins, also when it is made
//   void Solve();  bool IsWon() const;
//   Value Save() const;  void Load(const Value& saved);    a save may hold anything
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
#include <string>
#include <utility>
#include <vector>

#include "game/levels/common/flags.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/story.h"
#include "game/shared/save.h"

namespace game {

/// What a room needs to know of its puzzle.
class PlayedBoard {
 public:
  virtual ~PlayedBoard() = default;
  virtual void Open() = 0;  // as it was left; it is laid out once in a chapter load
  virtual void Reset() = 0;
  virtual void Skip() = 0;

  Callback won;  // after the last move; the input is still locked
};

template <typename Rules>
class BoardPuzzle : public PlayedBoard {
 public:
  /// The event is that of its win, which keeps the board.
  BoardPuzzle(Game& game, std::string event) : game_(game), event_(std::move(event)) {}

  void Open() final {
    if (std::exchange(laid_out_, true)) return;
    if (const Progress* record = Record()) rules_.Load(record->state);
    LayOut();
  }
  void Reset() final {
    Turn([this](Callback end) {
      rules_.Reset();
      Show(std::move(end));
    });
  }
  void Skip() final {
    Turn([this](Callback end) {
      rules_.Solve();
      Show(std::move(end));
    });
  }

 protected:
  virtual void LayOut() = 0;            // makes the pieces where they belong
  virtual void Show(Callback end) = 0;  // moves all of them to where they belong
  virtual void ShowWin(Callback end) = 0;

  /// Nothing else can be touched until the move has ended. Then the board is won or saved.
  void Turn(const std::function<void(Callback end)>& move) {
    if (!game_.locks->Lock(true)) return;
    move([this] {
      if (rules_.IsWon()) return ShowWin(won);
      if (Progress* record = Record()) record->state = rules_.Save();
      game_.locks->Lock(false);
    });
  }

  Game& game_;
  Rules rules_;

 private:
  Progress* Record() const { return game_.save.Event(game_.save.currentprogress, event_); }

  const std::string event_;
  bool laid_out_ = false;
};

/// A puzzle that opens over a zone. "win_lattice" in "zz_stairs" has its pieces in
/// "obj_stairs_win_lattice_zoom", and "gfx_stairs_win_lattice_zone" is clicked to see them.
struct Puzzle {
  std::string event;
  std::vector<std::string> after;  // it can be played once these are done; the last one opens it
  std::shared_ptr<PlayedBoard> board;
  bool fast = false;  // it is open whenever its zone is
  Action action = {};
  Effects end = {}, logic = {};
  Callback then = {};
};

}  // namespace game
