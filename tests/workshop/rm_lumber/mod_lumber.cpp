#include "game/levels/common/story/story.h"

namespace game {
namespace {

/// Where the widgets stand that no story uses; F5 leads here. Nothing in it counts as progress.
class Lumber : public StoryPlace {
 public:
  explicit Lumber(Game& game) : StoryPlace(game, "rm_lumber") {}
  void Init() override {}
};

const Registration kModule("assets/levels/workshop/rm_lumber/mod_lumber", Make<Lumber>);

}  // namespace
}  // namespace game
