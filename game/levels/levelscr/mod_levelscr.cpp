// The secret room: a chapter of one room, from which the minigames and hidden-object scenes of both
// stories are played again.

#include "game/levels/common/port/port.h"
#include "game/levels/levelscr/catalogue.h"
#include "game/levels/levelscr/tutorial.h"
#include "game/shared/chapters.h"
#include "game/shared/interface/iface.h"
#include "game/shared/operations.h"
#include "game/shared/place.h"

namespace game::secretroom {
namespace {

constexpr const char* kItems = "assets/levels/levelscr/mod_levelscr_inv";

/// Nothing is carried here, but the library asks every chapter for its items.
class NoItems : public PlaceModule {
 public:
  explicit NoItems(Game& game) : PlaceModule(game, "levelscr_inv") {}
  void Init() override { game_.port->fixUI(); }
};

std::vector<std::string> ProgressNames() {
  std::vector<std::string> events{kHubEvent};
  for (const Entry& minigame : kMinigames) events.push_back(minigame.Won());
  for (const Entry& scene : kScenes) events.insert(events.end(), {scene.Opened(), scene.Won()});
  return events;
}

class LevelScr : public ChapterModule {
 public:
  explicit LevelScr(Game& game) : ChapterModule(game, "levelscr") {
    RegisterOperations(*this, {{"TutorialInit", &LevelScr::TutorialInit}});
  }

  /// The parameter names the start room, or the developer's key for it. There is only one.
  void Start(const std::optional<std::string>& parameter) override {
    game_.chapter = {.name = "levelscr",
                     .progress = "scr",
                     .room_names = {kHub},
                     .progress_names = ProgressNames()};
    game_.iface->WidgetsAdd();
    game_.scene["spr_int_button_menu"].visible = true;
    dynamic_cast<PlaceModule&>(*game_.LoadModule(kItems)).Init();
    if (parameter && parameter != "5" && parameter != kHub) {
      game_.LogTrace({"WARNING: the secret room can't start in " + *parameter});
    }
    game_.LogTrace({kHub});
    game_.chapters->LevelLoad(kHub, std::nullopt);
  }

 private:
  void TutorialInit() {
    if (tutorial_) return;
    tutorial_.emplace(game_);
    RegisterOperations(*this,
                       {{"TutorialFirst", [this](std::string step) { tutorial_->First(step); }},
                        {"TutorialDisable", [this] { tutorial_->TutorialDisable(); }}});
  }

  std::optional<Tutorial> tutorial_;
};

const Registration kModule("assets/levels/levelscr/mod_levelscr", Make<LevelScr>);
const Registration kItemModule(kItems, Make<NoItems>);

}  // namespace
}  // namespace game::secretroom
