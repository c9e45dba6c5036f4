/*
 * Plays sounds through SDL_mixer, each as a voice known by the handle that Play returns. Play has
 * the file opened in another thread; a later Update collects the result and lets Start give it a
 * channel. Until then Stop, Pause and Volume leave their wish in the voice, and Start obeys it. A
 * streamed sound is a looping silent chunk whose samples Overwrite replaces. Update has to be
 * called again and again, since nothing else starts a voice or removes one that has ended.
 */
#include "platform/host/speaker.h"

#include <SDL_mixer.h>
#include <SDL_thread.h>

#include <algorithm>
#include <chrono>

#include "platform/engine.h"

namespace engine {
namespace {

constexpr int kSamplesAtOnce = 512;
constexpr double kShortestFade = 0.08;  // what is cut off at once clicks

int Milliseconds(double seconds) { return static_cast<int>(seconds * 1000); }

// A sound's volume is that of its chunk and its fades are those of the channel, so that neither
// undoes the other.
void SetVolume(Mix_Chunk* chunk, double volume) {
  Mix_VolumeChunk(chunk, static_cast<int>(volume * MIX_MAX_VOLUME));
}

Mix_Chunk* ReadSound(const std::filesystem::path& file) {
  Mix_Chunk* chunk = nullptr;
  if (SDL_RWops* stream = SDL_RWFromFile(file.c_str(), "rb")) {
    chunk = Mix_LoadWAV_RW(stream, 0);  // left to the mixer, that of a broken file stays open
    SDL_RWclose(stream);
  }
  return chunk;
}

// The mixer calls this from its audio thread with a copy of the chunk's silence, so whatever Read
// leaves untouched is still silent.
void Overwrite(int /*channel*/, void* bytes, int size, void* stream) {
  static_cast<SoundStream*>(stream)->Read({static_cast<char*>(bytes), static_cast<size_t>(size)});
}

}  // namespace

std::filesystem::path SoundFile(const Engine& engine, const std::string& path) {
  const std::string heard = engine.assets.Heard(path);
  for (const char* ending : {".oga", ".ogg", ".wav", ".mp3"}) {
    std::filesystem::path file = engine.FileOf(heard, ending);
    if (!file.empty()) return file;
  }
  return {};
}

MixerSpeaker::MixerSpeaker(Engine& engine) : engine_(engine) {
  Mix_Init(MIX_INIT_OGG | MIX_INIT_MP3);  // now, since files are read in several threads
  // The format stays that of the streams, whatever the device would like.
  present_ = Mix_OpenAudioDevice(SoundStream::kRate, AUDIO_S16SYS, SoundStream::kChannels,
                                 kSamplesAtOnce, nullptr, 0) == 0;
  if (present_) {
    Mix_AllocateChannels(64);
  } else {
    engine.log.Write("WARNING: no sound device: " + std::string(Mix_GetError()));
  }
}

MixerSpeaker::~MixerSpeaker() {
  // The channels must be silent first, as they use the chunks and streams released below. For a
  // file that is still being opened, get() waits for its thread.
  if (present_) Mix_HaltChannel(-1);
  for (auto& [handle, voice] : voices_) {
    Mix_FreeChunk(voice.file.valid() ? voice.file.get().chunk : voice.source.chunk);
  }
  if (present_) Mix_CloseAudio();
  Mix_Quit();
}

int MixerSpeaker::Play(const std::string& path, double volume, bool loop, double fade_in) {
  if (!present_) return 0;
  const std::filesystem::path file = SoundFile(engine_, path);
  if (file.empty()) {
    const std::string heard = engine_.assets.Heard(path);
    engine_.log.WriteOnce("WARNING: no sound file for " + heard, heard);
    return 0;
  }
  // Handles begin at 1, which leaves 0 to mean that nothing plays.
  Voice& voice = voices_[++last_];
  voice.name = file.string();
  // The async policy is needed: a deferred task would never be reported as ready to Update.
  voice.file = std::async(std::launch::async, Open, file, loop);
  voice.volume = volume;
  voice.loop = loop;
  voice.fade_in = fade_in;
  return last_;
}

MixerSpeaker::Source MixerSpeaker::Open(const std::filesystem::path& file, bool loop) {
  // The mixer keeps a pointer to these bytes instead of copying them, so they are static. They
  // last 512 / 24000 s, about 21 ms.
  static Uint8 silence[kSamplesAtOnce * SoundStream::kChannels * sizeof(Sint16)];
  Source source{.stream = SoundStream::Open(file, loop)};
  source.chunk = source.stream ? Mix_QuickLoad_RAW(silence, sizeof silence) : ReadSound(file);
  SDL_TLSCleanup();  // what SDL keeps for a thread it didn't start
  return source;
}

void MixerSpeaker::Start(Voice& voice) {
  // Taking the result makes the future invalid, which tells Update that loading is over.
  voice.source = voice.file.get();
  const auto& [chunk, stream] = voice.source;
  if (!chunk) engine_.log.WriteOnce("WARNING: " + voice.name + " can't be read", voice.name);
  if (!chunk || voice.stopped) return;
  SetVolume(chunk, voice.volume);
  // The silence has to go round for as long as the stream lasts; whether the music itself repeats
  // is up to the stream.
  const int repeats = voice.loop || stream ? -1 : 0;
  voice.channel = Mix_FadeInChannel(-1, chunk, repeats, Milliseconds(voice.fade_in));
  if (stream && voice.channel >= 0) {
    Mix_RegisterEffect(voice.channel, Overwrite, nullptr, stream.get());
  }
  ApplyPause(voice);
}

// Mix_Playing also counts a paused channel, so Update doesn't free a paused voice.
bool MixerSpeaker::Heard(const Voice& voice) {
  // A channel goes to another sound once this one has ended.
  return voice.channel >= 0 && Mix_Playing(voice.channel) &&
         Mix_GetChunk(voice.channel) == voice.source.chunk;
}

void MixerSpeaker::Rest(bool on) {
  resting_ = on;
  for (const auto& [handle, voice] : voices_) ApplyPause(voice);
}

void MixerSpeaker::ApplyPause(const Voice& voice) const {
  if (!Heard(voice)) return;
  // The two reasons are kept apart: a voice that the game paused stays paused when the rest is
  // over.
  if (voice.paused || resting_) {
    Mix_Pause(voice.channel);
  } else {
    Mix_Resume(voice.channel);
  }
}

void MixerSpeaker::Update() {
  for (auto entry = voices_.begin(); entry != voices_.end();) {
    Voice& voice = entry->second;
    if (voice.file.valid() &&
        voice.file.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
      Start(voice);
    }
    const auto& stream = voice.source.stream;
    // The silent chunk would never end by itself.
    if (stream && stream->ended() && Heard(voice)) Mix_HaltChannel(voice.channel);
    if (voice.file.valid() || Heard(voice)) {
      ++entry;
    } else {
      // No channel plays the voice any more, and with the channel its effect has gone too, so
      // nothing reads the stream that erase destroys.
      Mix_FreeChunk(voice.source.chunk);
      entry = voices_.erase(entry);
    }
  }
}

void MixerSpeaker::Stop(int handle, double fade_out) {
  const auto found = voices_.find(handle);
  if (found == voices_.end()) return;
  Voice& voice = found->second;
  // Set before the test, so that Start refuses a voice that is still loading; Update then removes
  // it.
  voice.stopped = true;
  if (!Heard(voice)) return;
  // The mixer fades neither what is paused nor what it hasn't begun to fade in.
  const int fade = Milliseconds(std::max(fade_out, kShortestFade));
  const bool fades = !voice.paused && !resting_ && Mix_FadeOutChannel(voice.channel, fade) > 0;
  if (!fades) Mix_HaltChannel(voice.channel);
}

void MixerSpeaker::Pause(int handle, bool paused) {
  const auto found = voices_.find(handle);
  if (found == voices_.end()) return;
  found->second.paused = paused;
  ApplyPause(found->second);
}

void MixerSpeaker::Volume(int handle, double volume) {
  const auto found = voices_.find(handle);
  if (found == voices_.end()) return;
  // Kept in the voice as well, for Start to apply if the chunk isn't there yet.
  found->second.volume = volume;
  if (found->second.source.chunk) SetVolume(found->second.source.chunk, volume);
}

}  // namespace engine
