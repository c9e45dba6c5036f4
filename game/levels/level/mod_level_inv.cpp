/*
 * Registers the level's inventory under its module path and lets Tell set up its content through
 * nineteen calls, one after another; a new entry needs its own call there, or Tell will pass it
 * over.
 */
#include "game/levels/common/story/items.h"
#include "game/levels/level/items/folder_runes.h"
#include "game/levels/level/level_inv.h"

namespace game {
namespace {

const Registration kLevelInv("assets/levels/level/mod_level_inv", Make<LevelInv>);

}  // namespace

LevelInv::LevelInv(Game& game) : StoryItems(game, "level_inv") {}
LevelInv::~LevelInv() = default;

void LevelInv::Tell() {
  ZavezeBag();
  GretaClutch();
  Folder();
  GlassFlask();
  GoldWatch();
  MagicCasket();
  SecretBox();
  BrokenBall();
  ClosedBag();
  EmptyScroll();
  Rope();
  DustRecipe();
  RavenCasket();
  BrokenJug();
  SnakePoison();
  Foliant();
  FrameMirror();
  GretaBackpack();
  ProfessorBundle();
}

}  // namespace game
