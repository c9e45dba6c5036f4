/*
 * Fills the zone of the coat of arms with two strands of steps. The wreath is fitted and then
 * pressed, which opens the lower plate and frees a cane; the missing part completes the shield and
 * leads on to the cache. The two run on separate animations, so neither depends on the other.
 */
#include "game/levels/level/rm_corridor/corridor.h"
#include "game/shared/navigation.h"

namespace game::corridor {

/// The wreath opens the plate below it. With its shield the whole of it is the door of a cache.
void Corridor::CoatOfArms(Spot arms) {
  const std::string plate = "anm_coatarms_anm_use_wreath", panel = "anm_coatarms_anm_use_part_1",
                    far = "spr_corridor_zz_coatarms";

  // Stops the plate on open_wreath1, the function that the click then plays, so the picture does
  // not jump between the two steps.
  arms.Add(Use{.event = "use_laurelwreath",
               .action = {Play(plate, "use_wreath", "aud_use_laurelwreath_corridor")},
               .end = {Frame(plate, "open_wreath1"), Show(far + "_wreath")},
               .logic = {Enable("gfx_coatarms_clk_coatarmslaurelwreath_zone")},
               .need = Need{plate, "idle_wreath1", "aud_xx_coatarms_downplate_corridor"}});

  arms.Add(Click{
      .event = "clk_coatarmslaurelwreath",
      .action = {Play(plate, "open_wreath1", "aud_use_laurelwreath_btn_corridor")},
      .end = {LastFrame(plate, "open_wreath1"), Show(far, far + "_cane"), Remove(far + "_wreath")},
      .logic = {Enable("spr_coatarms_cane")}});

  arms.Add(Take{.event = "get_cane", .beg = {Remove("spr_coatarms_cane_sh", far + "_cane")}});

  // Enabling gmg_corridor_cache keeps the way to the cache open for later visits, while .then
  // takes the player there at once.
  arms.Add(Use{.event = "use_partcoatarms",
               .action = {Play(panel, "use_part_1", "aud_use_partcoatarms_corridor"),
                          Play(panel, "use_part_4")},
               .end = {LastFrame(panel, "use_part_4"), Remove(far + "_close")},
               .logic = {Enable("gmg_corridor_cache")},
               .need = Need{panel, "idle_part", "aud_xx_coatarms_corridor"},
               .then = [this] { game_.navigation->GotoRoom("mg_cache"); }});
}

}  // namespace game::corridor
