/*
 * Tests how a single object is moved: flights, walks along a path, key lists for spirals and
 * pulses, floating and falling. The tests let time pass in steps and look at the object in
 * between, then at the order and time of the callbacks. Those never come inside the call, even
 * when there is nothing to move.
 */
#include "game/levels/common/motion/anim.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace motion_test {

class MotionTest : public SmallGame {
 protected:
  MotionTest() { moth.AttachTo(scene.level()); }
  Callback Say(const char* what) {
    return [this, what] { Note(what); };
  }

  Anim& anim = *game.anim;
  Object& moth = Make("spr_moth");
};

TEST_F(MotionTest, FlightTakesTheTimeOfItsWay) {
  EXPECT_NEAR(anim.Fly("spr_moth", {.x = 300}), 0.316, 1e-3);
  moth.pos_x = moth.pos_y = 0;
  // The returned time leaves out the pause, while the callback comes after both: 1 + 0.5 = 1.5.
  EXPECT_EQ(anim.Fly("spr_moth", {.x = 60, .y = 80, .t = 0.5, .pause = 1, .end = Say("there")}),
            0.5);
  Pass(0.9);
  EXPECT_EQ(moth.pos_y, 0);
  Pass(0.7);
  EXPECT_EQ(moth.pos_y, 80);
  EXPECT_EQ(Notes(), List{"1.5 there"});
}

TEST_F(MotionTest, FlightCanOvershoot) {
  anim.Fly("spr_moth",
           {.x = 100, .t = 1, .end = Say("there"), .overfly = 0.5, .overfly_func = Say("turns")});
  Pass(1);
  // The flight first goes half its way too far, 100 + 0.5 * 100 = 150, and turns there after its
  // full time; coming back takes as long again.
  EXPECT_NEAR(moth.pos_x, 150, 1e-6);
  Pass(1.1);
  EXPECT_EQ(moth.pos_x, 100);
  EXPECT_EQ(Notes(), (List{"1 turns", "2 there"}));
}

TEST_F(MotionTest, WalkGoesStretchByStretch) {
  anim.ObjPath("spr_moth", {{0, 0}, {100, 0}, {100, 50}},
               {.speed = 100,
                .turn = 0.2,
                .step = [this](int number) { Note("stretch " + std::to_string(number)); },
                .end = Say("there")});
  Pass(1.3);
  // At a speed of 100 the first stretch takes 1 s, so 0.3 s into the second the moth is 30 down.
  // The turn of 0.2 s is over by then.
  EXPECT_NEAR(moth.pos_y, 30, 1);
  EXPECT_NEAR(moth.ang, 3 * M_PI / 2, 1e-6);  // downwards
  Pass(0.3);
  EXPECT_EQ(Notes(), (List{"0 stretch 1", "1 stretch 2", "1.5 there"}));

  anim.ObjPath("spr_moth", {{0, 0}}, {.end = Say("stays")});
  EXPECT_EQ(Notes(), List{});  // never inside the call
  Pass(0.1);
  EXPECT_EQ(Notes(), List{"0 stays"});
}

TEST_F(MotionTest, KeysForTheCaller) {
  // One round in 2 s over 4 steps gives 5 keys, 0.5 s apart. The spiral closes in on the second
  // point from a distance of 100, so a quarter of the way round the distance is 75.
  const auto spiral = Anim::Spiral({0, 0}, {100, 0}, 1, 2, 4);
  ASSERT_EQ(spiral.size(), 5u);
  EXPECT_EQ(spiral[4].a, 100);
  EXPECT_NEAR(spiral[0].a, 0, 1e-9);
  EXPECT_NEAR(spiral[1].b, 75, 1e-9);  // a quarter round, a quarter nearer
  EXPECT_EQ(spiral[1].time, 0.5);

  const auto pulses = anim.Liquid(3, 2, 0, 1, 0.5);
  EXPECT_EQ(pulses[0].back().time, 2);  // they overlap by half
  EXPECT_EQ(pulses[1][2].time, 2);
  // Each pulse lasts 2 s and the next starts 2 * (1 - 0.5) = 1 s after it, so the second runs from
  // 1 to 3 with its middle at 2.
  EXPECT_EQ(pulses[1].back().time, 3);
  // With the last flag the final pulse stays at the upper value instead of going back.
  EXPECT_EQ(anim.Liquid(1, 1, 0, 1, 0, true)[0].back().a, 1);
}

TEST_F(MotionTest, WhatFloatsStaysNearItsPlaceUntilItIsStopped) {
  // Stopping tells whether the object was floating at all.
  EXPECT_FALSE(anim.ObjLevitationStop("spr_moth"));
  anim.ObjLevitationStart("spr_moth");
  double least = 0, most = 0;
  for (int i = 0; i < 600; ++i) {
    Pass(0.1);
    least = std::min(least, moth.pos_y);
    most = std::max(most, moth.pos_y);
  }
  EXPECT_GT(most - least, 4);
  EXPECT_LT(most - least, 13);
  EXPECT_TRUE(anim.ObjLevitationStop("spr_moth"));
  const double y = moth.pos_y;
  Pass(1);
  EXPECT_EQ(moth.pos_y, y);
  anim.ObjLevitationStart("spr_moth");
  const size_t running = engine.timeline.running();
  moth.Delete();
  Pass(10);
  // Nobody stops the floating here: its tracks must end by themselves once the object is deleted.
  EXPECT_LT(engine.timeline.running(), running);
}

TEST_F(MotionTest, WhatFallsLeavesTheScreenOrComesBackExactly) {
  moth.pos_x = 300;
  moth.pos_y = 200;
  moth.scale_x = -1;
  anim.ObjDrop("spr_moth", {.pause = 0.5, .reverse = true, .end = Say("back")});
  Pass(0.1);
  // Reversed, the object is put off the screen at once, pause included, and falls back to its
  // place.
  EXPECT_TRUE(moth.pos_y < -200 || moth.pos_y > 1000);
  Pass(4);
  // Compared exactly, as the place, the mirrored scale and the angle must come back without
  // rounding.
  EXPECT_EQ(moth.ScenePosition(), (Point{300, 200}));
  EXPECT_TRUE(moth.scale_x == -1 && moth.ang == 0);
  EXPECT_EQ(Notes().size(), 1u);

  Object& leaf = Make("spr_leaf", {512, 384});
  leaf.AttachTo(scene.level());
  leaf.pos_z = 7;
  anim.ObjsDropWave({"spr_leaf", "spr_moth"}, {.end = Say("gone")}, {.end = Say("one")}, true);
  // While it falls the leaf is drawn one step higher, and its old depth is back at the end.
  EXPECT_EQ(leaf.pos_z, 8);
  Pass(4);
  // One note from each of the two objects and one for the whole wave.
  EXPECT_EQ(Notes().size(), 3u);
  EXPECT_GT(leaf.pos_y, 1000);
  EXPECT_EQ(leaf.pos_z, 7);
  anim.ObjsDrop({}, Say("nothing"));
  Pass(0.1);
  EXPECT_EQ(Notes().size(), 1u);
}

}  // namespace motion_test
}  // namespace game
