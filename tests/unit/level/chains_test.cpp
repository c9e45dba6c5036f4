/*
 * Tests a puzzle in which chains of like neighbouring symbols are burnt on a board of four by
 * four, first on the bare rules and then in the running game. The rule tests load a fixed board,
 * draw with Begin and Reach, and compare what Burn and Save give. The duel tests use a whole
 * session: they write the saved state, start again, draw with the pointer, and read symbols and
 * counts from the scene objects. Both halves share the board and the three chains below, whose
 * cells count from 1, row first.
 */
#include "game/levels/level/mg_leviathan/chains.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "game/levels/common/story/flags.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace game::leviathan {
namespace chains_test {

using engine::Value;
using Cell = Chains::Cell;
using Cells = std::vector<Cell>;

// The first four moves are what is still to be burnt of symbols 1 to 4, and the fifth is the
// number of chains left. The flags are derived from them, so the save is consistent: a count of 0
// sets its check, and the third one also sets four_element.
Value Board(std::array<int, 5> moves) {
  return {{"pole", {{1, 2, 3, 3}, {2, 1, 4, 3}, {1, 1, 4, 2}, {3, 2, 2, 1}}},
          {"moves", moves},
          {"four_element", moves[2] == 0},
          {"check", {moves[0] == 0, moves[1] == 0, moves[2] == 0, moves[3] == 0}}};
}

const Cells kFire{{1, 1}, {2, 2}, {3, 2}, {3, 1}}, kWind{{1, 3}, {1, 4}, {2, 4}},
    kWater{{2, 3}, {3, 3}};

// --- the rules

class ChainsTest : public testing::Test {
 protected:
  // The first cell is begun and then reached as well, which must leave a chain of one.
  void Draw(const Cells& cells) {
    chains.Begin(cells.front());
    for (const Cell cell : cells) chains.Reach(cell);
  }

