#include "game/levels/common/story/story_chapter.h"

namespace game {
namespace {

class LevelExtInv : public StoryItems {
 public:
  explicit LevelExtInv(Game& game) : StoryItems(game, "levelext_inv") {}

 private:
  void Tell() override {}
};

const Registration kInv("assets/levels/levelext/mod_levelext_inv", Make<LevelExtInv>);

}  // namespace
}  // namespace game
