#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "game/levels/common/story/story.h"
#include "tools/player/session.h"

namespace game {

using List = std::vector<std::string>;

/// A chapter of one room, told in rows: a knife that is needed three times, a crate with a rope and
/// a collectible inside, and a bag that opens to a pull at its rope.
class QuayTest : public testing::Test {
 protected:
  QuayTest();

  void Pass(double seconds) { session.hand().Wait(seconds); }
  void Click(const std::string& object);
  void Drop(const std::string& item, const std::string& object) { session.Drop(item, object); }
  void Open(const std::string& zone);

  Game& game() { return session.game(); }
  Object& object(const std::string& name) { return game().scene[name]; }
  std::string zone();                  // that is open, or ""
  int Heard(const std::string& name);  // times that this sound was started

  tools::Session session{"game"};
};

}  // namespace game
