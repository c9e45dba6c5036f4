/*
 * Sets up the tower room and three close-ups: a window, a wall cache and a chest. Init declares
 * the steps, and each step's .logic enables the zone or object that the next one needs, so the
 * order of play lives in those links rather than in a variable. PreOpen starts the looping picture
 * of Zaveze and the crow video. Three spells and a won puzzle lead to the last door, whose click
 * opens the gate to the mystery room.
 */
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/story/flags.h"

namespace game::tower {
namespace {

/// The top of the tower. Three spells keep its last door shut.
class Tower : public StoryPlace {
 public:
  explicit Tower(Game& game) : StoryPlace(game, "rm_tower") {}

  // The close-ups don't depend on each other's order here, but inside Chest and WallCache the
  // order of statements matters where AnswerLike is used.
  void Init() override {
    Room();
    Chest();
    WallCache();
    Window();
  }

  void PreOpen() override {
    scene["anm_tower_anm_zaveze"].Play("zaveze");
    scene["vid_tower_vid_crow_static_106"].PlayVideo({}, true);
  }

 private:
  void Room();
  void Window();
  void WallCache();
  void Chest();
  void Hop(const std::string& object, double y);

  /// A second area that answers the pointer like the first.
  void AnswerLike(const std::string& area, const std::string& first) {
    // The cast narrows the assignment to the Handlers part, so the second area takes over the
    // reactions and keeps the rest of its own properties. It is a copy made at this moment: call
    // it after the first object has its handlers, as a later change to them won't carry over.
    static_cast<engine::Handlers&>(scene[area]) = scene[first];
  }
};

void Tower::Room() {
  Spot tower = Here();
  tower.Add(Arrival{.ambience = "aud_tower_env"});
  tower.Add(React{.event = "opn_mysteryroom",
                  .end = {Disable("anm_tower_anm_zaveze"), Remove("obj_tower_zaveze_bbt")}});

  // Each spell lights its own mark, so the three can be used in whatever order the player likes.
  tower.Add(React{.event = "use_professorspell", .end = {Show("spr_tower_mg_removespels_1")}});
  tower.Add(React{.event = "use_teacherspell", .end = {Show("spr_tower_mg_removespels_2")}});
  tower.Add(React{.event = "use_directorspell", .end = {Show("spr_tower_mg_removespels_3")}});
  // Winning swaps the puzzle's gate for a plain click zone, which clk_afterremovespels needs.
  tower.Add(React{
      .event = "win_removespels",
      .end = {Disable("gmg_tower_removespels"), Enable("gfx_tower_clk_afterremovespels_zone")}});

  const std::string shut = "spr_tower_mg_removespels_closed_door",
                    open = "spr_tower_mg_removespels_open_door";
  tower.Add(
      Click{.event = "clk_afterremovespels",
            .action = {Hear("aud_clk_afterremovespels_tower"),
                       Then([=, this] { game_.anim->SwitchByAlpha(shut, open); }), Wait(0.55)},
            .end = {Remove(shut), Alpha(open, 1)},
            .logic = {OpenGate("grm_tower_mysteryroom")},
            .follows = "win_removespels"});
}

/// A star hangs outside, and the old handle comes off at a touch.
void Tower::Window() {
  // The steps run in a chain: the old handle breaks off, the new one goes on, the window opens,
  // and the star can be taken. The flag stands apart from that chain.
  Spot window = DefineZone("zz_window");
  const std::string casements = "anm_window_anm";

  window.Add(
      Take{.event = "get_schoolflag2",
           .end = {Remove("spr_window_schoolflag2_shad", "spr_tower_zz_window_schoolflag2")}});

  // This rattle of the rusty panes lasts until the old handle is off. After that the Need of
  // use_handlewindows answers with idle_window instead.
  window.Add(Touch{.name = "xx_window_panes",
                   .place = "gfx_window_panes",
                   .anim = casements,
                   .function = "idle_rusty",
                   .sound = "aud_xx_locked_window_tower",
                   .until = "clk_brokehandle"});
  window.Add(
      Click{.event = "clk_brokehandle",
            .action = {Play(casements, "idle_handle", "aud_clk_brokehandle_tower")},
            .end = {LastFrame(casements, "idle_handle"), Remove("spr_tower_zz_window_old_handle")},
            .logic = {Enable("gfx_window_handlewindows_zone")}});

  // The handle is fitted with use_handle_0 and turned with use_handle_1 by a separate click, which
  // is why this step ends by enabling another zone.
  window.Add(
      Use{.event = "use_handlewindows",
          .action = {Play(casements, "use_handle_0", "aud_use_handlewindows_tower")},
          .end = {LastFrame(casements, "use_handle_0"), Alpha("spr_tower_zz_window_handle", 1)},
          .logic = {Enable("gfx_window_clk_handlewindowsopen_zone")},
          .need = Need{casements, "idle_window", "aud_xx_locked_window_tower"}});
  // The new handle tried where the old one still sits gets a line of text, not a use.
  window.Add(Nearly{.items = {"inv_handlewindows"},
                    .place = "gfx_window_clk_brokehandle_zone",
                    .text = "window_old_handle"});

  window.Add(Click{.event = "clk_handlewindowsopen",
                   .action = {Play(casements, "use_handle_1", "aud_use_pre_handlewindows_tower")},
                   .end = {LastFrame(casements, "use_handle_1"),
                           Remove("spr_tower_zz_window_handle", "spr_tower_zz_window_shut"),
                           Show("spr_tower_zz_window_opened")},
                   .logic = {Enable("spr_window_yellowstar")}});

  window.Add(
      Take{.event = "get_yellowstar",
           .end = {Hide("spr_window_yellowstar_shad"), Remove("spr_tower_zz_window_yellowstar")}});
}

/// A trident too large for its clamps to let go, and a stone face that wants both its guards.
void Tower::WallCache() {
  Spot cache = DefineZone("zz_wallcache");
  const std::string trident = "anm_wallcache_anm_use_powder", face = "anm_wallcache_anm_use_heck";

  // Shrinking the trident makes it ready to be taken: the end effects enable the extra area over
  // it, and .logic gives the animation its own input.
  cache.Add(Use{.event = "use_decreasepowder",
                .action = {Play(trident, "use_powder", "aud_use_decreasepowder_tower")},
                .end = {LastFrame(trident, "use_powder"), Enable("gfx_wallcache_trident"),
                        Show("spr_wallcache_trident", "spr_tower_zz_wallcash_tridentmini"),
                        Remove("spr_tower_zz_wallcash_trident_2")},
                .logic = {Input(trident)},
                .need = Need{trident, "idle_trident", "aud_xx_trident_tower"}});

  // What is taken here is the animation itself, so .object names it. The extra area goes in .beg,
  // before the trident leaves, and the hint points at that area rather than at the animation.
  cache.Add(Take{.event = "get_trident",
                 .object = trident,
                 .inv = {LastFrame(trident, "use_powder1")},  // it flies as the bar will show it
                 .beg = {Remove("gfx_wallcache_trident")},
                 .end = {Remove("spr_wallcache_trident", "spr_tower_zz_wallcash_tridentmini")},
                 .customhint = [this] { game_.sparkle->HintShowAnm("gfx_wallcache_trident"); }});
  // This has to stay below the Take, whose handlers it copies. Above it, the area would get
  // whatever the trident had before.
  AnswerLike("gfx_wallcache_trident", trident);

  // The flag is shown before the face begins to move, so that it is there to be seen as the cache
  // opens. It is enabled only in .logic, so it can't be taken before the animation is over.
  cache.Add(Use{.event = "use_statuedevil",
                .action = {Show("spr_wallcache_schoolflag4"),
                           Play(face, "use_heck", "aud_use_statuedevil_tower")},
                .end = {Remove("obj_wallcache_guard_bbt"), LastFrame(face, "use_heck"),
                        Remove("spr_tower_zz_wallcash_shut"),
                        Show("spr_tower_zz_wallcash_heck", "spr_tower_zz_wallcash_open",
                             "spr_tower_zz_wallcash_schoolflag4")},
                .logic = {Enable("spr_wallcache_schoolflag4")},
                .need = Need{face, "idle_heck", "aud_xx_need_figurine_zz_wallcache"}});

  cache.Add(Take{.event = "get_schoolflag4", .end = {Remove("spr_tower_zz_wallcash_schoolflag4")}});
}

/// The teacher hid her spell among everything she has ever confiscated.
void Tower::Chest() {
  // Three steps open the lid: the key goes in, the key turns, and the lid is lifted. Only then
  // does the search among the confiscated things begin.
  Spot chest = DefineZone("zz_chest");
  const std::string lid = "anm_chest_anm", key_goes_in = "vid_chest_vid_use_key_16",
                    key_turns = "vid_chest_vid_turn_key_20";

  chest.Add(Take{.event = "get_catmint",
                 .end = {Remove("spr_chest_catmint_sh", "spr_tower_zz_chest_catmint")}});

  // The catmint and its shadow hop together. Their resting heights differ, 1 and 4, so each is
  // passed its own.
  const Act catmint_hops = Then([this] {
    Hop("spr_chest_catmint", 1);
    Hop("spr_chest_catmint_sh", 4);
  });
  // Both key films are laid over the close-up and removed when done. The lid is set to the first
  // picture of open_cap before this one goes, so nothing jumps when the film disappears.
  chest.Add(Use{.event = "use_bigkey",
                .action = {Attach(key_goes_in, "zz_chest"), Wait(0),
                           Film(key_goes_in, "aud_use_bigkey_tower")},
                .end = {Frame(lid, "open_cap"), Remove(key_goes_in)},
                .logic = {Enable("gfx_chest_clk_bigkey_zone")},
                .need = Need{.action = {If({"get_catmint"}, {}, {catmint_hops}),
                                        Play(lid, "idle_cap", "aud_xx_lock_chest_tower")}}});

  // The film has to be removed before open_cap plays, or it would cover the moving lid.
  chest.Add(Click{
      .event = "clk_bigkey",
      .action = {Attach(key_turns, "zz_chest"), Wait(0), Frame(lid, "idle_cap"),
                 Film(key_turns, "aud_clk_bigkey_tower"), Remove(key_turns), Play(lid, "open_cap")},
      .end = {LastFrame(lid, "open_cap"), Remove("spr_tower_zz_chest_holing_tr"),
              Show("spr_tower_zz_chest_latch_o")},
      .logic = {Enable("gfx_chest_clk_openbigchest_zone")}});

  chest.Add(Click{
      .event = "clk_openbigchest",
      .action = {Then([this] { Do("get_catmint"); }),  // the list will hide the bar
                 Show("obj_chest_miniho"), Play(lid, "click_cap", "aud_clk_openbigchest_tower")},
      .end = {LastFrame(lid, "click_cap"), Show("spr_tower_zz_chest_cover_opened"),
              Remove("spr_tower_zz_chest_latch_o", "spr_tower_zz_chest_cover")},
      .logic = {Enable("obj_chest_miniho")}});

  // The search is kept in a variable because the loop below needs its names after it has been
  // added. Finding bbb removes the small spell from the room's view at once, without waiting for
  // the rest of the list.
  const Search search{
      .things = {{"aaa"},
                 {.name = "bbb", .end = {Remove("spr_tower_zz_chest_teacherspell")}},
                 {"ccc"},
                 {"ddd"},
                 {"eee"},
                 {"fff"}},
      .after = "clk_openbigchest",
      .reward = "inv_teacherspell",
      .end = {Remove("spr_tower_zz_chest_teacherspell", "spr_tower_zz_chest_tr_mini_ho")}};
  chest.Add(search);
  // Each thing has a second area: obj_chest_bbb_dop_1 answers as spr_chest_bbb does. The loop
  // follows Add because AnswerLike copies handlers that must already be set.
  for (const Thing& thing : search.things) {
    AnswerLike("obj_chest_" + thing.name + "_dop_1", "spr_chest_" + thing.name);
  }
}

void Tower::Hop(const std::string& object, double y) {
  // A y of 1 gives 1, -2 and 1 again over 0.4 seconds. The value is absolute, so it must be the
  // object's resting height, and as the hop ends where it began, repeated hops don't drift.
  scene[object].Animate("pos_y", {{.a = y}, {.time = 0.2, .a = y - 3}, {.time = 0.4, .a = y}});
}

// Nothing uses kModule by name. Constructing it is what ties the module's path to the function
// that makes a Tower.
const Registration kModule("assets/levels/level/rm_tower/mod_tower", Make<Tower>);

}  // namespace
}  // namespace game::tower
