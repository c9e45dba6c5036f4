// Before the curtain rises: two cards, a question, and what happened last night.

#include <array>

#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/timers.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "platform/phone.h"

namespace game::intro {
namespace {

constexpr std::array kCards{"studio", "music"};

// One step leads to the next through callbacks: Open() waits for the start, the cards follow each
// other, then comes the consent, the film, and Leave() to the menu.
class Intro : public PlaceModule {
 public:
  explicit Intro(Game& game) : PlaceModule(game, "rm_intro") {
    RegisterOperations(*this,
                       {{"gdprShow", &Intro::gdprShow}, {"gdprAcceptNextStep", &Intro::SeeFilm}});
  }

  void Init() override {
    // The way back from the consent dialog: without this hook the room would stay on the question.
    game_.dialogs->gdprAcceptNextStep = [this] { SeeFilm(); };
    scene["obj_intro_logo"].on_press = [this](const engine::Pointer&) { HideCard(); };
    if (game_.engine.machine.platform == "android") game_.engine.settings.Set("perfmode", 1);
    game_.engine.messages.Send("Command_Level_Loaded");
  }

  void Open() override {
    if (game_.port->inDevices()) game_.engine.services->Analytics(2, "");
    // Each opening begins with the first card again.
    card_ = 0;
    WaitForStart();
  }

  bool Back() override { return true; }  // there is no way around the consent

 private:
  /// A phone may have something to finish first.
  void WaitForStart() {
    // On a device this asks again every second until the services allow the start. Elsewhere the
    // first card comes at once.
    if (game_.port->inDevices() && !game_.engine.services->may_start) {
      game_.timers->StartTimer("tmr_intro_gamecanstart", 1, [this] { WaitForStart(); });
    } else {
      ShowCard();
    }
  }

  void ShowCard() {
    const std::string folder = "assets/levels/menu/rm_intro/", name = kCards[card_];
    const bool last = card_ + 1 == kCards.size();
    scene["spr_intro_logo_back"].res = folder + "back_" + name;
    scene["spr_intro_logo"].res = folder + "logo_" + name;
    scene["obj_intro_logo_music"].visible = last;
    Object& card = scene["obj_intro_logo"];
    // Deaf until it is fully shown, so a press can't begin to hide a card that is still fading in.
    card.input = false;
    card.Animate("alp", {{.a = 0}, {.time = kFade, .a = 1}}, [this, &card, last] {
      if (last) game_.sounds->SoundSfx("reserved/aud_play_with_sound");
      card.input = true;
      // From 1 to 1 nothing is seen to change: this is just the wait of 1.5 seconds before the
      // card goes by itself. A press ends it sooner.
      card.Animate("alp", {{.a = 1}, {.time = kHold, .a = 1}}, [this] { HideCard(); });
    });
  }

  void HideCard() {
    Object& card = scene["obj_intro_logo"];
    // A second press during the fade would otherwise start another, and card_ could be counted up
    // twice.
    card.input = false;
    card.Animate("alp", {{.a = 1}, {.time = kFade, .a = 0}}, [this] {
      // After the first card card_ becomes 1 and the second is shown. After that it becomes 2, the
      // size of kCards, which must not reach ShowCard() as an index.
      if (++card_ < kCards.size()) return ShowCard();
      AskForConsent();
    });
  }

  void AskForConsent() {
    // A consent given before is looked up on devices alone; elsewhere the question comes each
    // time.
    if (game_.port->inDevices() && game_.engine.phone->consent()) {
      SeeFilm();
    } else {
      gdprShow();
    }
  }

  void gdprShow() { game_.dialogs->DialogWindowShow("gdpr"); }

  void SeeFilm() {
    if (game_.engine.machine.platform == "android") {
      game_.engine.messages.Send("Command_Pause_Hide");  // of the pages that were read meanwhile
    }
    // Stays unseen for 21 seconds, until the last subtitle has gone at 20.2, and is full at 22.
    scene["spr_intro_logo_ce"].Animate(
        "alp", {{.a = 0}, {.time = 21, .a = 0}, {.time = 22, .ease = 3, .a = 1}});
    Perform(game_,
            {Watch({.video = "obj_intro_video",
                    .sound = "aud_pre_intro_sfx",
                    .voice = "aud_pre_intro_voc",
                    .theme = "aud_pre_intro_mus",
                    .subtitles = {{"str_pre_intro_1", "", 1.5, 6},
                                  {"str_pre_intro_2", "", 7, 11.2},
                                  {"str_pre_intro_3", "", 11.8, 16},
                                  {"str_pre_intro_4", "", 16.6, 20.2}},
                    .action = {Film("vid_intro_video")},
                    .skip_delay = 0})},
            [this] { Leave(); });
  }

  void Leave() {
    Object& film = scene["vid_intro_video"];
    if (game_.port->inDevices()) {
      // Has to be read before the film is paused below. Any state other than kEnded means that the
      // player didn't see it through.
      const bool skipped = film.video() != engine::VideoState::kEnded;
      game_.engine.services->Analytics(3, skipped ? "yes" : "no");
      game_.engine.Tell("Command_Level_CanShowLoading");
    }
    // After a skip the narrator may still be in mid-sentence.
    game_.sounds->SoundVoiceStop();
    film.PauseVideo();  // its picture is still seen while it fades
    // The film is stopped just before the change of room, when the 0.6 seconds are over.
    game_.timers->StartTimer("tmr_intro_videoend", 0.6, [this, &film] {
      film.StopVideo();
      game_.navigation->GotoRoom("rm_menu");
    });
  }

  static constexpr double kFade = 0.8, kHold = 1.5;
  size_t card_ = 0;
};

const Registration kModule("assets/levels/menu/rm_intro/mod_intro", Make<Intro>);

}  // namespace
}  // namespace game::intro
