/*
 * Checks which text the narration bar shows: which variant comes next, what happens when a text is
 * missing and what custom mode holds back. The tests call the narration of a small game and read
 * the result from the engine's log through Shown, which moves its place in the log forward, so a
 * text is reported once. The counters of the variants lie in the save, where tests set and inspect
 * them directly.
 */
#include "game/levels/common/narration.h"

#include <algorithm>

#include "game/levels/common/anim.h"
#include "game/levels/common/locks.h"
#include "game/shared/save.h"
#include "tests/unit/small_game.h"

namespace game {
namespace {

class NarrationTest : public SmallGame {
 protected:
  NarrationTest() {
    folder_.Write("words.en.txt",
                  "bbt_fog = Fog.\n"
                  "bbt_frog_1 = One.\nbbt_frog_2 = Two.\nbbt_frog_3 = Three.\n"
                  "bbt_opn_yard = The yard.\nbbt_after_clk_well = Deep.\n");
    // Named without its ending: "words" finds words.en.txt.
    engine.strings.Load(folder_.path() / "words", engine.log);
    engine.strings.Load("game/strings", engine.log);
  }
  /// The texts that the bar has shown since the last time.
  List Shown() {
    List shown;
    const std::string head = "narration: ";
    const auto& lines = engine.log.lines();
    for (; seen_ < lines.size(); ++seen_) {
      if (lines[seen_].starts_with(head)) shown.push_back(lines[seen_].substr(head.size()));
    }
    return shown;
  }

  Narration& narration = *game.narration;

 private:
  size_t seen_ = 0;
};

TEST_F(NarrationTest, VariantsComeInTurnOrByChance) {
  for (int i = 0; i < 4; ++i) narration.ShowBbtOf("frog", 3, false);
  EXPECT_EQ(Shown(), (List{"One.", "Two.", "Three.", "One."}));
  // Far beyond any integer type, yet the counter still has to lead to one of the three variants.
  game.save.bbt["bbt_frog"] = 1e300;  // from a damaged save
  narration.ShowBbtOf("frog", 3, false);
  EXPECT_EQ(Shown(), List{"Three."});

  game.save.bbt.clear();
  // Two variants have to alternate if none may come twice in a row, so the order can be written
  // down even with chance switched on.
  for (int i = 0; i < 4; ++i) narration.ShowBbtOf("frog", 2, true);
  EXPECT_EQ(Shown(), (List{"Two.", "One.", "Two.", "One."}));
  narration.ShowBbtOf("fog", 1, true);
  EXPECT_EQ(Shown(), List{"Fog."});
  // A single variant uses the plain name, without a number, and leaves no counter in the save.
  EXPECT_FALSE(game.save.bbt.contains("bbt_fog"));
}

TEST_F(NarrationTest, UselessItemIsNeverAnsweredTheSameWayTwiceInARow) {
  for (int i = 0; i < 50; ++i) narration.WrongApply();
  List answers = Shown();
  ASSERT_EQ(answers.size(), 50u);
  EXPECT_EQ(std::adjacent_find(answers.begin(), answers.end()), answers.end());
  // Sorting destroys the order, so it comes after the check of neighbours; unique needs it, as it
  // drops only equal entries that are adjacent.
  std::sort(answers.begin(), answers.end());
  EXPECT_EQ(std::unique(answers.begin(), answers.end()) - answers.begin(), 4);
  EXPECT_EQ(engine.log.Count("WARNING"), 0);
}

TEST_F(NarrationTest, OptionalTextsAreShownOnlyWhenThereAreAny) {
  EXPECT_TRUE(narration.ShowBbtOpn("rm_yard"));
  EXPECT_TRUE(narration.ShowBbtAfter("clk_well"));
  EXPECT_FALSE(narration.ShowBbtOpn("rm_hall"));
  EXPECT_EQ(engine.log.Count("WARNING"), 0);
  // Unlike the two optional calls, this one warns about a missing text and shows its name instead.
  narration.ShowBbt("hog");
  EXPECT_EQ(engine.log.Count("WARNING: not TEXT <bbt_hog> in string"), 1);
  EXPECT_EQ(Shown(), (List{"The yard.", "Deep.", "bbt_hog"}));
}

TEST_F(NarrationTest, CustomModeSilencesTheNarratorButNotPeople) {
  game.save.gamemode = kCustom;
  game.save.gamemode_custom.text = false;
  narration.ShowBbt("fog");
  narration.ShowBbtOf("frog", 3, false);
  // A silenced text doesn't move its counter either, so no variant is used up unseen.
  EXPECT_TRUE(game.save.bbt.empty());
  narration.ShowBbt("fog", {.character = "zaveze", .voice = "aud_sigh"});
  EXPECT_EQ(Shown(), List{"Fog."});
  EXPECT_EQ(narration.bbt_character, "zaveze");
  EXPECT_EQ(narration.bbt_voice, "aud_sigh");
}

TEST_F(NarrationTest, PlaceSaysWhatItNeedsAfterItHasMoved) {
  game.anim->Need("", "", "fog");
  EXPECT_TRUE(game.locks->locked());
  // The lock is set at once, but the text waits until the movement is over.
  EXPECT_EQ(Shown(), List{});
  Pass(0.1);
  EXPECT_FALSE(game.locks->locked());
  EXPECT_EQ(Shown(), List{"Fog."});
}

}  // namespace
}  // namespace game
