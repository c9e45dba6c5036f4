#include <gtest/gtest.h>

#include "game/shared/events.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace replay_test {

/// What an event shows and no load knows of, as if a row had forgotten it.
TEST(ReplayTest, ALoadThatShowsSomethingElseIsNoticed) {
  tools::Session session(engine::AssetFolder());
  session.StartChapter("workshop");
  session.hand().Wait(1);
  EXPECT_EQ(session.ReplayDifferences(), std::vector<std::string>());

  game::Game& game = session.game();
  game.events->AddSubscriber("get_scissors", [&boat = game.scene["spr_yard_boat"]] {
    boat.alp = 0.5;
    boat.pos_x += 5;
  });
  session.hand().Click(session.hand().PointOn("spr_yard_scissors"));
  EXPECT_EQ(session.ReplayDifferences(),
            std::vector<std::string>{"spr_yard_boat: input, alpha 0.5, frame 0, pos_x 973; "
                                     "loaded: input, alpha 1, frame 0, pos_x 968"});
}

}  // namespace replay_test
