// The door of the teacher's office has three latches, and only wisps can open them.

#include <memory>

#include "game/levels/level/mg_wispy/ray_board.h"

namespace game::wispy {
namespace {

class Wispy : public StoryPlace {
 public:
  explicit Wispy(Game& game)
      : StoryPlace(game, "mg_wispy"), board_(std::make_shared<RayBoard>(game)) {}

  void Init() override {
    EnteredFrom("rm_class").Add(Puzzle{.event = "win_wispy", .board = board_});
  }

  void Close() override {
    if (game_.flags->Done("win_wispy")) board_->DismissWisps();
  }

 private:
  const std::shared_ptr<RayBoard> board_;
};

const Registration kModule("assets/levels/level/mg_wispy/mod_wispy", Make<Wispy>);

}  // namespace
}  // namespace game::wispy
