#include "game/levels/level/mg_greenhousegate/stars_board.h"

namespace game::greenhousegate {
namespace {

/// The king's last lock. Two of its stars are missing, and he has kept them in his chamber.
class GreenhouseGate : public StoryPlace {
 public:
  explicit GreenhouseGate(Game& game) : StoryPlace(game, "mg_greenhousegate") {}

  void Init() override {
    Spot gate = EnteredFrom("rm_gallery");
    for (const int star : {1, 2}) {
      const std::string own = std::to_string(star), other = std::to_string(3 - star);
      const std::string socket = "anm_greenhousegate_amulet_";
      gate.Add(Use{
          .event = "use_magicstar" + own,
          .action = {Play(socket + own, "getamulet" + own, "aud_use_magicstar_greenhousegate")},
          .end = {Remove(socket + own), Alpha(StarsBoard::MagicStar(star), 1),
                  Alpha("spr_gallery_star_" + own, 1)},
          .need =
              Need{.action = {If({"use_magicstar" + other}, {},
                                 {Meanwhile({Play(socket + other, "hhamulet" + other)})}),
                              Play(socket + own, "hhamulet" + own, "aud_xx_mg_greenhousegate")}}});
      gate.Add(Nearly{.items = {"inv_magicstar" + own},
                      .place = "gfx_greenhousegate_magicstar" + other + "_zone",
                      .use = "use_magicstar" + own});
    }
    gate.Add(Puzzle{.event = "win_greenhousegate",
                    .after = {"use_magicstar1", "use_magicstar2"},
                    .board = std::make_shared<StarsBoard>(game_),
                    .ready = {Input("obj_greenhousegate_root")}});
  }
};

const Registration kModule("assets/levels/level/mg_greenhousegate/mod_greenhousegate",
                           Make<GreenhouseGate>);

}  // namespace
}  // namespace game::greenhousegate
