/*
 * Turns short sound names into paths and plays them on the channels "sfx", "voice", "env" and
 * "soundtrack". Requests to play or stop go through Start and Stop, while sfx_, env_, theme_ and
 * voice_ remember what was asked for, so a kind can be stopped without the caller naming it. These
 * records outlast a sound that ends by itself, except for a theme, whose end callback runs Resume.
 * Resume then chooses between the two scene themes and a random track of the playlist. Ambience
 * bound to places is driven by room steps, which SoundEnvInitAll adds from the list collected
 * before.
 */
#include "game/levels/common/sound/sound.h"

#include <algorithm>

#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/iface.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

constexpr const char* kShared = "reserved/";
constexpr const char* kHoTheme = "reserved/aud_ho_mus";
constexpr const char* kMgTheme = "reserved/aud_mg_mus";
constexpr const char* kGetTimer = "tmr_play_get_sound";
constexpr int kTracks = 10;

}  // namespace

void Sounds::Start(const std::string& name, const char* channel, bool loop, double fade,
                   Callback end) {
  // Asks for the file on a developer's machine alone. The sound is requested either way, so a
  // missing file adds a log line and changes nothing else.
  if (game_.engine.machine.developer && !game_.engine.assets.FindSound(Path(name))) {
    game_.engine.log.WriteOnce("ERROR: aud file not exist; " + name);
  }
  game_.engine.audio.Play({.path = Path(name),
                           .channel = channel,
                           .loop = loop,
                           .fade_in = fade,
                           .end = std::move(end)});
}

void Sounds::Stop(const std::string& name, double fade) {
  game_.engine.audio.Stop(Path(name), fade);
}

// --- effects

void Sounds::SoundSfx(const std::string& name, std::optional<double> fade, bool stream) {
  if (name.empty()) return;
  // A name ending in "_mus" is passed on as a theme, unless the caller gives a fade or asks for a
  // stream. SoundVid passes stream, so the sound of a film stays an effect whatever its name.
  if (name.ends_with("_mus") && !fade && !stream) {
    game_.LogTrace({"WARNING: SoundTheme run us SFX >> " + name});
    return SoundTheme(name);
  }
  // No fade counts as -1 here, so it skips the stop and the new sound overlaps the old. A fade of
  // 0 or more first cuts off the one in sfx_.
  if (fade.value_or(-1) >= 0 && sfx_.contains(name)) Stop(name, 0);
  Start(name, "sfx", false, std::max(fade.value_or(0), 0.0));
  sfx_.insert(name);
}

void Sounds::SoundSfxStopAll(double fade) {
  // The set is emptied before the loop, which then runs over the old contents.
  for (const std::string& name : std::exchange(sfx_, {})) Stop(name, fade);
}

void Sounds::SoundSfxStop(const std::string& name, double fade) {
  sfx_.erase(name);
  Stop(name, fade);
}

bool Sounds::SoundIsPlaying(const std::string& name) const {
  return game_.engine.audio.Playing(Path(name));
}

bool Sounds::SoundSfxTick(const std::string& name, double seconds) {
  // The timer serves as the gate: as long as an object with its name is in the scene, the same
  // sound is refused.
  const std::string timer = "tmr_sound_tick_" + name;
  if (game_.scene.Exists(timer)) return false;
  game_.timers->StartTimer(timer, seconds, {});
  return true;
}

bool Sounds::SoundSfxGame(const std::string& name, double seconds,
                          std::optional<std::pair<int, int>> numbers) {
  // The gate is keyed by the name without its number, so all variants of one sound share it.
  if (!SoundSfxTick(name, seconds)) return false;
  const std::string number =
      numbers ? std::to_string(game_.engine.random.Whole(numbers->first, numbers->second)) : "";
  // The -1 allows overlapping, as no fade would, but also keeps a "_mus" name from becoming a
  // theme. Start gets a fade of 0, since SoundSfx clamps it.
  SoundSfx(name + number, -1);
  return true;
}

/// Whatever stops the effects leaves this one alone.
void Sounds::PlayGetSound() {
  if (game_.scene.Exists(kGetTimer)) return;
  Start("reserved/aud_get_inv", "sfx", false, 0);
  game_.timers->StartTimer(kGetTimer, 0, {});
}

void Sounds::PlayWrongSound() {
  SoundSfx("reserved/aud_wrongapply" + std::to_string(game_.engine.random.Whole(1, 3)));
}

// --- cutscenes and voices

