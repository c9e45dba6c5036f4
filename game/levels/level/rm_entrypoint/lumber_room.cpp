/*
 * Sets up the lumber room's close-up as two separate chains. Scissors free the whistle, which can
 * then be taken; the bird's paw makes the door clickable, and the click opens the gate to the
 * space under the stairs. Each step enables the next through its logic, so the event and object
 * names have to match. TouchCandle answers a touch on the wax when the scissors aren't used.
 */
#include "game/levels/common/motion/anim.h"
#include "game/levels/level/rm_entrypoint/entrance_hall.h"

namespace game::entrypoint {

/// A whistle is stuck in candle wax, and a door has lost its handle, which was the paw of a bird.
void EntranceHall::LumberRoom() {
  Spot room = DefineZone("zz_lumberroom");
  Teach(room, {"tutorial_use3"}, {"tutorial_hint", "tutorial_hosparkles"});

  room.Add(Use{.event = "use_scissors_lumberroom",
               .action = {Play("anm_lumberroom_anm_use_scissors", "use_scissors",
                               "aud_use_scissors_on_whistle")},
               .end = {LastFrame("anm_lumberroom_anm_use_scissors", "use_scissors"),
                       Remove("spr_entrypoint_zz_lumb_wax")},
               .logic = {Enable("spr_lumberroom_whistle")},
               .need = Need{.instead = [this] { TouchCandle(); }}});

  room.Add(Take{.event = "get_whistle", .end = {Remove("spr_entrypoint_zz_lumbwhistle")}});

  // It ends on a frame of "open_door", the animation that the click below plays, so the door goes
  // on from the picture it was left in.
  room.Add(Use{.event = "use_birdpaw",
               .action = {Play("anm_lumberroom_anm_use_birdpaw", "use_birdpaw",
                               "aud_use_birdpaw_entrypoint")},
               .end = {Frame("anm_lumberroom_anm_use_birdpaw", "open_door"),
                       Show("spr_entrypoint_zz_lumb_handle")},
               .logic = {Enable("gfx_lumberroom_clk_birdpaw_zone")},
               .need = Need{"anm_lumberroom_anm_use_birdpaw", "idle_door",
                            "aud_xx_door_under_ladder_entrypoint"}});

  room.Add(Click{.event = "clk_birdpaw",
                 .action = {Play("anm_lumberroom_anm_use_birdpaw", "open_door",
                                 "aud_open_door_birdpaw_entrypoint")},
                 .end = {LastFrame("anm_lumberroom_anm_use_birdpaw", "open_door"),
                         Show("spr_entrypoint_zz_lumberroom")},
                 .logic = {OpenGate("gho_entrypoint_understairs")}});

  room.Add(Touch{.name = "xx_lumberroom_idle_candlestick",
                 .anim = "anm_lumberroom_anm_idle_candlestick",
                 .function = "idle_candlestick",
                 .sound = "aud_xx_candle_entrypoint3"});
}

/// It sways where it is touched, at its foot or higher up.
void EntranceHall::TouchCandle() {
  const Object& candle = scene["gfx_lumberroom_scissors_lumberroom_zone"];
  // Screen y grows downwards, so a greater y is lower on the candle. With the candle at 300, a
  // cursor at 340 picks "2" for both the movement and the sound; one at exactly 300 picks "1".
  const bool foot = game_.engine.input.cursor().y > candle.ScenePosition().y;
  const std::string where = foot ? "2" : "1";
  game_.anim->Need("anm_lumberroom_anm_use_scissors", "idle_candle" + where,
                   "need_scissors_lumberroom", "aud_xx_candle_entrypoint" + where);
}

}  // namespace game::entrypoint
