/*
 * Tests pools, which hand out scene objects by kind and take them back for later use. An object is
 * made when no free one is left and is numbered in the order of making, so its name tells whether
 * it is new or used again. Objects come back by hand, after an agreed time, or as a group that
 * several users share.
 */
#include "game/levels/common/motion/pools.h"

#include "game/levels/common/locks.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace pools_test {

class PoolsTest : public SmallGame {
 protected:
  PoolsTest() {
    scene.Create("fx_layer", engine::Kind::kGroup).AttachTo(scene.level());
    pool.obj_new("spark", {.type = "spr", .owner = "fx_layer", .set = {{"alp", 0.5}}});
  }
  static std::string Name(int number) {
    return "obj_common_impl_pool_root_win_spark_" + std::to_string(number);
  }

  Pool& pool = *game.pools->New("win");
};

TEST_F(PoolsTest, ObjectsAreMadeWhenNoneIsFreeAndTheLastOneBackGoesOutFirst) {
  EXPECT_EQ(pool.obj_get("spark"), Name(1));
  EXPECT_EQ(pool.obj_get("spark"), Name(2));
  EXPECT_EQ(scene[Name(1)].parent(), &scene["fx_layer"]);
  EXPECT_EQ(scene[Name(1)].alp, 0.5);
  pool.obj_put(Name(1));
  pool.obj_put(Name(2));
  pool.obj_put(Name(2));  // twice: still one object
  // A returned object leaves the live tree but still exists.
  EXPECT_FALSE(scene[Name(1)].InLiveTree());
  EXPECT_EQ(pool.obj_get("spark"), Name(2));
  // The missing object is made first and put on top of the free ones, which is why the new number
  // 3 comes before 1.
  EXPECT_EQ(pool.objs_get("spark", 2), (List{Name(3), Name(1)}));  // one was missing
}

TEST_F(PoolsTest, ObjectsComeBackByThemselves) {
  pool.objs_get("spark", 2, 1);
  Pass(0.9);
  EXPECT_EQ(pool.obj_get("spark"), Name(3));
  Pass(0.2);
  EXPECT_EQ(pool.obj_get("spark", 1), Name(1));
  pool.obj_put(Name(1));
  EXPECT_EQ(pool.obj_get("spark"), Name(1));
  Pass(2);  // the return that was agreed with its last user is off
  // Had the old return still come after a second, number 1 would be free and on top, and would be
  // handed out here in place of 2.
  EXPECT_EQ(pool.obj_get("spark"), Name(2));
}

TEST_F(PoolsTest, AGroupSharesItsObjects) {
  const auto shared = pool.unique_get("spark", "wave", true, 2);
  EXPECT_EQ(shared.size(), 2u);
  pool.unique_put(shared, true);  // others still use them
  // The order matters: asking with true keeps the group open, asking with false gives it out one
  // last time. The next request therefore starts a new group with a new object.
  for (const bool locked : {true, false}) {
    EXPECT_EQ(pool.unique_get("spark", "wave", locked), shared);
  }
  EXPECT_EQ(pool.unique_get("spark", "wave"), List{Name(3)});
  pool.unique_put(shared);
  EXPECT_EQ(pool.obj_get("spark"), shared.back());
}

TEST_F(PoolsTest, ADestroyedPoolLeavesNothingAndDisturbsNobody) {
  EXPECT_EQ(game.pools->New("win"), nullptr);
  EXPECT_EQ(engine.log.Count("ERROR: Pool.New >> win EXIST!!!"), 1);
  const size_t objects = scene.size();
  pool.objs_get("spark", 2, 1);
  game.pools->Destroy("win");
  // Both sparks are gone, and so is one object that was there before them.
  EXPECT_EQ(scene.size(), objects - 1);
  EXPECT_EQ(pool.obj_get("spark"), "");

  Pool& next = *game.pools->New("win");
  next.obj_new("spark", {.type = "spr"});
  EXPECT_EQ(next.obj_get("spark"), Name(1));
  // The old pool knows this name too, but neither its put nor its pending return may touch the new
  // pool's object.
  pool.obj_put(Name(1));
  Pass(2);
  EXPECT_TRUE(scene.Exists(Name(1)));
  EXPECT_EQ(next.obj_get("spark"), Name(2));
}

}  // namespace pools_test
}  // namespace game
