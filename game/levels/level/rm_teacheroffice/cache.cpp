/*
 * Leads through the professor's niche in a fixed order, each event enabling the place of the next.
 * Scissors open the cloth, a click there plays the flashback, and the figurine that it uncovers
 * has to be taken before the stamp's zone is enabled. The stamp then opens the gate to the
 * sketches. RememberVergil builds the flashback's action, which leaves the zone and comes back to
 * it.
 */
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/story/items.h"
#include "game/levels/level/rm_teacheroffice/office.h"

namespace game::teacheroffice {

/// Behind a cloth the professor keeps what is left of his friend: a card, and a sketchbook.
void Office::Cache() {
  Spot cache = DefineZone("zz_professorcache");
  const std::string niche = "anm_professorcache_anm";
  game_.anim->ReTag(niche);

  cache.Add(Use{.event = "use_scissors_professorcache",
                .action = {Play(niche, "use_scissors", "aud_use_scissors_teacheroffice")},
                .end = {LastFrame(niche, "use_scissors"), Remove("spr_teacheroffice_cloth_closed"),
                        Show("spr_teacheroffice_cloth_open")},
                .logic = {Enable("gfx_professorcache_clk_professorcache_flashback_zone")},
                .need = Need{niche, "idle_cloth", "aud_xx_cloth_professorcache"}});

  // The action stops the room's ambience, so `then` starts it again. PlayAmbience chooses the
  // sound afresh, as the cat may be awake or asleep by now.
  cache.Add(Click{.event = "clk_professorcache_flashback",
                  .action = RememberVergil(),
                  .end = {Remove("spr_professorcache_visitcard", "spr_teacheroffice_visitcard")},
                  .logic = {Enable("spr_professorcache_magefigurine1")},
                  .after_text = true,
                  .then = [this] { PlayAmbience(); }});

  // Taking the figurine is what makes the stamp usable; until then its zone stays out of play.
  cache.Add(Take{.event = "get_magefigurine1",
                 .end = {Remove("spr_teacheroffice_magefigurine1")},
                 .logic = {Enable("gfx_professorcache_schoolstamp_zone")}});

  cache.Add(Use{.event = "use_schoolstamp",
                .early = "gfx_professorcache_slab",
                .action = {Play(niche, "use_schoolstamp", "aud_use_schoolstamp_teacheroffice")},
                .end = {LastFrame(niche, "use_schoolstamp"), Remove("spr_teacheroffice_stone_door"),
                        Show("spr_teacheroffice_stone_door_open")},
                .logic = {OpenGate("gho_teacheroffice_sketches")},
                .need = Need{niche, "idle_stone", "aud_xx_plate_zz_professorcache"}});
}

/// The zone closes for the professor's story, and opens again after it.
Action Office::RememberVergil() {
  const Memory memory{.root = "obj_teacheroffice_vid_flashback_root",
                      .video = "vid_teacheroffice_vid_flashback_",
                      .text = "str_teacheroffice_vid_flashback_",
                      .lips = "vid_flashback_lindberg_story_"};
  // The theme starts with part 1 and runs on through the others. Old effects are stopped before
  // the new one starts, or it would be silenced too; part 2 plays
  // aud_sfx_flashback_lindberg_story2.
  const auto hear = [this](int part) {
    if (part == 1) game_.sounds->SoundTheme("aud_flashback_lindberg_story", true);
    game_.sounds->SoundSfxStopAll();
    game_.sounds->SoundSfx("aud_sfx_flashback_lindberg_story" + std::to_string(part));
  };
  // Reopens the zone by passing its gate a press at the gate's own position, as if the player had
  // clicked there.
  const auto come_back = [this] {
    const Object& gate = scene["gzz_teacheroffice_professorcache"];
    game_.items->Gate_MDown(gate.name(), gate.ScenePosition());
  };
  // The order matters: the zone is closed before the story, and the visiting card is removed
  // before the zone opens again, so the player comes back to a niche without it.
  return {
      Then([this] { game_.sounds->SoundEnvStop(); }), CloseZone(),     Remember(memory, 3, hear),
      Remove("spr_professorcache_visitcard"),         Then(come_back), Wait(0)};
}

}  // namespace game::teacheroffice
