/*
 * Plays dialogues, films and memories in a real chapter and checks that they end once and leave no
 * window, lock, lowered volume or hidden object behind. A test acts through the session's hand,
 * which clicks on points of the screen, or calls the game's code directly to reach moments a hand
 * would hardly hit. It then lets time pass, so that fades and movements still under way can do
 * their harm before the state is read. Left gathers the leftovers by name: an empty list is the
 * good result, and a failure shows what stayed.
 */
#include "game/levels/common/speech/dialogue.h"

#include <gtest/gtest.h>

#include <random>

#include "game/levels/common/locks.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/interface/dialog_character.h"
#include "game/shared/interface/dialog_video.h"
#include "game/shared/interface/iface.h"
#include "tools/player/session.h"

namespace game {
namespace dialogue_test {

/// The yard of the workshop, where Bruno hands over his horn with the third of four phrases.
class DialogueTest : public testing::Test {
 protected:
  DialogueTest()
      : session_(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets") {
    session_.NewPlayer("Mila", 0);
    session_.StartChapter("workshop");
    Pass(1);
  }

  Game& game() { return session_.game(); }
  Object& object(const std::string& name) { return game().scene[name]; }
  void Pass(double seconds) { session_.hand().Wait(seconds); }
  void Click(const std::string& name) { session_.hand().Click(session_.hand().PointOn(name)); }
  // The first phrase comes with the click on the zone, so the loop makes one click fewer than the
  // number asked for: TalkUntil(4) clicks on three times. The 2.5 s after each click let the
  // phrase arrive, and the horn's handover after the third.
  void TalkUntil(int phrase) {
    Click("gfx_yard_dlg_yard_bruno_zone");
    Pass(2.5);
    for (int i = 1; i < phrase; ++i) {
      Click("obj_int_dialog_character_input");
      Pass(2.5);
    }
  }
  // Counts starts, so 1 also proves that a sound was not begun again.
  int Heard(const std::string& sound) { return game().engine.audio.Started(sound); }

  /// What could be left behind by something that was cut short.
  std::vector<std::string> Left() {
    std::vector<std::string> left;
    for (const char* dialog : {"int_dialog_character", "int_dialog_story", "int_dialog_video"}) {
      if (object(dialog).active) left.push_back(dialog);
    }
    // A layer of the lock that still takes input would go on swallowing clicks.
    for (const Object* layer : object("int_lock").Children()) {
      if (layer->input) left.push_back(layer->name());
    }
    // Ducking is a factor on the player's volume; 1 means that nothing holds the channel down.
    for (const char* channel : {"sfx", "env", "soundtrack", "voice"}) {
      if (game().engine.audio.Ducking(channel) != 1) left.push_back(channel);
    }
    // These may be hidden or switched off during a scene, so all four properties have to be back,
    // with the opacity at exactly 1.
    for (const char* seen : {"int_inventory", "anm_yard_bruno", "rm_yard"}) {
      const Object& o = object(seen);
      if (!o.input || !o.visible || !o.active || o.alp != 1) left.push_back(seen);
    }
    if (object("dlg_yard_bruno").InLiveTree()) left.push_back("dlg_yard_bruno");
    return left;
  }

  // Call it once the dialogue has ended. The whole list of items is compared, so a second horn
  // fails as surely as a missing one, and the replay has to agree with the state reached by
  // playing.
  void ExpectHandedOver(const std::string& how) {
    Pass(2);
    EXPECT_EQ(game().iface->InventoryItems(), std::vector<std::string>{"inv_horn"}) << how;
    EXPECT_TRUE(game().flags->Done("dlg_yard_bruno")) << how;
    EXPECT_TRUE(game().flags->Done("get_horn")) << how;
    EXPECT_FALSE(object("spr_yard_horn").InLiveTree()) << how;
    EXPECT_EQ(Left(), std::vector<std::string>()) << how;
    EXPECT_EQ(session_.ReplayDifferences(), std::vector<std::string>()) << how;
  }

