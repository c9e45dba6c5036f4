/*
 * Tests the looping films that belong to a room. A film is registered with its owners, sounds,
 * rest between runs and the events that allow or end it, and is then driven by the steps of
 * opening and closing places. It can also be shown or hidden by hand, which overrides the events.
 * The tests watch the film's state, its sound and its presence in the tree while time passes in
 * steps.
 */
#include "game/levels/common/motion/static_videos.h"

#include <set>

#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/story.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace static_videos_test {

using engine::VideoState;

class StaticVideosTest : public SmallGame {
 protected:
  StaticVideosTest() {
    Make("rm_pond").AttachTo(scene.level());
    for (const char* name : {"vid_frog", "vid_frog_blinks"}) {
      engine.assets.videos[name] = {.seconds = 2};
      Object& video = scene.Create(name, engine::Kind::kVideo);
      video.res = name;
    }
    scene["vid_frog"].AttachTo("rm_pond");
    game.chapter.progress = game.save.currentprogress = "std";
    for (const char* event : {"opn_pond", "use_fly"}) game.save.progress["std"].events[event] = {};
  }
  // Runs one step of a place directly with nothing to follow, so a test can choose the order of
  // steps itself.
  void Place(Step step, const std::string& place) {
    game.rooms->RunStep(step, place, [] {});
  }
  void Done(const char* event) { game.save.Event("std", event)->done = true; }
  VideoState State(const char* video = "vid_frog") { return scene[video].video(); }

  StaticVideos& videos = *game.static_videos;
};

TEST_F(StaticVideosTest, PlaysWhileItsPlaceIsOpenAndWanted) {
  videos.VidStaticInit({.videos = {"vid_frog"},
                        .owners = {"rm_pond", "zz_reeds"},
                        .sounds = {"aud_frog"},
                        .delay = {1, 1},
                        .when = {"opn_pond"},
                        .until = {"use_fly"}});
  videos.VidStaticInitAll();
  Place(Step::kOpen, "rm_pond");
  EXPECT_EQ(State(), VideoState::kStopped);  // not yet
  Done("opn_pond");
  // The event alone isn't shown to start anything; the place is opened again to have the condition
  // looked at.
  Place(Step::kOpen, "rm_pond");
  EXPECT_EQ(State(), VideoState::kPlaying);

  Pass(1);
  Place(Step::kPreOpen, "zz_reeds");  // a zone lies over it
  const double frame = scene["vid_frog"].frame;
  Pass(5);
  // A zone over the room holds the film at its frame, and closing it goes on from there: 1 s
  // played before and 0.9 s after leave it just short of its 2 s.
  EXPECT_EQ(scene["vid_frog"].frame, frame);
  Place(Step::kClose, "zz_reeds");
  Pass(0.9);
  EXPECT_EQ(State(), VideoState::kPlaying);
  Pass(0.2);
  EXPECT_EQ(State(), VideoState::kEnded);  // and a second's rest
  Place(Step::kPreClose, "rm_pond");
  Pass(5);
  // The rest is long over, but while the room is closed no new run may start.
  EXPECT_EQ(State(), VideoState::kEnded);
  Place(Step::kOpen, "rm_pond");
  EXPECT_EQ(State(), VideoState::kPlaying);
  // One sound for each run, also when the first was interrupted by the zone.
  EXPECT_EQ(engine.audio.Started("aud_frog"), 2);

  Done("use_fly");
  Pass(5);
  // The event that ends the film lets the current run finish and prevents the next one.
  EXPECT_EQ(State(), VideoState::kEnded);
  videos.VidStaticShow("vid_frog", 0);  // by hand it plays whatever was done
  EXPECT_EQ(State(), VideoState::kPlaying);
  videos.VidStaticHide("vid_frog", 0);
  Pass(0.1);
  EXPECT_EQ(State(), VideoState::kPaused);
  EXPECT_EQ(scene["vid_frog"].alp, 0);
}

