/*
 * Keeps three fields of nine bits and a level that says which of them the buttons change. A press
 * flips the bits of its pattern, so the same button pressed twice undoes itself and the order of
 * presses doesn't matter. Targets and patterns are drawn as text and turned into bits when asked
 * for. Load builds a second object and takes it over only if it would write the same save and its
 * current spell is still unsolved.
 */
#include "game/levels/level/mg_removespels/spells.h"

#include <string_view>

namespace game::removespels {
namespace {

using engine::Value;

// Rows from the top.
constexpr std::array<std::string_view, Spells::kLevels> kTargets{"... .#. ...", "#.# ... #.#",
                                                                 "### #.# ###"};
constexpr std::array<std::string_view, Spells::kButtons> kPatterns{
    "##. ... ...", ".## ... ...", "..# ..# ...", "... ##. ...",   //
    "... .#. ..#", ".#. ..# ...", "... ... #.#", ".#. ... .#.",   //
    "#.. ... ..#", "#.. #.. ...", "... .#. .#.", "..# ..# ...",   //
    "... ... .##", "... ### ...", "... ..# ..#", ".#. .#. .#."};  //

Spells::Field Drawn(std::string_view rows) {
  Spells::Field field;
  // Each row is followed by a space, which cell / 3 skips: cell 4, the middle one, is read from
  // index 5.
  for (size_t cell = 0; cell < field.size(); ++cell) field[cell] = rows[cell + cell / 3] == '#';
  return field;
}

}  // namespace

Spells::Field Spells::Pattern(int button) {
  return Drawn(kPatterns.at(static_cast<size_t>(button - 1)));
}

Spells::Field Spells::Target(int level) {
  return Drawn(kTargets.at(static_cast<size_t>(level - 1)));
}

void Spells::Reset() {
  fields_ = {};
  skipping_ = false;
}

// The level stays where it is. The skipping mark is what makes IsWon true before the last level.
void Spells::Solve() {
  for (size_t i = 0; i < fields_.size(); ++i) fields_[i] = Drawn(kTargets[i]);
  skipping_ = true;
}

Value Spells::Save() const {
  Value state;
  for (size_t i = 0; i < fields_.size(); ++i) {
    for (size_t cell = 0; cell < 9; ++cell) state[i][cell / 3][cell % 3] = int{fields_[i][cell]};
  }
  return {{"state", state}, {"lvl", level_}};
}

void Spells::Load(const Value& saved) {
  *this = {};
  Spells loaded;
  for (int level = 1; level <= kLevels; ++level) {
    if (engine::Field(saved, "lvl") == level) loaded.level_ = level;
  }
  const Value& state = engine::Field(saved, "state");
  // Flattened, each spot has one key: the second spell's cell 5 is "/1/1/2". A spot that is
  // missing reads as off, and the comparison at the end then refuses the save.
  const Value cells = state.flatten();
  for (size_t i = 0; i < fields_.size(); ++i) {
    for (size_t cell = 0; cell < 9; ++cell) {
      const auto path = Value::json_pointer() / i / (cell / 3) / (cell % 3);
      loaded.fields_[i][cell] = engine::Field(cells, path.to_string()) == 1;
    }
    // A later spell hasn't been touched yet.
    if (i > loaded.Index() && loaded.fields_[i].any()) return;
  }
  if (loaded.Save() == saved && !loaded.IsLevelWon()) *this = loaded;
}

}  // namespace game::removespels
