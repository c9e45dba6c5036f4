/*
 * Builds a room with four close-up zones out of declared story steps, which give what plays, the
 * state left behind and what becomes usable next. Within a zone the order is held by Enable;
 * between zones it is held by items, as when the cover taken from the telescope is used in the
 * showcase. The shelf also carries a board puzzle whose win is fed back as an ordinary step. The
 * two bats end in a jump to a separate game once both are in place.
 */
#include "game/levels/level/rm_kingroom/portrait_board.h"
#include "game/shared/navigation.h"

namespace game::kingroom {
namespace {

// One list decides the open door, the enabled game and the jump to it, so that these cannot drift
// apart.
const std::vector<std::string> kBothBats{"use_bat1", "use_bat2"};

/// The amulet's work: what was only paint runs away, while the hand that holds it goes on.
Act Dissolve(const std::string& video) { return Meanwhile({Alpha(video, 1), Film(video)}); }

/// The king's chamber: a boy's bedroom under the velvet.
class KingRoom : public StoryPlace {
 public:
  explicit KingRoom(Game& game) : StoryPlace(game, "rm_kingroom"), portrait_(game) {}

  void Init() override {
    Spot room = Here();
    room.Add(Arrival{.ambience = "aud_kingroom_env"});
    Shelf();
    Bookcase();
    Showcase();
    Telescope();
    // Either event may come last, so both carry the same effect, and the condition holds it back
    // until the two are done. If the game is won first, nothing is disabled until the amulet is
    // taken.
    for (const char* event : {"win_ravenplans", "get_deathamulet"}) {
      room.Add(React{
          .event = event,
          .end = {Disable("gmg_kingroom_ravenplans").When({"win_ravenplans", "get_deathamulet"})}});
    }
  }

 private:
  void Shelf();
  void Portrait(Spot& shelf);
  void Bookcase();
  Use Bat(const std::string& bat, const std::string& other, const std::string& function);
  void Showcase();
  void Telescope();