  tools::Session session_;
};

TEST_F(DialogueTest, GiftArrivesOnceHoweverTheDialogueEnds) {
  TalkUntil(4);
  // The horn is in the inventory from the third phrase on, but its event waits for the end of the
  // dialogue. A restart in between must therefore take the horn back, or the player would get it
  // twice.
  EXPECT_EQ(game().iface->InventoryItems(), std::vector<std::string>{"inv_horn"});
  EXPECT_FALSE(game().flags->Done("get_horn"));  // counts with the dialogue
  Click("obj_int_dialog_character_input");
  ExpectHandedOver("played");

  for (int phrase = 1; phrase <= 4; ++phrase) {
    const std::string at = " at phrase " + std::to_string(phrase);
    session_.NewPlayer("Mila", 0);
    session_.StartChapter("workshop");
    Pass(1);
    TalkUntil(phrase);
    // Odd phrases pass true and even ones false, so both ways of starting again are tried.
    session_.StartAgain(phrase % 2);
    Pass(1);
    EXPECT_EQ(game().iface->InventoryItems(), std::vector<std::string>()) << "interrupted" << at;
    TalkUntil(phrase);
    // A skip at phrase 1 or 2 comes before the handover, yet the horn still has to arrive.
    Click("obj_int_dialog_character_skip");
    ExpectHandedOver("interrupted, then skipped" + at);
  }
}

TEST_F(DialogueTest, ImpatientClicksLoseNothing) {
  // The fixed seed makes the same clicks on each run of the test, so a failure can be repeated.
  std::mt19937 chance(6);
  for (int run = 0; run < 6; ++run) {
    session_.NewPlayer("Mila", 0);
    session_.StartChapter("workshop");
    Pass(1);
    for (const std::string event : {"dlg_yard_bruno", "clk_bench"}) {
      Click("gfx_yard_" + event + "_zone");
      // The limit of 200 clicks keeps a dialogue that never ends from hanging the test; the check
      // after the loop then reports it.
      for (int clicks = 0; clicks < 200 && !game().flags->Done(event); ++clicks) {
        session_.hand().Click(chance() % 12 ? Point{500, 100} : Point{960, 44});  // goes on, skips
        // Pauses run from 0 to 19/60 s, short enough for clicks to fall into fades and hand
        // movements.
        Pass(double(chance() % 20) / 60);
      }
      EXPECT_TRUE(game().flags->Done(event)) << run;
      session_.hand().Click({500, 100});  // one too many
      Pass(1);
    }
    ExpectHandedOver("run " + std::to_string(run));
  }
}

TEST_F(DialogueTest, CodeCanEndADialogueWhileTheHandMoves) {
  TalkUntil(2);
  Click("obj_int_dialog_character_input");
  Pass(0.6);  // the hand has begun to move
  EXPECT_TRUE(game().locks->locked());
  game().dialogue->SkipClick();
  // The skip has cut the hand's movement short. If a remainder of it still ran, it would release
  // this newer lock within the 2 s that follow.
  game().locks->Lock(true);  // of whatever comes next
  Pass(2);
  EXPECT_TRUE(game().locks->locked());
  // Released by hand first, since the lock's layer would otherwise turn up among the leftovers.
  game().locks->Lock(false);
  ExpectHandedOver("ended by code");
}

TEST_F(DialogueTest, VoicesGoOnWhereTheNextPhraseHasTheSame) {
  std::vector<int> phrases;
  int ended = 0;
  game().dialogue->Start({.id = "bruno",
                          .phrases = 4,
                          .voices = {"", "aud_a", "aud_a", "aud_b"},
                          .after_phrase = [&](int phrase) { phrases.push_back(phrase); },
                          .end = [&] { ++ended; }});
  EXPECT_LT(game().engine.audio.Ducking("soundtrack"), 1);
  // Two clicks lead from phrase 1 through 2 to 3. Phrases 2 and 3 share a voice, which must run on
  // and not start twice.
  for (int i = 0; i < 2; ++i) game().dialogue->ContinueClick();
  EXPECT_EQ(Heard("aud_a"), 1);
  game().dialogue->ContinueClick();
  EXPECT_EQ(Heard("aud_b"), 1);
  game().dialogue->ContinueClick();
  // The start and the four clicks make five calls, so the callback also gets a number one past the
  // last phrase.
  EXPECT_EQ(phrases, (std::vector<int>{1, 2, 3, 4, 5}));
  game().dialogue->ContinueClick();  // late clicks
  game().dialogue->SkipClick();
  EXPECT_EQ(ended, 1);
  Pass(1);
  EXPECT_EQ(Left(), std::vector<std::string>());
}

TEST_F(DialogueTest, FacesMoveWhereThereIsAFilmOfTheVoice) {
  const std::string& picture = object("anm_yard_bruno").res;
  const std::string folder = picture.substr(0, picture.rfind('/') + 1);
  // Films exist for the first two phrases and not for the third, which has to fall back to sound
  // alone. They go into the folder of Bruno's picture, where the dialogue looks for them.
  for (const char* film : {"vid_yard_bruno_1_voc", "vid_yard_bruno_2_voc"}) {
    game().engine.assets.videos[folder + film] = {.seconds = 4};
  }
  for (const char* face : {"ann", "bob"}) {
    game().scene.Create(std::string("spr_yard_bruno_voc_") + face, engine::Kind::kSprite);
    game()
        .scene.Create(std::string("dlg_yard_bruno_lipsing_root_") + face, engine::Kind::kGroup)
        .AttachTo("dlg_yard_bruno");
  }
  Object &ann = object("spr_yard_bruno_voc_ann"), &bob = object("spr_yard_bruno_voc_bob");
  game().dialogue->Start({.id = "bruno", .phrases = 3, .speakers = {"ann", "bob", "ann"}});
  Pass(1);
  // The object's name is the film's name with the room's prefix before it, hence the doubled
  // vid_yard.
  Object &first = object("vid_yard_vid_yard_bruno_1_voc"),
         &second = object("vid_yard_vid_yard_bruno_2_voc");
  EXPECT_EQ(first.parent()->name(), "dlg_yard_bruno_lipsing_root_ann");
  EXPECT_EQ(first.video(), engine::VideoState::kPlaying);
  // The speaker's still face gives way to the film, while the listener keeps hers or his.
  EXPECT_TRUE(!ann.Lives() && bob.Lives());
  game().dialogue->ContinueClick();
  Pass(1);
  EXPECT_TRUE(!first.Lives() && second.Lives());
  EXPECT_TRUE(ann.Lives() && !bob.Lives());
  EXPECT_EQ(ann.alp, 1);
  game().dialogue->ContinueClick();  // Ann has no film of this one
  Pass(1);
  EXPECT_TRUE(!second.Lives() && bob.Lives());
  // Without a film the voice is played as a sound of its own, and the log gets one warning.
  EXPECT_EQ(Heard("aud_yard_bruno_3_voc"), 1);
  EXPECT_EQ(game().engine.log.Count("WARNING: Missing Lipsink"), 1);
}

TEST_F(DialogueTest, VoiceIsHeardWhateverTheRoomDoesWithItsFilm) {
  const auto film = [this](const char* name) { game().scene.Create(name, engine::Kind::kVideo); };
  film("vid_yard_vid_a");
  film("vid_yard_vid_b");
  game().dialogue->Start({.id = "bruno",
                          .phrases = 3,
                          .voices = {"aud_a", "aud_a", "aud_b"},
                          .after_phrase = [this](int phrase) {
                            // Goes on from inside the callback, while phrase 1 is still being
                            // brought up. Phrase 2 has the same voice, which must be heard once,
                            // neither doubled nor lost.
                            if (phrase == 1) game().dialogue->ContinueClick();
                            // Takes the film away just as its phrase begins, so the voice cannot
                            // depend on it.
                            if (phrase == 3) object("vid_yard_vid_b").Delete();
                          }});
  Pass(1);
  EXPECT_EQ(Heard("aud_a"), 1);
  game().dialogue->ContinueClick();
  Pass(1);
  EXPECT_EQ(Heard("aud_b"), 1);
}

TEST_F(DialogueTest, RoomCanShowTheSpeakersItself) {
  game().dialogue->Start({.id = "bruno_again", .root_fade = false, .widgets = "DialogVideoShow"});
  Pass(1);
  EXPECT_FALSE(object("dlg_yard_bruno").InLiveTree());
  EXPECT_FALSE(object("int_inventory").visible);
  // The text's key is put together from the room, the dialogue's id and the number of the phrase.
  EXPECT_EQ(object("txt_int_dialog_character").text, "str_yard_bruno_again_1");
  Click("obj_int_dialog_character_input");
  Pass(1);
  EXPECT_EQ(Left(), std::vector<std::string>());
}

TEST_F(DialogueTest, OneDialogueMayStartTheNext) {
  int ended = 0;
  game().dialogue->Start({.id = "bruno", .end = [&] {
                            // The next dialogue uses the same picture and starts while the first
                            // is closing. The first one's fade must not take the picture away,
                            // which is why both its place in the tree and its opacity are checked
                            // below.
                            game().dialogue->Start({.id = "bruno", .end = [&] { ++ended; }});
                          }});
  Pass(1);
  Click("obj_int_dialog_character_skip");
  Pass(1);
  EXPECT_TRUE(object("dlg_yard_bruno").InLiveTree());
  EXPECT_EQ(object("dlg_yard_bruno").alp, 1);
  // The counter belongs to the inner dialogue, so the skip of the outer one leaves it at 0.
  EXPECT_EQ(ended, 0);
  Click("obj_int_dialog_character_input");
  EXPECT_EQ(ended, 1);
  Pass(1);
  EXPECT_EQ(Left(), std::vector<std::string>());
}

TEST_F(DialogueTest, NothingOfACutDialogueComesIntoTheNext) {
  game().dialogue->Start({.id = "bruno", .phrases = 3});
  Pass(1);
  game().dialogue->ContinueClick();
  Pass(0.2);  // the next phrase is on its way
  game().dialogue->SkipClick();
  game().dialogue->Start({.id = "thanks"});
  Pass(2);
  // The text of the cut dialogue's second phrase was still due when this one began and must not
  // overwrite it.
  EXPECT_EQ(object("txt_int_dialog_character").text, "str_yard_thanks_1");
  EXPECT_EQ(object("obj_int_dialog_character").alp, 1);

  game().dialogue->frases = {4, 7};
  game().dialogue->ShowDialogQuestions(2);
  Pass(1.5);  // and so are the questions
  game().dialogue->SkipClick();
  Pass(2);
  EXPECT_EQ(Left(), std::vector<std::string>());
}

TEST_F(DialogueTest, AQuestionHasToBeChosenAndIsAnsweredNext) {
  game().dialogue->Start({.id = "bruno", .phrases = 3});
  Pass(1);
  game().dialogue->frases = {4, 7};
  game().dialogue->ShowDialogQuestions(2);
  // A reference, so the later check reads the label as it is then.
  const std::string& label = object("txt_int_dialog_character_continue").text;
  EXPECT_EQ(label, "str_int_dialog_character_choise_question");
  Pass(2.1);
  session_.hand().Click({1000, 300});  // beside them
  Pass(1);
  // While questions are left, a click beside them does not lead on.
  EXPECT_EQ(object("txt_int_dialog_character").text, "str_yard_bruno_1");
  Click("spr_int_dialog_character_choise_2");
  Pass(2);
  // The second choice takes the second entry of frases, 7, which names the answer and is then
  // removed, leaving 4.
  EXPECT_EQ(object("txt_int_dialog_character").text, "str_yard_bruno_answer_7");
  EXPECT_EQ(label, "str_int_dialog_character_continue");
  EXPECT_EQ(game().dialogue->frases, std::vector<int>{4});
  Click("obj_int_dialog_character_input");
  Pass(1);
  // The questions took the turn of phrase 2, so phrase 3 follows the answer.
  EXPECT_EQ(object("txt_int_dialog_character").text, "str_yard_bruno_3");

  game().dialogue->frases.clear();  // all are answered: a click leads on
  game().dialogue->ShowDialogQuestions(2);
  Pass(2.1);
  session_.hand().Click({1000, 300});
  Pass(1);
  EXPECT_EQ(Left(), std::vector<std::string>());
}

TEST_F(DialogueTest, LongPhrasesShrinkWithinBounds) {
  Object& text = object("txt_int_dialog_character");
  const auto say = [&](const std::string& words) {
    game().iface->dialog_character->Show("bruno", words, {}, {});
    Pass(1);
    return text.fontsize;
  };
  EXPECT_EQ(say("Short."), 22);
  std::string words;
  for (int i = 0; i < 40; ++i) words += "many words ";
  const double smaller = say(words);
  EXPECT_LT(smaller, 22);
  EXPECT_LE(text.DrawnSize().h, 100);
  // Makes the text one size larger by hand: if that still fitted into 100, the size chosen would
  // have been too small.
  ++text.fontsize;
  EXPECT_GT(text.DrawnSize().h, 100);  // no smaller than it has to be
  // Six doublings turn 440 characters into 28160, far too many to fit, so the size stops at its
  // lower bound of 12.
  for (int i = 0; i < 6; ++i) words += words;
  EXPECT_EQ(say(words), 12);
  // The size is worked out afresh for each text and does not stay small after a long one.
  EXPECT_EQ(say("Short again."), 22);
}

// --- films

TEST_F(DialogueTest, CutsceneSkippedAndOpenedAgainLeavesNothingBehind) {
  int ended = 0;
  const auto watch = [&] {
    Perform(game(),
            {Watch({.video = "vid_yard_homecoming",
                    .sound = "aud_yard_homecoming",
                    .subtitles = {{"str_yard_homecoming_1", "", 0, 1}},
                    .skip_delay = 0})},
            [&] { ++ended; });
  };
  // The film is opened again at once, during the closing of the first showing and after it. The
  // values 0.59 and 0.61 try both sides of 0.6 s closely.
  for (const double pause : {0.0, 0.1, 0.4, 0.59, 0.61, 0.9}) {
    ended = 0;
    watch();
    Pass(0.7);
    Click("obj_int_dialog_video_skip");
    // The end is called within the click, before any more time passes.
    EXPECT_EQ(ended, 1) << pause;
    Pass(pause);
    watch();
    EXPECT_EQ(game().iface->dialog_video->GetDialogVideoActive(), "vid_yard_homecoming") << pause;
    Pass(0.7);
    EXPECT_TRUE(object("vid_yard_homecoming").Lives()) << pause;
    EXPECT_EQ(object("int_dialog_video").alp, 1) << pause;
    Click("obj_int_dialog_video_skip");
    // A second skip right after the first must not call the end again, nor may the film's own end
    // during the next 12 s.
    game().iface->dialog_video->SkipClick();
    Pass(12);  // longer than the film
    EXPECT_EQ(ended, 2) << pause;
    EXPECT_EQ(Left(), std::vector<std::string>()) << pause;
    EXPECT_FALSE(game().iface->dialog_video->GetDialogVideoActive()) << pause;
  }
  watch();
  Pass(12);
  // The counter was last reset inside the loop and stood at 2, so an undisturbed showing adds one.
  EXPECT_EQ(ended, 3);
  EXPECT_EQ(Left(), std::vector<std::string>());
}

TEST_F(DialogueTest, NothingOfASkippedSceneGoesOn) {
  std::vector<std::string> steps;
  const auto note = [&](const char* step) {
    return Then([&steps, step] { steps.push_back(step); });
  };
  Perform(
      game(),
      {Watch({.video = "vid_yard_homecoming",
              .action = {note("one"), Wait(2), Then([this] { game().sounds->VolumeFadingOn(); }),
                         Wait(2), note("two")}})},
      [&] { steps.push_back("end"); });
  Pass(1.5);
  EXPECT_FALSE(object("obj_int_dialog_video_skip").visible);
  Pass(0.3);
  EXPECT_TRUE(object("obj_int_dialog_video_skip").visible);
  EXPECT_FALSE(object("obj_int_dialog_video_skip").input);  // it fades in
  // By now 2.5 s have passed: the volumes went down at 2 s, and "two" is due at 4 s. The 3 s after
  // the skip reach beyond that, so a step that survived would be noted.
  Pass(0.7);
  EXPECT_LT(game().engine.audio.Ducking("soundtrack"), 1);
  Click("obj_int_dialog_video_skip");
  Pass(3);
  EXPECT_EQ(steps, (std::vector<std::string>{"one", "end"}));
  EXPECT_EQ(Left(), std::vector<std::string>());
}

// --- memories

TEST_F(DialogueTest, MemoryHidesTheRoomAndIsGoneAfterwards) {
  int ended = 0;
  std::vector<int> parts;
  const auto remember = [&] {
    Perform(
        game(),
        {Remember(
            {.root = "obj_yard_memory", .video = "vid_yard_memory_", .text = "str_yard_memory_"}, 2,
            [&](int part) { parts.push_back(part); })},
        [&] { ++ended; });
  };
  remember();
  Pass(1);
  EXPECT_FALSE(object("rm_yard").Lives());
  Click("obj_int_dialog_story_continue");  // the film still runs: a cut
  Pass(0.05);
  // After 0.05 s the second film is fully there and the first is gone, which a slow fade from one
  // to the other would not allow.
  EXPECT_EQ(object("vid_yard_memory_2").alp, 1);
  EXPECT_FALSE(object("vid_yard_memory_1").Lives());
  Pass(5.5);
  EXPECT_GE(object("vid_yard_memory_2").scale_x, 1.05);  // it drifts on
  Click("obj_int_dialog_story_continue");
  // Hides the window while the click is already closing it; the end must still be called once.
  game().iface->DialogStoryHide();
  Pass(1);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(parts, (std::vector<int>{1, 2}));
  EXPECT_FALSE(game().scene.Exists("vid_yard_memory_1"));
  EXPECT_EQ(Left(), std::vector<std::string>());

  remember();  // without its films
  Pass(1.5);
  Click("obj_int_dialog_story_skip");
  Pass(1);
  EXPECT_EQ(ended, 2);
  EXPECT_EQ(Left(), std::vector<std::string>());
}

TEST_F(DialogueTest, MemoryThatFollowsAtOnceStillClearsAwayTheOneBefore) {
  game().scene.Create("vid_yard_dream_1", engine::Kind::kVideo);
  Flashback& flashback = *game().flashback;
  flashback.FlashbackInit({.root = "obj_yard_memory", .video = "vid_yard_memory_"});
  flashback.FlashbackShow(1, {});
  Pass(1);
  // The second memory starts before the first has faded out, with the same root. The late clearing
  // away has to remove the old film but must neither touch the new one nor bring back the room.
  flashback.FlashbackHide();
  flashback.FlashbackInit({.root = "obj_yard_memory", .video = "vid_yard_dream_"});
  flashback.FlashbackShow(1, {});
  Pass(1);
  EXPECT_FALSE(game().scene.Exists("vid_yard_memory_1"));
  EXPECT_TRUE(object("vid_yard_dream_1").Lives());
  EXPECT_FALSE(object("rm_yard").Lives());
}

// --- volumes

TEST_F(DialogueTest, MusicStandsBackWhilePeopleSpeak) {
  struct Case {
    double voice, music, env;                       // as the player has set them
    double ducked_voice, ducked_music, ducked_env;  // as they are heard
  };
  // A channel is lowered towards a level that depends on the others and is not made louder. In the
  // first row music falls from 0.8 to 0.2; in the third it is at 0.05 already, so nothing changes;
  // in the last env is 0 and stays there.
  const Case cases[] = {{1, 0.8, 0.9, 0.7, 0.2, 0.6},   {1, 0.5, 0.05, 0.8, 0.3, 0.05},
                        {1, 0.05, 0.9, 1, 0.05, 0.9},   {0.1, 0.8, 0.9, 0.1, 0.8, 0.9},
                        {0.4, 0.3, 0.2, 0.4, 0.2, 0.2}, {0.9, 0.9, 0, 0.7, 0.2, 0}};
  engine::Audio& audio = game().engine.audio;
  for (const Case& c : cases) {
    audio.SetVolume("voice", c.voice);
    audio.SetVolume("soundtrack", c.music);
    audio.SetVolume("env", c.env);
    game().sounds->VolumeFadingOn();
    const auto heard = [&](const char* channel) {
      return audio.Volume(channel) * audio.Ducking(channel);
    };
    EXPECT_NEAR(heard("voice"), c.ducked_voice, 1e-9);
    // In the first row this asks for a factor of 0.25, as 0.8 * 0.25 = 0.2. The tolerance covers
    // the rounding of such products.
    EXPECT_NEAR(heard("soundtrack"), c.ducked_music, 1e-9);
    EXPECT_NEAR(heard("env"), c.ducked_env, 1e-9);
    game().sounds->VolumeFadingOff();
    EXPECT_EQ(audio.Ducking("voice") + audio.Ducking("soundtrack") + audio.Ducking("env"), 3);
  }
}

}  // namespace dialogue_test
}  // namespace game
