// The four corners of the entrance that can be looked into.

#include "game/levels/common/story/fit.h"
#include "game/levels/common/story/story_chapter.h"
#include "game/levels/levelext/rm_entrypointext/old_entrance.h"

namespace game::entrypointext {
namespace {

Use Fit(const std::string& item, const std::string& prop, const std::string& move, Effects end,
        Effects logic) {
  // The move gives two names: "left" becomes use_left for the action and idle_left for the Need,
  // both on the same prop. An animation used here has to have both.
  return FitIn("entrypointext", item, prop, "use_" + move, {prop, "idle_" + move}, std::move(end),
               std::move(logic));
}

}  // namespace

/// First warmth, then medicine.
void OldEntrance::FirstAid(Spot harold) {
  const std::string body = "anm_haroldext_anm", shawl = "anm_haroldext_shawlext",
                    shawl_afar = "spr_entrypointext_zz_haroldext_shawlext";

  harold.Add(Take{.event = "get_pendantext",
                  .end = {Remove("spr_haroldext_shad_pendantext",
                                 "spr_entrypointext_zz_haroldext_pendantext")}});

  // Kept in a variable because two fields are changed before it is added; after the std::move it
  // must not be used again.
  Use wrap = Fit("shawlext", shawl, "shawlext", {Show(shawl_afar)},
                 {Enable("gfx_haroldext_medicineext_zone")});
  wrap.before = [this] { Do("get_pendantext"); };  // the zone closes for good with the medicine
  // Replaces the Need that Fit has built from the shawl. Harold himself moves instead and then
  // returns to his loop, while the shawl's idle_shawlext serves the medicine further down.
  wrap.need = Need{.action = {Play(body, "idle_harold", "aud_xx_shawlext_entrypointext"),
                              Loop(body, "static_harold")}};
  harold.Add(std::move(wrap));

  // One effect for two places: the action needs Harold in front before the bottle moves, and the
  // end sets the same depth as part of the final state.
  const Effect in_front = Apply([this] { scene[kHarold].pos_z = 2; });
  // The shawl goes at the beginning but its copy in the entrance only at the end. The dialogue
  // zone is enabled last, so he can be spoken to only after the medicine.
  harold.Add(Use{.event = "use_medicineext",
                 .action = {Frame(kHarold, "static_harold2"), in_front,
                            With("spr_haroldext_medicine",
                                 Play(body, "use_bootle", "aud_use_medicineext_entrypointext"))},
                 .beg = {Remove(shawl)},
                 .end = {LastFrame(body, "use_bootle"), Loop(kHarold, "static_harold2"), in_front,
                         Remove(shawl_afar)},
                 .logic = {Enable("gfx_entrypointext_dlg_entrypointext_haroldext1_zone")},
                 .need = Need{shawl, "idle_shawlext", "aud_xx_medicineext_entrypointext"}});
}

/// Two doors, and neither has its handle.
void OldEntrance::Closet(Spot closet) {
  const std::string afar = "spr_entrypointext_zz_haroldclosetext_";
  // Trust the pair and not the item's name: taking boxringext removes the copy ending in
  // trinketext1, and taking trinketext1 removes the one ending in doorhandle.
  const auto take = [&](const std::string& item, const std::string& copy, bool draggable = true) {
    closet.Add(Take{.event = "get_" + item,
                    .draggable = draggable,
                    .end = {Hide("spr_haroldclosetext_shad_" + item), Remove(afar + copy)}});
  };

  take("boxringext", "trinketext1");
  take("trinketext1", "doorhandle");

  // The silver handle fits the left door and the gold one the right. Each changes only its own
  // copies and enables its own two things, so the doors can be opened in either order.
  closet.Add(
      Fit("silverhandleext", "anm_haroldclosetext_left", "left",
          {Remove(afar + "silver_close"), Show(afar + "silver_open")},
          {Enable("spr_haroldclosetext_schoolbagext", "spr_haroldclosetext_screwdriverext")}));
  take("schoolbagext", "schoolbagext", false);
  take("screwdriverext", "screwdriverext");

  closet.Add(
      Fit("goldhandleext", "anm_haroldclosetext_right", "right",
          {Remove(afar + "gold_close"), Show(afar + "gold_open")},
          {Enable("spr_haroldclosetext_brokenstepladderext", "spr_haroldclosetext_corkscrewext")}));
  take("brokenstepladderext", "brokenstepladderext", false);
  take("corkscrewext", "corkscrewext");
}

/// A box whose ring comes off in the hand, and a cage with a gap in its ornament.
void OldEntrance::Birdcage(Spot cage) {
  // The box is one animation for two steps, idle_part when the old ring comes off and use_handle
  // when the new one goes on.
  const std::string afar = "spr_entrypointext_zz_birdcageext_", box = "anm_birdcageext_boxringext";
  const auto take = [&](const std::string& item) {
    cage.Add(Take{.event = "get_" + item,
                  .end = {Hide("spr_birdcageext_shad_" + item), Remove(afar + item)}});
  };

  cage.Add(Take{.event = "get_shawlext",
                .end = {Hide("spr_birdcageext_shad_shawlext"), Remove(afar + "shawlext")}});

  // Enables the zone for the new ring, so the old one has to be off before boxringext can be
  // fitted.
  cage.Add(Click{.event = "clk_brokeringext",
                 .action = {Play(box, "idle_part", "aud_clk_brokeringext_entrypointext")},
                 .end = {LastFrame(box, "idle_part"), Remove(afar + "doorhandle")},
                 .logic = {Enable("gfx_birdcageext_boxringext_zone")}});
  cage.Add(Nearly{.items = {"inv_boxringext"},
                  .place = "gfx_birdcageext_clk_brokeringext_zone",
                  .text = "birdcageext_old_ring"});
  // Of the three copies shown, the scalpel's and the ink's go with their takes and the open box
  // stays.
  cage.Add(Fit("boxringext", box, "handle",
               {Show(afar + "box", afar + "scalpelext", afar + "developerinkext")},
               {Enable("spr_birdcageext_scalpelext", "spr_birdcageext_developerinkext")}));
  take("scalpelext");
  take("developerinkext");

  cage.Add(Fit("patternpartext", "anm_birdcageext_cage", "door",
               {Remove(afar + "close"), Show(afar + "open")},
               {Enable("spr_birdcageext_combinationext3")}));
  take("combinationext3");
}

/// It opens for both halves of the trinket, in either order.
void OldEntrance::Suitcase(Spot suitcase) {
  const std::string afar = "spr_entrypointext_ho_", search = "gho_entrypointext_haroldthingsext";
  const std::vector<std::string> both{"use_trinketext1", "use_trinketext2"};
  const auto half = [&](const std::string& item, const std::string& metal, const std::string& cap) {
    // The order inside the end matters. The second half first shows its own trinket, and the last
    // Remove, which waits for both, then clears it along with the other one; the other way round
    // it would be left lying there. After the first half alone, one trinket is visible and one cap
    // is gone.
    return Fit(
        item, "anm_haroldsuitcaseext_" + item, metal,
        {Show(afar + metal + "_trinket"), Remove(afar + cap),
         Show(afar + "object", afar + "open").When(both),
         Remove(afar + "close", afar + "trash", afar + "gold_trinket", afar + "silver_trinket")
             .When(both)},
        {Enable(search).When(both)});
  };

  suitcase.Add(Take{
      .event = "get_combinationext1",
      .end = {Remove("spr_haroldsuitcaseext_shad_combinationext1", afar + "combinationext1")}});

  Use gold = half("trinketext1", "gold", "silver_cap_close");
  // Put in front of the half's own action, so the combination is collected before the trinket
  // moves. Only the gold half does this.
  gold.action.insert(gold.action.begin(), Then([this] { Do("get_combinationext1"); }));
  suitcase.Add(std::move(gold));
  suitcase.Add(half("trinketext2", "silver", "gold_cap_close"));

  // Undoes what the two halves have set up together: the search is closed and the object's copy
  // removed, while the open suitcase stays.
  Here().Add(
      React{.event = "win_haroldthingsext", .end = {Disable(search), Remove(afar + "object")}});
}

}  // namespace game::entrypointext
