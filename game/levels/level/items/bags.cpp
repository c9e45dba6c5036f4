// What two girls and a professor carry with them. Each bag opens for one thing only.

#include "game/levels/common/hud.h"
#include "game/levels/level/level_inv.h"

namespace game {

// The steps hang together by names. The icon enables the zone of "clk_zavezebagopen", that click
// makes the photo ready, and reading it leads to "clk_zavezebagnote", which frees the two things.
// A renamed event needs its zone renamed as well, as the zone is "gfx_zavezebag_", the event and
// "_zone".
void LevelInv::ZavezeBag() {
  Spot bag = CloseUp("zavezebag");
  DefineAction("zavezebag_open", [this](const std::string&) {
    game_.hud->TutorialFirst("tutorial_use1");
    game_.hud->TutorialFirst("tutorial_get1");
  });
  DefineAction("zavezebag_close",
               [this](const std::string&) { game_.hud->TutorialFirst("tutorial_zz"); });

  // The icon leaves the animation at "open", the function that the next click plays, and not at
  // the end of "use".
  bag.Add(Use{.event = "use_schoolicon",
              .action = {Play("anm_zavezebag_anm", "use", "aud_use_schoolicon_zavezebag")},
              .end = {Frame("anm_zavezebag_anm", "open")},
              .logic = {Enable("gfx_zavezebag_clk_zavezebagopen_zone")},
              .need = Need{"anm_zavezebag_anm", "idle", "aud_xx_closedbagzaveze"}});

  bag.Add(Click{.event = "clk_zavezebagopen",
                .action = {Play("anm_zavezebag_anm", "open", "aud_open_zavezebag")},
                .end = {LastFrame("anm_zavezebag_anm", "open"), Input("spr_zavezebag_photo"),
                        Remove("inv_zavezebag_state_1")},
                .logic = {Enable("gfx_zavezebag_clk_zavezebagnote_zone")}});

  // The rest comes to light when the photo on top has been looked at.
  bag.Add(
      Read{.note = "spr_zavezebag_photo", .text = "zavezebag_photo", .once = "clk_zavezebagnote"});
  // There is no action here because reading the photo was the visible part. The photo is switched
  // off so that it doesn't stay in use once the things are free.
  bag.Add(Click{
      .event = "clk_zavezebagnote",
      .end = {Disable("spr_zavezebag_photo"), Remove("inv_zavezebag_state_4")},
      .logic = {Enable("spr_zavezebag_partcoatarms1", "spr_zavezebag_schoolemblem1")},
      .then = [this] {
        // Both things start again from 0 and so fade in within 0.2 seconds instead of standing
        // there at once.
        for (const char* thing : {"spr_zavezebag_partcoatarms1", "spr_zavezebag_schoolemblem1"}) {
          scene[thing].Animate("alp", {{.a = 0}, {.time = 0.2, .a = 1}});
        }
        game_.hud->TutorialFirst("tutorial_get1");
      }});

  bag.Add(Take{.event = "get_partcoatarms1"});
  // The emblem takes a picture of the bag's state with it; the part of the coat of arms has none
  // to remove.
  bag.Add(Take{.event = "get_schoolemblem1", .end = {Remove("inv_zavezebag_state_3")}});
}

// This runs like ZavezeBag, from the amulet to the click, the note and the things, but pictures
// are hidden and shown here instead of removed.
void LevelInv::GretaClutch() {
  Spot clutch = CloseUp("gretaclutch");

  clutch.Add(Use{.event = "use_livamulet",
                 .action = {Play("anm_gretaclutch_anm", "use", "aud_use_livamulet_gretaclutch")},
                 .end = {Frame("anm_gretaclutch_anm", "open")},
                 .logic = {Enable("gfx_gretaclutch_clk_gretacluthopen_zone")},
                 .need = Need{"anm_gretaclutch_anm", "idle", "aud_xx_closed_gretaclutch"}});

  // Opening swaps the closed picture for five. The later steps hide four of them: 5 with the note,
  // 4 with the mirror, 2 with the potion and 3 with the ring. Picture 1 stays.
  clutch.Add(
      Click{.event = "clk_gretacluthopen",
            .action = {Play("anm_gretaclutch_anm", "open", "aud_open_gretaclutch")},
            .end = {LastFrame("anm_gretaclutch_anm", "open"), Input("spr_gretaclutch_stranica_1"),
                    Hide("inv_gretaclutch_back"),
                    Show("inv_gretaclutch_st_1", "inv_gretaclutch_st_2", "inv_gretaclutch_st_3",
                         "inv_gretaclutch_st_4", "inv_gretaclutch_st_5")},
            .logic = {Enable("gfx_gretaclutch_clk_gretacluthnote_zone")}});

  // The page on the pile and the large page to read are two objects, so opened has to name the
  // second.
  clutch.Add(Read{.note = "spr_gretaclutch_stranica_1",
                  .opened = "spr_gretaclutch_stranica_big",
                  .text = "gretaclutch_note",
                  .once = "clk_gretacluthnote"});
  // The three things get their input here and not on opening, so the note comes first.
  clutch.Add(Click{
      .event = "clk_gretacluthnote",
      .end = {Disable("spr_gretaclutch_stranica_1"), Hide("inv_gretaclutch_st_5")},
      .logic = {Input("spr_gretaclutch_smallmirror"), Input("spr_gretaclutch_dissolvingpotion"),
                Input("spr_gretaclutch_gretaring")}});

  // The picture goes when the taking begins and the shadow when it ends.
  clutch.Add(Take{.event = "get_smallmirror",
                  .beg = {Hide("inv_gretaclutch_st_4")},
                  .end = {Hide("spr_gretaclutch_smallmirror_shadow")}});
  clutch.Add(Take{.event = "get_dissolvingpotion",
                  .beg = {Hide("inv_gretaclutch_st_2")},
                  .end = {Hide("spr_gretaclutch_sgadow_dissolvingpotion")}});
  clutch.Add(Take{.event = "get_gretaring", .beg = {Hide("inv_gretaclutch_st_3")}});
}

// The key works in two steps, each with its own function: "use_key_1" puts it in, and a click on
// it plays "use_key_2". Each step therefore ends on the last frame of its own function.
void LevelInv::GretaBackpack() {
  Spot backpack = CloseUp("gretabackpack");
  const std::string flap = "anm_gretabackpack_anm";

  backpack.Add(Use{.event = "use_gorvanekey",
                   .action = {Play(flap, "use_key_1", "aud_use_gorvanekey_gretabackpack")},
                   .end = {LastFrame(flap, "use_key_1"), Hide("inv_gretabackpack_back"),
                           Show("inv_gretabackpack_st_1", "inv_gretabackpack_st_2")},
                   .logic = {Enable("gfx_gretabackpack_clk_gorvanekey_zone")},
                   .need = Need{flap, "idle", "aud_xx_gretabackpack_inv"}});

  // Pictures 1 and 2 belong to the time between the two steps and give way to picture 4. The
  // letters and the portrait are enabled together.
  backpack.Add(Click{.event = "clk_gorvanekey",
                     .action = {Play(flap, "use_key_2", "aud_clk_gorvanekey_gretabackpack")},
                     .end = {LastFrame(flap, "use_key_2"),
                             Enable("spr_gretabackpack_letter_1", "spr_gretabackpack_letter_2"),
                             Hide("inv_gretabackpack_st_1", "inv_gretabackpack_st_2"),
                             Show("inv_gretabackpack_st_4", "spr_gretabackpack_shad_photo")},
                     .logic = {Enable("spr_gretabackpack_portraitrandolph")}});

  // Neither letter has a once, so reading them leads to nothing further and the portrait can be
  // taken before them.
  backpack.Add(Read{.note = "spr_gretabackpack_letter_1", .text = "gretabackpack_letter_1"});
  backpack.Add(Read{.note = "spr_gretabackpack_letter_2", .text = "gretabackpack_letter_2"});
  backpack.Add(
      Take{.event = "get_portraitrandolph", .end = {Hide("spr_gretabackpack_shad_photo")}});
}

// The ring works in two steps like the key of GretaBackpack, but no note lies in between: the
// second step frees both things directly.
void LevelInv::ProfessorBundle() {
  Spot bundle = CloseUp("professorbundle");
  const std::string cloth = "anm_professorbundle_anm";

  bundle.Add(Use{.event = "use_signetlindberg",
                 .action = {Play(cloth, "use_ring", "aud_use_signetlindberg_professorbundle")},
                 .end = {LastFrame(cloth, "use_ring"), Hide("inv_professorbundle_back"),
                         Show("inv_professorbundle_3")},
                 .logic = {Enable("gfx_professorbundle_clk_signetlindberg_zone")},
                 .need = Need{cloth, "idle", "aud_xx_pofessorpenal_mysteryroom"}});

  // Picture 3 shows just between the steps. Of those that follow, 1 goes with the blood and 2 with
  // the key, while 4 stays.
  bundle.Add(Click{
      .event = "clk_signetlindberg",
      .action = {Play(cloth, "use_ring1", "aud_clk_signetlindberg_professorbundle")},
      .end = {LastFrame(cloth, "use_ring1"), Hide("inv_professorbundle_3"),
              Show("inv_professorbundle_4", "inv_professorbundle_1", "inv_professorbundle_2",
                   "spr_professorbundle_shadow_basiliskblood",
                   "spr_professorbundle_shadow_latticekey")},
      .logic = {Enable("spr_professorbundle_basiliskblood", "spr_professorbundle_latticekey")}});

  // Picture and shadow go together at the end of the taking, so the two things can be taken in
  // either order.
  bundle.Add(
      Take{.event = "get_basiliskblood",
           .end = {Hide("inv_professorbundle_1", "spr_professorbundle_shadow_basiliskblood")}});
  bundle.Add(Take{.event = "get_latticekey",
                  .end = {Hide("inv_professorbundle_2", "spr_professorbundle_shadow_latticekey")}});
}

}  // namespace game
