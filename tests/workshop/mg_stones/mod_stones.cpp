/*
 * Runs a puzzle of five stones: the operation Turn hands a stone to the board, which applies the
 * rules and then sets the pictures anew. The story step win_stones shares that board and shows the
 * achievement.
 */
#include <bitset>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/shared/interface/iface.h"

namespace game {
namespace {

/// Five stones in a ring. Turning one turns its neighbours too; all five have to shine.
class Ring {
 public:
  Ring() { Reset(); }

  // Only stone 2 is lit. Turning 1 flips 5, 1 and 2 and leaves 5 and 1 lit; turning 3 then flips
  // 2, 3 and 4, and all shine.
  void Reset() { lit_ = 0b00010; }
  void Solve() { lit_.set(); }
  bool IsWon() const { return lit_.all(); }

  Value Save() const { return lit_.to_ulong(); }
  void Load(const Value& saved) {
    const auto lit = engine::AsNumber(saved);
    // Five bits give 0 to 31; anything else leaves the stones as they are.
    if (lit && *lit >= 0 && *lit < 32) lit_ = static_cast<unsigned>(*lit);
  }

  bool IsLit(int stone) const { return lit_[static_cast<size_t>(stone - 1)]; }
  void Turn(int stone) {
    // Stones count from 1 but bits from 0, so modulo 5 the middle number is the stone itself.
    // Stone 1 gives bits 4, 0 and 1, without a negative number on the way.
    for (const int each : {stone + 3, stone + 4, stone + 5})
      lit_.flip(static_cast<size_t>(each % 5));
  }

 private:
  std::bitset<5> lit_;
};

class RingBoard : public BoardPuzzle<Ring> {
 public:
  explicit RingBoard(Game& game) : BoardPuzzle(game, "win_stones") {}

  void Press(int stone) {
    Turn([=, this](const Callback& end) {
      rules_.Turn(stone);
      Show(end);
    });
  }

 private:
  void LayOut() override {
    Show([] {});
  }
  void Show(Callback end) override {
    for (int stone = 1; stone <= 5; ++stone) {
      game_.scene["spr_stones_" + std::to_string(stone)].res =
          std::string("assets/levels/workshop/mg_stones/") + (rules_.IsLit(stone) ? "lit" : "dark");
    }
    // The pictures change at once, so there is nothing to wait for.
    end();
  }
};

class Stones : public StoryPlace {
 public:
  explicit Stones(Game& game)
      : StoryPlace(game, "mg_stones"), board_(std::make_shared<RingBoard>(game)) {
    RegisterOperations(*this, {{"Turn", [this](int stone) { board_->Press(stone); }}});
  }

  void Init() override {
    EnteredFrom("rm_yard").Add(
        Puzzle{.event = "win_stones", .board = board_, .after_text = true, .then = [this] {
                 game_.iface->PanelNotificationShow({.text = "str_achievement_stones"});
               }});
  }

 private:
  const std::shared_ptr<RingBoard> board_;
};

const Registration kModule("assets/levels/workshop/mg_stones/mod_stones", Make<Stones>);

}  // namespace
}  // namespace game
