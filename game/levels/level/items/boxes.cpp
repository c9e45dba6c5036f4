// A watch without time in it, a casket for night and day, and a box that wants to be wound up.

#include "game/levels/level/level_inv.h"

namespace game {

// Links three events so that the logic of one opens what the next one needs: use_clockbutton
// enables the button's zone, clk_goldwatchbutton puts input on the lens, and get_lens takes it.
// The zone carries the name of the click event, so the two have to be renamed together. The
// inventory picture moves along the same chain, from back to st_2 to st_3.
void LevelInv::GoldWatch() {
  Spot watch = CloseUp("goldwatch");

  // Ends on Frame of open_cover, the animation that the click below plays, so the watch at rest
  // and its next movement come from the same animation.
  watch.Add(Use{.event = "use_clockbutton",
                .action = {Play("anm_goldwatch_anm", "use_key", "aud_use_clockbutton_goldwatch")},
                .end = {Frame("anm_goldwatch_anm", "open_cover"), Hide("inv_goldwatch_back"),
                        Show("inv_goldwatch_st_2")},
                .logic = {Enable("gfx_goldwatch_clk_goldwatchbutton_zone")},
                .need = Need{"anm_goldwatch_anm", "idle_cover", "aud_xx_goldwatch"}});

  watch.Add(Click{
      .event = "clk_goldwatchbutton",
      .action = {Play("anm_goldwatch_anm", "open_cover", "aud_use_pre_clockbutton_goldwatch")},
      .end = {LastFrame("anm_goldwatch_anm", "open_cover"), Hide("inv_goldwatch_st_2"),
              Show("inv_goldwatch_st_3")},
      .logic = {Input("spr_goldwatch_lens")}});

  watch.Add(Take{.event = "get_lens"});
}

// Neither half waits for the other.
void LevelInv::MagicCasket() {
  // The halves share no animation object, zone or numbered sprite. Keep it so when adding steps,
  // because either star may come first and must not disturb what the other has left behind.
  Spot casket = CloseUp("magiccasket");

  const std::string night = "anm_magiccasket_anm_use_blue_star";
  casket.Add(Use{.event = "use_bluestar",
                 .action = {Play(night, "use_blue_star", "aud_use_bluestar_magiccasket")},
                 .end = {Alpha("spr_magiccasket_st_7", 1), Frame(night, "use_blue_star_1")},
                 .logic = {Enable("gfx_magiccasket_clk_bluestar_zone")},
                 .need = Need{night, "idle_2cover", "aud_xx_blue_star_chest"}});
  // st_7 was made opaque by use_bluestar. It fades over 0.4 while the animation runs, then end
  // removes it and brings up st_4 and st_5. The figurine takes st_5 with it later, and st_4 stays.
  casket.Add(
      Click{.event = "clk_bluestar",
            .action = {Together({Play(night, "use_blue_star_1", "aud_use_pre_bluestar_magiccasket"),
                                 Fade("spr_magiccasket_st_7", 0, 0.4)})},
            .end = {Remove("spr_magiccasket_st_7"), Alpha("spr_magiccasket_st_4", 1),
                    Alpha("spr_magiccasket_st_5", 1), LastFrame(night, "use_blue_star_1")},
            .logic = {Input("spr_magiccasket_magefigurine2")}});
  casket.Add(Take{.event = "get_magefigurine2", .end = {Remove("spr_magiccasket_st_5")}});

  const std::string day = "anm_magiccasket_anm_use_yellow_star";
  casket.Add(Use{.event = "use_yellowstar",
                 .action = {Play(day, "use_yellow_star", "aud_use_yellowstar_magiccasket")},
                 .end = {Alpha("spr_magiccasket_st_8", 1), Frame(day, "use_yellow_star_1")},
                 .logic = {Enable("gfx_magiccasket_clk_yellowstar_zone")},
                 .need = Need{day, "idle_1cover", "aud_xx_yellow_star_chest"}});
  // The animation and both fades run side by side. st_8 fades from the start, while st_6 waits
  // 1.38 and is gone at 1.38 + 0.12 = 1.5. That wait is a fixed number and does not follow the
  // animation if its length changes.
  casket.Add(Click{
      .event = "clk_yellowstar",
      .action = {Together({Play(day, "use_yellow_star_1", "aud_use_pre_yellowstar_magiccasket"),
                           Fade("spr_magiccasket_st_8", 0, 0.4),
                           InOrder({Wait(1.38), Fade("spr_magiccasket_st_6", 0, 0.12)})})},
      .end = {Remove("spr_magiccasket_st_8", "spr_magiccasket_st_6"),
              Alpha("spr_magiccasket_st_2", 1), Alpha("spr_magiccasket_st_3", 1),
              Alpha("spr_magiccasket_st_9", 1), LastFrame(day, "use_yellow_star_1")},
      .logic = {Input("spr_magiccasket_pollen"), Input("spr_magiccasket_professorcard")}});
  // Covers the mix-up of the two stars in both directions: with star "bluestar" and side
  // "yellowstar", inv_bluestar on gfx_magiccasket_yellowstar_zone brings the text
  // magiccasket_other_side.
  for (const auto& [star, side] :
       {std::pair{"bluestar", "yellowstar"}, {"yellowstar", "bluestar"}}) {
    casket.Add(Nearly{.items = {std::string("inv_") + star},
                      .place = std::string("gfx_magiccasket_") + side + "_zone",
                      .text = "magiccasket_other_side"});
  }
  casket.Add(Nearly{.items = {"inv_keychain"},
                    .place = "obj_magiccasket_keyhole_bbt",
                    .text = "magiccasket_keyhole"});
  // Pollen and card get their input in the same step and can leave in either order, so each take
  // removes just its own layer and shadow.
  casket.Add(Take{.event = "get_pollen",
                  .end = {Remove("spr_magiccasket_st_9", "spr_magiccasket_pollen_shad")}});
  casket.Add(Take{.event = "get_professorcard",
                  .end = {Remove("spr_magiccasket_st_3", "spr_magiccasket_professorcard_shad")}});
}

// A single use opens the box and gives input to both finds at once, with no click between.
void LevelInv::SecretBox() {
  Spot box = CloseUp("secretbox");

  // The film comes before the cover's animation, and end removes the film, sets the lid to its
  // last frame and shows the key in place.
  box.Add(Use{.event = "use_winderkey",
              .action = {Film("vid_secretbox_vid_use_key_casket_61", "aud_use_winderkey_secretbox"),
                         Play("anm_secretbox_anm", "open_cover")},
              .end = {LastFrame("anm_secretbox_anm", "open_cover"),
                      Remove("vid_secretbox_vid_use_key_casket_61"), Alpha("spr_secretbox_key", 1),
                      Hide("inv_secretbox_back"),
                      Show("inv_secretbox_st_2", "inv_secretbox_st_3", "inv_secretbox_st_4")},
              .logic = {Input("spr_secretbox_redelement"), Input("spr_secretbox_ruby")},
              .need = Need{"anm_secretbox_anm", "idle_cover", "aud_xx_secretbox_inv"}});

  // Of the three inventory layers shown above, st_4 goes with the red element and st_3 with the
  // ruby, while st_2 remains as the emptied box.
  box.Add(Take{.event = "get_redelement",
               .end = {Remove("spr_secretbox_redelement_sh", "inv_secretbox_st_4")}});
  box.Add(
      Take{.event = "get_ruby", .end = {Remove("inv_secretbox_st_3", "spr_secretbox_ruby_sh")}});
}

}  // namespace game
