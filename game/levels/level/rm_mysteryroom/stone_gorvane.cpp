/*
 * Sets up the stone gorvane as two independent hiding places, each with its own animation object.
 * The pipe opens the jaw and enables the two things in it, and the pendant opens the cover and
 * enables the other two. Each find has its own take event, which also clears its small picture in
 * the room.
 */
#include "game/levels/level/rm_mysteryroom/mystery_room.h"

namespace game::mysteryroom {

/// The school's guardian keeps things in its mouth, which smoke opens, and in its plinth.
void MysteryRoom::StoneGorvane() {
  Spot gorvane = DefineZone("zz_stonegorvane");
  const std::string jaw = "anm_stonegorvane_anm_idle_jaw",
                    cover = "anm_stonegorvane_anm_idle_cover";
  const std::string from_afar = "spr_mysteryroom_stonegorvane_";

  // The things in the mouth come with shadows, which are shown here and removed one by one as each
  // thing is taken.
  gorvane.Add(
      Use{.event = "use_smookingpipe",
          .action = {Play(jaw, "use_smoking_pipe", "aud_use_smookingpipe_mysteryroom")},
          .end = {LastFrame(jaw, "use_smoking_pipe"),
                  Show(from_afar + "head", from_afar + "greenelement", from_afar + "magicshard1")},
          .logic = {Enable("spr_stonegorvane_greenelement", "spr_stonegorvane_magicshard1"),
                    Show("spr_stonegorvane_greenelement_sh", "spr_stonegorvane_magicshard1_sh")},
          .need = Need{jaw, "idle_jaw", "aud_xx_mouthgorvane_mysteryroom"}});

  // The element type is std::string so that the names can be joined with +. For "greenelement"
  // this gives the event "get_greenelement" and the shadow "spr_stonegorvane_greenelement_sh".
  for (const std::string thing : {"greenelement", "magicshard1"}) {
    gorvane.Add(Take{.event = "get_" + thing,
                     .beg = {Remove("spr_stonegorvane_" + thing + "_sh")},
                     .end = {Remove(from_afar + thing)}});
  }

  // No shadows are shown for these two things, so their take events below have none to remove.
  gorvane.Add(Use{.event = "use_pendantgorvane",
                  .action = {Play(cover, "use_pendant", "aud_use_pendantgorvane_mysteryroom")},
                  .end = {LastFrame(cover, "use_pendant"), Show(from_afar + "pendant"),
                          Remove(from_afar + "door")},
                  .logic = {Enable("spr_stonegorvane_blackbutton", "spr_stonegorvane_cupperclasp")},
                  .need = Need{cover, "idle_cover", "aud_xx_pendantgorvane_mysteryroom"}});

  gorvane.Add(Take{.event = "get_blackbutton", .end = {Remove(from_afar + "blackbutton")}});
  gorvane.Add(Take{.event = "get_cupperclasp", .end = {Remove(from_afar + "copperclasp")}});
}

}  // namespace game::mysteryroom
