/*
 * Tests two small helpers for objects in a scene: dust stirred up by clicks, which is limited in
 * rate and number, and the removal of an object whose animation tag must stay behind in the tree.
 */
#include "game/levels/common/motion/props.h"

#include "game/shared/rooms.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace props_test {

using PropsTest = SmallGame;

TEST_F(PropsTest, FastClicksStirUpOnlySoMuchDust) {
  Room yard(*this, "rm_yard");
  game.rooms->Switch("rm_yard");
  Pass(1);
  const auto puffs = [this] { return std::ssize(scene["rm_yard"].Children()); };
  engine.input.Move({300, 200});
  for (int clicks = 0; clicks < 20; ++clicks) {
    MicroClick(game, "dust_small_wall", {.most = 3});
    // Clicks come 5 frames apart and every third makes a puff until there are three: click 0 gives
    // 1, click 3 gives 2, click 6 gives 3.
    EXPECT_EQ(puffs(), std::min(clicks / 3 + 1, 3)) << clicks;
    Pass(5 / 60.0);
  }
  EXPECT_EQ(scene["fx_rm_yard_micro_click_dust_small_wall_0"].ScenePosition(), (Point{300, 200}));
  // The sound comes with a puff and not with a click.
  EXPECT_EQ(engine.audio.Started("aud_xx_stones"), 3);
  Pass(2);
  EXPECT_EQ(puffs(), 0);
  MicroClick(game, "dust_small_wall");
  EXPECT_EQ(puffs(), 1);
}

TEST_F(PropsTest, TrackOutlivesWhatFollowedIt) {
  Make("anm_hand");
  for (const char* name : {"spr_ring", "spr_nail"}) Make(name).AttachTo("anm_hand");
  scene["spr_ring"].anim_tag = "finger";
  // The tagged ring is replaced by an object that carries its tag under the same parent; the
  // untagged nail stays, and an unknown name is passed over.
  for (const char* name : {"spr_ring", "spr_nail", "spr_nothing"}) TagedObjDel(game, name);
  EXPECT_FALSE(scene.Exists("spr_ring"));
  EXPECT_TRUE(scene.Exists("spr_nail"));
  EXPECT_EQ(scene["taged_spr_ring"].anim_tag, "finger");
  EXPECT_EQ(scene["taged_spr_ring"].parent(), &scene["anm_hand"]);
}

}  // namespace props_test
}  // namespace game
