/*
 * Builds the rocks room and its chain of events: the bridge film, the talk with Randolph, the
 * scroll, the duel, the stunned leviathan and the ladder across. Most steps enable the place or
 * the gate for the next one, so the order rests on names that must match between them. The time
 * between win_leviathan and clk_afterleviathan is a state of its own, in which PreOpen prepares
 * the scene for the film still to come.
 */
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/levels/level/rm_rocks/rocks.h"
#include "game/shared/events.h"
#include "game/shared/navigation.h"

namespace game::rocks {
namespace {

constexpr const char* kLeviathan = "anm_rocks_anm_static_leviathan";
constexpr const char* kRandolph = "anm_rocks_anm_static_randolph";
constexpr const char* kStunFilm = "vid_rocks_vid_stun_leviathan";
constexpr const char* kCalmSea = "aud_rocks_bez_lvfthn_env";

/// The first picture of the film stands in for her.
Effects BeforeStun() { return {Remove(kLeviathan), Attach(kStunFilm, "obj_rocks_root")}; }

const Registration kModule("assets/levels/level/rm_rocks/mod_rocks", Make<Rocks>);

}  // namespace

void Rocks::Init() {
  const Spot well = DefineZone("zz_ruinedwell"), bonfire = DefineZone("zz_bonfire"),
             stone = DefineZone("zz_ritaulstone");
  BridgeBreaks();
  Advice();
  Duel();
  Crossing();
  RitualStone(stone);
  Bonfire(bonfire);
  Well(well);
}

std::string Rocks::DueFilm() const { return Unseen("clk_vidleviathan"); }

void Rocks::Wake(bool after_film) {
  // The calm sea is started by clk_afterleviathan as well; this picks it again for later entries.
  game_.sounds->SoundEnv(game_.flags->Done("clk_afterleviathan") ? kCalmSea : "aud_rocks_env");
  if (after_film) game_.places->SetWidgetsVisible("DialogVideoShow", true);
}

void Rocks::PreOpen() {
  if (StunIsDue()) Change(game_, BeforeStun());
}

// False before the duel, true once it is won, and false again after the film has been seen.
bool Rocks::StunIsDue() const {
  return game_.flags->Done("win_leviathan") && !game_.flags->Done("clk_afterleviathan");
}

/// The room counts as opened only after the film.
void Rocks::BridgeBreaks() {
  // Runs last in the click, when the film has been watched. The flag is set before the handlers
  // are called, and those start the loops of the leviathan, of Randolph and of the bonfire, which
  // all react to opn_rocks.
  const Act open = Then([this] {
    FilmIsOver();
    game_.narration->ShowBbtOpn(module_name());
    game_.flags->SetEventDone("opn_rocks");
    game_.events->CallEventHandler("opn_rocks");
  });
  Here().Add(Click{.event = "clk_vidleviathan",
                   .action = {Watch({.video = "vid_rocks_vid_distructing_bridge",
                                     .sound = "aud_clk_vidleviathan_rocks",
                                     .theme = "aud_mus_vidleviathan_rocks"}),
                              open},
                   .logic = {Enable("gfx_rocks_dlg_rocks_randolph2_zone")}});
  Here().Add(
      React{.event = "opn_rocks", .end = {Loop(kLeviathan, "static"), Loop(kRandolph, "static")}});
}

/// Randolph has a scroll, and the professor knows what to write on it with.
void Rocks::Advice() {
  // The scroll is handed over at the third and last phrase. The professor's call then starts by
  // itself, and it is this call that enables the three zones.
  Here().Add(Talk{.event = "dlg_rocks_randolph2",
                  .phrases = 3,
                  .anchor = kRandolph,
                  .sound = "aud_clk_dlg_randolph2_rocks",
                  .hands_over = {{.phrase = 3,
                                  .take = {.event = "get_emptyscroll", .draggable = false},
                                  .wait = 0}},
                  .end = {Input("obj_rocks_randolph_bbt")},
                  .logic = {Enable("gfx_rocks_clk_magicball1_zone")},
                  .then = [this] { Do("clk_magicball1"); }});

  AddCall(
      {.arrival = "clk_magicball1",
       .dialogue = "dlg_rocks_professor4",
       .clip = 4,
       .way_back = "grm_rocks_behindpicture",
       .logic = {Enable("gzz_rocks_ruinedwell", "gzz_rocks_bonfire", "gzz_rocks_ritaulstone")}});
}

void Rocks::Duel() {
  Spot rocks = Here();
  const std::string scroll = "anm_rocks_anm_use_scroll";
  // The room is left as soon as the use is over, so deleting the scroll at once would make it
  // vanish in plain sight. Both lambdas hold copies of its name, because they run after Duel has
  // returned.
  const Effect put_away = Apply([=, this] {  // once the room has faded
    game_.timers->StartTimer(1, [=, this] { scene[scroll].Delete(); });
  });
  rocks.Add(Use{.event = "use_magicscroll",
                .action = {Play(scroll, "use_scroll", "aud_use_magicscroll_rocks")},
                .end = {put_away},
                .logic = {Enable("gmg_rocks_leviathan")},
                .need = Need{.sound = "aud_xx_magicscroll_rocks"},
                .then = [this] { game_.navigation->GotoRoom("mg_leviathan"); }});
  rocks.Add(Nearly{
      .items = {"inv_magicpotion"}, .place = "gfx_rocks_magicscroll_zone", .text = "rocks_potion"});

  const std::string gap = "gfx_rocks_gap";  // as long as she lies in it, duel or no duel
  // The ladder gets one of two answers here: need_magicscroll before the scroll has been used, and
  // rocks_duel after it.
  rocks.Add(Nearly{.items = {"inv_ropeladder"}, .place = gap, .instead = [this] {
                     const bool read = game_.flags->Done("use_magicscroll");
                     game_.narration->ShowBbt(read ? "rocks_duel" : "need_magicscroll");
                   }});
  rocks.Add(Nearly{.items = {"inv_plank"}, .place = gap, .text = "rocks_planks"});

  // Winning closes the way into the duel and opens the place for the click that plays the stun
  // film.
  rocks.Add(
      React{.event = "win_leviathan",
            .end = {Disable("gmg_rocks_leviathan"), Enable("gfx_rocks_clk_afterleviathan_zone")}});

  // The end removes the gap and with it the place of the ladder and plank answers above, while the
  // logic opens the real place for the ladder.
  rocks.Add(Click{.event = "clk_afterleviathan",
                  .action = {Then([this] {
                               // PreOpen does the same when the room is entered with the film due.
                               // Doing it here too gives the film the same start when the click
                               // comes without such an entry.
                               Change(game_, BeforeStun());
                               // Wake would still choose the other sound at this point, since the
                               // event is not done until the film is over.
                               game_.sounds->SoundEnv(kCalmSea);
                             }),
                             Film(kStunFilm, "aud_clk_afterleviathan_rocks")},
                  .end = {Remove(kLeviathan, kStunFilm, gap), Show("anm_rocks_snores"),
                          Loop("anm_rocks_snores", "snore")},
                  .logic = {Enable("gfx_rocks_ropeladder_zone")},
                  .after_text = true,
                  .follows = "win_leviathan"});
}

void Rocks::Crossing() {
  const std::string bridge = "anm_rocks_anm_use_bridge";
  Here().Add(Use{.event = "use_ropeladder",
                 .action = {Play(bridge, "use_bridge", "aud_use_ropeladder_rocks")},
                 .end = {LastFrame(bridge, "use_bridge")},
                 .logic = {OpenGate("grm_rocks_nearcastle")},
                 .need = Need{.sound = "aud_xx_ropeladder_rocks"}});
  // The plank gets the same answer as it did at the gap, which has been removed by the time this
  // place opens.
  Here().Add(
      Nearly{.items = {"inv_plank"}, .place = "gfx_rocks_ropeladder_zone", .text = "rocks_planks"});

  // The event is raised in the next room by NearCastle::Arrive. Randolph has a picture of his own
  // there, so he leaves this one.
  Here().Add(
      React{.event = "opn_nearcastle", .end = {Remove(kRandolph, "obj_rocks_randolph_bbt")}});
}

}  // namespace game::rocks
