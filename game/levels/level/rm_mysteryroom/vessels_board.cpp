/*
 * Shows a puzzle of two vessels whose levels are changed by four plates. A press goes through
 * Turn, changes rules_ and hands over to Flow, which lets the water move to its new level and then
 * brings the gauge and the light after it. Show uses the same Flow for a reset or a skip, so
 * rules_ must hold the new levels before it is called.
 */
#include "game/levels/level/rm_mysteryroom/vessels_board.h"

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::mysteryroom {
namespace {

struct VesselLook {
  const char *water, *light, *gauge;
};
constexpr std::array<VesselLook, 2> kVessels{
    {{"spr_aquarium_mmg_water_gorvane", "spr_aquarium_mmg_light_gorvane",
      "spr_aquarium_tearsgorvane_tr"},
     {"spr_aquarium_mmg_water_v", "spr_aquarium_mmg_light_v", "spr_aquarium_basiliskblood_tr"}}};
// The gauge's scale for a full vessel: a share of 0.5 is shown as 0.5 * 1.44 = 0.72.
constexpr double kFullGauge = 1.44;

struct PlateLook {
  const char *function, *label;
};
// Must keep the order of Vessels::kPlates, since one index picks the look here and the change
// there.
constexpr std::array<PlateLook, 4> kPlateLooks{
    {{"click_l1", "l1"}, {"click1_l2", "l2"}, {"click_r1", "r1"}, {"click_r2", "r2"}}};

constexpr const char* kMixing = "aud_skip_zz_aquarium";

// Plates count from 0 in the code and from 1 in the scene, so plate 0 is
// anm_aquarium_mmg_plashka_1.
std::string PlateName(size_t plate) {
  return "anm_aquarium_mmg_plashka_" + std::to_string(plate + 1);
}

}  // namespace

VesselsBoard::VesselsBoard(Game& game) : BoardPuzzle(game, "win_aquarium") {
  for (size_t plate = 0; plate < kPlateLooks.size(); ++plate) {
    for (const std::string kind : {"clck_", "plashka_", "clk_"}) {
      game.scene["txt_aquarium_" + kind + kPlateLooks[plate].label].text =
          std::to_string(Vessels::kPlates[plate].change);
    }
  }
}

void VesselsBoard::LayOut() {
  for (size_t vessel = 0; vessel < kVessels.size(); ++vessel) {
    game_.scene[kVessels[vessel].water].scale_y = Share(vessel);
    game_.scene[kVessels[vessel].gauge].scale_y = Share(vessel) * kFullGauge;
    game_.scene[kVessels[vessel].light].alp = rules_.IsRight(vessel);
  }
  // A won board shows its levels but gets no handlers and no hand cursor.
  if (rules_.IsWon()) return;
  for (size_t plate = 0; plate < kPlateLooks.size(); ++plate) {
    Object& button = game_.scene[PlateName(plate)];
    button.on_press = [this, plate](const engine::Pointer&) { Press(plate); };
    game_.library->BindCursor(button, CURSOR_HAND);
  }
  Keep();
}

void VesselsBoard::Press(size_t plate) {
  Turn([this, plate](Callback end) {
    game_.sounds->SoundSfx("aud_use_switch_zz_aquarium");
    game_.anim->AnimPlay(PlateName(plate), kPlateLooks[plate].function);
    // Comes before Flow, which reads the target levels from rules_ as soon as it starts.
    rules_.Press(Vessels::kPlates[plate]);
    Flow(0.5, std::move(end));
  });
}

void VesselsBoard::Flow(double seconds, Callback end) {
  // Each vessel calls settled once, at the end of its own animation, so the count has to be the
  // number of vessels.
  const Callback settled = AfterAll(kVessels.size(), std::move(end));
  for (size_t vessel = 0; vessel < kVessels.size(); ++vessel) {
    Object& water = game_.scene[kVessels[vessel].water];
    water.Animate(
        "scale_y",
        {{.ease = 3, .a = water.scale_y}, {.time = seconds, .ease = 3, .a = Share(vessel)}},
        [this, vessel, settled] {
          game_.scene[kVessels[vessel].gauge].scale_y = Share(vessel) * kFullGauge;
          Perform(game_, {Fade(kVessels[vessel].light, rules_.IsRight(vessel), 0.4)});
          settled();
        });
  }
}

void VesselsBoard::Show(Callback end) { Flow(0.4, std::move(end)); }

void VesselsBoard::ShowReset(Callback end) {
  Keep();
  game_.sounds->SoundSfxGame("aud_reset_zz_aquarium");
  for (size_t plate = 0; plate < kPlateLooks.size(); ++plate) {
    game_.scene[PlateName(plate)].Play(kPlateLooks[plate].function);
  }
  Show(std::move(end));
}

void VesselsBoard::ShowSkip(Callback end) {
  // The skip plays kMixing itself, and this keeps ShowWin from playing it a second time.
  skipped_ = true;
  game_.timers->StartTimer(0.2, [this, end] {
    game_.sounds->SoundSfxGame(kMixing);
    Show(end);
  });
}

void VesselsBoard::ShowWin(Callback end) {
  if (!skipped_) game_.sounds->SoundSfxGame(kMixing);
  game_.anim->AnimPlay("anm_aquarium_anm_finish", "finish", [this, end] {
    game_.puzzles->mmgZoomShow("win_aquarium");
    end();
  });
}

}  // namespace game::mysteryroom
