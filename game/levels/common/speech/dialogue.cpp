/*
 * Leads one conversation from its first phrase to its last, keeping voices, lip films, speaker
 * pictures and the text window in step. Start prepares the room and calls Show, which advances
 * phrase_ on each click and lets Speak swap voices. Close ends the talk for the player at once,
 * but talk_ stays until CleanUp runs after the fade, because object names are derived from it. A
 * new Start therefore finishes any pending clean-up before it replaces talk_. Objects looked up as
 * optional may be missing, and most steps then do less instead of failing.
 */
#include "game/levels/common/speech/dialogue.h"

#include <algorithm>

#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/dialog_character.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

constexpr const char* kLock = "dialogue";
constexpr const char* kTimer = "tmr_dialogue";  // of the fade that runs
constexpr double kFade = 0.3, kFaceFade = 0.275;

const std::string& At(const std::vector<std::string>& list, int phrase) {
  static const std::string kNone;
  // Phrase 1 is the first entry. Phrase 0 turns into a huge index and, like one beyond the end,
  // gives the empty string, so callers can ask for the neighbours of any phrase.
  const auto place = static_cast<size_t>(phrase - 1);
  return place < list.size() ? list[place] : kNone;
}

}  // namespace

// --- names

std::string Dialogue::Name(const std::string& id) const {
  // With widgets, dialogues share their objects by the part before the first underscore: "box_2"
  // in "yard" gives "yard_box". Without widgets the whole id counts.
  return room_ + "_" + (talk_->widgets.empty() ? id : id.substr(0, id.find('_')));
}

Object& Dialogue::Root() const { return game_.scene["dlg_" + Name(talk_->id)]; }

std::string Dialogue::FilmName(const std::string& voice) const {
  // "aud_yard_guard1_1_voc" in "yard" gives "vid_yard_vid_yard_guard1_1_voc".
  return "vid_" + room_ + "_" + (voice.starts_with("aud_") ? "vid_" + voice.substr(4) : voice);
}

Object& Dialogue::Film(const std::string& voice) const {
  return game_.scene.Optional(FilmName(voice));
}

std::string Dialogue::Speaker(int phrase) const { return At(talk_->speakers, phrase); }

Object& Dialogue::Still(int phrase) const {
  return game_.scene.Optional("spr_" + Name(talk_->id) + "_voc_" + Speaker(phrase));
}

Object& Dialogue::Place(int phrase) const {
  const std::string speaker = Speaker(phrase);
  return game_.scene.Optional("dlg_" + Name(talk_->id) + "_lipsing_root" +
                              (speaker.empty() ? "" : "_" + speaker));
}

// --- from the first word to the last

void Dialogue::Start(Conversation conversation) {
  if (open_) Close();
  // The last talk may still be fading out. Its clean-up needs the old talk_ and room_, so it is
  // done now and not by the timer.
  if (talk_) CleanUp();
  talk_ = std::move(conversation);
  room_ = ShortName(game_.rooms->GetCurrent());
  phrase_ = 0;
  open_ = true;

  game_.iface->LeavePlace();  // or he would speak from behind it
  game_.iface->BBTHide();
  game_.iface->DialogTaskHide();
  if (talk_->widgets.empty()) {
    game_.places->InterfaceSetVisible(false);
  } else {
    game_.places->SetWidgetsVisible(talk_->widgets, false);
  }
  game_.sounds->VolumeFadingOn();
  // Needs room_ and has to precede Show, which looks up the first voice.
  if (talk_->voices.empty()) NameVoices();
  for (int phrase = 1; phrase <= talk_->phrases; ++phrase) {
    if (Object& still = Still(phrase)) still.AttachTo(Place(phrase));
  }

  game_.locks->LockCustom(kLock, true);
  // Clicks are held back just for the fade-in.
  game_.timers->StartTimer(kTimer, kFade, [this] { game_.locks->LockCustom(kLock, false); });
  if (Object& root = Root(); root && talk_->root_fade) {
    root.bake = true;
    root.alp = 0;
    root.AttachTo(game_.rooms->GetCurrent());
    FadeTo(root, 1, kFade);
  }
  FadeTo(game_.scene[talk_->dialog_character_loc], 0, kFade);
  // No phrase can be shown without the window, and the story must go on.
  if (!game_.iface->dialog_character) return Close();
  Show(false);
}