  // A member, because the hooks and actions set up in Portrait go on using the board after Init
  // has returned.
  PortraitBoard portrait_;
};

/// A jar of bad temper stands before a painted night that has no moon.
void KingRoom::Shelf() {
  Spot shelf = DefineZone("zz_shelf");
  const std::string jar = "anm_shelf_anm", door = "anm_shelf_anm_door",
                    melting = "vid_showcase_vid_destroy_crestrage_bottle";

  // An item is painted both in the close-up and in the view of the room. Its shadow goes as the
  // taking begins and the small copy when it ends; without the second, the item would still seem
  // to lie there from afar.
  shelf.Add(Take{.event = "get_mirrorpart6",
                 .beg = {Remove("spr_shelf_shadow_mirrorpart6")},
                 .end = {Remove("spr_kingroom_zz_shelf_mirrorpart6")}});

  shelf.Add(Take{.event = "get_maskdoll",
                 .beg = {Remove("spr_shelf_shadow_maskdoll")},
                 .end = {Remove("spr_kingroom_zz_shelf_maskdoll")}});

  // Besides the jar this removes gfx_shelf_night, the object that the moon's step names as early
  // and that answers the moon with the shelf_jar text. Left in place, it would go on giving that
  // answer after the jar is gone.
  shelf.Add(Use{.event = "use_deathamulet_shelf",
                .action = {Show("spr_shelf_amulet"), Dissolve(melting),
                           Play(jar, "use_skull", "aud_use_deathamulet_kingroom")},
                .end = {Remove("spr_kingroom_zz_shelf_jar", melting, jar, "gfx_shelf_night"),
                        Alpha("spr_kingroom_zz_shelf_magicstar1", 1),
                        Alpha("spr_shelf_magicstar1", 1), Alpha("spr_shelf_magicstar1_sh", 1)},
                .logic = {Enable("spr_shelf_magicstar1", "gfx_shelf_glowingmoon_zone")},
                .need = Need{jar, "idle", "aud_xx_green_bottle_zzshelf"},
                .after_text = true});

  shelf.Add(Take{.event = "get_magicstar1",
                 .beg = {Remove("spr_shelf_magicstar1_sh")},
                 .end = {Remove("spr_kingroom_zz_shelf_magicstar1")}});

  // The door plays two animations in a row, and the end names the second, since that is where it
  // comes to rest. This event is also the one that the portrait board is told to come after.
  shelf.Add(Use{.event = "use_glowingmoon",
                .early = "gfx_shelf_night",
                .action = {Show("spr_shelf_moon"),
                           Play(door, "use_glowingmoon", "aud_use_glowingmoon_kingroom"),
                           Play(door, "use_glowingmoon1")},
                .end = {Input(door), LastFrame(door, "use_glowingmoon1"),
                        Remove("spr_shelf_moon", "spr_kingroom_zz_shelf_cover")},
                .logic = {Enable("gfx_shelf_win_portraitzaveze_zone")},
                .need = Need{door, "idle1", "aud_xx_glowingmoon_kingroom"}});
  shelf.Add(Nearly{.items = {"inv_glowingmoon"}, .place = "gfx_shelf_night", .text = "shelf_jar"});

  Portrait(shelf);
}

/// Zaveze pulled a face, and the king tore that sitting up.
void KingRoom::Portrait(Spot& shelf) {
  const std::string win = "win_portraitzaveze";
  portrait_.after = {"use_glowingmoon"};
  // The name is captured by value because this function's locals are gone when the board is
  // solved. Do then runs the Click step below without a click, which brings its end state and
  // logic with it.
  portrait_.won = [=, this] { Do(win); };
  shelf.hooks().PreOpen = [this] { portrait_.Open(); };
  // A hint goes a short way round: the step's customhint calls this action, and the action asks
  // the board for a scrap not yet placed.
  DefineAction("portraitzaveze_hint", [this](const std::string&) { portrait_.Hint(); });

  // Only the scraps win it, not a click on their frame.
  Object& frame = scene["gfx_shelf_win_portraitzaveze_zone"];
  frame.on_press = frame.on_enter = [](const engine::Pointer&) {};

  Effects whole{Input("anm_shelf_anm_door", false), Alpha("anm_shelf_anm_portrait", 0),
                Alpha("spr_kingroom_zz_shelf_ho", 1), Show("spr_kingroom_zz_shelf_portraitzaveze")};
  // Hides spr_shelf_door_p1 to p6, so the finished state does not depend on how the board left its
  // loose scraps.
  for (int scrap = 1; scrap <= Scraps::kCount; ++scrap) {
    whole.push_back(Alpha(PortraitBoard::Scrap(scrap), 0));
  }
  shelf.Add(Click{.event = win,
                  .end = whole,
                  .logic = {Enable("spr_shelf_portraitzaveze")},
                  .customhint = [this] { Do("portraitzaveze_hint"); }});

  shelf.Add(
      Take{.event = "get_portraitzaveze", .end = {Remove("spr_kingroom_zz_shelf_portraitzaveze")}});
}

/// Behind a vain lattice two bats keep the door to the king's desk.
void KingRoom::Bookcase() {
  Spot bookcase = DefineZone("zz_bookcase");
  const std::string lattice = "anm_bookcase_anm_1";

  bookcase.Add(Use{.event = "use_smallmirror",
                   .action = {Show("spr_bookcase_mirror"),
                              Play(lattice, "use_smallmirror", "aud_use_smallmirror_kingroom")},
                   .end = {Show("spr_bookcase_mirror", "spr_kingroom_zz_bookcase_mirror"),
                           LastFrame(lattice, "use_smallmirror")},
                   .logic = {Enable("gfx_bookcase_clk_smallmirror_zone")},
                   .need = Need{lattice, "idle", "aud_xx_lattice_bookcase"}});

  // Carries on from the frame on which use_smallmirror stopped. Opening the lattice frees the
  // figurine and both roosts at once, so the bats can be placed in either order.
  bookcase.Add(Click{.event = "clk_smallmirror",
                     .action = {Play(lattice, "use_smallmirror1", "aud_open_lattice_bookcase")},
                     .end = {LastFrame(lattice, "use_smallmirror1"),
                             Alpha("spr_kingroom_zz_bookcase_lattice_open", 1),
                             Remove("spr_kingroom_zz_bookcase_lattice")},
                     .logic = {Enable("spr_bookcase_princessfigurine", "gfx_bookcase_bat1_zone",
                                      "gfx_bookcase_bat2_zone")}});

  bookcase.Add(Take{.event = "get_princessfigurine",
                    .beg = {Remove("spr_bookcase_shadow_princessfigurine")},
                    .end = {Remove("spr_kingroom_zz_bookcase_princessfigurine")}});

  // Covers the lattice before and after the mirror is put up, with gfx_bookcase_smallmirror_zone
  // and gfx_bookcase_clk_smallmirror_zone. The loop variable is a std::string because a literal
  // and a plain character pointer cannot be joined with +.
  for (const std::string closed : {"smallmirror", "clk_smallmirror"}) {
    bookcase.Add(Nearly{.items = {"inv_bat1", "inv_bat2"},
                        .place = "gfx_bookcase_" + closed + "_zone",
                        .text = "bookcase_lattice"});
  }

  Use first = Bat("bat1", "use_bat2", "use_bat1");
  first.end.push_back(Show("spr_bookcase_bat1_tr"));
  bookcase.Add(first);
  bookcase.Add(Bat("bat2", "use_bat1", "use_bat"));
  for (const std::string roost : {"1", "2"}) {
    bookcase.Add(Nearly{.items = {"inv_bat1", "inv_bat2"},
                        .place = "gfx_bookcase_bat" + roost + "_zone",
                        .text = "bookcase_other_roost"});
  }
}

/// Whichever comes second opens the door, and the player goes straight through.
Use KingRoom::Bat(const std::string& bat, const std::string& other, const std::string& function) {
  // The picture names come from bat: bat1 gives anm_bookcase_anm_bat1 and spr_bookcase_bat1. The
  // argument other is the event of the opposite bat, and it decides which branch of the action
  // plays.
  const std::string door = "anm_bookcase_anm_door", flying = "anm_bookcase_anm_" + bat,
                    seated = "spr_bookcase_" + bat;
  // The order of end matters: the door is set to idle1 and then, if both bats are done, to the
  // last frame of open, so the later effect wins. With bat1 alone the door stays shut; when bat2
  // follows, other is use_bat1, which is done, so the longer branch plays and opens it. There the
  // seated bat appears before the flying one is removed, so that no gap shows between them.
  return {
      .event = "use_" + bat,
      .action = {Show(flying), If({other},
                                  {Play(flying, function, "aud_use_bat2_kingroom"),
                                   Then([this] { Do("get_princessfigurine"); }), Alpha(seated, 1),
                                   Remove(flying), Play(door, "open", "aud_open_batdoor_kingroom")},
                                  {Play(flying, function, "aud_use_bat1_kingroom")})},
      .end = {Frame(door, "idle1"), LastFrame(door, "open").When(kBothBats),
              Remove("spr_kingroom_zz_bookcase_bat1", "spr_kingroom_zz_bookcase_bat2",
                     "spr_kingroom_zz_bookcase_door")
                  .When(kBothBats),
              Alpha("spr_kingroom_zz_bookcase_door_open", 1).When(kBothBats), Alpha(seated, 1),
              Remove(flying), Alpha("spr_kingroom_zz_bookcase_" + bat, 1)},
      .logic = {Enable("gmg_kingroom_ravenplans").When(kBothBats)},
      .need = Need{door, "idle1", "aud_xx_door_w_bat_bookcase"},
      .then = [this] {
        // Runs after either bat, so the test keeps the player here after the first one. It counts
        // on the current event being marked as done before then is called.
        if (game_.flags->CheckRequirements(kBothBats)) {
          game_.navigation->GotoRoom("mg_ravenplans");
        }
      }};
}

/// The king's trophies. A little stone king lifts the glass for whoever crowns him.
void KingRoom::Showcase() {
  Spot showcase = DefineZone("zz_showcase");
  const std::string king = "anm_showcase_anm", hand = "anm_showcase_anm_hand",
                    bolt = "vid_showcase_vid_screw_bolt_61",
                    melting = "vid_showcase_vid_destroy_crestrage_cup";

  showcase.Add(Take{.event = "get_bat2",
                    .beg = {Remove("spr_showcase_shadow_bat2")},
                    .end = {Remove("spr_kingroom_zz_showcase_bat2")}});

  showcase.Add(Take{.event = "get_gretabackpack",
                    .draggable = false,
                    .beg = {Remove("spr_showcase_shadow_gretabackpack")},
                    .end = {Remove("spr_kingroom_zz_showcase_gretabackpack")}});

  // The cover comes from the telescope, and fitting it frees two things: the emblem piece and the
  // place for the crown.
  showcase.Add(Use{.event = "use_eyepiececover",
                   .action = {Film(bolt, "aud_use_eyepiececover_kingroom")},
                   .end = {Remove(bolt)},
                   .logic = {Enable("spr_showcase_emblempiece", "gfx_showcase_crown_zone")},
                   .need = Need{},
                   .next = {"get_emblempiece"}});
  showcase.Add(Nearly{.items = {"inv_telescopering"},
                      .place = "gfx_showcase_eyepiececover_zone",
                      .text = "showcase_ring"});

  showcase.Add(Take{.event = "get_emblempiece",
                    .beg = {Remove("spr_showcase_emblempiece_sh")},
                    .end = {Remove("spr_kingroom_zz_showcase_emblempiece")}});

  // The crown enables the amulet's zone, so the cup's turn comes after the king has been crowned.
  // The amulet offered to the glass itself brings up a text.
  showcase.Add(
      Use{.event = "use_crown",
          .early = "gfx_showcase_glass",
          .action = {Show("spr_showcase_crown"), Play(king, "use_crown", "aud_use_crown_kingroom")},
          .end = {Show("spr_showcase_crown"), LastFrame(king, "use_crown"),
                  Alpha("spr_kingroom_zz_showcase_crown", 1),
                  Remove("spr_kingroom_zz_showcase_cupglass")},
          .logic = {Enable("gfx_showcase_deathamulet_showcase_zone")},
          .need = Need{king, "idle", "aud_xx_crown_kingroom"}});
  showcase.Add(Nearly{
      .items = {"inv_deathamulet"}, .place = "gfx_showcase_glass", .text = "showcase_glass"});

  // Used twice in the step: in the action it takes the painted cup away before the melting film
  // comes up, and in the end it makes the final state complete by itself.
  const Effect no_cup = Hide("spr_showcase_cup", "spr_showcase_shadow_cup");
  showcase.Add(Use{
      .event = "use_deathamulet_showcase",
      .action = {no_cup, Show(hand), Dissolve(melting),
                 Play(hand, "use_deathamulet", "aud_use_deathamulet_kingroom")},
      .end = {Remove(hand, "spr_kingroom_zz_showcase_cup", melting),
              Alpha("spr_kingroom_zz_showcase_magicstar2", 1), Alpha("spr_showcase_magicstar2", 1),
              Alpha("spr_showcase_magicstar2_sh", 1), no_cup},
      .logic = {Enable("spr_showcase_magicstar2")},
      .need = Need{king, "idle1", "aud_xx_deathamulet_kingroom"},
      .after_text = true});

  showcase.Add(Take{.event = "get_magicstar2",
                    .beg = {Remove("spr_showcase_magicstar2_sh")},
                    .end = {Remove("spr_kingroom_zz_showcase_magicstar2")}});
}

/// It is trained on the school, and has been capped for years.
void KingRoom::Telescope() {
  // Two separate chains share this zone: the ring leads to the eyepiece cover, which goes on to
  // the showcase, and the wrench leads to the moon, which goes on to the shelf. Neither waits for
  // the other here.
  Spot telescope = DefineZone("zz_telescope");
  const std::string tube = "anm_telescope_anm_ring", mount = "anm_telescope_anm_wrench";

  telescope.Add(
      Use{.event = "use_telescopering",
          .action = {Show("spr_telescope_telescopering"),
                     Play(tube, "use_button", "aud_use_telescopering_kingroom")},
          .end = {Show("spr_telescope_telescopering"), LastFrame(tube, "use_button"),
                  Remove("spr_telescope_cover"), Alpha("spr_kingroom_zz_telescope_button", 1)},
          .logic = {Enable("spr_telescope_eyepiececover")},
          .need = Need{tube, "idle_eyepiececover", "aud_xx_telescope_kingroom"},
          .next = {"get_eyepiececover"}});

  telescope.Add(
      Take{.event = "get_eyepiececover",
           .end = {Remove("spr_kingroom_zz_telescope_cover"), Input("obj_telescope_view_bbt")}});

  telescope.Add(Use{.event = "use_wrench",
                    .action = {Show("spr_telescope_wrench"),
                               Play(mount, "use_wrench", "aud_use_wrench_kingroom")},
                    .end = {LastFrame(mount, "use_wrench"), Hide(mount)},
                    .logic = {Enable("spr_telescope_glowingmoon")},
                    .need = Need{mount, "idle_glowingmoon", "aud_moonamulet_zz_telescope"},
                    .next = {"get_glowingmoon"}});

  telescope.Add(
      Take{.event = "get_glowingmoon", .end = {Remove("spr_kingroom_zz_telescope_screw")}});
}

const Registration kModule("assets/levels/level/rm_kingroom/mod_kingroom", Make<KingRoom>);

}  // namespace
}  // namespace game::kingroom
