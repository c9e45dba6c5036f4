#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "game/shared/game.h"
#include "game/shared/save.h"

namespace game {

/// Ties the save table in memory to the profile store: whoever saves, stores its present state.
void KeepSaveTable(Run& run);

/// The player's save table: made with its defaults, loaded, reset, saved.
class Profiles {
 public:
  explicit Profiles(Game& game);

  void ProfileInit();  // defaults in memory, owned by nobody
  void ProfileSet(const std::string& name, bool skip_check);
  /// Defaults in place of what can't be read. The next ProfileCheck tells the player, in whichever
  /// run that is.
  void BeginAnew(const std::string& name);
  void ProfileCheck();
  static std::string ProfileNameTrim(std::string_view name);

  /// A fresh slot for this type. What was won stays won when the old record is given.
  void ProgressReset(const std::string& type, const CommonRecord* kept = nullptr);

  /// A room that has changed can have another preview: "miniback" with this after it.
  void SetMinibackPostfixForRoom(const std::string& room, const std::string& postfix,
                                 const std::string& type);
  std::string GetMinibackPostfixForRoom(const std::string& room, const std::string& type) const;

  /// The current profile's table into memory; false when there is none or it is damaged. What can't
  /// be read is kept aside; when that is only a part, the next ProfileCheck tells the player.
  bool Load();
  /// Everything that belongs to a profile. It doesn't wait for the disk: the player is told later
  /// when that fails.
  void Save();
  /// After each step of the game: what a close would keep is written as soon as it has changed, so
  /// that a kill takes nothing back. All that changes in one step costs one save.
  void SaveChanges();
  /// Puts into the table what no event tells: charges, times, how the inventory is kept. Play goes
  /// on after it, so it stops nothing.
  void StoreRunning();
  void SaveFailed();  // the player is told once, until a save works again

  /// What the player has to be told: "corrupt", or "new" when there is no profile.
  std::function<void(const std::string& what)> notice;
  Callback chosen;  // another player has come, or one begins anew

 private:
  Game& game_;
  SaveTable saved_;  // as it was last written
};

}  // namespace game
