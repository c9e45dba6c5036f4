// The keys of a developer's build. They work whether the panel is shown or not, but not while a
// text is typed.
//
//   Alt+F1        the panel
//   F1 to F12     start a chapter at a fixed point of its story
//   Q             execute the next event
//   B             start or stop the bot
//   S             skip the film; charge the skip button
//   Space         win the hidden-object scene
//   U, I          count the main story as won; both stories
//   `             log where the pointer is
//   Pause, F12    begin a review; save it as a picture, in "screenshots" beside the saves
//   + -           grow or shrink the mark of a review that is being dragged
//
// With "--editor on", which is super-cheat mode unless the marker in mod_cheater.xml says
// otherwise:
//
//   W             from the intro to the menu
//   S             also passes over the opening of the story and its tutorial
//   Space         solve the puzzle
//   Page Down     execute the next event
//   Page Up       take the last event back; it shows after the next load
//   Delete        execute events until there is something to do here
//   End, Home     load the main chapter; the bonus chapter
//   Insert        fast-execute mode, in which ...
//                   a click on a place that wants an item goes to the moment before that use,
//                   a click in the grid of items goes to the moment after that item is taken,
//                   Delete goes back to before the first thing that was done here,
//                   End fetches the items that the open zone needs
//   M, I          the grid of all places; that of the items
//   Alt, 1 to 9   a tool of the list below the panel's first button
//   `             also saves a screenshot
//   Num Lock      slow motion
//   Scroll Lock   hide or show the interface
//   C             whether keys are logged
//   Z, X          select the next piece of the screensaver puzzle; log where it is
//   Num 8 2 4 6   move it; Num 9 and 3 turn it; Shift switches to steps ten times as large
#pragma once

#include "game/shared/game.h"

namespace game::cheater {

class Cheater;

class HotKeys {
 public:
  HotKeys(Game& game, Cheater& console) : game_(game), console_(console) {}

  void HotKey(int key);

 private:
  bool General(int key);  // false: it isn't one of them
  void QuickTool(int key);
  void SuperCheat(int key);
  void Tracker(int key);
  void Review(int key);

  bool InStory() const { return !game_.chapter.progress_names.empty(); }
  void SkipOpening();
  void SkipPuzzle();
  void SwitchSlowMotion();
  void SwitchInterface();
  Object& track_selected() const;  // the null object when there is none
  void track_change(double engine::Properties::*property, double step);
  void LogTracked(const char* mark) const;

  Game& game_;
  Cheater& console_;
  bool keycodes_logging_off = false;
  bool LdCheaterAlt = false;  // the next key is the number of a quick tool
  bool SkipVideoNow = false;
  bool SlowMotion = false;
  bool cheater_hotkey_interface_visibility = true;
  int track_select = 0;  // from 1
  bool track_shift_on = false;
};

}  // namespace game::cheater
