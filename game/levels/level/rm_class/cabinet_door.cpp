/*
 * Sets up the office door, where a potion frees a rusted lock part and two wisps serve as lamps.
 * Placing a wisp enables its click zone, and once both have been clicked, in either order, the
 * player is taken to the wisps' own puzzle. Winning that puzzle opens the door from outside this
 * room, so its effects are attached to the win_wispy event and not to a row here.
 */
#include "game/levels/common/story/flags.h"
#include "game/levels/level/rm_class/classroom.h"
#include "game/shared/events.h"
#include "game/shared/navigation.h"

namespace game::classroom {

/// The door to the office has two lamps for a lock. A piece of another lock has rusted on to it.
void Classroom::CabinetDoor() {
  Spot door = DefineZone("zz_cabinetdoor");

  door.Add(Use{
      .event = "use_dissolvingpotion",
      .action = {Play("anm_cabinetdoor_potion", "use_potion", "aud_use_dissolvingpotion_class")},
      .end = {LastFrame("anm_cabinetdoor_potion", "use_potion"),
              Remove("spr_class_zz_cabinetdoor_rust_flakes")},
      .logic = {Enable("spr_cabinetdoor_partlock")},
      .need = Need{"anm_cabinetdoor_potion", "idle_potion", "aud_xx_stuck_detail_zz_cabinetdoor"}});

  // The part's sprite is enabled by use_dissolvingpotion, which makes the potion a precondition
  // for this row.
  door.Add(Take{.event = "get_partlock",
                .end = {Remove("spr_cabinetdoor_partlock_sh", "spr_class_zz_cabinetdoor_rust")}});
  door.Add(Nearly{.items = {"inv_keychain"},
                  .place = "gfx_cabinetdoor_dissolvingpotion_zone",
                  .text = "need_dissolvingpotion"});

  const std::vector<std::string> woken{"clk_wisp1", "clk_wisp2"};
  // Both click rows carry this check. After the first click one event is still missing and nothing
  // happens; the second click, whichever it is, leads on to mg_wispy.
  const auto follow_wisps = [this, woken] {
    if (game_.flags->CheckRequirements(woken)) game_.navigation->GotoRoom("mg_wispy");
  };
  for (const std::string n : {"1", "2"}) {
    const std::string wisp = "anm_cabinetdoor_wisp_" + n;
    // The idle animation stands for both empty lamps, so it goes only when the second wisp is in.
    // The hall sprite for wisp 2 has no number in its name, hence the choice by n.
    door.Add(Use{
        .event = "use_wisp" + n,
        .action = {Play(wisp, "use_wisp_" + n, "aud_use_wisp" + n + "_class")},
        .end = {LastFrame(wisp, "use_wisp_" + n),
                Remove("anm_cabinetdoor_wisp_idle").When({"use_wisp1", "use_wisp2"}),
                Show(n == "1" ? "spr_class_zz_cabinetdoor_wisp_1"
                              : "spr_class_zz_cabinetdoor_wisp")},
        .logic = {Enable("gfx_cabinetdoor_clk_wisp" + n + "_zone")},
        .need = Need{"anm_cabinetdoor_wisp_idle", "idle_wisp", "aud_xx_blue_detail_zz_cabinetdoor"},
        .after_text = true});
    // A wisp finds its own lamp.
    const std::string other = n == "1" ? "2" : "1";
    // For wisp 1 this covers gfx_cabinetdoor_wisp2_zone and gfx_cabinetdoor_clk_wisp2_zone, so it
    // still runs use_wisp1 when the other lamp is already filled.
    for (const std::string lamp : {"gfx_cabinetdoor_wisp", "gfx_cabinetdoor_clk_wisp"}) {
      door.Add(Nearly{
          .items = {"inv_wisp" + n}, .place = lamp + other + "_zone", .use = "use_wisp" + n});
    }

    door.Add(Click{.event = "clk_wisp" + n,
                   .action = {Play(wisp, "click_wisp_" + n, "aud_push_wisp_class")},
                   .end = {LastFrame(wisp, "click_wisp_" + n)},
                   .logic = {Enable("gmg_class_wispy").When(woken)},
                   .then = follow_wisps});
  }

  // At once, for hints lead through this door while the player is still elsewhere.
  const Effects opened{Disable("gmg_class_wispy"), OpenGate("grm_class_teacheroffice"),
                       Show("spr_class_zz_cabinetdoor_door_open"),
                       Remove("spr_class_zz_cabinetdoor_door_close",
                              "spr_class_zz_cabinetdoor_wisp_1", "spr_class_zz_cabinetdoor_wisp")};
  for (const Effect& effect : opened) {
    game_.story->Note("win_wispy", effect, Story::Loaded::kAtOnce);
  }
  // The effects are applied only if win_wispy counts as done, not merely because the event was
  // raised. The list is captured by copy, since the subscriber outlives this method.
  game_.events->AddSubscriber("win_wispy", [this, opened] {
    if (game_.flags->Done("win_wispy")) Change(game_, opened);
  });
}

}  // namespace game::classroom
