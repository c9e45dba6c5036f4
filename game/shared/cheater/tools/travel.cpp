#include "game/shared/cheater/tools/travel.h"

#include "game/levels/common/locks.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/dialog_video.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "game/shared/zones.h"

namespace game::cheater {
namespace {

/// What follows a film would never end in a room that has been left.
void GotoRoomAfterStep(Game& game, const std::string& room) {
  if (!game.locks->locked()) return game.navigation->GotoRoom(room);
  game.timers->StartTimer(0, [&game, room] { GotoRoomAfterStep(game, room); });
}

}  // namespace

std::string PictureOfPlace(Game& game, const std::string& place) {
  if (place.starts_with("zz")) return game.scene.Optional(place).res;
  return "assets/levels/" + game.chapter.name + "/" + place + "/miniback";
}

void TravelTo(Game& game, const std::string& room) {
  if (!game.iface->GetDialogVideoActive()) return game.navigation->GotoRoom(room);
  game.iface->dialog_video->SkipClick();
  GotoRoomAfterStep(game, room);
}

void TravelToZone(Game& game, const std::string& room, const std::string& zone) {
  Zones& zones = *game.zones;
  const auto top = zones.GetSubRoomOpened(), owner = zones.GetSubRoomOwner(zone);
  if (game.rooms->GetCurrent() != room) return;
  game.iface->ComplexInvHide();
  if (top == zone) return;
  if (!zones.IsAnim()) {
    if (top == owner) return game.navigation->GotoSubRoom(zone);
    top ? game.navigation->CloseSubRoom() : game.navigation->GotoSubRoom(*owner);
  }
  game.timers->StartTimer(0, [&game, room, zone] { TravelToZone(game, room, zone); });
}

}  // namespace game::cheater
