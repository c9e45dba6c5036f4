/*
 * Sets up the laboratory table as a chain of story events, in which the outcome of one step
 * switches on what the next one needs. A crystal leads through a puzzle box to a ring and a bug,
 * and the recipe leads through the mortar to a sleeping solution. LabTable defines the zone and
 * hands the same Spot to three helpers, which add their steps to it. The recipe is also a note,
 * and the callbacks that FlyingRecipe builds move its sheet when it is opened and closed.
 */
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/pools.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/level/rm_class/classroom.h"
#include "game/levels/level/rm_class/plates_board.h"

namespace game::classroom {
namespace {

constexpr const char* kLyingRecipe = "spr_labtable_catrecipe_sh";
constexpr const char* kRecipe = "obj_labtable_catrecipe_root";
constexpr const char* kRecipeTurn = "obj_labtable_catrecipe_ang_root";
constexpr const char* kPestle = "anm_labtable_anm_idle_pestle";

/// The sheet on the stand is the one that is read: it flies to the middle and back.
NoteOptions FlyingRecipe(Game& game) {
  // The resting place is copied before the sheet first moves, and the callbacks below keep that
  // copy by value. Read at opening or closing time, it could be a spot in the middle of a flight.
  const engine::Properties home = game.scene[kRecipe];
  const double home_ang = game.scene[kRecipeTurn].ang;
  // Jumps where fly glides. A turn that is still running is stopped first, or it would go on
  // changing the angle that is set here.
  const auto put = [&game](double x, double y, double scale, double ang) {
    Object& sheet = game.scene[kRecipe];
    sheet.pos_x = x;
    sheet.pos_y = y;
    sheet.scale_x = sheet.scale_y = scale;
    game.scene[kRecipeTurn].StopAnimation("ang");
    game.scene[kRecipeTurn].ang = ang;
  };
  const auto fly = [&game](double x, double y, double scale, double ang, double t) {
    game.anim->AngNorm(kRecipeTurn, ang, {}, {.t = t});
    game.anim->ScaleXY(kRecipe, scale, scale, {.t = t});
    game.anim->Fly(kRecipe, {.x = x, .y = y, .t = t});
  };
  // Once the recipe has been used, the sheet flies up from its stand, and the lying one is gone
  // after a fifth of the time. During the use itself it has not lain there yet, so it is put in
  // the middle at once and fades in.
  const auto open = [=, &game](double t) {
    if (game.flags->Done("use_catrecipe")) {
      fly(0, 0, 1, 0, t);
      game.anim->Light(kRecipe, true);
      game.anim->Light(kLyingRecipe, false, {.time = t / 5});
    } else {  // straight from the player's hand
      put(0, 0, 1, 0);
      game.anim->Light(kRecipe, true, {.time = t});
    }
    return true;
  };
  // The lying sheet comes back in the last third of the flight. With t = 0.6 it waits 0.4 and
  // fades in over 0.2, so both movements end together.
  const auto close = [=, &game](double t) {
    fly(home.pos_x, home.pos_y, home.scale_x, home_ang, t);
    Perform(game, {Wait(2 * t / 3), Fade(kLyingRecipe, 1, t / 3, 1)});
    return true;
  };
  // Serves as both func_close and func_reset, so it sets exact values whatever a broken-off flight
  // has left behind. It also takes back the depth of 99 that func_preopen gives the sheet.
  const auto lie = [=, &game] {
    put(home.pos_x, home.pos_y, home.scale_x, home_ang);
    game.scene[kRecipe].pos_z = home.pos_z;
    game.scene[kRecipe].alp = 1;
  };
  return {.func_preopen = [&game] { game.scene[kRecipe].pos_z = 99; },
          .func_close = lie,
          .func_reset = lie,
          .func_anim_open = open,
          .func_anim_close = close};
}

}  // namespace

void Classroom::LabTable() {
  Spot table = DefineZone("zz_labtable");

  table.Add(
      Take{.event = "get_glassflask",
           .draggable = false,
           .end = {Remove("spr_labtable_glassflask_sh", "spr_class_zz_labtable_glassflask")}});
  table.Add(
      Take{.event = "get_learnercard",
           .end = {Remove("spr_labtable_learnercard_sh", "spr_class_zz_labtable_learnercard")}});

  CrystalBox(table);
  Recipe(table);
  Mortar(table);
}

/// A crystal wakes the box, and its lid turns out to be a puzzle.
void Classroom::CrystalBox(Spot& table) {
  // One animation object carries the whole chain. Each step ends on the last frame of its own
  // clip, so the box stays as that step left it until the next clip starts.
  const std::string box = "anm_labtable_anm_idle_crystal";

  table.Add(Use{.event = "use_crystal",
                .action = {Play(box, "use_crystal", "aud_use_crystal_class")},
                .end = {LastFrame(box, "use_crystal"), Show("spr_class_zz_labtable_box_crystal")},
                .logic = {Enable("gfx_labtable_clk_crystal_zone")},
                .need = Need{box, "idle_crystal", "aud_xx_crystal_door_locked"}});

  table.Add(Click{.event = "clk_crystal",
                  .action = {Play(box, "open_crystal", "aud_push_crystal_class")},
                  .end = {LastFrame(box, "open_crystal")}});

  // The puzzle has to wait for clk_crystal, which opens the lid over it. After the win the pool
  // filed under PlatesBoard::kEvent is destroyed, and the ring and the bug can be taken.
  table.Add(Puzzle{.event = "win_labtable",
                   .after = {"clk_crystal"},
                   .board = std::make_shared<PlatesBoard>(game_),
                   .action = {Play(box, "open_box", "aud_open_box_mmg_labtable_class")},
                   .end = {LastFrame(box, "open_box"),
                           Show("spr_labtable_engravedring_sh", "spr_labtable_magicbug_sh",
                                "spr_class_zz_labtable_box_open")},
                   .logic = {Enable("spr_labtable_engravedring", "spr_labtable_magicbug")},
                   .then = [this] { game_.pools->Destroy(PlatesBoard::kEvent); }});

  // The ring is one of the three parts that Microscopes asks for before its view opens.
  table.Add(
      Take{.event = "get_engravedring",
           .end = {Remove("spr_labtable_engravedring_sh", "spr_class_zz_labtable_engravedring")}});
  table.Add(Take{.event = "get_magicbug",
                 .end = {Remove("spr_labtable_magicbug_sh", "spr_class_zz_labtable_magicbug")}});
}

/// The recipe is put on its stand by being read.
void Classroom::Recipe(Spot& table) {
  // Of the use that waits for it to be open. The note alone owns it, since it holds that action.
  const auto read = std::make_shared<Callback>();
  NoteOptions options = FlyingRecipe(game_);
  // The slot is emptied before the callback is called. A later reading of the note therefore finds
  // it empty and does not finish the use a second time.
  options.func_open = [read] {
    if (const Callback done = std::exchange(*read, {})) done();
  };
  game_.notes->NoteInit(kLyingRecipe, kRecipe, std::move(options));
  game_.notes->NoteRelaseLock(kLyingRecipe);

  // The end state gives both sheets an alpha of 1, which is right for a recipe at rest. Straight
  // after the action the note is still open, so the lying sheet is hidden again, and closing the
  // note fades it back in. The two zones enabled here are where the ingredients go.
  table.Add(Use{.event = "use_catrecipe",
                .action = {Then([this] { Do("get_learnercard"); }),  // it is in the way
                           Until([this, read = read.get()](Callback done) {
                             *read = std::move(done);
                             // The callback is stored before the press, so that a note which opens
                             // at once still finds it. The raw pointer holds for as long as
                             // func_open, which owns the slot, is kept.
                             game_.notes->NoteMDown(kLyingRecipe);
                           })},
                .end = {Enable(kLyingRecipe), Alpha(kLyingRecipe, 1), Alpha(kRecipe, 1),
                        Show("spr_class_zz_labtable_catrecipe")},
                .logic = {Enable("gfx_labtable_catmint_zone", "gfx_labtable_sleepingpills_zone")},
                .need = Need{kPestle, "idle_pestle", "aud_xx_pestle_zz_labtable"},
                .then = [this] { scene[kLyingRecipe].alp = 0; }});
  table.Add(Nearly{.items = {"inv_catmint", "inv_sleepingpills"},
                   .place = "gfx_labtable_catrecipe_zone",
                   .text = "need_catrecipe"});
}

/// A nightcap for a cat. The recipe ticks off each step, and points out what is missing.
void Classroom::Mortar(Spot& table) {
  // The step is captured by value, since the mark is lit long after the string passed in has gone.
  const auto tick = [this](const std::string& step) {
    return Then([this, step] { game_.anim->Light("spr_labtable_done_" + step, true); });
  };
  const std::string done = "spr_labtable_done_", done_afar = "spr_class_zz_labtable_done_";
  // What lies in it until it is ground.
  const std::string in = "spr_labtable_mortar_", in_afar = "spr_class_zz_labtable_mortar_";

  // Both ingredients carry the same condition, so they can come in either order. With the catmint
  // first, the shaking zone stays off until the pills are in as well.
  for (const std::string stuff : {"catmint", "sleepingpills"}) {
    // Shown when the mortar is tried without this ingredient: its own mark on the recipe blinks
    // while the pestle plays its idle clip.
    const Act blink = Then([this, stuff] { game_.anim->LightBlink("spr_labtable_fail_" + stuff); });
    table.Add(Use{
        .event = "use_" + stuff,
        .action = {tick(stuff), Meanwhile({Wait(0.7), Fade(in + stuff, 1, 0.2)}),
                   Play(kPestle, "use_" + stuff, "aud_use_" + stuff + "_class")},
        .end = {Frame(kPestle, "idle_pestle"), Alpha(done + stuff, 1), Alpha(done_afar + stuff, 1),
                Alpha(in + stuff, 1), Alpha(in_afar + stuff, 1)},
        .logic = {Enable("gfx_labtable_clk_sleepyshake_zone")
                      .When({"use_catmint", "use_sleepingpills"})},
        .need =
            Need{.action = {blink, Play(kPestle, "idle_pestle", "aud_xx_pestle_zz_labtable")}}});
  }

  // The ground stuff fades out while the pestle is still at work, and is then removed for good.
  // The pestle is left on a frame of use_pestle, the clip that clk_sleepymilk plays next.
  table.Add(Click{
      .event = "clk_sleepyshake",
      .action = {tick("sleepyshake"), Meanwhile({Wait(0.5), Fade("obj_labtable_mortar", 0, 0.2)}),
                 Play(kPestle, "use_mortar", "aud_mixing_potion_class")},
      .end = {Frame(kPestle, "use_pestle"), Alpha(done + "sleepyshake", 1),
              Alpha(done_afar + "sleepyshake", 1), Show("spr_class_zz_labtable_paste"),
              Remove("obj_labtable_mortar", "obj_class_zz_labtable_mortar")},
      .logic = {Enable("gfx_labtable_clk_sleepymilk_zone")}});

  // Clears away the paste that the shaking brought and puts the green bottle in place of the plain
  // one. That bottle goes in turn when the solution is taken.
  table.Add(Click{.event = "clk_sleepymilk",
                  .action = {Play(kPestle, "use_pestle", "aud_mixing_potion_milk_class")},
                  .end = {LastFrame(kPestle, "use_pestle"),
                          Remove("spr_class_zz_labtable_botl", "spr_class_zz_labtable_paste",
                                 "obj_labtable_bowl_bbt"),
                          Show("spr_class_zz_labtable_botl_green")},
                  .logic = {Enable("spr_labtable_sleepysolution")}});

  table.Add(Take{.event = "get_sleepysolution",
                 .end = {Hide("spr_labtable_sh_milk", "spr_labtable_ref_sleepysolution"),
                         Remove("spr_class_zz_labtable_botl_green")}});
}

}  // namespace game::classroom
