/*
 * Ties a puzzle's board to the story: when it appears, when it goes, and what its win sets off.
 * Spot::Add turns a puzzle into a story row plus handlers on the steps of its place, all sharing
 * one Showing. That object follows whether the player is there and shows the board in place, as an
 * overlay or as a minigame, once the required events are done. A win runs the story row, whose
 * action waits until the board is out of the way. StoryPlace then passes reset, skip and the like
 * to the board in play.
 */
#include "game/levels/common/puzzle/board_puzzle.h"

#include "game/levels/common/hud.h"
#include "game/levels/common/puzzle/minigames.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

/// When a puzzle is on show, and when it isn't.
class Showing {
 public:
  enum class Form { kInPlace, kOverlay, kMinigame };

  // Copies what it needs, since Add later moves the board and the effects out of the row.
  Showing(Game& game, const Puzzle& row, Form form)
      : game_(game),
        event_(row.event),
        board_(row.board),
        form_(form),
        fast_(row.fast),
        music_waits_(row.music_waits) {}

  void LayOut() {
    if (!IsReplaced()) board_->Open();
  }

  void Enter() {
    if (IsReplaced()) return;
    there_ = true;
    if (form_ == Form::kOverlay) {
      SetUpOverlay();  // that waits for a click
    } else {
      Show(true);
    }
  }

  void Leave() {
    there_ = false;
    Hide(false);  // an overlay goes with its zone
  }

  /// The player is back after a skip that was cut off.
  void GoOn() {
    // The current minigame must be this very puzzle, or the skip would go to another one.
    if (!there_ || game_.navigation->current_mg != ShortName(event_)) return;
    // The mark is cleared as it is read, so a skip is resumed once.
    if (std::exchange(board_->cut_off, false)) game_.hud->SkipPuzzle();
  }

  /// One of the events that it waits for has happened. The action of that one ends first.
  void Offer() {
    if (there_) game_.engine.timeline.Soon([this] { Show(!music_waits_); });
  }

  /// Calls back when nothing of it is in the way any more.
  void Won(Callback gone) {
    Hide(form_ == Form::kMinigame);
    // Without an open overlay, or with the player gone, nothing will close later, so the story is
    // told at once. Otherwise its action would wait for good.
    if (!there_ || !game_.puzzles->IsOpen(event_)) return gone();
    // The overlay's close handler is replaced, so the story goes on when the overlay has closed
    // and not before.
    game_.puzzles->Find(event_)->close = [this, gone = std::move(gone)] {
      board_->Hidden();
      gone();
    };
    // On an open overlay this call puts it away; Show asks IsOpen first for that reason.
    game_.puzzles->mmgZoomShow(event_);
  }

 private:
  /// Its module was loaded again, and has brought another board.
  bool IsReplaced() const { return game_.puzzles->boards.at(event_) != board_; }

  bool CanBePlayed() const {
    return game_.flags->CheckRequirements(board_->after) && !game_.flags->Done(event_);
  }

  void SetUpOverlay() {
    // Runs both on entering and before showing, so an overlay already set up is left as it is.
    if (!CanBePlayed() || game_.puzzles->Find(event_)) return;
    const Callback hidden = [this] { board_->Hidden(); };
    game_.puzzles->mmgZoomInit(event_,
                               {.reset = hidden, .open = [this] { Opened(); }, .close = hidden});
    if (fast_) game_.puzzles->mmgZoomInitFast(event_);
  }

  void Opened() {
    GoOn();  // first: some show their next move, which holds the input
    board_->Shown();
  }

  void Show(bool music) {
    if (!there_ || !CanBePlayed()) return;
    if (form_ == Form::kOverlay) {
      SetUpOverlay();
      if (!game_.puzzles->IsOpen(event_)) game_.puzzles->mmgZoomShow(event_);
    } else if (!std::exchange(shown_, true)) {
      if (form_ == Form::kMinigame && music) game_.sounds->SoundMgTheme(true);
      game_.minigames->MiniGameShow(ShortName(event_));
      board_->Shown();
    }
  }

  void Hide(bool win_sound) {
    if (!std::exchange(shown_, false)) return;
    game_.minigames->MiniGameHide(ShortName(event_), win_sound);
    if (form_ == Form::kMinigame) game_.sounds->SoundMgTheme(false);
    board_->Hidden();
  }

  Game& game_;
  const std::string event_;
  const std::shared_ptr<PlayedBoard> board_;
  const Form form_;
  const bool fast_, music_waits_;
  bool there_ = false, shown_ = false;
};

/// A click that just misses a piece stays on the board. Only one beside it puts the puzzle away.
void HoldNearMisses(Object& overlay) {
  for (Object* part : overlay.Children()) {
    // A part that is partly transparent is taken for the shade around the board, where a click
    // should still close the overlay.
    const bool shade = part->alp < 1;
    if (part->kind() != engine::Kind::kSprite || shade) continue;
    part->input = true;
    return;  // the pieces lie on the first one
  }
}

