#pragma once

#include <filesystem>
#include <future>
#include <map>
#include <memory>
#include <string>

#include "platform/audio.h"
#include "platform/host/sound_stream.h"

struct Mix_Chunk;

namespace engine {

class Engine;

/// The file that is heard for an asset path, or none: .oga, .ogg, .wav or .mp3.
std::filesystem::path SoundFile(const Engine& engine, const std::string& path);

/// Plays the sound files behind asset paths. A device that doesn't open or a file that can't be
/// read is silence, and one line of the log.
class MixerSpeaker : public Speaker {
 public:
  explicit MixerSpeaker(Engine& engine);
  ~MixerSpeaker() override;

  /// Once a frame: starts what has been read and frees what has ended.
  void Update();
  /// Everything falls silent and later goes on, whatever the game itself has paused.
  void Rest(bool on);

  bool Present() const override { return present_; }
  int Play(const std::string& path, double volume, bool loop, double fade_in) override;
  void Stop(int handle, double fade_out) override;
  void Pause(int handle, bool paused) override;
  void Volume(int handle, double volume) override;

 private:
  /// The mixer streams one piece at a time, and themes overlap. So a stream is heard through a
  /// chunk of silence that comes round, and which it overwrites.
  struct Source {
    Mix_Chunk* chunk = nullptr;
    std::unique_ptr<SoundStream> stream;  // none: the chunk is the whole sound
  };
  struct Voice {
    std::string name;          // of the file
    std::future<Source> file;  // opened aside, so that no frame waits for it
    double volume = 1, fade_in = 0;
    bool loop = false, paused = false, stopped = false;
    Source source;
    int channel = -1;
  };
  static Source Open(const std::filesystem::path& file, bool loop);
  void Start(Voice& voice);
  static bool Heard(const Voice& voice);
  void ApplyPause(const Voice& voice) const;

  Engine& engine_;
  bool present_ = false, resting_ = false;
  int last_ = 0;
  std::map<int, Voice> voices_;  // by handle
};

}  // namespace engine
