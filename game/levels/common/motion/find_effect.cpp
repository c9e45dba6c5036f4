/*
 * Plays a one-second burst of particles masked by an object, with an emitter from a pool that all
 * calls share; the pool keeps one rule per resource path and takes the emitter back after five
 * seconds.
 */
#include "game/levels/common/motion/find_effect.h"

#include "game/levels/common/motion/moves.h"
#include "game/levels/common/motion/pools.h"
#include "game/shared/interface/iface.h"

namespace game {

void FxFind(Game& game, const std::string& object, const std::optional<std::string>& res) {
  const std::string path = res.value_or("assets/interface/resources/effects_ho");
  Pool* pool = game.pools->Find("FxFind");
  if (!pool) pool = game.pools->New("FxFind");
  if (!pool->Has(path)) {
    pool->obj_new(
        path,
        {.type = "fx", .owner = Iface::kTop, .set = {{"res", path}, {"input", 0}, {"pos_z", 10}}});
  }
  const Object& found = game.scene[object];
  Object& emitter = game.scene[pool->obj_get(path, 5)];
  // A reused emitter was stopped by its last burst, so it has to start again.
  emitter.RestartEmitter();
  Put(emitter, {found.drawoff_x, found.drawoff_y});
  emitter.mask = object;
  emitter.StartTimer(1,
                     [&emitter] { emitter.StopEmitter(); });  // a burst, over before it goes back
}

}  // namespace game
