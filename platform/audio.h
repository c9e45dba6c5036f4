#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/timeline.h"

namespace engine {

class Assets;

/// What really makes noise. The headless host has none, and the game can't tell.
class Speaker {
 public:
  virtual ~Speaker() = default;
  virtual bool Present() const { return true; }
  /// Gives a handle, or 0 when the file doesn't exist.
  virtual int Play(const std::string& path, double volume, bool loop, double fade_in) = 0;
  virtual void Stop(int handle, double fade_out) = 0;
  virtual void Pause(int handle, bool paused) = 0;
  virtual void Volume(int handle, double volume) = 0;
};

struct Sound {
  std::string path;
  std::string channel = "sfx";  // "sfx", "env", "soundtrack" or "voice"
  bool loop = false;
  double fade_in = 0;
  Callback end;  // also when there is no such file: silence lasts 1 s
};

class Audio {
 public:
  Audio(Timeline& timeline, Assets& assets);

  void Play(Sound sound);  // the same path can play several times at once
  void Stop(std::string_view path, double fade_out = 0);  // all of this path
  void StopAll(double fade_out = 0);
  void Pause(std::string_view path, bool paused);
  void PauseAll(bool paused);  // what plays now; what starts later is heard
  bool Playing(std::string_view path) const;

  // The player's own volumes, kept in the settings, and a factor beside them for scenes in which
  // somebody speaks. Ending the ducking can't lose the player's choice.
  double Volume(std::string_view channel) const;
  void SetVolume(std::string_view channel, double volume);
  void Duck(std::string_view channel, double factor);  // 1: as the player set it
  double Ducking(std::string_view channel) const;

  bool present() const;               // a sound device
  void SetSpeaker(Speaker* speaker);  // or none; what plays goes on in silence
  bool device = true;                 // what a host without a speaker answers

  struct Entry {
    double time;
    bool start;  // else a stop
    std::string path, channel;
  };
  const std::deque<Entry>& log() const { return log_; }
  int Started(std::string_view path_end) const;  // times, by the end of the path

 private:
  struct Instance {
    std::string path, channel;
    RunPtr run;
    int handle = 0;                           // of the speaker; 0: silence
    bool paused = false, all_paused = false;  // by its path, with all others
  };
  double Loudness(std::string_view channel) const;
  void Adjust(std::string_view channel);
  void Halt(const Instance& instance, double fade_out);
  void ApplyPause(const Instance& instance);
  void Note(bool start, std::string path, std::string channel);

  Timeline& timeline_;
  Assets& assets_;
  Speaker* speaker_ = nullptr;
  std::map<uint64_t, Instance> playing_;
  uint64_t next_ = 0;
  std::map<std::string, double, std::less<>> volumes_, ducking_;
  std::deque<Entry> log_;
};

}  // namespace engine
