#pragma once

#include "game/shared/game.h"

namespace game::extra {

/// The game's themes, each with a button to play and one to pause, a light and a title. A track
/// goes round until it is stopped, and always starts at its beginning.
class MusicPlayer {
 public:
  static constexpr int kTracks = 5;

  explicit MusicPlayer(Game& game) : game_(game) {}

  bool Play(int track);  // false, and nothing changes, without a sound device
  void Pause();
  void Stop();
  int current() const { return music_current_; }

 private:
  void ShowPlaying(bool playing);
  Object& Title() const;

  Game& game_;
  int music_current_ = 1;
  bool music_is_play_ = false;
};

}  // namespace game::extra
