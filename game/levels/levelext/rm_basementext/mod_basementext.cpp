/*
 * Sets up the basement room and plays the hound's story in it. Init defines three zones and hands
 * each to its own method, while Hound and Puppy add a chain of rows to the room: notes, attack,
 * talk with Agnes, watch, dial puzzle, cure. A standing video shows the hound between the attack
 * and the cure; the bark and the shrinking film take it down first, and the bark puts it back.
 */
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/static_videos.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/levelext/rm_basementext/basement.h"
#include "game/shared/events.h"
#include "game/shared/navigation.h"

namespace game::basementext {
namespace {

constexpr const char* kAgnes = "anm_basementext_anm_agness";
constexpr const char* kGuards = "vid_basementext_vid_cerber_static_30";
constexpr const char* kBarks = "vid_basementext_vid_cerber_anger_64";
constexpr const char* kShrinks = "vid_basementext_vid_puppy_77";
constexpr const char* kPuppy = "anm_basementext_anm_puppy";
constexpr const char* kCollar = "spr_basementext_collarext";
constexpr const char* kDials = "gmg_basementext_transformationext";
const std::string kCure = "clk_puppyanmext";

const Registration kModule("assets/levels/levelext/rm_basementext/mod_basementext", Make<Basement>);

}  // namespace

Basement::Basement(Game& game) : StoryPlace(game, "rm_basementext") {
  // Gives the scene a name by which a click on a half of a pair reaches ClickHalf.
  DefineAction("mirrorext_Clk_Pair", [this](const std::string& half) { ClickHalf(half); });
}

void Basement::Init() {
  const Spot stove = DefineZone("zz_bakeext"), mirror = DefineZone("zz_mirrorext"),
             shelving = DefineZone("zz_shelvingext");
  Here().Add(Arrival{.ambience = "aud_basementext_env",
                     .end = {Loop(kAgnes, "static_agness"), Loop("anm_bakeext_flames", "burn"),
                             Loop("anm_basementext_anm_static_fire", "burn")}});
  Here().Add(
      React{.event = "opn_teacherofficeext", .end = {Remove(kAgnes, "obj_basementext_agnes_bbt")}});
  Hound();
  Puppy();
  Shelving(shelving);
  Stove(stove);
  Mirror(mirror);
}

/// He springs when the notes are touched. Agnes knows him, and what will cure him.
void Basement::Hound() {
  Spot room = Here();
  // The standing video is tied to two events: it is due from the attack on, until kCure.
  game_.static_videos->VidStaticInit({.videos = {kGuards},
                                      .owners = {module_name()},
                                      .when = {"clk_assaultcerberusext"},
                                      .until = {kCure}});
  const Callback stand_guard = [this] { game_.static_videos->VidStaticShow(kGuards, 0); };

  // When the attack is over, then puts up the standing video. logic enables the talk and the place
  // for the watch together, so neither waits for the other.
  room.Add(Click{.event = "clk_assaultcerberusext",
                 .action = {Watch({.video = "vid_basementext_vid_cerber_attack",
                                   .sound = "aud_clk_assaultcerberusext_basementext"})},
                 .end = {Remove("obj_basementext_agnes_waits_bbt")},
                 .logic = {Enable("gfx_basementext_dlg_basementext_agnesext4_zone",
                                  "gfx_basementext_magicwatchext_zone")},
                 .then = stand_guard,
                 .follows = "get_haroldnotesext"});

  // The broken watch is handed over with the second phrase, with no wait.
  room.Add(Talk{.event = "dlg_basementext_agnesext4",
                .phrases = 2,
                .anchor = kAgnes,
                .hands_over = {{.phrase = 2,
                                .take = {.event = "get_brokenwatchext", .draggable = false},
                                .wait = 0}},
                .beg = {Loop("anm_basementext_agnesext4", "talk")},
                .end = {Input("obj_basementext_agnes_bbt")},
                .follows = "clk_assaultcerberusext"});

  // The order is strict: standing video off, bark film attached, played and detached, standing
  // video on again. Without the last step the hound would be gone after a try without the watch.
  const Act bark = InOrder({Then([this] { game_.static_videos->VidStaticHide(kGuards, 0); }),
                            Attach(kBarks, module_name()), Say("need_magicwatchext"),
                            Film(kBarks, "aud_xx_cerberus_basementext"),
                            Then([this] { scene[kBarks].Detach(); }), Then(stand_guard)});
  // Using the watch cures nothing yet. It enables the dials and goes to them, and the story
  // continues with win_transformationext in Puppy.
  room.Add(Use{.event = "use_magicwatchext",
               .logic = {Enable(kDials)},
               .need = Need{.action = {bark}},
               .then = [this] { game_.navigation->GotoRoom("mg_transformationext"); }});
}

/// Turned back, he is too small for his collar.
void Basement::Puppy() {
  Spot room = Here();
  room.Add(React{.event = "win_transformationext",
                 .end = {Disable(kDials), Enable("gfx_basementext_clk_puppyanmext_zone")}});
  // Kept in a variable because two places play it, the row below and the action defined for kCure.
  const game::Action shrink{Then([this] { game_.static_videos->VidStaticHide(kGuards, 0); }),
                            Attach(kShrinks, module_name()),
                            Film(kShrinks, "aud_clk_puppyanmext_basementext")};
  room.Add(Click{.event = kCure,
                 .action = shrink,
                 .end = {Remove(kGuards), Alpha(kPuppy, 1), Loop(kPuppy, "wag"),
                         Input("obj_basementext_biscuit_bbt")},
                 .logic = {Enable(kCollar)},
                 .after_text = true,
                 .follows = "win_transformationext"});
  room.Add(Take{.event = "get_collarext"});

  // Unlike a row's, this end waits until the puppy has come out of the film.
  DefineAction(kCure, [this, shrink](const std::string&) {
    // A second call must not play the film again. The rest does a row's work by hand: the _beg
    // event, the film under a lock, then Cured for the flag, the _end event and the unlocking.
    if (game_.flags->Done(kCure)) return;
    game_.events->CallEventHandler(kCure + "_beg");
    game_.locks->Lock(true);
    Perform(game_, shrink, [this] { Cured(); });
  });
}

// The film fades out over 0.4 seconds while the puppy fades in over 0.15. The _end event waits
// 0.2, by which time he is fully there, so setting his alpha to 1 and starting wag in the row's
// end makes no jump.
void Basement::Cured() {
  game_.flags->SetEventDone(kCure);
  Perform(game_, {Wait(0.2)}, [this] { game_.events->CallEventHandler(kCure + "_end"); });
  game_.locks->Lock(false);
  // Detached in the callback, because doing it at once would cut the fade short.
  Perform(game_, {Fade(kShrinks, 0, 0.4, 3)}, [this] { scene[kShrinks].Detach(); });
  Perform(game_, {Fade(kPuppy, 1, 0.15)});
  // The collar has to be shown before get_collarext is done on the next line, as it is taken right
  // away, without a click of its own.
  Change(game_, {Show(kCollar)});
  Do("get_collarext");
  game_.narration->ShowBbtAfter(kCure);
}

}  // namespace game::basementext
