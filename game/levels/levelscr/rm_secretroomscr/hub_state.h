#pragma once

#include <string>

#include "game/levels/levelscr/catalogue.h"

namespace game::secretroom {

enum Tab { kMinigamesTab = 1, kScenesTab, kSecretGameTab };

/// "minigames", "hogames" or "secretgame": objects, texts and the save are named after it.
std::string NameOf(Tab tab);

/// What the player has chosen. It outlasts the reload that ends every replay.
struct HubState {
  Tab tab_current = kMinigamesTab;
  int minigames_current = 1, hogames_current = 1;  // 1 to kEntries

  /// Of a tab with a list.
  int& Selection(Tab tab) { return tab == kMinigamesTab ? minigames_current : hogames_current; }
  const Entry& Minigame() const { return kMinigames[static_cast<size_t>(minigames_current - 1)]; }
  const Entry& Scene() const { return kScenes[static_cast<size_t>(hogames_current - 1)]; }

  engine::Value Save() const;
  /// A save may hold anything; a number that names nothing gives the first.
  static HubState Load(const engine::Value& saved);
};

}  // namespace game::secretroom
