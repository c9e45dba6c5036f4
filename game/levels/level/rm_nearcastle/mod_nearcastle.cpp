/*
 * Builds the ground before the castle, from the first attack to the opened gate. Init registers
 * the steps and calls the builders of the zones; Open then decides what an entry sets off. On a
 * first visit it runs clk_evilorc, which ends in Arrive, and the opn_nearcastle event raised there
 * is what the cyclops's idle film waits for. After that the dust enables the place for the hammer,
 * and the hammer opens the gate.
 */
#include "game/levels/common/motion/static_videos.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/level/rm_nearcastle/near_castle.h"
#include "game/shared/events.h"

namespace game::nearcastle {
namespace {

// The room is registered by the construction of this object, without a call from the code below.
const Registration kModule("assets/levels/level/rm_nearcastle/mod_nearcastle", Make<NearCastle>);

constexpr const char* kGuards = "vid_nearcastle_vid_cyclop_static_51";
constexpr const char* kAttacks = "vid_nearcastle_vid_cyclop_attack_40";
constexpr const char* kHardens = "vid_nearcastle_vid_cyclop_turn_to_stone_66";
constexpr const char* kStatue = "spr_nearcastle_cyclop_frame";

}  // namespace

void NearCastle::Init() {
  Welcome();
  Cyclops();
  Stump();
  Skeleton();
  Creek();
  Grotto();
  Here().Add(React{.event = "opn_antechamber",
                   .end = {Remove("anm_nearcastle_anm_randolph", "obj_nearcastle_randolph_bbt"),
                           Show("spr_nearcastle_cage")}});
  Here().Add(Nearly{
      .items = {"inv_hammer"}, .place = "obj_nearcastle_randolph_bbt", .text = "nearcastle_cage"});
}

void NearCastle::PreOpen() {
  game_.sounds->SoundEnv("aud_nearcastle_env");
  scene["anm_nearcastle_anm_randolph"].Play("randolph");
}

void NearCastle::Open() {
  // Returns at once because clk_evilorc calls Arrive itself when it is over. The test below is for
  // an entry where that event is done but the room has not yet been marked as opened.
  if (!game_.flags->Done("clk_evilorc")) return Do("clk_evilorc");
  if (!game_.flags->Done("opn_nearcastle")) Arrive();
}

/// The cyclops strikes at the newcomer, and the professor has something to say about it.
void NearCastle::Welcome() {
  // The four zones round about are enabled by this call, so they wait for the professor.
  AddCall({.arrival = "clk_magicball2",
           .dialogue = "dlg_nearcastle_professor5",
           .clip = 6,
           .way_back = "grm_nearcastle_rocks",
           .logic = {Enable("gzz_nearcastle_stump", "gzz_nearcastle_armoredskeleton",
                            "gzz_nearcastle_creek", "gzz_nearcastle_grotto")}});
  Here().Add(Click{.event = "clk_evilorc",
                   .action = {Attack(), BallArrives()},
                   .logic = {Enable("gfx_nearcastle_magicdust_zone")},
                   .then = [this] { Arrive(); }});
}

void NearCastle::Arrive() {
  // Set before the handlers are called, so that they find the room opened. Open reads the same
  // flag, which keeps later visits from arriving again.
  game_.flags->SetEventDone("opn_nearcastle");
  game_.events->CallEventHandler("opn_nearcastle");
  game_.narration->ShowBbtOpn(module_name());
}

// Used both for the greeting and as the answer at the cyclops while the dust is still needed, so
// it has to leave the scene as it found it, with the guard showing.
Act NearCastle::Attack() {
  return InOrder({Then([this] { game_.static_videos->VidStaticHide(kGuards, 0); }),
                  Attach(kAttacks, module_name()), Film(kAttacks, "aud_clk_evilorc_nearcastle"),
                  Then([this] {
                    // The guard comes back before the attack film is taken off, so the gate does
                    // not stand empty in between.
                    game_.static_videos->VidStaticShow(kGuards, 0, 1);
                    scene[kAttacks].Detach();
                    scene[kAttacks].StopVideo();
                  })});
}

/// Dust turns him to stone, and stone can be broken.
void NearCastle::Cyclops() {
  Spot ground = Here();
  game_.static_videos->VidStaticInit({.videos = {kGuards},
                                      .owners = {module_name()},
                                      .delay = {1, 2},
                                      .when = {"opn_nearcastle"},
                                      .until = {"use_magicdust"}});

  // The guard fades out and the hardening film fades in over the same 0.35 s, so one passes into
  // the other. The end puts the still statue in place of both, and use_hammer takes it away later.
  ground.Add(Use{.event = "use_magicdust",
                 .action = {Then([this] { game_.static_videos->VidStaticHide(kGuards, 0.35); }),
                            Attach(kHardens, module_name()),
                            Together({Fade(kHardens, 1, 0.35, 2),
                                      Film(kHardens, "aud_use_magicdust_nearcastle")})},
                 .end = {Remove(kGuards, kHardens), Show(kStatue)},
                 .logic = {Enable("gfx_nearcastle_hammer_zone")},
                 .need = Need{.action = {Attack()}}});
  // Each wrong item has its own answer: inv_hammer gets nearcastle_hammer, and inv_magicstuff gets
  // nearcastle_magicstuff.
  for (const std::string thing : {"hammer", "magicstuff"}) {
    ground.Add(Nearly{.items = {"inv_" + thing},
                      .place = "gfx_nearcastle_magicdust_zone",
                      .text = "nearcastle_" + thing});
  }

  // The place for the hammer is enabled by use_magicdust, so he has to be stone before he can be
  // broken.
  ground.Add(Use{
      .event = "use_hammer",
      .action = {Watch(
          {.video = "vid_nearcastle_vid_cyclop_crash_100", .sound = "aud_use_hammer_nearcastle"})},
      .end = {Remove(kStatue), Show("spr_nearcastle_parts_orc_1", "spr_nearcastle_parts_orc_2")},
      .logic = {OpenGate("grm_nearcastle_antechamber")},
      .need = Need{.action = {Hear("aud_xx_hammer_nearcastle"), Wait(0)}},
      .after_text = true});
}

}  // namespace game::nearcastle
