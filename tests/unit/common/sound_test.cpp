/*
 * Checks what the level's sound code does by reading the speaker's log of starts and stops. A test
 * calls Sounds or runs a room step, then takes the entries added since its last look. Each look
 * uses them up, so some tests look just to discard what came before. Time moves when the engine is
 * updated, so an hour of music passes without waiting.
 */
#include "game/levels/common/sound/sound.h"

#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/motion/anim.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace sound_test {

class SoundTest : public SmallGame {
 protected:
  SoundTest() { game.chapter.progress = "std"; }

  /// What was asked of the speaker since the last time, in order: "+" started, "-" stopped.
  List Asked() {
    List asked;
    const auto& log = engine.audio.log();
    // seen_ keeps the place reached, so an entry is handed out once. Folders are cut off; a path
    // without a slash stays whole, because npos + 1 wraps to 0.
    for (; seen_ < log.size(); ++seen_) {
      const std::string& path = log[seen_].path;
      asked.push_back((log[seen_].start ? "+" : "-") + path.substr(path.rfind('/') + 1));
    }
    return asked;
  }
  bool Plays(const std::string& name) const { return sounds.SoundIsPlaying("reserved/" + name); }
  void Skip(double seconds) {  // in large steps
    for (int i = 0; i < 10; ++i) engine.Update(seconds / 10);
  }
  // Writes into the progress that the constructor has chosen, so conditions on events hold without
  // playing them.
  void Done(const std::string& event) { game.save.progress["std"].events[event].done = true; }

  Sounds& sounds = *game.sounds;

 private:
  size_t seen_ = 0;
};

TEST_F(SoundTest, AmbienceDoesNotBreakBetweenPlacesThatShareIt) {
  sounds.SoundEnv("aud_hall_env");
  sounds.SoundEnv("aud_hall_env");
  EXPECT_EQ(Asked(), List{"+aud_hall_env"});
  sounds.SoundEnv("aud_yard_env");
  EXPECT_EQ(Asked(), (List{"-aud_hall_env", "+aud_yard_env"}));
  sounds.SoundEnvHide(true);
  sounds.SoundEnvHide(false);
  sounds.SoundEnvHide(false);
  EXPECT_EQ(Asked(), (List{"-aud_yard_env", "+aud_yard_env"}));
  // The first exchange puts the storm in the yard's place; naming the storm again brings the yard
  // back.
  sounds.SoundEnvExchange("aud_storm_env");
  EXPECT_EQ(Asked(), (List{"-aud_yard_env", "+aud_storm_env"}));
  sounds.SoundEnvExchange("aud_storm_env");
  EXPECT_EQ(Asked(), (List{"-aud_storm_env", "+aud_yard_env"}));
}

TEST_F(SoundTest, AmbienceOfAPlaceFollowsTheStory) {
  game.smart_hint->linked["rm_yard"] = {"zz_shed"};
  Done("use_valve");
  // Its end has already come, so it must not start even when its owner opens.
  sounds.SoundEnvInit({.name = "never", .owners = {"rm_yard"}, .until = {"use_valve"}});
  sounds.SoundEnvInit({.name = "fire", .owners = {"zz_shed"}, .until = {"use_sand"}});
  sounds.SoundEnvInit({.name = "water", .owners = {"rm_yard"}, .when = {"use_valve"}});
  sounds.SoundEnvInit({.name = "wind", .owners = {"rm_yard"}, .when = {"use_sand"}});
  sounds.SoundEnvInitAll();
  const auto step = [this](Step step, const std::string& place) {
    game.rooms->RunStep(step, place, {});
    return Asked();
  };
  EXPECT_EQ(step(Step::kPreOpen, "rm_yard"), List{"+water"});
  // The water belongs to the yard, so it stops while the linked shed is open and returns when the
  // shed closes.
  EXPECT_EQ(step(Step::kPreOpen, "zz_shed"), (List{"+fire", "-water"}));
  Done("use_sand");
  EXPECT_EQ(step(Step::kPreClose, "zz_shed"), (List{"-fire", "+water", "+wind"}));
  // The fire stays silent this time, since use_sand has ended it.
  EXPECT_EQ(step(Step::kPreOpen, "zz_shed"), (List{"-water", "-wind"}));
}

TEST_F(SoundTest, PlaylistGoesOnByItselfAndNeverRepeatsATrack) {
  EXPECT_TRUE(sounds.SoundBackTheme());
  EXPECT_FALSE(sounds.SoundBackTheme());
  List tracks;
  for (int second = 0; second < 3600; ++second) {
    engine.Update(1);
    for (const std::string& what : Asked()) {
      if (what[0] == '+') tracks.push_back(what);
    }
  }
  // Unsigned division gives 30 and 69, so 31 to 68 starts pass for the hour.
  EXPECT_GT(tracks.size(), 3600 / 119u);
  EXPECT_LT(tracks.size(), 3600 / 52u);
  EXPECT_EQ(std::adjacent_find(tracks.begin(), tracks.end()), tracks.end());
}

