/*
 * Adds the rows of the chest close-up, which hand out two finds. The pike frees the blue eye so
 * that it can be taken, and the key opens the lid on the search that pays out inv_efes. The search
 * names use_chestkey as the event it comes after, while the pike and key rows set no such order
 * between themselves. Objects named from far are changed along with the close-up, so both views
 * show the same state.
 */
#include "game/levels/common/search/search.h"
#include "game/levels/level/rm_behindpicture/behind_picture.h"

namespace game::behindpicture {

/// Vergil's school chest, which he never unpacked. It wears one of the dragon's eyes.
void BehindPicture::AbandonedChest() {
  Spot chest = DefineZone("zz_abondenedchest");
  const std::string far = "spr_behindpicture_zz_chest", lid = "anm_abondenedchest_anm",
                    shadow = "spr_abondenedchest_shad_blueeye_",
                    key = "vid_abondenedchest_vid_use_key_66",
                    contents = "obj_abondenedchest_abondenedchest_ho",
                    rattle = "aud_xx_chest_abondenedchest";

  // The two shadows shown here are hidden again by get_blueeye, which also removes the _right_eye
  // made visible here.
  chest.Add(Use{.event = "use_curvedpike",
                .action = {Play(lid, "use", "aud_use_curvedpike_behindpicture")},
                .end = {LastFrame(lid, "use"), Show(shadow + "1", shadow + "2"),
                        Alpha(far + "_right_eye", 1), Remove(far + "_right_eye_2")},
                .logic = {Enable("spr_abondenedchest_blueeye")},
                .need = Need{lid, "idle_eye", "aud_xx_dragoneyes_u_chest_behindpicture"}});

  chest.Add(Take{.event = "get_blueeye",
                 .end = {Hide(shadow + "1", shadow + "2"), Remove(far + "_right_eye")}});

  // The logic sets alpha 1, the value the half-second fade ends on, so the contents look the same
  // whether or not the fade has run. A wrong try plays idle1 once the pike has been used and idle
  // before that, with the same rattle.
  chest.Add(Use{.event = "use_chestkey",
                .action = {Film(key, "aud_use_chestkey_behindpicture"), Play(lid, "use_key"),
                           Enable(contents), Fade(contents, 1, 0.5)},
                .end = {LastFrame(lid, "use_key"), Remove(key, far + "_close_cover", far + "_tr_3"),
                        Alpha(far + "_open_cover", 1), Alpha(far + "mini_ho", 1)},
                .logic = {Enable(contents), Alpha(contents, 1)},
                .need = Need{.action = {If({"use_curvedpike"}, {Play(lid, "idle1", rattle)},
                                           {Play(lid, "idle", rattle)})}}});
  chest.Add(Nearly{.items = {"inv_curvedpike"},
                   .place = "gfx_abondenedchest_chestkey_zone",
                   .text = "abondenedchest_pike"});

  // The end takes away mini_ho, which use_chestkey made visible.
  chest.Add(Search{.things = {{"aaa"}, {"bbb"}, {"ccc"}, {"ddd"}, {"eee"}, {"fff"}},
                   .after = "use_chestkey",
                   .reward = "inv_efes",
                   .end = {Remove(far + "mini_ho")}});
}

}  // namespace game::behindpicture
