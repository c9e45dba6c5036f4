// What belongs to the Raven King: his casket, his book, and the mirror that he broke.

#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/story/places.h"
#include "game/levels/level/level_inv.h"

namespace game {

// One use and one click open the casket, after which the flame and the star amulet can be taken in
// either order.
void LevelInv::RavenCasket() {
  Spot casket = CloseUp("ravencasket");
  const std::string lid = "anm_ravencasket_anm", flame = "anm_ravencasket_flame";

  casket.Add(Use{.event = "use_kingamulet",
                 .action = {Play(lid, "use", "aud_use_kingamulet_ravencasket")},
                 .end = {Show("inv_ravencasket_st_5"), LastFrame(lid, "use")},
                 .logic = {Enable("gfx_ravencasket_clk_kingamulet_zone")},
                 .need = Need{lid, "idle", "aud_xx_green_triangle_box"}});

  // The flame is shown in action so that it is seen while the lid moves, and again in end, where
  // it starts its loop. End also swaps layers st_1 and st_5 for st_2, st_3 and st_4.
  casket.Add(Click{
      .event = "clk_kingamulet",
      .action = {Show(flame), Play(lid, "use1", "aud_clk_kingamulet_ravencasket")},
      .end = {Show("inv_ravencasket_st_2", "inv_ravencasket_st_3", "inv_ravencasket_st_4", flame),
              Remove("inv_ravencasket_st_1", "inv_ravencasket_st_5"), Loop(flame, "burns"),
              LastFrame(lid, "use1")},
      .logic = {Input("spr_ravencasket_flame"), Enable("spr_ravencasket_staramulet6")}});

  casket.Add(Take{.event = "get_staramulet6", .end = {Remove("inv_ravencasket_st_4")}});
  // The burning animation gives way to the sprite before the take begins, since the sprite is what
  // carries the input. Layer st_3 goes with the flame as st_4 goes with the amulet, and st_2
  // stays.
  casket.Add(Take{.event = "get_flame",
                  .beg = {Remove(flame), Show("spr_ravencasket_flame")},
                  .end = {Remove("inv_ravencasket_st_3")}});
}

// The book moves through one stamp and two page clicks, each enabling what the next step needs,
// until the bracelet is free. The shard is a side find that does not wait for them.
void LevelInv::Foliant() {
  Spot foliant = CloseUp("foliant");
  const std::string book = "anm_foliant_anm";

  foliant.Add(Take{.event = "get_mirrorpart5", .end = {Hide("spr_foliant_shadow_mirrorpart5")}});

  // The shard lies where the cover will swing to.
  foliant.Add(Use{.event = "use_printraven",
                  .action = {Then([this] { Do("get_mirrorpart5"); }),
                             Play(book, "use_stamp", "aud_use_printraven_foliant")},
                  .end = {LastFrame(book, "use_stamp"), Show("txt_foliant_note1"),
                          Hide("inv_foliant_back"), Show("inv_foliant_1")},
                  .logic = {Enable("gfx_foliant_clk_foliant1_zone")},
                  .need = Need{book, "idle", "aud_xx_foliant_inv"}});

  // The note of the old page is hidden in beg, before the paper moves, and the new one appears in
  // end, so no text hangs over a turning page. clk_foliant2 hides the second note in the same way.
  foliant.Add(Click{.event = "clk_foliant1",
                    .action = {Play(book, "ckl1", "aud_move_fst_paper_foliant")},
                    .beg = {Hide("txt_foliant_note1")},
                    .end = {LastFrame(book, "ckl1"), Show("txt_foliant_note2"),
                            Hide("inv_foliant_1"), Show("inv_foliant_2")},
                    .logic = {Enable("gfx_foliant_clk_foliant2_zone")}});

  // The bracelet's shadow appears together with the last layer, and get_braceletraven hides it
  // again.
  foliant.Add(Click{.event = "clk_foliant2",
                    .action = {Play(book, "ckl2", "aud_move_snd_paper_foliant")},
                    .beg = {Hide("txt_foliant_note2")},
                    .end = {LastFrame(book, "ckl2"), Hide("inv_foliant_2"),
                            Show("inv_foliant_3", "spr_foliant_shadow_braceletraven")},
                    .logic = {Enable("spr_foliant_braceletraven")}});

  foliant.Add(
      Take{.event = "get_braceletraven", .end = {Hide("spr_foliant_shadow_braceletraven")}});
}

// Mending the glass enables a click that shows a film, and then the bat can be taken.
void LevelInv::FrameMirror() {
  Spot mirror = CloseUp("framemirror");
  const std::string glass = "anm_framemirror_anm";

  mirror.Add(Use{.event = "use_mirrorpart",
                 .action = {Play(glass, "use_mirror", "aud_use_mirrorpart_framemirror")},
                 .end = {Hide("inv_framemirror_st_1"), Show("inv_framemirror_st_2"),
                         LastFrame(glass, "use_mirror")},
                 .logic = {Enable("gfx_framemirror_clk_framemirror_zone")},
                 .need = Need{glass, "idle_mirror", "aud_xx_broken_round_mirror_inv"}});
  // The small mirror is not accepted as the missing part, but it gets its own text instead of the
  // common refusal.
  mirror.Add(Nearly{.items = {"inv_smallmirror"},
                    .place = "gfx_framemirror_mirrorpart_zone",
                    .text = "framemirror_other_glass"});

  // The steps stand in the order film, widgets, bat. The bat's flight belongs to the mirror's
  // animation use_bat, so end has to leave the glass on that animation's last frame and not on
  // use_mirror.
  mirror.Add(Click{.event = "clk_framemirror",
                   .action = {Watch({.video = "vid_framemirror_lindberg_in_danger",
                                     .sound = "aud_vid_lindberg_in_danger_mus",
                                     .voice = "aud_vid_lindberg_in_danger_voc"}),
                              Wait(0), Then([this] {
                                game_.places->SetWidgetsVisible("DialogVideoShow", true, true);
                              }),
                              With("spr_framemirror_bat_flies", Play(glass, "use_bat"))},
                   .end = {LastFrame(glass, "use_bat")},
                   .logic = {Enable("spr_framemirror_bat1")},
                   .after_text = true});

  // Needs no end step, as no layer or shadow was shown for the bat.
  mirror.Add(Take{.event = "get_bat1"});
}

}  // namespace game
