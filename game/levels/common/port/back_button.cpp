// The back key of a phone: one step out of whatever the player is in.

#include <algorithm>

#include "game/levels/common/locks.h"
#include "game/levels/common/port/port.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/window.h"
#include "game/shared/menu_commands.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

void AskForOptions(Game& game) { game.engine.messages.Send("Event_ButtonMenu_Click"); }

/// A step that runs in a zone or a close-up would stand still with the lock held if that were
/// closed. A film holds no lock, but its step goes on after it.
bool WouldCutStepShort(Game& game) {
  if (game.scene.Optional("spr_int_window_blackback").input) return false;  // a window goes first
  if (!game.locks->locked() && !game.iface->GetDialogVideoActive()) return false;
  return game.navigation->GetCurrentSubRoom() || !game.iface->GetCurrentComplexInv().empty();
}

void BackFromRoom(Game& game, const std::string& room) {
  Navigation& navigation = *game.navigation;
  if (FindIndexAndroid({"rm_achievements", "rm_collectibles", "rm_collectibles2"}, room)) {
    navigation.GotoRoom(navigation.GetCurrentRoom().value_or("rm_extra"));
  } else if (room == "rm_credits") {
    CallIfLoaded(game, room, "Exit");
  } else if (FindIndexAndroid({"rm_moregames", "rm_extra", "rm_sequel", "rm_secretroom"}, room)) {
    navigation.GotoRoom("rm_menu");
  } else if (room == "rm_menu") {
    if (engine::IsSet(CallIfLoaded(game, room, "sub_menu_active"))) {
      CallIfLoaded(game, room, "closeGearSubMenu");
    } else {
      MenuQuit(game);
    }
  } else if (!game.is_inmenunow && FindIndexAndroid(game.chapter.room_names, room)) {
    AskForOptions(game);
  }
}

}  // namespace

int FindIndexAndroid(const std::vector<std::string>& list, const std::string& value) {
  const auto found = std::ranges::find(list, value);
  return found == list.end() ? 0 : static_cast<int>(found - list.begin()) + 1;
}

void Port::AndroidBackPressed() {
  using State = engine::Profiles::State;
  const State profiles = game_.engine.profiles.state();
  const std::string room = game_.rooms->GetCurrent();
  if (profiles == State::kNone || (profiles == State::kDamagedList && room == "rm_menu")) return;
  if (!back_button_ || WouldCutStepShort(game_)) return;

  game_.scene.Optional("obj_int_lock").input = false;  // else what opens couldn't be answered
  if (game_.iface->window && game_.iface->window->GetIntShown()) return;
  if (game_.navigation->GetCurrentSubRoom()) {
    game_.navigation->CloseSubRoom();
  } else if (room.starts_with("rm_")) {
    BackFromRoom(game_, room);
  } else if (room.starts_with("mg_") || room.starts_with("ho_")) {
    AskForOptions(game_);
  }
}

}  // namespace game
