/*
 * Sets up a door that is entered from the tower and takes three scrolls in any order, then hands
 * over to the spells board. The last scroll to be placed starts the board, and the puzzle itself
 * is tied to all three. The board is shared between the scrolls' actions and the puzzle, so they
 * work on one and the same state.
 */
#include "game/levels/common/story/flags.h"
#include "game/levels/level/mg_removespels/spells_board.h"

namespace game::removespels {
namespace {

/// The tower's last door from close by. It takes three scrolls, and each has to be undone.
class SealedDoor : public StoryPlace {
 public:
  explicit SealedDoor(Game& game) : StoryPlace(game, "mg_removespels") {}

  void Init() override {
    Spot door = EnteredFrom("rm_tower");
    const auto board = std::make_shared<SpellsBoard>(game_);
    const std::vector<std::string> scrolls{"use_professorspell", "use_teacherspell",
                                           "use_directorspell"};
    const std::string gear = "anm_removespels_anm_gear";

    int level = 0;
    for (const std::string& event : scrolls) {
      const std::string slot = Scroll(++level);
      std::vector<std::string> others = scrolls;
      // Leaves the other two scrolls. The board begins only if both are in place already, so
      // whichever comes last brings out the first paper, even if its own slot is the second.
      std::erase(others, event);
      door.Add(
          Use{.event = event,
              .action = {Play(slot, "use_scroll", "aud_insert_spells_mg_removespels"),
                         If(others, {board->Begin()})},
              .end = {Frame(slot, "paper")},
              .logic = {Enable("gfx_removespels_clk_removespelsdone_zone").When(scrolls)},
              .need = Need{.action = {Meanwhile({Play(gear, "idle_gear")}),
                                      Play(slot, "idle_light", "aud_xx_empty_slot_for_spels")}}});
      // A scroll finds its own slot.
      door.Add(Nearly{.items = {"inv_" + event.substr(4)},
                      .place = "obj_removespels_scrolls_all",
                      .use = event});
    }

    // A skip can win on the first spell, and the board then lights that scroll alone. The action
    // lights all three before the victory plays.
    door.Add(
        Puzzle{.event = "win_removespels",
               .after = scrolls,
               .board = board,
               .action = {Then([board] { board->ShowUndone(Spells::kLevels); }),
                          Meanwhile({Play(gear, "gear")}),
                          Play("anm_removespels_anm_victory", "victory", "aud_win_removespels")}});
  }

  void Open() override {
    const std::string task = "opn_removespels_task";
    if (!game_.chapter.Replays() && !game_.flags->Done(task)) game_.flags->SetEventDone(task);
  }
};

const Registration kModule("assets/levels/level/mg_removespels/mod_removespels", Make<SealedDoor>);

}  // namespace
}  // namespace game::removespels
