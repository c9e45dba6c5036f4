/*
 * Sets up the creek zone, where taking the oar clears the webs and opens the way to a raven
 * figure. The get_oar event is tied to SweepWebs, which takes the input lock, plays the sweep and
 * marks the event done in its callback. The figure's input depends on that event, so it comes
 * after the oar.
 */
#include "game/levels/common/locks.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/level/rm_nearcastle/near_castle.h"
#include "game/shared/events.h"

namespace game::nearcastle {

/// A wrecked boat, and a raven of stone behind cobwebs.
void NearCastle::Creek() {
  Spot creek = DefineZone("zz_creek");

  creek.Add(
      Take{.event = "get_amulettower",
           .end = {Remove("spr_creek_shad_amulettower", "spr_nearcastle_zz_greek_amulettower")}});

  creek.Add(
      Take{.event = "get_oar",
           .end = {LastFrame("anm_creek_anm", "use_oar"),
                   Remove("spr_nearcastle_zz_greek_oar", "spr_nearcastle_zz_groto_ravenfigure_1"),
                   Show("spr_nearcastle_zz_groto_ravenfigure_11")},
           .logic = {Enable("spr_creek_ravenfigure1")}});
  creek.Add(Touch{.name = "xx_creek_webs",
                  .place = "gfx_creek_webs",
                  .anim = "anm_creek_anm",
                  .function = "idle",
                  .sound = "aud_xx_webs_nearcastle",
                  .until = "get_oar"});
  DefineAction("get_oar", [this](const std::string&) { SweepWebs(); });

  // Removes the picture ending in 11, because get_oar has by then put it in place of the one
  // ending in 1.
  creek.Add(Take{.event = "get_ravenfigure1",
                 .end = {Hide("spr_creek_shad_ravenfigure1"),
                         Remove("spr_nearcastle_zz_groto_ravenfigure_11")}});
}

/// The oar takes the webs along on its way out, and only then is it taken.
void NearCastle::SweepWebs() {
  // The flag is tested before the lock is asked for, so leaving early for a finished event does
  // not leave the input locked.
  if (game_.flags->Done("get_oar") || !game_.locks->Lock(true)) return;
  Perform(game_,
          {Remove("gfx_creek_oar"), Play("anm_creek_anm", "use_oar", "aud_use_webs_nearcastle")},
          [this] {
            // The flag goes first, so that handlers called on the next line already find the event
            // done.
            game_.flags->SetEventDone("get_oar");
            game_.events->CallEventHandler("get_oar");
            game_.locks->Lock(false);
            game_.places->CloseIfComplete("get_oar");
          });
  Object& oar = scene["spr_creek_oar"];
  const auto swing = [&oar](const char* channel, double from, double through, double to) {
    oar.Animate(channel, {{.a = from}, {.time = 0.6, .a = through}, {.time = 1.2, .a = to}});
  };
  // The channels share their key times, so the oar passes (520, 320) at 0.6 s and ends at (500,
  // 110) at 1.2 s.
  swing("pos_x", oar.pos_x, 520, 500);
  swing("pos_y", oar.pos_y, 320, 110);
  swing("ang", oar.ang, -0.4, 0.59);
}

}  // namespace game::nearcastle
