#pragma once

#include <optional>
#include <set>
#include <string>

#include "game/levels/levelscr/rm_secretroomscr/hub_state.h"
#include "game/shared/game.h"

namespace game::secretroom {

/// Plays the selected minigame or scene without its story. Its module is loaded into the running
/// chapter when it is first asked for, and keeps its progress among the secret room's records. A
/// gate leads back to the hub; a win clears those records and starts the chapter again.
class Replays {
 public:
  Replays(Game& game, const HubState& selected);

  void PlayMg();
  void PlayHo();
  void ReloadMg();  // loads the module anew, and that is all

  // Each does nothing until its win is done.
  void ResetMgGame();
  void ResetHoGame();
  void GiveUp(const Entry& entry);  // it counts as won, so that it can be reset

  void GotoRoom(const std::string& room);  // without recording it
  std::optional<std::string> GetCurrentRoom() const { return current_room_; }

 private:
  void Load(const Entry& entry);
  void LoadPrepared(const Entry& minigame);
  bool IsOfStoryRoom(std::string_view object) const;
  bool ClearIfWon(const Entry& entry);
  void ReloadChapter();

  Game& game_;
  const HubState& selected_;
  std::set<std::string> loaded_;
  std::optional<std::string> current_room_;
};

}  // namespace game::secretroom
