/*
 * Registers the classroom with the game and builds the parts of the room that have no file of
 * their own. The constructor ties operation names to the microscope methods, and Init then has
 * each part define its zones and events. Blackboard, SmallThings and Lantern mostly add
 * declarations that take effect later, when the player acts or when an event elsewhere is
 * reported. The lantern matters most for progress, as cleaning it yields the recipe for the
 * laboratory table and opens the way to the cabinet.
 */
#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/level/rm_class/classroom.h"
#include "game/shared/navigation.h"

namespace game::classroom {
namespace {

// Registers by being constructed at start-up, so no other code has to name the class.
const Registration kModule("assets/levels/level/rm_class/mod_class", Make<Classroom>);

}  // namespace

// These names are the link to whoever calls the operations, so a method can be renamed freely but
// its string cannot. The arrow and move operations take a direction and an axis, the other two
// nothing.
Classroom::Classroom(Game& game) : StoryPlace(game, "rm_class") {
  RegisterOperations(*this, {{"microscopeszoom_mdown_arrow", &Classroom::PressArrow},
                             {"microscopeszoom_move", &Classroom::MoveFocus},
                             {"microscopeszoom_check", &Classroom::CheckFocus},
                             {"microscopeszoom_hint", &Classroom::HintFocus}});
}

// Microscopes comes before MicroscopeView, whose zone names zz_microscopes as its owner.
void Classroom::Init() {
  Blackboard();
  SmallThings();
  LabTable();
  SchoolDesk();
  CabinetDoor();
  Microscopes();
  MicroscopeView();
  Lantern();
}

// Names the same event that Blackboard defines. Its action plays the film and then calls
// FilmIsOver.
std::string Classroom::DueFilm() const { return Unseen("clk_anmscare3"); }

// The room's background sound starts whether or not a film came first, so the argument is ignored.
void Classroom::Wake(bool) { game_.sounds->SoundEnv("aud_class_env"); }

/// The chalk draws three frames and a raven, and the raven looks at Zaveze.
void Classroom::Blackboard() {
  Spot room = Here();
  // Both loops start on arrival. The owl's is the one that it returns to after it has been
  // pressed.
  room.Add(
      Arrival{.end = {Loop("anm_class_anm_zaveze", "zaveze"), Loop("anm_class_anm_owl", "owl")}});
  room.Add(Click{
      .event = "clk_anmscare3",
      .action = {Watch({.video = "vid_class_vid_anim_scare_3", .sound = "aud_clk_anmscare3_class"}),
                 Then([this] { FilmIsOver(); })},
      .after_text = true});
  // It is seen above the desk, too, where the chalk lies, behind the box.
  for (const char* box :
       {"gfx_schooldesk_magefigurine_zone", "gfx_schooldesk_clk_magefigurine_zone"}) {
    room.Add(Nearly{.items = {"inv_chalk"}, .place = box, .text = "schooldesk_chalk"});
  }
  for (const char* board : {"obj_class_blackboard_bbt", "obj_schooldesk_blackboard_bbt"}) {
    // The board can be reached from the room and from the desk, and gives the same answer in both.
    room.Add(Nearly{.items = {"inv_chalk"}, .place = board, .text = "class_chalk"});
  }
  // Uses instead rather than a text, because the line has to be spoken by a character.
  room.Add(Nearly{.items = {"inv_zavezescarf"}, .place = "obj_class_zaveze_bbt", .instead = [this] {
                    game_.narration->ShowBbt("zaveze_scarf", {.character = "zaveze"});
                  }});
  // Once the teacher's office is open, Zaveze leaves the board, and the place for the scarf goes
  // too.
  room.Add(React{.event = "opn_teacheroffice",
                 .end = {Remove("anm_class_anm_zaveze", "obj_class_zaveze_bbt")}});
}

void Classroom::SmallThings() {
  Spot room = Here();
  room.Add(
      Touch{.name = "anm_class_anm_click", .function = "click", .sound = "aud_xx_right_picture"});
  room.Add(
      Touch{.name = "anm_class_anm_click1", .function = "click1", .sound = "aud_xx_left_picture"});

  // The owl never stands still, so it is busy only while it answers.
  const Act hoot = InOrder({Play("anm_class_anm_owl", "idle_owl", "aud_xx_clk_olw_class"),
                            Loop("anm_class_anm_owl", "owl")});
  game_.story->Note("", hoot);
  // Presses are ignored while idle_owl plays, or each one would start the answer over. The endless
  // owl clip does not count as busy. The answer ends by starting that loop again, which lets the
  // next press through.
  DefineAction("anm_class_anm_owl_idle", [this, hoot](const std::string&) {
    if (scene["anm_class_anm_owl"].animfunc != "idle_owl") Perform(game_, {hoot});
  });
  Object& owl = scene["anm_class_anm_owl"];
  owl.on_press = [this](const engine::Pointer&) { Do("anm_class_anm_owl_idle"); };
  game_.library->BindCursor(owl, CURSOR_HAND);
}

/// Without its cobwebs it gives enough light to search the cabinet by.
void Classroom::Lantern() {
  Spot lantern = DefineZone("zz_latern", {.round = true});

  lantern.Add(Take{.event = "get_catrecipe",
                   .end = {Remove("spr_latern_catrecipe_shad", "spr_latern_back_trash_text_2",
                                  "spr_class_az_tarern_catrecipe")}});

  // The recipe is taken while the scarf is still wiping, since both run together. The end state
  // swaps the cobweb for the burning lamp, and the logic opens the gate to the cabinet.
  lantern.Add(
      Use{.event = "use_zavezescarf",
          .action = {Together({Play("anm_latern_anm", "use_scarf", "aud_use_zavezescarf_class"),
                               Then([this] { Do("get_catrecipe"); })})},
          .end = {LastFrame("anm_latern_anm", "use_scarf"), Remove("spr_class_az_tarern_wab"),
                  Show("anm_class_anm_lamp"), Loop("anm_class_anm_lamp", "lamp")},
          .logic = {OpenGate("gho_class_labcabinet")},
          .need = Need{"anm_latern_anm", "idle_wab", "aud_xx_weblantern_class"}});
  lantern.Add(Nearly{.items = {"inv_scissors"},
                     .place = "gfx_latern_zavezescarf_zone",
                     .text = "latern_scissors"});
  // The wisp is refused with the same words at the lantern itself and at its place in the room.
  for (const char* dark : {"gfx_latern_zavezescarf_zone", "obj_class_wisp_bbt"}) {
    lantern.Add(Nearly{.items = {"inv_wisp2"}, .place = dark, .text = "latern_wisp"});
  }

  // Added to the room and not to the lantern's zone. When the cabinet is won, the gate that the
  // scarf opened is disabled again.
  Here().Add(React{.event = "win_labcabinet",
                   .end = {Disable("gho_class_labcabinet"),
                           Remove("spr_class_az_tarern_ho", "obj_class_wisp_bbt")}});
}

}  // namespace game::classroom
