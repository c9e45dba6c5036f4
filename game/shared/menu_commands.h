// What the main menu offers. The options, phones and the last room of a story offer some of it too.
#pragma once

#include <string>

#include "game/shared/game.h"

namespace game {

void MenuPlay(Game& game);  // a first game, or the choice of how to go on
void MenuOptions(Game& game);
void MenuProfile(Game& game);
void MenuQuit(Game& game);
void MenuExtra(Game& game);
void MenuAchievements(Game& game);
void MenuSneakPeak(Game& game);
void MenuCredits(Game& game);

/// Shows a screen of the menu. A story loads it when it is first needed there; nothing of the visit
/// is saved, so that the player comes back to where he was.
void GotoMenuScreen(Game& game, const std::string& screen);

}  // namespace game
