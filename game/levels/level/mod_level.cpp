// The main story: a school at night, a picture that whispers, and the castle behind it.

#include <memory>

#include "game/levels/common/awards/collectibles.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/level/tutorial.h"
#include "game/shared/chapters.h"
#include "game/shared/interface/iface.h"
#include "game/shared/place.h"
#include "game/shared/profiles.h"
#include "game/shared/word_lists.h"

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

class Level : public ChapterModule {
 public:
  explicit Level(Game& game) : ChapterModule(game, "level") {
    RegisterOperations(
        *this, {{"TutorialFirst", [this](std::string step) { tutorial_->First(step); }},
                {"TutorialDisable", [this] { tutorial_->TutorialDisable(); }},
                {"TutorialSpecialDisable", [this] { tutorial_->TutorialSpecialDisable(); }}});
    if (game.engine.machine.developer) RegisterOperations(*this, {{"Test", &Level::Test}});
  }

  void Start(const std::optional<std::string>& parameter) override {
    game_.chapter = {.name = "level", .progress = "std", .room_names = kRooms};
    auto& story = game_.chapter.progress_names;
    for (const auto& [place, events] :
         ReadWordLists(game_.engine, "assets/levels/level/progress")) {
      story.insert(story.end(), events.begin(), events.end());
    }
    game_.iface->WidgetsAdd();
    dynamic_cast<PlaceModule&>(*game_.LoadModule("assets/levels/level/mod_level_inv")).Init();
    game_.LoadModule("assets/levels/level/magic_sphere/mod_level_sphere");
    tutorial_ = std::make_unique<Tutorial>(game_);
    Collectibles& collectibles = *game_.collectibles;
    collectibles.ArrCards();
    collectibles.ArrPuzzles();
    game_.chapters->LevelLoad("rm_entrypoint", parameter);
    collectibles.CheckPuzzles();
    collectibles.CheckMorphing();
    collectibles.CheckCards();
    game_.iface->KeyUpdate();
    game_.sparkle->SetGHOMask();
    game_.scene["txt_int_dialog_character"].param0 =
        game_.engine.profiles.current().value_or("");  // who is spoken to
  }

 private:
  /// Developers have a player of their own.
  void Test() {
    const bool fresh = game_.engine.profiles.Add("CHEATER");
    game_.profiles->ProfileSet("CHEATER", fresh);
  }

  std::unique_ptr<Tutorial> tutorial_;
};

const Registration kModule("assets/levels/level/mod_level", Make<Level>);

}  // namespace
}  // namespace game
