/*
 * Sets up the door to the girls' room: a button to knock down, two keyholes that take their keys
 * in either order, and the opening itself. Keyhole is called once for each girl and tests
 * kBothKeys, so the second key swaps the early zone for the real one. OpenDoor then plays both key
 * films and opens the gate. The films are found by names built in KeyFilm, which is why the girls'
 * names have to be spelt as in the assets.
 */
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/level/rm_corridor/corridor.h"
#include "game/shared/navigation.h"

namespace game::corridor {
namespace {

constexpr const char* kDoor = "anm_doorroom_anm";
constexpr double kTurned = 40;  // a frame of the film in which a key opens
const std::vector<std::string> kBothKeys{"use_zavezekey", "use_gretakey"};

// KeyFilm("greta", "insert_25") gives vid_doorroom_vid_greta_key_insert_25.
std::string KeyFilm(const std::string& girl, const std::string& what) {
  return "vid_doorroom_vid_" + girl + "_key_" + what;
}

/// The first picture of this film is the key as it sticks in its lock.
std::string KeyInLock(const std::string& girl) { return KeyFilm(girl, "open_21"); }

/// One key alone turns a little, and comes back.
Act TurnAlone(Scene& scene, const std::string& girl) {
  const std::string turn = KeyFilm(girl, "idle_30");
  // The still key leaves the scene while the turning film stands in for it, and returns when that
  // is done; otherwise two keys would be seen in one lock.
  return InOrder({Then([&scene, girl] { scene[KeyInLock(girl)].Detach(); }),
                  Attach(turn, "zz_doorroom"), Film(turn, "aud_xx_turn_lock_with_one_key"),
                  Then([&scene, turn] {
                    scene[turn].Detach();
                    scene[turn].StopVideo();
                  }),
                  Attach(KeyInLock(girl), "zz_doorroom")});
}

}  // namespace

/// A button lies on top of the door frame, too high for anybody without a cane.
void Corridor::Door(Spot door) {
  door.Add(Take{.event = "get_partcoatarms2",
                .beg = {Hide("spr_doorroom_partcoatarms2_shad"),
                        Remove("spr_corridor_zz_door_partcoatarms2")}});

  // The button needs no click of its own: .next goes straight on to get_button.
  door.Add(Use{.event = "use_cane",
               .action = {Play(kDoor, "use_cane", "aud_use_cane_corridor")},
               .end = {Frame(kDoor, "idle_door"), Remove("spr_corridor_zz_doorbutton_1")},
               .logic = {Enable("spr_doorroom_button")},
               .need = Need{.sound = "aud_xx_use_cane_corridor"},
               .next = {"get_button"}});

  door.Add(Take{.event = "get_button", .beg = {Hide("spr_doorroom_button_sh")}});

  Keyhole(door, "zaveze", "greta", "spr_corridor_key_as");
  Keyhole(door, "greta", "zaveze", "spr_corridor_key_gr");
  OpenDoor(door);
}

void Corridor::Keyhole(Spot& door, const std::string& girl, const std::string& other,
                       const std::string& seen_from_afar) {
  const std::string event = "use_" + girl + "key", insert = KeyFilm(girl, "insert_25");
  // The refusal depends on the other lock. At Greta's empty keyhole, with Zaveze's key already in,
  // that key turns alone and falls back; with neither key in, just the door's idle film plays.
  door.Add(Use{
      .event = event,
      .action = {Attach(insert, door.name()), Wait(0), Film(insert, "aud_" + event + "_corridor")},
      .end = {Remove("obj_doorroom_clk_doorroom_zone").When(kBothKeys), Show(seen_from_afar),
              Attach(KeyInLock(girl), door.name()), Remove(insert)},
      .logic = {Enable("gfx_doorroom_clk_doorroom_zone").When(kBothKeys)},
      .need =
          Need{.action = {If({"use_" + other + "key"},
                             {Meanwhile({Play(kDoor, "idle_with_key")}), TurnAlone(scene, other)},
                             {Play(kDoor, "idle_door", "aud_xx_right_door_corridor")})}}});
  // Catches the other girl's key at this hole, so that it gets a hint of its own.
  door.Add(Nearly{.items = {"inv_" + other + "key"},
                  .place = "gfx_doorroom_" + girl + "key_zone",
                  .text = "corridor_other_keyhole"});
}

void Corridor::OpenDoor(Spot& door) {
  const std::string open = "spr_corridor_door_open";
  // Stops both films at frame 40 as part of .end, so the keys stand turned even if the films did
  // not run to that point.
  const Effect turned = Apply([this] {
    for (const char* girl : {"zaveze", "greta"}) {
      scene[KeyInLock(girl)].StopVideo();
      scene[KeyInLock(girl)].SeekVideo(kTurned);
    }
  });
  // Both keys turn at once: Zaveze's film runs alongside, while Greta's carries the sound and is
  // the one the action waits for.
  door.Add(Click{.event = "clk_doorroom",
                 .action = {Meanwhile({Film(KeyInLock("zaveze"))}),
                            Film(KeyInLock("greta"), "aud_open_door_corridor")},
                 .end = {turned, Remove("spr_corridor_key_as", "spr_corridor_key_gr"), Show(open)},
                 .logic = {OpenGate("grm_corridor_zavezegretaroom")},
                 .then = [=, this] {
                   // Below a zone that stays open the room stands still, and no fade would end.
                   if (!game_.places->ZzCompleteCheck("clk_doorroom")) return;
                   // Input stays locked until the fade is over. The door picture was already shown
                   // by .end, so it is made invisible first and then faded in.
                   game_.locks->Lock(true);
                   scene[open].alp = 0;
                   game_.anim->Light(open, true, {.end = [this] { game_.locks->Lock(false); }});
                 }});

  // Who tries it too early is told which key is missing.
  DefineAction("clk_doorroom",
               [this, unlock = FindOperation("clk_doorroom")->call](const std::string&) {
                 // unlock is the call that the Click above registered, fetched before this check
                 // takes over its name, so the Click must be added first. With no key used the
                 // player hears about Greta's; once that is in, about Zaveze's.
                 if (game_.flags->CheckRequirements(kBothKeys)) {
                   unlock({});
                 } else {
                   Do(game_.flags->Done("use_gretakey") ? "need_zavezekey" : "need_gretakey");
                 }
               });
  // Takes the presses while a key is missing. The second key removes it and enables the gfx zone
  // in its place.
  Object& locked = scene["obj_doorroom_clk_doorroom_zone"];
  locked.on_press = [this](const engine::Pointer&) { Do("clk_doorroom"); };
  game_.library->BindCursor(locked, CURSOR_HAND);
}

}  // namespace game::corridor
