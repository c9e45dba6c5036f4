/*
 * Steps the clock through texts that write themselves and through lists of spoken subtitles. Each
 * finished writing leaves a note with the time since the notes were last read, which shows both
 * that it ended and when. In both cases a newer start replaces the older one, whose remaining
 * steps never happen.
 */
#include "game/levels/common/speech/timed_text.h"

#include "tests/unit/support/small_game.h"

namespace game {
namespace timed_text_test {

class TimedTextTest : public SmallGame {
 protected:
  TimedTextTest() {
    folder_.Write("words.en.txt", "str_tea = Crème brûlée\nstr_nothing = \n");
    engine.strings.Load(folder_.path() / "words", engine.log);
    card.AttachTo(scene.level());
  }
  void Print(const char* text, double seconds) {
    timed_text.PrintText("txt_card", text, seconds, [this, text] { Note(text); });
  }
  int Letters() const { return int(card.letters); }

  Object& card = scene.Create("txt_card", engine::Kind::kText);
  TimedText& timed_text = *game.timed_text;
};

TEST_F(TimedTextTest, TextWritesItselfLetterByLetter) {
  Notes();
  Print("str_tea", 1.2);
  EXPECT_EQ(card.text, "str_tea");  // so that another language can take its place
  EXPECT_EQ(Letters(), 1);
  Pass(0.25);
  // The text has 12 letters, counted as characters and not as UTF-8 bytes, so 1.2 seconds give
  // each 0.1. After 0.25 seconds that makes 1 + 2.
  EXPECT_EQ(Letters(), 3);
  Pass(0.9);
  EXPECT_EQ(Letters(), 12);
  Pass(0.1);
  EXPECT_EQ(Letters(), 0);  // all
  EXPECT_EQ(Notes(), List{"1.2 str_tea"});
  Print("str_tea", 0.1);  // two letters in each picture
  Pass(0.05);
  EXPECT_EQ(Letters(), 7);
  Pass(0.05);
  EXPECT_EQ(Notes(), List{"0.1 str_tea"});
}

TEST_F(TimedTextTest, WritingCanBeReplacedOrHurried) {
  Print("str_tea", 3);
  Pass(1);
  Print("str_tea", 1.2);  // begins again; the first never ends
  EXPECT_EQ(Letters(), 1);
  EXPECT_EQ(engine.log.Count("tmr_txt_card"), 0);
  Notes();
  timed_text.ShowText("txt_card");
  // Hurrying twice must still report the end only once.
  timed_text.ShowText("txt_card");
  Pass(0.1);
  EXPECT_EQ(Letters(), 0);
  Print("str_nothing", 1);
  EXPECT_EQ(Notes(), List{"0 str_tea"});  // never inside the call
  Pass(5);
  EXPECT_EQ(Notes().size(), 1u);
}

TEST_F(TimedTextTest, SubtitlesOfTheListBeforeAreForgotten) {
  timed_text.VideoSubtitleVocStart({{"", "aud_one", 0.5}, {"", "aud_two", 1, 2}});
  // By now aud_one has started and aud_two has not, so the new list arrives between them.
  Pass(0.7);
  timed_text.VideoSubtitleVocStart({{"", "aud_three", 0.5}});
  Pass(3);
  EXPECT_EQ(engine.audio.Started("aud_one"), 1);
  EXPECT_EQ(engine.audio.Started("aud_two"), 0);
  EXPECT_EQ(engine.audio.Started("aud_three"), 1);
}

}  // namespace timed_text_test
}  // namespace game
