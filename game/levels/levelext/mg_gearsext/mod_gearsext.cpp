#include "game/levels/levelext/mg_gearsext/maze_board.h"

namespace game::gearsext {
namespace {

/// The works of the classroom's wall clock, which lack two gears and keep the green stone.
class Gears : public StoryPlace {
 public:
  explicit Gears(Game& game) : StoryPlace(game, "mg_gearsext") {}

  void Init() override {
    Spot works = EnteredFrom("rm_classext");
    const auto board = std::make_shared<MazeBoard>(game_);
    const std::vector<std::string> both{"use_biggearext", "use_littlegearext"};

    const auto placement = [&](const std::string& item, const std::string& pin,
                               const std::string& function, int gear) {
      return Use{.event = "use_" + item,
                 .action = {Play(pin, "use_" + function, "aud_use_" + item + "_classext")},
                 .end = {Alpha(GearName(gear), 1), Remove(pin),
                         Remove("obj_gearsext_arrows_bbt").When(both)},
                 .need = Need{pin, "idle_" + function, "aud_xx_" + item + "_classext"}};
    };
    works.Add(placement("biggearext", "anm_gearsext_gear_1", "big_gear", 4));
    works.Add(placement("littlegearext", "anm_gearsext_gear_2", "small_gear", 5));

    works.Add(Puzzle{.event = "win_gearsext",
                     .after = both,
                     .board = board,
                     .end = {LastFrame(kCache, "open_cache"), Input(kArrows, false)},
                     .logic = {Input(kRoot, false), Enable("spr_gearsext_greenstoneext")},
                     .ready = {Input(kRoot)},
                     .music_waits = true});

    works.Add(Take{.event = "get_greenstoneext", .beg = {Remove("spr_gearsext_greenstoneext_sh")}});
  }
};

const Registration kModule("assets/levels/levelext/mg_gearsext/mod_gearsext", Make<Gears>);

}  // namespace
}  // namespace game::gearsext
