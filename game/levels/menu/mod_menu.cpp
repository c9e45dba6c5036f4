// Where every visit begins and where every story returns to.

#include <algorithm>

#include "game/shared/chapters.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game {
namespace {

const std::vector<std::string> kScreens{"rm_intro",        "rm_menu",        "rm_moregames",
                                        "rm_credits",      "rm_sequel",      "rm_extra",
                                        "rm_achievements", "rm_screensaver", "rm_cards"};
/// These show what a player has, and how he left it.
const std::vector<std::string> kOfPlayer{"rm_extra", "rm_achievements", "rm_screensaver",
                                         "rm_cards"};

class Menu : public ChapterModule {
 public:
  explicit Menu(Game& game) : ChapterModule(game, "menu") {}

  /// The parameter "game" says that a story was left.
  void Start(const std::optional<std::string>& parameter) override {
    game_.chapter = {.name = "menu", .room_names = kScreens};
    game_.iface->WidgetsAdd();
    MenuLoad(parameter.has_value());
    game_.navigation->ProjectSet();
  }

 private:
  void MenuLoad(bool from_game) {
    ReadProfile();
    game_.dialogs->is_fromgame = from_game;
    game_.chapters->InitLevelModules("menu", kScreens);
    // Loaded anew, they keep nothing of the last one. Who stands in one of them is still the same.
    game_.profiles->chosen = [this] {
      if (std::ranges::count(kOfPlayer, game_.rooms->GetCurrent())) return;
      game_.chapters->InitLevelModules("menu", kOfPlayer);
    };
    game_.engine.ChooseCursor(CURSOR_DEFAULT);
    game_.is_inmenunow = true;
    game_.navigation->GotoRoom(FirstScreen(from_game));
  }

  void ReadProfile() {
    if (game_.profiles->Load()) return;
    game_.LogTrace({"public.Start Проверка профилей: текущий поврежден."});
    const auto player = game_.engine.profiles.current();
    if (player) game_.profiles->BeginAnew(*player);
  }

  std::string FirstScreen(bool from_game) {
    if (std::exchange(game_.save.is_scr, false) && game_.Place("rm_extra")) {
      game_.LogTrace({"MenuLoad rm_extra"});
      return "rm_extra";
    }
    if (from_game) return "rm_menu";
    game_.is_enabled_show_window = false;
    game_.rooms->steps.ZRMeventAdd(When::kBefore, Step::kOpen, "rm_menu",
                                   [this] { MenuCheckStart(); });
    return "rm_intro";
  }

  /// The first time that the main menu opens.
  void MenuCheckStart() {
    if (std::exchange(checked_, true)) return;
    game_.is_enabled_show_window = true;
    game_.dialogs->CheckForceFullScreen();
  }

  bool checked_ = false;
};

const Registration kModule("assets/levels/menu/mod_menu", Make<Menu>);

}  // namespace
}  // namespace game
