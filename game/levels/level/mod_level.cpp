// The main story: a school at night, a picture that whispers, and the castle behind it.

#include <memory>

#include "game/levels/common/story/story_chapter.h"
#include "game/levels/level/tutorial.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"

namespace game {
namespace {

const std::vector<std::string> kRooms{
    "rm_entrypoint",      "ho_understairs",   "rm_corridor",       "mg_cache",
    "rm_zavezegretaroom", "ho_gretastory",    "rm_class",          "ho_labcabinet",
    "mg_wispy",           "rm_teacheroffice", "ho_sketches",       "rm_tower",
    "mg_removespels",     "rm_mysteryroom",   "mg_closeddoor",     "rm_conferenceroom",
    "ho_inpiano",         "rm_behindpicture", "rm_rocks",          "ho_onship",
    "mg_leviathan",       "rm_nearcastle",    "rm_antechamber",    "ho_wardrobe",
    "mg_throne",          "rm_dungeon",       "ho_inboxho",        "rm_castlecorridor",
    "rm_castlehall",      "mg_mosaic",        "ho_behindaltar",    "rm_kingroom",
    "mg_ravenplans",      "rm_gallery",       "mg_greenhousegate", "rm_greenhouse",
    "ho_newspellho"};

// Passes its room list to the common chapter code and offers a few operations by name. Those for
// the tutorial go through `tutorial_`, which is empty until BeforeLoad has run, so none of them
// may be called earlier.
class Level : public StoryChapter {
 public:
  explicit Level(Game& game) : StoryChapter(game, "level", "std", kRooms) {
    RegisterOperations(
        *this, {{"CubeAdd",
                 [this] {
                   // The widget is added before the event goes out, so handlers of "LevelLoaded"
                   // run after that call.
                   game_.iface->WidgetAdd("int_cube", -999);
                   game_.events->CallEventHandler("LevelLoaded");
                 }},
                {"SimonAdd", [this] { game_.iface->WidgetAdd("int_simon", 14); }},
                {"TutorialFirst", [this](std::string step) { tutorial_->First(step); }},
                {"TutorialDisable", [this] { tutorial_->TutorialDisable(); }},
                {"TutorialSpecialDisable", [this] { tutorial_->TutorialSpecialDisable(); }}});
  }

 private:
  void BeforeLoad() override {
    // The sphere module is loaded before the tutorial is constructed; keep this order if either
    // comes to rely on the other.
    game_.LoadModule("assets/levels/level/magic_sphere/mod_level_sphere");
    tutorial_ = std::make_unique<Tutorial>(game_);
  }

  std::unique_ptr<Tutorial> tutorial_;
};

// Objects of one source file are initialised from top to bottom, so `kRooms` is ready by the time
// this registration is built.
const Registration kModule("assets/levels/level/mod_level", Make<Level>);

}  // namespace
}  // namespace game
