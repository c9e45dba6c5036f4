/*
 * Holds the state and rules of three puzzles that are played one after the other, without any
 * drawing or sound. A move changes the pieces, the figures or the colours, IsSheetSolved compares
 * the current level's list with its goal, and TurnSheet raises the level only if they match. Level
 * 4, one past the last sheet, means the game is won. Save writes all three lists whatever the
 * level. Load rebuilds a game in a local object and takes it over only if that object would write
 * the very same save.
 */
#include "game/levels/level/mg_ravenplans/plans.h"

#include <algorithm>
#include <bitset>

namespace game::ravenplans {
namespace {

using engine::Value;

constexpr int kSwing = 2;
constexpr std::array kFirstSteps{2, -2, -2, 2, -2, 1, -1, -2, 2, 1, -2, -2};
constexpr std::array kStep{0.15, 0.3, 0.25, 0.15, 0.9, 0.6, 0.4, 0.2, 0.35, 0.5, 0.25, 0.35};
constexpr Plans::Figures kFigures{
    {{{{10, 6, 0}, {0, 4, 8}, {5, 8, 7}, {8, 10, 1}, {9, 9, 0}, {0, 5, 8}}},
     {{{1, 2, 0}, {0, 0, 3}, {0, 6, 0}, {0, 7, 0}, {3, 0, 0}, {0, 4, 2}}}}};
constexpr std::array kPainting{1, 6, 3, 5, 2, 5, 6, 7, 2, 3, 4, 7};

// Number 0 wraps round to a huge index, so at() throws instead of reading before the list.
auto& Nth(auto& list, int number) { return list.at(static_cast<size_t>(number - 1)); }
auto& At(auto& figures, Plans::Cell cell) {
  return Nth(Nth(Nth(figures, cell.layer), cell.row), cell.column);
}

/// Down through lists in lists; nothing where they end too soon.
const Value& Dig(const Value& saved, std::initializer_list<int> numbers) {
  static const Value kNothing;
  const Value* value = &saved;
  for (const int number : numbers) {
    if (!value->is_array() || std::ssize(*value) < number) return kNothing;
    value = &Nth(*value, number);
  }
  return *value;
}

}  // namespace

void Plans::Reset() {
  for (int piece = 1; piece <= kPieces; ++piece) {
    const int steps = Nth(kFirstSteps, piece);
    // The first press leads back towards 0: piece 1 starts at 2 with way -1 and needs two presses,
    // piece 7 starts at -1 with way 1 and needs one.
    Nth(pieces_, piece) = {steps, steps > 0 ? -1 : 1};
  }
  figures_ = kFigures;
  colours_ = {};
}

bool Plans::IsSheetSolved() const {
  if (level_ == 1) return std::ranges::count(pieces_, 0, &Piece::steps) == kPieces;
  if (level_ == 2) return figures_ == Figures{};
  return level_ == 3 && colours_ == kPainting;
}

void Plans::SolveSheet() {
  if (level_ == 1) {
    for (Piece& piece : pieces_) piece.steps = 0;
  } else if (level_ == 2) {
    figures_ = {};
  } else {
    colours_ = kPainting;
  }
}

void Plans::TurnSheet() {
  if (IsSheetSolved()) ++level_;
}

// --- the sheets

void Plans::Piece::TurnRoundAtEnd() {
  // Only the end that the piece is heading for turns it. From 2 with way -1 the steps run 1, 0,
  // -1, -2, then way becomes 1 and they run back, so eight presses make a full round.
  if (steps == way * kSwing) way = -way;
}

double Plans::Angle(int piece) const { return Nth(pieces_, piece).steps * Nth(kStep, piece); }

void Plans::TurnPiece(int piece) {
  Piece& turned = Nth(pieces_, piece);
  turned.steps += turned.way;
  turned.TurnRoundAtEnd();
}

std::vector<Plans::Cell> Plans::Cells() {
  std::vector<Cell> cells;
  for (int layer = 1; layer <= 2; ++layer) {
    for (int row = 1; row <= 6; ++row) {
      for (int column = 1; column <= 3; ++column) {
        if (FirstFigure({layer, row, column}) != 0) cells.push_back({layer, row, column});
      }
    }
  }
  return cells;
}

int Plans::FirstFigure(Cell cell) { return At(kFigures, cell); }

int Plans::Figure(Cell cell) const { return At(figures_, cell); }

// Without the test for 0, two emptied cells would count as a pair. The layers play no part here,
// nor does a figure lying over another.
bool Plans::IsPair(Cell a, Cell b) const {
  return a != b && Figure(a) != 0 && Figure(a) == Figure(b);
}

void Plans::TakePair(Cell a, Cell b) {
  if (IsPair(a, b)) At(figures_, a) = At(figures_, b) = 0;
}

int Plans::Colour(int part) const { return Nth(colours_, part); }

void Plans::Paint(int part, int colour) { Nth(colours_, part) = colour; }

// --- in a save

Value Plans::Save() const {
  Value angles = Value::array(), ways = Value::array();
  for (int piece = 1; piece <= kPieces; ++piece) {
    angles.push_back(Angle(piece));
    ways.push_back(Nth(pieces_, piece).way < 0 ? "l" : "r");
  }
  // The step sizes are saved too, so a save written with other sizes fails the comparison in Load.
  const Value pieces = Value::array({angles, ways, kStep});
  return {{"level", level_}, {"lvl", Value::array({pieces, figures_, colours_})}};
}

void Plans::Load(const Value& saved) {
  Plans loaded;
  for (int level = 1; level <= kSheets + 1; ++level) {
    // Level 4 is accepted, as a won game. Any other value leaves level 1, and the comparison below
    // then fails.
    if (engine::Field(saved, "level") == level) loaded.level_ = level;
  }
  const Value& sheets = engine::Field(saved, "lvl");
  loaded.LoadPieces(Dig(sheets, {1}));
  const bool paired = loaded.LoadFigures(Dig(sheets, {2}));
  loaded.LoadColours(Dig(sheets, {3}));
  // Whatever couldn't be read doesn't come back as it was.
  *this = paired && !loaded.IsSheetSolved() && loaded.Save() == saved ? loaded : Plans();
}

void Plans::LoadPieces(const Value& saved) {
  for (int number = 1; number <= kPieces; ++number) {
    Piece& piece = Nth(pieces_, number);
    for (int steps = -kSwing; steps <= kSwing; ++steps) {
      // Comparing doubles exactly works because Angle made the saved number by this same
      // multiplication. If no step fits, the steps from Reset stay and Load refuses the save.
      if (Dig(saved, {1, number}) == steps * Nth(kStep, number)) piece.steps = steps;
    }
    piece.way = Dig(saved, {2, number}) == "l" ? -1 : 1;
    // A piece saved at its end but still heading outwards is turned here, so it would write the
    // other letter and Load refuses it.
    piece.TurnRoundAtEnd();
  }
}

bool Plans::LoadFigures(const Value& saved) {
  // One bit for each figure from 0 to 10, flipped for every cell that is gone, so a bit left on
  // means an odd number is missing. Figure 8 lies in four cells: two or four of them may be gone,
  // not one or three.
  std::bitset<11> single;
  for (const Cell cell : Cells()) {
    if (Dig(saved, {cell.layer, cell.row, cell.column}) != 0) continue;
    single.flip(static_cast<size_t>(Figure(cell)));
    At(figures_, cell) = 0;
  }
  return single.none();
}

void Plans::LoadColours(const Value& saved) {
  for (int part = 1; part <= kParts; ++part) {
    for (int colour = 1; colour <= kColours; ++colour) {
      if (Dig(saved, {part}) == colour) Paint(part, colour);
    }
  }
}

}  // namespace game::ravenplans
