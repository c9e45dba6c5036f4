/*
 * Sets up the bonfire zone, where two separate uses open what lies there. Sand puts the fire out
 * and lets three things be taken from it, and the oar digs up the star amulet. The plank waits for
 * neither. The fire and the ground are separate animations, so the uses can come in either order.
 */
#include "game/levels/common/sound/sound.h"
#include "game/levels/level/rm_rocks/rocks.h"

namespace game::rocks {

/// Three things lie in the flames, and a fourth is buried beside them.
void Rocks::Bonfire(Spot bonfire) {
  const std::string fire = "anm_bonfire_anm", ground = "anm_bonfire_anm_idle",
                    far_fire = "anm_rocks_anm_static_fire", far = "spr_rocks_zz_bonfire_",
                    crackle = "aud_env_kostra_rm_rocks";
  game_.sounds->SoundEnvInit(
      {.name = crackle, .owners = {bonfire.name()}, .until = {"use_bagwithsand"}});
  // Lights the near and the far fire when the room opens. The end of use_bagwithsand undoes both:
  // the near one rests on its last frame and the far one is removed.
  bonfire.Add(React{.event = "opn_rocks", .end = {Loop(fire, "burn"), Loop(far_fire, "burn")}});

  for (const std::string thing : {"plank4", "amuletkraken", "ironspike", "coal", "staramulet1"}) {
    bonfire.Add(Take{.event = "get_" + thing,
                     .beg = {Remove("spr_bonfire_shadow_" + thing)},
                     .end = {Remove(far + thing)}});
  }

  // The crackle is already bound to last until this event, but it is also removed as the first
  // step here, so it falls silent before the sand animation plays and not after it.
  bonfire.Add(Use{.event = "use_bagwithsand",
                  .action = {Then([=, this] { game_.sounds->SoundEnvRemove(crackle); }),
                             Play(fire, "use_bag", "aud_use_bagwithsand_rocks")},
                  .end = {LastFrame(fire, "use_bag"), Show(far + "sand"), Remove(far_fire)},
                  .logic = {Input("spr_bonfire_amuletkraken"), Input("spr_bonfire_ironspike"),
                            Input("spr_bonfire_coal")},
                  .need = Need{}});

  bonfire.Add(Use{.event = "use_oar",
                  .action = {Play(ground, "use_paddle", "aud_use_oar_rocks")},
                  .end = {LastFrame(ground, "use_paddle"), Remove(far + "soil")},
                  .logic = {Input("spr_bonfire_staramulet1")},
                  .need = Need{ground, "idle", "aud_xx_soil_near_bonfire"}});
  bonfire.Add(
      Nearly{.items = {"inv_plank"}, .place = "gfx_bonfire_oar_zone", .text = "bonfire_planks"});
  bonfire.Add(
      Nearly{.items = {"inv_pick"}, .place = "gfx_bonfire_oar_zone", .text = "bonfire_pick"});
}

}  // namespace game::rocks
