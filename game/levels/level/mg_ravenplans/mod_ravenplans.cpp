#include "game/levels/level/mg_ravenplans/plans_board.h"
#include "game/shared/rooms.h"

namespace game::ravenplans {
namespace {

/// The king's desk. Under his three plans lies the one thing that he fears.
class RavenPlans : public StoryPlace {
 public:
  explicit RavenPlans(Game& game) : StoryPlace(game, "mg_ravenplans") {}

  void Init() override {
    Spot desk = EnteredFrom("rm_kingroom");
    // A win that a load finishes is over before the desk is seen, so that no buttons come.
    const Act pause = Until([this](Callback done) {
      Perform(game_, {Wait(game_.rooms->switching() ? 0 : 0.5)}, std::move(done));
    });
    desk.Add(Puzzle{.event = "win_ravenplans",
                    .board = std::make_shared<PlansBoard>(game_),
                    .action = {pause},
                    .logic = {Input("spr_ravenplans_deathamulet")}});

    desk.Add(
        Take{.event = "get_deathamulet", .beg = {Remove("spr_ravenplans_deathamulet_shadow")}});
  }
};

const Registration kModule("assets/levels/level/mg_ravenplans/mod_ravenplans", Make<RavenPlans>);

}  // namespace
}  // namespace game::ravenplans
