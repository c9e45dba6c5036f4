/*
 * Plays a session with the game's assets and counts the mouse's sounds as time passes and rooms
 * change.
 */
#include <gtest/gtest.h>

#include "game/shared/navigation.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace game {
namespace onship_test {

TEST(OnShipTest, TheMouseSqueaksOnceEachTimeItLooksOutAndOnlyInTheCabin) {
  tools::Session session{engine::AssetFolder()};
  // Returns the running total over five sound variants, not the squeaks of this wait alone, so the
  // checks below compare with at_first.
  const auto squeaks_after = [&](double seconds) {
    session.hand().Wait(seconds);
    int squeaks = 0;
    for (const std::string n : {"1", "2", "3", "4", "5"}) {
      squeaks += session.engine().audio.Started("aud_mouse_onship" + n);
    }
    return squeaks;
  };
  session.NewPlayer("Player", 1);
  session.StartAt("level", "opn_onship");

  const int at_first = squeaks_after(8);
  EXPECT_EQ(squeaks_after(4), at_first + 1);
  EXPECT_EQ(squeaks_after(10), at_first + 2);
  session.game().navigation->GotoRoom("rm_behindpicture");
  // Twenty seconds in this room add nothing, though ten in the room before brought a squeak.
  EXPECT_EQ(squeaks_after(20), at_first + 2);
  session.game().navigation->GotoRoom("ho_onship");
  EXPECT_GT(squeaks_after(20), at_first + 2);
}

}  // namespace onship_test
}  // namespace game
