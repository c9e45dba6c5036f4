// The files that the build makes of game/sounds/, as the mixer hears them.
#include <SDL.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "platform/assets.h"
#include "platform/host/folders.h"
#include "platform/host/sound_stream.h"
#include "platform/log.h"
#include "tools/player/temp_folder.h"

namespace engine {
namespace orchestra_test {

namespace fs = std::filesystem;

constexpr int kRate = SoundStream::kRate, kChannels = SoundStream::kChannels;

using Chunk = std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)>;

// Cut to whole frames before it is multiplied by the channels, so a count does not split a frame.
size_t Samples(double seconds) { return static_cast<size_t>(seconds * kRate) * kChannels; }

/// In decibels.
double Peak(std::span<const Sint16> samples) {
  // Starts at 1 because the logarithm of zero is not finite; silence comes out at about -90.
  int most = 1;
  for (const Sint16 *at = samples.data(), *end = at + samples.size(); at != end; ++at) {
    if (*at > most) most = *at;
    // Negated as an int, so -32768 becomes 32768, which a Sint16 could not hold, and gives exactly
    // 0.
    if (-*at > most) most = -*at;
  }
  return 20 * std::log10(most / 32768.0);
}

/// In decibels, over the fifth of a second in which it is loudest.
double Loudness(std::span<const Sint16> samples) {
  // Windows overlap by half, so that a loud moment on the border of two is also met nearer the
  // middle of another. A sound shorter than one window is not measured at all and gives about -90.
  const size_t window = Samples(0.2);
  double most = 1;
  for (size_t at = 0; at + window <= samples.size(); at += window / 2) {
    double power = 0;
    for (const double sample : samples.subspan(at, window)) power += sample * sample;
    most = std::max(most, power / double(window));
  }
  // Takes 10 and not 20 because the mean is of squares already; the scale is that of Peak, with 0
  // for a constant full level.
  return 10 * std::log10(most / (32768.0 * 32768));
}

class OrchestraTest : public testing::Test {
 protected:
  void SetUp() override {
    // Must be set before the device is opened, as SDL chooses its driver then. The dummy driver
    // needs no sound card.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // No changes to the format are allowed, so the mixer converts what it loads to this rate and
    // these channels, and the tests may read chunks as Sint16.
    ASSERT_EQ(Mix_OpenAudioDevice(kRate, AUDIO_S16SYS, kChannels, 512, nullptr, 0), 0);
  }
  void TearDown() override {
    Mix_CloseAudio();
    Mix_Quit();
    SDL_Quit();
    unsetenv("SDL_AUDIODRIVER");
  }
};

TEST_F(OrchestraTest, EveryFileHasItsLevelAndNeitherClicksNorGapsNorOverruns) {
  // The keys are names of folders, and a file in a folder that is not listed here makes at()
  // throw.
  const std::map<std::string, double> levels{
      {"sounds", -9}, {"voices", -12}, {"themes", -14}, {"pieces", -14}, {"ambience", -24}};
  std::map<std::string, double> lengths;  // by cue
  for (const auto& entry : fs::recursive_directory_iterator(AssetFolder() / "sounds")) {
    const fs::path& file = entry.path();
    if (file.extension() != ".oga") continue;
    SCOPED_TRACE(file);
    const Chunk chunk(Mix_LoadWAV(file.c_str()), Mix_FreeChunk);
    ASSERT_TRUE(chunk);
    EXPECT_TRUE(SoundStream::Open(file, false)) << "would be held in memory whole";
    const std::span sound(reinterpret_cast<const Sint16*>(chunk->abuf), chunk->alen / 2);
    const std::string kind = file.parent_path().filename();
    // Keyed like a cue, without the extension, since the loop over the cues looks lengths up that
    // way. Samples(1) counts all channels, so the quotient is in seconds.
    lengths[AssetFolder(file, AssetFolder()) + file.stem().string()] =
        double(sound.size()) / Samples(1);

    const double level = levels.at(kind);
    // For voices, at -12, the peak must lie between -17 and -10.5, and the loudest fifth of a
    // second below -18.5.
    EXPECT_LT(Peak(sound), level + 1.5);
    EXPECT_GT(Peak(sound), level - 5);
    EXPECT_LT(Loudness(sound), level - 6.5) << "holds its notes, and drowns the rest of its folder";
    // One frame, a sample for each channel: a sound that starts or stops far from zero is heard as
    // a click.
    EXPECT_LT(Peak(sound.first(kChannels)), -42) << "begins with a click";
    EXPECT_LT(Peak(sound.last(kChannels)), -42) << "ends with a click";
    EXPECT_GT(Peak(sound.first(Samples(0.05))), -60) << "begins late";
    if (kind == "themes") {
      EXPECT_GT(Peak(sound.last(Samples(0.05))), -45) << "has a gap before it comes round";
    } else if (kind != "ambience") {
      EXPECT_LT(Peak(sound.last(Samples(0.01))), -45) << "is cut off";
    }
  }

  // Nothing stops a sound once its time is over, and the next piece begins then.
  Log log;
  Assets assets;
  assets.LoadAll(AssetFolder(), log);
  ASSERT_FALSE(assets.cues.empty());
  for (const auto& [sound, cue] : assets.cues) {
    if (!cue.starts_with("assets/sounds/pieces/")) continue;
    // The length that the engine goes by must not be shorter than the file, or the next piece
    // would begin over the end of this one.
    EXPECT_LE(lengths.at(cue), *assets.FindSound(sound)) << sound;
  }
}

TEST_F(OrchestraTest, AStreamEndsOrComesRoundOnTheVerySampleWithoutItsFile) {
  const fs::path file = AssetFolder() / "sounds/ambience/cellar.oga";
  const Chunk chunk(Mix_LoadWAV(file.c_str()), Mix_FreeChunk);
  ASSERT_TRUE(chunk);
  const std::vector<char> whole(chunk->abuf, chunk->abuf + chunk->alen);
  for (const bool loop : {false, true}) {
    const TempFolder folder;
    const fs::path copy = folder.path() / "copy.oga";
    fs::copy(file, copy);
    const auto stream = SoundStream::Open(copy, loop);
    ASSERT_TRUE(stream);
    fs::resize_file(copy, 0);  // else a slow disk is heard
    // Room for two rounds: the first half must be the file itself, the second its beginning again
    // or, without a loop, zeros.
    std::vector<char> heard(2 * whole.size());
    stream->Read(heard);
    const std::span first = std::span(heard).first(whole.size());
    const std::span second = std::span(heard).last(whole.size());
    EXPECT_TRUE(std::ranges::equal(first, whole));
    EXPECT_TRUE(std::ranges::equal(second, loop ? whole : std::vector<char>(whole.size())));
    EXPECT_EQ(stream->ended(), !loop);
  }
}

}  // namespace orchestra_test
}  // namespace engine
