// The way into the game until it has a main menu: its name, and a click that goes on with the
// story.

#include <filesystem>

#include "game/shared/chapters.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"

namespace game {
namespace {

class Menu : public ChapterModule {
 public:
  explicit Menu(Game& game) : ChapterModule(game, "menu") {}

  void Start(const std::optional<std::string>& parameter) override {
    game_.is_inmenunow = true;
    game_.chapter.name = "menu";
    Object& title = game_.scene["rm_menu"];
    title.AttachTo(game_.scene.level());
    title.on_press = [this](const engine::Pointer&) { Play(); };
    if (!parameter) game_.navigation->ProjectSet();
  }

 private:
  void Play() {
    if (!game_.engine.profiles.current() && game_.engine.profiles.Add("Player")) {
      game_.profiles->ProfileSet("Player", true);
    }
    for (const auto& [module, factory] : Registration::All()) {
      const std::filesystem::path path(module);
      const std::string chapter = path.parent_path().filename().string();
      if (chapter == "menu" || path.filename() != "mod_" + chapter) continue;
      return game_.chapters->LevelSwitch(chapter);
    }
  }
};

const Registration kModule("assets/levels/menu/mod_menu", Make<Menu>);

}  // namespace
}  // namespace game
