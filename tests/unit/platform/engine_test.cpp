/*
 * Checks how the engine takes a program through reloads, messages, reports from the host and
 * closing. The tests run on a stage that supplies the engine with its scene, input and timeline.
 * Callbacks leave words with Note, and Said returns them in order and starts empty again, so a
 * single comparison shows what ran, how often and in which sequence.
 */
#include "platform/engine.h"

#include <stdexcept>

#include "tests/unit/support/stage.h"

namespace engine {
namespace engine_test {

using EngineTest = Stage;

TEST_F(EngineTest, AReloadComesLastAndLeavesNothingBehind) {
  struct Level {
    Subscription level, run;
  };
  std::unique_ptr<Level> level;
  const auto listen = [&](Lifetime lifetime, const char* what) {
    return engine.messages.Subscribe(
        "Event", [this, what](Value&) { Note(what); }, lifetime);
  };
  // Lives as long as the run, so it has to answer after the reload as well, unlike the
  // subscription held by the level.
  const Subscription run = listen(Lifetime::kRun, "run");
  engine.Launch({
      .tear_down =
          [&] {
            Note("torn down");
            // What is started on the way out must not reach the next level.
            engine.audio.Play({.path = "late", .end = [this] { Note("late sound"); }});
            timeline.Soon([this] { Note("late callback"); });
            // The old level goes before start builds the next one, so its subscription ends first.
            level.reset();
          },
      .start =
          [&](const std::optional<StartRequest>& request) {
            Value answer = Value::object();
            engine.messages.Send("Request_Level_IsLoading", answer);
            EXPECT_EQ(answer["loading"], 1);
            EXPECT_FALSE(scene.Exists("lamp"));
            // "level" with the parameter "5" is noted as "level5"; without a parameter a dash
            // follows, and without a request the word is "launch".
            Note(request ? request->chapter + request->parameter.value_or("-") : "launch");
            level = std::make_unique<Level>();
            level->level = listen(Lifetime::kLevel, "level");
            engine.LoadCursor("hand", 4);
          },
  });
  // Even the first start begins with a tear-down, so that function has to cope with having no
  // level yet.
  EXPECT_EQ(Said(), "torn down launch");
  engine.messages.Send("Event");
  EXPECT_EQ(Said(), "run level");

  Object& lamp = Make("lamp", {100, 100});
  lamp.candrag = true;
  lamp.on_drop = [this](const Pointer&) { Note("drop"); };
  // From here on a drag, a trip, a looping song, a pause and an animation are all left unfinished,
  // to see that none of them outlives the reload.
  input.Press({100, 100});
  engine.transporter.Move(Transporter::Trip::kSceneToInventory, Make("item"), lamp,
                          [this] { Note("arrived"); });
  engine.audio.Play({.path = "song", .loop = true});
  engine.PauseLevel(true);
  scene.interface_hub().Animate("pos_x", {{0, 0, 0}, {0.2, 0, 5}}, [this] { Note("animated"); });
  engine.profiles.table["seen"] = true;
  timeline.Soon([&] {
    // A request made inside a callback only takes note: the rest of this callback and the next one
    // still run before anything is torn down.
    engine.RequestReload({"menu", std::nullopt});
    engine.RequestReload({"level", "5"});  // replaces the first
    Note("goes on");
  });
  timeline.Soon([this] { Note("still called"); });
  engine.Update(0.1);
  EXPECT_EQ(Said(), "goes on still called torn down level5");
  EXPECT_FALSE(engine.level_paused());
  EXPECT_TRUE(scene.level().active);
  EXPECT_FALSE(engine.audio.Playing("song"));
  EXPECT_FALSE(engine.audio.Playing("late"));
  // The new start has already loaded one cursor, so this is the second and gets 1.
  EXPECT_EQ(engine.LoadCursor("eye", 2), 1);  // numbered anew
  EXPECT_EQ(engine.profiles.table["seen"], true);
  EXPECT_FALSE(engine.loading());

  // Lets go of a lamp that no longer exists, then waits well past the 0.2 seconds of the
  // animation; no old callback may answer.
  input.Release({100, 100});
  Pass(2);
  EXPECT_EQ(Said(), "");
  engine.messages.Send("Event");
  EXPECT_EQ(Said(), "run level");
}

TEST_F(EngineTest, MessagesArriveInTheirOrderWhateverReceiversDo) {
  Messages messages;
  Subscription one, two, three, late;
  const auto note = [this](const char* what) { return [this, what](Value&) { Note(what); }; };
  one = messages.Subscribe("Event", [&](Value& record) {
    Note("one");
    if (record["depth"] == 1) return;
    record["answer"] = 42;
    // The inner sending runs to its end before the outer goes on: one, two and three hear it, and
    // one returns at once because of the depth.
    messages.Send("Event", {{"depth", 1}});
    // Two has heard the inner event but not yet the outer one, and must now miss it.
    two.Cancel();
    // Subscribed during a sending, so it is first called by the next one.
    late = messages.Subscribe("Event", note("late"));
    // The receiver gives up its own subscription while it runs; it touches nothing afterwards.
    one = {};
  });
  two = messages.Subscribe("Event", note("two"));
  three = messages.Subscribe("Event", note("three"));
  Value record = Value::object();
  messages.Send("Event", record);
  EXPECT_EQ(Said(), "one one two three three");
  EXPECT_EQ(record["answer"], 42);
  messages.Send("Event");
  EXPECT_EQ(Said(), "three late");

  three = messages.Subscribe("Event", [](Value&) { throw std::runtime_error("broken"); });
  EXPECT_THROW(messages.Send("Event"), std::runtime_error);
  // The exception removes nobody: late and the new three remain.
  EXPECT_EQ(messages.subscribers(), 2u);
  // Subscriptions made without a lifetime go with the level.
  messages.DropLevel();
  EXPECT_EQ(messages.subscribers(), 0u);
}

TEST_F(EngineTest, WhatTheHostReports) {
  Value last;
  std::vector<Subscription> subscriptions;
  for (const char* message : {"Event_Screen_Mode", "Event_Developer_Key", "Command_Level_Pause"}) {
    subscriptions.push_back(engine.messages.Subscribe(message, [&](Value& r) { last = r; }));
  }
  engine.Key(112);
  // Outside developer mode the key isn't passed on.
  EXPECT_TRUE(last.is_null());
  engine.machine.developer = true;
  engine.Key(112);
  EXPECT_EQ(last, Value({{"key", 112}}));
  engine.PauseLevel(true);
  EXPECT_EQ(last, Value({{"pause", 1}}));
  EXPECT_TRUE(engine.SetWideScreen(true));
  EXPECT_EQ(last, Value({{"togglewidescreen", true}}));
  EXPECT_EQ(engine.ScreenSize(), (Size{1366, 768}));
  engine.change_screen = [](bool, bool) { return false; };
  EXPECT_FALSE(engine.SetFullScreen(true));
  // When the host refuses, the call returns false, and a message with both modes off is sent all
  // the same.
  EXPECT_EQ(last, Value({{"togglefullscreen", false}, {"togglewidescreen", false}}));
  EXPECT_FALSE(engine.machine.full_screen);
  engine.loading_screen = true;
  engine.messages.Send("Command_Level_Loaded");
  EXPECT_FALSE(engine.loading_screen);
}

TEST_F(EngineTest, ClosingSavesOnceWhateverFails) {
  engine.profiles.Add("Player");
  engine.profiles.Own();
  const auto closing = engine.messages.Subscribe("Event_Application_Closing", [&](Value&) {
    Note("closing");
    engine.profiles.table["time"] = 5;
    // The change just made must reach the disk although the receiver fails after it.
    throw std::runtime_error("broken");
  });
  engine.Close();
  engine.Close();
  EXPECT_EQ(Said(), "closing");
  // A second set of profiles on the same folder shows what was really stored, not what the engine
  // still holds in memory.
  Profiles stored(folder.path() / "saves" / "profiles", engine.writer, engine.log);
  EXPECT_TRUE(stored.LoadTable());
  EXPECT_EQ(stored.table["time"], 5);
}

TEST_F(EngineTest, CursorsByNumber) {
  EXPECT_EQ(engine.cursor().system, 2);
  engine.ChooseCursor(engine.LoadCursor("", 0));
  EXPECT_EQ(engine.cursor().system, 0);
  // No cursor has this number, so the default, system cursor 2, comes back.
  engine.ChooseCursor(7);
  EXPECT_EQ(engine.cursor().system, 2);
}

}  // namespace engine_test
}  // namespace engine
