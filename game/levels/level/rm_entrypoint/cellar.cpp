/*
 * Runs the cellar hatch of the entrance hall from the sleeping lizard to the search below. The
 * whistle drives the lizard off and enables the hatch, a click opens the hatch, and that click is
 * the event the search waits for. One animation, anm_cellar_lizard, carries the zone through all
 * its states. Without the whistle the player gets WakeLizard(), which returns that animation to
 * its sleeping loop.
 */
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/level/rm_entrypoint/entrance_hall.h"

namespace game::entrypoint {

/// A lizard sleeps on the hatch. Below it lies everything that the school has lost.
void EntranceHall::Cellar() {
  Spot cellar = DefineZone("zz_cellar");
  Teach(cellar, {"tutorial_get3"}, {"tutorial_hint"});

  // The lizard exists twice, once in the room and once in the close view, and both start their
  // loop together. use_whistle later removes the one in the room and leaves the other on its last
  // frame.
  cellar.Add(React{.event = "opn_entrypoint",
                   .end = {Loop("anm_entrypoint_anm_static_lizard", "static"),
                           Loop("anm_cellar_lizard", "static")}});

  cellar.Add(Take{.event = "get_notebook",
                  .end = {Remove("spr_cellar_notebook_sh", "spr_entrypoint_zz_cellar_noteee")}});

  // The whistle is shown before the action, since it is animated there, and fades over 0.3 seconds
  // while the lizard's end plays. Need holds a callback here instead of an idle animation and a
  // sound.
  cellar.Add(Use{
      .event = "use_whistle",
      .action = {Then([this] { Do("get_notebook"); }),  // nobody is to forget it here
                 Play("anm_cellar_use_whistle", "use_whistle", "aud_use_whistle_entrypoint"),
                 Together(
                     {Play("anm_cellar_lizard", "end"), Fade("anm_cellar_use_whistle", 0, 0.3)})},
      .beg = {Show("anm_cellar_use_whistle")},
      .end = {Remove("anm_cellar_use_whistle", "obj_cellar_ring_bbt"),
              LastFrame("anm_cellar_lizard", "end"), Remove("anm_entrypoint_anm_static_lizard")},
      .logic = {Enable("gfx_cellar_clk_cellardoor_zone")},
      .need = Need{.instead = [this] { WakeLizard(); }}});

  // Goes on with the animation that use_whistle left at the last frame of end. The smoke started
  // here belongs to the search, which clears it away.
  cellar.Add(Click{
      .event = "clk_cellardoor",
      .action = {Play("anm_cellar_lizard", "click_open", "aud_clk_cellarminiho_entrypoint")},
      .end = {LastFrame("anm_cellar_lizard", "click_open"), Remove("spr_entrypoint_zz_cellar_ce"),
              Show("spr_entrypoint_zz_cellar_ce_"), Loop("fx_cellar_fx_smoke_up", "smoke")},
      .logic = {Enable("obj_cellar_miniho")}});

  cellar.Add(Read{.note = "spr_cellar_paper", .text = "cellar_paper", .once = "cellar_unmark_fff"});
  // Two things are held back: fff until the note is out of the way, mmm until six finds are made.
  // The list has six entries besides mmm, so finds has to follow when one is added or dropped. The
  // smoke fades out over 0.4 seconds before it is removed with its click area.
  cellar.Add(Search{
      .things =
          {{"aaa"}, {"bbb"}, {"ccc"}, {"ddd"}, {.name = "eee", .pieces = 3}, {"fff"}, {"mmm"}},
      .unlocks = {{.thing = "fff",  // it lies under the note
                   .hint = {"spr_cellar_paper", "spr_cellar_paper_big"},
                   .action = {Wait(0.4)},
                   .end = {Disable("spr_cellar_paper"), Remove("spr_entrypoint_zz_cellar_note")}},
                  {.thing = "mmm",  // it smokes until the cellar is tidy
                   .finds = 6,
                   .action = {Fade("fx_cellar_fx_smoke_up", 0, 0.4)},
                   .end = {Remove("fx_cellar_fx_smoke_up", "obj_cellar_smoke_bbt")}}},
      .after = "clk_cellardoor",
      .pictures = true,
      .reward = "inv_birdpaw",
      .end = {Remove("spr_entrypoint_zz_cellar_note")},
      .ambience = "aud_zz_cellar_env",
      .tutorial = "tutorial_miniho"});
}

/// It hisses and goes back to sleep.
void EntranceHall::WakeLizard() {
  game_.sounds->SoundSfx("aud_xx_lizard");
  // The text is shown from the callback, after the animation, so the hiss and the movement come
  // first.
  game_.anim->PlayFromStatic("anm_cellar_lizard", "click", "static",
                             [this] { game_.narration->ShowBbt("need_whistle"); });
}

}  // namespace game::entrypoint
