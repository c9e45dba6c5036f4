#include "game/levels/common/story/story.h"
#include "game/shared/operations.h"
#include "game/shared/save.h"

namespace game {
namespace {

/// The casket from the parlour, wherever the player opens it.
class Casket : public StoryPlace {
 public:
  explicit Casket(Game& game) : StoryPlace(game, "mg_casket") {}

  void Init() override {
    Spot casket(*this, game_, "rm_parlour", module_name(), "inv_casket");
    casket.Add(Use{.event = "use_casketkey",
                   .place = "gfx_casket_lock_zone",
                   .action = {Hear("aud_clk_menu")},
                   .logic = {Enable("gfx_casket_lid_zone")},
                   .need = Need{}});
    casket.Add(Click{.event = "clk_casketlid",
                     .place = "gfx_casket_lid_zone",
                     .action = {Fade("spr_casket_open", 1, 0.3)},
                     .end = {Alpha("spr_casket_open", 1), Hide("spr_casket_shut")},
                     .logic = {Enable("spr_casket_mouse")}});
    casket.Add(Click{.event = "win_casket",
                     .place = "spr_casket_mouse",
                     .action = {Fade("spr_casket_mouse", 0, 0.3)},
                     .then = [this] {  // she takes the elf's seat
                       CallIfLoaded(game_, "common_impl", "SetEventDone", {"get_mouse"});
                       CallIfLoaded(game_, "int_simon", "LoadAnotherPrg");
                     }});
  }

  /// The last step leads back to where it was opened, not to where it was found.
  void Open() override {
    game_.chapter.relations[module_name()].exitroom = game_.save.Current().currentroom.value_or("");
  }
};

const Registration kModule("assets/levels/workshop/mg_casket/mod_casket", Make<Casket>);

}  // namespace
}  // namespace game
