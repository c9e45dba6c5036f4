/*
 * Sets up the stump zone, with a hand mill and a star amulet stuck in the wood. The two things the
 * mill needs share one effect, which opens the grinding once both are in place; grinding enables
 * the dust. The forceps and the amulet form a branch of their own that neither waits for the mill
 * nor holds it up.
 */
#include "game/levels/level/rm_nearcastle/near_castle.h"

namespace game::nearcastle {

/// A hand mill wants something to grind and a knob for its handle, in either order. In the wood
/// below it sticks a point of the star.
void NearCastle::Stump() {
  Spot stump = DefineZone("zz_stump");
  const std::string stuff = "anm_stump_anm_magicstuff", paper = "anm_stump_anm_paper",
                    dish = "anm_stump_anm_idle1";
  const std::string bare = "vid_stump_vid_idle_click_13", fitted = "vid_stump_vid_attach_handle_24";
  const std::string mill = "vid_stump_vid_use_millstone_127";
  // Both uses carry this effect and it names both events, so whichever comes second opens the
  // place. On one use alone, it would miss the case where that use comes first.
  const Effect ready =
      Enable("gfx_stump_clk_dusting_zone").When({"use_magicstuff", "use_magicstone"});

  stump.Add(
      Use{.event = "use_magicstuff",
          .action = {Meanwhile({Play(stuff, "use_paper1")}),
                     Play(paper, "use_paper", "aud_use_magicstuff_nearcastle")},
          .end = {LastFrame(paper, "use_paper"), LastFrame(stuff, "use_paper1"),
                  Show("spr_nearcastle_zz_stump_paper", "spr_nearcastle_zz_stump_magicstuff")},
          .logic = {ready},
          .need = Need{dish, "idle1", "aud_xx_bowl_on_stump"}});
  stump.Add(Nearly{.items = {"inv_coal", "inv_poisonedberries", "inv_sungrass"},
                   .place = "gfx_stump_magicstuff_zone",
                   .text = "stump_unmixed"});

  // Three films take turns in one place: bare answers while the knob is missing and goes when the
  // use begins, fitted shows it being put on, and mill stands there afterwards until clk_dusting
  // runs it.
  stump.Add(Use{.event = "use_magicstone",
                .action = {Film(fitted, "aud_use_magicstone_nearcastle")},
                .beg = {Remove(bare)},
                .end = {Remove(fitted), Show(mill, "spr_nearcastle_zz_stump_handle")},
                .logic = {ready},
                .need = Need{.action = {Film(bare, "aud_xx_stone_mill")}}});

  // The mill film runs while the dish fills, and nothing waits for it to finish, so the last step
  // stops it. That step holds a copy of the name, as it runs after this method has returned.
  stump.Add(Click{.event = "clk_dusting",
                  .action = {Play(stuff, "use_paper2", "aud_clk_dusting_nearcastle"),
                             Meanwhile({Film(mill)}), Play(dish, "fills")},
                  .end = {Remove(stuff, "spr_nearcastle_zz_stump_magicstuff"), Frame(dish, "idle1"),
                          Show("spr_nearcastle_zz_stump_powder")},
                  .logic = {Enable("spr_stump_magicdust")},
                  .then = [this, mill] { scene[mill].StopVideo(); }});

  stump.Add(Take{
      .event = "get_magicdust",
      .end = {Remove(dish, "spr_nearcastle_zz_stump_bowl", "spr_nearcastle_zz_stump_powder")}});

  stump.Add(
      Use{.event = "use_magicforceps",
          .action = {Play("anm_stump_anm_tongs", "use_tongs", "aud_use_magicforceps_nearcastle")},
          .end = {LastFrame("anm_stump_anm_tongs", "use_tongs")},
          .logic = {Enable("spr_stump_staramulet5")},
          .need = Need{"anm_stump_anm_tongs", "idle", "aud_xx_triangle_in_stump"}});
  stump.Add(Nearly{.items = {"inv_ironspike", "inv_hammer"},
                   .place = "gfx_stump_magicforceps_zone",
                   .text = "stump_poke"});

  stump.Add(Take{.event = "get_staramulet5", .end = {Remove("spr_nearcastle_zz_stump_am")}});
}

}  // namespace game::nearcastle
