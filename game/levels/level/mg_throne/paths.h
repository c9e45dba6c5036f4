#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/value.h"

namespace game::throne {

struct Cell {
  int row, column;  // from 1
  bool operator==(const Cell&) const = default;
};

/// Seven pairs of chips on nine by nine cells, to be joined by paths that don't cross. Colours
/// count from 1, and the two chips of a colour are its ends 1 and 2.
class Paths {
 public:
  static constexpr int kColours = 7, kSide = 9;

  void Reset() { paths_ = {}; }
  void Solve();
  bool IsWon() const;
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, if no game is ever left like that

  static Cell Chip(int colour, int end);

  void Begin(int colour, int end);     // the old path of that colour is gone
  bool Extend(int colour, Cell cell);  // false: its head can't go there
  void Erase(int colour) { Path(colour).clear(); }
  bool IsJoined(int colour) const;

  int At(Cell cell) const;  // 0, the colour of a path, or for a chip 10 * colour + end
  /// The ways into and out of a cell of a path, such as "ur", or "r" if it goes straight on.
  /// Nothing for its head and for any other cell.
  std::string Code(Cell cell) const;

 private:
  std::vector<Cell>& Path(int colour) { return paths_.at(static_cast<size_t>(colour - 1)); }
  const std::vector<Cell>& Path(int colour) const {
    return paths_.at(static_cast<size_t>(colour - 1));
  }
  bool Retrace(int colour, int end, char way, const engine::Value& names);

  std::array<std::vector<Cell>, kColours> paths_;  // each from the chip where it began
};

}  // namespace game::throne
