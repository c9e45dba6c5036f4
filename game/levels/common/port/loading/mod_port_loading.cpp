// Covers the game while it waits for the phone.

#include <numbers>

#include "game/levels/common/port/common/layout.h"
#include "game/levels/common/port/common/port_common.h"
#include "game/shared/interface/looks.h"

namespace game::port {
namespace {

// Reached by name: requests for "loading" arrive as Show and Hide of "port_loading".
class PortLoading : public engine::Module {
 public:
  explicit PortLoading(Game& game) : Module(game.engine.modules, "port_loading"), game_(game) {
    // Show is called with an argument like the other modules' Show, and drops it.
    RegisterOperations(*this, {{"Init", &PortLoading::Init},
                               {"Show", [this](Value /*argument*/) { Show(); }},
                               {"Hide", &PortLoading::Hide},
                               {"Destroy", [] {}}});
  }

 private:
  Object& root() const { return game_.scene[module_name()]; }

  void Init() {
    Scene& scene = game_.scene;
    AttachToRoot(game_, module_name(), 99);
    // Takes away the cover and nothing more; the wait behind it isn't ended here.
    scene["spr_loading_close"].on_press = [this](const engine::Pointer&) { Hide(); };
    FitToDevice(game_.engine, scene["obj_port_loading_wrapper"], scene["spr_port_loading_back"]);
  }

  void Show() {
    root().input = root().visible = root().active = true;
    Fade(root(), {.from = 0, .to = 1, .ease = 2});
    // One full turn in 2 s, repeated. The end angle looks like the start, so no jump is seen.
    game_.scene["spr_port_loading"].Animate(
        "ang", {{.a = 0}, {.time = 2, .a = -2 * std::numbers::pi}}, {}, true);
  }

  void Hide() {
    // Input ends at once, so the fading cover doesn't hold taps back. Show sets it again.
    root().input = false;
    Fade(root(), {.from = 1, .to = 0, .ease = 2});
  }

  Game& game_;
};

// The path has to match the one that LoadModules puts together for "loading".
const Registration kLoadingModule("assets/levels/common/port/loading/mod_port_loading",
                                  Make<PortLoading>);

}  // namespace
}  // namespace game::port
