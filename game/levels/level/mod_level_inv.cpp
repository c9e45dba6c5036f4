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
  Items& items = *game_.items;
  items.use_add["inv_scissors"] = {{.target = "gfx_lettersbox_goldruler_zone",
                                    .text = "inv_scissors_on_gfx_antidoterecipe_pot_zone"}};
  // A scroll finds its own slot.
  for (const std::string spell : {"professorspell", "teacherspell", "directorspell"}) {
    items.use_add["inv_" + spell] = {
        {.target = "obj_removespels_scrolls_all", .callback = [=, this] {
           if (PlaceModule* door = game_.Place("mg_removespels"))
             door->Do("use_" + spell, "inv_" + spell);
         }}};
  }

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
