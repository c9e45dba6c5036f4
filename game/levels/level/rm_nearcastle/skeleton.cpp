/*
 * Sets up the armored skeleton zone, where two uses each free two things. The ring opens the hand
 * and enables a crystal and a star amulet; the clasp works on the helmet and enables the forceps
 * and the ravenweathers. Neither use waits for the other, so they can come in either order.
 */
#include "game/levels/level/rm_nearcastle/near_castle.h"

namespace game::nearcastle {

/// A knight who has waited too long opens his fist for his ring, and his helmet for its clasp.
void NearCastle::Skeleton() {
  Spot knight = DefineZone("zz_armoredskeleton");
  const std::string hand = "anm_armoredskeleton_use_ring",
                    helmet = "anm_armoredskeleton_use_plaque";
  // Pictures of the zone as the room shows it. The steps change them along with the close view, so
  // that both tell the same story.
  const std::string far = "spr_nearcastle_zz_armoredskeleton_";
  const std::string shadow = "spr_armoredskeleton_shadow_";

  knight.Add(Use{
      .event = "use_skeletonring",
      .action = {Play(hand, "use_ring", "aud_use_skeletonring_nearcastle")},
      .end = {LastFrame(hand, "use_ring"), Remove(far + "fist"), Show(far + "ring")},
      .logic = {Enable("spr_armoredskeleton_lightingcrystal2", "spr_armoredskeleton_staramulet2")},
      .need = Need{hand, "idle", "aud_xx_skeleton_hand"}});
  // The far pictures of these two have shortened names, lightingcr and staram, so they are written
  // out and not built in a loop like the pair below.
  knight.Add(Take{.event = "get_lightingcrystal2",
                  .end = {Hide(shadow + "lightingcrystal2"), Remove(far + "lightingcr")}});
  knight.Add(Take{.event = "get_staramulet2",
                  .end = {Hide(shadow + "staramulet2"), Remove(far + "staram")}});

  knight.Add(Use{
      .event = "use_armorclasp",
      .action = {Play(helmet, "use_plaque", "aud_use_armorclasp_nearcastle")},
      .end = {LastFrame(helmet, "use_plaque"),
              Show(far + "helmet", far + "ravenweathers", far + "magicforceps")},
      .logic = {Enable("spr_armoredskeleton_magicforceps", "spr_armoredskeleton_ravenweathers")},
      .need = Need{helmet, "idle_1", "aud_xx_helmet_knight"}});
  for (const std::string thing : {"magicforceps", "ravenweathers"}) {
    knight.Add(Take{.event = "get_" + thing,
                    .end = {Hide(shadow + thing), Remove(far + "held_" + thing)}});
  }
}

}  // namespace game::nearcastle
