/*
 * Sets up the folder's close-up and hands the search for its runes to a FolderRunes object.
 * Opening and closing the close-up call Open and Close on that object, and its callback runs
 * use_eyepiece once the runes are won. That event plays the opening and frees the token for
 * get_jettoncabinet. The note and the three touches work beside this chain and do not advance it.
 */
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/level/items/folder_runes.h"
#include "game/levels/level/level_inv.h"

namespace game {

// The professor counted windows in a painted tower, and locked the classroom's token away behind
// runes.
void LevelInv::Folder() {
  Spot folder = CloseUp("folder");
  // The actions below and the custom hint all go through runes_, so it has to exist before one of
  // them runs.
  runes_ = std::make_unique<FolderRunes>(game_, [this] { Do("use_eyepiece"); });
  DefineAction("folder_preopen", [this](const std::string&) { runes_->Open(); });
  DefineAction("folder_close", [this](const std::string&) { runes_->Close(); });

  const std::string shade = "spr_folder_anm_sh_nar";
  // The shade goes out before the note opens and returns over 0.6 as it closes, or at once on a
  // reset. The callbacks copy the local string shade, since they run after this method has
  // returned.
  game_.notes->NoteInit(
      "spr_folder_narrative", "spr_folder_narrative_lage",
      {.text = "folder_note",
       .func_preopen = [=, this] { game_.anim->Light(shade, false); },
       .func_preclose = [=, this] { game_.anim->Light(shade, true, {.time = 0.6}); },
       .func_reset = [=, this] { game_.anim->Light(shade, true, {.time = 0}); }});
  game_.notes->NoteRelaseLock("spr_folder_narrative");

  folder.Add(Touch{"xx_folder_bruch", "gfx_folder_bruch", "anm_folder_anm", "click_bruch",
                   "aud_xx_folder_bruch"});
  folder.Add(Touch{"xx_folder_foto", "anm_folder_anm_click_foto", "anm_folder_anm_click_foto",
                   "click_foto", "aud_professors_photo"});
  folder.Add(Touch{"xx_folder_leaf", "anm_folder_anm_click_leaf", "anm_folder_anm_click_leaf",
                   "click_leaf", "aud_leaf_in_folder"});

  // Without the eyepiece, instead makes the red crystal blink and plays the same click_bruch
  // movement that the clasp's touch uses.
  folder.Add(Use{.event = "use_eyepiece",
                 .action = {Play("anm_folder_anm", "click_open_folder", "aud_open_folder")},
                 .end = {Frame("anm_folder_anm", "end_folder"), Hide("inv_folder_back"),
                         Show("inv_folder_st_2", "inv_folder_st_3")},
                 .logic = {Input("spr_folder_jettoncabinet")},
                 .need = Need{.instead =
                                  [this] {
                                    game_.anim->LightBlink("spr_folder_crystal_red");
                                    game_.anim->Need("anm_folder_anm", "click_bruch",
                                                     "need_eyepiece",
                                                     "aud_locked_professors_folder");
                                  }},
                 .then = [this] { game_.sounds->SoundTheme("aud_mystery_short_mus"); },
                 .customhint = [this] { runes_->Hint(); }});

  folder.Add(Take{.event = "get_jettoncabinet",
                  .beg = {Hide("spr_folder_jettoncabinet_sh")},
                  .end = {Remove("inv_folder_st_3")}});
}

}  // namespace game
