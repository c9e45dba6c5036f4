/*
 * Sets up the place as a chain of three events: an item is used, the beetle puzzle is played, and
 * the monogram is taken. The puzzle names the use as its condition, and winning it enables the
 * monogram. One board object is shared by the use, which starts its shine, and the puzzle, which
 * plays it.
 */
#include "game/levels/levelext/mg_magiccacheext/beetles_board.h"

namespace game::magiccacheext {
namespace {

/// Agnes's hiding place: a little garden in the wall, which four of its beetles have left.
class MagicCache : public StoryPlace {
 public:
  explicit MagicCache(Game& game) : StoryPlace(game, "mg_magiccacheext") {}

  void Init() override {
    Spot cache = EnteredFrom("rm_agnessroomext");
    const auto board = std::make_shared<BeetlesBoard>(game_);
    const std::string newcomers = "anm_magiccacheext_hhbeetles";

    // Used twice, as a step of the action and as its end state, so both leave the same scene: the
    // animated newcomers gone and all six pieces opaque.
    Effects settled{Remove(newcomers)};
    for (int piece = 1; piece <= Beetles::kButterfly; ++piece) {
      settled.push_back(Alpha(PieceName(piece), 1));
    }
    cache.Add(Use{.event = "use_magicbugext",
                  .action = {Play(newcomers, "usebeetles", "aud_use_magicbugext_agnessroomext"),
                             InOrder({settled.begin(), settled.end()}),
                             Then([this] { BlinkLights(); }), Wait(1)},
                  .end = settled,
                  .need = Need{newcomers, "hhbeetles", "aud_xx_magicbugext_agnessroomext"},
                  .then = [board] { board->Shine(); }});

    cache.Add(Puzzle{.event = "win_magiccacheext",
                     .after = {"use_magicbugext"},
                     .board = board,
                     .end = {Remove("obj_magiccacheext_clk_win"), LastFrame(kShutters, "gain")},
                     .logic = {Input(kRoot, false), Enable(kMonogram)},
                     .then = [board] { board->Keep(); },
                     .ready = {Input(kRoot)},
                     .music_waits = true});

    cache.Add(
        Take{.event = "get_monogramaext", .beg = {Remove("spr_magiccacheext_monogramaext_sh")}});
  }

 private:
  // The second light of a pair lags by 0.2: the first peaks at 0.4, the second at 0.6. The last
  // fade ends at 1, as long as the wait that follows the call.
  void BlinkLights() {
    for (int pair = 1; pair <= 8; ++pair) {
      const std::string light = "spr_magiccacheext_light_" + std::to_string(pair);
      scene[light + "_1"].Animate("alp", {{0, 3, 0}, {0.4, 3, 1}, {0.8, 3, 0}});
      scene[light + "_2"].Animate("alp", {{0, 3, 0}, {0.2, 3, 0}, {0.6, 3, 1}, {1, 3, 0}});
    }
  }
};

const Registration kModule("assets/levels/levelext/mg_magiccacheext/mod_magiccacheext",
                           Make<MagicCache>);

}  // namespace
}  // namespace game::magiccacheext
