/*
 * Sets up a close-up zone where two liquids are poured into their flasks, a board puzzle follows,
 * and the bottle it fills can be taken. The puzzle comes after both pourings, which may happen in
 * either order, and its win makes the bottle answer to input.
 */
#include "game/levels/level/rm_mysteryroom/mystery_room.h"
#include "game/levels/level/rm_mysteryroom/vessels_board.h"
#include "game/shared/operations.h"

namespace game::mysteryroom {
namespace {

/// Until a flask is filled it has a stopper and a label, and both rattle when it is touched.
Use Pour(const std::string& liquid, const std::string& side, const std::string& pouring) {
  // The names follow from side: right gives the flask anm_aquarium_click_right and, from its first
  // letter, click_r, so the stopper is click_r1 and the label click_r2.
  const std::string flask = "anm_aquarium_click_" + side, click = "click_" + side.substr(0, 1);
  const std::string stopper = click + "1", label = click + "2", anim = "anm_aquarium_";
  return {.event = "use_" + liquid,
          .action = {Play(flask, pouring, "aud_use_" + liquid + "_mysteryroom")},
          .beg = {Remove(anim + stopper, anim + label)},
          .end = {LastFrame(flask, pouring), Show("spr_mysteryroom_zz_aquarium_" + liquid)},
          .need = Need{.action = {Meanwhile({Play(anim + label, label)}),
                                  Play(anim + stopper, stopper, "aud_xx_flask_aquarium")}}};
}

}  // namespace

/// The professor brews in his aquarium: five measures of tears to four of blood.
void MysteryRoom::Aquarium() {
  Spot aquarium = DefineZone("zz_aquarium");
  const std::string from_afar = "spr_mysteryroom_zz_aquarium_";

  aquarium.Add(Take{.event = "get_signetlindberg",
                    .beg = {Remove("spr_aquarium_signetlindberg_sh")},
                    .end = {Remove(from_afar + "signetlindberg")}});

  aquarium.Add(Pour("basiliskblood", "right", "use_2"));
  aquarium.Add(Pour("tearsgorvane", "left", "use_1"));
  // Each liquid is paired with the other's flask, so that a mix-up gets a text. The literals are
  // wrapped in std::string because plain character pointers cannot be added.
  for (const auto& [liquid, other] :
       {std::pair{"basiliskblood", "tearsgorvane"}, {"tearsgorvane", "basiliskblood"}}) {
    aquarium.Add(Nearly{.items = {std::string("inv_") + liquid},
                        .place = std::string("gfx_aquarium_") + other + "_zone",
                        .text = "aquarium_other_flask"});
  }

  // Runs as part of the win and gives the existing bottle object a new picture, so no second
  // object has to take its place in the close-up.
  const Effect fill_bottle = Apply([this] {
    scene["spr_aquarium_spellpotion"].res =
        "assets/levels/level/rm_mysteryroom/zz_aquarium/spellpotion";
  });
  aquarium.Add(Puzzle{.event = "win_aquarium",
                      .after = {"use_basiliskblood", "use_tearsgorvane"},
                      .board = std::make_shared<VesselsBoard>(game_),
                      .end = {fill_bottle, Remove(from_afar + "spellpotion_empty"),
                              Show(from_afar + "spellpotion")},
                      .logic = {Input("spr_aquarium_spellpotion")}});

  aquarium.Add(
      Take{.event = "get_spellpotion", .end = {Remove(from_afar + "spellpotion")}, .then = [this] {
             // The link type is set before the dialog is asked to show.
             CallIfLoaded(game_, "port_dialog", "SetLinkType", {"endgame"});
             game_.engine.services->PortEntry("dialog", "show", "promogame");
           }});
}

}  // namespace game::mysteryroom
