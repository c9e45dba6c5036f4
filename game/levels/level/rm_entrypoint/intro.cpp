/*
 * Plays the opening film, halts it at a letter until the player clicks, and then leaves him in the
 * hall. SeeIntro builds the film as one list of steps, and the letter's step ends when the click
 * handler set by ReadLetter runs the callback it was given. Arrive is the common end, so it must
 * cope with whatever step a skip has broken off.
 */
#include "game/levels/common/library.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/level/rm_entrypoint/entrance_hall.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"

namespace game::entrypoint {

/// A raven brings a letter. Who has read it goes out into the rain.
void EntranceHall::SeeIntro() {
  const std::string letter = "anm_entrypoint_intro", road = "vid_entrypoint_intro2";
  // The change sits inside a step, so it happens when the film gets there and not while the list
  // is being built.
  const auto show = [this](const std::string& object, bool on) {
    return Then([=, this] { scene[object].active = scene[object].visible = on; });
  };
  // Input stays open because the letter has to take a click. Its text starts 0.6 after the letter
  // and is full at 0.6 + 0.3 = 0.9.
  Perform(
      game_,
      {Watch({.video = "obj_entrypoint_intro",
              .sound = "aud_intro_sfx",
              .theme = "aud_intro_mus",
              .action = {Film("vid_entrypoint_intro"), show(letter, true), show(road, true),
                         Together({Fade(road, 1, 0.3), Play(letter, "card", "aud_zaveze_letter_on"),
                                   InOrder({Wait(0.6), Fade("txt_intro_letter", 1, 0.3)})}),
                         Until([this](const Callback& read) { ReadLetter(read); }),
                         Together({Fade("txt_intro_letter", 0, 0.2),
                                   Play(letter, "card_end", "aud_zaveze_letter_off")}),
                         show(letter, false), show("vid_entrypoint_intro", false),
                         Film(road, "aud_intro2_sfx")},
              .skip_delay = 3,
              .block_input = false})},
      [this] { Arrive(); });
}

/// The letter waits for a click; its voice and the subtitles don't.
void EntranceHall::ReadLetter(const Callback& read) {
  game_.timed_text->VideoSubtitleVocStart(
      {{"str_intro_1"}, {"str_intro_2", "", 9.5}, {"str_intro_3", "", 17.5, 23}});
  game_.sounds->VolumeFadingOn();
  game_.sounds->SoundVoice("aud_intro_voc");
  Object& letter = scene["anm_entrypoint_intro"];
  letter.input = true;
  letter.SetInputRect({-280, -310, 560, 620});  // unfolded
  game_.library->BindCursor(letter, CURSOR_HAND);
  // Input goes off first, so that a second click can't run read again. The handler refers to the
  // scene's own letter, not to a copy.
  letter.on_press = [this, &letter, read](const engine::Pointer&) {
    letter.input = false;
    game_.sounds->VolumeFadingOff();
    game_.sounds->SoundVoiceStop();
    game_.timed_text->VideoSubtitleVocStop();
    game_.iface->DialogVideoSubtitleHide();
    read();
  };
}

void EntranceHall::Arrive() {
  // After a skip the picture fades away as it is.
  scene["vid_entrypoint_intro"].PauseVideo();
  scene["vid_entrypoint_intro2"].PauseVideo();
  // A skip can come while the letter still waits, and its handler must not run once the film is
  // over.
  scene["anm_entrypoint_intro"].input = false;
  FilmIsOver();
  game_.narration->ShowBbt("after_intro");
  // Marked as done before the handlers are called, so one that asks for this event finds it done.
  game_.flags->SetEventDone("opn_entrypoint");
  game_.events->CallEventHandler("opn_entrypoint");
}

}  // namespace game::entrypoint
