// What Harold has left lying about, half finished or half broken.

#include "game/levels/levelext/levelext_inv.h"

namespace game {

void LevelExtInv::BookPage() {
  Spot page = CloseUp("bookpageext");
  const std::string paper = "anm_bookpageext_anm", plan = "spr_bookpageext_haroldplanext";

  page.Add(Use{.event = "use_developerinkext",
               .action = {With("spr_bookpageext_bottle",
                               Play(paper, "idle_bottle1", "aud_use_developerinkext_bookpageext"))},
               .beg = {Attach("txt_bookpageext_text", paper)},
               .end = {LastFrame(paper, "idle_bottle1"), Remove("inv_bookpageext_st_1"),
                       Show("txt_bookpageext_text", "gfx_bookpageext_haroldplanext",
                            "inv_bookpageext_st_2")},
               .logic = {Input(plan)},
               .need = Need{paper, "idle_bottle", "aud_xx_developerinkext_bookpageext"},
               .after_text = true});

  // The paper flies as it is, with what is written on it.
  page.Add(Take{.event = "get_haroldplanext", .beg = {Show(plan), Attach(paper, plan)}});
}

void LevelExtInv::SchoolBag() {
  Spot bag = CloseUp("schoolbagext");
  const auto layer = [](int number) { return "inv_schoolbagext_st_" + std::to_string(number); };
  // On the icon the open pocket follows the shut one, and what lies in it follows that.
  const auto pocket = [&](const std::string& animal, int shut,
                          const std::vector<std::string>& things, Effect shadows) {
    const std::string flap = "anm_schoolbagext_anm_" + animal, clasp = "clasp" + animal + "ext";
    Use use{.event = "use_" + clasp,
            .action = {Play(flap, "use_clasp_" + animal, "aud_use_" + clasp + "_schoolbagext")},
            .beg = {Show("spr_schoolbagext_" + clasp)},
            .end = {LastFrame(flap, "use_clasp_" + animal), Remove(layer(shut)),
                    Show(layer(shut + 1)), std::move(shadows)},
            .need = Need{flap, "idle_clasp_" + animal, "aud_xx_" + clasp + "_schoolbagext"}};
    int inside = shut + 2;
    for (const std::string& thing : things) {
      use.end.push_back(Show(layer(inside++)));
      use.logic.push_back(Enable("spr_schoolbagext_" + thing));
    }
    bag.Add(use);
  };

  pocket("bear", 7, {"cufflinkext", "magicbugext1"},
         Show("spr_schoolbagext_sh_cufflink", "spr_schoolbagext_sh_magicbugext1"));
  bag.Add(Take{.event = "get_cufflinkext",
               .end = {Remove(layer(9)), Hide("spr_schoolbagext_sh_cufflink")}});
  bag.Add(Take{.event = "get_magicbugext1",
               .end = {Remove(layer(10)), Hide("spr_schoolbagext_sh_magicbugext1")}});

  pocket("owl", 1, {"bookdarkmagicext"}, Show("spr_schoolbagext_sh_bookdarkmagicext"));
  bag.Add(Take{.event = "get_bookdarkmagicext",
               .end = {Remove(layer(3)), Hide("spr_schoolbagext_sh_bookdarkmagicext")}});

  pocket("snake", 4, {"ragext"}, Show());
  bag.Add(
      Take{.event = "get_ragext", .end = {Remove(layer(6)), Show("spr_schoolbagext_shad_ragext")}});
}

void LevelExtInv::BrokenStepladder() {
  Spot ladder = CloseUp("brokenstepladderext");
  const std::string wood = "anm_brokenstepladderext_anm",
                    whole = "spr_brokenstepladderext_stepladderext";

  ladder.Add(Use{.event = "use_rungext",
                 .action = {With("spr_brokenstepladderext_rung",
                                 Play(wood, "use_rung", "aud_use_rungext_brokenstepladderext"))},
                 .end = {LastFrame(wood, "use_rung"), Show("inv_brokenstepladderext_st_2")},
                 .logic = {Enable("gfx_brokenstepladderext_nailsext_zone")},
                 .need = Need{wood, "idle_rung", "aud_xx_rungext_brokenstepladderext"}});

  ladder.Add(Use{.event = "use_nailsext",
                 .action = {With("spr_brokenstepladderext_nails",
                                 Play(wood, "use_pins", "aud_use_nailsext_brokenstepladderext"))},
                 .end = {LastFrame(wood, "use_pins"), Show("inv_brokenstepladderext_st_3")},
                 .logic = {Enable("gfx_brokenstepladderext_hammerext_brokenstepladderext_zone")},
                 .need = Need{wood, "idle_pins", "aud_xx_nailsext_brokenstepladderext"}});

  ladder.Add(
      Use{.event = "use_hammerext_brokenstepladderext",
          .action = {With("spr_brokenstepladderext_hammer",
                          Play(wood, "use_hammer", "aud_use_hammerext_brokenstepladderext2"))},
          .end = {LastFrame(wood, "use_hammer"), Remove("inv_brokenstepladderext_st_3"),
                  Show("inv_brokenstepladderext_st_5", "gfx_brokenstepladderext_stepladderext")},
          .logic = {Input(whole)},
          .need = Need{wood, "idle_hammer", "aud_xx_hammerext_brokenstepladderext2"}});

  ladder.Add(Take{.event = "get_stepladderext", .beg = {Show(whole), Remove(wood)}});
}

void LevelExtInv::BrokenAmulet() {
  Spot amulet = CloseUp("brokenamuletext");
  const std::string setting = "anm_brokenamuletext_idle_crystal",
                    hook = "anm_brokenamuletext_anm_amulet",
                    whole = "spr_brokenamuletext_amuletstrengthext";

  const auto stone = [&](const std::string& name, const std::string& function,
                         const std::string& layer) {
    const std::string socket = "anm_brokenamuletext_anm_" + name;
    amulet.Add(
        Use{.event = "use_" + name,
            .action = {Play(socket, function, "aud_use_" + name + "_brokenamuletext")},
            .beg = {Show("spr_brokenamuletext_" + name)},
            .end = {LastFrame(socket, function), Show(layer)},
            .logic = {Enable("gfx_brokenamuletext_clk_stonesext_zone")
                          .When({"use_redstoneext", "use_greenstoneext", "use_yellowstoneext"})},
            .need = Need{setting, "idle", "aud_xx_stoneext_brokenamuletext"}});
  };
  stone("redstoneext", "use_crystal3", "inv_brokenamuletext_2_1");
  stone("greenstoneext", "use_crystal2", "inv_brokenamuletext_2_2");
  stone("yellowstoneext", "use_crystal1", "inv_brokenamuletext_2");

  const std::vector<std::string> mended{"clk_stonesext", "use_pendantext"};
  const Effect zone = Show("gfx_brokenamuletext_amuletstrengthext").When(mended),
               ready = Enable(whole).When(mended);

  amulet.Add(Use{.event = "use_pendantext",
                 .action = {Play(hook, "use_pendant", "aud_use_pendantext_brokenamuletext")},
                 .beg = {Show("spr_brokenamuletext_pendantext")},
                 .end = {LastFrame(hook, "use_pendant"), Show("inv_brokenamuletext_3"), zone},
                 .logic = {ready},
                 .need = Need{hook, "idle1", "aud_xx_pendantext_brokenamuletext"}});

  amulet.Add(Click{
      .event = "clk_stonesext",
      .action = {Play(setting, "use_crystals", "aud_clk_stonesext_brokenamuletext")},
      .beg = {Remove("anm_brokenamuletext_anm_yellowstoneext",
                     "anm_brokenamuletext_anm_greenstoneext",
                     "anm_brokenamuletext_anm_redstoneext")},
      .end = {LastFrame(setting, "use_crystals"),
              Hide("inv_brokenamuletext_2", "inv_brokenamuletext_2_1", "inv_brokenamuletext_2_2"),
              Show("inv_brokenamuletext_4"), zone},
      .logic = {ready}});

  amulet.Add(Take{
      .event = "get_amuletstrengthext", .beg = {Alpha(whole, 1)}, .end = {Remove(setting, hook)}});
}

void LevelExtInv::TorchBase() {
  Spot torch = CloseUp("torchbaseext");
  const std::string base = "anm_torchbaseext_anm";

  // The rag winds itself on; only a load between the two leaves that to a click.
  torch.Add(Use{.event = "use_ragresinext",
                .action = {With("spr_torchbaseext_rag",
                                Play(base, "use_shawl", "aud_use_ragresinext_torchbaseext"))},
                .end = {LastFrame(base, "use_shawl")},
                .logic = {Enable("gfx_torchbaseext_clk_ragresinext_zone")},
                .need = Need{base, "idle", "aud_xx_ragresinext_torchbaseext"},
                .next = {"clk_ragresinext"}});
  torch.Add(Nearly{.items = {"inv_ragext"},
                   .place = "gfx_torchbaseext_ragresinext_zone",
                   .text = "torchbaseext_rag"});

  torch.Add(Click{
      .event = "clk_ragresinext",
      .action = {Play(base, "use_shawl1", "aud_clk_ragresinext_torchbaseext")},
      .end = {LastFrame(base, "use_shawl1"), Remove("inv_torchbaseext_1", "inv_torchbaseext_2"),
              Show("gfx_torchbaseext_torchext", "inv_torchbaseext_3")},
      .logic = {Input("spr_torchbaseext_torchext")}});

  torch.Add(
      Take{.event = "get_torchext", .beg = {Show("spr_torchbaseext_torchext"), Remove(base)}});
}

void LevelExtInv::BrokenWatch() {
  Spot watch = CloseUp("brokenwatchext");
  const std::string face = "anm_brokenwatchext_anm", mounting = "anm_brokenwatchext_use_arrow";
  const std::vector<std::string> both{"use_minutehandext", "use_hourhandext"};

  const auto hand = [&](const std::string& name, const std::string& arrow,
                        const std::string& layer) {
    watch.Add(
        Use{.event = "use_" + name,
            .action = {With("spr_brokenwatchext_" + name,
                            Play(mounting, "use_" + arrow, "aud_use_" + name + "_brokenwatchext"))},
            .end = {Frame(mounting, "use_" + arrow), Show("spr_brokenwatchext_" + arrow, layer),
                    Remove(face, mounting).When(both)},
            .logic = {Enable("spr_brokenwatchext_magicwatchext").When(both)},
            .need = Need{face, "idle", "aud_xx_" + name + "_brokenwatchext"}});
  };
  hand("minutehandext", "arrow_green_big", "inv_brokenwatchext_1");
  hand("hourhandext", "arrow_pink_small", "inv_brokenwatchext_2");

  watch.Add(Take{.event = "get_magicwatchext",
                 .end = {Remove("spr_brokenwatchext_arrow_green_big",
                                "spr_brokenwatchext_arrow_pink_small")}});
}

}  // namespace game
