// The hall of the old wing: two locked doors, a notice board and a corked fountain.

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/story.h"
#include "game/levels/levelext/rm_hallext/star_board.h"
#include "game/shared/navigation.h"

namespace game::hallext {
namespace {

constexpr const char* kAgnes = "anm_hallext_anm_static_agness";
constexpr const char* kFan = "anm_callboardext_anm_fan";
constexpr const char* kFanAfar = "anm_hallext_anm_static_blades";
constexpr const char* kPaper = "anm_callboardext_anm_paper";

// Each method adds the steps of one part of the hall, and Init ties them to their zones. Most
// changes are made twice, on the close view of a zone and on its small picture in the hall, whose
// sprite names start with spr_hallext_zz_. A new step that alters a close view usually needs both.
class OldHall : public StoryPlace {
 public:
  explicit OldHall(Game& game) : StoryPlace(game, "rm_hallext") {}

  void Init() override {
    Here().Add(Arrival{.ambience = "aud_hallext_env",
                       .end = {Loop(kAgnes, "static_agness"), Loop(kFanAfar, "static_blades"),
                               Loop(kFan, "fanstatic"), Loop(kPaper, "paperstatic")}});
    Agnes();
    // Kept in a variable because two methods add their steps to this same zone.
    const Spot callboard = DefineZone("zz_callboardext");
    Notices(callboard);
    Fan(callboard);
    Fountain(DefineZone("zz_statueext"));
    LaboratoryDoor(DefineZone("zz_labdoorext"));
    ClassDoor(DefineZone("zz_classdoorext"));
  }

