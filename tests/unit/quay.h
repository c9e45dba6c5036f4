#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/levels/common/story.h"
#include "game/shared/chapters.h"
#include "platform/host/headless.h"
#include "tests/unit/temp_folder.h"

namespace game {

using List = std::vector<std::string>;

/// A chapter of one room, told in rows: a knife that is needed three times, a crate with a rope and
/// a collectible inside, and a lock to solve. It is started, continued and closed like any other.
class QuayTest : public testing::Test {
 protected:
  QuayTest() { Begin(); }

  /// Starts the program and the chapter; closes what ran before in the normal way.
  void Begin();

  void Pass(double seconds) { hand->Wait(seconds); }
  void Click(const std::string& object);
  /// Drags the item out of the inventory and lets go of it over the object.
  void Drop(const std::string& item, const std::string& object);
  void Open(const std::string& zone);

  /// What the player sees and can do, one line for each object of the chapter and each held item.
  List Look();

  Game& game() { return *run->game; }
  Object& object(const std::string& name) { return engine->scene[name]; }
  std::string zone();                  // that is open, or ""
  int Heard(const std::string& name);  // times that this sound was started

  TempFolder folder;
  std::unique_ptr<engine::Engine> engine;
  std::optional<engine::Headless> hand;
  std::unique_ptr<game::Run> run;
};

}  // namespace game
