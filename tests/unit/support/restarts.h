#pragma once

#include <gtest/gtest.h>

#include <memory>

#include "game/shared/profiles.h"
#include "tools/player/temp_folder.h"

namespace game {

/// The program of one player, started again and again over the same saves.
class RestartsTest : public testing::Test {
 protected:
  /// What ran before ends without a word.
  void Start(bool developer = false) {
    run.reset();
    engine = std::make_unique<engine::Engine>(
        engine::Options{.assets = "game", .saves = folder.path(), .developer = developer});
    run = std::make_unique<game::Run>(*engine);
    Launch(*run);
    if (engine->profiles.Add("Ada")) game().profiles->ProfileSet("Ada", true);
  }
  void Pass(double seconds) {
    for (double time = 0; time < seconds; time += 0.05) engine->Update(0.05);
  }
  Game& game() { return *run->game; }

  TempFolder folder;
  std::unique_ptr<engine::Engine> engine;
  std::unique_ptr<game::Run> run;
};

}  // namespace game
