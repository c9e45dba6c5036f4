/*
 * Sets up the room of Zaveze and Greta: its arrival, the whispering picture, the dragonfly, the
 * cupboard and the desk, while the bookshelves and the casket are built by methods of the same
 * class. The whisper comes first and enables the nettle zone and the four close-ups. From there
 * the steps are linked by the items they yield: the desk gives the coin and the pencil that the
 * bookshelves use. Flags decide which ambience plays when the room opens.
 */
#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/static_videos.h"
#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/level/rm_zavezegretaroom/girls_room.h"
#include "game/shared/navigation.h"

namespace game::girls_room {
namespace {

constexpr const char* kDragonfly = "vid_zavezegretaroom_vid_dragonfly_cycle";
constexpr const char* kCatch = "vid_zavezegretaroom_vid_dragonfly_catch_148";
constexpr const char* kStillness = "aud_zavezegretaroomaftnettle_env";  // no more wings

const Registration kModule("assets/levels/level/rm_zavezegretaroom/mod_zavezegretaroom",
                           Make<GirlsRoom>);

}  // namespace

GirlsRoom::GirlsRoom(Game& game) : StoryPlace(game, "rm_zavezegretaroom") {
  // The action is registered under a name and is handed the name of the object, so ShuffleSlippers
  // need not know which one was touched.
  DefineAction("click_slippers", [this](const std::string& object) { ShuffleSlippers(object); });
}

void GirlsRoom::Init() {
  Whisper();
  Dragonfly();
  Cupboard();
  Desk();
  Bookshelves();
  Casket();
  game_.library->BindCursor(scene["anm_zavezegretaroom_slippers"], CURSOR_HAND);
}

void GirlsRoom::PreOpen() {
  // The scene doesn't move the tasks on; coming back from it does.
  if (game_.flags->Done("win_gretastory") && !game_.flags->Done("win_gretastory_task")) {
    game_.flags->SetEventDone("win_gretastory_task");
  }
  // Dragonfly changes the ambience at the moment the nettle is used. This line makes the same
  // choice again on each later opening, when that action isn't played.
  game_.sounds->SoundEnv(game_.flags->Done("use_nettle") ? kStillness : "aud_zavezegretaroom_env");
}

/// The small picture over Greta's bed has a word for the visitor.
void GirlsRoom::Whisper() {
  Spot room = Here();
  room.Add(Arrival{.then = [this] {
    game_.static_videos->VidStaticShow(kDragonfly, 0);
    game_.sounds->SoundTheme("aud_mystic_easy_mus");
  }});

  // Until passes its done to Zoom, so the list waits for the camera to arrive. The lambda copies
  // closer, since it runs after camera has returned.
  const auto camera = [this](bool closer) {
    return Until([=, this](Callback done) {
      game_.room_transitions->Zoom(module_name(), "gfx_zavezegretaroom_nettle_zone", closer,
                                   std::move(done), 1.45);
    });
  };
  // The picture whispers in the background while the camera moves in, rests for half a second and
  // moves out again. The nettle zone and the four close-ups are enabled here, after the text, so
  // nothing else in the room competes with the whisper.
  room.Add(
      Click{.event = "clk_anmscare2",
            .action = {Hear("aud_clk_anm_zavezegretaroom"),
                       Meanwhile({Play("anm_zavezegretaroom_picture", "whisper")}), camera(true),
                       Wait(0.5), camera(false)},
            .end = {LastFrame("anm_zavezegretaroom_picture", "whisper"),
                    Input("obj_zavezegretaroom_picture_bbt")},
            .logic = {Enable("gfx_zavezegretaroom_nettle_zone", "gzz_zavezegretaroom_zavezecasket",
                             "gzz_zavezegretaroom_bookshelves", "gzz_zavezegretaroom_desk",
                             "gzz_zavezegretaroom_cupboard")},
            .after_text = true,
            .follows = "opn_zavezegretaroom"});
}

/// The clasp of Greta's bag has flown off and won't come down.
void GirlsRoom::Dragonfly() {
  Spot room = Here();
  // The looping dragonfly belongs to this room, from its opening until the nettle is used. Arrival
  // shows it, and use_nettle hides it by hand in the middle of its action.
  game_.static_videos->VidStaticInit({.videos = {kDragonfly},
                                      .owners = {module_name()},
                                      .when = {"opn_zavezegretaroom"},
                                      .until = {"use_nettle"}});

  // The loop is hidden before the film of the catch is attached, or two dragonflies would be seen.
  // The wings fall silent at the same moment.
  room.Add(Use{.event = "use_nettle",
               .action = {Then([this] {
                            game_.sounds->SoundEnv(kStillness);
                            game_.static_videos->VidStaticHide(kDragonfly, 0);
                          }),
                          Attach(kCatch, module_name()), Wait(0),
                          Film(kCatch, "aud_use_nettle_zavezegretaroom")},
               .end = {Remove(kCatch)},
               .logic = {Enable("spr_zavezegretaroom_livamulet")},
               .need = Need{.action = {Wait(0)}},
               .then = [this] {
                 // The sprite goes before get_livamulet is performed, so the amulet reaches the
                 // player without a second flight from the room.
                 scene["spr_zavezegretaroom_livamulet"].Delete();  // it has flown enough
                 Do("get_livamulet");
               }});

  room.Add(
      Take{.event = "get_livamulet", .end = {Remove("spr_zavezegretaroom_livamulet", kDragonfly)}});
}

/// Keys hang in front of a lock that takes none of them. Behind it Greta keeps her story.
void GirlsRoom::Cupboard() {
  Spot cupboard = DefineZone("zz_cupboard");

  // Taking the keys uncovers the hollow: only then is the zone for Greta's ring enabled.
  cupboard.Add(Take{.event = "get_keychain",
                    .beg = {Hide("spr_cupboard_keychain_sh")},
                    .end = {Remove("spr_zavezegretaroom_zz_cup_amul")},
                    .logic = {Enable("gfx_cupboard_gretaring_zone")}});

  // The ring opens the doors in the close-up and in the view from the room, and the gate to the
  // story search with them.
  cupboard.Add(Use{
      .event = "use_gretaring",
      .action = {Play("anm_cupboard_anm", "use_gretaring", "aud_use_gretaring_zavezegretaroom")},
      .end = {Show("spr_zavezegretaroom_zz_cupb_doora_op", "spr_zavezegretaroom_zz_cupb_door_op"),
              Remove("spr_zavezegretaroom_zz_cupb_doora_cl", "spr_zavezegretaroom_zz_cupb_door_cl"),
              LastFrame("anm_cupboard_anm", "use_gretaring")},
      .logic = {OpenGate("gho_zavezegretaroom_gretastory")},
      .need = Need{"anm_cupboard_anm", "idle_gretaring1", "aud_xx_lizard_symbol_zavezegretaroom"}});
  cupboard.Add(Nearly{.items = {"inv_gretaring"},
                      .place = "anm_cupboard_anm",
                      .instead = [this] {  // the keys hang in front of the hollow
                        // The keys must be taken first, since get_keychain enables the zone that
                        // use_gretaring needs. The ring dropped on the cupboard thus does both
                        // steps in one go.
                        Do("get_keychain");
                        Do("use_gretaring", "inv_gretaring");
                      }});
  cupboard.Add(Nearly{
      .items = {"inv_keychain"}, .place = "gfx_cupboard_gretaring_zone", .text = "need_gretaring"});

  cupboard.Add(Touch{.name = "anm_cupboard_anm_use_gretaring1",
                     .function = "use_gretaring1",
                     .sound = "aud_xx_candy_zavezegretaroom"});

  // This is added to the room, not to the close-up. Once the story is won, its gate closes for
  // good.
  Here().Add(React{.event = "win_gretastory", .end = {Disable("gho_zavezegretaroom_gretastory")}});
}

/// A money box and a pencil case, each of which wants to see a decoration first.
void GirlsRoom::Desk() {
  // The medal opens the box with the coin and the badge opens the one with the pencil. The two can
  // be done in either order, and the clutch can be taken at once.
  Spot desk = DefineZone("zz_desk");

  desk.Add(Take{.event = "get_gretaclutch",
                .draggable = false,
                .beg = {Hide("spr_desk_clutch_sh")},
                .end = {Remove("spr_zavezegretaroom_zz_desk_bag")}});

  desk.Add(Use{
      .event = "use_gretamedal",
      .action = {Play("anm_desk_anm_use_gretamedal", "use_gretamedal",
                      "aud_use_gretamedal_zavezegretaroom")},
      .end = {LastFrame("anm_desk_anm_use_gretamedal", "use_gretamedal"),
              Show("spr_zavezegretaroom_zz_desk_coin", "spr_zavezegretaroom_zz_desk_box_1op"),
              Remove("spr_zavezegretaroom_zz_desk_box_1")},
      .logic = {Enable("spr_desk_coin")},
      .need = Need{"anm_desk_anm_use_gretamedal", "idle_box", "aud_xx_tabletop_zavezegretaroom"}});

  desk.Add(Take{.event = "get_coin", .end = {Remove("spr_zavezegretaroom_zz_desk_coin")}});

  desk.Add(Use{
      .event = "use_schoolbadge",
      .action = {Play("anm_desk_anm_use_schoolbadge", "use_schoolbadge",
                      "aud_use_schoolbadge_zavezegretaroom")},
      .end = {LastFrame("anm_desk_anm_use_schoolbadge", "use_schoolbadge"),
              Show("spr_zavezegretaroom_zz_desk_pensil", "spr_zavezegretaroom_zz_desk_box_2op"),
              Remove("spr_zavezegretaroom_zz_desk_box_2")},
      .logic = {Enable("spr_desk_pencil")},
      .need =
          Need{"anm_desk_anm_use_schoolbadge", "idle_box2", "aud_xx_tabletop_zavezegretaroom"}});
  // Both decorations look alike enough to be tried in the wrong place, so the medal on the badge's
  // spot gets a line of text.
  desk.Add(Nearly{
      .items = {"inv_gretamedal"}, .place = "gfx_desk_schoolbadge_zone", .text = "desk_medal"});

  desk.Add(Take{.event = "get_pencil", .end = {Remove("spr_zavezegretaroom_zz_desk_pensil")}});
}

/// One step forward, and at the next touch one back.
void GirlsRoom::ShuffleSlippers(const std::string& slippers) {
  // The name of the current animation is the only memory of which way the slippers go. It is
  // copied before playing: click_slippers is followed by click_slippers_1, and that one by
  // click_slippers again.
  const std::string step = scene[slippers].animfunc;
  // The slippers are deaf until the step is over. A touch in between would read the same name and
  // start the same step again.
  scene[slippers].input = false;
  game_.anim->AnimPlay(
      slippers, step,
      [=, this] {
        scene[slippers].input = true;
        scene[slippers].Show(step == "click_slippers" ? "click_slippers_1" : "click_slippers");
      },
      "aud_xx_slippers_zavezegretaroom");
}

}  // namespace game::girls_room
