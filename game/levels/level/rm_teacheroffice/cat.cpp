/*
 * Sets up the cat and the locker below it. While the cat is awake, an attempt without the potion
 * goes to AnnoyCat; once it sleeps, the flag, the window handle and the card's zone are enabled
 * together. The locker then opens in two steps, the card being put in by one event and worked by a
 * click in the next, and that click gives access to the statue and the glowing ball.
 */
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/level/rm_teacheroffice/office.h"

namespace game::teacheroffice {
namespace {

constexpr const char* kCat = "anm_angrycat_anm_cat";

}  // namespace

/// Inkwell sits on what matters, and lets nobody near the locker below him.
void Office::Cat() {
  Spot chest = DefineZone("zz_angrycat");
  const std::string locker = "anm_angrycat_anm_proffcard";
  game_.anim->ReTag(locker);
  game_.anim->ReTag(kCat);
  // The close-up cat and the two in the room each need a pose to start from. The sleeping one in
  // the room plays from the beginning too, and use_sleepysolution only sets its alpha to 1.
  scene[kCat].Play("static_cat");
  scene["anm_teacheroffice_anm_cat"].Play("static");
  scene["anm_teacheroffice_anm_cat_sleep"].Play("static");

  // The ambience changes before the animation begins. The sound's name has to match the one
  // PlayAmbience chooses for a sleeping cat, or the room would sound different when it is next
  // opened.
  chest.Add(
      Use{.event = "use_sleepysolution",
          .before = [this] { game_.sounds->SoundEnv("aud_teacheroffice2_env"); },
          .action = {Play(kCat, "use_sleepysolution", "aud_use_sleepysolution_teacheroffice")},
          .end = {Loop(kCat, "static_sleepingcat"), Input("obj_angrycat_asleep_bbt"),
                  Remove("anm_teacheroffice_anm_cat"), Alpha("anm_teacheroffice_anm_cat_sleep", 1),
                  Show("spr_teacheroffice_milk")},
          .logic = {Enable("spr_angrycat_schoolflag3", "spr_angrycat_handlewindows",
                           "gfx_angrycat_professorcard_zone")},
          .need = Need{.instead = [this] { AnnoyCat(); }}});
  // The pills and the catmint share the potion's zone, and each gets its own remark, so a near
  // guess is told apart from a wrong one.
  chest.Add(Nearly{.items = {"inv_sleepingpills"},
                   .place = "gfx_angrycat_sleepysolution_zone",
                   .text = "angrycat_pills"});
  chest.Add(Nearly{.items = {"inv_catmint"},
                   .place = "gfx_angrycat_sleepysolution_zone",
                   .text = "angrycat_catmint"});
  chest.Add(Take{.event = "get_schoolflag3", .end = {Remove("spr_teacheroffice_schoolflag3")}});
  chest.Add(Take{.event = "get_handlewindows", .end = {Remove("spr_teacheroffice_handlewindows")}});

  // Ends on a frame of use_proffcard2, the animation that clk_professorcard plays, so the picture
  // doesn't jump between the two events.
  chest.Add(Use{.event = "use_professorcard",
                .early = "gfx_angrycat_locker",
                .action = {Play(locker, "use_proffcard", "aud_use_professorcard_teacheroffice")},
                .beg = {Apply([this, locker] { scene[locker].pos_z = 7; })},
                .end = {Frame(locker, "use_proffcard2"), Show("spr_teacheroffice_prof_card")},
                .logic = {Enable("gfx_angrycat_clk_professorcard_zone")},
                .need = Need{locker, "idle_proffcard", "aud_xx_professor_image_angrycat"}});
  // Both things are shown before the door's animation, so they are already inside as it opens, but
  // they are enabled only through the event's logic.
  chest.Add(
      Click{.event = "clk_professorcard",
            .action = {Show("spr_angrycat_statuedevil", "spr_angrycat_glowingball"),
                       Play(locker, "use_proffcard2", "aud_use_pre_professorcard_teacheroffice")},
            .end = {LastFrame(locker, "use_proffcard2"),
                    Remove("spr_teacheroffice_cache_door_closed", "spr_teacheroffice_prof_card"),
                    Show("spr_teacheroffice_cache_door_open")},
            .logic = {Enable("spr_angrycat_statuedevil", "spr_angrycat_glowingball")}});
  chest.Add(Take{.event = "get_statuedevil", .end = {Remove("spr_teacheroffice_statuedevil")}});
  // The ball's shadow is a separate sprite and has to go along with it.
  chest.Add(
      Take{.event = "get_glowingball",
           .end = {Remove("spr_teacheroffice_glowingball"), Hide("spr_angrycat_glowingball_sh")}});
}

// The cat returns to static_cat after its outburst, and the remark about the potion waits until
// that animation is over.
void Office::AnnoyCat() {
  game_.sounds->SoundSfx("aud_xx_angrycat");
  game_.anim->PlayFromStatic(kCat, "idle_cat", "static_cat",
                             [this] { game_.narration->ShowBbt("need_sleepysolution"); });
}

}  // namespace game::teacheroffice
