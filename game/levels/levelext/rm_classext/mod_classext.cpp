// Harold's classroom: a sand clock that has stopped, a desk that opens for two statues, and a rat
// who lives on the wardrobe.

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/story/story.h"
#include "game/shared/navigation.h"

namespace game::classext {
namespace {

constexpr const char* kRat = "anm_onwardrobeext_anm_rat";
// Two events meet on this name: use_hammerext_classext enables the search and win_sandext disables
// it again, so they have to spell it alike.
constexpr const char* kSearch = "gho_classext_sandext";

// Wires the room as data: Init defines two zones and passes their Spots to methods that add events
// to them, while the React entries follow up on events by name. Events, sprites and moves are tied
// together by strings, so a renamed one has to be changed wherever it is spelled out or pieced
// together.
class OldClassroom : public StoryPlace {
 public:
  explicit OldClassroom(Game& game) : StoryPlace(game, "rm_classext") {}

  void Init() override {
    const Spot wardrobe = DefineZone("zz_onwardrobeext", {.round = true}),
               desk = DefineZone("zz_deskext");
    Room(Here());
    Desk(desk);
    Wardrobe(wardrobe);
    // One word builds both names: biggearext gives the event use_biggearext and the sprite
    // spr_classext_clock_biggearext. A new gear has to follow that pattern in both.
    for (const std::string gear : {"biggearext", "littlegearext"}) {
      Here().Add(React{.event = "use_" + gear, .end = {Show("spr_classext_clock_" + gear)}});
    }
    Here().Add(React{.event = "win_sandext", .end = {Disable(kSearch)}});
    Here().Add(React{.event = "get_greenstoneext", .end = {Disable("gmg_classext_gearsext")}});
  }

 private:
  static void Room(Spot room) {
    const std::string clock = "anm_classext_anm_sand", ladder = "anm_classext_anm_lader";
    room.Add(Arrival{.ambience = "aud_classext_env"});
    // The action plays az_sand once and the end holds its last frame, so the clock keeps the look
    // that the blow gave it.
    room.Add(Use{.event = "use_hammerext_classext",
                 .place = "gfx_classext_hammerext_classext_zone",
                 .action = {Play(clock, "az_sand", "aud_use_hammerext_classext1")},
                 .end = {LastFrame(clock, "az_sand")},
                 .logic = {Enable(kSearch)},
                 .need = Need{clock, "sand_clock_idle", "aud_xx_hammerext_classext1"}});
    room.Add(Use{.event = "use_stepladderext",
                 .action = {Play(ladder, "az_ladder", "aud_use_stepladderext_classext")},
                 .end = {LastFrame(ladder, "az_ladder")},
                 .logic = {Enable("gzz_classext_onwardrobeext")},
                 .need = Need{ladder, "az_ladder_idle", "aud_xx_stepladderext_classext"}});
  }

