#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// What is said in a dialogue "guard1" of the room "rm_yard". The speakers are the object
/// "dlg_yard_guard1", the phrases the texts "str_yard_guard1_1", "str_yard_guard1_2" and so on.
struct Conversation {
  std::string id;
  int phrases = 1;
  std::vector<std::string> voices;  // by phrase, "" for silence; none: "aud_yard_guard1_1_voc" ...
  std::vector<std::string> speakers;  // by phrase, where several have faces of their own
  std::string dialog_character_loc;   // the figure in the room that the speakers stand for
  Callback click, skip;               // before each next phrase; before the rest is skipped
  /// Also with the next number as the last click closes.
  std::function<void(int phrase)> after_phrase;
  Callback end;           // once, however the dialogue closes
  bool root_fade = true;  // off: the room shows the speakers itself
  /// Hides this preset and not the whole interface; "guard_x" looks like "guard".
  std::string widgets;
};

/// People speak, and each click brings the next phrase. A phrase whose voice is that of the one
/// before doesn't interrupt it. Where there is a film of a voice, the speaker's mouth moves.
class Dialogue {
 public:
  explicit Dialogue(Game& game) : game_(game) {}

  void Start(Conversation conversation);
  void ContinueClick(bool answer = false);  // with an answer the text is the one set already
  void SkipClick();

  std::string answer_text;       // what is said now
  bool continue_visible = true;  // off: the player has to choose a question first

  /// Offers the first of the questions that are still open, up to three. The answer is said as the
  /// next phrase.
  void ShowDialogQuestions(int count);
  std::vector<int> frases;  // the numbers of those questions

  /// One of the speakers steps forward, the others stand back.
  void ChangeCharacters(const std::string& dialogue, const std::string& from,
                        const std::string& to);

 private:
  void NameVoices();
  void Show(bool answer);
  void Speak();
  void Leave(const std::string& voice);
  void Take(const std::string& voice);
  void Close();
  void CleanUp();

  // The objects of the running dialogue.
  std::string Name(const std::string& id) const;
  Object& Root() const;
  std::string FilmName(const std::string& voice) const;
  Object& Film(const std::string& voice) const;
  std::string Speaker(int phrase) const;
  Object& Still(int phrase) const;  // the face of a speaker who is silent
  Object& Place(int phrase) const;  // where the face is

  Game& game_;
  std::optional<Conversation> talk_;
  std::string room_;
  int phrase_ = 0;
  bool open_ = false;  // between the start and the closing; what is seen goes a little later
};

}  // namespace game
