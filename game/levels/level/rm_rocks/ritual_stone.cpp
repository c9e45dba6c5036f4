/*
 * Fills the stone's spot with its events, each a record of what plays, what state is left and what
 * is enabled next. The bag and the plank are taken on their own, while use_rune starts a chain: it
 * turns on input for the things, and the search names it in `after`. The search rewards the player
 * with the ring, and the reaction to win_ritaulstone leaves the stone without its things.
 */
#include "game/levels/common/search/search.h"
#include "game/levels/level/rm_rocks/rocks.h"
#include "game/shared/save.h"

namespace game::rocks {

/// With its rune the stone asks for six of the things that were left there, and gives up a ring.
void Rocks::RitualStone(Spot stone) {
  const std::string face = "anm_ritaulstone_anm", smoke = "fx_ritaulstone_fx_smoke_up",
                    things = "obj_ritualstone_miniho", ring = "spr_ritaulstone_mmm",
                    far = "spr_rocks_zz_ritaulstone_";

  stone.Add(Take{.event = "get_closedbag",
                 .draggable = false,
                 .beg = {Remove("spr_ritaulstone_shad_closedbag")},
                 .end = {Remove(far + "closedbag")}});
  stone.Add(Nearly{
      .items = {"inv_dagger"}, .place = "gfx_ritaulstone_closedbag", .text = "ritaulstone_sack"});

  stone.Add(Take{.event = "get_plank3",
                 .beg = {Remove("spr_ritaulstone_shad_plank3")},
                 .end = {Remove(far + "plank3")}});

  stone.Add(Use{.event = "use_rune",
                .action = {Play(face, "use_rune", "aud_use_rune_rocks")},
                .end = {Remove("obj_ritaulstone_gifts_bbt"), LastFrame(face, "use_rune"),
                        Show(far + "rune", smoke), Loop(smoke, "smoke")},
                .logic = {Enable("gfx_ritaulstone_win_ritaulstone_zone"), Input(things)},
                .need = Need{face, "idle", "aud_xx_rune_ritualstone"},
                .then = [this] {  // the search has just begun
                  game_.save.Event(game_.chapter.progress, "win_ritaulstone")->state =
                      Value::object();
                }});

  const Effects unsealed{LastFrame(face, "finish_mini_ho"), Remove(smoke, far + "rune4")};
  // The ring is the seventh thing, mmm, and waits for six finds, aaa to fff. Then the stone's
  // animation, the fading smoke and the ring run side by side: the ring waits 1.07 and fades in
  // over 0.12, so it is fully there 1.19 after the start.
  stone.Add(
      Search{.things = {{"aaa"}, {"bbb"}, {"ccc"}, {"ddd"}, {"eee"}, {"fff"}, {"mmm"}},
             .unlocks = {{.thing = "mmm",
                          .finds = 6,
                          .action = {Remove(far + "rune4"),
                                     Together({Play(face, "finish_mini_ho"), Fade(smoke, 0, 1),
                                               InOrder({Wait(1.07), Fade(ring, 1, 0.12)})})},
                          .end = unsealed}},
             .after = "use_rune",
             .pictures = true,
             .reward = "inv_skeletonring",
             .end = {Remove("spr_ritaulstone_mmm_sh", far + "skeletonring")},
             .tutorial = "tutorial_miniho"});

  // A copy, so that removing the things stays out of the list that the search uses when the ring
  // is unsealed.
  Effects emptied = unsealed;
  emptied.push_back(Remove(things));
  stone.Add(React{.event = "win_ritaulstone", .end = emptied});
}

}  // namespace game::rocks
