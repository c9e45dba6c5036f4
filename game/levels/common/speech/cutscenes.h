// The longer moments of a story: people talk and hand things over, a film is shown, somebody
// remembers. The player can skip each of them at any time. What follows comes once, and finds
// everything as if he had watched.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/levels/common/speech/flashback.h"
#include "game/levels/common/speech/timed_text.h"
#include "game/levels/common/story/story.h"

namespace game {

/// Something that the speaker holds out with one phrase and lets go of with the next. The room
/// draws the hand as "anm_yard_guard1_hand", and in it "obj_yard_guard1_item" holds the thing. When
/// several speak, the name of who gives it follows.
struct Gift {
  int phrase;
  Take take;
  double wait = 0.5;   // before the hand moves
  Callback with = {};  // what changes as it does
};

/// A dialogue with somebody in the room. "dlg_yard_guard1" is the dialogue "guard1"; what the
/// speaker says and how he looks is told with Conversation. The room's SwitchFrase is called with
/// each phrase.
struct Talk {
  std::string event;
  std::string place = {};  // "gfx_yard_dlg_yard_guard1_zone" unless given
  int phrases = 1;
  std::vector<std::string> voices = {}, speakers = {};
  std::string anchor = {};  // the figure in the room that the speakers stand for
  std::string sound = {};   // as he is addressed
  std::vector<Gift> hands_over = {};
  Action action = {};  // after the last word
  Effects beg = {}, end = {}, logic = {};
  bool after_text = true;  // where there is one
  Callback then = {};
  std::string follows = {};  // as that of a click
};

/// A film over everything else.
struct Cutscene {
  std::string video;       // or what holds all that is seen; none: it plays in the room
  std::string sound = {};  // instead of the music
  std::string voice = {}, theme = {};
  std::vector<Subtitle> subtitles = {};
  Action action = {};  // what happens, when it is more than this one video
  double skip_delay = 1;
  bool block_input = true;  // off: things in the picture can be clicked
};
Act Watch(Cutscene cutscene);

/// A click leads from part to part.
Act Remember(Memory memory, int parts, std::function<void(int part)> at_part = {});

}  // namespace game
