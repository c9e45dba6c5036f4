#pragma once

#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// Told in parts. The second one is the film "VIDEO2" with the text "TEXT2" below it.
struct Memory {
  std::string root;         // what the story dialog shows; the films are put into it
  std::string video, text;  // what the names of the parts begin with
  std::string lips;         // "vid_old_man_": the narrator "vid_old_man_2_voc" speaks; or nobody
  int first_voice = 1;      // the number of the first part's voice
  std::string character;    // whose portrait stands by
  Callback skip;
};

/// Somebody remembers. The room is gone meanwhile, and a film that has ended drifts on slowly until
/// the player has read the text.
class Flashback {
 public:
  explicit Flashback(Game& game) : game_(game) {}

  void FlashbackInit(Memory memory);
  void FlashbackShow(int part, Callback next);
  void FlashbackHide();

 private:
  void Play(int part);
  void Speak(int part, double fade);
  void Drift(const std::string& video, double size);
  void DeleteFilms();
  void ShowRoom(bool on);
  std::string Lips(int part) const;

  Game& game_;
  Memory memory_;
  std::vector<int> played_;
  bool vid_ended_ = false;
};

}  // namespace game
