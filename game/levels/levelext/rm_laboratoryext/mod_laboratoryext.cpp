// Harold's laboratory, between the hall and the basement. The player comes back to it again and
// again: for the way down, for a light, and for the powder that opens the mirror.

#include "game/levels/common/search/search.h"
#include "game/levels/common/story/fit.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/events.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game::laboratoryext {
namespace {

// Order matters to Boxes, which gives each emblem the other one's event by index.
const std::vector<std::string> kEmblems{"use_labemblemext1", "use_labemblemext2"};

// Fills in the room's name for FitIn, so the calls below give just the item, its prop and clip,
// what to show when the item is lacking, and the effects.
Use Fit(const std::string& item, const std::string& prop, const std::string& function, Need need,
        Effects end, Effects logic) {
  return FitIn("laboratoryext", item, prop, function, std::move(need), std::move(end),
               std::move(logic));
}

class Laboratory : public StoryPlace {
 public:
  explicit Laboratory(Game& game) : StoryPlace(game, "rm_laboratoryext") {}

  // Zones are set up first, then the steps of the room itself. The workbench cannot be used at the
  // start: fitting the torch enables its zone.
  void Init() override {
    Workbench(DefineZone("zz_workbenchext"));
    Boxes(DefineZone("zz_boxesext"));
    Skeleton(DefineZone("zz_skeletonext"));
    BasementDoor(DefineZone("zz_basementdoorext"));

    Spot room = Here();
    const std::string agnes = "anm_laboratoryext_agness";
    room.Add(Arrival{.ambience = "aud_laboratoryext_env", .end = {Loop(agnes, "static_agness")}});
    room.Add(Fit("firetorchext", "anm_laboratoryext_anm", "use_torch",
                 {.action = {Hear("aud_xx_firetorchext_laboratoryext"), Wait(0)}}, {},
                 {Enable("gzz_laboratoryext_workbenchext")}));
    room.Add(
        React{.event = "opn_basementext", .end = {Remove(agnes, "obj_laboratoryext_agnes_bbt")}});
  }

 private:
  /// Too heavy for anybody without the amulet of strength.
  void BasementDoor(Spot door) {
    const std::string afar = "spr_laboratoryext_zz_basementdoorext_",
                      slab = "anm_basementdoorext_anm";
    door.Add(Take{.event = "get_redstoneext",
                  .end = {Remove("spr_basementdoorext_redstoneext_shad", afar + "crystal")}});
    door.Add(Take{
        .event = "get_labemblemext1",
        .end = {Remove(afar + "labemblemext"), Hide("spr_basementdoorext_labemblemext1_shad")}});
    // The amulet is the step that opens the way to the basement. Agnes leaves this room when the
    // basement has been opened.
    door.Add(Fit("amuletstrengthext", slab, "use_am", {slab, "idle_door"}, {Show(afar + "open")},
                 {OpenGate("grm_laboratoryext_basementext")}));
  }

