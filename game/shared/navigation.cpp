/*
 * Handles moves between rooms and zoom zones: each move writes what must be remembered, clears
 * what belongs to the old place, and then hands over to Rooms or Zones for the visible change. The
 * room last asked for is kept apart from the one on screen, because the switch takes time. The
 * rest answers questions that depend on the present place, and carries game mode and button
 * charges between the save table and the widgets.
 */
#include "game/shared/navigation.h"

#include <algorithm>

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/chapters.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/operations.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace game {

// In the menu nothing is recorded. In a story dontsave keeps the resume room and the handlers out
// of it, but a room of this chapter that begins with "rm_" is still noted for the map.
void Navigation::GotoRoom(const std::string& room, bool dontsave) {
  if (!game_.is_inmenunow) {
    CommonRecord& saved = game_.save.Current();
    // Screens of the menu can be visited from a story, but are on no map.
    if (room.starts_with("rm_") && IsOfChapter(room)) saved.currentmaproom = room;
    if (!dontsave) {
      // Taken from the screen and not from currentroom_, so a move asked for and then replaced
      // does not become the previous room.
      previousroom_ = game_.rooms->GetCurrent();
      currentroom_ = saved.currentroom = room;
      game_.events->CallRoomEventHandlers(room);
    }
  }
  AskConsole(game_, "UpdateRoom", {room});
  game_.port->GrmLightOn(room);
  game_.port->VideoResizeInRoom(room);
  game_.port->Scale(room);
  game_.port->HidePopUp();
  game_.sparkle->DeleteHintFx();
  if (room == "rm_credits") CallIfLoaded(game_, room, "SaveGameWinState");
  if (!game_.is_inmenunow) game_.port->AnimRoomGmfx(room);
  // Comes last, so that the handlers and the clearing above have been called before the room is
  // switched.
  game_.rooms->Switch(room);
}

void Navigation::GotoStartRoom(const std::string& start_room, bool forcibly) {
  // Of what a save names only a room of this chapter is entered.
  const std::string saved = game_.save.Current().currentroom.value_or("");
  // The saved name may be empty or belong to a menu screen or another chapter; such a name fails
  // the test and the start room is used. It must also exist as a place.
  const bool known = IsOfChapter(saved) && game_.Place(saved);
  GotoRoom(known && !forcibly ? saved : start_room);
}

bool Navigation::IsOfChapter(const std::string& room) const {
  return std::ranges::count(game_.chapter.room_names, room) > 0;
}

std::optional<std::string> Navigation::GetCurrentRoom() const {
  // While the carried room is on screen it is the answer, although it is never put into
  // currentroom_. Before the first recorded move the answer is otherwise empty.
  return IsInCarriedRoom() ? carried->room : currentroom_;
}

bool Navigation::IsInCarriedRoom() const {
  return carried && carried->room == game_.rooms->GetCurrent();
}

void Navigation::GotoSubRoom(const std::string& zone, std::optional<Point> begin) {
  if (game_.rooms->leaving()) return;
  // Read before Open, which would make the new zone the current one.
  previous_zz_ = GetCurrentSubRoom();
  CheaterUpdateSubroom(game_, zone);
  game_.port->TapDown(0.5);
  game_.port->Scale("");
  game_.port->HidePopUp();
  game_.sparkle->DeleteHintFx();
  // Without an exit point of the zone's own, {512, 350} is used.
  game_.zones->Open(zone, begin.value_or(game_.engine.input.cursor()),
                    game_.zones->GetSubRoomOwnedInitPos(zone).value_or(Point{512, 350}));
}

void Navigation::CloseSubRoom() {
  game_.port->TapDown(0.5);
  // Opening a zone cleared the scale with an empty name; closing sets it again for the room
  // behind. "rm_intro" stands in as long as no room is recorded.
  game_.port->Scale(GetCurrentRoom().value_or("rm_intro"));
  game_.port->HidePopUp();
  game_.zones->Close();
}

std::optional<std::string> Navigation::GetCurrentSubRoom() const {
  return game_.zones->GetSubRoomOpened();
}

bool Navigation::ApplyObj(const std::string& object, const std::string& target, bool in_zone,
                          const std::string& parent, bool by_edge) const {
  // Nothing can be dropped while a zone moves. The flag must match the present state both ways: a
  // target in the room is refused while a zone is open, and a target in a zone while none is.
  if (game_.zones->IsAnim() || in_zone != IsInSubRoom()) return false;
  Scene& scene = game_.scene;
  const Object &what = scene[object], &place = scene[target];
  const Object* within = parent.empty() ? nullptr : &scene[parent];
  // By default the scene's DropTest decides, parent included. By edge an overlap is enough, so the
  // parent has to be checked separately.
  if (!by_edge) return scene.DropTest(what, place, within);
  return (!within || place.HangsBelow(*within)) && scene.Overlap(what, place);
}

int Navigation::GetGameMode() const { return game_.save.gamemode; }

void Navigation::UpdateGameMode(int mode) {
  const int realmode = mode;
  // When custom mode is asked for and already saved, with its sparkle_area on, the widgets get
  // kCasual as the mode and kCustom as the real one. In other cases both numbers are the same.
  if (mode == kCustom && game_.save.gamemode == kCustom &&
      game_.save.gamemode_custom.sparkle_area) {
    mode = kCasual;
  }
  ShowPlusMarkers();
  game_.iface->UpdateGameMode(mode, realmode);
}

/// The plus on the icons of complex items, also of those that the player has yet to find.
void Navigation::ShowPlusMarkers() {
  const SaveTable& save = game_.save;
  const bool visible = save.gamemode != kCustom || save.gamemode_custom.plus_inv;
  for (const Object* item : game_.scene.All()) {
    if (!item->name().starts_with("inv_")) continue;
    // "inv_lamp" leads to "spr_lamp_plus". Items without such an object are simple ones and are
    // passed over.
    const std::string name = "spr_" + ShortName(item->name()) + "_plus";
    if (!game_.scene.Exists(name)) continue;
    Object& plus = game_.scene[name];
    plus.visible = visible;
    plus.pos_x = 25;
    plus.pos_y = -33;
    plus.scale_x = plus.scale_y = 0.95;
  }
}

void Navigation::SaveInterfaceTimers() {
  const std::string& type = game_.chapter.progress;
  if (type.empty()) return;  // no charges in the menu
  if (current_mg) {
    const std::string event = "win_" + *current_mg;
    Progress* progress = game_.save.Event(type, event);
    // The skip charge is kept only for a minigame that has begun and is not finished; for the
    // short name "pipes" that is the event "win_pipes".
    if (progress && progress->start && !progress->done) {
      progress->skiptimer = game_.iface->ButtonSkipGetTime();
      game_.LogTrace(
          {"save skip for < " + event + " > =  " + engine::ToText(Value(*progress->skiptimer))});
    }
  }
  // A reference into the save table, so the assignment below is what stores the charge.
  double& hinttimer = game_.save.Current().hinttimer;
  hinttimer = game_.iface->ButtonHintGetTime();
  game_.LogTrace({"Save HINT = " + engine::ToText(Value(hinttimer))});
  if (save_clock) save_clock();
}

void Navigation::ProjectSet() const {
  // The banner is left out when is_fromgame is set, but the console is reset either way.
  if (!game_.dialogs->is_fromgame) ProjectVersion();
  game_.chapters->CheaterReset();
}

void Navigation::ProjectVersion() const {
  const std::string line(92, '*');
  game_.LogTrace({line});
  game_.LogTrace({"Project < " + game_.engine.strings.Find("window_title_ce") +
                  " > version: " + game_.engine.Version() + " ( " +
                  (game_.engine.machine.developer ? "CHEATER " : "") + ")."});
  game_.LogTrace({line});
}

}  // namespace game
