/*
 * Plays one soundtrack at a time and keeps the buttons, light and title of that track in step with
 * the sound. The helpers find their objects by the current number, so Play() has to stop the old
 * track and reset its title before it takes the new number.
 */
#include "game/levels/menu/rm_extra/music_player.h"

#include "game/levels/common/sound/sound.h"
#include "game/levels/menu/rm_extra/captions.h"

namespace game::extra {
namespace {

constexpr Library::Colour kResting{0, 221 / 255.0, 235 / 255.0};
constexpr Library::Colour kPlaying{252 / 255.0, 183 / 255.0, 78 / 255.0};
constexpr Library::Colour kPaused{1, 1, 0.5215};

}  // namespace

bool MusicPlayer::Play(int track) {
  if (!game_.engine.audio.present()) return false;
  Stop();
  // Needed even when Stop() had nothing to do: a paused track still has its title in kPaused.
  SetLetters(Title(), kResting);
  music_current_ = track;
  game_.sounds->tracks.PlayAudio(
      "mus", "menu/rm_extra/aud_soundtrack_" + std::to_string(track) + "_mus", true);
  ShowPlaying(true);
  SetLetters(Title(), kPlaying);
  return true;
}

void MusicPlayer::Pause() {
  Stop();
  SetLetters(Title(), kPaused);
}

void MusicPlayer::Stop() {
  // Leaves the buttons and other music alone when no track is playing.
  if (!music_is_play_) return;
  game_.sounds->tracks.StopAllMus();
  ShowPlaying(false);
}

void MusicPlayer::ShowPlaying(bool playing) {
  music_is_play_ = playing;
  const std::string track = "music_track" + std::to_string(music_current_);
  Object& play = game_.scene["spr_extra_button_" + track + "_play"];
  Object& pause = game_.scene["spr_extra_button_" + track + "_pause"];
  play.alp = play.input = !playing;
  pause.alp = pause.input = playing;
  Object& light = game_.scene["spr_extra_" + track + "_light"];
  light.active = light.visible = playing;
}

Object& MusicPlayer::Title() const {
  return game_.scene["txt_extra_music_track" + std::to_string(music_current_)];
}

}  // namespace game::extra
