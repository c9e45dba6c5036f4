// The bonus story: an autumn dusk in the old wing, and a teacher who stops the clocks.

#include "game/levels/common/story/story_chapter.h"
#include "game/shared/interface/iface.h"

namespace game {
namespace {

const std::vector<std::string> kRooms{
    "rm_entrypointext", "rm_corridorext",   "ho_haroldthingsext", "rm_agnessroomext",
    "mg_magiccacheext", "rm_hallext",       "rm_classext",        "ho_sandext",
    "rm_laboratoryext", "mg_gearsext",      "rm_basementext",     "rm_teacherofficeext",
    "ho_riteext",       "rm_nearschoolext", "mg_oblivionext",     "mg_transformationext"};

class LevelExt : public StoryChapter {
 public:
  explicit LevelExt(Game& game) : StoryChapter(game, "levelext", "ext", kRooms) {
    RegisterOperations(*this, {{"MapAdd", &LevelExt::MapAdd}});
  }

 private:
  void MapAdd() {
    game_.iface->WidgetRemove("int_button_map");  // there is only ever one
    game_.iface->WidgetAdd("int_button_map", 11);
  }
};

const Registration kModule("assets/levels/levelext/mod_levelext", Make<LevelExt>);

}  // namespace
}  // namespace game
