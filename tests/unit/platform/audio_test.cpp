/*
 * Checks sound in two halves. The AudioTest cases move a timeline by hand and let a recorder take
 * the place of the speaker, so ends, stops, pauses and volumes can be compared without a device.
 * The last test plays real files through SDL's mixer on its dummy driver, where reading and
 * playing take real time, so it polls until the expected number of sounds is reached.
 */
#include "platform/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "platform/engine.h"
#include "platform/host/folders.h"
#include "platform/host/speaker.h"

namespace engine {
namespace audio_test {

namespace fs = std::filesystem;

/// Has no file whose path holds "missing".
struct Recorder : Speaker {
  int Play(const std::string& path, double volume, bool, double) override {
    // Handle 0 says that nothing plays.
    if (path.find("missing") != std::string::npos) return 0;
    volumes.push_back(volume);
    // The size after adding is the handle: 1 for the first sound, then 2. A handle isn't given out
    // twice.
    return static_cast<int>(volumes.size());
  }
  void Stop(int handle, double fade_out) override { stopped[handle] = fade_out; }
  void Pause(int handle, bool on) override { paused[handle] = on; }
  // Handle 1 lies at index 0. For handle 0 the index wraps round and at() throws, so a volume sent
  // to a sound that doesn't play fails the test.
  void Volume(int handle, double volume) override { volumes.at(size_t(handle) - 1) = volume; }

  std::vector<double> volumes;  // by handle, from 1
  std::map<int, double> stopped;
  std::map<int, bool> paused;
};

class AudioTest : public testing::Test {
 protected:
  // Only these two lengths are known; a path without one, such as a/missing, is expected to end
  // after one second.
  void SetUp() override { assets_.sounds = {{"a/knock", 0.5}, {"a/theme", 3}}; }
  void Run(double seconds) {
    // Steps of one sixtieth, so Run(0.25) makes 15 of them.
    for (int i = 0; i < seconds * 60; ++i) timeline_.Advance(1.0 / 60);
  }
  /// A sound that notes its name and time when it ends.
  Sound Noted(const std::string& path, const std::string& channel = "sfx") {
    return {.path = path, .channel = channel, .end = [this, path] {
              // By the time the callback runs, the sound must already count as over.
              EXPECT_FALSE(audio_.Playing(path));
              ended_.emplace_back(path, timeline_.now());
            }};
  }

