/*
 * Tests the motion helpers: played and reversed animations, locks, fades, scaling, turns, waves
 * over several objects and named timers. Most checks compare the time at which a callback comes or
 * the duration a call returns with one worked out from the way to go. Callbacks leave notes with a
 * time, and reading the notes empties them and starts the count of time again, so later
 * expectations are relative to the last reading.
 */
#include "game/levels/common/motion/anim.h"

#include <numbers>

#include "game/levels/common/locks.h"
#include "game/levels/common/timers.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace anim_test {

class AnimTest : public SmallGame {
 protected:
  AnimTest() {
    // At 60 frames a second the wave lasts 90 / 60 = 1.5 s; the times in the tests below rest on
    // that.
    engine::Animation& guard = engine.assets.animations["guard"];
    guard.functions["wave"] = {.frames = 90};
    guard.functions["idle"] = {.frames = 60, .loop = true};
    guard_.res = "guard";
    guard_.AttachTo(scene.level());
    lamp_.AttachTo(scene.level());
  }
  Callback Noting(const std::string& what) {
    return [this, what] { Note(what); };
  }

  Object &guard_ = Make("anm_guard"), &lamp_ = Make("spr_lamp");
  Anim& anim_ = *game.anim;
};

TEST_F(AnimTest, ActionWithoutAMoveGoesOnLater) {
  anim_.AnimPlay("", "", Noting("end"));
  // Even with nothing to play the callback must not run inside the call, since the caller may not
  // be ready for it yet; it comes with the next step of time.
  EXPECT_EQ(Notes(), List{});
  Pass(0.1);
  EXPECT_EQ(Notes(), List{"0 end"});
}

TEST_F(AnimTest, LockLastsAsLongAsTheMove) {
  anim_.Need("anm_guard", "wave", "need_key");
  Pass(1.4);
  EXPECT_TRUE(game.locks->locked());
  EXPECT_FALSE(game.locks->Lock(true));  // a second step has to wait
  Pass(0.1);
  EXPECT_FALSE(game.locks->locked());

  anim_.PlayFromStatic("anm_guard", "wave", "idle", Noting("after"));
  EXPECT_TRUE(game.locks->locked());
  Pass(1.6);
  EXPECT_FALSE(game.locks->locked());
  // The second move starts at 1.5 s and lasts 1.5 s, hence the note at 3.
  EXPECT_EQ(Notes(), List{"3 after"});
  anim_.PlayCheck("anm_guard", "wave");  // it idles already
  EXPECT_EQ(guard_.animfunc, "idle");
}

TEST_F(AnimTest, RunsBackFromWhereItStands) {
  guard_.Show("wave", 45);
  anim_.AnimReverse("anm_guard", Noting("back"));
  Pass(1);
  anim_.AnimReverse("anm_guard", Noting("there already"));
  Pass(0.1);
  // From frame 45 the way back takes 45 / 60 = 0.75 s. The second call, made at 1 s, finds the
  // animation at its first frame and so ends at once.
  EXPECT_EQ(Notes(), (List{"0.75 back", "1 there already"}));
}

TEST_F(AnimTest, TracksMoveTheWrappersOfTheParts) {
  Object& arm = Make("spr_guard_arm", {30, 40});
  arm.res = "assets/levels/yard/arm";
  arm.AttachTo(guard_);
  // Tagging twice must not put a wrapper around the wrapper, which the check of the grandparent
  // would show.
  for (int i = 0; i < 2; ++i) anim_.ReTag("anm_guard");
  EXPECT_EQ(arm.parent()->name(), "obj_guard_arm");
  EXPECT_EQ(arm.parent()->parent(), &guard_);
  EXPECT_EQ(arm.parent()->anim_tag, "arm");
  EXPECT_EQ(arm.pos_x, 0);
}

TEST_F(AnimTest, TimeFollowsTheWay) {
  lamp_.scale_x = 0.5;
  // The axis with the longer way sets the time: x goes from 0.5 to 2, which is 1.5, and y only
  // from 1 to 2. A factor multiplies this, while a given time replaces it.
  EXPECT_DOUBLE_EQ(anim_.Scale("spr_lamp", 2), 1.5);
  EXPECT_DOUBLE_EQ(anim_.Scale("spr_lamp", 2, {.t_scale = 2}), 3);
  EXPECT_DOUBLE_EQ(anim_.Scale("spr_lamp", 2, {.t = 0.2}), 0.2);
  EXPECT_DOUBLE_EQ(anim_.ScaleX("spr_lamp", 0.75), 0.25);
  EXPECT_DOUBLE_EQ(anim_.ScaleY("spr_lamp", 3), 2);
  EXPECT_DOUBLE_EQ(anim_.ScaleXY("spr_lamp", 1, 1.7), 0.7);
  // The calls above started without time passing, so each was measured from the same scale. The
  // last one wins: after its 0.7 s the lamp has its scale and not that of the first.
  Pass(0.7);
  EXPECT_EQ(Point({lamp_.scale_x, lamp_.scale_y}), Point({1, 1.7}));

  lamp_.alp = 0.5;
  EXPECT_DOUBLE_EQ(*anim_.Light("spr_lamp", true), 0.15);
  EXPECT_DOUBLE_EQ(*anim_.Light("spr_lamp", false, {.time = 1}), 0.5);
  // The time is meant for the way from 0 to the upper end, and a part takes its share: 0.6 * (0.6
  // - 0.5) / 0.6 = 0.1.
  EXPECT_DOUBLE_EQ(*anim_.Light("spr_lamp", true, {.alp_max = 0.6, .time = 0.6}), 0.1);

  EXPECT_DOUBLE_EQ(anim_.Color("spr_lamp", false)->first, 0.35);
  // The returned time includes the pause, so a caller can wait for just that long.
  EXPECT_DOUBLE_EQ(anim_.Color("spr_lamp", false, {}, {.pause = 1})->first, 1.35);
  // Only green changes, by 0.6, at 0.33 s for a full unit: 0.6 * 0.33 = 0.198.
  EXPECT_NEAR(*anim_.ColorRGB("spr_lamp", {.g = 0.4}), 0.198, 1e-9);
  Pass(0.2);
  EXPECT_EQ(lamp_.color_g, 0.4);
  for (const auto& missing : {anim_.Light("spr_gone", true), anim_.ColorRGB("spr_gone")}) {
    EXPECT_EQ(missing, std::nullopt);
  }
}

