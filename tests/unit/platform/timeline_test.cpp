/*
 * Feeds time by hand to timers, key animations, frame functions, videos, sounds and emitters, and
 * checks when each ends and in which order the callbacks come. The fixture registers assets of
 * known length; a test starts something, moves time on with engine.Update or Pass, and compares
 * what the callbacks left through Note with Said, which also empties the notes. Two rules run
 * through the cases: a callback comes from an update and not from the call that started it, and it
 * belongs to the moment at which it was due, not to the end of the step.
 */
#include "platform/timeline.h"

#include <limits>
#include <stdexcept>

#include "tests/unit/support/stage.h"

namespace engine {
namespace timeline_test {

class TimelineTest : public Stage {
 protected:
  TimelineTest() {
    Animation guard;
    // Functions run at 60 frames a second, so 18 frames last 0.3 s. That puts the end of "nod"
    // shortly before those of the film at 0.32 s and the bell at 0.34 s.
    guard.functions["nod"] = {.frames = 18};
    guard.functions["sway"] = {.frames = 90, .loop = true};
    // Without frames the function is over as soon as it starts; its end must still wait for an
    // update.
    guard.functions["still"] = {.frames = 0};
    guard.functions["long"] = {.frames = 1500};
    engine.assets.animations["guard"] = guard;
    engine.assets.videos["film"] = {.seconds = 0.32};
    engine.assets.sounds["bell"] = 0.34;
  }
};

TEST_F(TimelineTest, ChainsEndOnTimeWhateverTheStep) {
  Object& clock = Make("tmr_clock", Kind::kTimer);
  // A step of 0.0137 does not divide 0.5, so ends fall inside steps. If a follower started at the
  // end of the step instead of at the due time, the error would grow over the 100 timers.
  for (const double step : {1.0 / 60, 0.1, 0.0137}) {
    const double start = timeline.now();
    int left = 100;
    double ended = 0;
    // The callback refers to itself to start the next timer, so it has to live until the Pass
    // calls below are over.
    const Callback next = [&] {
      // Inside a callback now() is the due time, which is why the sum comes to 50 s within a
      // millionth even with steps of 0.1.
      ended = timeline.now();
      if (--left > 0) clock.StartTimer(0.5, next);
    };
    clock.StartTimer(0.5, next);
    // One step short of 50 s, 99 timers have ended and the last one is still running.
    Pass(50 - step, step);
    EXPECT_EQ(left, 1) << step;
    Pass(2 * step, step);
    EXPECT_EQ(left, 0) << step;
    EXPECT_NEAR(ended - start, 50, 1e-6) << step;
  }
}

TEST_F(TimelineTest, EndsComeInTheOrderInWhichTheyWereDue) {
  const auto note = [this](const char* what) { return [this, what] { Note(what); }; };
  Make("tmr_late", Kind::kTimer).StartTimer(0.36, note("timer"));
  Make("spr", {}).Animate("alp", {{0, 0, 0}, {0.31, 0, 1}}, note("keys"));
  engine.audio.Play({.path = "bell", .end = note("sound")});
  Make("vid", Kind::kVideo, "film").PlayVideo(note("video"));
  Make("anm", Kind::kAnim, "guard").Play("nod", note("frames"));
  // Due at 0.3 s just like "nod", which was started earlier and therefore comes first.
  Make("tmr_same", Kind::kTimer).StartTimer(0.3, note("same"));
  engine.Update(0.25);
  EXPECT_EQ(Said(), "");
  // This single step runs from 0.25 to 0.5 s and holds all six ends, so their order must come from
  // the due times: 0.3 twice, then 0.31, 0.32, 0.34 and 0.36. The order of starting was quite
  // different.
  engine.Update(0.25);
  EXPECT_EQ(Said(), "frames same keys video sound timer");
}

TEST_F(TimelineTest, NothingCallsBackInsideTheCallThatStartsIt) {
  // Each of these has no usable length, be it zero, NaN, infinite, without keys or frames, on an
  // unknown channel or on an object that does not exist. Code that waits for the end would hang if
  // the callback were dropped, so it must still come exactly once, with the next update.
  const std::pair<const char*, std::function<void(Callback)>> starts[] = {
      {"timer", [&](Callback end) { Make("tmr", Kind::kTimer).StartTimer(0, end); }},
      {"no time", [&](Callback end) { Make("tmr", Kind::kTimer).StartTimer(0.0 / 0.0, end); }},
      {"keys",
       [&](Callback end) {
         Make("spr").Animate(8, {{0, 0, 1}, {0, 0, 1}}, end);
       }},
      {"no keys", [&](Callback end) { Make("spr").Animate(8, {}, end); }},
      {"keys without end",
       [&](Callback end) {
         constexpr double kInfinity = std::numeric_limits<double>::infinity();
         Make("spr").Animate(8, {{0, 0, 1}, {kInfinity, 0, 1}, {0.0 / 0.0, 0, 1}}, end);
       }},
      {"unknown channel",
       [&](Callback end) {
         Make("spr").Animate(2, {{0, 0, 1}}, end);
       }},
      {"frames", [&](Callback end) { Make("anm", Kind::kAnim, "guard").Play("still", end); }},
      {"missing object", [&](Callback end) { scene["anm_gone"].Play("nod", end); }},
      {"missing timer", [&](Callback end) { scene["tmr_gone"].StartTimer(9, end); }},
  };
  for (const auto& [name, start] : starts) {
    // From outside, and from a callback in the middle of an update.
    int calls = 0;
    start([&] { ++calls; });
    EXPECT_EQ(calls, 0) << name;
    engine.Update(0.02);
    EXPECT_EQ(calls, 1) << name;
    timeline.Soon([&, start = start] { start([&] { ++calls; }); });
    // This update runs the callback given to Soon, which starts the thing. Its end belongs to the
    // next update, so the count stays at 1 here, then becomes 2 and stays there.
    engine.Update(0.02);
    EXPECT_EQ(calls, 1) << name;
    engine.Update(0.02);
    EXPECT_EQ(calls, 2) << name;
    engine.Update(0.02);
    EXPECT_EQ(calls, 2) << name;
    // The names must be free for the next case. No case makes all three objects, so deleting one
    // that is missing has to do no harm.
    for (const char* object : {"tmr", "spr", "anm"}) scene[object].Delete();
  }
  // The missing object was used twice, from outside and from a callback, but is reported once.
  EXPECT_EQ(engine.log.Count("anm_gone"), 1);
}

TEST_F(TimelineTest, WhatIsStoppedInTheSameUpdateNeverCallsBack) {
  const Callback never = [this] { Note("called"); };
  // Channel 8 and the name "alp" mean the same channel, so what was started by number can be
  // stopped or replaced by name. Deleting the parent takes the sprite along.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"stop", [&] { scene["spr"].StopAnimation(8); }},
      {"stop by name", [&] { scene["spr"].StopAnimation("alp"); }},
      {"replace",
       [&] {
         scene["spr"].Animate("alp", {{0, 0, 0}, {9, 0, 1}});
       }},
      {"delete", [&] { scene["spr"].Delete(); }},
      {"delete the parent", [&] { scene["obj"].Delete(); }},
  };
  for (const auto& [name, way] : ways) {
    Make("obj");
    Make("spr", {}, {}, "obj").Animate(8, {{0, 0, 0}, {0.015, 0, 1}}, never);
    // The timer is due at 0.01 s and the keys at 0.015 s. Where one step covers both, the keys'
    // end already lies within the step when the timer stops it, and must still be dropped.
    Make("tmr", Kind::kTimer).StartTimer(0.01, way);
    Pass(1);
    EXPECT_EQ(Said(), "") << name;
    scene["obj"].Delete();
    scene["tmr"].Delete();
  }