TEST_F(StaticVideosTest, RunThatIsStartedByHandLeavesNothingOfTheOneBefore) {
  const std::string croak = Sounds::Path("aud_frog");
  // Shorter than the film of 2 s, so there is a time when the run still goes on but its sound is
  // over.
  engine.assets.sounds[croak] = 1.5;
  videos.VidStaticInit({.videos = {"vid_frog"},
                        .owners = {"rm_pond", "zz_reeds"},
                        .sounds = {"aud_frog"},
                        .delay = {1, 1}});
  videos.VidStaticInitAll();
  Place(Step::kOpen, "rm_pond");
  Pass(0.1);
  videos.VidStaticHide("vid_frog", 0);  // in the middle of its sound
  videos.VidStaticShow("vid_frog", 0);
  Pass(1.7);
  Place(Step::kPreOpen, "zz_reeds");
  Place(Step::kClose, "zz_reeds");
  // The sound of the second run ended after 1.5 s. Closing the zone must not take up the first
  // run's sound, which was cut off after 0.1 s.
  EXPECT_FALSE(engine.audio.Playing(croak));

  Pass(0.8);
  ASSERT_EQ(State(), VideoState::kEnded);
  videos.VidStaticShow("vid_frog", 0);  // in the middle of its rest
  Pass(1.9);
  // The film was shown again half a second into its rest. If that rest still counted, it would end
  // within these 1.9 s and start a fourth sound.
  EXPECT_EQ(engine.audio.Started("aud_frog"), 3);
}

TEST_F(StaticVideosTest, WhatIsShownByHandIsNotStoppedForGoodByAZone) {
  videos.VidStaticInit(
      {.videos = {"vid_frog"}, .owners = {"rm_pond", "zz_reeds"}, .when = {"opn_pond"}});
  videos.VidStaticInitAll();
  videos.VidStaticShow("vid_frog", 0);
  Place(Step::kPreOpen, "zz_reeds");
  // The event that allows the film isn't done, yet closing the zone must let it go on, since it
  // was shown by hand.
  Place(Step::kClose, "zz_reeds");
  EXPECT_EQ(State(), VideoState::kPlaying);
}

/// As around a creature's attack, which is a film of its own.
TEST_F(StaticVideosTest, NoFrameLacksBothFilmsWhereOneFollowsAnother) {
  videos.VidStaticInit({.videos = {"vid_frog"}, .owners = {"rm_pond"}});
  videos.VidStaticShow("vid_frog", 0);
  Object& leap = scene["vid_frog_blinks"];
  // The steps that change films wait for nothing in between, so hiding one and attaching the other
  // fall into the same frame, and so does the way back.
  Perform(game, {Then([&] { videos.VidStaticHide("vid_frog", 0); }), Attach(leap.name(), "rm_pond"),
                 Film(leap.name()), Then([&] {
                   videos.VidStaticShow("vid_frog", 0);
                   leap.Detach();
                 })});
  int leaping = 0;
  for (int frame = 0; frame < 150; ++frame) {
    // Exactly one of the two must be visible: both together fail as well as neither.
    EXPECT_NE(leap.Lives(), scene["vid_frog"].alp == 1) << frame;
    leaping += leap.Lives();
    Pass(1.0 / 60);
  }
  // The film lasts 2 s, which is 120 frames of the 150 watched; the rest belong to the frog.
  EXPECT_EQ(leaping, 120);
}

TEST_F(StaticVideosTest, VariantsTakeEachOthersPlace) {
  // Taken out of the room first, so that its presence below comes from opening the place and not
  // from the fixture.
  scene["vid_frog"].Detach();
  videos.VidStaticInit({.videos = {"vid_frog", "vid_frog_blinks"}, .owners = {"rm_pond"}});
  videos.VidStaticInitAll();
  Place(Step::kPreOpen, "rm_pond");
  EXPECT_TRUE(scene["vid_frog"].Lives());  // the first comes first, with the place
  Place(Step::kOpen, "rm_pond");
  EXPECT_TRUE(scene["vid_frog"].Lives());
  std::set<std::string> seen;
  // Each variant lasts 2 s, so every step reaches the next run, and 40 of them leave room for both
  // to turn up.
  for (int i = 0; i < 40; ++i) {
    EXPECT_NE(scene["vid_frog"].Lives(), scene["vid_frog_blinks"].Lives());
    seen.insert(scene["vid_frog"].Lives() ? "vid_frog" : "vid_frog_blinks");
    Pass(2);
  }
  EXPECT_EQ(seen.size(), 2u);

  // The name of the first film stands for the whole group: whichever variant is there at the
  // moment has to go.
  videos.VidStaticDetach("vid_frog");
  EXPECT_FALSE(scene["vid_frog"].Lives() || scene["vid_frog_blinks"].Lives());
  videos.VidStaticAttach("vid_frog");
  EXPECT_TRUE(scene["vid_frog"].Lives() || scene["vid_frog_blinks"].Lives());
  videos.VidStaticShow("vid_toad");  // nobody knows it
}

}  // namespace static_videos_test
}  // namespace game
