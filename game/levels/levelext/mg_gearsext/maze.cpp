#include "game/levels/levelext/mg_gearsext/maze.h"

#include <string>
#include <string_view>

namespace game::gearsext {
namespace {

constexpr int kRows = 11, kColumns = 19;

// x a crossing, l track, o a gap, r a turning gear. The switching gears write their arms over it.
// clang-format off
constexpr std::array<std::string_view, kRows> kMap{
    "xlxoxlxllrllxoxlllx",
    "lolololooooololoool",
    "loxololooooololoxol",
    "looololooooolooolol",
    "loxlxoxoloxoxlxoxol",
    "lolooolooolololoool",
    "lololoxlrlxoxlrlxol",
    "lololooooooolooolol",
    "lololoooooooxlllxol",
    "lololoooooooooooool",
    "xlxoxlllllllllllllx"};
// clang-format on

constexpr Maze::Eighths kRightTurn{4, -4, 2, -2, 4, -4, 4, -4, 2};
constexpr Maze::Cell kHalvingGear{7, 15};

struct Switch {
  Maze::Cell cell;
  std::array<std::string_view, 4> arms;  // that are track, at each quarter turn
};
constexpr std::array<Switch, 6> kSwitches{{{{5, 3}, {"rd", "d", "", "r"}},
                                           {{5, 5}, {"ul", "ur", "rd", "dl"}},
                                           {{5, 7}, {"ud", "rl", "ud", "rl"}},
                                           {{5, 11}, {"rd", "dl", "ul", "ur"}},
                                           {{5, 13}, {"ud", "rl", "ud", "rl"}},
                                           {{5, 15}, {"dl", "ul", "ur", "rd"}}}};

Maze::Cell Beside(Maze::Cell cell, Maze::Way way) {
  return {cell.row + (way == Maze::kDown) - (way == Maze::kUp),
          cell.column + (way == Maze::kRight) - (way == Maze::kLeft)};
}

}  // namespace

void Maze::Reset() {
  key_ = kStart;
  values_ = {};
  angles = {};
}

char Maze::Holds(Cell cell) const {
  if (cell.row < 1 || cell.row > kRows || cell.column < 1 || cell.column > kColumns) return 'o';
  // From the right: an arm that two gears share follows the higher one.
  for (size_t gear = kSwitches.size(); gear-- > 0;) {
    for (const Way way : {kUp, kRight, kDown, kLeft}) {
      if (Beside(kSwitches[gear].cell, way) != cell) continue;
      const int value = values_[gear];
      const std::string_view arms = value % 2 ? "" : kSwitches[gear].arms.at(value / 2);
      return arms.find("urdl"[way]) == arms.npos ? 'o' : 'l';
    }
  }
  return kMap.at(cell.row - 1).at(cell.column - 1);
}

Maze::Walk Maze::Move(Way way) {
  Walk walk;
  Cell cell = Beside(key_, way);
  for (; Holds(cell) != 'x'; cell = Beside(cell, way)) {
    if (Holds(cell) == 'o') return walk;
    if (Holds(cell) == 'r') walk.turned = TurnTrain(cell, way);
  }
  key_ = cell;
  walk.arrived = true;
  return walk;
}

Maze::Eighths Maze::TurnTrain(Cell gear, Way way) {
  const bool halving = gear == kHalvingGear;
  if (way == kRight || way == kLeft) turned_right_ = (way == kRight) != halving;
  Eighths turned{};
  for (int i = 0; i < kGears; ++i) {
    turned[i] = kRightTurn[i] * (turned_right_ ? 1 : -1) / (halving ? 2 : 1);
    values_[i] = (values_[i] + turned[i] + 8) % 8;
  }
  return turned;
}

engine::Value Maze::Save() const {
  engine::Value saved = engine::Value::array();
  for (int row = 1; row <= kRows; ++row) {
    engine::Value& letters = saved.emplace_back();
    for (Cell cell{row, 1}; cell.column <= kColumns; ++cell.column) {
      letters.push_back(std::string(1, cell == key_ ? 'k' : Holds(cell)));
    }
  }
  saved.push_back(values_);
  saved.push_back(angles);
  return saved;
}

void Maze::Load(const engine::Value& saved) {
  Reset();
  const auto is_list = [](const engine::Value& value, size_t size) {
    return value.is_array() && value.size() == size;
  };
  if (!is_list(saved, kRows + 2)) return;
  if (!is_list(saved[kRows], kGears) || !is_list(saved[kRows + 1], kGears)) return;

  Maze loaded;
  for (int i = 0; i < kGears; ++i) {
    const engine::Value &value = saved[kRows][i], &angle = saved[kRows + 1][i];
    if (!value.is_number() || value < 0 || value > 7 || !angle.is_number()) return;
    loaded.values_[i] = value.get<int>();
    loaded.angles[i] = angle.get<double>();
  }
  for (int row = 1; row <= kRows; ++row) {
    if (!is_list(saved[row - 1], kColumns)) return;
    for (Cell cell{row, 1}; cell.column <= kColumns; ++cell.column) {
      if (saved[row - 1][cell.column - 1] == "k" && Holds(cell) == 'x') loaded.key_ = cell;
    }
  }
  if (!loaded.IsWon() && loaded.Save() == saved) *this = loaded;
}

}  // namespace game::gearsext