  /// It has a gear for a heart, and lifts a cover once its arm is whole.
  void Skeleton(Spot skeleton) {
    const std::string afar = "spr_laboratoryext_zz_skeletone_",
                      twine = "anm_skeletonext_anm_scalpel", arm = "anm_skeletonext_anm_bone",
                      resin = "anm_skeletonext_anm_resin", rag = "anm_skeletonext_anm_resin_use";

    // Cutting the twine swaps one far picture of the gear for another and lets the gear be taken.
    skeleton.Add(Use{.event = "use_scalpelext_skeletonext",
                     .action = {Play(twine, "use_scalpel", "aud_use_scalpelext_laboratoryext2")},
                     .end = {LastFrame(twine, "use_scalpel"), Remove(afar + "smalgear_2"),
                             Show(afar + "smalgear")},
                     .logic = {Enable("spr_skeletonext_littlegearext")},
                     .need = Need{twine, "idle_scalpel", "aud_xx_scalpelext_laboratoryext2"}});
    // Nippers tried at the scalpel's place get a text of their own.
    skeleton.Add(Nearly{.items = {"inv_nippersext"},
                        .place = "gfx_skeletonext_scalpelext_skeletonext_zone",
                        .text = "skeletonext_nippers"});
    skeleton.Add(Take{.event = "get_littlegearext",
                      .end = {Hide("spr_skeletonext_gearshadow"), Remove(afar + "smalgear")}});

    // Fitting the bone lifts the cover, in the far view as well, and so frees the second emblem
    // for the cabinet.
    skeleton.Add(Fit("boneext", arm, "use_bone", {arm, "idle_bone"},
                     {Remove(afar + "coverclose"), Show(afar + "bone", afar + "cover_op")},
                     {Enable("spr_skeletonext_labemblemext2")}));
    skeleton.Add(Take{.event = "get_labemblemext2",
                      .end = {Remove("spr_skeletonext_emblemshadow", afar + "emblem")}});

    // Two props share this spot: resin is the idle one, used when the rag is lacking, and rag is
    // the one that plays the use. The step from Fit is adjusted before it is added, so that the
    // two are exchanged.
    Use soak = Fit("ragext", rag, "use_resin", {resin, "idle_resin"}, {Show(rag, afar + "resin")},
                   {Enable("spr_skeletonext_ragresinext")});
    soak.beg = {Hide(resin)};
    // Put at the front, so the rag is visible before any step that Fit placed in the action.
    soak.action.insert(soak.action.begin(), Show(rag));
    skeleton.Add(std::move(soak));
    // Undoes the exchange: the idle resin returns and the rag's prop goes.
    skeleton.Add(
        Take{.event = "get_ragresinext", .end = {Show(resin), Remove(rag, afar + "resin")}});
  }

  /// The travelling cabinet opens for both emblems, in either order.
  void Boxes(Spot boxes) {
    const std::string afar = "spr_laboratoryext_zz_boxesext_", doors = "anm_boxesext_anm",
                      emblem = "anm_boxesext_anm_use_labemblem";
    boxes.Add(Take{.event = "get_cheeseext",
                   .end = {Hide("spr_boxesext_cheeseext_sh"), Remove(afar + "cheest")}});

    // Builds the step for one emblem; other is the event of its counterpart. Everything that opens
    // the cabinet hangs on both events, so it happens with whichever emblem comes second.
    const auto set = [&](const std::string& n, const std::string& function,
                         const std::string& other) {
      // With emblem 2 first, the far view gains am_2 and the rest waits. Emblem 1 then shows am_1,
      // and as both events are done, the doors stand open and am_1 and am_2 are removed. The
      // unconditional Show must stay ahead of that Remove.
      Use row = Fit("labemblemext" + n, emblem + n, function, {doors, "idle"},
                    {Show(afar + "am_" + n), LastFrame(doors, "open").When(kEmblems),
                     Remove(emblem + "1", emblem + "2").When(kEmblems),
                     Show(afar + "open", afar + "miniho").When(kEmblems),
                     Remove(afar + "shut", afar + "am_1", afar + "am_2").When(kEmblems)},
                    {Enable("gfx_boxesext_win_boxesext_zone").When(kEmblems)});
      // The opening clip plays just when the other emblem is already in; both emblem props are
      // taken off first, since the clip shows the doors moving.
      row.action.push_back(If({other}, {Remove(emblem + "1", emblem + "2"),
                                        Play(doors, "open", "aud_use_laboratoryext_open")}));
      // Runs after the step, so it captures nothing but this; the lambda's reference parameters
      // would be gone by then. After the first emblem BeginSearch returns false and no handler is
      // called.
      row.then = [this] {
        if (BeginSearch()) game_.events->CallEventHandler("opn_boxesext_end");
      };
      boxes.Add(std::move(row));
    };
    set("1", "use_labemblem", kEmblems[1]);
    set("2", "use_labemblem1", kEmblems[0]);

    // A search waits for a single event, so the pair of emblems is made into one.
    game_.rooms->steps.ZRMeventAdd(When::kBefore, Step::kPreOpen, boxes.name(),
                                   [this] { BeginSearch(); });
    // Waits on the event that BeginSearch sets, not on the emblems themselves. Winning removes the
    // far picture and the things of the search.
    boxes.Add(Search{.things = {{"aaa"}, {"bbb"}, {"ccc"}, {"ddd"}, {"eee"}, {"fff"}},
                     .after = "opn_boxesext",
                     .pictures = true,
                     .reward = "inv_yellowstoneext"});
    boxes.Add(
        React{.event = "win_boxesext", .end = {Remove(afar + "miniho", "obj_boxesext_things")}});
  }