  Object& timer = Make("tmr", Kind::kTimer);
  Object& video = Make("vid", Kind::kVideo, "film");
  // Both the film and the second timer would end at 0.32 s, within the same update of 0.4 s that
  // pauses them at 0.31 s.
  timer.StartTimer(0.31, [&] {
    video.PauseVideo();
    scene["tmr_two"].PauseTimer(true);
  });
  Make("tmr_two", Kind::kTimer).StartTimer(0.32, never);
  video.PlayVideo(never);
  engine.Update(0.4);
  Pass(1);
  EXPECT_EQ(Said(), "");
  // The pause counts from 0.31 s, not from the end of that long step, so 0.01 s is left for each
  // and one short update ends both.
  video.ResumeVideo();
  scene["tmr_two"].PauseTimer(false);
  engine.Update(0.01);
  EXPECT_EQ(Said(), "called called");
}

TEST_F(TimelineTest, TimeStandsStillWhereTheSceneDoes) {
  // Three ways to halt a room: make it inactive, take it out of the scene, or pause the level. The
  // widget hangs under interface_hub and must run on in each case.
  const std::pair<std::function<void()>, std::function<void()>> pauses[] = {
      {[&] { scene["rm"].active = false; }, [&] { scene["rm"].active = true; }},
      {[&] { scene["rm"].Detach(); }, [&] { scene["rm"].AttachTo("level_root"); }},
      {[&] { engine.PauseLevel(true); }, [&] { engine.PauseLevel(false); }},
  };
  for (const auto& [pause, resume] : pauses) {
    Make("rm");
    Object& lamp = Make("spr", {}, {}, "rm");
    lamp.Animate("pos_x", {{0, 0, 0}, {1, 0, 100}}, [&] { Note("lamp"); });
    Object& widget = Make("int", {}, {}, "interface_hub");
    widget.Animate("pos_x", {{0, 0, 0}, {1, 0, 100}}, [&] { Note("widget"); });
    Pass(0.5);
    pause();
    Pass(10);
    EXPECT_NEAR(lamp.pos_x, 50, 0.01);
    EXPECT_EQ(Said(), "widget");
    resume();
    // The lamp had run 0.5 s before the pause; 0.45 s more brings it to 0.95 of its 1 s, and the
    // next 0.1 s ends it. The 10 s in between must not count.
    Pass(0.45);
    EXPECT_EQ(Said(), "");
    Pass(0.1);
    EXPECT_EQ(Said(), "lamp");
    scene["rm"].Delete();
    widget.Delete();
  }
}

TEST_F(TimelineTest, NobodyWaitsForWhatIsOutOfSight) {
  Object &lamp = Make("spr"), &film = Make("vid", Kind::kVideo, "film"),
         &guard = Make("anm", Kind::kAnim, "guard"), &timer = Make("tmr", Kind::kTimer);
  // For detached objects, animations, films and functions jump to their end with the next update,
  // so a story that waits for them goes on. A timer does not: it stands still and stays silent
  // even after 2 s.
  for (Object* each : {&lamp, &film, &guard, &timer}) each->Detach();
  lamp.Animate("pos_x", {{0, 0, 0}, {1, 0, 100}}, [&] { Note("lamp"); });
  film.PlayVideo([&] { Note("film"); });
  guard.Play("nod", [&] { Note("guard"); });
  timer.StartTimer(1, [&] { Note("never"); });
  EXPECT_EQ(Said(), "");
  engine.Update(0.01);
  EXPECT_EQ(Said(), "lamp film guard");
  EXPECT_EQ(lamp.pos_x, 100);
  EXPECT_EQ(film.video(), VideoState::kEnded);
  EXPECT_EQ(guard.frame, 18);
  Pass(2);
  EXPECT_EQ(Said(), "");

  // What is replaced or deleted before that update loses its callback here too.
  guard.Play("nod", [&] { Note("replaced"); });
  guard.Play("nod", [&] { Note("guard"); });
  film.PlayVideo([&] { Note("deleted"); });
  film.Delete();
  engine.Update(0.01);
  EXPECT_EQ(Said(), "guard");
}

TEST_F(TimelineTest, KeysGiveTheirValuesAtTheirTimes) {
  struct Case {
    const char* name;
    std::vector<Key> keys;
    std::vector<std::pair<double, double>> values;  // at a time
  };
  // The second number of a key picks the curve of the stretch that leads to it: 0 is a line, 1
  // gives 0.25 at half time, 2 gives 0.75, and 3 gives 0.15625 at a quarter. For the first key it
  // has no effect, as no stretch leads there.
  const Case cases[] = {
      {"line", {{0, 3, 10}, {1, 0, 20}}, {{0, 10}, {0.5, 15}, {1, 20}, {2, 20}}},
      {"starts softly", {{0, 0, 0}, {1, 1, 1}}, {{0.5, 0.25}, {1, 1}}},
      {"ends softly", {{0, 0, 0}, {1, 2, 1}}, {{0.5, 0.75}, {1, 1}}},
      {"both", {{0, 0, 0}, {1, 3, 1}}, {{0.25, 0.15625}, {0.5, 0.5}, {1, 1}}},
      {"late first key", {{0.5, 0, 7}, {1, 0, 9}}, {{0, 7}, {0.25, 7}, {0.75, 8}}},
      {"out of order", {{0, 0, 0}, {1, 0, 10}, {0.5, 0, 20}, {2, 0, 30}}, {{0.5, 5}, {1.5, 25}}},
      {"one moment", {{0, 0, 0}, {0.5, 0, 1}, {0.5, 0, 5}, {1, 0, 6}}, {{0.5, 5}, {0.75, 5.5}}},
  };
  for (const Case& c : cases) {
    Object& lamp = Make("spr");
    lamp.Animate("pos_x", c.keys);
    double time = 0;
    for (const auto& [at, value] : c.values) {
      // No update runs for time 0, so Animate itself must have set the first value.
      if (at > time) engine.Update(at - time);
      time = at;
      EXPECT_NEAR(lamp.pos_x, value, 1e-9) << c.name << " at " << at;
    }
    lamp.Delete();
  }

  Object& lamp = Make("spr");
  lamp.Animate(
      0, {{0, 0, 0}, {1, 0, 10}}, [&] { Note("never"); }, true);
  lamp.Animate(3, {{0, 0, 5, 6}, {0.5, 0, 5, 6}});  // both write pos_x: the later one wins
  engine.Update(0.25);
  EXPECT_EQ((Point{lamp.pos_x, lamp.pos_y}), (Point{5, 6}));
  engine.Update(0.25);
  // The shorter animation ended at 0.5 s, so the loop below it shows again. In total 1.75 s have
  // passed, which is 0.75 into its second round: 7.5. A loop never reports an end.
  engine.Update(1.25);
  EXPECT_NEAR(lamp.pos_x, 7.5, 1e-9);  // in the second round of the loop
  EXPECT_EQ(Said(), "");
}

TEST_F(TimelineTest, FunctionsRunTheirFramesAndRestOnTheLast) {
  Object& guard = Make("anm", Kind::kAnim, "guard");
  guard.frame = 5;
  // When the end is reported the function counts as over already, so a callback may look at
  // playing() or start the next one.
  guard.Play("nod", [&] { Note(guard.playing() ? "playing" : "at rest"); });
  EXPECT_EQ(guard.frame, 0);
  EXPECT_TRUE(guard.playing());
  engine.Update(0.1);
  EXPECT_NEAR(guard.frame, 6, 1e-9);
  Pass(0.3);
  EXPECT_EQ(guard.frame, 18);
  EXPECT_EQ(Said(), "at rest");

  guard.Play("sway", [&] { Note("never"); });
  // 2 s are 120 frames; a loop of 90 wraps that to 30.
  engine.Update(2);
  EXPECT_NEAR(guard.frame, 30, 1e-9);
  EXPECT_TRUE(guard.playing());
  guard.frame = 12;  // it goes on from there
  engine.Update(0.1);
  EXPECT_NEAR(guard.frame, 18, 1e-9);
  guard.Play("nod");
  EXPECT_EQ(Said(), "");

  // Outside the range a plain function is held at 0 or its last frame, while a loop wraps 100 to
  // 10. 999 asks for the last frame: it gives 1500 in "long", although frame 999 exists there, and
  // 90 in "sway", where wrapping would give 9.
  const std::tuple<const char*, double, double> frames[] = {
      {"nod", 999, 18},  {"nod", 20, 18},   {"nod", 7.5, 7.5},  {"nod", -1, 0},
      {"sway", 100, 10}, {"sway", 999, 90}, {"long", 999, 1500}};
  for (const auto& [function, asked, shown] : frames) {
    guard.Show(function, asked);
    EXPECT_EQ(guard.frame, shown) << function << " " << asked;
    EXPECT_FALSE(guard.playing());
    // A frame written straight into the field stays as it is, but ShownFrame applies the same
    // limits to it.
    guard.frame = asked;
    EXPECT_EQ(guard.ShownFrame(), shown) << function << " " << asked;
  }
}

TEST_F(TimelineTest, VideosReportTheirState) {
  Object& video = Make("vid", Kind::kVideo, "film");
  // The steps build on one another, each starting from the state that the one before left. Frames
  // count 60 a second, so the film of 0.32 s ends at 19.2; resumed at frame 12 it has 0.12 s left,
  // less than the 0.2 s that follow.
  const std::tuple<const char*, std::function<void()>, VideoState, double> steps[] = {
      {"resume unplayed", [&] { video.ResumeVideo(); }, VideoState::kStopped, 0},
      {"play", [&] { video.PlayVideo([&] { Note("end"); }); }, VideoState::kPlaying, 0},
      {"run", [&] { engine.Update(0.1); }, VideoState::kPlaying, 6},
      {"pause", [&] { video.PauseVideo(); }, VideoState::kPaused, 6},
      {"wait", [&] { engine.Update(9); }, VideoState::kPaused, 6},
      {"seek", [&] { video.SeekVideo(12); }, VideoState::kPaused, 12},
      {"resume", [&] { video.ResumeVideo(); }, VideoState::kPlaying, 12},
      {"end", [&] { engine.Update(0.2); }, VideoState::kEnded, 19.2},
      {"resume ended", [&] { video.ResumeVideo(); }, VideoState::kEnded, 19.2},
      {"stop", [&] { video.StopVideo(); }, VideoState::kStopped, 0},
      {"seek stopped", [&] { video.SeekVideo(-3); }, VideoState::kStopped, 0},
  };
  for (const auto& [name, step, state, frame] : steps) {
    step();
    EXPECT_EQ(video.video(), state) << name;
    EXPECT_NEAR(video.frame, frame, 1e-9) << name;
  }
  EXPECT_EQ(Said(), "end");
}

TEST_F(TimelineTest, StoppedEmittersLetTheirParticlesLive) {
  engine.assets.particles["dust"].life = 2;
  Object& dust = Make("fx", Kind::kEmitter, "dust");
  dust.StartEmitter();
  Pass(5);
  dust.StopEmitter();
  EXPECT_FALSE(dust.playing());
  Pass(1);
  // The particles live 2 s, so after the stop the age goes on counting, 5 + 1 = 6. After 2.1 s the
  // last one is gone and the age falls back to 0.
  EXPECT_NEAR(dust.emitter_stopped(), 1, 1e-6);
  EXPECT_NEAR(dust.emitter_age(), 6, 1e-6);
  Pass(1.1);
  EXPECT_EQ(dust.emitter_age(), 0);
  dust.StartEmitter();
  dust.StopEmitter(true);
  EXPECT_EQ(timeline.running(), 1u);  // swept with the next update
  engine.Update(0);
  EXPECT_EQ(timeline.running(), 0u);
}

TEST_F(TimelineTest, AFaultInACallbackStopsNothingElse) {
  // The listener for faults throws as well, so a fault while reporting a fault is covered too.
  // What is thrown without being a std::exception is reported as "an unknown fault".
  const auto heard = engine.messages.Subscribe("Event_Logic_Error", [&](Value& record) {
    Note(record["error"]["text"].get<std::string>());
    throw std::runtime_error("while logging");
  });
  timeline.Soon([] { throw std::runtime_error("broken"); });
  timeline.Soon([] { throw 7; });
  timeline.Soon([&] { Note("next"); });
  engine.Update(0.1);
  EXPECT_EQ(Said(), "broken an unknown fault next");
  // The faults must not cost any time either: the whole step has passed.
  EXPECT_NEAR(timeline.now(), 0.1, 1e-9);
}

}  // namespace timeline_test
}  // namespace engine
