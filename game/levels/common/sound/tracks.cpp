/*
 * Plays files by path and keeps, for each kind but "sfx", a list of the paths it has started. Keep
 * compares such a list with the paths wanted and stops the rest, which is how music replaces music
 * and one set of ambience another.
 */
#include "game/levels/common/sound/tracks.h"

#include <algorithm>

namespace game {
namespace {

constexpr const char* kFolder = "assets/levels/";

bool Holds(const std::vector<std::string>& paths, const std::string& path) {
  return std::find(paths.begin(), paths.end(), path) != paths.end();
}

}  // namespace

void Tracks::PlayAudio(const std::string& kind, const std::string& path, bool loop, double fade) {
  static const std::map<std::string, std::string> kChannels{
      {"sfx", "sfx"}, {"env", "env"}, {"mus", "soundtrack"}, {"voc", "voice"}};
  const auto channel = kChannels.find(kind);
  // An unknown kind is ignored without a message.
  if (channel == kChannels.end()) return;
  // A path stays listed after its sound has ended, so the list alone doesn't show that it still
  // plays.
  if (loop && Holds(started_[kind], path) && audio_.Playing(kFolder + path)) return;
  if (kind == "mus") StopAllMus();
  audio_.Play({.path = kFolder + path, .channel = channel->second, .loop = loop, .fade_in = fade});
  if (kind != "sfx" && !Holds(started_[kind], path)) started_[kind].push_back(path);
}

void Tracks::EnvPlay(const std::vector<std::string>& paths, double fade) {
  // Stopping comes first; paths in both sets play on, since PlayAudio returns early for them.
  Keep("env", paths);
  for (const std::string& path : paths) PlayAudio("env", path, true, fade);
}

void Tracks::Keep(const std::string& kind, const std::vector<std::string>& paths) {
  // Loops over a copy because StopAudio erases from the list itself.
  for (const std::string& path : std::vector(started_[kind])) {
    if (!Holds(paths, path)) StopAudio(kind, path, 0.5);
  }
}

void Tracks::StopAudio(const std::string& kind, const std::string& path, double fade) {
  std::erase(started_[kind], path);
  audio_.Stop(kFolder + path, fade);
}

void Tracks::StopSound(const std::string& path, double fade) {
  StopAudio(path.substr(path.size() - std::min<size_t>(path.size(), 3)), path, fade);
}

}  // namespace game
