/*
 * Asks for narrator texts by name, lets game time pass and reads back what the black bar shows.
 * The fixture loads a few words of its own beside the game's strings, and its helper both reads
 * the bar and clicks it away, so one call uses up one showing. Turns and past answers are kept in
 * the save, which is why some tests set or clear it between steps. The last test stands apart: it
 * starts real chapters through a session and watches the bar there.
 */
#include "game/levels/common/speech/narration.h"

#include <algorithm>

#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tests/unit/support/small_game.h"
#include "tools/player/session.h"

namespace game {
namespace narration_test {

class NarrationTest : public SmallGame {
 protected:
  NarrationTest() {
    folder_.Write("words.en.txt",
                  "bbt_fog = Fog.\n"
                  "bbt_frog_1 = One.\nbbt_frog_2 = Two.\nbbt_frog_3 = Three.\n"
                  "bbt_opn_yard = The yard.\nbbt_after_clk_well = Deep.\n");
    engine.strings.Load(folder_.path() / "words", engine.log);
    engine.strings.Load("game/strings", engine.log);
    game.iface->WidgetAdd("int_blackbartext", 1500);
  }
  /// What stands in the bar once it has come to rest, or "". It is clicked away.
  std::string Said() {
    Pass(1);
    const std::string said =
        scene["int_blackbartext"].Lives() ? scene["txt_int_blackbartext"].text : "";
    Click({512, 40});
    Pass(0.5);
    // The text object holds a key, which is looked up only here. A key without words comes back as
    // itself, as bbt_hog does further down.
    return engine.strings.Find(said);
  }

  Narration& narration = *game.narration;
};

TEST_F(NarrationTest, VariantsComeInTurnOrByChance) {
  const auto said = [this](int times, int count, bool random) {
    List texts;
    for (int i = 0; i < times; ++i) {
      narration.ShowBbtOf("frog", count, random);
      texts.push_back(Said());
    }
    return texts;
  };
  EXPECT_EQ(said(4, 3, false), (List{"One.", "Two.", "Three.", "One."}));
  // A stored count far beyond the three variants must still lead to one of them, here the last.
  game.save.bbt["bbt_frog"] = 1e300;  // from a damaged save
  EXPECT_EQ(said(1, 3, false), List{"Three."});

  game.save.bbt.clear();
  // With two variants, never giving the same one twice running leaves just the other, so the texts
  // alternate even by chance.
  EXPECT_EQ(said(4, 2, true), (List{"Two.", "One.", "Two.", "One."}));
  // A single variant is looked up under the plain name, bbt_fog without a number, and leaves no
  // entry in the save.
  narration.ShowBbtOf("fog", 1, true);
  EXPECT_EQ(Said(), "Fog.");
  EXPECT_FALSE(game.save.bbt.contains("bbt_fog"));
}

TEST_F(NarrationTest, UselessItemIsNeverAnsweredTheSameWayTwiceInARow) {
  List answers;
  for (int i = 0; i < 30; ++i) {
    narration.WrongApply();
    answers.push_back(Said());
  }
  // This has to come before the sort, which puts equal answers side by side. The sort is then what
  // lets unique count the different ones.
  EXPECT_EQ(std::adjacent_find(answers.begin(), answers.end()), answers.end());
  std::sort(answers.begin(), answers.end());
  EXPECT_EQ(std::unique(answers.begin(), answers.end()) - answers.begin(), 4);
  EXPECT_EQ(engine.log.Count("WARNING"), 0);
}

TEST_F(NarrationTest, OptionalTextsAreShownOnlyWhenThereAreAny) {
  // rm_yard loses its prefix and becomes bbt_opn_yard, while clk_well is kept whole in
  // bbt_after_clk_well.
  EXPECT_TRUE(narration.ShowBbtOpn("rm_yard"));
  EXPECT_EQ(Said(), "The yard.");
  EXPECT_TRUE(narration.ShowBbtAfter("clk_well"));
  EXPECT_EQ(Said(), "Deep.");
  EXPECT_FALSE(narration.ShowBbtOpn("rm_hall"));
  EXPECT_EQ(Said(), "");
  EXPECT_EQ(engine.log.Count("WARNING"), 0);
  // A text asked for directly is not optional: its absence is logged and the bare key is shown.
  narration.ShowBbt("hog");
  EXPECT_EQ(engine.log.Count("WARNING: not TEXT <bbt_hog> in string"), 1);
  EXPECT_EQ(Said(), "bbt_hog");
}

TEST_F(NarrationTest, CustomModeSilencesTheNarratorButNotPeople) {
  game.save.gamemode = kCustom;
  game.save.gamemode_custom.text = false;
  narration.ShowBbt("fog");
  narration.ShowBbtOf("frog", 3, false);
  // A silenced text doesn't use up its turn either.
  EXPECT_TRUE(game.save.bbt.empty());
  EXPECT_EQ(Said(), "");
  narration.ShowBbt("fog", {.character = "zaveze", .voice = "aud_sigh"});
  EXPECT_TRUE(scene["spr_int_blackbartext_character_zaveze"].InLiveTree());
  EXPECT_EQ(engine.audio.Started("aud_sigh"), 1);
  EXPECT_EQ(Said(), "Fog.");
}

TEST_F(NarrationTest, PlaceSaysWhatItNeedsAfterItHasMoved) {
  game.anim->Need("", "", "fog");
  EXPECT_TRUE(game.locks->locked());
  EXPECT_FALSE(scene["int_blackbartext"].active);
  Pass(0.1);
  EXPECT_FALSE(game.locks->locked());
  EXPECT_EQ(Said(), "Fog.");
}

/// Whatever begins in the room at the same time: a film, a scare, a dialogue.
TEST(OpeningWordsTest, CanBeReadInEveryRoom) {
  tools::Session session{engine::AssetFolder()};
  session.NewPlayer("Mila", kAdvanced);
  for (const char* chapter : {"level", "levelext"}) {
    session.StartChapter(chapter);
    // The loop walks a copy of the names, so starting rooms inside it can't change what it walks
    // over.
    for (const std::string& room : List(session.game().chapter.room_names)) {
      const std::string event = "opn_" + ShortName(room);
      if (!session.engine().strings.Has("bbt_" + event)) continue;
      session.StartAt(chapter, event);
      const auto said = [&] {
        Scene& scene = session.game().scene;
        return scene["int_blackbartext"].visible &&
               scene["txt_int_blackbartext"].text == "bbt_" + event;
      };
      // The words get up to 200 steps of 0.1, or 20 seconds, to appear. They must then still be
      // there 4 seconds later, so nothing that starts with the room may push them out.
      for (int i = 0; i < 200 && !said(); ++i) session.hand().Wait(0.1);
      session.hand().Wait(4);
      EXPECT_TRUE(said()) << room;
    }
  }
}

}  // namespace narration_test
}  // namespace game
