#include "game/shared/cheater/tools/travel.h"

#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/zones.h"

namespace game::cheater {

std::string PictureOfPlace(Game& game, const std::string& place) {
  if (place.starts_with("zz")) return game.scene.Optional(place).res;
  return "assets/levels/" + game.chapter.name + "/" + place + "/miniback";
}

void TravelTo(Game& game, const std::string& room) {
  game.zones->CloseAll();
  game.iface->ComplexInvHide();
  game.navigation->GotoRoom(room);
}

}  // namespace game::cheater
