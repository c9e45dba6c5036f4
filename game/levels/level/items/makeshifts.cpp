// Things that are of no use as they are found: each is mended, filled or put together, and then
// leaves its close-up as something else.

#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/level/level_inv.h"
#include "game/shared/navigation.h"

namespace game {

// Mends the ball, lets it be taken, and sets up what a press on it in the inventory does. The
// press goes through the action clk_magicball to AskMagicBall.
void LevelInv::BrokenBall() {
  Spot ball = CloseUp("brokenball");
  const std::string glass = "anm_complex_brokenball_anm";

  // The fx object is played after the glass and removed in end, so it does not stay over the
  // mended ball.
  ball.Add(Use{.event = "use_magicshard",
               .action = {Play(glass, "use_ball", "aud_use_magicshard_brokenball"),
                          Play("anm_complex_brokenball_fx", "static")},
               .end = {LastFrame(glass, "use_ball"), Remove("anm_complex_brokenball_fx")},
               .logic = {Input("spr_brokenball_magicball")},
               .need = Need{glass, "idle", "aud_xx_broken_magicball"}});

  // The sprite replaces the glass animation only in end. The logic reaches out of this close-up
  // and enables the professor's zone in the mystery room.
  ball.Add(Take{.event = "get_magicball",
                .draggable = false,
                .end = {Show("spr_brokenball_magicball"), Remove(glass)},
                .logic = {Enable("gfx_mysteryroom_dlg_mysteryroom_professor3_zone")}});

  DefineAction("clk_magicball", [this](const std::string&) { AskMagicBall(); });
  scene["inv_magicball"].on_press = [this](const engine::Pointer&) { Do("clk_magicball"); };
}

/// The professor speaks from it where he has called, and nowhere else.
void LevelInv::AskMagicBall() {
  struct Call {
    const char *event, *room, *dialogue;
  };
  // A call is answered when its event is done, its dialogue is not, and the player is in its room.
  // With clk_magicball1 done and dlg_rocks_professor4 still open, a press in rm_rocks starts that
  // dialogue; after it, or in another room, the loop finds nothing and the text below is shown.
  for (const auto& [event, room, dialogue] :
       {Call{"clk_magicball1", "rm_rocks", "dlg_rocks_professor4"},
        Call{"clk_magicball2", "rm_nearcastle", "dlg_nearcastle_professor5"}}) {
    if (game_.flags->Done(event) && !game_.flags->Done(dialogue) &&
        game_.navigation->GetCurrentRoom() == room) {
      // The dialogue belongs to the room itself, so an open sub-room is closed first.
      if (game_.navigation->IsInSubRoom()) game_.navigation->CloseSubRoom();
      return game_.Place(room)->Do(dialogue);
    }
  }
  game_.narration->ShowBbt("clk_magicball");
}

// The dagger opens the bag, and the bag of sand is free at once, without a click between.
void LevelInv::ClosedBag() {
  Spot bag = CloseUp("closedbag");

  bag.Add(Use{.event = "use_dagger_closedbag",
              .action = {With("spr_closedbag_dagger",
                              Play("anm_closedbag_anm", "use_dagger", "aud_use_dagger_closedbag"))},
              .end = {LastFrame("anm_closedbag_anm", "use_dagger"), Hide("inv_closedbag_back"),
                      Show("gfx_closedbag_bagwithsand", "inv_closedbag_st_2")},
              .logic = {Input("spr_closedbag_bagwithsand")},
              .need = Need{"anm_closedbag_anm", "idle_bag", "aud_bag_w_sand_inv"}});

  // The animation is exchanged for the sprite in beg, before the bag leaves the close-up.
  bag.Add(Take{.event = "get_bagwithsand",
               .beg = {Remove("anm_closedbag_anm"), Show("spr_closedbag_bagwithsand")}});
}

// The potion turns the paper into the magic scroll, which is then taken as the same animation
// object.
void LevelInv::EmptyScroll() {
  Spot scroll = CloseUp("emptyscroll");
  const std::string paper = "anm_emptyscroll_anm";

  scroll.Add(Use{.event = "use_magicpotion",
                 .action = {With("spr_emptyscroll_potion",
                                 Play(paper, "use_elixir", "aud_use_magicpotion_emptyscroll"))},
                 .end = {Show("gfx_emptyscroll_magicscroll", "inv_emptyscroll_state_2"),
                         Hide("inv_emptyscroll_state_1"), LastFrame(paper, "use_elixir")},
                 .logic = {Input(paper)},
                 .need = Need{paper, "idle_emptyscroll", "aud_xx_scroll_inv"}});

  // object names the animation, because the input was given to paper and there is no separate
  // sprite for the scroll here. The gfx picture shown by use_magicpotion is removed as the take
  // begins.
  scroll.Add(Take{
      .event = "get_magicscroll", .object = paper, .beg = {Remove("gfx_emptyscroll_magicscroll")}});
}

// Plank and rope become a ladder in two movements, use_plate1 on the use and use_plate2 on the
// click.
void LevelInv::Rope() {
  Spot rope = CloseUp("rope");

  rope.Add(Use{.event = "use_plank",
               .action = {Play("anm_rope_anm", "use_plate1", "aud_use_plank_rope")},
               .end = {LastFrame("anm_rope_anm", "use_plate1"), Remove("inv_rope_back"),
                       Show("inv_rope_st_2")},
               .logic = {Enable("gfx_rope_clk_plank_zone")},
               .need = Need{"anm_rope_anm", "idle_rope", "aud_xx_rope_inv"}});

  // Gives input to the animation itself, so get_ropeladder has to name that object too, as with
  // the scroll.
  rope.Add(Click{.event = "clk_plank",
                 .action = {Play("anm_rope_anm", "use_plate2", "aud_clk_craft_plank_rope")},
                 .end = {LastFrame("anm_rope_anm", "use_plate2"), Remove("inv_rope_st_2"),
                         Show("gfx_rope_ropeladder", "inv_rope_st_3")},
                 .logic = {Input("anm_rope_anm")}});

  rope.Add(Take{
      .event = "get_ropeladder", .object = "anm_rope_anm", .beg = {Remove("gfx_rope_ropeladder")}});
}

// Resin is brushed on first, then a click joins the pieces, and the jug comes out as an empty one.
void LevelInv::BrokenJug() {
  Spot jug = CloseUp("brokenjug");
  const std::string clay = "anm_brokenjug_anm";

  jug.Add(Use{.event = "use_brushresin",
              .action = {With("spr_brokenjug_brush",
                              Play(clay, "use_brush", "aud_use_brushresin_brokenjug"))},
              .end = {LastFrame(clay, "use_brush"), Remove("inv_brokenjug_st_1"),
                      Show("inv_brokenjug_st_2")},
              .logic = {Enable("gfx_brokenjug_clk_brushresin_zone")},
              .need = Need{clay, "idle_broken", "aud_xx_brokenjug_inv"}});
  // The brush without resin is answered with a text on the same zone that takes the resin brush.
  jug.Add(Nearly{.items = {"inv_brush"},
                 .place = "gfx_brokenjug_brushresin_zone",
                 .text = "brokenjug_dry_brush"});

  // The layers change from st_2 to st_3 after the movement, and the jug's sprite is enabled for
  // the take.
  jug.Add(Click{.event = "clk_brushresin",
                .action = {Play(clay, "use_broken", "aud_repair_jug_inv")},
                .end = {LastFrame(clay, "use_broken"), Remove("inv_brokenjug_st_2"),
                        Show("inv_brokenjug_st_3")},
                .logic = {Enable("spr_brokenjug_emptyjug")}});

  // The clay animation stays until the jug is taken and is removed with it.
  jug.Add(Take{.event = "get_emptyjug", .end = {Remove(clay)}});
}

}  // namespace game
