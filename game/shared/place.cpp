#include "game/shared/place.h"

namespace game {

PlaceModule::PlaceModule(Game& game, std::string name)
    : Module(game.engine.modules, std::move(name)), game_(game), scene(game.scene) {}

void PlaceModule::DefineAction(std::string_view name, Action action) {
  AddOperation(engine::MakeOperation(
      std::string(name),
      std::function([action = std::move(action)](std::optional<std::string> object) {
        action(object.value_or(""));
      })));
}

void PlaceModule::Do(std::string_view name, const std::string& object) {
  const engine::Operation* action = FindOperation(name);
  if (!action) {
    game_.LogTrace({"ERROR: " + module_name() + " has no action " + std::string(name)});
    return;
  }
  const auto call = action->call;  // a copy: the action may define itself anew
  call({object});
}

}  // namespace game
