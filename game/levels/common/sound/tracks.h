#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/audio.h"

namespace game {

/// Sound files wherever they lie, by their path below "assets/levels/". Their kinds are "sfx",
/// "env", "mus" and "voc". It stops only what it has started itself, and leaves the game's music
/// alone.
class Tracks {
 public:
  explicit Tracks(engine::Audio& audio) : audio_(audio) {}

  /// A loop that plays already goes on; music takes the place of other music.
  void PlayAudio(const std::string& kind, const std::string& path, bool loop = false,
                 double fade = 0);
  void EnvPlay(const std::vector<std::string>& paths, double fade = 0);  // these and no others

  void StopAllEnv(const std::string& but = "") { Keep("env", {but}); }
  void StopAllMus(const std::string& but = "") { Keep("mus", {but}); }
  void StopAllVoc(const std::string& but = "") { Keep("voc", {but}); }
  void StopAudio(const std::string& kind, const std::string& path, double fade = 0);
  void StopSound(const std::string& path, double fade = 0);  // its kind is how the path ends

 private:
  void Keep(const std::string& kind, const std::vector<std::string>& paths);

  engine::Audio& audio_;
  std::map<std::string, std::vector<std::string>> started_;  // by kind, without the effects
};

}  // namespace game
