// The dialogs that every chapter has. They also add the messages that they need.
#pragma once

#include <memory>

#include "game/shared/dialogs/dialogs.h"

namespace game {

using DialogMaker = std::unique_ptr<DialogWindow>(Game& game, Dialogs& dialogs);

DialogMaker MakeMessageDialog, MakeToggleScreen, MakeLeaveDialog, MakeConsent, MakeProfileList,
    MakeAddProfile, MakePlayChoice, MakeGameMode, MakeCustomMode;

}  // namespace game
