/*
 * Sets up the grotto zone: four things to take, a trap for the iron spike, two sockets for
 * crystals and the amulet puzzle on the stone. The trap's step enables the recipe. The puzzle
 * waits for both crystals, and winning it enables the hammer and the sungrass.
 */
#include "game/levels/level/rm_nearcastle/amulet_board.h"
#include "game/levels/level/rm_nearcastle/near_castle.h"

namespace game::nearcastle {

/// A trap holds the recipe for the dust, and a round stone what else the cyclops has to fear.
void NearCastle::Grotto() {
  Spot grotto = DefineZone("zz_grotto");
  const std::string far = "spr_nearcastle_zz_groto_";

  for (const std::string thing : {"magicstone", "dustrecipe", "hammer", "sungrass"}) {
    // The recipe is the one thing of the four that is not draggable.
    grotto.Add(Take{.event = "get_" + thing,
                    .draggable = thing != "dustrecipe",
                    .end = {Hide("spr_armoredskeleton_shad_" + thing), Remove(far + thing)}});
  }

  grotto.Add(
      Use{.event = "use_ironspike",
          .action = {Play("anm_grotto_trap", "use_ironspike", "aud_use_ironspike_nearcastle")},
          .end = {LastFrame("anm_grotto_trap", "use_ironspike"), Remove(far + "trap"),
                  Show(far + "ironspike")},
          .logic = {Enable("spr_grotto_dustrecipe")},
          .need = Need{"anm_grotto_trap", "idle_trap", "aud_xx_trap_zz_grotto"}});
  grotto.Add(
      Nearly{.items = {"inv_oar"}, .place = "gfx_grotto_ironspike_zone", .text = "grotto_oar"});

  for (const std::string n : {"1", "2"}) {
    // One number ties socket, event, sound and far picture together: for 1, use_lightingcrystal1
    // plays use_part_1 on anm_grotto_use_part_1.
    const std::string socket = "anm_grotto_use_part_" + n, lights = "use_part_" + n;
    grotto.Add(Use{.event = "use_lightingcrystal" + n,
                   .action = {Play(socket, lights, "aud_use_lightingcrystal" + n + "_nearcastle")},
                   .end = {LastFrame(socket, lights), Show("spr_nearcastle_wrong_part_" + n)},
                   .need = Need{"anm_grotto_cap", "idle_cap", "aud_xx_plate_w_amulets_zz_grotto"}});
    // Both crystals are named at both sockets, so the loop needs no case for which of them is the
    // wrong one.
    grotto.Add(Nearly{.items = {"inv_lightingcrystal1", "inv_lightingcrystal2"},
                      .place = "gfx_grotto_lightingcrystal" + n + "_zone",
                      .text = "grotto_other_socket"});
  }

  // From now on they belong to the stone, and roll away with it.
  const Effect loose = Remove("anm_grotto_use_part_1", "anm_grotto_use_part_2"),
               set = Show("spr_grotto_cap_crystal_1", "spr_grotto_cap_crystal_2");
  // The event name must stay the one AmuletBoard uses, since its LayOut asks for the same flag.
  // The crystals are swapped for those on the stone before win_cap plays, or they would stay
  // behind when it rolls. The end repeats the swap, so that it describes the whole finished state
  // by itself, and takes away the far crystal pictures that the two uses have shown.
  grotto.Add(Puzzle{.event = "win_grotto",
                    .after = {"use_lightingcrystal1", "use_lightingcrystal2"},
                    .board = std::make_shared<AmuletBoard>(game_),
                    .action = {loose, set, Play("anm_grotto_cap", "win_cap")},
                    .end = {loose, set, LastFrame("anm_grotto_cap", "win_cap"),
                            Remove(far + "door", "spr_nearcastle_wrong_part_1",
                                   "spr_nearcastle_wrong_part_2", "obj_grotto_win_grotto_zoom"),
                            Show(far + "door_1", far + "hammer", far + "sungrass"),
                            Remove("obj_grotto_drawings_bbt")},  // the stone rolls over them
                    .logic = {Enable("spr_grotto_hammer", "spr_grotto_sungrass")}});
}

}  // namespace game::nearcastle