/// The films of a voice, if any, lie beside the picture of the speaker.
void Dialogue::NameVoices() {
  const std::string dialogue = room_ + "_" + talk_->id;
  const Object& speaker = game_.scene.Optional("anm_" + dialogue);
  for (int phrase = 1; phrase <= talk_->phrases; ++phrase) {
    const std::string voice = dialogue + "_" + std::to_string(phrase) + "_voc";
    talk_->voices.push_back("aud_" + voice);
    // The film is looked for in the folder of the speaker's resource: "a/b/face" leads to
    // "a/b/vid_yard_guard1_1_voc". Without a slash rfind gives npos, npos + 1 is 0, and the folder
    // is empty.
    const std::string film = speaker.res.substr(0, speaker.res.rfind('/') + 1) + "vid_" + voice;
    // An object left from an earlier run is used again, not created twice.
    if (!speaker || Film("aud_" + voice) || !game_.engine.assets.Exists(film + ".ogg")) continue;
    game_.scene.Create(FilmName("aud_" + voice), engine::Kind::kVideo).res = film;
  }
}

void Dialogue::ContinueClick(bool answer) {
  if (open_) Show(answer);
}

void Dialogue::SkipClick() {
  if (open_) Close();
}

void Dialogue::Show(bool answer) {
  ++phrase_;
  const bool last = phrase_ > talk_->phrases;
  // For an answer the text is already set by the chosen question and must not be overwritten.
  if (!answer) answer_text = "str_" + room_ + "_" + talk_->id + "_" + std::to_string(phrase_);
  continue_visible = true;
  Speak();
  if (!last) {
    game_.iface->dialog_character->Show(talk_->id, answer_text, talk_->click, talk_->skip);
  }
  // Also called with the number after the last phrase: two phrases give 1, 2 and 3. The callback
  // is copied, because it may end the talk and reset talk_ while it runs.
  if (const auto after_phrase = talk_->after_phrase) after_phrase(phrase_);
  if (last && open_) Close();
}

void Dialogue::Speak() {
  const std::string before = At(talk_->voices, phrase_ - 1), voice = At(talk_->voices, phrase_);
  // Neighbouring phrases with the same voice let it run on. With voices a, a, b the second click
  // changes nothing here and the third swaps a for b.
  if (voice == before) return;
  if (!before.empty() && Film(before)) Leave(before);
  if (!voice.empty()) Take(voice);
}

/// He falls silent. On the last click his film goes with everything else.
void Dialogue::Leave(const std::string& voice) {
  game_.sounds->SoundVoiceStop();
  Object& film = Film(voice);
  // After the last phrase the film stays opaque, as it disappears together with the root.
  FadeTo(film, phrase_ > talk_->phrases ? 1 : 0, kFade, 1, [&film] { film.Detach(); });
  Object& still = Still(phrase_ - 1);
  if (Speaker(phrase_ - 1).empty() || !still) return;
  Object& place = Place(phrase_ - 1);
  still.AttachTo(place ? place : Root());
  FadeTo(still, 1, kFaceFade, 2);
}

void Dialogue::Take(const std::string& voice) {
  Object& film = Film(voice);
  Object& place = Place(phrase_);
  if (!film) {
    // Without a film the voice is played alone, and the speaker's place is shown in its stead.
    if (place) {
      game_.LogTrace({"WARNING: Missing Lipsink >> " + Root().name() + " >> " + FilmName(voice)});
      place.anim_tag.clear();  // the speaker is drawn whole
      place.AttachTo(Root());
    }
    return game_.sounds->SoundVoice(voice);
  }
  film.AttachTo(place ? place : Root());
  // At the first phrase the film appears at once, since the window is fading in anyway. Later it
  // fades in, starting from nothing if the speaker has changed.
  if (phrase_ == 1) {
    film.alp = 1;
    game_.scene.Optional("spr_" + Name(talk_->id) + "_lipsing").alp = 0;
  } else {
    if (!Speaker(phrase_ - 1).empty() && Speaker(phrase_ - 1) != Speaker(phrase_)) film.alp = 0;
    FadeTo(film, 1, kFaceFade, 2);
  }
  game_.engine.timeline.Soon([this, voice] {
    // The player may have clicked on or skipped before this runs; then the film and voice are no
    // longer wanted.
    if (!open_ || At(talk_->voices, phrase_) != voice) return;
    Film(voice).PlayVideo();
    game_.sounds->SoundVoice(voice);
  });
  Object& still = Still(phrase_);
  if (Speaker(phrase_).empty() || !still) return;
  game_.LogTrace({still.name()});
  FadeTo(still, 0, kFade, 1, [&still] { still.Detach(); });
}

