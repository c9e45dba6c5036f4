#pragma once

#include <string>

#include "game/shared/game.h"

namespace game {

/// Somebody who speaks in the black bar: the face beside the words, and perhaps a voice. With a
/// voice "aud_sigh" a video "vid_yard_vid_sigh" of the place moves its lips, in the stead of
/// another object.
struct Speaker {
  std::string character, voice, vid_changer;
  Callback func_end;  // when that video goes
};

/// The narrator's word in the black bar. An id "need_rope" shows the text "bbt_need_rope".
class Narration {
 public:
  explicit Narration(Game& game) : game_(game) {}

  void ShowBbt(const std::string& id, const Speaker& speaker = {});
  /// One of several texts "..._1" to "..._COUNT", in turn or by chance but never twice in a row.
  void ShowBbtOf(const std::string& id, int count, bool random);
  bool ShowBbtIfExist(const std::string& id, const Speaker& speaker = {});
  bool ShowBbtOpn(const std::string& room, const Speaker& speaker = {});
  bool ShowBbtAfter(const std::string& event, const Speaker& speaker = {});
  void WrongApply();

 private:
  bool TextsOn() const;  // custom mode can do without the narrator
  int Another(int count, int last) const;
  void Show(const std::string& id, const std::string& key, const Speaker& speaker = {});
  void TellConsole(const std::string& id);

  Game& game_;
};

}  // namespace game
