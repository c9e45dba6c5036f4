/*
 * Registers the hall and fills it with what can be done there. Init ties the intro to its event
 * and then has each corner add its own actions. While the intro is unseen DueFilm is not empty,
 * and this one answer makes PreOpen hide the widgets and Open hold back the lessons. Wake brings
 * the widgets back after the film. Events carry the rest of the control: one step enables the next
 * by name.
 */
#include "game/levels/common/hud.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/story/places.h"
#include "game/levels/level/rm_entrypoint/entrance_hall.h"

namespace game::entrypoint {
namespace {

// Its constructor runs when the program's static objects are set up, and ties the module's path to
// the function that makes the hall.
const Registration kModule("assets/levels/level/rm_entrypoint/mod_entrypoint", Make<EntranceHall>);

}  // namespace

void EntranceHall::Init() {
  // The intro hangs on the same event name that DueFilm asks for and that Arrive marks as done.
  // All three have to agree.
  DefineAction("opn_entrypoint", [this](const std::string&) { SeeIntro(); });
  Zaveze();
  ClassDoor();
  Stairs();
  LumberRoom();
  Cellar();
  SmallThings();
  Elsewhere();
}

std::string EntranceHall::DueFilm() const { return Unseen("opn_entrypoint"); }

void EntranceHall::Wake(bool after_film) {
  game_.sounds->SoundEnv("aud_entrypoint_env");
  // Undoes PreOpen, so both must use the same key, "DialogVideoShow". Without a film nothing was
  // hidden and nothing is shown again.
  if (after_film) game_.places->SetWidgetsVisible("DialogVideoShow", true);
}

void EntranceHall::PreOpen() {
  if (!DueFilm().empty()) game_.places->SetWidgetsVisible("DialogVideoShow", false, true);
}

void EntranceHall::Open() {
  // With a film due the player is about to watch, so no lessons start here.
  if (!DueFilm().empty()) return;
  Teach({"tutorial_question", "tutorial_deploy", "tutorial_zz", "tutorial_dialog", "tutorial_gate",
         "tutorial_hosparkles"});
}

void EntranceHall::Teach(const Lessons& lessons) {
  for (const std::string& lesson : lessons) game_.hud->TutorialFirst(lesson);
}

// Sets the zone's Open and Close hooks by assignment, so a second call for the same zone would
// replace the first. The lists are copied into the hooks, because the callers pass temporaries
// that are gone when the hooks run.
void EntranceHall::Teach(Spot& zone, const Lessons& opened, const Lessons& closed) {
  zone.hooks().Open = [=, this] {
    game_.hud->SkipTutorialStep("tutorial_zz");  // he has found out how
    Teach(opened);
  };
  zone.hooks().Close = [=, this] { Teach(closed); };
}

/// Zaveze has two things that the player needs more than she does.
void EntranceHall::Zaveze() {
  Spot hall = Here();

  // Runs on the event that Arrive raises, so she greets the player once the letter has been read
  // or the film skipped.
  hall.Add(React{.event = "opn_entrypoint",
                 .end = {Loop("anm_entrypoint_anm_zaveze", "zaveze_hello")},
                 .then = [this] { scene["vid_entrypoint_vid_ww_anim_80"].PlayVideo({}, true); }});

  // Phrases are counted from 1: the bag comes with phrase 4 and the icon with phrase 5, the last.
  // The voices need one entry for each phrase, which is why a recording is listed twice. The end
  // of the talk enables the four close-ups of the hall.
  hall.Add(Talk{
      .event = "dlg_entrypoint_zaveze1",
      .phrases = 5,
      .voices = {"aud_entrypoint_zaveze1_1_voc", "aud_entrypoint_zaveze1_2_voc",
                 "aud_entrypoint_zaveze1_3_voc", "aud_entrypoint_zaveze1_4_voc",
                 "aud_entrypoint_zaveze1_4_voc"},  // the last two in one breath
      .anchor = "anm_entrypoint_anm_zaveze",
      .sound = "aud_clk_dlg_zaveze1_entrypoint",
      .hands_over = {{.phrase = 4,
                      .take = {.event = "get_zavezebag", .draggable = false},
                      .with = [this] { game_.anim->Light("spr_entrypoint_zaveze1_bag", false); }},
                     {.phrase = 5,
                      .take = {.event = "get_schoolicon"},
                      .with =
                          [this] {
                            // What she wore goes dark as the icon is handed over, its shadow too,
                            // so it isn't seen in two places.
                            game_.anim->Light("spr_entrypoint_zaveze1_schoolicon_neck", false);
                            game_.anim->Light("spr_entrypoint_zaveze1_shadow_icon", false);
                          }}},
      .beg = {Loop("anm_entrypoint_zaveze1_eyes", "blink")},
      .end = {Loop("anm_entrypoint_anm_zaveze", "zaveze"), Remove("spr_entrypoint_zaveze_bag"),
              Input("obj_entrypoint_zaveze_bbt")},
      .logic = {Enable("gzz_entrypoint_cellar", "gzz_entrypoint_lumberroom",
                       "gzz_entrypoint_stairs", "gzz_entrypoint_classdoor")},
      .then = [this] { game_.sounds->SoundTheme("aud_theme_remember1_mus"); }});
}

/// A box hangs on a rope beside the door, and the door wants a token. Either may come first.
void EntranceHall::ClassDoor() {
  Spot door = DefineZone("zz_classdoor");
  Teach(door, {"tutorial_use2"}, {"tutorial_hint"});

  // Cutting the rope enables the box and goes straight on to "get_numberbox", the Take that
  // follows.
  door.Add(
      Use{.event = "use_scissors_classdoor",
          .action = {Play("anm_classdoor_anm_use_scissors", "use_scissors",
                          "aud_use_scissors_entrypoint")},
          .end = {LastFrame("anm_classdoor_anm_use_scissors", "use_scissors")},
          .logic = {Enable("spr_classdoor_numberbox")},
          .need = Need{"anm_classdoor_anm_use_scissors", "idle_scissors", "aud_xx_label_on_rope"},
          .next = {"get_numberbox"}});  // what falls is caught

  door.Add(
      Take{.event = "get_numberbox",
           .beg = {Hide("spr_classdoor_numberbox_sh"), Remove("spr_entrypoint_zz_class_number")}});

  // The two animations play one after the other: first the token, then the lamp from red to green.
  // The picture in the hall changes with it. The door isn't open yet; only the click on it is
  // enabled.
  door.Add(Use{.event = "use_jettoncabinet",
               .action = {Play("anm_classdoor_anm_idle_door", "use_jettoncabinet",
                               "aud_use_jettoncabinet_entrypoint"),
                          Play("anm_classdoor_anm_red_green", "red_green")},
               .end = {LastFrame("anm_classdoor_anm_red_green", "red_green"),
                       Frame("anm_classdoor_anm_idle_door", "open"),
                       Remove("spr_entrypoint_zz_class_red"), Show("spr_entrypoint_zz_class_gren")},
               .logic = {Enable("gfx_classdoor_clk_jetoncabinet_zone")},
               .need = Need{"anm_classdoor_anm_idle_door", "idle_door",
                            "aud_xx_door_under_flags_entrypoint"}});
  // Both near misses point at the same slot and differ only in what they tell the player.
  const std::string slot = "gfx_classdoor_jettoncabinet_zone";
  door.Add(Nearly{.items = {"inv_coin"}, .place = slot, .text = "classdoor_coin"});
  door.Add(Nearly{.items = {"inv_keychain"}, .place = slot, .text = "need_jettoncabinet"});

  // It swings open in the close-up. Then its light falls into the hall.
  const std::string far_door = "anm_entrypoint_anm_open_class",
                    light = "spr_entrypoint_zz_classdoor_open";
  // The far door is put on its opening frame before the close-up closes, so the hall doesn't
  // appear with the wrong picture. The light is set to alpha 0 before it is shown; otherwise it
  // would flash at full strength before the fade.
  door.Add(Click{
      .event = "clk_jetoncabinet",
      .action = {Play("anm_classdoor_anm_idle_door", "open", "aud_open_classdoor"),
                 Frame(far_door, "open_class"), CloseZone(), Wait(0),
                 Remove("spr_entrypoint_zz_class_gren"), Alpha(light, 0), Show(light),
                 Together({Play(far_door, "open_class"), Fade(light, 1, 0.6)})},
      .end = {LastFrame("anm_classdoor_anm_idle_door", "open"), LastFrame(far_door, "open_class"),
              Show(light), Remove("spr_entrypoint_zz_class_gren")},
      .logic = {OpenGate("grm_entrypoint_class")}});

  door.Add(Read{.note = "spr_classdoor_paper", .text = "classdoor_note"});
}

void EntranceHall::SmallThings() {
  Spot hall = Here();
  // The prefix plus the function name gives the object, as in "anm_entrypoint_anm_click_pillow"
  // with "click_pillow".
  const std::string prefix = "anm_entrypoint_anm_";
  hall.Add(Touch{.name = prefix + "click_pillow",
                 .function = "click_pillow",
                 .sound = "aud_xx_pillow_entrypoint"});
  hall.Add(Touch{.name = prefix + "click_picture",
                 .function = "click_picture",
                 .sound = "aud_xx_picture_entrypoint"});
  // What was pinned to the wall stays down.
  hall.Add(Touch{.name = prefix + "click_ad",
                 .function = "click_ad",
                 .sound = "aud_paper1_entrypoint",
                 .once = true});
  hall.Add(Touch{.name = prefix + "click_ad_1",
                 .function = "click_ad_1",
                 .sound = "aud_paper2_entrypoint",
                 .once = true});
}

void EntranceHall::Elsewhere() {
  Spot hall = Here();
  // The gate that "clk_birdpaw" opens in the lumber room is closed to the player again once the
  // puzzle behind it is won.
  hall.Add(React{.event = "win_understairs", .end = {Disable("gho_entrypoint_understairs")}});
  // Takes away Zaveze and the object whose input her talk turned on. Both have to go, or the empty
  // spot would still answer.
  hall.Add(React{.event = "opn_corridor",
                 .end = {Remove("anm_entrypoint_anm_zaveze", "obj_entrypoint_zaveze_bbt")}});
}

}  // namespace game::entrypoint
