#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/shared/game.h"

namespace game {

struct CommonRecord;

/// The player's save table: made with its defaults, loaded, reset, saved.
class Profiles {
 public:
  explicit Profiles(Game& game) : game_(game) {}

  void ProfileInit();  // defaults in memory, owned by nobody
  void ProfileSet(const std::string& name, bool skip_check);
  void ProfileCheck();
  static std::string ProfileNameTrim(std::string_view name);

  /// A fresh slot for this type. What was won stays won when the old record is given.
  void ProgressReset(const std::string& type, const CommonRecord* kept = nullptr);

  /// The current profile's table into memory; false when there is none or it is damaged.
  bool Load();
  bool Save();  // everything that belongs to a profile

  bool load_corrupted_profile = false;

 private:
  Game& game_;
};

}  // namespace game
