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
  game.events->AddSubscriber("get_scissors", [&game] { game.scene["spr_yard_boat"].alp = 0.5; });
  session.hand().Click(session.hand().PointOn("spr_yard_scissors"));
  const auto differences = session.ReplayDifferences();
  ASSERT_EQ(differences.size(), 1u);
  EXPECT_EQ(differences[0].substr(0, 14), "spr_yard_boat:");
}

}  // namespace replay_test
