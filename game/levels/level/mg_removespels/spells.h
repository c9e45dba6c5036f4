#pragma once

#include <array>
#include <bitset>

#include "platform/value.h"

namespace game::removespels {

/// Three spells, undone one after the other. Each is a field of three by three spots; a button
/// toggles those of its pattern, and the field has to match the spell's sign.
class Spells {
 public:
  using Field = std::bitset<9>;  // in reading order
  static constexpr int kLevels = 3, kButtons = 16;

  void Reset();  // the level stays
  void Solve();
  bool IsWon() const { return IsLevelWon() && (level_ == kLevels || skipping_); }
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, if no game is ever left like that

  // Buttons and levels count from 1.
  static Field Pattern(int button);
  static Field Target(int level);

  int level() const { return level_; }
  Field field() const { return fields_.at(Index()); }
  bool IsLevelWon() const { return field() == Target(level_); }
  void Press(int button) { fields_.at(Index()) ^= Pattern(button); }
  void NextLevel() { ++level_; }

 private:
  size_t Index() const { return static_cast<size_t>(level_ - 1); }

  std::array<Field, kLevels> fields_;
  int level_ = 1;
  bool skipping_ = false;
};

}  // namespace game::removespels
