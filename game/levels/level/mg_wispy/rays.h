#pragma once

#include <array>
#include <functional>
#include <optional>
#include <vector>

#include "platform/geometry.h"
#include "platform/value.h"

namespace game::wispy {

/// Three levels of numbered nodes. A node sends a ray to its neighbour in any of four ways, and no
/// two rays may cross. A level is solved when each node has as many rays as it needs and is joined
/// to an exit, where the wisps wait. Levels, nodes, rows and columns count from 1.
class Rays {
 public:
  static constexpr int kLevels = 3, kRows = 9, kColumns = 12;
  enum Way { kRight = 1, kUp, kLeft, kDown };
  static constexpr std::array kWays{kRight, kUp, kLeft, kDown};

  struct Cell {
    int row = 0, column = 0;
    friend bool operator==(const Cell&, const Cell&) = default;
  };
  struct Node {
    int id = 0;
    Cell cell;
    int need = 0;
    bool IsExit() const { return need == 0; }
  };

  void Reset() { links_ = {}; }  // the level stays
  void Solve();
  bool IsWon() const { return level_ == kLevels && IsLevelSolved(); }
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, if play can't lead there

  int level() const { return level_; }
  bool IsLevelSolved() const;
  void NextLevel() { ++level_; }

  // Of the present level.
  const std::vector<Node>& Nodes() const;
  const Node& NodeOf(int id) const { return Nodes().at(static_cast<size_t>(id - 1)); }
  bool Sends(int id, Way way) const { return Linked(NodeOf(id).cell, way); }
  bool Toggle(int id, Way way);  // false: another ray or the edge is in the way
  int Power(int id) const;       // rays that it still needs; below 0 with too many
  bool IsFed(int id) const;      // it is joined to an exit
  /// A shortest way from an exit to the node; none without one. `pick` chooses among so many.
  std::vector<int> Route(int id, const std::function<size_t(size_t)>& pick) const;

  // Where things are on the screen. Each way has a lane beside the line through the nodes.
  static engine::Point Centre(Cell cell);
  engine::Point Tail(int id, Way way) const;       // where the ray begins
  engine::Point Head(int id, Way way) const;       // where it ends; without a ray, the tail
  engine::Point StopPoint(int id, Way way) const;  // where a refused one turns back

 private:
  struct Reach {
    Cell cell;           // where a ray ends
    int node = 0;        // none: it is refused
    bool early = false;  // by a ray in the nearer of the two lanes
  };
  Reach Walk(int id, Way way) const;
  const Node* NodeAt(Cell cell) const;
  bool Linked(Cell cell, Way way) const;
  std::vector<int> Joined(int id) const;

  // On a node: it sends a ray that way. Elsewhere: such a ray passes.
  using Links = std::array<bool, kWays.size()>;
  std::array<std::array<std::array<Links, kColumns>, kRows>, kLevels> links_{};
  int level_ = 1;
};

}  // namespace game::wispy
