/*
 * Chains one use, two clicks and a take, where use_magicbug enables the first click's zone, that
 * click the second's, and the second gives input to the wisp.
 */
#include "game/levels/level/level_inv.h"

namespace game {

// A will-o'-the-wisp behind wax and cork. The beetle gnaws through both, one after the other.
void LevelInv::GlassFlask() {
  Spot flask = CloseUp("glassflask");
  // Runs from the set-up on and is removed when get_wisp2 takes the wisp.
  scene["anm_glassflask_wisp_fly"].Play("wisp_fly");

  flask.Add(Use{.event = "use_magicbug",
                .action = {Play("anm_glassflask_anm", "use_1", "aud_use_magicbug_glassflask1")},
                .end = {Alpha("spr_glassflask_st_2", 1), Frame("anm_glassflask_anm", "use_2")},
                .logic = {Enable("gfx_glassflask_clk_magicbug1_zone")},
                .need = Need{"anm_glassflask_anm", "idle", "aud_xx_brokenjug_inv"}});
  // Scissors and potion get a text of their own on the beetle's zone.
  flask.Add(Nearly{.items = {"inv_scissors", "inv_dissolvingpotion"},
                   .place = "gfx_glassflask_magicbug_zone",
                   .text = "glassflask_wax"});

  // Both layers start to fade at 1.38 and are gone at 1.5, while use_2 plays on. Ending on Frame
  // of use_3 prepares the next click.
  flask.Add(Click{
      .event = "clk_magicbug1",
      .action = {Together(
          {Play("anm_glassflask_anm", "use_2", "aud_use_magicbug_glassflask"),
           InOrder({Wait(1.38), Together({Fade("spr_glassflask_st_1", 0, 0.12),
                                          Fade("spr_glassflask_st_2", 0, 0.12)})})})},
      .end = {Remove("spr_glassflask_st_1", "spr_glassflask_st_2"), Alpha("spr_glassflask_st_3", 1),
              Alpha("spr_glassflask_st_4", 1), Frame("anm_glassflask_anm", "use_3")},
      .logic = {Enable("gfx_glassflask_clk_magicbug2_zone")}});

  // Follows the same timing for st_4 alone, and LastFrame ends the beetle's work.
  flask.Add(Click{
      .event = "clk_magicbug2",
      .action = {Together({Play("anm_glassflask_anm", "use_3", "aud_use_magicbug_glassflask3"),
                           InOrder({Wait(1.38), Fade("spr_glassflask_st_4", 0, 0.12)})})},
      .end = {Remove("spr_glassflask_st_4"), Alpha("spr_glassflask_st_5", 1),
              Alpha("spr_glassflask_st_6", 1), LastFrame("anm_glassflask_anm", "use_3")},
      .logic = {Input("spr_glassflask_wisp2")}});

  flask.Add(Take{.event = "get_wisp2", .end = {Remove("anm_glassflask_wisp_fly")}});
}

}  // namespace game
