// The way to the oblivion spell: a book undoes the rite, the rite gives back the medallion, and the
// medallion holds what the map lacks.

#include "game/levels/levelext/levelext_inv.h"

namespace game {

void LevelExtInv::CloseBook() {
  Spot book = CloseUp("closebookext");
  const std::string cover = "anm_closebookext_anm", spells = "spr_closebookext_spellbookext";

  book.Add(Use{
      .event = "use_symbolelementext",
      .action = {With("spr_closebookext_symbolelementext",
                      Play(cover, "use", "aud_use_symbolelementext_closebookext"))},
      .end = {LastFrame(cover, "use"), Remove("inv_closebookext_back"), Show("inv_closebookext_1")},
      .logic = {Enable("gfx_closebookext_clk_symbolelementext_zone")},
      .need = Need{cover, "idle", "aud_xx_symbolelementext_closebookext"}});

  book.Add(Click{.event = "clk_symbolelementext",
                 .action = {Play(cover, "open", "aud_open_book_closebookext")},
                 .end = {LastFrame(cover, "open"), Remove("inv_closebookext_1"),
                         Show("inv_closebookext_2", "inv_closebookext_3",
                              "gfx_closebookext_spellbookext", "spr_closebookext_tweezersext_sh")},
                 .logic = {Enable("spr_closebookext_tweezersext")}});

  book.Add(Take{.event = "get_tweezersext",
                .end = {Hide("spr_closebookext_tweezersext_sh"), Remove("inv_closebookext_3")},
                .logic = {Input(spells)}});

  book.Add(Take{.event = "get_spellbookext", .end = {Show(spells), Remove(cover)}});
}

void LevelExtInv::AgnesMedallion() {
  Spot medallion = CloseUp("agnesmedallionext");
  const std::string lid = "anm_agnesmedallionext_anm";

  medallion.Add(
      Use{.event = "use_buttonext",
          .action = {With("spr_agnesmedallionext_button",
                          Play(lid, "use_button", "aud_use_buttonext_agnesmedallionext"))},
          .end = {LastFrame(lid, "use_button"), Remove("inv_agnesmedallionext_1"),
                  Show("inv_agnesmedallionext_2")},
          .logic = {Enable("gfx_agnesmedallionext_clk_buttonext_zone")},
          .need = Need{lid, "idle", "aud_xx_buttonext_agnesmedallionext"}});

  medallion.Add(
      Click{.event = "clk_buttonext",
            .action = {Play(lid, "open", "aud_clk_buttonext_agnesmedallionext")},
            .end = {LastFrame(lid, "open"), Remove("inv_agnesmedallionext_2"),
                    Show("inv_agnesmedallionext_3", "spr_agnesmedallionext_mappartext_sh")},
            .logic = {Enable("spr_agnesmedallionext_mappartext")}});

  medallion.Add(
      Take{.event = "get_mappartext", .end = {Hide("spr_agnesmedallionext_mappartext_sh")}});
}

void LevelExtInv::MapBase() {
  Spot map = CloseUp("mapbaseext");
  const std::string sheet = "anm_mapbaseext_anm", spell = "spr_mapbaseext_oblivionspellext";

  int stage = 1;
  const auto step = [&](const std::string& item, const std::string& move, Effects opens) {
    const std::string before = "inv_mapbaseext_st_" + std::to_string(stage);
    const std::string after = "inv_mapbaseext_st_" + std::to_string(++stage);
    map.Add(Use{.event = "use_" + item,
                .action = {With("spr_mapbaseext_" + item,
                                Play(sheet, "use_" + move, "aud_use_" + item + "_mapbaseext"))},
                .end = {LastFrame(sheet, "use_" + move), Remove(before), Show(after)},
                .logic = std::move(opens),
                .need = Need{sheet, "idle_" + move, "aud_xx_" + item + "_mapbaseext"}});
  };
  step("mappartext", "part", {Enable("gfx_mapbaseext_magicinkext_zone")});
  step("magicinkext", "ink", {Enable("gfx_mapbaseext_featherphoenixext_zone")});
  step("featherphoenixext", "phenix", {Show("gfx_mapbaseext_oblivionspellext"), Input(spell)});

  map.Add(Take{.event = "get_oblivionspellext", .end = {Show(spell), Remove(sheet)}});
}

}  // namespace game
