/*
 * Sets up the dressing table as two separate chains. In both, placing an item plays an animation,
 * leaves it on its last frame and enables a sprite for the next pick-up: the button leads to the
 * piece of the coat of arms, the dragon figure to the gold watch. The medal belongs to neither
 * chain.
 */
#include "game/levels/level/rm_corridor/corridor.h"

namespace game::corridor {

/// The dressing table: a drawer without its button, and a casket that has lost its dragon.
void Corridor::Mirror(Spot mirror) {
  // Play, LastFrame and Need must name the same animation object for one use, so each name is kept
  // once here.
  const std::string drawer = "anm_mirror_anm_use_button", casket = "anm_mirror_anm_use_draco";

  mirror.Add(
      Take{.event = "get_gretamedal",
           .beg = {Remove("spr_corridor_zz_mirror_gretamedal", "spr_mirror_gretamedal_shadow")}});

  mirror.Add(Use{.event = "use_button",
                 .action = {Play(drawer, "use_button", "aud_use_button_corridor")},
                 .end = {LastFrame(drawer, "use_button"), Show("spr_corridor_zz_mirror_cover_btn")},
                 .logic = {Enable("spr_mirror_partcoatarms3")},
                 .need = Need{drawer, "idle_btns", "aud_xx_mirror_tabledownbutton_corridor"}});

  mirror.Add(Nearly{
      .items = {"inv_gretamedal"}, .place = "gfx_mirror_button_zone", .text = "mirror_medal"});

  mirror.Add(Take{.event = "get_partcoatarms3",
                  .beg = {Hide("spr_mirror_partcoatarms3_sh"),
                          Remove("spr_corridor_zz_mirror_partcoatarms3")}});

  // The watch has two sprites. The room's picture is shown in end and removed again by
  // get_goldwatch, while logic enables the other one, in the close view.
  mirror.Add(Use{.event = "use_dragonfigure",
                 .action = {Play(casket, "use_draco", "aud_use_dragonfigure_corridor")},
                 .end = {LastFrame(casket, "use_draco"),
                         Show("spr_corridor_draco", "spr_corridor_zz_mirror_open_cover",
                              "spr_corridor_zz_mirror_goldwatch")},
                 .logic = {Enable("spr_mirror_goldwatch")},
                 .need = Need{casket, "idle_draco", "aud_xx_mirror_tablebutton_corridor"}});

  mirror.Add(Take{.event = "get_goldwatch",
                  .draggable = false,
                  .beg = {Remove("spr_corridor_zz_mirror_goldwatch")}});
}

}  // namespace game::corridor
