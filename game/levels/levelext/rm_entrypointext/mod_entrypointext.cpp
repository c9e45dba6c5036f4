/*
 * Builds one room of the second story and plays its opening film. Init registers the zones and
 * steps up front; the steps then unlock one another by enabling the next zone to click, from the
 * zoom on Harold through the portal to the two talks with Agnes. PreOpen picks between the film
 * and the plain ambience by the flag kOpened. The film runs as a chain of callbacks, SeeIntro,
 * FadeIntro and Arrive, and the flag is set at the end of that chain, so a film broken off earlier
 * does not count as seen.
 */
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/levelext/rm_entrypointext/old_entrance.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"

namespace game::entrypointext {
namespace {

// Used both as the flag that PreOpen tests and as the event whose handler Arrive calls.
constexpr const char* kOpened = "opn_entrypointext";
constexpr const char* kAmbience = "aud_entrypointext_env";
constexpr const char* kIntro = "vid_entrypointext_vid_intro";
constexpr const char* kPortal = "vid_entrypointext_portal";
constexpr const char* kAgnes = "anm_entrypointext_static_agness";
constexpr const char* kRaven = "anm_entrypointext_bird";

const Registration kModule("assets/levels/levelext/rm_entrypointext/mod_entrypointext",
                           Make<OldEntrance>);

}  // namespace

void OldEntrance::Init() {
  const Spot suitcase = DefineZone("zz_haroldsuitcaseext", {.round = true}),
             cage = DefineZone("zz_birdcageext"), closet = DefineZone("zz_haroldclosetext"),
             harold = DefineZone("zz_haroldext");
  Raven();
  // FadeIntro just fades the film's object to 0; it is removed here, when the opening is done, and
  // the idle loops start at the same point.
  Here().Add(
      React{.event = kOpened,
            .end = {Remove(kIntro), Loop(kHarold, "static_harold"),
                    Loop("anm_haroldext_anm", "static_harold"), Loop(kRaven, "static_bird")}});
  Harold();
  Agnes();
  FirstAid(harold);
  Closet(closet);
  Birdcage(cage);
  Suitcase(suitcase);
}

void OldEntrance::PreOpen() {
  if (!game_.flags->Done(kOpened)) return SeeIntro();
  game_.sounds->SoundEnv(kAmbience);
}

/// The post raven brings a note from Agnes. The film plays in the room, and fades into it.
void OldEntrance::SeeIntro() {
  game_.places->SetWidgetsVisible("DialogVideoShow", false, true);
  // The action below runs the film in this object, so it is made opaque and attached to the room
  // first.
  Change(game_, {Alpha(kIntro, 1), Attach(kIntro, module_name())});
  Perform(game_,
          {Watch({.video = "",
                  .sound = "aud_introext_mus",
                  .subtitles = {{"str_introext_1", "", 0.6},
                                {"str_introext_2", "", 4.5},
                                {"str_introext_3", "", 10.5, 15}},
                  .action = {Wait(0), Film(kIntro)}})},
          [this] { FadeIntro(); });
}

void OldEntrance::FadeIntro() {
  game_.timed_text->VideoSubtitleVocStop();
  game_.iface->DialogVideoSubtitleHide();
  game_.sounds->SoundVid();
  game_.sounds->SoundThemeStop();
  game_.locks->Lock(true);
  game_.places->SetWidgetsVisible("DialogVideoShow", true);
  scene[kIntro].PauseVideo();
  Perform(game_, {Fade(kIntro, 0, 0.4)}, [this] { Arrive(); });
}

// The flag is set before the handler is called, so whatever reacts to kOpened already finds it
// done. The ambience is started here because PreOpen returned early for the film; on later visits
// PreOpen starts it.
void OldEntrance::Arrive() {
  game_.locks->Lock(false);
  game_.flags->SetEventDone(kOpened);
  game_.events->CallEventHandler(kOpened);
  game_.narration->ShowBbtOpn(module_name());
  game_.sounds->SoundEnv(kAmbience);
  game_.sounds->SoundTheme("reserved/aud_danger_moment1_mus");
}

/// He is found, says thank you, and leaves through a portal as his sister runs in.
void OldEntrance::Harold() {
  Spot room = Here();
  // The camera goes in, holds for 0.5 and comes back out by itself. This click is the gate to the
  // rest of the room: it enables all four zones and opens the way to the corridor.
  room.Add(
      Click{.event = "clk_haroldzoomext",
            .action = {Hear("aud_clk_haroldzoomext_entrypointext"), ZoomToHarold(true), Wait(0.5),
                       ZoomToHarold(false)},
            .logic = {Enable("gzz_entrypointext_haroldsuitcaseext", "gzz_entrypointext_birdcageext",
                             "gzz_entrypointext_haroldclosetext", "gzz_entrypointext_haroldext"),
                      OpenGate("grm_entrypointext_corridorext")},
            .after_text = true});

  room.Add(Talk{.event = "dlg_entrypointext_haroldext1",
                .phrases = 3,
                .anchor = kHarold,
                .action = {Wait(0.1)},
                .beg = {Loop("anm_entrypointext_haroldext1", "talk")},
                .logic = {Enable("gfx_entrypointext_clk_vidportalext_zone")}});

  // Harold is taken away right after the film, and Agnes fades in after a pause of 0.5. The end
  // list states the same result outright, her alpha at 1 and him removed, and adds her input and
  // idle loop.
  room.Add(Click{
      .event = "clk_vidportalext",
      .action = {Watch({.video = kPortal,
                        .sound = "aud_clk_vidportalext_entrypointext",
                        .subtitles = {{"str_entrypointext_portal_1", "", 2.2},
                                      {"str_entrypointext_portal_2", "", 5.4, 8.4}}}),
                 Remove(kHarold), Wait(0.5), Fade(kAgnes, 1, 0.5)},
      .end = {Alpha(kAgnes, 1), Input(kAgnes), Loop(kAgnes, "static_agness"), Remove(kHarold)},
      .logic = {Enable("gfx_entrypointext_dlg_entrypointext_agnesext1_zone")},
      .after_text = true});
}

// Wraps the callback style of Zoom as a step of an action: the step lasts until Zoom calls done.
// The flag in is captured by copy, because the lambda runs after this method has returned.
Act OldEntrance::ZoomToHarold(bool in) {
  return Until([=, this](Callback done) {
    game_.room_transitions->Zoom(module_name(), "gzz_entrypointext_haroldext", in, std::move(done),
                                 1.45);
  });
}

/// She gives her half of the trinket, and once she has seen his plan, a tile for her door.
void OldEntrance::Agnes() {
  Spot room = Here();
  room.Add(Talk{.event = "dlg_entrypointext_agnesext1",
                .phrases = 2,
                .anchor = kAgnes,
                .hands_over = {{.phrase = 2, .take = {.event = "get_trinketext2"}}},
                .beg = {Loop("anm_entrypointext_agnesext1", "talk")},
                .logic = {Enable("gfx_entrypointext_haroldplanext_zone")}});

  const std::string plan = "anm_entrypointext_use_plan";
  // Finishing this use leads straight into the second talk through next; its zone is enabled as
  // well, so the talk can also be started from there.
  room.Add(Use{.event = "use_haroldplanext",
               .action = {Play(plan, "use_plan", "aud_use_haroldplanext_entrypointext")},
               .end = {Remove(plan)},
               .logic = {Enable("gfx_entrypointext_dlg_entrypointext_agnesext2_zone")},
               .need = Need{.action = {Hear("aud_xx_haroldplanext_entrypointext"), Wait(0)}},
               .next = {"dlg_entrypointext_agnesext2"}});

  room.Add(Talk{.event = "dlg_entrypointext_agnesext2",
                .phrases = 2,
                .anchor = kAgnes,
                .hands_over = {{.phrase = 2, .take = {.event = "get_combinationext2"}}},
                .beg = {Loop("anm_entrypointext_agnesext2", "talk")},
                .end = {Input("obj_entrypointext_agnes_bbt")}});

  // Agnes and the object whose input her second talk turned on go together, once the hall has been
  // opened.
  room.Add(React{.event = "opn_hallext", .end = {Remove(kAgnes, "obj_entrypointext_agnes_bbt")}});
}

/// It has come in after the player, and waits on the closet for an answer to carry.
void OldEntrance::Raven() {
  const std::string click = "anm_entrypointext_click_bird";
  // Input is off while the idle clip plays, so a second press cannot restart it halfway; it comes
  // back on before the loop resumes. The press handler below starts this action by its name, which
  // both lambdas have to share.
  DefineAction(click, [this](const std::string&) {
    Perform(game_, {Input(kRaven, false), Play(kRaven, "idle_bird"), Input(kRaven),
                    Loop(kRaven, "static_bird")});
  });
  game_.library->BindCursor(scene[kRaven], CURSOR_HAND);
  scene[kRaven].on_press = [=, this](const engine::Pointer&) { Do(click); };
}

}  // namespace game::entrypointext