  // Has to be declared before chains, because members are made in this order and chains is built
  // from it.
  engine::Random random;
  Chains chains{random};
};

TEST_F(ChainsTest, AChainTakesLikeNeighboursAndIsCutBack) {
  chains.Load(Board({12, 12, 12, 12, 17}));
  Draw({{1, 1}, {1, 2}, {3, 1}});  // another symbol, then one too far away
  EXPECT_EQ(chains.chain(), (Cells{{1, 1}}));
  // A single cell burns nothing and costs no chain, so 17 are still left.
  EXPECT_TRUE(chains.Burn().cells.empty());
  EXPECT_EQ(chains.chains_left(), 17);

  Draw(kFire);
  EXPECT_EQ(chains.chain(), kFire);
  chains.Reach({2, 2});
  EXPECT_EQ(chains.chain(), (Cells{{1, 1}, {2, 2}}));
}

TEST_F(ChainsTest, WhatIsLeftFallsAndNewSymbolsFillTheTop) {
  chains.Load(Board({12, 12, 12, 12, 17}));
  Draw(kFire);
  // Column 1 held 1, 2, 1, 3 from the top. Without its two 1s the 2 and the 3 drop to rows 3 and
  // 4, and rows 1 and 2 are filled anew; column 2 likewise loses rows 2 and 3.
  EXPECT_EQ(chains.Burn().fresh, (Cells{{1, 1}, {2, 1}, {1, 2}, {2, 2}}));
  EXPECT_EQ(chains.SymbolAt({3, 1}), 2);
  EXPECT_EQ(chains.SymbolAt({4, 1}), 3);
  EXPECT_EQ(chains.SymbolAt({3, 2}), 2);
  for (const Cell cell : Chains::AllCells()) EXPECT_GT(chains.SymbolAt(cell), 0);
}

TEST_F(ChainsTest, EachChainCounts) {
  // Four cells take 12 to 8, and 3 stops at 0 instead of going below. retreats is set just when a
  // count reaches 0, not when it was there before. Symbol 4 costs a chain but isn't counted until
  // symbol 3 is at 0, which is what opened reports; after that two cells take 12 to 10.
  const struct {
    std::array<int, 5> before;
    Cells chain;
    std::array<int, 5> after;
    bool retreats = false, opened = false;
  } kCases[] = {{{12, 12, 12, 12, 17}, kFire, {8, 12, 12, 12, 16}},
                {{3, 12, 12, 12, 9}, kFire, {0, 12, 12, 12, 8}, true},
                {{0, 12, 12, 12, 9}, kFire, {0, 12, 12, 12, 8}},
                {{5, 5, 1, 12, 9}, kWater, {5, 5, 1, 12, 8}},
                {{5, 5, 1, 12, 9}, kWind, {5, 5, 0, 12, 8}, true, true},
                {{5, 5, 0, 12, 9}, kWind, {5, 5, 0, 12, 8}},
                {{5, 5, 0, 12, 9}, kWater, {5, 5, 0, 10, 8}}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(Value(c.before).dump());
    chains.Load(Board(c.before));
    Draw(c.chain);
    const Chains::Burnt burnt = chains.Burn();
    Value expected = Board(c.after);
    // The symbols that fell in are random, so the pole is taken over and the counts and flags
    // alone are compared.
    expected["pole"] = chains.Save()["pole"];
    EXPECT_EQ(chains.Save(), expected);
    EXPECT_EQ(burnt.retreats, c.retreats);
    EXPECT_EQ(burnt.opened, c.opened);
  }
}

TEST_F(ChainsTest, ADamagedSaveIsANewDeal) {
  // The paths are JSON pointers, and the empty one replaces the whole save. Symbols run from 1 to
  // 4 and counts from 0 to 12; a board with no chain left, or with nothing left to burn, is
  // refused too.
  const std::pair<const char*, Value> kDamage[] = {
      {"", "text"},       {"/pole/3", {1, 2}},   {"/pole/0/0", 0},           {"/pole/0/0", 5},
      {"/pole/1/1", 1.5}, {"/moves/0", 13},      {"/moves/1", -1},           {"/moves/4", 0},
      {"/moves/2", "3"},  {"/moves", {1, 2, 3}}, {"/moves", {0, 0, 0, 0, 4}}};
  for (const auto& [path, value] : kDamage) {
    Value saved = Board({5, 5, 5, 12, 9});
    saved[Value::json_pointer(path)] = value;
    chains.Load(saved);
    EXPECT_EQ(chains.Save()["moves"], Value({12, 12, 12, 12, 17})) << saved;
  }
}

// --- the duel, by hand

class DuelTest : public testing::Test {
 protected:
  void SetUp() override {
    session.NewPlayer("Player", 0);
    session.StartAt("level", "win_leviathan");
    session.hand().Wait(2);
  }
  Value& Saved() { return session.game().save.Event("std", "win_leviathan")->state; }
  Object& Named(const std::string& name) { return session.engine().scene[name]; }
  std::string ChainsLeft() { return Named("txt_leviathan_anm_life").text; }
  bool Won() { return session.game().flags->Done("win_leviathan"); }

  void Continue(const Value& board) {
    // Saved gives a reference into the live save, so the board has to be written before the
    // restart that reads it.
    Saved() = board;
    session.StartAgain(true);
    session.hand().Wait(2);
  }
  static std::string Digits(Cell cell) { return std::to_string(10 * cell.row + cell.column); }
  // The symbol is the last digit of the sprite's resource name, so the tests know what is on the
  // screen and not what the rules hold.
  int Seen(Cell cell) { return Named("spr_leviathan_symbol_" + Digits(cell)).res.back() - '0'; }

  void Draw(const Cells& cells) {
    engine::Input& input = session.engine().input;
    const auto at = [this](Cell cell) {
      return Named("obj_leviathan_symbol_" + Digits(cell)).ScenePosition();
    };
    input.Press(at(cells.front()));
    for (const Cell cell : cells) {
      input.Move(at(cell));
      // A step of the game after each move lets it meet the cells one by one; otherwise just the
      // last position would be there to see.
      session.hand().Step();
    }
    input.Release(at(cells.back()));
    session.hand().Wait(3);
  }

