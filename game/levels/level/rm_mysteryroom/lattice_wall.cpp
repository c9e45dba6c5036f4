/*
 * Sets up the close view of the lattice wall as three linked steps. Using the key enables the zone
 * for turning it, and the click there enables the tears to be taken. Each step also updates the
 * small pictures seen from the room, so that both views tell the same state.
 */
#include "game/levels/level/rm_mysteryroom/mystery_room.h"

namespace game::mysteryroom {

/// The gorvane's tears are kept under lock and key.
void MysteryRoom::LatticeWall() {
  Spot wall = DefineZone("zz_latticewall", {.round = true});
  const std::string door = "anm_latticewall_anm", from_afar = "spr_mysteryroom_zz_llatticewall_";

  wall.Add(Use{.event = "use_latticekey",
               .action = {Play(door, "use_key", "aud_use_latticekey_mysteryroom")},
               .end = {LastFrame(door, "use_key"), Show(from_afar + "key")},
               .logic = {Enable("gfx_latticewall_clk_latticekey_zone")},
               .need = Need{door, "idle_door", "aud_xx_lattice_zz_latticewall"}});

  wall.Add(
      Click{.event = "clk_latticekey",
            .action = {Play(door, "click_key", "aud_clk_latticekey_mysteryroom")},
            .end = {LastFrame(door, "click_key"), Remove(from_afar + "key", from_afar + "door"),
                    Show(from_afar + "opendoor", from_afar + "button")},
            .logic = {Enable("spr_latticewall_tearsgorvane")}});

  wall.Add(Take{.event = "get_tearsgorvane",
                .beg = {Alpha("spr_latticewall_tearsgorvane_sh", 0)},
                .end = {Remove(from_afar + "tearsgorvane")}});
}

}  // namespace game::mysteryroom
