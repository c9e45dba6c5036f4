// The back key of a phone: one step out of whatever the player is in.

#include <algorithm>

#include "game/levels/common/locks.h"
#include "game/levels/common/port/port.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/window.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

/// A film holds no lock, but its step goes on after it, and would stand still in a closed zone.
bool IsInFilmOfZone(const Game& game) {
  return game.iface->GetDialogVideoActive() &&
         (game.navigation->GetCurrentSubRoom() || !game.iface->GetCurrentComplexInv().empty());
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
  if (!back_button_) return;
  WindowStack* windows = game_.iface->window;
  const bool in_window = windows && windows->IsAnyShown();
  if (!in_window && (game_.locks->IsBlocked() || IsInFilmOfZone(game_))) return;
  if (game_.engine.input.dragged()) return game_.engine.input.LetGo();

  if (windows && windows->GetIntShown()) return;
  if (game_.navigation->GetCurrentSubRoom()) return game_.navigation->CloseSubRoom();
  PlaceModule* place = game_.rooms->Current();
  if (!place || place->Back()) return;
  if (game_.is_inmenunow) return game_.navigation->GotoRoom("rm_menu");
  if (!room.starts_with("rm_") || FindIndexAndroid(game_.chapter.room_names, room)) {
    game_.engine.messages.Send("Event_ButtonMenu_Click");
  }
}

}  // namespace game