void Sounds::SoundVid(const std::string& video, std::optional<double> fade) {
  SoundThemeStop();
  if (video.empty()) {
    if (!ho_theme_ && !mg_theme_) NextTrack();  // it is over, though its dialog is still there
    return SoundSfxStopAll(fade.value_or(0.5));
  }
  // "vid_yard_gate" becomes "aud_yard_gate"; a name without that prefix is used as it is.
  SoundSfx(video.starts_with("vid_") ? "aud_" + video.substr(4) : video, fade, true);
}

void Sounds::SoundVoice(const std::string& name, double fade) {
  // The former voice fades out before the name is looked at, so an empty name simply silences the
  // speaker.
  SoundVoiceStop();
  if (name.empty()) return;
  Start(name, "voice", false, fade);
  voice_ = name;
}

void Sounds::SoundVoiceStop(double fade) {
  if (!voice_.empty()) Stop(std::exchange(voice_, ""), fade);
}

/// How far depends on how much louder the player wants to hear people than the rest. Nothing gets
/// louder than he has set it.
void Sounds::VolumeFadingOn() {
  // Works out target volumes and hands Duck their ratio to the present ones, capped at 1. With
  // voice 1, music 0.8 and ambience 0.75 the gap of 0.2 counts as alike: voice gets 0.7, music 0.2
  // / 0.8 = 0.25 and ambience 0.6 / 0.75 = 0.8.
  engine::Audio& audio = game_.engine.audio;
  const double voice = audio.Volume("voice"), music = audio.Volume("soundtrack");
  // Nothing is lowered when music or voice is almost off, or when the voice already stands far
  // above the music.
  if (music <= 0.15 || voice <= 0.15 || voice - music >= 0.9) return;
  const auto lower = [&audio](const char* channel, double volume) {
    audio.Duck(channel, std::min(1.0, volume / audio.Volume(channel)));
  };
  const bool alike = voice - music < 0.3;
  lower("voice", alike ? 0.7 : 0.8);
  lower("soundtrack", alike ? 0.2 : 0.3);
  if (voice - audio.Volume("env") < (alike ? 0.3 : 0.9)) lower("env", 0.6);
}

void Sounds::VolumeFadingOff() {
  for (const char* channel : {"voice", "soundtrack", "env"}) game_.engine.audio.Duck(channel, 1);
}

// --- ambience

void Sounds::SoundEnv(const std::string& name) {
  std::erase_if(env_, [&](const auto& entry) {
    if (entry.first == name) return false;
    Stop(entry.first, 1);
    return true;
  });
  // If the name was kept above, this doesn't start it again, but marks it as ordinary ambience
  // even if it came from an exchange.
  SoundEnvAdd(name);
}

void Sounds::SoundEnvAdd(const std::string& name, const std::vector<std::string>& when,
                         const std::vector<std::string>& until) {
  if (name.empty() || !game_.flags->CheckRequirements(when)) return;
  // An empty list means that there is no end condition, so it must not be put to
  // CheckRequirements.
  if (!until.empty() && game_.flags->CheckRequirements(until)) return;
  if (!env_.contains(name)) Start(name, "env", true, 0.75);
  env_[name] = true;
}

void Sounds::SoundEnvRemove(const std::string& name) {
  if (env_.erase(name)) Stop(name, 0.75);
}

/// The first call puts this one in the place of all others, the second brings them back.
void Sounds::SoundEnvExchange(const std::string& name) {
  const auto entry = env_.find(name);
  // False marks the sound that took the place of the others, so finding it means that this is the
  // second call.
  if (entry != env_.end() && !entry->second) {
    env_.erase(entry);
    Stop(name, 1);
    for (const auto& [other, listed] : env_) {
      if (!SoundIsPlaying(other)) Start(other, "env", true, 0.75);
    }
    return;
  }
  // Hiding stops the others but leaves their entries in env_; the second call needs these to start
  // them again.
  SoundEnvHide(true);
  Start(name, "env", true, 0.75);
  env_[name] = false;
}

void Sounds::SoundEnvStop() {
  for (const auto& [name, listed] : std::exchange(env_, {})) Stop(name, 1);
}

void Sounds::SoundEnvHide(bool hide) {
  for (const auto& [name, listed] : env_) {
    if (hide) {
      Stop(name, 1);
    } else if (!SoundIsPlaying(name)) {
      Start(name, "env", true, 1);
    }
  }
}

