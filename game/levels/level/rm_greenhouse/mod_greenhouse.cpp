/*
 * Lays out one place as a chain of story steps: a click plays the first film, the amulet plays the
 * second and changes who stands on the stage, a talk follows, and the talk sets off the last film
 * and the move to another room. Each of the first three steps enables the zone that carries the
 * next one's name, so an event and its zone have to be renamed together. Init only describes the
 * steps; their lambdas hold this and run later, so the place must outlive them.
 */
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::greenhouse {
namespace {

/// The king is one stroke from finishing Zaveze. Under his feathers there is a boy.
class Greenhouse : public StoryPlace {
 public:
  explicit Greenhouse(Game& game) : StoryPlace(game, "rm_greenhouse") {}

  void Init() override {
    Spot greenhouse = Here();
    greenhouse.Add(Arrival{.ambience = "aud_greenhouse_env"});

    greenhouse.Add(
        Click{.event = "clk_ravenzaveze",
              .action = {Watch({.video = "vid_greenhouse_vid_crow_and_zaveze",
                                .sound = "aud_clk_ravenzaveze_greenhouse",
                                .voice = "aud_ravenplans_raven_4_voc",
                                .subtitles = {{"str_greenhouse_king_1", "", 0.8},
                                              {"str_greenhouse_king_2", "", 7.6, 11.8}}})},
              .logic = {Enable("gfx_greenhouse_deathamulet_greenhouse_zone")},
              .after_text = true,
              .follows = "opn_greenhouse"});

    // Behind the film the others come in, so that they stand there when it fades.
    const Effects freed{Alpha("anm_greenhouse_anm_static_gretta", 1),
                        Alpha("anm_greenhouse_anm_static_boy", 1),
                        Alpha("obj_greenhouse_vergil", 1),
                        Remove("anm_greenhouse_anm_static_raven", "obj_greenhouse_zaveze_bbt"),
                        Enable("obj_greenhouse_vergil_bbt", "obj_greenhouse_greta_bbt",
                               "obj_greenhouse_randolph_bbt"),
                        Loop("anm_greenhouse_anm_static_astreed", "free")};
    // The same list is applied half a second into the film and again as the end of the step, so
    // whatever is added to it has to bear being applied twice. The lambda copies the list because
    // Init has returned by the time the amulet is used, and a reference would dangle.
    greenhouse.Add(
        Use{.event = "use_deathamulet_greenhouse",
            .action = {Meanwhile({Wait(0.5), Then([this, freed] { Change(game_, freed); })}),
                       Watch({.video = "vid_greenhouse_vid_destroy_crow",
                              .sound = "aud_use_deathamulet_greenhouse",
                              .voice = "aud_vid_destroy_crow_voc",
                              .subtitles = {{"str_greenhouse_boy_1", "", 0.6, 5},
                                            {"str_greenhouse_boy_2", "", 8, 13.2}}})},
            .end = freed,
            .logic = {Enable("gfx_greenhouse_dlg_greenhouse_zaveze3_zone")},
            .need = Need{.action = {Hear("aud_xx_deathamulet_greenhouse3")}},
            .after_text = true});
    greenhouse.Add(Nearly{
        .items = {"inv_deathamulet"}, .place = "obj_greenhouse_easel_bbt", .instead = [this] {
          // Read when the item is offered and not in Init, so the text follows the story: the
          // painter before the amulet has done its work, the easel afterwards.
          const bool gone = game_.flags->Done("use_deathamulet_greenhouse");
          game_.narration->ShowBbt(gone ? "greenhouse_easel" : "greenhouse_painter");
        }});

    // The talk hands straight on to clk_movingreality, so the last film starts without a click.
    greenhouse.Add(Talk{.event = "dlg_greenhouse_zaveze3",
                        .anchor = "anm_greenhouse_anm_static_astreed",
                        .logic = {Enable("gfx_greenhouse_clk_movingreality_zone")},
                        .then = [this] { Do("clk_movingreality"); }});

    // The logic enables four things in another room by name, while the move itself waits for then.
    greenhouse.Add(Click{.event = "clk_movingreality",
                         .action = {Watch({.video = "vid_greenhouse_vid_transfer_to_real",
                                           .sound = "aud_clk_movingreality_greenhouse"})},
                         .end = {Remove("obj_greenhouse_easel_bbt", "obj_greenhouse_vergil_bbt",
                                        "obj_greenhouse_greta_bbt", "obj_greenhouse_randolph_bbt")},
                         .logic = {Enable("gzz_mysteryroom_aquarium", "gzz_mysteryroom_latticewall",
                                          "gfx_mysteryroom_spellpotion_zone",
                                          "gfx_mysteryroom_deathamulet_mysteryroom_zone")},
                         .then = [this] { ReturnToSchool(); }});
  }

 private:
  /// The room that they have fled from isn't seen again while the film fades.
  void ReturnToSchool() {
    Object& room = scene["rm_greenhouse"];
    room.alp = 0;
    game_.navigation->GotoRoom("rm_mysteryroom");
    game_.narration->ShowBbtAfter("clk_movingreality");
    // Without this the room would keep its alpha of 0 and be invisible on a later visit. The
    // lambda outlives the function, so room must refer to the scene's own object and not to a
    // local copy.
    game_.timers->StartTimer(1, [&room] { room.alp = 1; });
  }
};

const Registration kModule("assets/levels/level/rm_greenhouse/mod_greenhouse", Make<Greenhouse>);

}  // namespace
}  // namespace game::greenhouse
