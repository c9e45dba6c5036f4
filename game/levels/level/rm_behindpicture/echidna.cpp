/*
 * Adds the rows of the echidna close-up, a chain in which each step enables the next. Pollen frees
 * the green eye, taking the eye frees the plank, and with both gone the tower's amulet zone opens.
 * The amulet then enables a click zone, and that click gives out the crystal and the well lever.
 */
#include "game/levels/level/rm_behindpicture/behind_picture.h"

namespace game::behindpicture {

/// It is trying to hatch the dragon's other eye, at the foot of a small locked tower.
void BehindPicture::Echidna() {
  Spot nest = DefineZone("zz_echidna");
  const std::string far = "spr_behindpicture_zz_echidna_", echidna = "anm_echidna_echidna",
                    tower = "anm_echidna_anm_tower";
  // Both take rows carry this effect, and it applies once both events are done, so the zone opens
  // with whichever take comes second. With get_greeneye done alone nothing happens; get_plank1
  // then completes the pair.
  const Effect cleared =
      Enable("gfx_echidna_amulettower_zone").When({"get_plank1", "get_greeneye"});

  // The refusal clip plays on the same object that Arrival set looping static_echidna, so the
  // refusal has to start that loop again when the clip ends.
  nest.Add(
      Use{.event = "use_pollen",
          .action = {Play(echidna, "use_pollen", "aud_use_pollen_behindpicture")},
          .end = {LastFrame(echidna, "use_pollen"), Remove("anm_behindpicture_echidna_statick")},
          .logic = {Enable("spr_echidna_greeneye")},
          .need = Need{.action = {Play(echidna, "idle_echidna", "aud_xx_echidna"),
                                  Loop(echidna, "static_echidna")}}});

  nest.Add(Take{.event = "get_greeneye",
                .end = {Hide("spr_echidna_shad_greeneye"), Remove(far + "eye")},
                .logic = {cleared, Enable("spr_echidna_plank1")}});

  nest.Add(Take{.event = "get_plank1",
                .end = {Hide("spr_echidna_shad_plank1"), Remove(far + "board")},
                .logic = {cleared}});

  nest.Add(Use{.event = "use_amulettower",
               .early = "gfx_echidna_tower",
               .action = {Play(tower, "use_tower", "aud_use_amulettower_behindpicture")},
               .end = {LastFrame(tower, "use_tower"), Alpha(far + "amulettower", 1)},
               .logic = {Enable("gfx_echidna_clk_amulettower_zone")},
               .need = Need{tower, "idle_tower", "aud_xx_amulettower_behindpicture"}});
  nest.Add(Nearly{.items = {"inv_amuletkraken"},
                  .place = "gfx_echidna_amulettower_zone",
                  .text = "other_amulet"});

  // Needs the click zone that use_amulettower enables. Its end removes the far amulettower which
  // that row made visible, and swaps cover_2 for cover.
  nest.Add(Click{.event = "clk_amulettower",
                 .action = {Play(tower, "use_tower_1", "aud_clk_amulettower_behindpicture")},
                 .end = {LastFrame(tower, "use_tower_1"), Alpha(far + "cover", 1),
                         Remove(far + "cover_2", far + "amulettower")},
                 .logic = {Enable("spr_echidna_lightingcrystal1", "spr_echidna_leverwell")}});

  nest.Add(Take{.event = "get_lightingcrystal1",
                .end = {Hide("spr_echidna_shad_lightingcrystal1"),
                        Remove("spr_behindpicture_lzz_echidna_ightingcrystal")}});

  nest.Add(Take{.event = "get_leverwell",
                .end = {Hide("spr_echidna_shad_leverwell"), Remove(far + "leverwell")}});
}

}  // namespace game::behindpicture
