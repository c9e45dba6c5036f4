/*
 * Gives a test a new player and the means to act in the secret room, and checks at the end that
 * neither error nor fault remains. The chapter starts only with Enter, so a derived fixture can
 * prepare the save before it.
 */
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "game/levels/levelscr/catalogue.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace game::secretroom {

/// A new player on his way into the secret room. He leaves no error in the log.
class SecretRoom : public testing::Test {
 protected:
  SecretRoom() { session.NewPlayer("Ada", kCasual); }
  ~SecretRoom() override {
    EXPECT_EQ(session.TakeErrors(), std::vector<std::string>());
    EXPECT_EQ(session.TakeFault(), std::nullopt);
  }

  void Enter() {
    session.StartChapter("levelscr");
    Wait(0.6);
  }
  void Wait(double seconds) { session.hand().Wait(seconds); }
  void Click(const std::string& object, double then_wait) {
    session.hand().Click(session.hand().PointOn(object));
    Wait(then_wait);
  }
  void Press(const std::string& button, double then_wait) {
    Click("spr_secretroomscr_button_" + button, then_wait);
  }

  Game& game() const { return session.game(); }
  const std::string& room() const { return game().rooms->GetCurrent(); }
  // Asking for an event that has no record yet creates an empty one in the save.
  Progress& Record(const std::string& event) const {
    return game().save.progress["scr"].events[event];
  }

  tools::Session session{engine::AssetFolder()};
};

}  // namespace game::secretroom
