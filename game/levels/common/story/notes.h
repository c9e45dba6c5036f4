#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game {

/// A small note lies somewhere; a click grows the readable one out of it.
struct NoteOptions {
  std::string text;  // narration once it is open
  Callback func_preopen, func_open, func_preclose, func_close, func_reset;
  std::function<bool(double)> func_anim_open,
      func_anim_close;  // true: they have moved it themselves
  std::optional<std::string> open_sound = "reserved/aud_paper_open";
  std::optional<std::string> close_sound = "reserved/aud_paper_close";
};

class Notes {
 public:
  explicit Notes(Game& game) : game_(game) {}

  /// While it is counted, the note keeps its place from completing. The opened one comes in front
  /// of everything there, unless the scene gives it a depth.
  void NoteInit(const std::string& lying, const std::string& opened, NoteOptions options = {});
  void NoteRelaseLock(const std::string& lying);
  /// Read once; the callback runs when it has been closed, and has to take the lying note away.
  void NoteRemovable(const std::string& lying, Callback callback = {});

  bool IsNote(const std::string& lying) const { return notes_.contains(lying); }
  void NoteMDown(const std::string& lying);  // opens a closed one, closes an open one
  bool NoteHide();                           // false: none is open
  std::string NoteOpened;                    // "" while none is open

  /// The plain way of a picture in a zone: "spr_NAME_big" grows out of it to the middle, or goes
  /// back.
  void NoteScale(bool open, const std::string& small);

 private:
  struct Note {
    std::string lying, opened;
    NoteOptions options;
    engine::Handler lying_press, opened_press;  // of the scene data; they run first
    std::string holds;                          // the place that it keeps from completing
    std::string place;                          // where it was first opened
    Point home, scale;                          // of the readable one when nothing moves it
    bool removable = false;
    Callback removed;
  };
  void MDown(Note& note);
  void OpenNote(Note& note);
  void CloseNote(Note& note);
  void ResetNote(Note& note);
  void Remember(Note& note);
  void Move(Note& note, bool open);
  void Settle(Note& note, bool open);
  void MakeBackdrop();

  Game& game_;
  Point note_scale_;                   // where the small picture lies
  std::map<std::string, Note> notes_;  // by lying note
};

}  // namespace game
