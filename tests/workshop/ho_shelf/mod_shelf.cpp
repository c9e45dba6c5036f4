#include "game/levels/common/scene_form.h"

namespace workshop {
namespace {

/// The wick is wound around the last thing that is found.
class Shelf : public game::StoryPlace {
 public:
  explicit Shelf(game::Game& game) : StoryPlace(game, "ho_shelf") {}

  void Init() override {
    HiddenScene("rm_attic")
        .Add(game::Search{.things = {{"moth"}, {"shell"}, {"bell"}, {"feather"}, {"spool"}},
                          .reward = "inv_wick"});
  }
};

const game::Registration kModule("assets/levels/workshop/ho_shelf/mod_shelf", game::Make<Shelf>);

}  // namespace
}  // namespace workshop
