// The first room of the castle. A table is laid for two, and the throne is a trap door.

#include "game/levels/common/search/search.h"
#include "game/levels/level/rm_antechamber/feather_board.h"
#include "game/shared/events.h"

namespace game::antechamber {
namespace {

// Describes the room as a set of zones, each with steps that are tied to named events. The zones
// depend on one another through those names: "get_dragonpoison" belongs to the figures and
// "use_dragonpoison" to the lattice, "get_ravenpaw" to the lattice and "use_ravenpaw" to the
// locker, "get_kingbelt" to the locker and "use_kingbelt" to the wardrobe door. Renaming an event
// therefore means looking through all the zones.
class Antechamber : public StoryPlace {
 public:
  explicit Antechamber(Game& game) : StoryPlace(game, "rm_antechamber") {}

  // Each call below adds the steps of one zone or door; none of them plays anything yet, since
  // they only hand descriptions to the room.
  void Init() override {
    Here().Add(Arrival{.ambience = "aud_antechamber_env"});
    Locker();
    Lattice();
    Figures();
    ChildsThings();
    Wardrobe();
    Throne();
  }

  void PreOpen() override {
    // Both emitters start together here, and the step for "use_antifog" removes both together,
    // although one is named for the whole room and the other for the zone.
    for (const char* emitter : {kRoomFog, kFog}) scene[emitter].StartEmitter();
  }

 private:
  static constexpr const char *kRoomFog = "fx_antechamber_green_fog",
                              *kFog = "fx_childstuffs_green_fog";

  /// A box without a handle, and a door with a raven who has lost three feathers of his tail.
  void Locker() {
    Spot locker = DefineZone("zz_locker");
    const std::string box = "anm_locker_box", door = "anm_locker_anm_ravenweathers",
                      fan = "obj_locker_win_locker";
    // Shared, because both the step that slides the feathers in and the puzzle itself hold this
    // board after the method has returned. Two separate boards would not share an order or a
    // selection.
    const auto board = std::make_shared<FeatherBoard>(game_);

    locker.Add(Take{
        .event = "get_ravenfigure2",
        .end = {Remove("spr_locker_shad_ravenfigure2", "spr_antechamber_zz_locker_ravenfigure2")}});

    // The belt is shown before the box plays its animation, so that it already lies there when the
    // box opens. It is enabled separately, under `.logic`, and the step after this one lets the
    // player take it.
    locker.Add(
        Use{.event = "use_ravenpaw",
            .action = {Show("spr_locker_kingbelt"),
                       Play(box, "use_ravenpaw", "aud_use_ravenpaw_antechamber")},
            .end = {LastFrame(box, "use_ravenpaw"), Alpha("spr_antechamber_zz_locker_op_2", 1),
                    Remove("obj_locker_raven_bbt")},
            .logic = {Enable("spr_locker_kingbelt")},
            .need = Need{box, "idle_box", "aud_xx_chestofdrawers_locker"}});
    locker.Add(Take{
        .event = "get_kingbelt",
        .end = {Hide("spr_locker_shad_kingbelt"), Remove("spr_antechamber_zz_locker_kingbelt")}});

    // Starting the slide takes no time in the sequence, so the wait after it covers the movement.
    // Both use `kSlide`, half a second, and must keep using the same value. The end sets the three
    // feathers to full alpha, the value at which their fade stops.
    locker.Add(
        Use{.event = "use_ravenweathers",
            .action = {Then([board] { board->SlideInMissing(); }),
                       Hear("aud_use_ravenweathers_antechamber"), Wait(FeatherBoard::kSlide)},
            .end = {Alpha("spr_locker_ravenweathers_1", 1), Alpha("spr_locker_ravenweathers_2", 1),
                    Alpha("spr_locker_ravenweathers_3", 1)},
            .need = Need{door, "idle_ravenweathers", "aud_xx_ravendoor_locker"}});
    // An open puzzle takes the inventory away, and the box needs it.
    locker.Add(
        Puzzle{.event = "win_locker",
               .after = {"use_ravenweathers", "use_ravenpaw"},
               .board = board,
               .action = {Remove(fan), Show("spr_locker_antifog"), Play(door, "use_ravenweathers")},
               .end = {Remove(fan, "obj_locker_raven_bbt"), LastFrame(door, "use_ravenweathers"),
                       Alpha("spr_antechamber_zz_locker_op", 1)},
               .logic = {Enable("spr_locker_antifog")},
               .ready = {Input(fan)}});
    // The thing taken here is shown and enabled by the puzzle above, so this step has nothing to
    // offer until "win_locker" has happened.
    locker.Add(Take{
        .event = "get_antifog",
        .end = {Hide("spr_locker_shad_antifog"), Remove("spr_antechamber_zz_locker_antifog")}});
  }

  /// Two things lie behind bars, until the poison has eaten those.
  void Lattice() {
    Spot lattice = DefineZone("zz_lattice", {.round = true});
    const std::string bars = "anm_lattice_anm";

    // The two animations belong together: the second one plays alongside the main one on the bars
    // and is removed with them at the end. Both things behind the bars are enabled by this one
    // step.
    lattice.Add(Use{.event = "use_dragonpoison",
                    .action = {Meanwhile({Play("anm_lattice_anm_use_poison1", "use_poison1")}),
                               Play(bars, "use_poison", "aud_use_dragonpoison_antechamber")},
                    .end = {LastFrame(bars, "use_poison"),
                            Remove("spr_antechamber_zz_lattice", "obj_lattice_behind_bars",
                                   "anm_lattice_anm_use_poison1")},
                    .logic = {Enable("spr_lattice_ravenpaw", "spr_lattice_armorclasp")},
                    .need = Need{bars, "idle", "aud_xx_lattice"}});
    // The names of the events and sprites are built from these words, so a word must match its
    // sprites exactly. The loop variable is a std::string because "get_" + thing would not compile
    // with two plain character pointers.
    for (const std::string thing : {"ravenpaw", "armorclasp"}) {
      lattice.Add(Take{.event = "get_" + thing,
                       .end = {Hide("spr_lattice_shadow_" + thing),
                               Remove("spr_antechamber_zz_lattice_" + thing)}});
    }
  }

