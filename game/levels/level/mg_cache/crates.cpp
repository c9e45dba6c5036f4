/*
 * Holds the rules of a box-pushing puzzle on three boards, without drawing anything. The fixed
 * maps give walls, targets and starting cells, while a Board keeps just what moves: the player and
 * the boxes. Moves go through CanMove and change the board of the present level; the caller goes
 * on with NextLevel once that board is solved. Save writes out every cell of the three boards, and
 * Load accepts a save only if it rebuilds exactly the same data, otherwise the game starts anew.
 */
#include "game/levels/level/mg_cache/crates.h"

#include <algorithm>
#include <string_view>

namespace game::cache {
namespace {

using engine::Value;
using Cell = Crates::Cell;

constexpr char kWall = '`', kPlayer = 'P', kBox = 'B', kTarget = 'E';
using Map = std::vector<std::string_view>;
// A map needs a closed frame of walls, rows of equal length, one player and as many boxes as
// targets. The frame keeps lookups beside a piece inside the map, the width is read from the first
// row, and Solve puts the boxes on the targets.
const std::array<Map, Crates::kLevels> kMaps{{{"`````````",  //
                                               "````  ```",  //
                                               "````   E`",  //
                                               "`  B   ``",  //
                                               "`  ``  ``",  //
                                               "`P ``````",  //
                                               "`````````"},
                                              {"````````",  //
                                               "``    ``",  //
                                               "` B`E  `",  //
                                               "`  B   `",  //
                                               "``P`E  `",  //
                                               "`     ``",  //
                                               "`    ```",  //
                                               "````````"},
                                              {"``````````",  //
                                               "``  ``` E`",  //
                                               "`   `   E`",  //
                                               "`  BP BBE`",  //
                                               "`   B`  E`",  //
                                               "```  `````",  //
                                               "``````````"}}};

const Map& MapOf(int level) { return kMaps.at(static_cast<size_t>(level - 1)); }

Cell SizeOf(int level) {
  return {static_cast<int>(MapOf(level).size()), static_cast<int>(MapOf(level)[0].size())};
}

char Sign(int level, Cell cell) {
  return MapOf(level)
      .at(static_cast<size_t>(cell.row - 1))
      .at(static_cast<size_t>(cell.column - 1));
}

/// In reading order, which gives them their numbers.
std::vector<Cell> CellsWith(char sign, int level) {
  std::vector<Cell> cells;
  for (int row = 1; row <= SizeOf(level).row; ++row) {
    for (int column = 1; column <= SizeOf(level).column; ++column) {
      if (Sign(level, {row, column}) == sign) cells.push_back({row, column});
    }
  }
  return cells;
}

// Each comparison counts as 0 or 1, so one coordinate changes by one: kUp from row 6, column 2
// gives row 5, column 2.
Cell Beside(Cell cell, Crates::Way way) {
  return {cell.row + (way == Crates::kDown) - (way == Crates::kUp),
          cell.column + (way == Crates::kRight) - (way == Crates::kLeft)};
}

bool Holds(const std::vector<Cell>& cells, Cell cell) { return std::ranges::count(cells, cell); }

/// As a save tells of a piece: its number, or false.
Value NumberAmong(const std::vector<Cell>& cells, Cell cell) {
  // The first piece has number 1, so a found piece is never saved as 0.
  const auto found = std::ranges::find(cells, cell);
  return found == cells.end() ? Value(false) : Value(found - cells.begin() + 1);
}

// A missing row or cell gives an empty value instead of an error, so calls can be nested on a
// damaged save. Number 0 wraps to a huge index and is refused too. The empty value is static
// because a reference to it is returned.
const Value& Entry(const Value& list, int number) {
  static const Value kNothing;
  const auto index = static_cast<size_t>(number - 1);
  return list.is_array() && index < list.size() ? list[index] : kNothing;
}

}  // namespace

void Crates::Reset() {
  for (int level = 1; level <= kLevels; ++level) {
    At(level) = {CellsWith(kPlayer, level).front(), CellsWith(kBox, level)};
  }
}

// It goes straight to the last board, the one on which IsWon depends; earlier boards stay as they
// are.
void Crates::Solve() {
  level_ = kLevels;
  At(level_) = {CellsWith(kPlayer, level_).front(), CellsWith(kTarget, level_)};
}

bool Crates::IsSolved(int level) const {
  return std::ranges::all_of(At(level).boxes,
                             [=](Cell box) { return Sign(level, box) == kTarget; });
}

// On the last level it stays there, as the boards end with it.
void Crates::NextLevel() { level_ = std::min(level_ + 1, kLevels); }

Cell Crates::size() const { return SizeOf(level_); }

bool Crates::IsTarget(Cell cell) const { return Sign(level_, cell) == kTarget; }

// The cell that must be free is the next one, or the one behind it if a box is in the way. On the
// first board, a player at row 4, column 3 going right meets the box at column 4, so column 5 has
// to be free. A wall or second box there forbids the move, and after the win nothing moves.
bool Crates::CanMove(Way way) const {
  const Cell next = Beside(player(), way);
  const Cell needed = Holds(boxes(), next) ? Beside(next, way) : next;
  return !IsWon() && Sign(level_, needed) != kWall && !Holds(boxes(), needed);
}

void Crates::Move(Way way) {
  if (!CanMove(way)) return;
  Board& board = At(level_);
  board.player = Beside(board.player, way);
  // The player already stands on the new cell, so a box with the same cell is the one pushed and
  // goes one further. It is replaced in place, because CratesBoard tells by its index which box
  // has moved. If no box is there, nothing changes.
  std::ranges::replace(board.boxes, board.player, Beside(board.player, way));
}

// --- in a save every cell says what stands on it

Value Crates::Save() const {
  Value grids = Value::array();
  for (int level = 1; level <= kLevels; ++level) {
    const auto walls = CellsWith(kWall, level), targets = CellsWith(kTarget, level);
    Value& rows = grids.emplace_back(Value::array());
    for (int row = 1; row <= SizeOf(level).row; ++row) {
      Value& cells = rows.emplace_back(Value::array());
      for (int column = 1; column <= SizeOf(level).column; ++column) {
        const Cell cell{row, column};
        cells.push_back({{"player", NumberAmong({At(level).player}, cell)},
                         {"blocker", NumberAmong(walls, cell)},
                         {"exit", NumberAmong(targets, cell)},
                         {"box", NumberAmong(At(level).boxes, cell)}});
      }
    }
  }
  return {{"state", grids}, {"lvl", level_}};
}

void Crates::Load(const Value& saved) {
  // The save is read into a fresh game, so a failure halfway leaves no mixture behind. Its level
  // is 1 unless the save names one from 1 to 3.
  Crates loaded;
  bool sound = true;
  for (int level = 1; level <= kLevels; ++level) {
    if (engine::Field(saved, "lvl") == level) loaded.level_ = level;
    sound = sound && loaded.LoadBoard(level, Entry(engine::Field(saved, "state"), level));
  }
  // The present board and those after it must still be unsolved. With level 2 saved, boards 2 and
  // 3 are checked and board 1 isn't.
  for (int level = loaded.level_; sound && level <= kLevels; ++level) {
    sound = !loaded.IsSolved(level);
  }
  // Whatever else is wrong, such as a wall too many or a box twice, doesn't come back as it was.
  *this = sound && loaded.Save() == saved ? loaded : Crates();
}

/// False unless each piece has a free cell of its own.
bool Crates::LoadBoard(int level, const Value& rows) {
  // Cells count from 1, so the default row 0, column 0 marks a piece that hasn't been found yet.
  Board board{.boxes = std::vector<Cell>(At(level).boxes.size())};
  for (int row = 1; row <= SizeOf(level).row; ++row) {
    for (int column = 1; column <= SizeOf(level).column; ++column) {
      // Walls are passed over, so a piece saved on one counts as missing.
      if (Sign(level, {row, column}) == kWall) continue;
      const Value& cell = Entry(Entry(rows, row), column);
      if (engine::Field(cell, "player") == 1) board.player = {row, column};
      for (size_t box = 0; box < board.boxes.size(); ++box) {
        if (engine::Field(cell, "box") == box + 1) board.boxes[box] = {row, column};
      }
    }
  }
  // A missing player, a missing box, or a player standing on a box makes the board invalid. Two
  // boxes can't share a cell, since a cell holds one box number.
  if (board.player == Cell{} || Holds(board.boxes, {}) || Holds(board.boxes, board.player)) {
    return false;
  }
  At(level) = board;
  return true;
}

}  // namespace game::cache
