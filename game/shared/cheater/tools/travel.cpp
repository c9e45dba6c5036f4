/*
 * Brings the player to a room or a zone by repeated small tries. TravelTo and TravelToZone ask
 * EndStep whether something is still under way, make at most one change of room or zone, and start
 * a timer with the same arguments while more is to be done. Nothing is remembered between the
 * tries: each reads the state of dialogs, locks and zones anew.
 */
#include "game/shared/cheater/tools/travel.h"

#include "game/levels/common/locks.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/dialog_character.h"
#include "game/shared/interface/dialog_story.h"
#include "game/shared/interface/dialog_video.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "game/shared/zones.h"

namespace game::cheater {
namespace {

/// Skips what is told or shown. False while something is under way, which would never end in a
/// place that has been left.
bool EndStep(Game& game) {
  const Iface& iface = *game.iface;
  for (PictureDialog* dialog : std::initializer_list<PictureDialog*>{
           iface.dialog_video, iface.dialog_story, iface.dialog_character}) {
    if (!dialog || !dialog->IsOpen()) continue;
    dialog->SkipClick();
    return false;  // the next one may be there already
  }
  return !game.locks->locked();
}

}  // namespace

std::string PictureOfPlace(Game& game, const std::string& place) {
  if (place.starts_with("zz")) return game.scene.Optional(place).res;
  return "assets/levels/" + game.chapter.name + "/" + place + "/miniback";
}

void TravelTo(Game& game, const std::string& room) {
  if (EndStep(game)) return game.navigation->GotoRoom(room);
  game.timers->StartTimer(0, [&game, room] { TravelTo(game, room); });
}

void TravelToZone(Game& game, const std::string& room, const std::string& zone) {
  if (game.rooms->GetCurrent() != room) return;
  if (EndStep(game)) {
    const Zones& zones = *game.zones;
    const auto top = zones.GetSubRoomOpened(), owner = zones.GetSubRoomOwner(zone);
    game.iface->ComplexInvHide();
    if (top == zone) return;
    if (!zones.IsAnim()) {
      // With zone A open and B wanted, which C owns, the tries close A, then open C, as nothing is
      // open, then open B, as the top is now its owner. A zone without an owner opens as soon as
      // no other is open, for then both values are empty and equal.
      if (top == owner) return game.navigation->GotoSubRoom(zone);
      // top and owner differ here, so when no zone is open the owner has a value and can be
      // dereferenced.
      top ? game.navigation->CloseSubRoom() : game.navigation->GotoSubRoom(*owner);
    }
  }
  game.timers->StartTimer(0, [&game, room, zone] { TravelToZone(game, room, zone); });
}

}  // namespace game::cheater