TEST_F(AnimTest, TurnsTheShortWay) {
  constexpr double kDegree = std::numbers::pi / 180;
  lamp_.ang = 350 * kDegree;
  const double t = anim_.AngNorm("spr_lamp", 370 * kDegree, Noting("end"));
  EXPECT_NEAR(t, std::pow(20 * kDegree / 8, 0.75), 1e-9);
  // The start is rewritten at once from 350 to -10 degrees, the same direction, so that going up
  // to 10 crosses zero by the short way of 20 degrees.
  EXPECT_NEAR(lamp_.ang, -10 * kDegree, 1e-9);
  Pass(0.5);
  EXPECT_NEAR(lamp_.ang, 10 * kDegree, 1e-9);
  EXPECT_EQ(Notes().size(), 1u);
}

TEST_F(AnimTest, BlinksAndCrossFades) {
  lamp_.alp = 0;
  anim_.LightBlink("spr_lamp", Noting("dark"));
  Pass(0.3);
  EXPECT_EQ(lamp_.alp, 1);
  Pass(0.3);
  EXPECT_EQ(Notes(), List{"0.6 dark"});
  anim_.SwitchByAlpha("anm_guard", "spr_lamp", 1, false);
  Pass(0.25);
  // Both fades run together and evenly, so at a quarter of the time the two alphas still add up to
  // 1.
  EXPECT_NEAR(guard_.alp, 0.75, 1e-9);
  EXPECT_NEAR(lamp_.alp, 0.25, 1e-9);
}

TEST_F(AnimTest, WaveReachesOneAfterTheOther) {
  const List stones = {"spr_near", "spr_gone", "spr_far"};
  for (const auto& [name, x] : {std::pair{"spr_near", 100}, {"spr_far", 500}}) {
    Make(name, {double(x), 0}).AttachTo(scene.level());
    scene[name].alp = 0;
  }
  anim_.ObjsLightWave(stones, true, {.from = {0, 0}, .end = Noting("all lit")});
  Pass(0.5);
  EXPECT_EQ(scene["spr_near"].alp, 1);
  EXPECT_EQ(scene["spr_far"].alp, 0);
  Pass(0.5);
  // The wave travels 1000 a second: it is at the far object, 500 away, after 0.5 s, and lighting
  // that takes 0.3 s more. The missing name in the list is passed over.
  EXPECT_EQ(Notes(), List{"0.8 all lit"});

  anim_.AngNormWave(stones, 1, {.from = {0, 0}, .speed = 500, .end = Noting("all turned")},
                    {.t = 0.25});
  // A growing wave tells when it reaches the last one.
  EXPECT_DOUBLE_EQ(anim_.ScaleWave(stones, 2, {.from = {0, 0}, .end = Noting("all grow")}), 0.5);
  Pass(1.5);
  // At a speed of 500 the far object is reached after 1 s and turns for 0.25 s, so this wave ends
  // later than the growing one that was started after it.
  EXPECT_EQ(Notes(), (List{"0.5 all grow", "1.25 all turned"}));
  anim_.ObjsLightWave({}, true, {.end = Noting("none")});
  Pass(0.1);
  EXPECT_EQ(Notes(), List{"0 none"});
}

TEST_F(AnimTest, NamedTimersAreThereWhileTheyRun) {
  Timers& timers = *game.timers;
  // By the time the callback runs the timer's own object is gone, so the callback may start a
  // timer of the same name.
  timers.StartTimer("tmr_kept", 0.5,
                    [this] { Note(scene.Exists("tmr_kept") ? "too early" : "kept"); });
  timers.StartTimer("tmr_deleted", 0.5, Noting("deleted"));
  timers.StartTimer("tmr_again", 0.5, Noting("first"));
  timers.StartTimer("tmr_again", 1, Noting("again"));
  timers.StartTimer(0.25, Noting("nameless"));
  EXPECT_EQ(scene["tmr_kept"].parent()->name(), Timers::kRoot);
  scene["tmr_deleted"].Delete();
  engine.PauseLevel(true);
  Pass(1);
  engine.PauseLevel(false);
  Pass(1);
  // The level stood still for the first second, which adds 1 to every delay. Starting a name again
  // replaced the first timer, and deleting the object cancelled its callback.
  EXPECT_EQ(Notes(), (List{"1.25 nameless", "1.5 kept", "2 again"}));
}

}  // namespace anim_test
}  // namespace game
