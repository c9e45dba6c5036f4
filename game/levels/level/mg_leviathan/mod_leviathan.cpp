#include "game/levels/common/port/port.h"
#include "game/levels/level/mg_leviathan/chains_board.h"
#include "platform/phone.h"

namespace game::leviathan {
namespace {

/// What is painted obeys what is written: the player reads the leviathan to sleep.
class Leviathan : public StoryPlace {
 public:
  explicit Leviathan(Game& game) : StoryPlace(game, "mg_leviathan") {}

  void Init() override {
    Spot duel = EnteredFrom("rm_rocks");
    duel.Add(Puzzle{.event = "win_leviathan", .board = std::make_shared<ChainsBoard>(game_)});
    duel.Add(Touch{.name = "clk_water_close",
                   .place = "gfx_leviathan_clk_water_close_zone",
                   .anim = "anm_leviathan_anm_symbol_4_close",
                   .function = "idle_chain"});

    const std::string language = game_.port->ios_lang();
    Object& label = scene["txt_leviathan_anm_life_hit"];
    if (language == "de") label.fontsize = 22;
    if (language == "fr") label.fontsize = 16;
  }
  // What a finger drags here is never the picture.
  void PreOpen() override { game_.engine.phone->own_drag = false; }
  void PreClose() override { game_.engine.phone->own_drag = true; }
};

const Registration kModule("assets/levels/level/mg_leviathan/mod_leviathan", Make<Leviathan>);

}  // namespace
}  // namespace game::leviathan
