/*
 * Wires up the corridor: its talks, the scare at the mirror, the violin and the reactions to
 * events from other places. Init() defines the zones and lets each part register its steps, which
 * then drive one another through events and enabled objects. The professor's talk enables
 * Zaveze's, hers enables three gates and the scare, and the scare enables the mirror's gate.
 * PreOpen() prepares the scare's click zone until that event is done.
 */
#include "game/levels/common/hud.h"
#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/level/rm_corridor/corridor.h"
#include "game/shared/events.h"
#include "game/shared/navigation.h"

namespace game::corridor {
namespace {

constexpr const char* kProfessor = "anm_corridor_anm_professor_statick";
constexpr const char* kZaveze = "anm_corridor_anm_girl_statick";

// Constructed during static initialisation, this pairs the module path with the factory for
// Corridor, so nothing here has to call it.
const Registration kModule("assets/levels/level/rm_corridor/mod_corridor", Make<Corridor>);

}  // namespace

void Corridor::Init() {
  // The zones come first because the parts below take their Spot as an argument. Parcel() and
  // Pigeonholes() share the letter box.
  const Spot arms = DefineZone("zz_coatarms"), box = DefineZone("zz_lettersbox"),
             mirror = DefineZone("zz_mirror"), door = DefineZone("zz_doorroom");
  People();
  Scare();
  Violin();
  Door(door);
  Mirror(mirror);
  Parcel(box);
  Pigeonholes(box);
  CoatOfArms(arms);
  Elsewhere();
}

/// The first click on the mirror lies exactly where its gate will be.
void Corridor::PreOpen() {
  // Once the scare is done the zone needs no place any more. Until then it copies the position of
  // the gate, and its input area too if HitArea() yields one; otherwise it keeps the area it has.
  if (game_.flags->Done("clk_anmscare1")) return;
  const Object& gate = scene["gzz_corridor_mirror"];
  Object& scare = scene["gfx_corridor_clk_anmscare1_zone"];
  scare.pos_x = gate.pos_x;
  scare.pos_y = gate.pos_y;
  if (engine::Rect area; gate.HitArea(area)) scare.SetInputRect(area);
}

void Corridor::Open() { game_.hud->TutorialFirst("tutorial_map1"); }

// Scare() ends with a spoken line that may still be running when the player leaves.
void Corridor::Close() { game_.sounds->SoundVoiceStop(); }

/// The professor drops his folder, not by accident, and Zaveze picks it up.
void Corridor::People() {
  Spot corridor = Here();
  // This is her loop before the scare; the marks in Scare() switch the same object to
  // girl_statick.
  corridor.Add(Arrival{.ambience = "aud_corridor_env", .end = {Loop(kZaveze, "girl_statick_2")}});

  // The depth is changed as the first step of the action, before the big animation plays. The
  // professor is removed at the end, and Zaveze's talk becomes available in his place.
  corridor.Add(
      Talk{.event = "dlg_corridor_professor1",
           .phrases = 3,
           .anchor = kProfessor,
           .sound = "aud_clk_dlg_professor1_corridor",
           .action = {Then([this] { scene[kProfessor].pos_z = 44; }),
                      Play(kProfessor, "professor_big", "aud_clk_dlg_end_professor_corridor")},
           .beg = {Loop("anm_corridor_professor1", "talk")},
           .end = {Remove(kProfessor)},
           .logic = {Enable("gfx_corridor_dlg_corridor_zaveze2_zone")}});

  // Both phrases hand something over: the folder with the first, the key with the second.
  // Everything in logic opens together, so the three zones can be visited in any order, while the
  // mirror's gate still waits for the scare.
  corridor.Add(
      Talk{.event = "dlg_corridor_zaveze2",
           .phrases = 2,
           .anchor = kZaveze,
           .sound = "aud_clk_dlg_zaveze2_corridor",
           .hands_over = {{.phrase = 1, .take = {.event = "get_folder", .draggable = false}},
                          {.phrase = 2, .take = {.event = "get_zavezekey"}}},
           .end = {Input("obj_corridor_zaveze_bbt")},
           .logic = {Enable("gzz_corridor_coatarms", "gzz_corridor_lettersbox",
                            "gzz_corridor_doorroom", "gfx_corridor_clk_anmscare1_zone")},
           .then = [this] { game_.sounds->SoundTheme("aud_mystery_short_mus"); }});

  Object& zaveze = scene["obj_corridor_zaveze_bbt"];
  game_.library->BindCursor(zaveze, CURSOR_TALK);
  zaveze.on_press = [this](const engine::Pointer&) {
    // The latest stage is tested first. When both the door and Greta's key are done, the line
    // about the door wins, so a new later stage belongs at the top.
    const char* word = game_.flags->Done("clk_doorroom")   ? "corridor_zaveze_open"
                       : game_.flags->Done("get_gretakey") ? "corridor_zaveze_keys"
                                                           : "corridor_zaveze";
    game_.narration->ShowBbt(word, {.character = "zaveze"});
  };
  corridor.Add(Nearly{.items = {"inv_zavezescarf"}, .place = zaveze.name(), .instead = [this] {
                        game_.narration->ShowBbt("zaveze_scarf", {.character = "zaveze"});
                      }});
}

/// Greta knocks from inside the mirror. Her handprints stay on the glass.
void Corridor::Scare() {
  const std::string film = "vid_corridor_vid_anim_scare_1_121";
  // The marks are applied twice from one list. The step event sets them after the film but before
  // the zoom out, so the handprints are there as the view draws back; end sets the same state once
  // more when the click is finished.
  const Effects marks{Show("spr_corridor_hans_light", "spr_corridor_hands"),
                      Loop(kZaveze, "girl_statick")};
  game_.events->AddSubscriber(
      "clk_anmscare1_step", [=, this] { Change(game_, marks); }, module_name());

  // The film is attached while fully transparent and becomes visible 0.2 seconds after the zoom in
  // has been started, so it takes over from a moving picture. It is removed only after the zoom
  // out.
  Here().Add(
      Click{.event = "clk_anmscare1",
            .action = {Alpha(film, 0), Attach(film, module_name()), Wait(0),
                       Then([this] { game_.sounds->SoundVid("aud_clk_anmscare1_corridor"); }),
                       Meanwhile({ZoomToMirror(true)}), Wait(0.2), Alpha(film, 1),
                       Watch({.video = film, .voice = "aud_vid_anim_scare_1_121_voc"}),
                       Then([this] { game_.events->CallEventHandler("clk_anmscare1_step"); }),
                       ZoomToMirror(false), Remove(film)},
            .end = marks,
            .logic = {Enable("gzz_corridor_mirror")},
            .then = [this] {
              game_.narration->ShowBbtAfter("clk_anmscare1", {.character = "zaveze"});
              game_.sounds->SoundVoice("aud_corridor_zaveze_bbt_1_voc");
              game_.sounds->SoundTheme("aud_danger_moment1_mus");
            }});
  // Using the button on this zone starts the same event as a click on it.
  Here().Add(Nearly{.items = {"inv_button"},
                    .place = "gfx_corridor_clk_anmscare1_zone",
                    .instead = [this] { Do("clk_anmscare1"); }});
}

// Wraps the callback style of Zoom() as an Act: done is handed on to the transition, so the
// sequence goes on when the zoom reports its end. Both directions use the same gate.
Act Corridor::ZoomToMirror(bool in) {
  return Until([=, this](Callback done) {
    game_.room_transitions->Zoom(module_name(), "gzz_corridor_mirror", in, std::move(done), 2);
  });
}

/// It knows three tunes.
void Corridor::Violin() {
  const std::string violin = "anm_corridor_anm_click_violin";
  Here().Add(Touch{.name = violin, .function = "click_violin"});
  DefineAction(violin, [=, this](const std::string&) {
    // The number is drawn anew for each touch and appended to the sound's name: 2 gives
    // aud_xx_violin_corridor2.
    const std::string tune = std::to_string(game_.engine.random.Whole(1, 3));
    game_.anim->PlayCheck(violin, "click_violin", "aud_xx_violin_corridor" + tune);
  });
}

void Corridor::Elsewhere() {
  Spot corridor = Here();
  const std::string cache = "spr_corridor_zz_coatarms_";
  // Either prize may be taken last, so both takes carry this effect. Its condition names the win
  // and both takes, which keeps the cache enabled while one of the prizes is still inside.
  const Effect emptied =
      Disable("gmg_corridor_cache").When({"win_cache", "get_goldruler", "get_schoolcup"});
  corridor.Add(React{
      .event = "win_cache",
      .end = {Remove(cache + "mmg"), Show(cache + "win_light", cache + "cap", cache + "goldruler"),
              Input("obj_corridor_prizes_bbt")}});
  corridor.Add(React{.event = "get_goldruler", .end = {Remove(cache + "goldruler"), emptied}});
  corridor.Add(React{.event = "get_schoolcup", .end = {Remove(cache + "cap"), emptied}});
  // Her click area goes together with her picture, or an empty spot would still answer.
  corridor.Add(React{.event = "opn_class", .end = {Remove("obj_corridor_zaveze_bbt", kZaveze)}});
}

}  // namespace game::corridor
