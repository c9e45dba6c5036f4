// Two recipes, one against a cyclops and one against an eye. The ingredients go in in any order.

#include "game/levels/level/level_inv.h"

namespace game {

// A table row per ingredient gives the Use its event, its animation and the icon shown at the end.
// What makes the dust available is the condition that the three share.
void LevelInv::DustRecipe() {
  Spot recipe = CloseUp("dustrecipe");

  struct Ingredient {
    std::string name, number, icon;
  };
  // For coal, "2" gives the function use_2 in anm_dustrecipe_use_2, while "3" shows
  // inv_dustrecipe_state_3. The two numbers differ in each row, so one can't stand in for the
  // other.
  for (const auto& [name, number, icon] :
       {Ingredient{"coal", "2", "3"}, {"poisonedberries", "3", "4"}, {"sungrass", "1", "2"}}) {
    const std::string function = "use_" + number, anim = "anm_dustrecipe_" + function;
    // The condition names the three events in each Use, so it can be met by whichever ingredient
    // goes in last.
    recipe.Add(Use{.event = "use_" + name,
                   .action = {With("spr_dustrecipe_" + name,
                                   Play(anim, function, "aud_use_" + name + "_dustrecipe"))},
                   .end = {LastFrame(anim, function), Show("inv_dustrecipe_state_" + icon)},
                   .logic = {Enable("obj_dustrecipe_magicstuff")
                                 .When({"use_coal", "use_poisonedberries", "use_sungrass"})},
                   .need = Need{"anm_dustrecipe_idle", "idle", "aud_xx_recipe_inv"}});
  }

  // Each finds its own line, also where that of another has been seen to.
  for (const std::string thing : {"coal", "poisonedberries", "sungrass"}) {
    recipe.Add(
        Nearly{.items = {"inv_" + thing}, .place = "spr_dustrecipe_sheet", .use = "use_" + thing});
  }

  recipe.Add(Take{.event = "get_magicstuff", .object = "obj_dustrecipe_magicstuff"});
}

// The steps form a chain: opening the bottle enables the two ingredient zones, the two ingredients
// together enable the closing zone, and closing enables the smoke to be taken. A link left out
// would keep the later steps shut.
void LevelInv::SnakePoison() {
  Spot poison = CloseUp("snakepoison");
  const std::string bottle = "anm_snakepoison_anm", inside = "obj_snakepoison_inside";

  poison.Add(Read{.note = "spr_snakepoison_tag", .opened = "spr_snakepoison_depiction"});

  poison.Add(Click{
      .event = "clk_snakepoison",
      .action = {Play(bottle, "use_open", "aud_open_snakepoison")},
      .end = {Hide("inv_snakepoison_st_1"), Show("inv_snakepoison_st_2"),
              LastFrame(bottle, "use_open")},
      .logic = {Enable("gfx_snakepoison_dragonscales_zone", "gfx_snakepoison_mushroom_zone")}});

  // Both items are answered on the zone that opens the bottle, since their own zones are enabled
  // by that opening.
  poison.Add(Nearly{.items = {"inv_dragonscales", "inv_mushroom"},
                    .place = "gfx_snakepoison_clk_snakepoison_zone",
                    .text = "snakepoison_corked"});

  // The function names can't be built from the item names: dragonscales plays use_skales and
  // mushroom plays use_mashroom, so they are listed beside them.
  for (const auto& [name, function] :
       {std::pair<std::string, std::string>{"dragonscales", "use_skales"},
        {"mushroom", "use_mashroom"}}) {
    // Both end on the last frame of use_open, not of their own function, so the bottle looks the
    // same after either. What has gone in is shown by a separate _inside sprite.
    poison.Add(
        Use{.event = "use_" + name,
            .action = {With("spr_snakepoison_" + name,
                            Play(bottle, function, "aud_use_" + name + "_snakepoison"))},
            .end = {LastFrame(bottle, "use_open"), Show("spr_snakepoison_" + name + "_inside")},
            .logic = {Enable("gfx_snakepoison_clk_snakepoisonclose_zone")
                          .When({"use_dragonscales", "use_mushroom"})},
            .need = Need{bottle, "idle_bottle", "aud_xx_opened_snakepoison"}});
  }

  // The contents fade beside the closing animation, from 0.6 to 1.6, and are removed at the end.
  poison.Add(Click{.event = "clk_snakepoisonclose",
                   .action = {Meanwhile({Wait(0.6), Fade(inside, 0, 1)}),  // as it is shaken
                              Play(bottle, "use_close", "aud_close_n_shake_snakepoison")},
                   .end = {Hide("inv_snakepoison_st_2"), Show("inv_snakepoison_st_6"),
                           LastFrame(bottle, "use_close"), Remove(inside)},
                   .logic = {Enable("spr_snakepoison_poisonsmoke")}});

  poison.Add(Take{.event = "get_poisonsmoke"});
}

}  // namespace game
