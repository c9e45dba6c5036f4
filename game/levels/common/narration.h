#pragma once

#include <optional>
#include <string>

#include "game/shared/game.h"

namespace game {

/// The narrator's word in the black bar. An id "need_rope" shows the text "bbt_need_rope".
class Narration {
 public:
  explicit Narration(Game& game) : game_(game) {}

  struct Speaker {
    std::string character, voice, vid_changer;
    Callback func_end;
  };

  void ShowBbt(const std::string& id, const Speaker& speaker = {});
  /// One of several texts "..._1" to "..._COUNT", in turn or by chance but never twice in a row.
  void ShowBbtOf(const std::string& id, int count, bool random);
  bool ShowBbtIfExist(const std::string& id, const Speaker& speaker = {});
  bool ShowBbtOpn(const std::string& room, const Speaker& speaker = {});
  bool ShowBbtAfter(const std::string& event, const Speaker& speaker = {});
  void WrongApply();

  // Read by the look of the bar.
  std::string bbt_character, bbt_voice, bbt_voice_vid_changer;
  Callback bbt_voice_func_end;

 private:
  bool TextsOn() const;  // custom mode can do without the narrator
  int Another(int count, int last) const;
  void Show(const std::string& id, const std::string& key);
  void TellConsole(const std::string& id);

  Game& game_;
};

}  // namespace game
