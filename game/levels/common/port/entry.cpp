#include "game/levels/common/port/entry.h"

#include "game/levels/common/port/common/port_common.h"
#include "game/levels/common/port/port.h"
#include "game/shared/operations.h"

namespace game::port {
namespace {

/// The modules belong to the game and end with it, so none of an old chapter answers any more.
void LoadModules(Game& game) {
  if (game.engine.modules.Find("port_common")) return;
  for (const std::string name : {"common", "dialog", "loading"}) {
    game.LoadModule("assets/levels/common/port/" + name + "/mod_port_" + name);
    CallIfLoaded(game, "port_" + name, "Init");
  }
  CallIfLoaded(game, "port_dialog", "JustInit");  // in time for the intro's question
  auto& common = dynamic_cast<PortCommon&>(*game.engine.modules.Find("port_common"));
  game.engine.timeline.Soon([&game, &common] {  // when the chapter is there
    common.CheckConnections([&game] { game.LogTrace({"The start checks are over"}); });
  });
}

}  // namespace

void Enter(Game& game, const std::string& module, const std::string& verb,
           const std::string& argument) {
  if (!game.port->inDevices()) return;
  if (module == "init") {
    LoadModules(game);
  } else if (verb == "show") {
    CallIfLoaded(game, "port_" + module, "Show", {argument});
  } else if (verb == "hide") {
    CallIfLoaded(game, "port_" + module, "Hide");
  }
}

}  // namespace game::port
