#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/levels/common/sound/tracks.h"
#include "game/shared/game.h"

namespace game {

/// All sound of the game, by short names such as "aud_open_door" or "reserved/aud_hint". It
/// remembers what it started, so that a kind can be stopped, exchanged without a gap, or brought
/// back.
class Sounds {
 public:
  explicit Sounds(Game& game) : tracks(game.engine.audio), game_(game) {}

  Tracks tracks;  // for what has no short name

  static std::string Path(const std::string& name) { return "assets/levels/common/audio/" + name; }

  // --- effects. A fade of 0 or more restarts a running one; none lets them overlap. No name, no
  // sound.
  void SoundSfx(const std::string& name, std::optional<double> fade = std::nullopt,
                bool stream = false);
  void SoundSfxStopAll(double fade = 0.5);
  void SoundSfxStop(const std::string& name, double fade = 0.25);
  bool SoundIsPlaying(const std::string& name) const;
  /// False while the same one is held back; 0 s last until the next update.
  bool SoundSfxTick(const std::string& name, double seconds = 0);
  bool SoundSfxGame(const std::string& name, double seconds = 0.04,
                    std::optional<std::pair<int, int>> numbers = std::nullopt);
  void PlayGetSound();  // several items taken at once sound once
  void PlayWrongSound();

  // --- a cutscene: its sound instead of the music; without a name the music returns
  void SoundVid(const std::string& video = "", std::optional<double> fade = std::nullopt);
  void SoundVoice(const std::string& name, double fade = 0);
  void SoundVoiceStop(double fade = 0.5);

  // --- while people speak, music and ambience stand back
  void VolumeFadingOn();
  void VolumeFadingOff();

  // --- ambience
  void SoundEnv(const std::string& name);  // this one alone; it doesn't break when it plays already
  void SoundEnvAdd(const std::string& name, const std::vector<std::string>& when = {},
                   const std::vector<std::string>& until = {});
  void SoundEnvRemove(const std::string& name);
  void SoundEnvExchange(const std::string& name);
  void SoundEnvStop();
  void SoundEnvHide(bool hide);
  /// Bound to places: a room with all that it holds, or the places listed.
  struct PlaceEnv {
    std::string name;
    std::vector<std::string> owners;
    std::vector<std::string> when, until;
  };
  void SoundEnvInit(PlaceEnv env) { env_list_.push_back(std::move(env)); }
  void SoundEnvInitAll();  // once the links between places are known
  void SoundEnvInitNow(const PlaceEnv& env);

  // --- music. After a theme that doesn't loop, what it interrupted comes back.
  void SoundTheme(const std::string& name, bool loop = false);
  void SoundThemeStop();
  /// The playlist of rooms. It only begins where there is silence, and leaves that of a film alone.
  bool SoundBackTheme(bool play = true);
  void SoundHoTheme(bool play = true);
  void SoundMgTheme(bool play = true);

 private:
  void Start(const std::string& name, const char* channel, bool loop, double fade,
             Callback end = {});
  void Stop(const std::string& name, double fade);
  void SceneTheme(bool& on, const char* theme, bool play);
  void Resume();  // the music that a theme interrupted
  void NextTrack();

  Game& game_;
  std::set<std::string> sfx_;
  std::map<std::string, bool, std::less<>> env_;  // false: exchanged for the others
  std::string theme_, voice_;
  bool ho_theme_ = false, mg_theme_ = false, back_theme_ = false;
  int last_track_ = 0;
  std::vector<PlaceEnv> env_list_;
};

}  // namespace game
