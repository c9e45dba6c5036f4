/*
 * Sets up two separate lines of play at the well. The pick opens the wall and turns on input for
 * the bottle. The crank goes from a bare axle to a fitted handle to a turning wheel, one video
 * object taking over from another at the same root, and the last turn brings up the rune and the
 * berries.
 */
#include "game/levels/common/speech/narration.h"
#include "game/levels/level/rm_rocks/rocks.h"

namespace game::rocks {

/// A bottle is walled up in the well, and its bucket waits below for a crank.
void Rocks::Well(Spot well) {
  const std::string wall = "anm_ruinedwell_anm", far = "spr_rocks_zz_ruinedwell_";
  well.Add(Use{.event = "use_pick",
               .action = {Play(wall, "use_pick", "aud_use_pick_rocks")},
               .end = {LastFrame(wall, "use_pick"), Remove(far + "magicpotion_tr")},
               .logic = {Input("spr_ruinedwell_magicpotion")},
               .need = Need{wall, "idle", "aud_xx_bottle_ruinedwell"}});
  well.Add(Nearly{.items = {"inv_dagger", "inv_ironspike"},
                  .place = "gfx_ruinedwell_pick_zone",
                  .text = "ruinedwell_scratch"});
  well.Add(Nearly{
      .items = {"inv_ropeladder"}, .place = "gfx_ruinedwell_well", .text = "ruinedwell_ladder"});

  well.Add(Take{.event = "get_magicpotion", .end = {Remove(far + "magicpotion")}});

  const std::string root = "vid_ruinedwell_root", bare = "vid_ruinedwell_vid_idle_click_10",
                    fitted = "vid_ruinedwell_vid_attach_handle_13",
                    turned = "vid_ruinedwell_vid_use_wheel_68";
  // Used in place of the usual answer when the crank is missing. Both lambdas copy the names,
  // because they run long after Well has returned and its local strings are gone.
  const Callback creak = [=, this] {  // the player needn't wait for it
    Perform(game_, {Film(bare, "aud_xx_well_ruinedwell")}, [=, this] {
      scene[bare].StopVideo();
      game_.narration->ShowBbt("need_leverwell");
    });
  };
  // The end repeats the swap from bare to fitted, so it gives the right picture even if the action
  // hasn't played. The seek sits in Apply because the last frame is to be looked up when the
  // effect runs, not while the well is being set up.
  well.Add(
      Use{.event = "use_leverwell",
          .action = {Remove(bare), Attach(fitted, root), Film(fitted, "aud_use_leverwell_rocks")},
          .end = {Remove(bare), Attach(fitted, root),
                  Apply([=, this] { scene[fitted].SeekVideo(scene[fitted].LastFrame()); }),
                  Show(far + "handle")},
          .logic = {Enable("gfx_ruinedwell_clk_leverwell_zone")},
          .need = Need{.instead = creak}});

  // The wheel's sprite replaces both videos at the end, and the two small far sprites shown here
  // are the ones that the takes below remove.
  well.Add(
      Click{.event = "clk_leverwell",
            .action = {Remove(fitted), Attach(turned, root), Film(turned, "aud_turn_well_rocks")},
            .end = {Show("spr_ruinedwell_wellwheel"), Remove(fitted, turned, far + "hook_below"),
                    Show(far + "hook", far + "poisonedberries_mini", far + "rune_mini")},
            .logic = {Enable("spr_ruinedwell_rune", "spr_ruinedwell_poisonedberries")}});

  well.Add(Take{.event = "get_rune", .end = {Remove(far + "rune_mini")}});
  well.Add(Take{.event = "get_poisonedberries", .end = {Remove(far + "poisonedberries_mini")}});
}

}  // namespace game::rocks
