#include "game/levels/level/mg_throne/path_board.h"
#include "platform/phone.h"

namespace game::throne {
namespace {

/// The back of the throne is a door, and behind it the way leads down.
class Throne : public StoryPlace {
 public:
  explicit Throne(Game& game) : StoryPlace(game, "mg_throne") {}

  void Init() override {
    Spot throne = EnteredFrom("rm_antechamber");
    const std::string socket = "anm_throne_anm_use_magiceye";
    throne.Add(Use{.event = "use_staramulet",
                   .action = {Play(socket, "use_magiceye", "aud_use_triangle_mgthrone")},
                   .end = {LastFrame(socket, "use_magiceye")},
                   .need = Need{.action = {Meanwhile({Play("anm_throne_anm_gear", "idle_gear")}),
                                           Play(socket, "idle_magiceye", "aud_xx_mg_throne")}}});
    throne.Add(Puzzle{.event = "win_throne",
                      .after = {"use_staramulet"},
                      .board = std::make_shared<PathBoard>(game_),
                      .ready = {Input("obj_throne_mg_root"), Input("obj_throne_chips")},
                      .exitroom = "rm_dungeon"});
  }
  // What a finger drags here is never the picture.
  void PreOpen() override { game_.engine.phone->own_drag = false; }
  void PreClose() override { game_.engine.phone->own_drag = true; }
};

const Registration kModule("assets/levels/level/mg_throne/mod_throne", Make<Throne>);

}  // namespace
}  // namespace game::throne
