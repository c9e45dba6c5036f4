#include "game/levels/common/search/search.h"

namespace game {
namespace {

/// The wick is wound around the last thing that is found.
class Shelf : public StoryPlace {
 public:
  explicit Shelf(Game& game) : StoryPlace(game, "ho_shelf") {}

  void Init() override {
    EnteredFrom("rm_attic")
        .Add(Search{.things = {{"moth"}, {"shell"}, {"bell"}, {"feather"}, {"spool"}},
                    .reward = "inv_wick"});
  }
};

const Registration kModule("assets/levels/workshop/ho_shelf/mod_shelf", Make<Shelf>);

}  // namespace
}  // namespace game
