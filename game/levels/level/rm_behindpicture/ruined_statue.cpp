/*
 * Adds the rows of the dragon close-up: a pike to take, two eyes to put back in either order, and
 * a key that comes free with the second eye. The two eye rows share one lambda, and each names the
 * other's event as its condition.
 */
#include "game/levels/level/rm_behindpicture/behind_picture.h"

namespace game::behindpicture {

/// The stone dragon keeps a key between its teeth until it can see who asks for it.
void BehindPicture::RuinedStatue() {
  Spot statue = DefineZone("zz_ruinedstatue");
  const std::string far = "spr_behindpicture_zz_ruinedstatue_", dragon = "anm_ruinedstatue_anm";

  statue.Add(Take{.event = "get_curvedpike",
                  .end = {Remove("spr_ruinedstatue_shad_curvedpike", far + "curvedpike")}});

  // The effects marked with other apply only if the other eye is already in. With blue first, only
  // the right socket plays and eye_2 appears. Green then finds use_blueeye done, so the dragon
  // plays use_key, the shut jaw goes and the key is enabled.
  const auto eye = [&](const std::string& event, const std::string& other, const std::string& side,
                       const std::string& miniature) {
    const std::string function = "use_" + side + "_eye", socket = "anm_ruinedstatue_" + function;
    statue.Add(
        Use{.event = event,
            .action = {Play(socket, function, "aud_use_" + side + "eye_behindpicture"),
                       If({other}, {Play(dragon, "use_key", "aud_growl_dragon_behindpicture")})},
            .end = {LastFrame(socket, function), LastFrame(dragon, "use_key").When({other}),
                    Remove(far + "jaw_shut", "obj_ruinedstatue_mouth_bbt").When({other}),
                    Alpha(far + "chestkey", 1).When({other}), Alpha(far + miniature, 1)},
            .logic = {Enable("spr_ruinedstatue_chestkey").When({other})},
            .need = Need{dragon, "idle_eye", "aud_xx_dragoneyes_behindpicture"}});
  };
  eye("use_blueeye", "use_greeneye", "right", "eye_2");
  eye("use_greeneye", "use_blueeye", "left", "eye_1");
  for (const std::string colour : {"blue", "green"}) {
    statue.Add(Nearly{.items = {"inv_blueeye", "inv_greeneye"},
                      .place = "gfx_ruinedstatue_" + colour + "eye_zone",
                      .text = "ruinedstatue_other_eye"});
  }

  statue.Add(Take{.event = "get_chestkey",
                  .end = {Hide("spr_ruinedstatue_shad_chestkey"), Remove(far + "chestkey")}});
}

}  // namespace game::behindpicture