  /// False when it is too early for that, or has happened before.
  bool BeginSearch() {
    // Called after each emblem and again before the boxes open, which covers a game where both
    // emblems are in but the search was not begun. Its own flag makes it run once.
    Flags& flags = *game_.flags;
    if (!flags.Done(kEmblems[0]) || !flags.Done(kEmblems[1]) || flags.Done("opn_boxesext")) {
      return false;
    }
    flags.InitHo("boxesext");
    flags.SetEventDone("opn_boxesext");
    // Gives the search a fresh state with an empty mul. Doing this again later would throw away
    // what the state held, which is why the check above refuses a second run.
    game_.save.Event(game_.chapter.progress, "win_boxesext")->state = {{"mul", Value::object()}};
    return true;
  }

  void Workbench(Spot bench) {
    const std::string afar = "spr_laboratoryext_zz_workbenchext_",
                      press = "anm_workbenchext_use_lever";
    bench.Add(Read{.note = "spr_workbenchext_paper", .opened = "spr_workbenchext_paperbig"});
    bench.Add(Take{.event = "get_minutehandext",
                   .end = {Remove("spr_workbenchext_arrow_pink_shadow", afar + "minutehand")}});
    bench.Add(Take{.event = "get_amulethatext",
                   .end = {Remove("spr_workbenchext_amulethatext_shadow", afar + "amulethat")}});
    Powder(bench, afar);
    // The lever removes the cover and enables the token beneath it; this line of steps is
    // independent of the powder.
    bench.Add(Fit("leverext", press, "use_lever", {press, "idle_lever"},
                  {Show(afar + "lever"), Remove(afar + "cover")},
                  {Enable("spr_workbenchext_tokenext1")}));
    bench.Add(Take{.event = "get_tokenext1",
                   .end = {Remove("spr_workbenchext_tokenshadow", afar + "token")}});
  }

  /// Three ingredients in any order, then the pestle.
  void Powder(Spot& bench, const std::string& afar) {
    const std::string use = "anm_workbenchext_use_", bowl = "anm_workbenchext_idle_bowl",
                      pestle = use + "pestle";
    // Joins an item to the short name used in its prop, clip and far sprite: lunarflowerext with
    // flower gives anm_workbenchext_use_flower, use_flower and a far sprite ending in flower. The
    // pestle is enabled when all three uses are done, whatever their order. A further ingredient
    // would have to be added to this condition and to the removals below.
    const auto ingredient = [&](const std::string& item, const std::string& name) {
      bench.Add(Fit(item, use + name, "use_" + name, {bowl, "idle_bowl"}, {Show(afar + name)},
                    {Enable("gfx_workbenchext_clk_pestleext_zone")
                         .When({"use_lunarflowerext", "use_magicashext", "use_glowingwaterext"})}));
    };
    ingredient("lunarflowerext", "flower");
    ingredient("magicashext", "ash");
    ingredient("glowingwaterext", "water");

    // The ingredients' props are cleared before the pestle's clip starts, and their far pictures
    // give way to the powder at the end.
    bench.Add(Click{
        .event = "clk_pestleext",
        .action = {Play(pestle, "use_pestle", "aud_clk_mortar_laboratoryext")},
        .beg = {Remove(use + "flower", use + "water", use + "ash", "spr_workbenchext_bowlshadow")},
        .end = {LastFrame(pestle, "use_pestle"),
                Remove(afar + "flower", afar + "ash", afar + "water"), Show(afar + "magicpowder")},
        .logic = {Enable("spr_workbenchext_magicpowderext")}});
    // Bowl and pestle stay on the bench in their closing frames; just their far picture goes along
    // with the powder.
    bench.Add(Take{.event = "get_magicpowderext",
                   .end = {Frame(bowl, "bowl_end"), Frame(pestle, "pestle_end"),
                           Remove(afar + "bowl", afar + "magicpowder")}});
  }
};

const Registration kModule("assets/levels/levelext/rm_laboratoryext/mod_laboratoryext",
                           Make<Laboratory>);

}  // namespace
}  // namespace game::laboratoryext
