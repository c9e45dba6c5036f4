#include "game/levels/common/puzzle/minigames.h"
#include "game/levels/level/rm_entrypoint/entrance_hall.h"
#include "game/levels/level/rm_entrypoint/lattice_board.h"

namespace game::entrypoint {

/// The way up is closed by a lattice, and that by two emblems. Somebody has left her scissors here.
void EntranceHall::Stairs() {
  Spot stairs = DefineZone("zz_stairs");
  Teach(stairs, {"tutorial_get2", "tutorial_mg"}, {"tutorial_hint", "tutorial_gate"});

  stairs.Add(Take{.event = "get_scissors",
                  .beg = {Hide("spr_stairs_sh_scissors", "spr_stairs_shadow_scissors_2"),
                          Remove("spr_entrypoint_zz_stairs_stairs")}});

  for (const std::string emblem : {"1", "2"}) {
    stairs.Add(Use{
        .event = "use_schoolemblem" + emblem,
        .action = {Play("anm_stairs_anm", "use_emblem" + emblem,
                        "aud_use_schoolemblem_entrypoint")},
        .beg = {Show("spr_stairs_schoolemblem_" + emblem, "spr_stairs_sh_schoolemblem_" + emblem,
                     "spr_entrypoint_zz_stairs_am_" + emblem)},
        .end = {Frame("anm_stairs_anm", "idle")},
        .need = Need{"anm_stairs_anm", "idle", "aud_xx_metal_door_entrypoint"},
        .then = [this] { Teach({"tutorial_mg"}); }});
    stairs.Add(Nearly{.items = {emblem == "1" ? "inv_schoolemblem2" : "inv_schoolemblem1"},
                      .place = "gfx_stairs_schoolemblem" + emblem + "_zone",
                      .text = "stairs_other_shield"});
  }

  // The lattice opens as seen from the hall, so the zone closes before there is a gate to explain.
  // From here on its own pictures hold the emblems.
  const std::string lattice = "anm_entrypoint_anm_open_stairs";
  const Effect bare = Remove("spr_entrypoint_zz_stairs_am_1", "spr_entrypoint_zz_stairs_am_2");
  stairs.Add(Puzzle{
      .event = "win_lattice",
      .after = {"use_schoolemblem1", "use_schoolemblem2"},
      .board = std::make_shared<LatticeBoard>(game_),
      .fast = true,
      .action = {Then([this] { game_.minigames->MiniGameHide("lattice", true); }), CloseZone(),
                 Frame(lattice, "open_stairs"), bare, Wait(0), Play(lattice, "open_stairs")},
      .end = {bare, LastFrame(lattice, "open_stairs")},
      .logic = {OpenGate("grm_entrypoint_corridor")},
      .then = [this] { Teach({"tutorial_gate"}); }});
}

}  // namespace game::entrypoint