void Dialogue::Close() {
  // Comes first, so that further clicks and the delayed start in Take do nothing.
  open_ = false;
  game_.sounds->SoundVoiceStop();
  game_.sounds->VolumeFadingOff();
  game_.sounds->SoundBackTheme();
  game_.iface->DialogCharacterHide();
  game_.locks->LockCustom(kLock, true);
  game_.timers->StartTimer(kTimer, kFade, [this] { CleanUp(); });
  if (talk_->root_fade) {
    FadeTo(Root(), 0, kFade);
  } else {
    FadeTo(game_.scene.Optional("spr_" + Name(talk_->id) + "_lipsing"), 1, kFade, 2);
  }
  FadeTo(game_.scene[talk_->dialog_character_loc], 1, kFade);
  if (talk_->widgets.empty()) {
    game_.places->InterfaceSetVisible(true);
  } else {
    game_.places->SetWidgetsVisible(talk_->widgets, true);
  }
  // The last thing, for it may start the next dialogue.
  if (const Callback end = talk_->end) end();
}

void Dialogue::CleanUp() {
  game_.LogTrace({"func_event_done"});
  // When called early from Start, the pending timer would otherwise clean up the new conversation.
  game_.scene[kTimer].Delete();
  game_.locks->LockCustom(kLock, false);
  // Everything that finds objects by name has to run before talk_ is reset at the end.
  if (talk_->root_fade) Root().Detach();
  game_.scene.Optional("spr_" + Name(talk_->id) + "_lipsing").alp = 1;
  for (const std::string& voice : talk_->voices) Film(voice).Detach();
  if (game_.iface->dialog_character) game_.iface->dialog_character->ForgetQuestions();
  answer_text.clear();
  talk_.reset();
}

// --- questions and speakers

void Dialogue::ShowDialogQuestions(int count) {
  if (!open_ || frases.empty() || count < 1) return;  // nothing to choose: a click leads on
  continue_visible = false;
  const std::string text = "str_" + room_ + "_" + talk_->id + "_";
  std::vector<std::string> questions;
  // At most three questions appear, and no more than are left in frases.
  for (int i = 0; i < std::min({count, 3, static_cast<int>(frases.size())}); ++i) {
    questions.push_back(text + "question_" + std::to_string(frases[static_cast<size_t>(i)]));
  }
  game_.iface->dialog_character->ShowQuestions(questions, [this, text](size_t chosen) {
    game_.sounds->SoundVoiceStop();
    game_.sounds->tracks.StopAllVoc();
    // With frases 2 and 5, choosing the second question sets the text ending in "answer_5" and
    // leaves 2 for the next time.
    answer_text = text + "answer_" + std::to_string(frases.at(chosen));
    frases.erase(frases.begin() + static_cast<std::ptrdiff_t>(chosen));
  });
}

void Dialogue::ChangeCharacters(const std::string& dialogue, const std::string& from,
                                const std::string& to) {
  const std::string name = "obj_" + ShortName(game_.rooms->GetCurrent()) + "_" + dialogue + "_";
  if (!from.empty()) {
    game_.scene[name + from].pos_z = 1;
    game_.anim->Scale(name + from, 1, {.t = kFade});
  }
  // All figures are darkened first, the previous speaker included, and then the new one is
  // brightened. In the reverse order he would end up dark too.
  for (Object* character : game_.scene[name + "characters"].Children()) {
    character->color_r = character->color_g = character->color_b = 0.4;
  }
  Object& speaker = game_.scene[name + to];
  speaker.pos_z = 10;
  speaker.color_r = speaker.color_g = speaker.color_b = 1;
  game_.anim->Scale(name + to, 1.05, {.t = kFade});
}

}  // namespace game
