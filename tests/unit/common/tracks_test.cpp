/*
 * Checks how tracks of music and ambience replace one another. The tests start and stop tracks
 * through game.sounds->tracks and then ask the engine's audio what still plays and how often it
 * was started, since a track that was restarted would look the same in the first answer alone.
 */
#include "game/levels/common/sound/tracks.h"

#include "game/levels/common/sound/sound.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace tracks_test {

class TracksTest : public SmallGame {
 protected:
  // The result follows the order of this list, not the order of starting.
  List Playing() const {
    List playing;
    for (const char* path : {"waltz_mus", "march_mus", "rain_env", "wind_env", "owl_env"}) {
      if (engine.audio.Playing(std::string("assets/levels/") + path)) playing.push_back(path);
    }
    return playing;
  }

  Tracks& tracks = game.sounds->tracks;
};

TEST_F(TracksTest, OnePieceOfMusicPlaysAtATimeAndLeavesTheThemeAlone) {
  game.sounds->SoundTheme("reserved/aud_maintheme_mus", true);
  tracks.PlayAudio("mus", "waltz_mus", true);
  tracks.PlayAudio("mus", "waltz_mus", true);
  EXPECT_EQ(engine.audio.Started("waltz_mus"), 1);
  tracks.PlayAudio("mus", "march_mus", true);
  // The name given is the one spared.
  tracks.StopAllMus("march_mus");
  EXPECT_EQ(Playing(), List{"march_mus"});
  tracks.StopAllMus();
  EXPECT_EQ(Playing(), List{});
  EXPECT_TRUE(game.sounds->SoundIsPlaying("reserved/aud_maintheme_mus"));
}

TEST_F(TracksTest, AmbienceThatStaysDoesNotBreak) {
  tracks.EnvPlay({"rain_env", "wind_env"});
  // The wind is in both lists and must go on: one start in total, while the rain stops.
  tracks.EnvPlay({"wind_env", "owl_env"});
  EXPECT_EQ(Playing(), (List{"wind_env", "owl_env"}));
  EXPECT_EQ(engine.audio.Started("wind_env"), 1);
  tracks.StopSound("owl_env");
  EXPECT_EQ(Playing(), List{"wind_env"});
  tracks.StopAllEnv();
  EXPECT_EQ(Playing(), List{});
}

}  // namespace tracks_test
}  // namespace game
