/*
 * Adds the rows of the ship close-up and two rows for the room itself. The telescope film enables
 * the rope, the plank and the zones for hilt and amulet, so it comes before the rest. The hilt
 * then frees the dagger, and the amulet opens the way to the gate gho_behindpicture_onship, which
 * is closed again once win_onship is done.
 */
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/story/items.h"
#include "game/levels/level/rm_behindpicture/behind_picture.h"

namespace game::behindpicture {

/// The telescope shows where the girls are. The captain will part with his dagger for the hilt of
/// his sword, and then he is off duty.
void BehindPicture::GhostShip() {
  Spot ship = DefineZone("zz_ghostship");
  const std::string far = "spr_behindpicture_zz_ghostship_", captain = "anm_ghostship_efes",
                    door = "anm_ghostship_door";

  // The room stands still until the zone has closed, and so does this.
  const Act zone_gone = Until([this](Callback done) {
    scene[module_name()].Animate("ang", {{}, {}}, std::move(done));
  });
  // The steps must keep this order: close the zone, wait until it has gone, then show the film
  // over the room.
  ship.Add(Click{.event = "clk_vidtelescope",
                 .action = {CloseZone(), zone_gone,
                            Watch({.video = "vid_behindpicture_vid_telescope",
                                   .sound = "aud_clk_vidtelescope_behindpicture"})},
                 .logic = {Enable("spr_ghostship_rope", "spr_ghostship_plank2",
                                  "gfx_ghostship_amuletkraken_zone", "gfx_ghostship_efes_zone"),
                           Show("spr_ghostship_shad_rope", "spr_ghostship_shad_plate_2")},
                 .after_text = true,
                 .then = [this] {
                   // The action closed the close-up to show the film, so the row finishes by
                   // pressing the zone's own gate, which brings the player back to the ship.
                   game_.items->Gate_MDown("gzz_behindpicture_ghostship", Point{823, 191});
                 }});

  ship.Add(Take{.event = "get_rope", .draggable = false, .end = {Hide("spr_ghostship_shad_rope")}});
  ship.Add(Take{.event = "get_plank2", .end = {Hide("spr_ghostship_shad_plate_2")}});

  ship.Add(Use{.event = "use_efes",
               .early = "gfx_ghostship_captain",
               .action = {Play(captain, "use_efes", "aud_use_efes_behindpicture")},
               .end = {LastFrame(captain, "use_efes")},
               .logic = {Input("spr_ghostship_dagger")},  // what is seen is the one in his hand
               .need = Need{captain, "idle_efes", "aud_xx_sword_ghostship"}});
  ship.Add(
      Nearly{.items = {"inv_efes"}, .place = "gfx_ghostship_captain", .text = "ghostship_watch"});

  // The use_efes row only gave this sprite input, so it has to be shown as the take begins. The
  // captain goes at the end, together with his far copy.
  ship.Add(Take{.event = "get_dagger",
                .beg = {Show("spr_ghostship_dagger")},
                .end = {Remove(captain, far + "captain")}});

  ship.Add(Use{.event = "use_amuletkraken",
               .early = "gfx_ghostship_cabin",
               .action = {Play(door, "use_amulet", "aud_use_amuletkraken_behindpicture")},
               .end = {LastFrame(door, "use_amulet"), Remove(far + "door")},
               .logic = {Enable("gho_behindpicture_onship")},
               .need = Need{door, "idle", "aud_xx_door_ghostship"}});
  ship.Add(Nearly{.items = {"inv_amulettower"},
                  .place = "gfx_ghostship_amuletkraken_zone",
                  .text = "other_amulet"});

  // The same remark answers the rope ladder in two places: at the hull in the room and at the rail
  // in the close-up. Each row therefore goes to a different Spot.
  const auto ladder = [](const std::string& side) {
    return Nearly{.items = {"inv_ropeladder"}, .place = side, .text = "ghostship_ladder"};
  };
  Here().Add(ladder("gfx_behindpicture_hull"));
  ship.Add(ladder("gfx_ghostship_rail"));

  Here().Add(React{.event = "win_onship", .end = {Disable("gho_behindpicture_onship")}});
}

}  // namespace game::behindpicture