  /// Harold's statue opens the casket, the crow's the drawer.
  static void Desk(Spot desk) {
    // This prefix names the desk's small copies in the room view. They are separate sprites, so
    // whatever changes in the desk has to be repeated on them.
    const std::string afar = "spr_classext_zz_deskext_", harold = "anm_deskext_anm_harold",
                      crow = "anm_deskext_anm_crow";
    // The copy needs a name of its own because it often differs from the item's:
    // take("tumblerext", "lever") adds get_tumblerext, which removes spr_deskext_tumblerext_sh at
    // the beginning and spr_classext_zz_deskext_lever at the end.
    const auto take = [&](const std::string& item, const std::string& copy, bool draggable = true) {
      desk.Add(Take{.event = "get_" + item,
                    .draggable = draggable,
                    .beg = {Remove("spr_deskext_" + item + "_sh")},
                    .end = {Remove(afar + copy)}});
    };

    desk.Add(Read{.note = "spr_deskext_paper_1", .text = "deskext_paper_1", .keeps_open = true});
    desk.Add(Read{.note = "spr_deskext_paper_2", .keeps_open = true});

    // The logic enables the very sprites that the next two takes are about, so the amulet and the
    // tumbler wait for the rolltop.
    desk.Add(Use{
        .event = "use_haroldstatueext",
        .action = {Play(harold, "use_harold", "aud_use_haroldstatueext_classext")},
        .beg = {Remove("obj_deskext_rolltop_bbt")},
        .end = {LastFrame(harold, "use_harold"), Show(afar + "boy_gold"), Remove(afar + "cover_1")},
        .logic = {Enable("spr_deskext_brokenamuletext", "spr_deskext_tumblerext")},
        .need = Need{harold, "idle_harold", "aud_xx_haroldstatueext_classext"}});
    take("brokenamuletext", "amulet", false);
    take("tumblerext", "lever");

    const std::string contents = "obj_deskext_drawer";
    // The contents fade in while the crow still moves: they start at 1.1 s and are fully visible
    // at 1.4 s. The end sets their alpha to 1 once more, so the final state doesn't rest on the
    // fade.
    desk.Add(Use{.event = "use_crowstatueext",
                 .action = {Meanwhile({Wait(1.1), Fade(contents, 1, 0.3)}),
                            Play(crow, "use_crow", "aud_use_crowstatueext_classext")},
                 .beg = {Remove("obj_deskext_drawer_bbt")},
                 .end = {LastFrame(crow, "use_crow"), Alpha(contents, 1),
                         Show(afar + "crow", afar + "bone", afar + "drawer", afar + "nippersext")},
                 .logic = {Enable("spr_deskext_nippersext", "spr_deskext_boneext")},
                 .need = Need{crow, "idle_crow", "aud_xx_crowstatueext_classext"}});
    // These takes remove two of the four copies that the crow's end has shown; the crow and the
    // drawer stay.
    take("nippersext", "nippersext");
    take("boneext", "bone");
  }

  /// The rat and the crow that it guards are one object, and the crow is what is left of it.
  void Wardrobe(Spot top) {
    const std::string afar = "spr_classext_zz_onwardrob_", crow = "gfx_onwardrobeext_crowstatueext";
    Change(game_, {Loop(kRat, "static_rat")});
    top.Add(Take{.event = "get_labkeyext",
                 .beg = {Remove("spr_onwardrobeext_labkeyext_shadw")},
                 .end = {Remove(afar + "key")}});
    top.Add(Take{.event = "get_biggearext",
                 .beg = {Remove("spr_onwardrobeext_biggearext_shadow")},
                 .end = {Remove(afar + "gear")}});
    // Input lets the rat be pressed and the frame crowstatue_end leaves the crow to be seen, which
    // together prepare the take below. Without the cheese, Snap runs in place of an ordinary
    // refusal.
    top.Add(Use{.event = "use_cheeseext",
                .action = {Play(kRat, "use_cheese", "aud_use_cheeseext_classext")},
                .end = {Remove(afar + "rat")},
                .logic = {Input(kRat), Frame(kRat, "crowstatue_end")},
                .need = Need{.instead = [this] { Snap(); }}});
    // The object is named outright because the thing to take is the rat's animation and not a
    // sprite called after the item.
    top.Add(Take{.event = "get_crowstatueext",
                 .object = kRat,
                 .beg = {Remove(crow)},
                 .end = {Remove(afar + "raven")}});
    game_.library->BindCursor(scene[crow], CURSOR_GET);
    // The handler is taken over as it is at this moment, so this has to come after the Take for
    // the rat. One given to the rat later would not reach the crow's zone.
    scene[crow].on_press = scene[kRat].on_press;
  }

  /// The word comes with the rat's move, not after it.
  void Snap() {
    game_.locks->Lock(true);
    // The lock is released in the closing callback, when the rat is back in its loop. Leaving that
    // callback out would keep the game locked after the first refusal.
    Perform(game_,
            {Say("need_cheeseext"), Play(kRat, "idle_rat", "aud_xx_cheeseext_classext"),
             Loop(kRat, "static_rat")},
            [this] { game_.locks->Lock(false); });
  }
};

// The class is hidden in the unnamed namespace, so this constant is its only way out: it ties the
// module path to a maker of OldClassroom.
const Registration kModule("assets/levels/levelext/rm_classext/mod_classext", Make<OldClassroom>);

}  // namespace
}  // namespace game::classext
