// The corridor of the old wing: a pouf with three secrets, a first-aid kit and two locked doors.

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/story/story_chapter.h"
#include "game/levels/levelext/rm_corridorext/chip_board.h"

namespace game::corridorext {
namespace {

// Names the copy of a thing in the corridor view. The zones change these copies along with their
// own sprites, so that both views agree.
std::string FromAfar(const std::string& thing) { return "spr_corridorext_zz_" + thing; }

// Init wires the bell and the dog on the corridor itself and then passes four zones to a method
// apiece. Inside a zone the events form chains: the logic of one step enables the object that the
// next one needs, and the end leaves the picture that this next step starts from.
class Corridor : public StoryPlace {
 public:
  explicit Corridor(Game& game) : StoryPlace(game, "rm_corridorext") {}

  void Init() override {
    BellAndPuppy();
    Pouf(DefineZone("zz_poufext"));
    FirstAidKit(DefineZone("zz_firstaidkitext"));
    AgnesDoor(DefineZone("zz_agnesdoorext"));
    HallDoor(DefineZone("zz_halldoorext"));
  }

 private:
  /// Only Biscuit's portrait is at home.
  void BellAndPuppy() {
    const std::string dog = "anm_corridorext_dog_static", pat = "anm_corridorext_click_dog",
                      bark = "aud_xx_puppy_corridorext";
    Spot corridor = Here();
    corridor.Add(Arrival{.ambience = "aud_corridorext_env", .end = {Loop(dog, "dog_static")}});
    corridor.Add(Touch{.name = "anm_corridorext_click_bell",
                       .function = "click_bell",
                       .sound = "aud_xx_bell_corridorext"});
    corridor.Add(Touch{.name = pat, .anim = dog, .function = "dog_click", .sound = bark});
    // The name is that of the Touch above, but the animation belongs to the dog. Its input is off
    // while it barks, and settle turns it on again together with the idle loop; without settle the
    // dog would stay deaf to presses.
    DefineAction(pat, [=, this](const std::string&) {
      scene[dog].input = false;
      // Everything is captured by value because settle runs after this action has returned.
      const Callback settle = [=, this] { Change(game_, {Input(dog), Loop(dog, "dog_static")}); };
      game_.anim->AnimPlay(dog, "dog_click", settle, bark);
    });
  }

