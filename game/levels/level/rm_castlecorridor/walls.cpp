// What is let into the corridor's walls, apart from the niche: a torch, a hatch and the taps.

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/level/rm_castlecorridor/castlecorridor.h"
#include "game/shared/navigation.h"

namespace game::castlecorridor {
namespace {

// WaterTaps plays and loops tracks on this object, and NeedValve answers a touch on the same one.
constexpr const char* kTaps = "anm_watertaps_anm";
constexpr const char* kWaterSound = "aud_env_vodi_rm_castlecorridor";

}  // namespace

/// It weeps resin, and lights a board on which a rubbing can be taken.
void Corridor::Torch() {
  // Two chains run here independently. One goes from nameplate to chalk to the finished rubbing,
  // the other from brush to resin. A step's .logic enables what the next one needs, so dropping an
  // Enable or Input would leave its chain stuck.
  Spot torch = DefineZone("zz_torch");
  const std::string far = "spr_castlecorridor_zz_torch_";

  torch.Add(Take{.event = "get_mosaicpart1",
                 .beg = {Remove("obj_torch_mosaicpart1_get")},
                 .end = {Hide("spr_torch_mosaicpart1_shad"), Remove(far + "mosaicpart_1")}});

  const std::string board = "anm_torch_use_nameplate", code = "spr_torch_writtencode";
  // In the corridor the board is plate_2 until the chalk is used and plate_1 afterwards. The swap
  // is split over this row and use_chalk, so change them together.
  torch.Add(Use{.event = "use_nameplate",
                .action = {Play(board, "use_nameplate", "aud_use_nameplate_castlecorridor")},
                .end = {LastFrame(board, "use_nameplate"), Alpha(far + "plate_2", 1),
                        Show("spr_torch_plate", far + "plate")},
                .logic = {Enable("gfx_torch_chalk_zone")},
                .need = Need{.sound = "aud_xx_nameplate_castlecorridor"}});
  torch.Add(
      Nearly{.items = {"inv_chalk"}, .place = "gfx_torch_nameplate_zone", .text = "torch_chalk"});
  torch.Add(Use{
      .event = "use_chalk",
      .action = {Play(board, "use_chalk", "aud_use_chalk_castlecorridor")},
      .end = {LastFrame(board, "use_chalk"), Remove(far + "plate_2"), Alpha(far + "plate_1", 1)},
      .logic = {Input(code)},
      .need = Need{.sound = "aud_xx_chalk_castlecorridor"}});
  // The board shows the rubbing, so the sprite is taken unseen and only appears for its flight.
  scene["gfx_torch_writtencode"].on_press = [this](const engine::Pointer&) {
    Do("get_writtencode");
  };
  // The board goes along with the rubbing, in the close-up and in the corridor, so that
  // use_chalk's last frame does not linger.
  torch.Add(Take{
      .event = "get_writtencode", .beg = {Show(code)}, .end = {Remove(board, far + "plate_1")}});

  const std::string resin = "anm_torch_use_brush";
  // The .logic enables the resin's sprite, and .next names the Take below as the follow-up.
  torch.Add(Use{.event = "use_brush",
                .action = {Play(resin, "use_brush", "aud_use_brush_castlecorridor")},
                .end = {LastFrame(resin, "use_brush"), Remove(far + "resin")},
                .logic = {Enable("spr_torch_brushresin")},
                .need = Need{resin, "idle", "aud_xx_resin_on_torch"},
                .next = {"get_brushresin"}});
  torch.Add(Take{.event = "get_brushresin"});
}

/// A rat's front door, beside a pipe whose valve is under arrest.
void Corridor::Hatch() {
  // The valve and the lid do not depend on each other. On the lid the amulet comes first and a
  // click second, and that click gives access to two finds.
  Spot hatch = DefineZone("zz_hatch");
  const std::string far = "spr_castlecorridor_zz_hatch_";

  hatch.Add(Take{.event = "get_mirrorpart1",
                 .end = {Remove("spr_hatch_shad_mirrorpart1", far + "mirrorpart1")}});

  const std::string valve = "anm_hatch_anm_valve";
  hatch.Add(Use{.event = "use_file_hatch",
                .action = {Play(valve, "use_file", "aud_use_file_castlecorridor")},
                .end = {LastFrame(valve, "use_file")},
                .logic = {Enable("spr_hatch_valve")},
                .need = Need{valve, "idle_valve", "aud_xx_pipe valve"},
                .next = {"get_valve"}});
  hatch.Add(Take{.event = "get_valve", .end = {Remove(far + "valve")}});

  const std::string lid = "anm_hatch_rat";
  // Placing the amulet opens nothing yet: it enables the click zone. Then clk_ratamulet swaps
  // cover for cover_1 and takes the amulet's corridor sprite away again.
  hatch.Add(Use{.event = "use_ratamulet",
                .action = {Play(lid, "use_rat", "aud_use_ratamulet_castlecorridor")},
                .end = {LastFrame(lid, "use_rat"), Alpha(far + "am", 1)},
                .logic = {Enable("gfx_hatch_clk_ratamulet_zone")},
                .need = Need{lid, "idle_cap", "aud_hatch_zz_hatch"}});
  hatch.Add(Click{.event = "clk_ratamulet",
                  .action = {Play(lid, "use_cap", "aud_clk_ratamulet_castlecorridor")},
                  .end = {LastFrame(lid, "use_cap"), Alpha(far + "cover_1", 1),
                          Remove(far + "cover", far + "am")},
                  .logic = {Enable("spr_hatch_metalspiral", "spr_hatch_kingfigurine")}});
  // The loop variable has to be a std::string, since "get_" + thing would not compile with two
  // plain character pointers. For metalspiral the row is get_metalspiral, which removes
  // spr_castlecorridor_zz_hatch_metalspiral.
  for (const std::string thing : {"metalspiral", "kingfigurine"}) {
    hatch.Add(Take{.event = "get_" + thing,
                   .end = {Hide("spr_hatch_shad_" + thing), Remove(far + thing)}});
  }
}

/// Once the water runs, it washes the moss out of the basin.
void Corridor::WaterTaps() {
  Spot taps = DefineZone("zz_watertaps");
  const std::string far = "spr_castlecorridor_zz_watertaps_", drip = "anm_watertaps_water_static";
  // This registers the water's sound with its zone and the event it depends on; the acts below add
  // it and take it away.
  game_.sounds->SoundEnvInit(
      {.name = kWaterSound, .owners = {"zz_watertaps"}, .when = {"use_valve"}});
  const Act water_sounds = Then([this] { game_.sounds->SoundEnvAdd(kWaterSound); });

  taps.Add(Take{.event = "get_mosaicpart3", .end = {Remove(far + "mosaicpart_3")}});

  // Both zones show the use cursor for the valve; the second is removed by use_valve's .beg.
  for (const char* zone : {"gfx_watertaps_valve_zone", "gfx_watertaps_valve_zone2"}) {
    ShowsCursor(zone, CURSOR_USE);
  }
  // The drip fades while the valve's clip plays, and the water's sound is added after that clip.
  // The .logic then frees the mirror part, the brush and the zone for the empty jug, so none of
  // them can be reached through this row before the water runs.
  taps.Add(Use{.event = "use_valve",
               .action = {Meanwhile({Fade(drip, 0, 0.3)}),
                          Play(kTaps, "use_valve", "aud_use_valve_castlecorridor"), water_sounds},
               .beg = {Remove("gfx_watertaps_valve_zone2")},
               .end = {Loop(kTaps, "use_water"), Remove(drip, far + "moss"), Alpha(far + "v", 1),
                       Alpha(far + "drib", 1)},
               .logic = {Enable("spr_watertaps_mirrorpart2", "spr_watertaps_brush",
                                "gfx_watertaps_emptyjug_zone")}});
  for (const std::string thing : {"metallever", "emptyjug"}) {
    taps.Add(Nearly{.items = {"inv_" + thing},
                    .place = "gfx_watertaps_valve_zone",
                    .text = "watertaps_" + thing});
  }
  for (const std::string thing : {"mirrorpart2", "brush"}) {
    taps.Add(Take{.event = "get_" + thing,
                  .end = {Hide("spr_watertaps_shad_" + thing), Remove(far + thing)}});
  }

  const std::string jug = "spr_watertaps_waterjug", shadow = "spr_watertaps_shad_waterjug";
  // The running water's sound is taken away before the filling clip, which has a sound of its own,
  // and added again after it. Filling plays on the same object as the running water, so .end has
  // to start the use_water loop again.
  taps.Add(
      Use{.event = "use_emptyjug",
          .action = {Then([this] { game_.sounds->SoundEnvRemove(kWaterSound); }),
                     Play(kTaps, "use_waterjug", "aud_use_emptyjug_castlecorridor"), water_sounds},
          .beg = {Show(shadow, jug)},
          .end = {Alpha(far + "waterjug", 1), Alpha(far + "water", 1), Loop(kTaps, "use_water")},
          .logic = {Enable(jug)},
          .need = Need{}});
  taps.Add(Take{.event = "get_waterjug",
                .end = {Hide(shadow), Remove(far + "waterjug", far + "water")}});
}

/// The tap coughs or the moss stirs, whichever was touched.
void Corridor::NeedValve(std::string function) {
  // The function is both the track to play and the key to the sound: idle_tap gets the tap's, and
  // any other name gets the moss's.
  game_.anim->Need(kTaps, function, "need_valve",
                   function == "idle_tap" ? "aud_xx_watertaps" : "aud_xx_moss_watertaps");
}

}  // namespace game::castlecorridor