  /// Behind a stone door stands all the company that Vergil has made for himself.
  void Figures() {
    Spot figures = DefineZone("zz_figures");
    const std::string door = "anm_figures_anm";

    figures.Add(
        Take{.event = "get_dragonpoison",
             .end = {Remove("spr_figures_dragonpoison_sh", "spr_antechamber_zz_figures_botl")}});
    figures.Add(Take{
        .event = "get_staramulet3",
        .end = {Remove("spr_figures_staramulet3_sh", "spr_antechamber_zz_figure_staramulet3")}});

    // The group of figures is shown before the door begins to move, so that the opening door
    // reveals it. The search below names this event in `.after` and works on what is enabled here.
    figures.Add(
        Use{.event = "use_ravenfigure",
            .action = {Show("obj_figures_figures_ho"),
                       Play(door, "use_figurine", "aud_use_ravenfigure_antechamber")},
            .end = {LastFrame(door, "use_figurine"), Remove("spr_antechamber_zz_figures_door")},
            .logic = {Enable("obj_figures_figures_ho")},
            .need = Need{door, "idle_figurine", "aud_xx_stonedoor_figures"}});
    figures.Add(Search{.things = {{"aaa"}, {"bbb"}, {"ccc"}, {"ddd"}, {"eee"}, {"fff"}},
                       .after = "use_ravenfigure",
                       .pictures = true,
                       .reward = "inv_kingamulet",
                       .end = {Remove("spr_antechamber_zz_figures_miniho")},
                       .tutorial = "tutorial_miniho"});
  }

  /// What Vergil brought from school. He keeps a fog over it, so as not to see it.
  void ChildsThings() {
    Spot things = DefineZone("zz_childstuffs");
    const std::string bank = "anm_childstuffs_anm";

    things.Add(Read{.note = "spr_childstuffs_medallion_small",
                    .opened = "spr_childstuffs_medallion",
                    .keeps_open = true});
    // The animation runs alongside the rest, so the wait counts from its start: after 2.66 seconds
    // the zone's fog fades for 0.34, which makes 3 seconds in all. If the animation changes in
    // length, these two numbers have to follow.
    things.Add(Use{
        .event = "use_antifog",
        .action = {Show("spr_childstuffs_ravenfigure3"),
                   Meanwhile({Play(bank, "use_antihumanitarian", "aud_use_antifog_antechamber")}),
                   Wait(2.66), Fade(kFog, 0, 0.34)},
        .end = {LastFrame(bank, "use_antihumanitarian"),
                Remove("spr_antechamber_zz_childstuffs_fog", kRoomFog, kFog)},
        .logic = {Enable("spr_childstuffs_ravenfigure3")},
        .need = Need{bank, "idle", "aud_fog_and_detail"}});
    // The figure is shown and enabled by the step above. Taking it also removes its small picture
    // from the view of the whole room.
    things.Add(Take{.event = "get_ravenfigure3",
                    .end = {Hide("spr_childstuffs_shad_ravenfigure3"),
                            Remove("spr_antechamber_zz_childstuffs_ravenfigure3")}});
  }

  /// The king on its door has no hand free as long as he must hold up his trousers.
  void Wardrobe() {
    Spot room = Here();
    const std::string door = "anm_antechamber_door", gate = "gho_antechamber_wardrobe";

    // The gate opens under `.logic`, apart from the door's animation, and the reaction to
    // "win_wardrobe" disables it again. Both use the one `gate` string, so they cannot drift
    // apart.
    room.Add(Use{.event = "use_kingbelt",
                 .action = {Play(door, "use_belt1", "aud_use_kingbelt_antechamber")},
                 .end = {LastFrame(door, "use_belt1")},
                 .logic = {OpenGate(gate)},
                 .need = Need{door, "idle_door", "aud_xx_door_antechamber"}});
    room.Add(
        React{.event = "win_wardrobe", .end = {Remove("spr_antechamber_ho_trash"), Disable(gate)}});
  }

  void Throne() {
    const std::string look = "spr_antechamber_mg_throne_";
    // Not a React: the rubble comes with the next load, not with the amulet itself.
    game_.events->AddSubscriber(
        "use_staramulet", [this, look] { scene[look + "trash"].alp = 1; }, module_name());
    // Undoes what the handler above has shown: the rubble goes, three pictures take its place, and
    // the way to the dungeon opens as the gate to the throne puzzle is disabled.
    Here().Add(React{.event = "win_throne",
                     .end = {Disable("gmg_antechamber_throne"), Remove(look + "trash"),
                             Alpha(look + "op_2", 1), Alpha(look + "op_1", 1),
                             Alpha(look + "op", 1), OpenGate("grm_antechamber_dungeon")}});
  }
};

// The room is made through this entry, so the path has to stay the same as the one by which the
// module is asked for.
const Registration kModule("assets/levels/level/rm_antechamber/mod_antechamber", Make<Antechamber>);

}  // namespace
}  // namespace game::antechamber
