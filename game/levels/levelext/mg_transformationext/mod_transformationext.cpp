/*
 * Registers the place of the dial puzzle, entered from the basement room, and gives it a
 * DialsBoard. The event named in Init must match the one DialsBoard passes to its base,
 * win_transformationext.
 */
#include "game/levels/levelext/mg_transformationext/dials_board.h"

namespace game::transformationext {
namespace {

/// Father's watch, which turns the hound's years back.
class Transformation : public StoryPlace {
 public:
  explicit Transformation(Game& game) : StoryPlace(game, "mg_transformationext") {}

  void Init() override {
    EnteredFrom("rm_basementext")
        .Add(
            Puzzle{.event = "win_transformationext", .board = std::make_shared<DialsBoard>(game_)});
  }
};

const Registration kModule("assets/levels/levelext/mg_transformationext/mod_transformationext",
                           Make<Transformation>);

}  // namespace
}  // namespace game::transformationext
