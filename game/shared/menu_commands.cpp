/*
 * Carries out the entries of the main menu, either by opening a dialog window or by moving to a
 * screen of its own. The screens share GotoMenuScreen, which loads a missing one first and moves
 * without saving.
 */
#include "game/shared/menu_commands.h"

#include "game/shared/chapters.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game {

void MenuPlay(Game& game) {
  const CommonRecord& story = game.save.progress["std"].common;
  // A story that was won counts like one under way, so the player is asked how to go on instead of
  // starting afresh at once.
  if (story.gamestart || story.gamewin) {
    game.dialogs->DialogWindowShow("playchoice", "", true);
  } else {
    game.dialogs->DialogWindowShow("gamemode", "newgame", true);
  }
}

void MenuOptions(Game& game) { game.dialogs->DialogWindowShow("options", "menu", true); }
void MenuProfile(Game& game) { game.dialogs->DialogWindowShow("profile", "", true); }
void MenuQuit(Game& game) { game.dialogs->DialogWindowShow("common", "quit", true); }

void MenuExtra(Game& game) { GotoMenuScreen(game, "rm_extra"); }
void MenuAchievements(Game& game) { GotoMenuScreen(game, "rm_achievements"); }
void MenuSneakPeak(Game& game) { GotoMenuScreen(game, "rm_sequel"); }
void MenuCredits(Game& game) { GotoMenuScreen(game, "rm_credits"); }

void GotoMenuScreen(Game& game, const std::string& screen) {
  // Loading is tried only if the place is absent. The second check catches a screen that is still
  // absent afterwards; the player then stays where he is.
  if (!game.Place(screen)) game.chapters->InitLevelModules("menu", {screen});
  if (!game.Place(screen)) return;
  game.navigation->GotoRoom(screen, true);
}

}  // namespace game
