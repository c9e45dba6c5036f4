/*
 * Keeps the rules of a three-level puzzle in which rays link numbered nodes on a grid, along with
 * their screen positions and the save. A ray is stored as flags in the cells it covers, from its
 * sender up to the cell before its target, and counting, route finding and ray ends are worked out
 * from those flags. Walk is the base: it follows one way from a node until a node, a crossing ray
 * or the edge ends the path. Loading replays the saved rays through Toggle, so they obey the rules
 * of play.
 */
#include "game/levels/level/mg_wispy/rays.h"

#include <algorithm>
#include <map>
#include <string_view>

namespace game::wispy {
namespace {

using engine::Point;
using engine::Value;
using Cell = Rays::Cell;
using Way = Rays::Way;

// The even rows of each level. A digit is a node and what it needs.
using Map = std::array<std::string_view, 4>;
constexpr std::array<Map, Rays::kLevels> kMaps{{{"0   2     2 ",  //
                                                 "0     2   2 ",  //
                                                 "            ",  //
                                                 "0     2     "},
                                                {"0   2     3 ",  //
                                                 "0   1     4 ",  //
                                                 "0       1   ",  //
                                                 "0   3     3 "},
                                                {"0   3 2 3 2 ",  //
                                                 "0   3 2   2 ",  //
                                                 "0   1   5 3 ",  //
                                                 "0   3 4 4 2 "}}};

constexpr double kPitch = 60, kRim = 0.575 * kPitch, kLane = 0.44 * kRim;

// The strings land on board rows 2, 4, 6 and 8, and ids count from 1 in reading order. In the
// first level the second string gives nodes 4, 5 and 6, in row 4 at columns 1, 7 and 11. Solve
// names nodes by these ids, so a digit added to the last map shifts them.
std::vector<Rays::Node> ReadNodes(const Map& map) {
  std::vector<Rays::Node> nodes;
  Cell cell;
  for (const std::string_view row : map) {
    cell = {cell.row + 2, 0};
    for (const char sign : row) {
      ++cell.column;
      if (sign != ' ') nodes.push_back({static_cast<int>(nodes.size()) + 1, cell, sign - '0'});
    }
  }
  return nodes;
}

size_t Index(int number) { return static_cast<size_t>(number - 1); }

/// By so many quarters, against the clock.
Way Turned(Way way, int quarters) { return Rays::kWays[Index(way + quarters) % 4]; }

Cell Next(Cell cell, Way way) {
  return {cell.row + (way == Rays::kDown) - (way == Rays::kUp),
          cell.column + (way == Rays::kRight) - (way == Rays::kLeft)};
}

bool IsOnBoard(Cell cell) {
  return cell.row >= 1 && cell.row <= Rays::kRows && cell.column >= 1 &&
         cell.column <= Rays::kColumns;
}

/// In the lane of that way, so far ahead of the cell's centre. Rays keep to the right.
Point InLane(Cell cell, Way way, double ahead) {
  const Point centre = Rays::Centre(cell);
  const Cell step = Next({}, way);
  return {centre.x + step.column * ahead - step.row * kLane,
          centre.y + step.row * ahead + step.column * kLane};
}

// Anything but an array, or a number past its end, reads as an empty value, so Load can descend
// through a malformed save without checks of its own. That value is static because a reference to
// it is returned.
const Value& Entry(const Value& list, int number) {
  static const Value nothing;
  return list.is_array() && Index(number) < list.size() ? list[Index(number)] : nothing;
}

}  // namespace

const std::vector<Rays::Node>& Rays::Nodes() const {
  // Built once and shared by all boards, so the pointers that NodeAt hands out stay good when a
  // board is copied or changes level.
  static const std::array levels{ReadNodes(kMaps[0]), ReadNodes(kMaps[1]), ReadNodes(kMaps[2])};
  return levels.at(Index(level_));
}

const Rays::Node* Rays::NodeAt(Cell cell) const {
  const auto node = std::ranges::find(Nodes(), cell, &Node::cell);
  return node == Nodes().end() ? nullptr : &*node;
}

// --- rays

bool Rays::Linked(Cell cell, Way way) const {
  return IsOnBoard(cell) && links_[Index(level_)][Index(cell.row)][Index(cell.column)][Index(way)];
}

// Of the rays, only crossing ones stop the walk. For a ray to the right, one going down lies in
// the left half of the cell and is met early; one going up lies in the right half. Past the edge,
// the returned cell is the first one off the board.
Rays::Reach Rays::Walk(int id, Way way) const {
  Cell cell = Next(NodeOf(id).cell, way);
  for (; IsOnBoard(cell); cell = Next(cell, way)) {
    if (const Node* node = NodeAt(cell)) return {cell, node->id};
    if (Linked(cell, Turned(way, 3))) return {.cell = cell, .early = true};
    if (Linked(cell, Turned(way, 1))) break;
  }
  return {cell};
}

bool Rays::Toggle(int id, Way way) {
  const Reach reach = Walk(id, way);
  if (reach.node == 0) return false;
  // Taking a ray back needs no other path: while it stands, no ray can be sent across it, so Walk
  // still reaches its target.
  const bool on = !Sends(id, way);
  for (Cell cell = NodeOf(id).cell; cell != reach.cell; cell = Next(cell, way)) {
    links_[Index(level_)][Index(cell.row)][Index(cell.column)][Index(way)] = on;
  }
  return true;
}

int Rays::Power(int id) const {
  const Node& node = NodeOf(id);
  if (node.IsExit()) return 0;
  int power = node.need;
  // An incoming ray shows in the neighbouring cell, as a flag for the opposite way. A node that
  // needs 2, sends one and receives one comes to 0; a third ray makes it -1.
  for (const Way way : kWays)
    power -= Sends(id, way) + Linked(Next(node.cell, way), Turned(way, 2));
  return power;
}

// --- the way out

std::vector<int> Rays::Joined(int id) const {
  std::vector<int> joined;
  for (const Way way : kWays) {
    const int other = Walk(id, way).node;
    if (other != 0 && (Sends(id, way) || Sends(other, Turned(way, 2)))) joined.push_back(other);
  }
  return joined;
}

std::vector<int> Rays::Route(int id, const std::function<size_t(size_t)>& pick) const {
  std::map<int, std::vector<int>> towards{{id, {}}};  // of each node, those one step nearer to `id`
  std::vector<int> ring{id};
  while (!ring.empty()) {
    const auto exit = std::ranges::find_if(ring, [this](int n) { return NodeOf(n).IsExit(); });
    if (exit != ring.end()) {
      std::vector<int> route{*exit};
      while (route.back() != id) {
        const std::vector<int>& choice = towards.at(route.back());
        route.push_back(choice.at(pick(choice.size())));
      }
      return route;
    }
    std::map<int, std::vector<int>> next;
    for (const int node : ring) {
      for (const int other : Joined(node)) {
        // `towards` takes in the new ring only once it is complete, so a node reached from several
        // nodes of this ring keeps them all for `pick`, and each choice leads to a route of the
        // same length.
        if (!towards.contains(other)) next[other].push_back(node);
      }
    }
    ring.clear();
    for (const auto& [node, nearer] : next) ring.push_back(node);
    towards.merge(next);
  }
  return {};
}

bool Rays::IsFed(int id) const {
  // The first choice will do, since only the existence of a route matters. An exit is a route by
  // itself and so counts as fed.
  return !Route(id, [](size_t) { return size_t{0}; }).empty();
}

bool Rays::IsLevelSolved() const {
  return std::ranges::all_of(Nodes(),
                             [this](const Node& n) { return Power(n.id) == 0 && IsFed(n.id); });
}

// The rays of all levels are cleared, and the last level is filled with twenty that meet every
// need. Node 12, for one, needs 5: it sends three and receives one each from 17 and 4.
void Rays::Solve() {
  static constexpr std::pair<int, Way> kLast[] = {
      {15, kLeft}, {15, kRight}, {16, kLeft},  {16, kUp},    {8, kUp},    {3, kLeft},  {2, kDown},
      {7, kUp},    {7, kDown},   {16, kRight}, {17, kUp},    {12, kDown}, {12, kUp},   {4, kDown},
      {4, kRight}, {5, kDown},   {9, kDown},   {12, kRight}, {13, kDown}, {17, kRight}};
  Reset();
  level_ = kLevels;
  for (const auto& [id, way] : kLast) Toggle(id, way);
}

// --- on the screen

Point Rays::Centre(Cell cell) {
  return {100 + kPitch * (cell.column - 1), 100 + kPitch * (cell.row - 1)};
}

Point Rays::Tail(int id, Way way) const { return InLane(NodeOf(id).cell, way, kRim); }

// Node 2 of the first level has its centre at (340, 160). Its ray to the right runs from (374.5,
// 175.18) to (665.5, 175.18), the near rim of node 3; a ray coming back runs at y = 144.82, so the
// two never overlap.
Point Rays::Head(int id, Way way) const {
  return Sends(id, way) ? InLane(Walk(id, way).cell, way, -kRim) : Tail(id, way);
}

Point Rays::StopPoint(int id, Way way) const {
  const Reach reach = Walk(id, way);
  return InLane(reach.cell, way, kRim * (reach.early ? -0.95 : 0.2));
}

// --- the save

Value Rays::Save() const {
  Value grids = Value::array();
  Rays each = *this;
  for (each.level_ = 1; each.level_ <= kLevels; ++each.level_) {
    Value& grid = grids[Index(each.level_)];
    for (int row = 1; row <= kRows; ++row) {
      for (int column = 1; column <= kColumns; ++column) {
        Value& cell = grid[Index(row)][Index(column)];
        cell["links"] = links_[Index(each.level_)][Index(row)][Index(column)];
        if (const Node* node = each.NodeAt({row, column})) {
          cell["id"] = node->id;
          cell["power"] = node->need;
        } else {
          cell["empty"] = true;
        }
      }
    }
  }
  return {{"state", grids}, {"lvl", level_}};
}

/// Sends the saved rays once more, and believes the save if that gives the same.
void Rays::Load(const Value& saved) {
  *this = Rays();
  Rays loaded;
  for (; loaded.level_ <= kLevels; ++loaded.level_) {
    const Value& grid = Entry(engine::Field(saved, "state"), loaded.level_);
    for (const Node& node : loaded.Nodes()) {
      const Value& cell = Entry(Entry(grid, node.cell.row), node.cell.column);
      for (const Way way : kWays) {
        const bool sent = engine::IsSet(Entry(engine::Field(cell, "links"), way));
        if (sent && !node.IsExit()) loaded.Toggle(node.id, way);
      }
    }
  }
  // The level is part of the save, so at most one pass can match. If none does, the fresh board
  // set above stays.
  for (loaded.level_ = 1; loaded.level_ <= kLevels; ++loaded.level_) {
    // A solved level is never saved.
    if (loaded.Save() == saved && !loaded.IsLevelSolved()) *this = loaded;
  }
}

}  // namespace game::wispy
