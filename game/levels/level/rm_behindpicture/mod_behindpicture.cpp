/*
 * Sets up the room and the rows that belong to it rather than to a close-up. Init starts the idle
 * loops and then calls one method for each part of the place. The ravens' film enables the talk
 * with the boy, the talk enables the close-ups and the dagger zone, and the dagger opens the gate
 * grm_behindpicture_rocks.
 */
#include "game/levels/common/library.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/story/places.h"
#include "game/levels/level/rm_behindpicture/behind_picture.h"
#include "game/shared/navigation.h"

namespace game::behindpicture {
namespace {

const Registration kModule("assets/levels/level/rm_behindpicture/mod_behindpicture",
                           Make<BehindPicture>);

constexpr const char* kAmbience = "aud_behindpicture_env";
constexpr const char* kBoy = "anm_behindpicture_boy_statick";
constexpr const char* kBoyRemark = "obj_behindpicture_bbt_behindpicture_randolph";

}  // namespace

void BehindPicture::Init() {
  // The echidna is looped twice, once as the figure in the room and once as the one in her
  // close-up.
  Here().Add(Arrival{.end = {Loop(kBoy, "waits"), Loop("anm_behindpicture_mist", "drifts"),
                             Loop("anm_behindpicture_echidna_statick", "static_echidna"),
                             Loop("anm_echidna_echidna", "static_echidna")}});
  Ravens();
  Randolph();
  Thorns();
  RuinedStatue();
  AbandonedChest();
  Echidna();
  GhostShip();
}

// This name must stay the same as the event of the row in Ravens, which plays the film.
std::string BehindPicture::DueFilm() const { return Unseen("clk_anmscare4"); }

/// The widgets were hidden on the other side of the frame.
void BehindPicture::Wake(bool after_film) {
  if (after_film) game_.places->SetWidgetsVisible("DialogVideoShow", true, true);
  game_.sounds->SoundEnv(kAmbience);
}

/// A storm of ravens, and the frame shrinks to a star.
void BehindPicture::Ravens() {
  // FilmIsOver is the last step of the action, so it runs only after Watch has finished.
  Here().Add(Click{.event = "clk_anmscare4",
                   .action = {Watch({.video = "vid_behindpicture_vid_animscare_4",
                                     .sound = "aud_clk_anmscare4_behindpicture"}),
                              Wait(0), Then([this] { FilmIsOver(); })},
                   .logic = {Enable("gfx_behindpicture_dlg_behindpicture_randolph1_zone")},
                   .after_text = true});
}

/// He has stolen a casket from the king, and is glad to be rid of it.
void BehindPicture::Randolph() {
  Spot room = Here();
  // The casket is handed over at phrase 3, the last one. The logic then enables four close-up
  // gates and the thorns' zone together, so a new puzzle in this room that should wait for the
  // talk belongs in this list.
  room.Add(
      Talk{.event = "dlg_behindpicture_randolph1",
           .phrases = 3,
           .anchor = kBoy,
           .sound = "aud_clk_dlg_randolph1_behindpicture",
           .hands_over = {{.phrase = 3, .take = {.event = "get_ravencasket", .draggable = false}}},
           .end = {Input(kBoyRemark)},
           .logic = {Enable("gzz_behindpicture_ghostship", "gzz_behindpicture_echidna",
                            "gzz_behindpicture_abondenedchest", "gzz_behindpicture_ruinedstatue",
                            "gfx_behindpicture_dagger_behindpicture_zone")}});
  // The cursor is bound here once, though the remark gets its input only when the talk ends.
  game_.library->BindCursor(scene[kBoyRemark], CURSOR_HAND);
  room.Add(React{.event = "opn_rocks", .end = {Remove(kBoy, kBoyRemark)}});
}

void BehindPicture::Thorns() {
  const std::string thorns = "anm_behindpicture_use_dagger";
  Here().Add(Use{.event = "use_dagger_behindpicture",
                 .action = {Play(thorns, "use_dagger", "aud_use_dagger_behindpicture")},
                 .end = {LastFrame(thorns, "use_dagger")},
                 .logic = {OpenGate("grm_behindpicture_rocks")},
                 .need = Need{thorns, "idle_thorn", "aud_xx_dagger_behindpicture"}});
  // Each name makes both the item and its text: "efes" gives inv_efes and behindpicture_efes. A
  // new entry needs a text of that form.
  for (const std::string thing : {"curvedpike", "efes"}) {
    Here().Add(Nearly{.items = {"inv_" + thing},
                      .place = "gfx_behindpicture_dagger_behindpicture_zone",
                      .text = "behindpicture_" + thing});
  }
}

}  // namespace game::behindpicture