  void Pouf(Spot pouf) {
    const std::string seam = "anm_poufext_scalpelext", lid = "anm_poufext_springext",
                      screws = "vid_poufext_use_screwdriver_99", far = FromAfar("poufext");

    // The whole pouf's copy gives way to two: the cut, which stays, and the key, which goes with
    // get_keyfirstaidkitext.
    pouf.Add(
        Use{.event = "use_scalpelext_poufext",
            .action = {With("spr_poufext_tool_scalpel",
                            Play(seam, "use_scalpel", "aud_use_scalpelext_corridorext0"))},
            .end = {LastFrame(seam, "use_scalpel"), Apply([=, this] { scene[seam].pos_z = 4; }),
                    Remove(far), Show(far + "_cut", far + "_keyfirstaidkitext")},
            .logic = {Enable("spr_poufext_keyfirstaidkitext")},
            .need = Need{seam, "idle_scalpel", "aud_xx_scalpelext_corridorext0"}});
    pouf.Add(Take{
        .event = "get_keyfirstaidkitext",
        .end = {Hide("spr_poufext_keyfirstaidkitext_shad"), Remove(far + "_keyfirstaidkitext")}});

    // This step is a film and not a move of the pouf, so the end removes the film itself and the
    // Need has only a sound. The pattern part is not left for another press: next names its take.
    pouf.Add(Use{.event = "use_screwdriverext",
                 .action = {Film(screws, "aud_use_screwdriverext_corridorext")},
                 .end = {Remove(screws, far + "_pattern")},
                 .logic = {Enable("spr_poufext_patternpartext")},
                 .need = Need{.sound = "aud_xx_screwdriverext_corridorext"},
                 .next = {"get_patternpartext"}});
    pouf.Add(Take{.event = "get_patternpartext", .end = {Remove("spr_poufext_sh_patternpartext")}});

    // The lid goes through two moves in turn, click_slinky here and use_slinky with the new
    // spring. This end enables the zone for the second, so the old spring has to come out first.
    pouf.Add(Click{.event = "clk_brokespringext",
                   .action = {With("spr_poufext_rusty_spring",
                                   Play(lid, "click_slinky", "aud_break_springext_poufest"))},
                   .end = {LastFrame(lid, "click_slinky"), Remove(far + "_pillow_rusty")},
                   .logic = {Enable("gfx_poufext_springext_zone")}});
    // The place is the old spring's zone, not the one that takes the new spring: the hint is for a
    // player who brings the right item too early.
    pouf.Add(Nearly{.items = {"inv_springext"},
                    .place = "gfx_poufext_clk_brokespringext_zone",
                    .text = "poufext_old_spring"});
    // The copies keep step with the lid: the click has removed pillow_rusty, and now pillow_close
    // is exchanged for the open pillow and the bug.
    pouf.Add(Use{.event = "use_springext",
                 .action = {Play(lid, "use_slinky", "aud_use_springext_corridorext")},
                 .end = {LastFrame(lid, "use_slinky"), Remove(far + "_pillow_close"),
                         Show(far + "_magicbugext_3", far + "_pillow")},
                 .logic = {Enable("spr_poufext_magicbugext3")},
                 .need = Need{lid, "idle_slinky", "aud_xx_springext_corridorext"}});
    // The copy is spelled magicbugext_3 and the zone's own sprites magicbugext3, so neither name
    // can be derived from the other by a prefix.
    pouf.Add(Take{.event = "get_magicbugext3",
                  .end = {Remove(far + "_magicbugext_3"), Hide("spr_poufext_sh_magicbugext3")}});
  }

  void FirstAidKit(Spot kit) {
    const std::string door = "anm_firstaidkitext_anm", far = FromAfar("firstaidkitext");

    // The key works in two steps: this one puts it in and stops on the last frame of use_key_1,
    // and the click that it enables turns it with use_key_2.
    kit.Add(Use{.event = "use_keyfirstaidkitext",
                .action = {Play(door, "use_key_1", "aud_use_keyfirstaidkitext_corridorext")},
                .end = {LastFrame(door, "use_key_1"), Show(far + "_key_1")},
                .logic = {Enable("gfx_firstaidkitext_clk_keyfirstaidkitext_zone")},
                .need = Need{door, "idle_key", "aud_xx_keyfirstaidkitext_corridorext"}});
    // The copy of the key in the lock lasts only from the first step to this one, which puts the
    // open kit and its contents in its place.
    kit.Add(Click{.event = "clk_keyfirstaidkitext",
                  .action = {Play(door, "use_key_2", "aud_clk_keyfirstaidkitext_corridorext")},
                  .end = {Input(door), LastFrame(door, "use_key_2"),
                          Show(far + "_ho", far + "_ho_box"), Remove(far + "_key_1")},
                  .logic = {Enable("gfx_firstaidkitext_win_firstaidkitext_zone")}});
    // The search waits for the click that opens the kit. Its end removes only the contents' copy,
    // so the box stays visible from the corridor.
    kit.Add(Search{.things = {{"aaa"}, {"bbb"}, {"ccc"}, {"ddd"}, {"eee"}, {"fff"}},
                   .after = "clk_keyfirstaidkitext",
                   .pictures = true,
                   .reward = "inv_medicineext",
                   .end = {Remove(far + "_ho")}});
  }

