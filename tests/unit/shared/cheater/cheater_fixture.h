/*
 * Gives the console tests a real chapter to play and the means to act on it as a developer would,
 * by keys, clicks and changes of place. A test calls StartAt to bring the story to an event, acts,
 * lets time pass with Wait, and reads the outcome from the flags, the save or the scene.
 */
#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "game/levels/common/story/flags.h"
#include "game/shared/cheater/cheater.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace game::cheater_test {

using Names = std::vector<std::string>;

// Letters and digits need no constant, since the tests pass 'Q' or '2' as the key code itself.
constexpr int kInsert = 0, kShift = 16, kAlt = 18, kPause = 19, kSpace = 32, kPageUp = 33,
              kEnd = 35, kDelete = 46, kNum6 = 102, kNum9 = 105, kNumLock = 144, kScrollLock = 145;

class CheaterTest : public testing::Test {
 protected:
  // An error or fault met during play fails the test here, even if its own checks passed.
  void TearDown() override {
    EXPECT_EQ(session.TakeErrors(), Names());
    EXPECT_EQ(session.TakeFault(), std::nullopt);
  }

  /// In super-cheat mode.
  void StartAt(const std::string& event, const std::string& chapter = "level") {
    session.StartAt(chapter, event);
    // Must be set before the first key, because the console settles its mode once and keeps it.
    engine().machine.editor = true;
    Wait(2);
  }
  void Keys(std::initializer_list<int> keys) {
    for (const int key : keys) engine().Key(key);
  }
  void Wait(double seconds) { session.hand().Wait(seconds); }
  void Click(const std::string& object) { session.hand().Click(session.hand().PointOn(object)); }
  void Enter(const std::string& place) {
    // The prefix alone decides: zz_ names are zones inside a room, and other names are taken as
    // rooms.
    if (place.starts_with("zz_")) {
      game().navigation->GotoSubRoom(place);
    } else {
      game().navigation->GotoRoom(place);
    }
    Wait(2);
  }

  bool Done(const std::string& event) { return game().flags->Done(event); }
  // Gives the first open event in chapter order, so one done out of turn does not move it. It is
  // empty once the story is finished.
  std::string Next() {
    const Names& story = game().chapter.progress_names;
    const auto next = std::ranges::find_if_not(story, [this](auto& event) { return Done(event); });
    return next == story.end() ? "" : *next;
  }
  // The event must have a record in std mode, as the result is not checked. The reference lets a
  // test write into the save.
  Progress& Record(const std::string& event) { return *game().save.Event("std", event); }
  bool Fast() { return console().executor().InsertFastExecuter; }

  Game& game() { return session.game(); }
  engine::Engine& engine() { return session.engine(); }
  Object& object(const std::string& name) { return engine().scene[name]; }
  // Only for a session that has a console; a module of another type would throw std::bad_cast.
  cheater::Cheater& console() {
    return dynamic_cast<cheater::Cheater&>(*engine().modules.Find("cheater"));
  }

  tools::Session session{engine::AssetFolder()};
};

}  // namespace game::cheater_test