  // Tries each way to go on from the last cell and keeps the longest. Cells already in the chain
  // are left out, the head among them, so the recursion ends after at most 16 cells.
  Cells LongestFrom(const Cells& chain) {
    Cells longest = chain;
    const Cell head = chain.back();
    for (const Cell cell : Chains::AllCells()) {
      if (std::abs(cell.row - head.row) > 1 || std::abs(cell.column - head.column) > 1) continue;
      if (Seen(cell) != Seen(head) || std::ranges::count(chain, cell)) continue;
      Cells longer = chain;
      longer.push_back(cell);
      longer = LongestFrom(longer);
      if (longer.size() > longest.size()) longest = longer;
    }
    return longest;
  }

  /// The chain that spends the most, or else the longest.
  Cells BestChain() {
    const auto left = [this](int symbol) {
      return std::stoul(Named("txt_leviathan_anm_symbol_" + std::to_string(symbol)).text);
    };
    std::pair<size_t, size_t> most;
    Cells best;
    for (const Cell cell : Chains::AllCells()) {
      const Cells chain = LongestFrom({cell});
      const bool counts = Seen(cell) != 4 || left(3) == 0;
      // Pairs compare by their first part and then by length. Four cells with 3 left to burn are
      // worth {3, 4}; a chain that doesn't count is worth {0, length}, and is still drawn if
      // nothing better is there, since it changes the board.
      const std::pair worth{counts ? std::min(left(Seen(cell)), chain.size()) : 0, chain.size()};
      if (chain.size() < 2 || worth <= most) continue;
      most = worth;
      best = chain;
    }
    return best;
  }

  void ClickReset() {
    session.hand().Click(session.hand().PointOn("obj_int_button_reset"));
    session.hand().Wait(1.5);
  }

  tools::Session session{engine::AssetFolder()};
};

TEST_F(DuelTest, IsWonByWhatThePlayerSees) {
  // The bound makes a duel that doesn't come to a win fail instead of running on.
  for (int turn = 0; turn < 10 * Chains::kChains && !Won(); ++turn) {
    const Cells chain = BestChain();
    chain.empty() ? ClickReset() : Draw(chain);
  }
  EXPECT_TRUE(Won());
  session.hand().Wait(8);
  EXPECT_EQ(session.game().rooms->GetCurrent(), "rm_rocks");
  EXPECT_TRUE(session.game().flags->Done("clk_afterleviathan"));
  EXPECT_EQ(session.TakeErrors(), std::vector<std::string>());
  EXPECT_EQ(session.TakeFault(), std::nullopt);
}

TEST_F(DuelTest, TheLastChainWinsOrBringsANewDeal) {
  // Four of the five are burnt by the last chain, so one is missing and all 17 chains come back.
  // With 4 to burn, the same chain wins.
  Continue(Board({5, 0, 0, 0, 1}));
  Draw(kFire);
  EXPECT_EQ(ChainsLeft(), "17");
  EXPECT_EQ(Named("txt_leviathan_anm_symbol_2").color_r, 1);
  EXPECT_EQ(Named("anm_leviathan_anm_symbol_4_close").frame, 0);

  Continue(Board({4, 0, 0, 0, 1}));
  Draw(kFire);
  EXPECT_TRUE(Won());
}

TEST_F(DuelTest, ALoadBringsBackTheBoardOfTheLastChain) {
  Continue(Board({12, 12, 3, 12, 9}));
  Draw({{1, 3}, {1, 4}, {1, 3}});  // there and back is no chain
  EXPECT_EQ(ChainsLeft(), "9");
  EXPECT_FALSE(session.engine().scene.Exists("anm_leviathan_anm_lightning_1"));
  Draw(kWind);
  // A copy, since the reset below may change the state that Saved refers to.
  const Value after_chain = Saved();
  ClickReset();
  EXPECT_EQ(ChainsLeft(), "17");
  // The reset showed 17, but the load goes back to 9 - 1 = 8 chains, with symbol 3 burnt from 3 to
  // 0 and symbol 4 therefore open.
  session.StartAgain(true);
  session.hand().Wait(2);
  EXPECT_EQ(Saved(), after_chain);
  EXPECT_EQ(ChainsLeft(), "8");
  EXPECT_EQ(Named("anm_leviathan_anm_symbol_4_close").ShownFrame(), 30);
}

}  // namespace chains_test
}  // namespace game::leviathan