/// The secret room takes its minigames back; the story rewards how they were played.
void EndMinigame(Game& game, const Callback& then) {
  // In a replay the story's own continuation isn't called.
  if (!game.chapter.Replays()) {
    game.iface->ShowMgAchievements();
    if (then) then();
  } else if (PlaceModule* secret = game.Place("rm_secretroomscr")) {
    secret->Do("ResetMgGame");
  }
}

}  // namespace

void Spot::Add(Puzzle row) {
  using Form = Showing::Form;
  const std::string prefix = ShortPlace() + "_" + row.event;
  Object& overlay = game_.scene.Optional("obj_" + prefix + "_zoom");
  // Hidden before anything else, until the zoom shows it.
  overlay.input = overlay.visible = false;
  HoldNearMisses(overlay);
  const bool minigame = zz_.starts_with("mg_");
  // The place decides first: in a minigame an overlay object would not matter. Without one
  // elsewhere, the puzzle is played in place.
  const Form form = minigame ? Form::kMinigame : overlay ? Form::kOverlay : Form::kInPlace;
  const auto showing = std::make_shared<Showing>(game_, row, form);

  Row win{.event = row.event,
          .hint = Record(minigame ? HintType::kWin : HintType::kClick),
          .action = row.action,
          .end = row.end,
          .logic = row.logic,
          .after_text = row.after_text,
          .next = row.next,
          .then = row.then};
  win.hint.use_place = minigame ? zz_ : "gfx_" + prefix + "_zone";
  StepHandlers& steps = game_.rooms->steps;
  Effects ready;
  // Tied to the whole list, because the effects are tried after each of its events: with two
  // events, the first one alone must not let them through.
  for (Effect& effect : row.ready) ready.push_back(std::move(effect).When(row.after));
  if (minigame) {
    game_.chapter.relations[zz_].exitroom = row.exitroom;
    if (win.action.empty()) win.action = {Wait(0.5)};
    // Takes a copy of the row's continuation, as win.then is overwritten here.
    win.then = [&game = game_, then = row.then] { EndMinigame(game, then); };
    steps.ZRMeventAdd(When::kBefore, Step::kPreOpen, zz_,
                      [&game = game_, ambience = "aud_" + ShortName(room_) + "_env"] {
                        game.sounds->SoundEnv(ambience);
                      });
  } else {
    ready.push_back(Enable(win.hint.use_place).When(row.after));
    win.beg = {Finished(win.hint.use_place)};
  }
  // Decides whether the board goes before or after the action. With steps A and B, a fast puzzle
  // plays A, B and then leaves; otherwise it leaves first and A, B follow.
  win.action.insert(row.fast ? win.action.end() : win.action.begin(),
                    Until([showing](Callback gone) { showing->Won(std::move(gone)); }));
  Tell(std::move(win));

  for (const std::string& event : row.after) {
    Mention({.event = event, .logic = ready});
    // Both the event and its end are heard. The second offer is harmless, since Show checks
    // whether the puzzle is already there.
    for (const std::string& raised : {event, event + "_end"}) {
      game_.events->AddSubscriber(raised, [&game = game_, ready, showing] {
        Change(game, ready);
        showing->Offer();
      });
    }
  }

  steps.ZRMeventAdd(When::kBefore, Step::kPreOpen, close_up_ ? zz_ : owner_.module_name(),
                    [showing] { showing->LayOut(); });
  // A minigame comes in at the opening itself and leaves at the closing; other puzzles are there a
  // step earlier and go a step earlier.
  steps.ZRMeventAdd(When::kBefore, minigame ? Step::kOpen : Step::kPreOpen, name(),
                    [showing] { showing->Enter(); });
  steps.ZRMeventAdd(When::kAfter, Step::kOpen, name(), [showing] { showing->GoOn(); });
  steps.ZRMeventAdd(When::kBefore, minigame ? Step::kClose : Step::kPreClose, name(),
                    [showing] { showing->Leave(); });
  // A close-up that has its own answer keeps it.
  if (zz_.starts_with("zz_") && !hooks().GetInfoId) {
    hooks().GetInfoId = [&owner = owner_] { return owner.GetInfoId(); };
  }
  game_.story->Text(row.event, row.board->GetInfoId().value_or("ifo_" + ShortName(row.event)));
  row.board->after = row.after;
  row.board->won = [&owner = owner_, event = row.event] { owner.Do(event); };
  // Last, because the lines above still use row.board. From here on, an older board under the same
  // event counts as replaced.
  game_.puzzles->boards[row.event] = std::move(row.board);
}

// Meant for whichever board is in play; with none, nothing happens. The methods below do the same,
// and GetInfoId then gives no value.
void StoryPlace::Reset() {
  if (PlayedBoard* board = game_.puzzles->Board()) board->Reset();
}

void StoryPlace::Skip() {
  if (PlayedBoard* board = game_.puzzles->Board()) board->Skip();
}

std::optional<std::string> StoryPlace::GetInfoId() {
  const PlayedBoard* board = game_.puzzles->Board();
  return board ? board->GetInfoId() : std::nullopt;
}

void StoryPlace::SmartScreenShotStep() {
  if (PlayedBoard* board = game_.puzzles->Board()) board->SmartScreenShotStep();
}

}  // namespace game