  Log log_;
  Timeline timeline_{log_};
  Assets assets_;
  // Built from the timeline and the assets, which therefore have to be declared first.
  Audio audio_{timeline_, assets_};
  Recorder speaker_;
  std::vector<std::pair<std::string, double>> ended_;
};

TEST_F(AudioTest, SoundsEndAfterTheirLengthWithAndWithoutASpeaker) {
  // The lengths must hold without a speaker too, because callbacks depend on them. The casts give
  // both entries one type, which the list needs.
  for (Speaker* speaker : {static_cast<Speaker*>(nullptr), static_cast<Speaker*>(&speaker_)}) {
    audio_.SetSpeaker(speaker);
    ended_.clear();
    // The second round doesn't begin at zero, so ends are measured from here.
    const double start = timeline_.now();
    audio_.Play(Noted("a/theme", "soundtrack"));
    audio_.Play(Noted("a/knock"));
    audio_.Play(Noted("a/missing"));
    Sound loop = Noted("a/loop");
    loop.loop = true;
    audio_.Play(loop);
    EXPECT_TRUE(ended_.empty());
    Run(10);
    ASSERT_EQ(ended_.size(), 3u);
    const std::pair<std::string, double> expected[] = {
        {"a/knock", 0.5}, {"a/missing", 1}, {"a/theme", 3}};
    for (size_t i = 0; i < 3; ++i) {
      EXPECT_EQ(ended_[i].first, expected[i].first);
      EXPECT_NEAR(ended_[i].second - start, expected[i].second, 1e-6);
    }
    EXPECT_TRUE(audio_.Playing("a/loop"));
    audio_.StopAll(0.5);
    EXPECT_FALSE(audio_.Playing("a/loop"));
  }
  // Only the second round reached the recorder: the theme got handle 1, the knock 2, the missing
  // sound 0 and the loop 3.
  EXPECT_EQ(speaker_.stopped, (std::map<int, double>{{3, 0.5}}));  // the rest ended by itself
  // One knock in each round, so a start counts without a speaker too. The name is matched against
  // the last part of the path; the folder "a" counts for nothing.
  EXPECT_EQ(audio_.Started("knock"), 2);
  EXPECT_EQ(audio_.Started("a"), 0);
}

TEST_F(AudioTest, AStopEndsAllOfAPathAndNothingCallsBack) {
  audio_.SetSpeaker(&speaker_);
  audio_.Play(Noted("a/knock"));
  Run(0.25);
  audio_.Play(Noted("a/knock"));
  audio_.Play(Noted("a/theme"));
  audio_.Stop("a/knock", 0.25);
  // Nothing is left to stop, so the fade of 0.25 recorded for handles 1 and 2 isn't overwritten
  // with another.
  audio_.Stop("a/knock");
  audio_.Stop("a/never");
  EXPECT_EQ(speaker_.stopped, (std::map<int, double>{{1, 0.25}, {2, 0.25}}));
  Run(5);
  // Both knocks were stopped and stay silent; only the theme, which ran to its end, calls back.
  ASSERT_EQ(ended_.size(), 1u);
  EXPECT_EQ(ended_[0].first, "a/theme");
}

TEST_F(AudioTest, PausedSoundsWaitAndLaterOnesAreHeard) {
  audio_.SetSpeaker(&speaker_);
  audio_.Play(Noted("a/knock"));
  audio_.Play(Noted("a/theme"));
  audio_.Pause("a/theme", true);
  audio_.PauseAll(true);
  // Started after PauseAll, so that pause doesn't hold it.
  audio_.Play(Noted("a/click"));
  Run(5);
  ASSERT_EQ(ended_.size(), 1u);
  EXPECT_EQ(ended_[0].first, "a/click");
  audio_.PauseAll(false);
  // Lifting the common pause frees the knock, but the theme was also paused by its own path and
  // keeps waiting.
  EXPECT_EQ(speaker_.paused, (std::map<int, bool>{{1, false}, {2, true}}));
  Run(5);
  EXPECT_EQ(ended_.size(), 2u);
  audio_.Pause("a/theme", false);
  // The theme was paused before any time passed, so all 3 seconds are left: it still plays after
  // 2.9 and is over after 3.1.
  Run(2.9);
  EXPECT_EQ(ended_.size(), 2u);
  Run(0.2);
  EXPECT_EQ(ended_.size(), 3u);
}

TEST_F(AudioTest, DuckingLeavesThePlayersVolumeAlone) {
  audio_.SetSpeaker(&speaker_);
  audio_.SetVolume("soundtrack", 0.8);
  // Out of range and cut to 1, as the recorded volume of the voice shows.
  audio_.SetVolume("voice", 7);
  audio_.Play({.path = "a/theme", .channel = "soundtrack", .loop = true});
  audio_.Play({.path = "a/line", .channel = "voice"});
  EXPECT_EQ(speaker_.volumes, (std::vector<double>{0.8, 1}));
  audio_.Duck("soundtrack", 0.25);
  audio_.Duck("voice", 1.5);
  // The speaker gets the product, 0.8 * 0.25 = 0.2. A duck of 1.5 counts as 1, so the voice isn't
  // raised.
  EXPECT_EQ(speaker_.volumes, (std::vector<double>{0.2, 1}));
  EXPECT_EQ(audio_.Volume("soundtrack"), 0.8);
  audio_.SetVolume("soundtrack", 0.4);
  // A volume set while ducked is still multiplied: 0.4 * 0.25 = 0.1.
  EXPECT_EQ(speaker_.volumes[0], 0.1);
  audio_.Duck("soundtrack", 1);
  EXPECT_EQ(speaker_.volumes[0], 0.4);

  audio_.SetSpeaker(nullptr);
  audio_.SetVolume("soundtrack", 1);
  audio_.StopAll();
  // Once detached, the recorder hears neither the new volume nor the stop.
  EXPECT_EQ(speaker_.volumes[0], 0.4);
  EXPECT_TRUE(speaker_.stopped.empty());
}

/// Silence of 16 bits, one channel, 8000 a second.
void WriteSound(const fs::path& file, double seconds) {
  constexpr uint32_t kRate = SoundStream::kRate;  // converting it would take seconds
  // Two bytes for each sample.
  const auto size = static_cast<uint32_t>(seconds * kRate) * 2;
  std::ofstream stream(file, std::ios::binary);
  const auto number = [&](uint32_t value, int bytes) {
    // Lowest byte first, as RIFF requires.
    for (int i = 0; i < bytes; ++i) stream.put(static_cast<char>(value >> (8 * i)));
  };
  stream << "RIFF";
  // 36 bytes of header follow this number: 4 for "WAVE", 24 for the format chunk and 8 for the
  // head of the data.
  number(36 + size, 4);
  stream << "WAVEfmt ";
  for (const auto& [value, bytes] : std::initializer_list<std::pair<uint32_t, int>>{
           {16, 4}, {1, 2}, {1, 2}, {kRate, 4}, {2 * kRate, 4}, {2, 2}, {16, 2}}) {
    number(value, bytes);
  }
  stream << "data";
  number(size, 4);
  stream << std::string(size, '\0');
}

TEST(MixerSpeakerTest, PlaysFilesThatExistAndIsHarmlessWithoutADevice) {
  std::string pattern = (fs::temp_directory_path() / "speaker.XXXXXX").string();
  // mkdtemp writes the final name into the buffer it is given, so the pattern has to be a string
  // that can be changed.
  const fs::path root = mkdtemp(pattern.data());
  WriteSound(root / "short.wav", 0.4);
  WriteSound(root / "long.wav", 60);
  std::ofstream(root / "broken.ogg") << "no sound";
  fs::create_directory(root / "sounds");
  fs::copy(AssetFolder() / "sounds/knock.oga", root / "sounds");
  // This sound has no file of its own name; its cue leads to sounds/knock.oga.
  std::ofstream(root / "assets.xml") << R"(<assets><sound name="aud_door" cue="knock"/></assets>)";
  Engine engine({.assets = root, .saves = root});
  const auto heard_within = [](MixerSpeaker& speaker, int wanted) {
    // Waits at most 500 times 10 milliseconds, about five seconds. Mix_Playing(-1) counts the busy
    // channels, paused ones included.
    for (int i = 0; i < 500; ++i) {
      speaker.Update();
      if (Mix_Playing(-1) == wanted) return true;
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return false;
  };

  // SDL picks its driver when audio is opened, so this comes before the speaker is made.
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  {
    MixerSpeaker speaker(engine);
    ASSERT_TRUE(speaker.Present());
    EXPECT_EQ(speaker.Play("assets/none", 1, false, 0), 0);
    // The file exists, so there is a handle; that it holds no sound shows only when it is read.
    EXPECT_NE(speaker.Play("assets/broken", 1, false, 0), 0);
    const int loop = speaker.Play("assets/short", 0.5, true, 0.1);
    const int faded = speaker.Play("assets/long", 1, false, 5);
    const int paused = speaker.Play("assets/long", 1, false, 0);
    const int never = speaker.Play("assets/long", 1, false, 0);
    speaker.Pause(paused, true);
    speaker.Stop(never, 1);  // before it has been read
    // The loop, the faded and the paused sound. The stopped one must not start once its file has
    // been read.
    EXPECT_TRUE(heard_within(speaker, 3));
    speaker.Play("assets/broken", 1, false, 0);
    speaker.Play("assets/aud_door", 1, false, 0);
    // The door makes four; it is short and ends by itself, which brings the count back to three.
    EXPECT_TRUE(heard_within(speaker, 4));
    EXPECT_TRUE(heard_within(speaker, 3));
    EXPECT_EQ(Mix_Paused(-1), 1);
    speaker.Rest(true);
    EXPECT_EQ(Mix_Paused(-1), 3);
    speaker.Rest(false);
    // Rest stopped all three, but its end must not wake the sound that was paused by hand.
    EXPECT_EQ(Mix_Paused(-1), 1);
    speaker.Stop(faded, 0.05);
    EXPECT_TRUE(heard_within(speaker, 2));
    speaker.Stop(paused, 1);
    EXPECT_TRUE(heard_within(speaker, 1));
    speaker.Volume(loop, 0.1);
    speaker.Stop(loop, 0);
    EXPECT_TRUE(heard_within(speaker, 0));
    EXPECT_EQ(engine.log.Count("no sound file for assets/none"), 1);
    // The broken file has been played twice by now, but its fault is logged once.
    EXPECT_EQ(engine.log.Count("broken.ogg can't be read"), 1);
    speaker.Play("assets/long", 1, true, 0);  // still being read when the program ends
  }
  // Shuts SDL down so that the next speaker opens audio afresh, under the driver named below.
  SDL_Quit();
  setenv("SDL_AUDIODRIVER", "none of these", 1);
  {
    MixerSpeaker speaker(engine);
    EXPECT_FALSE(speaker.Present());
    EXPECT_EQ(speaker.Play("assets/short", 1, false, 0), 0);
    speaker.Stop(1, 0);
    speaker.Update();
    EXPECT_EQ(engine.log.Count("no sound device"), 1);
  }
  SDL_Quit();
  // The environment belongs to the whole process, so a later test would inherit the false driver.
  unsetenv("SDL_AUDIODRIVER");
  fs::remove_all(root);
}

}  // namespace audio_test
}  // namespace engine
