/*
 * Takes the place in front out of play and brings it back: the open zone if there is one,
 * otherwise the room. Both ways switch the interface and the place's input first, and only a zone
 * then fades, together with its frame and layer.
 */
#include "game/levels/common/story/current_interface.h"

#include "game/levels/common/locks.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/looks.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "game/shared/zones.h"

namespace game {
namespace {

Object& PlaceInFront(Game& game) {
  return game.scene[game.navigation->GetCurrentSubRoom().value_or(game.rooms->GetCurrent())];
}

void FadeZoneWithFrame(Game& game, Object& zone, bool in, Callback end) {
  const Fading fading{.from = in ? 0.0 : 1.0, .to = in ? 1.0 : 0.0, .ease = 0};
  for (const char* name : {"int_frame_subroom", Zones::kLayer}) {
    game.scene[name].input = in;
    Fade(game.scene[name], fading);
  }
  Fade(zone, fading, std::move(end));
}

}  // namespace

void HideCurrentInterface(Game& game) {
  game.places->InterfaceSetVisible(false);
  Object& place = PlaceInFront(game);
  place.input = false;
  if (!game.navigation->IsInSubRoom()) return;
  // The zone stays active until its fade has ended.
  FadeZoneWithFrame(game, place, false, [&place] { place.active = false; });
}

void ShowCurrentInterface(Game& game) {
  game.places->InterfaceSetVisible(true);
  Object& place = PlaceInFront(game);
  place.input = place.active = true;
  if (!game.navigation->IsInSubRoom()) return;
  // Locked only after the early return, since without a zone no fade would come to unlock it.
  game.locks->Lock(true);
  FadeZoneWithFrame(game, place, true, [&game] { game.locks->Lock(false); });
}

}  // namespace game