  /// Harold has locked it, and glued the handle of his own closet to it.
  void AgnesDoor(Spot door) {
    // One animation carries the door through the zone: use_scaipel, use_combs and open_door. These
    // names are looked up as strings, so the odd spelling has to stay the same in the action and
    // in the end.
    const std::string leaf = "anm_agnesdoorext_anm", far = FromAfar("doorroomagness");

    // Both layers of glue fade together under the moving scalpel, from 1.35 s to 1.5 s. The end
    // hides them again, so the door looks right even where the fade hasn't been played.
    door.Add(
        Use{.event = "use_scalpelext_agnesdoorext",
            .action = {Meanwhile({Wait(1.35), Together({Fade("spr_agnesdoorext_glue", 0, 0.15),
                                                        Fade("spr_agnesdoorext_glue1", 0, 0.15)})}),
                       With("spr_agnesdoorext_tool_scalpel",
                            Play(leaf, "use_scaipel", "aud_use_scalpelext_corridorext1"))},
            .end = {Hide("spr_agnesdoorext_glue", "spr_agnesdoorext_glue1"),
                    LastFrame(leaf, "use_scaipel"), Remove(far + "_glue")},
            .logic = {Enable("spr_agnesdoorext_silverhandleext")},
            .need = Need{leaf, "idle", "aud_xx_scalpelext_corridorext1"}});
    door.Add(
        Take{.event = "get_silverhandleext",
             .end = {Hide("spr_agnesdoorext_silverhandle_sh"), Remove(far + "_silverhandle")}});

    // There is no logic here because the puzzle below names this event in its after. The _am copy
    // shown now is removed when the puzzle is won.
    door.Add(Use{.event = "use_combinationext",
                 .action = {Play(leaf, "use_combs", "aud_use_combinationext_corridorext")},
                 .end = {LastFrame(leaf, "use_combs"), Show(far + "_am")},
                 .need = Need{leaf, "idle1", "aud_xx_combinationext_corridorext"}});
    // ChipBoard hands the same win_agnesdoorext to its base class, so the event has to be renamed
    // in both places.
    door.Add(Puzzle{.event = "win_agnesdoorext",
                    .after = {"use_combinationext"},
                    .board = std::make_shared<ChipBoard>(game_),
                    .action = {Play(leaf, "open_door")},
                    .end = {LastFrame(leaf, "open_door"), Show(far + "_door"), Remove(far + "_am")},
                    .logic = {OpenGate("grm_corridorext_agnessroomext")}});
  }

  void HallDoor(Spot door) {
    const std::string leaves = "anm_halldoorext_anm", far = FromAfar("halldoorext");

    // The cut ball has to be there before the whole one fades, or there would be a gap. The fade
    // runs from 1.54 s to 1.66 s while the cutter is still moving, and the end fixes the same two
    // sprites for good.
    door.Add(
        Use{.event = "use_glasscutterext",
            .action = {Show("spr_halldoorext_ball_tr1"),  // behind the whole one
                       Meanwhile({Wait(1.54), Fade("spr_halldoorext_ball_tr", 0, 0.12)}),
                       With("spr_halldoorext_tool_glasscutter",
                            Play(leaves, "use_glasscutter", "aud_use_glasscutterext_corridorext"))},
            .end = {Show("spr_halldoorext_ball_tr1"), Hide("spr_halldoorext_ball_tr"),
                    LastFrame(leaves, "use_glasscutter")},
            .logic = {Enable("spr_halldoorext_magicbugext4")},
            .need = Need{leaves, "idle1", "aud_xx_glasscutterext_corridorext"}});
    // The ball's copy changes only now and not with the cutting, since it is the bug's removal
    // that empties the ball.
    door.Add(Take{.event = "get_magicbugext4", .end = {Remove(far + "_ball")}});

    door.Add(Use{.event = "use_hallkeyext",
                 .action = {Play(leaves, "use_key", "aud_use_hallkeyext_corridorext")},
                 .end = {LastFrame(leaves, "use_key"), Show(far + "_open")},
                 .logic = {OpenGate("grm_corridorext_hallext")},
                 .need = Need{leaves, "idle", "aud_xx_hallkeyext_corridorext"}});
  }
};

// The module path leads to the Corridor only through this constant, as the class can't be named
// outside this unnamed namespace.
const Registration kModule("assets/levels/levelext/rm_corridorext/mod_corridorext", Make<Corridor>);

}  // namespace
}  // namespace game::corridorext
