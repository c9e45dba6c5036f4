// The place for a look of the loading screen. This game has none, and no chapter adds the widget.

#include "game/shared/interface/widget.h"

namespace game::int_loading {
namespace {

class Loading : public Widget {
 public:
  explicit Loading(Game& game) : Widget(game, "int_loading") {}
  void Init(double /*depth*/) override {}  // it doesn't hang among the other widgets
};

const Registration kModule("assets/interface/int_loading/int_loading", Make<Loading>);

}  // namespace
}  // namespace game::int_loading
