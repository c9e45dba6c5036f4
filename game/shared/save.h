// All that the game remembers about a player. It holds flags and small values, never the scene: a
// chapter load rebuilds that from them. Each field has its line in save.cpp, under the name that it
// is stored by; without one the program doesn't compile.
#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/value.h"

namespace game {

using engine::Value;

/// One find in a hidden-object scene: of a task, of an item of the item panel, or of a pair, which
/// has nothing but its task.
struct Find {
  std::string task, object, item;
  bool operator==(const Find&) const = default;
};

/// A task of a hidden-object scene that began marked.
struct Unmark {
  bool done = false;  // it has been freed
  bool operator==(const Unmark&) const = default;
};

/// The record of one event.
struct Progress {
  bool done = false, start = false;
  std::optional<double> skiptimer;  // share of a minigame's skip charge that is still to run
  std::optional<bool> skipped;      // a minigame or its level, whose pieces may still be moving
  std::optional<int> page;
  std::vector<Find> found;
  std::map<std::string, Unmark, std::less<>> unmark;
  Value state;  // a puzzle's own small tree, read through checking functions
  bool lost =
      false;  // `done` couldn't be read; it isn't stored until the chapter has worked it out
  Value more = Value::object();  // like every `more` below: fields that only their writer knows
  bool operator==(const Progress&) const = default;
};

/// What a progress type remembers besides its events.
struct CommonRecord {
  bool gamestart = false, gamewin = false;
  std::string chapter = "level";
  std::optional<std::string> currentroom, currentmaproom;
  double hinttimer = 0;          // share of the hint's charge that is still to run
  Value more = Value::object();  // times and state of the secret room
  bool operator==(const CommonRecord&) const = default;
};

struct ProgressSlot {
  CommonRecord common;
  std::map<std::string, Progress, std::less<>> events;
  bool operator==(const ProgressSlot&) const = default;
};

struct CustomMode {
  bool skip = true, hint = true, cursor = true, plus_inv = true, sparkle_area = true,
       tutorial = true, tasks = true, text = true;
  double hint_value = 60, skip_value = 60;  // seconds of a recharge, 15 to 90
  Value more = Value::object();
  bool operator==(const CustomMode&) const = default;
};

/// Three streaks that run through both stories, and the share of each story in them.
struct Streaks {
  double ho_without_hint = 0, mg_without_skip = 0, ho_less_3min = 0;
  bool operator==(const Streaks&) const = default;
};

struct Achievements {
  Streaks counter, counter_std, counter_ext;
  std::map<std::string, bool, std::less<>> flag;
  Value data = Value::object();
  Value done = Value::object();
  std::array<bool, 12> miniature{};
  std::array<bool, 27> morphtrash{};
  std::array<bool, 48> puzzle{}, puzzle_done{};
  std::array<bool, 12> card{};
  std::array<bool, 4> puzzle_screen{}, done_puzzle_screen{};
  Value show_miniature = Value::object();
  Value more = Value::object();
  bool operator==(const Achievements&) const = default;
};

enum GameMode { kCasual = 0, kAdvanced = 1, kHardcore = 2, kCustom = 3 };

/// What the game was when the profile was made.
struct Project {
  std::string name, version;
  bool operator==(const Project&) const = default;
};

struct SaveTable {
  std::optional<Project> project;
  int gamemode = kCasual;
  CustomMode gamemode_custom;
  bool inventory_autohide = false;
  std::string currentprogress = "std";
  std::map<std::string, ProgressSlot, std::less<>> progress;  // "std", "ext", "scr", "sgm"
  int investigation = 1;
  bool dynamicPlayed = false, bonusunlock = false, extraunlock = false;
  std::map<std::string, std::string, std::less<>> task_current;
  std::optional<Achievements> achievements;
  std::map<std::string, double, std::less<>> bbt, wrongapply;
  std::map<std::string, std::map<std::string, std::string>, std::less<>> minibackpostfix;
  bool is_scr = false;                  // the player comes from the secret room; no load knows that
  bool load_corrupted_profile = false;  // and the player hasn't been told yet
  std::optional<int> strategy_guide_page;
  Value more = Value::object();  // fields of modules that keep something of their own, by name

  /// The record of an event of this progress type; nothing when there is none.
  Progress* Event(std::string_view type, std::string_view event);
  /// The common record of the type being played.
  CommonRecord& Current() { return progress[currentprogress].common; }
  /// In this mode, which may change in the middle of the game.
  bool HasLessons() const {
    return gamemode == kCasual || (gamemode == kCustom && gamemode_custom.tutorial);
  }
  bool operator==(const SaveTable&) const = default;
};

/// To and from what is stored. Reading never fails: what has the wrong shape gets its default and a
/// line in `faults`.
Value ToValue(const SaveTable& table);
SaveTable SaveTableFrom(const Value& value, std::vector<std::string>& faults);

}  // namespace game
