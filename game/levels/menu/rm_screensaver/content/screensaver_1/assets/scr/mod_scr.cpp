// Where the first screensaver's package starts. Its picture needs no preparation.

#include "game/shared/game.h"

namespace game::screensaver_package {
namespace {

class Package : public engine::Module {
 public:
  explicit Package(Game& game) : Module(game.engine.modules, "scr") {
    RegisterOperations(*this,
                       {{"Start", [&game](const Value& /*point*/, const Value& /*parameter*/) {
                           game.LogTrace({"public.Start"});
                         }}});
  }
};

const Registration kModule(
    "assets/levels/menu/rm_screensaver/content/screensaver_1/assets/scr/mod_scr", Make<Package>);

}  // namespace
}  // namespace game::screensaver_package
