/*
 * Sets up the mosaic door as one spot, reached from rm_castlehall, with three events. Using
 * hhmosaic plays the middle part into place and hangs it on the door, the puzzle comes after that,
 * and winning it enables the gold bag that can then be taken.
 */
#include "game/levels/level/mg_mosaic/mosaic_board.h"

namespace game::mosaic {
namespace {

/// The king's treasury in the wall of the castle hall. The middle of its door has fallen out.
class MosaicDoor : public StoryPlace {
 public:
  explicit MosaicDoor(Game& game) : StoryPlace(game, "mg_mosaic") {}

  void Init() override {
    Spot door = EnteredFrom("rm_castlehall");
    door.Add(
        Use{.event = "use_mosaicpart",
            .action = {Play(kMiddle, "usemosaicpart1", "aud_use_puzzle_mg_mosaic"),
                       Attach(kMiddle, "obj_mosaic_doorpart"), Play(kMiddle, "usemosaicpart2")},
            .end = {LastFrame(kMiddle, "usemosaicpart2"), Attach(kMiddle, "obj_mosaic_doorpart")},
            .need = Need{kMiddle, "hhmosaic", "aud_xx_clk_mgmosaic"}});
    // The slots take input once the puzzle is ready and lose it again with the win.
    door.Add(Puzzle{.event = "win_mosaic",
                    .after = {"use_mosaicpart"},
                    .board = std::make_shared<MosaicBoard>(game_),
                    .logic = {Input(kSlotGroup, false), Enable("spr_mosaic_goldbag")},
                    .ready = {Input(kSlotGroup)}});
    door.Add(Take{.event = "get_goldbag", .beg = {Remove("spr_mosaic_goldbag_sh")}});
  }
};

const Registration kModule("assets/levels/level/mg_mosaic/mod_mosaic", Make<MosaicDoor>);

}  // namespace
}  // namespace game::mosaic
