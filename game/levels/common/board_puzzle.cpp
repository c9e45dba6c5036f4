/*
 * Connects a board puzzle with its room: the click that shows it, the events that make it
 * playable, its layout before the room opens and its win. Reset and Skip go to whichever board the
 * puzzles currently report, if there is one.
 */
#include "game/levels/common/board_puzzle.h"

#include "game/levels/common/puzzle_zoom.h"
#include "game/shared/events.h"
#include "game/shared/rooms.h"

namespace game {

void Spot::Add(Puzzle row) {
  const std::string place = "gfx_" + ShortPlace() + "_" + row.event + "_zone";
  Add(Click{.event = row.event,
            .place = place,
            .action = std::move(row.action),
            .end = std::move(row.end),
            .logic = std::move(row.logic),
            .then = std::move(row.then)});

  const Effects ready{Apply([this_game = &game_, event = row.event, fast = row.fast] {
                        this_game->puzzles->mmgZoomInit(event, {.fast = fast});
                      }).When(row.after),
                      Enable(place).When(row.after)};
  const Callback get_ready = [this_game = &game_, ready] { Change(*this_game, ready); };
  const Callback open = [this_game = &game_, event = row.event, after = row.after] {
    // Runs at the end of each required event, but passes only once all are done. With A and B
    // required, whichever ends last opens the puzzle.
    if (!this_game->flags->CheckRequirements(after)) return;
    this_game->engine.timeline.Soon([=] { this_game->puzzles->mmgZoomShow(event); });
  };
  for (const std::string& event : row.after) {
    // Noted under every required event, because they may be done in any order.
    for (const Effect& effect : ready) game_.story->Note(event, effect);
    game_.events->AddSubscriber(event, get_ready);
    game_.events->AddSubscriber(event + "_end", get_ready);
    game_.events->AddSubscriber(event + "_end", open);
  }

  row.board->won = [owner = &owner_, event = row.event] { owner->Do(event); };
  game_.rooms->steps.Add(When::kBefore, Step::kPreOpen, name(),
                         [board = row.board] { board->Open(); });
  // Moves the board away, so it must come after the uses of `row.board` above.
  game_.puzzles->boards[row.event] = std::move(row.board);
}

void StoryPlace::Reset() {
  if (PlayedBoard* board = game_.puzzles->Board()) board->Reset();
}

void StoryPlace::Skip() {
  if (PlayedBoard* board = game_.puzzles->Board()) board->Skip();
}

}  // namespace game