 private:
  void Agnes();
  void Notices(Spot board);
  void Fan(Spot board);
  Act FanRunsOut();
  void Fountain(Spot statue);
  void LaboratoryDoor(Spot door);
  void ClassDoor(Spot door);
};

const Registration kModule("assets/levels/levelext/rm_hallext/mod_hallext", Make<OldHall>);

/// She gives the first triangle, and waits here until the laboratory is open.
void OldHall::Agnes() {
  Spot room = Here();
  // The talk is what enables the four zones of the hall, so until it is over neither the doors,
  // the fountain nor the board can be opened.
  room.Add(Talk{.event = "dlg_hallext_agnesext3",
                .anchor = kAgnes,
                .hands_over = {{.phrase = 1, .take = {.event = "get_triangleext1"}, .wait = 0}},
                .beg = {Loop("anm_hallext_agnesext3", "talk")},
                .end = {Input("obj_hallext_agnes_bbt")},
                .logic = {Enable("gzz_hallext_classdoorext", "gzz_hallext_labdoorext",
                                 "gzz_hallext_statueext", "gzz_hallext_callboardext")}});
  room.Add(React{.event = "opn_laboratoryext", .end = {Remove(kAgnes, "obj_hallext_agnes_bbt")}});
}

/// The caretaker has nailed up a lost handle. The nails come along with it.
void OldHall::Notices(Spot board) {
  const std::string hammer = "anm_callboardext_anm_hammer",
                    shadow = "spr_callboardext_goldhandleext_sh";
  // The hammer's clip bares the nails and the handle together, but just the handle is enabled; the
  // nails are merely shown until the handle has been taken.
  board.Add(Use{.event = "use_hammerext_callboardext",
                .action = {Play(hammer, "usehammer", "aud_use_hammerext_hallext0")},
                .end = {Remove(hammer)},
                .logic = {Show("spr_callboardext_nailsext", shadow),
                          Enable("spr_callboardext_goldhandleext")},
                .need = Need{hammer, "hhhammer", "aud_xx_hammerext_hallext0"}});
  // Taking the handle turns on input for the nails and names their take as next, so they follow
  // without a click of their own.
  board.Add(Take{.event = "get_goldhandleext",
                 .beg = {Remove(shadow)},
                 .end = {Remove("spr_hallext_zz_callboardext_goldhandleext")},
                 .logic = {Input("spr_callboardext_nailsext")},
                 .next = {"get_nailsext"}});
  board.Add(Take{.event = "get_nailsext"});
}

/// A rung lies behind the blades, and the switch is missing.
void OldHall::Fan(Spot board) {
  const std::string toggle = "anm_callboardext_anm_toggle", hum = "aud_aircooler_env";
  // The hum belongs to the board's zone and lasts until the switch has been flipped. The click
  // below also removes it by hand, partway through its action, when the blades are about to stop.
  game_.sounds->SoundEnvInit({.name = hum, .owners = {board.name()}, .until = {"clk_tumblerext"}});

  board.Add(Use{
      .event = "use_tumblerext",
      .action = {Play(toggle, "usetogglepart1", "aud_use_tumblerext_hallext")},
      .end = {LastFrame(toggle, "usetogglepart1"), Show("spr_hallext_zz_callboardext_tumblerext")},
      .logic = {Enable("gfx_callboardext_clk_tumblerext_zone")},
      .need = Need{toggle, "hhtoggle", "aud_xx_tumblerext_hallext"}});

  // The paper's reversal has a callback of its own, which puts the paper into its resting loop.
  // This step does not wait for it, so the sequence goes on to the fan while the paper is still
  // settling.
  const Act draught_ends = Then([=, this] {
    game_.anim->AnimReverse(kPaper, [this] { Change(game_, {Loop(kPaper, "paperstatic2")}); });
    game_.sounds->SoundEnvRemove(hum);
  });
  // The order matters. The switch moves alongside, FanRunsOut brings the blades to the end of
  // their turn, and just then does fanstop play; started earlier, it would make them jump. The end
  // list fixes the last frame of each clip and stills the small fan in the hall view, and the rung
  // becomes available.
  board.Add(Click{.event = "clk_tumblerext",
                  .action = {Meanwhile({Play(toggle, "usetogglepart2")}), FanRunsOut(),
                             draught_ends, Play(kFan, "fanstop", "aud_clk_tumblerext_hallext")},
                  .end = {Remove("obj_callboardext_blades_bbt"), LastFrame(kFan, "fanstop"),
                          Loop(kPaper, "paperstatic2"), LastFrame(toggle, "usetogglepart2"),
                          Frame(kFanAfar, "static_blades")},
                  .logic = {Enable("spr_callboardext_rungext")}});

  board.Add(Take{.event = "get_rungext",
                 .beg = {Remove("spr_callboardext_rungextshedow")},
                 .end = {Remove("spr_hallext_zz_callboardext_rungext")}});
}

/// From wherever the blades are to where their last turn begins.
Act OldHall::FanRunsOut() {
  // Continues from the frame now on show and runs to frame 240 at a steady 240 frames per second,
  // so the speed does not depend on where the click came. From frame 180, 60 frames remain and
  // take 60 / 240 = 0.25 s; from frame 0 it takes a full second. The next step waits until done is
  // called.
  return Until([this](Callback done) {
    constexpr double kFrames = 240;
    Object& fan = scene[kFan];
    const double frame = fan.ShownFrame();
    fan.Show("fanstatic2", frame);
    fan.Animate("frame", {{.a = frame}, {.time = (kFrames - frame) / kFrames, .a = kFrames}},
                std::move(done));
  });
}

/// Uncorked, the frog lets go of its staff. One animated object is first the cork, then the flask.
void OldHall::Fountain(Spot statue) {
  const std::string prop = "anm_statueext_anm_corkscrew", water = "aud_water_env_hallext",
                    held = "spr_statueext_staff_held",
                    staff_afar = "spr_hallext_zz_statueext_caduceusext",
                    fallen_afar = "spr_hallext_zz_statueext_staff_fallen",
                    shadow = "spr_statueext_caduceusext_sh";
  // Makes a step that sets the prop's depth when it is reached, not when the list is built. That
  // is why z and prop are captured by copy.
  const auto depth = [=, this](double z) { return Apply([=, this] { scene[prop].pos_z = z; }); };
  // Ties the sound of water to the fountain's zone once the cork is out. The action below adds it
  // sooner, 1.8 s after it starts, so that it comes in while the corkscrew is still at work.
  game_.sounds->SoundEnvInit(
      {.name = water, .owners = {statue.name()}, .when = {"use_corkscrewext"}});

  // The end list turns the prop from cork to flask by giving it a frame of the useflask clip. It
  // also swaps the held staff for the fallen one and starts the water in both views. Staff and
  // bulb zone are enabled together, so neither has to wait for the other.
  statue.Add(Use{
      .event = "use_corkscrewext",
      .action = {Meanwhile({Wait(1.8), Then([=, this] { game_.sounds->SoundEnvAdd(water); })}),
                 Play(prop, "usecorkscrew", "aud_use_corkscrewext_hallext")},
      .end = {depth(3), Frame(prop, "useflask"),
              Remove(held, staff_afar, "obj_statueext_staff_bbt"),
              Show("anm_statueext_anm_static_water", "anm_hallext_anm_static_drib", fallen_afar),
              Loop("anm_statueext_anm_static_water", "woterstatic"),
              Loop("anm_hallext_anm_static_drib", "static_water"),
              Remove("spr_hallext_zz_statueext_cork")},
      .logic = {Enable("spr_statueext_caduceusext", "gfx_statueext_bulbext_zone"), Show(shadow),
                Input(prop)},
      .need = Need{prop, "hhcorkscrew", "aud_xx_corkscrewext_hallext"}});
  statue.Add(Take{.event = "get_caduceusext",
                  .beg = {Remove(shadow)},
                  .end = {Remove(fallen_afar)},
                  .logic = {Input(prop, false)}});

  // The depth is changed before the clip, so the flask already plays at its new place in the
  // drawing order. The water is then taken through next, without another click.
  statue.Add(Use{.event = "use_bulbext",
                 .action = {depth(6), Play(prop, "useflask", "aud_use_bulbext_hallext")},
                 .end = {LastFrame(prop, "useflask")},
                 .logic = {Input(prop)},
                 .need = Need{.action = {Wait(0)}},
                 .next = {"get_glowingwaterext"}});
  // No click takes the water before there is a flask around it.
  scene[prop].on_press = [this](const engine::Pointer&) {
    Do(game_.flags->Done("use_bulbext") ? "get_glowingwaterext" : "need_bulbext");
  };
  game_.library->BindCursor(scene[prop], CURSOR_USE);
  // The object is named because what is taken is the animated prop itself; the other takes of this
  // hall leave that field unset.
  statue.Add(Take{.event = "get_glowingwaterext", .object = prop});
}

/// The box beside it holds the second triangle.
void OldHall::LaboratoryDoor(Spot door) {
  const std::string box = "anm_labdoorext_anm_caduceus", leaf = "anm_labdoorext_anm_door",
                    afar = "spr_hallext_zz_labdoorext_", shadow = "spr_labdoorext_triangleext2_sh";
  // The staff from the fountain opens the box, which in turn enables the triangle inside it.
  door.Add(Use{
      .event = "use_caduceusext",
      .action = {Play(box, "use_atomamulet", "aud_use_caduceusext_hallext")},
      .end = {LastFrame(box, "use_atomamulet"), Show(afar + "doorboxopen", afar + "triangleext2")},
      .logic = {Enable("spr_labdoorext_triangleext2")},
      .need = Need{box, "idle_atomamulet", "aud_xx_caduceusext_hallext"}});
  door.Add(Take{.event = "get_triangleext2",
                .beg = {Remove(shadow)},
                .end = {Remove(afar + "triangleext2")}});
  // Two clips play in a row, and the end list holds the last frame of the second one. Entering the
  // laboratory later sends Agnes away from the hall.
  door.Add(
      Use{.event = "use_labkeyext",
          .action = {Play(leaf, "use_key", "aud_use_labkeyext_hallext"), Play(leaf, "click_key")},
          .end = {LastFrame(leaf, "click_key"), Show(afar + "dooropen")},
          .logic = {OpenGate("grm_hallext_laboratoryext")},
          .need = Need{leaf, "idle_door", "aud_xx_labkeyext_hallext"}});
}

/// Both triangles, in either order, wake the arrows around the stars.
void OldHall::ClassDoor(Spot door) {
  // Shared by the sprite that needs both triangles and by the puzzle's start condition, so the two
  // agree on when the door is ready.
  const std::vector<std::string> both{"use_triangleext1", "use_triangleext2"};
  const std::string afar = "spr_hallext_zz_classdoorext_";
  // n has to be a std::string: the names below are joined with +, which two plain literals do not
  // support. For "2" the event is use_triangleext2, the fitting anm_classdoorext_anm_triangle_2
  // and the far sprite spr_hallext_zz_classdoorext_2.
  for (const std::string n : {"1", "2"}) {
    const std::string item = "triangleext" + n, fitting = "anm_classdoorext_anm_triangle_" + n;
    // Far sprite 3 depends on both events. With triangle 2 placed first, sprite 2 appears alone;
    // placing triangle 1 then brings sprites 1 and 3.
    door.Add(Use{.event = "use_" + item,
                 .action = {Meanwhile({Fade("spr_classdoorext_" + item + "_shine", 0, 0.8)}),
                            Play(fitting, "use_triangle" + n, "aud_use_" + item + "_hallext")},
                 .end = {Remove(fitting), Show("spr_classdoorext_" + item),
                         Hide("spr_classdoorext_" + item + "_shine"), Show(afar + n),
                         Show(afar + "3").When(both)},
                 .need = Need{.action = {Meanwhile({Play("anm_classdoorext_anm_idle1", "idle1")}),
                                         Play("anm_classdoorext_anm_triangle_hh", "idle",
                                              "aud_xx_" + item + "_hallext")}}});
  }
  // The event name must equal the one StarBoard hands to its base class. The end frame is the last
  // of the clip that StarBoard::ShowWin plays, so the door stays as the win left it.
  door.Add(Puzzle{.event = "win_classdoorext",
                  .after = both,
                  .board = std::make_shared<StarBoard>(game_),
                  .end = {LastFrame("anm_classdoorext_anm_open", "open"), Show(afar + "open")},
                  .logic = {OpenGate("grm_hallext_classext")},
                  .ready = {Input("obj_classdoorext_buttons")}});
}

}  // namespace
}  // namespace game::hallext
