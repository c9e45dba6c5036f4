/*
 * Registers LevelExtInv under its module path and has Tell run its ten steps in a fixed order.
 */
#include "game/levels/levelext/levelext_inv.h"

namespace game {
namespace {

const Registration kInv("assets/levels/levelext/mod_levelext_inv", Make<LevelExtInv>);

}  // namespace

void LevelExtInv::Tell() {
  BookPage();
  SchoolBag();
  BrokenStepladder();
  BrokenAmulet();
  TorchBase();
  BrokenWatch();
  HaroldNotes();
  CloseBook();
  AgnesMedallion();
  MapBase();
}

}  // namespace game
