/*
 * Shows a short puff of particles at the cursor, and replaces an object on an animation track by
 * an empty group. MicroClick keeps its state in the scene itself: the timer kRest holds off
 * further puffs while it exists, and the numbered emitter names show how many are still alive.
 */
#include "game/levels/common/motion/props.h"

#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

constexpr const char* kRest = "tmr_common_impl_micro_click";

const char* SoundOf(const std::string& kind) {
  if (kind == "dust_small_wall") return "reserved/aud_xx_stones";
  return kind == "click_fx" ? "aud_xx_dust" : "";
}

}  // namespace

void MicroClick(Game& game, const std::string& kind, const Puff& puff) {
  Object& place =
      game.scene[game.navigation->GetCurrentSubRoom().value_or(game.rooms->GetCurrent())];
  Point at = game.engine.input.cursor();
  // ToOwn also turns the cursor into the place's own coordinates, which the emitter needs as its
  // child.
  if (game.scene.Exists(kRest) || !place || !place.ToOwn(at)) return;

  // Each takes the first number that is free, and there are only so many numbers.
  const std::string prefix = "fx_" + place.name() + "_micro_click_" + kind + "_";
  int number = 0;
  while (game.scene.Exists(prefix + std::to_string(number))) ++number;
  // By default 2 / 0.2 = 10, so the numbers 0 to 9 may be in use at once.
  if (number >= (puff.most ? *puff.most : puff.life / puff.interval)) return;

  const std::string name = prefix + std::to_string(number);
  Object& emitter = game.scene.Create(name, engine::Kind::kEmitter);
  emitter.res = "assets/levels/common/fx/fx_micro_click_" + kind;
  emitter.pos_x = at.x;
  emitter.pos_y = at.y;
  emitter.pos_z = puff.depth;
  emitter.input = false;
  emitter.AttachTo(place);
  emitter.StartEmitter();
  game.timers->StartTimer(kRest, puff.interval, [&game, name] { game.scene[name].StopEmitter(); });
  // Counted from the start of the puff; particles already in the air have the time after the
  // interval to fade.
  game.timers->StartTimer(puff.life, [&game, name] { game.scene[name].Delete(); });
  game.sounds->SoundSfx(SoundOf(kind), -1);
}

void TagedObjDel(Game& game, const std::string& object) {
  Object& gone = game.scene[object];
  if (!gone || gone.anim_tag.empty()) return;
  Object& follower = game.scene.Create("taged_" + object, engine::Kind::kGroup);
  follower.anim_tag = gone.anim_tag;
  // The parent is read from the old object, so this has to come before its deletion.
  follower.AttachTo(*gone.parent());
  gone.Delete();
}

}  // namespace game