void Sounds::SoundEnvInitAll() {
  // Conditions are looked at here and again at each opening, because the handlers go through
  // SoundEnvAdd.
  for (const PlaceEnv& env : env_list_) SoundEnvInitNow(env);
}

void Sounds::SoundEnvInitNow(const PlaceEnv& env) {
  if (env.owners.empty()) return;
  if (!env.until.empty() && game_.flags->CheckRequirements(env.until)) return;  // never again
  std::vector<std::string> places = env.owners;
  // A single owner is widened by the places linked to it. With several owners the list is taken as
  // it stands, and the first is the one that sounds.
  if (places.size() == 1) {
    const auto inside = game_.smart_hint->linked.find(places.front());
    if (inside != game_.smart_hint->linked.end()) {
      places.insert(places.end(), inside->second.begin(), inside->second.end());
    }
  }
  // The callbacks hold their own copy of env, as they run long after the reference has gone.
  const Callback on = [this, env] { SoundEnvAdd(env.name, env.when, env.until); };
  const Callback off = [this, env] { SoundEnvRemove(env.name); };
  StepHandlers& steps = game_.rooms->steps;
  steps.ZRMeventAdd(When::kAfter, Step::kPreOpen, places.front(), on);
  steps.ZRMeventAdd(When::kAfter, Step::kPreClose, places.front(), off);
  for (size_t i = 1; i < places.size(); ++i) {  // it is silent in what lies inside
    steps.ZRMeventAdd(When::kAfter, Step::kPreOpen, places[i], off);
    steps.ZRMeventAdd(When::kAfter, Step::kPreClose, places[i], on);
  }
}

// --- music

/// It brings back what it interrupted by its own end, which nothing can pause without the theme.
void Sounds::SoundTheme(const std::string& name, bool loop) {
  // A name that is neither under "reserved/" nor found as a file gets that prefix. This comes
  // before the comparison with theme_, which holds the full name.
  const bool own = name.starts_with(kShared) || game_.engine.assets.FindSound(Path(name));
  const std::string theme = own ? name : kShared + name;
  if (theme == theme_) return;

  // SoundThemeStop clears the flag that NextTrack has just set, so it is carried over the call.
  const bool back_theme = back_theme_;
  SoundThemeStop();
  back_theme_ = back_theme;
  theme_ = theme;
  Start(theme, "soundtrack", loop, 1, [this] { Resume(); });
}

void Sounds::Resume() {
  // theme_ still names the theme that has ended. Unless it is cleared, SoundTheme would take a
  // request for the same one as already playing and return.
  SoundThemeStop();
  if (ho_theme_) {
    SoundTheme(kHoTheme, true);
  } else if (mg_theme_) {
    SoundTheme(kMgTheme, true);
  } else {
    NextTrack();
  }
}

void Sounds::SoundThemeStop() {
  back_theme_ = false;
  if (!theme_.empty()) Stop(std::exchange(theme_, ""), 1);
}

bool Sounds::SoundBackTheme(bool play) {
  // Starting needs silence, stopping needs the playlist flag, and a scene theme forbids both. The
  // result tells whether anything was done.
  if (ho_theme_ || mg_theme_ || (play ? !theme_.empty() : !back_theme_)) return false;
  if (play && game_.iface->turns.IsOpen("int_dialog_video")) return false;
  SoundThemeStop();
  if (play) NextTrack();
  return true;
}

void Sounds::NextTrack() {
  const int track = game_.engine.random.Whole(1, kTracks);
  // A repeated number moves on by one and wraps: 7 after 7 gives 8, and 10 after 10 gives 10 % 10
  // + 1 = 1.
  last_track_ = track == last_track_ ? track % kTracks + 1 : track;
  back_theme_ = true;
  SoundTheme("reserved/aud_track" + std::to_string(last_track_) + "_mus_env");
}

void Sounds::SceneTheme(bool& on, const char* theme, bool play) {
  const bool was_on = std::exchange(on, play);
  if (!play) {
    SoundThemeStop();
    // The flag is already down at this point, otherwise SoundBackTheme would refuse.
    SoundBackTheme();
  } else if (!was_on) {
    // Switching on twice leaves the music alone.
    SoundTheme(theme, true);
  }
}

void Sounds::SoundHoTheme(bool play) { SceneTheme(ho_theme_, kHoTheme, play); }

void Sounds::SoundMgTheme(bool play) { SceneTheme(mg_theme_, kMgTheme, play); }

}  // namespace game