TEST_F(SoundTest, TrackThatEndsWhileTheLevelIsPausedIsFollowedAtOnce) {
  sounds.SoundBackTheme();
  engine.PauseLevel(true);
  Skip(130);  // the longest takes 119 s
  const List asked = Asked();
  EXPECT_GT(std::count_if(asked.begin(), asked.end(),
                          [](const std::string& what) { return what.starts_with("+aud_track"); }),
            1);
}

TEST_F(SoundTest, InterruptedMusicComesBackAfterAStoryMoment) {
  sounds.SoundHoTheme();
  sounds.SoundTheme("aud_danger_moment1_mus");
  Skip(15);
  sounds.SoundTheme("aud_danger_moment1_mus");  // named again while it plays
  EXPECT_FALSE(sounds.SoundBackTheme());
  // The moment still plays at 22.5 s and is over by 23.5 s. Had the second naming at 15 s started
  // it afresh, it would still be playing then.
  Skip(7.5);
  EXPECT_TRUE(Plays("aud_danger_moment1_mus"));
  EXPECT_FALSE(Plays("aud_ho_mus"));
  Skip(1);
  EXPECT_TRUE(Plays("aud_ho_mus"));
  Skip(100);
  EXPECT_TRUE(Plays("aud_ho_mus"));

  Asked();
  sounds.SoundHoTheme(false);
  const List next = Asked();
  ASSERT_EQ(next.size(), 2u);
  EXPECT_EQ(next[1].substr(0, 10), "+aud_track");
}

TEST_F(SoundTest, PlaylistLeavesTheThemeOfAMenuAlone) {
  sounds.SoundTheme("aud_maintheme_mus", true);
  EXPECT_FALSE(sounds.SoundBackTheme());
  Skip(200);
  EXPECT_TRUE(Plays("aud_maintheme_mus"));
}

TEST_F(SoundTest, CutsceneTakesThePlaceOfTheMusic) {
  sounds.SoundBackTheme();
  Asked();
  sounds.SoundVid("vid_yard_opening");
  const List begun = Asked();
  ASSERT_EQ(begun.size(), 2u);
  EXPECT_EQ(begun[1], "+aud_yard_opening");
  sounds.SoundVid();  // skipped
  const List skipped = Asked();
  ASSERT_EQ(skipped.size(), 2u);
  // The music starts again before the film's sound stops, and this order is part of the check.
  EXPECT_EQ(skipped[0].substr(0, 10), "+aud_track");
  EXPECT_EQ(skipped[1], "-aud_yard_opening");
}

TEST_F(SoundTest, FastClicksDoNotPileUp) {
  int played = 0;
  // Five calls at one instant count as one. The pair gives the range of the number put after the
  // name.
  for (int i = 0; i < 5; ++i) played += sounds.SoundSfxGame("aud_stone", 0.04, std::pair(1, 3));
  EXPECT_EQ(played, 1);
  const List asked = Asked();
  ASSERT_EQ(asked.size(), 1u);
  EXPECT_TRUE(asked[0] >= "+aud_stone1" && asked[0] <= "+aud_stone3") << asked[0];
  Pass(0.1);
  EXPECT_TRUE(sounds.SoundSfxGame("aud_stone"));
  Asked();
  // Three pickups in the same frame make one sound, and the one 0.01 s later makes the second.
  for (int i = 0; i < 3; ++i) sounds.PlayGetSound();
  engine.Update(0.01);
  sounds.PlayGetSound();
  EXPECT_EQ(Asked(), (List{"+aud_get_inv", "+aud_get_inv"}));
  sounds.SoundSfxStopAll();  // a film was skipped
  EXPECT_FALSE(std::ranges::count(Asked(), "-aud_get_inv"));
}

TEST_F(SoundTest, EffectsRestartOrOverlap) {
  sounds.SoundSfx("aud_bell");
  sounds.SoundSfx("aud_bell", -1);
  sounds.SoundSfx("aud_bell", 0.2);
  // With -1 the bell starts without a stop before it; with 0.2 a playing one is stopped first.
  EXPECT_EQ(Asked(), (List{"+aud_bell", "+aud_bell", "-aud_bell", "+aud_bell"}));
  sounds.SoundSfxStopAll();
  EXPECT_EQ(Asked(), List{"-aud_bell"});
  game.anim->AnimPlay("", "", {}, "aud_door");
  game.anim->AnimPlay("", "");
  EXPECT_EQ(Asked(), List{"+aud_door"});
  sounds.SoundSfx("aud_danger_moment2_mus");  // music by mistake
  EXPECT_TRUE(Plays("aud_danger_moment2_mus"));
}

}  // namespace sound_test
}  // namespace game
