/*
 * Holds the rules of the path puzzle: the chips, the stored solution, and for each colour a list
 * of cells that grows step by step. What lies on a cell, which pairs are joined and which line
 * piece to draw are worked out from those lists. Solve and Retrace build their paths with the same
 * Begin and Extend as a drag, so solved and loaded boards obey the same rules.
 */
#include "game/levels/level/mg_throne/paths.h"

#include <algorithm>
#include <string_view>

namespace game::throne {
namespace {

using engine::Value;

struct Pair {
  Cell chips[2];
  int from;  // the end where its solution begins
  std::string_view ways;
};
// The first solution starts at end 2, cell (5, 4), goes two steps right to (5, 6) and four up to
// end 1 at (1, 6).
constexpr Pair kPairs[Paths::kColours] = {{{{1, 6}, {5, 4}}, 2, "rruuuu"},
                                          {{{2, 2}, {4, 4}}, 1, "rurrdddl"},
                                          {{{2, 7}, {1, 8}}, 1, "ur"},
                                          {{{1, 2}, {3, 9}}, 1, "lddddddddrrrrrrrruuuuuu"},
                                          {{{4, 3}, {1, 9}}, 1, "ddrrrruuururu"},
                                          {{{4, 8}, {2, 4}}, 2, "dllddddrrrrrruuu"},
                                          {{{8, 2}, {8, 8}}, 1, "rrrrrr"}};
constexpr std::string_view kWays = "rldu";

Cell Next(Cell cell, char way) {
  return {cell.row + (way == 'd') - (way == 'u'), cell.column + (way == 'r') - (way == 'l')};
}

/// 0 unless they are neighbours.
char Way(Cell from, Cell to) {
  const auto way = std::ranges::find_if(kWays, [&](char w) { return Next(from, w) == to; });
  return way == kWays.end() ? '\0' : *way;
}

bool IsOnBoard(Cell cell) {
  return std::min(cell.row, cell.column) >= 1 && std::max(cell.row, cell.column) <= Paths::kSide;
}

std::string SavedName(const Value& names, Cell cell) {
  if (!IsOnBoard(cell)) return "";
  // Cells count from 1 and the saved arrays from 0, so (1, 3) is looked up at /0/2.
  const auto at = Value::json_pointer() / static_cast<size_t>(cell.row - 1) /
                  static_cast<size_t>(cell.column - 1);
  return names.contains(at) ? engine::AsString(names.at(at)).value_or("") : "";
}

}  // namespace

Cell Paths::Chip(int colour, int end) { return kPairs[colour - 1].chips[end - 1]; }

void Paths::Solve() {
  // Extend refuses taken cells, so paths left on the board would cut the solution short.
  Reset();
  for (int colour = 1; colour <= kColours; ++colour) {
    const Pair& pair = kPairs[colour - 1];
    Begin(colour, pair.from);
    for (const char way : pair.ways) Extend(colour, Next(Path(colour).back(), way));
  }
}

bool Paths::IsJoined(int colour) const {
  // At puts chips before paths, so a grown path ends either on a plain cell, where At is its
  // colour, or on the partner, where colour 2 gives 21 or 22. The size check leaves out a lone
  // starting chip.
  return Path(colour).size() > 1 && At(Path(colour).back()) != colour;
}

bool Paths::IsWon() const {
  // Seven joined pairs are enough; cells may stay empty.
  for (int colour = 1; colour <= kColours; ++colour) {
    if (!IsJoined(colour)) return false;
  }
  return true;
}

void Paths::Begin(int colour, int end) { Path(colour) = {Chip(colour, end)}; }

bool Paths::Extend(int colour, Cell cell) {
  std::vector<Cell>& path = Path(colour);
  if (path.empty() || IsJoined(colour) || !IsOnBoard(cell) || !Way(path.back(), cell)) return false;
  // A chip of colour 2 gives 22 / 10 = 2, but a cell of its path 2 / 10 = 0, so a path can't enter
  // itself. The chip it began at is ruled out by the second test.
  const bool partner = At(cell) / 10 == colour && cell != path.front();
  if (At(cell) != 0 && !partner) return false;
  path.push_back(cell);
  return true;
}

int Paths::At(Cell cell) const {
  for (int colour = 1; colour <= kColours; ++colour) {
    for (const int end : {1, 2}) {
      if (cell == Chip(colour, end)) return 10 * colour + end;
    }
    if (std::ranges::count(Path(colour), cell) > 0) return colour;
  }
  return 0;
}

std::string Paths::Code(Cell cell) const {
  for (const std::vector<Cell>& path : paths_) {
    // Writing i + 1 < size keeps an empty path from wrapping round below 0. In the first solution
    // (5, 6) is entered by r and left by u, which gives "ru".
    for (size_t i = 1; i + 1 < path.size(); ++i) {
      if (path[i] != cell) continue;
      const char in = Way(path[i - 1], cell), out = Way(cell, path[i + 1]);
      return in == out ? std::string{in} : std::string{in, out};
    }
  }
  return "";
}

Value Paths::Save() const {
  Value field, check, names;
  for (int row = 1; row <= kSide; ++row) {
    Value &values = field.emplace_back(), &pieces = names.emplace_back();
    for (int column = 1; column <= kSide; ++column) {
      const int value = At({row, column});
      values.push_back(value);
      pieces.push_back(value == 0         ? "000"
                       : value > kColours ? "XXX"
                                          : std::to_string(value) + "_" + Code({row, column}));
    }
  }
  for (int colour = 1; colour <= kColours; ++colour) check.push_back(IsJoined(colour));
  return {{"field", field}, {"check", check}, {"line_names", names}};
}

/// Draws the path that leaves a chip that way, as the saved pieces lead it.
bool Paths::Retrace(int colour, int end, char way, const Value& names) {
  Begin(colour, end);
  while (Extend(colour, Next(Path(colour).back(), way)) && !IsJoined(colour)) {
    const std::string name = SavedName(names, Path(colour).back());
    // A piece must begin with the way just taken, and its last letter is the way on: after a step
    // right, "1_ru" leads up. Extend takes no cell twice, so the loop ends.
    if (!name.starts_with(std::to_string(colour) + "_" + way)) break;
    way = name.back();
  }
  if (!IsJoined(colour)) Erase(colour);
  return IsJoined(colour);
}

void Paths::Load(const Value& saved) {
  Reset();
  const Value& names = engine::Field(saved, "line_names");
  for (int colour = 1; colour <= kColours; ++colour) {
    for (const char way : kWays) {
      if (Retrace(colour, 1, way, names) || Retrace(colour, 2, way, names)) break;
    }
  }
  // Only the line names rebuild the paths; the rest of the save counts in this comparison, where a
  // single difference brings back the start.
  if (Save() != saved || IsWon()) Reset();
}

}  // namespace game::throne
