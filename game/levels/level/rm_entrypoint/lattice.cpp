/*
 * Keeps the rules of the two-maze lock without drawing anything. The mazes are text, and Next is
 * the one place that decides whether a step is possible: WayTo searches with it, CanMove asks
 * WayTo, and Move uses it again for the emblem that follows. The state is two cells and a turn,
 * which Save writes out and Load takes back only as a whole.
 */
#include "game/levels/level/rm_entrypoint/lattice.h"

#include <algorithm>
#include <optional>
#include <string_view>

namespace game::entrypoint {
namespace {

using engine::Value;
using Cell = Lattice::Cell;

// X is a node, a star the way between two.
using Maze = std::array<std::string_view, 9>;
// Counted from 1, nodes lie on even rows and columns and the ways between them have one odd
// coordinate. The second maze is narrower, so a column that exists in the first may not exist
// here.
constexpr std::array<Maze, 2> kMazes{{{"         ",  //
                                       " X*X*X   ",  //
                                       " * *     ",  //
                                       " X X X   ",  //
                                       "   * *   ",  //
                                       "   X*X*X ",  //
                                       "     *   ",  //
                                       "     X   ",  //
                                       "         "},
                                      {"       ",  //
                                       " X*X*X ",  //
                                       " *     ",  //
                                       " X*X   ",  //
                                       "   *   ",  //
                                       " X*X   ",  //
                                       " *     ",  //
                                       " X     ",  //
                                       "       "}}};
constexpr Cell kHome{2, 6};

constexpr std::array<Cell, 4> kWays{{{0, 1}, {-1, 0}, {0, -1}, {1, 0}}};

// Blank outside the maze too: row 0 becomes -1, which as a size_t is huge and fails the size
// check. The maze number has no such cushion; anything but 1 or 2 makes at() throw.
char At(int maze, Cell cell) {
  const Maze& rows = kMazes.at(static_cast<size_t>(maze - 1));
  const auto row = static_cast<size_t>(cell.row - 1), column = static_cast<size_t>(cell.column - 1);
  return row < rows.size() && column < rows[row].size() ? rows[row][column] : ' ';
}

/// The next node that way, if the maze leads there.
std::optional<Cell> Next(int maze, Cell from, Cell way) {
  // Both the way and the node behind it must be there. In maze 1, going right from {2, 2} passes
  // the star at {2, 3} and lands on {2, 4}; going down from {2, 6} finds a blank at {3, 6} and
  // gives nothing.
  const Cell between{from.row + way.row, from.column + way.column};
  const Cell node{between.row + way.row, between.column + way.column};
  if (At(maze, between) == ' ' || At(maze, node) == ' ') return std::nullopt;
  return node;
}

// Gives the direction, not the cell, because Move has to repeat it in the other maze. Only direct
// neighbours are found.
std::optional<Cell> WayTo(int maze, Cell from, Cell to) {
  const auto way = std::find_if(kWays.begin(), kWays.end(),
                                [&](Cell each) { return Next(maze, from, each) == to; });
  return way == kWays.end() ? std::nullopt : std::optional(*way);
}

}  // namespace

void Lattice::Reset() {
  emblems_ = {Cell{8, 6}, Cell{8, 2}};
  turn_ = 2;
}

void Lattice::Solve() {
  emblems_ = {kHome, kHome};
  turn_ = 1;
}

bool Lattice::IsHome(int maze) const { return emblem(maze) == kHome; }

bool Lattice::IsWon() const { return IsHome(1) && IsHome(2); }

std::vector<Cell> Lattice::Nodes(int maze) {
  std::vector<Cell> nodes;
  for (int row = 2; row <= 8; row += 2) {
    for (int column = 2; column <= 8; column += 2) {
      if (At(maze, {row, column}) == 'X') nodes.push_back({row, column});
    }
  }
  return nodes;
}

bool Lattice::CanMove(int maze, Cell to) const {
  return maze == turn_ && WayTo(maze, emblem(maze), to);
}

void Lattice::Move(int maze, Cell to) {
  if (!CanMove(maze, to)) return;
  // The direction has to be worked out before the emblem is moved, since it is measured from where
  // the emblem still stands.
  const Cell way = *WayTo(maze, emblem(maze), to);
  turn_ = 3 - maze;
  emblems_.at(static_cast<size_t>(maze - 1)) = to;
  Cell& other = emblems_.at(static_cast<size_t>(turn_ - 1));
  // The follower takes the same direction or stays where it is. From the start, emblem 2 goes up
  // from {8, 2} to {6, 2} and emblem 1 follows from {8, 6} to {6, 6}. If emblem 1 then goes left
  // to {6, 4}, emblem 2 is blocked and stays.
  other = Next(turn_, other, way).value_or(other);
}

Value Lattice::Save() const {
  Value place = Value::array();
  for (const Cell& cell : emblems_) place.push_back(Value{{"i", cell.column}, {"j", cell.row}});
  return {{"place", place}, {"active", turn_}};
}

// Reset comes first, so each early return leaves the start position. The saved state is gathered
// in a separate lattice and copied over only when both cells have passed, so a half-read one never
// shows.
void Lattice::Load(const Value& saved) {
  Reset();
  Lattice loaded;
  const auto turn = engine::AsNumber(engine::Field(saved, "active"));
  const Value& place = engine::Field(saved, "place");
  if ((turn != 1 && turn != 2) || !place.is_array() || place.size() != emblems_.size()) return;
  loaded.turn_ = turn == 1 ? 1 : 2;
  for (size_t i = 0; i < place.size(); ++i) {
    const auto row = engine::AsNumber(engine::Field(place[i], "j"));
    const auto column = engine::AsNumber(engine::Field(place[i], "i"));
    // Each cell is checked against its own maze: {4, 6} is a node in maze 1 but not in maze 2.
    const auto nodes = Nodes(static_cast<int>(i) + 1);
    const auto node = std::find_if(nodes.begin(), nodes.end(), [&](Cell each) {
      return each.row == row && each.column == column;
    });
    if (node == nodes.end()) return;
    loaded.emblems_.at(i) = *node;
  }
  *this = loaded;
}

}  // namespace game::entrypoint
