/*
 * Drives a real window through SDL's dummy drivers and checks how it maps pixels to the scene,
 * passes on keys and shuts down. A test hands Run a queue of steps; Next puts one at a time on the
 * timeline, and the window's own loop carries them out. Steps push SDL events or resize the
 * window, and an empty step between cause and check gives the loop a turn to handle them. When the
 * queue is empty a quit event ends the loop, so Run returns and the test's locals may be captured
 * by reference.
 */
#include "platform/host/window.h"

#include <csignal>
#include <deque>

#include "tests/unit/support/stage.h"

namespace engine {
namespace window_test {

/// A window that nobody sees, and a player who does one thing in each frame and then closes it.
class WindowTest : public Stage {
 protected:
  WindowTest() {
    // SDL reads the driver names when it starts up, so they must be set before the window is made.
    // That is why window_ is an optional filled in the body.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    window_.emplace(engine, "Test");
  }
  ~WindowTest() override {
    window_.reset();
    SDL_Quit();
  }

  void Run(std::deque<Callback> steps) {
    steps_ = std::move(steps);
    Next();
    window_->Run();
  }
  static void Push(SDL_Event event) { SDL_PushEvent(&event); }
  static SDL_Window* Opened() {
    SDL_Window* window = nullptr;
    // A test may open a second window, so the id isn't taken to be 1. With no window open this
    // loop would not end.
    for (Uint32 id = 1; !window; ++id) window = SDL_GetWindowFromID(id);
    return window;
  }
  static void Resize(int w, int h) { SDL_SetWindowSize(Opened(), w, h); }
  static bool Lit(int x, int y) {
    const SDL_Rect pixel{x, y, 1, 1};
    Uint32 colour = 0;
    SDL_RenderReadPixels(SDL_GetRenderer(Opened()), &pixel, SDL_PIXELFORMAT_RGB888, &colour, 4);
    return colour != 0;
  }
  static void Click(int x, int y) {
    for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
      Push({.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y}});
    }
  }

  std::optional<Window> window_;

 private:
  // Each step queues its successor after it has run, which keeps them in order and in separate
  // turns. The step is popped after the call, because the deque owns the callable that is running.
  void Next() {
    timeline.Soon([this] {
      if (steps_.empty()) return Push({.type = SDL_QUIT});
      steps_.front()();
      steps_.pop_front();
      Next();
    });
  }

  std::deque<Callback> steps_;
};

TEST_F(WindowTest, TheFieldFollowsTheShapeOfTheWindowAndThePointerStaysOnIt) {
  // The scene is 768 high and 1024 to 1366 wide around x 512. At 683x384 the scale is 0.5, so
  // pixel 0 lies 341.5 / 0.5 = 683 left of 512, at -171. At 512x584 the field fills 384 pixels
  // between bars of 100; pixel 580 is below it and is held at 767.
  const struct {
    int w, h, x, y;
    double width;
    Point at;
  } cases[] = {
      {683, 384, 0, 192, 1366, {-171, 384}},      // wide
      {600, 384, 300, 96, 1200, {512, 192}},      // between
      {1920, 1080, 1410, 270, 1366, {832, 192}},  // not quite as wide as 1366
      {512, 384, 256, 192, 1024, {512, 384}},     // narrow
      {512, 584, 256, 580, 1024, {512, 767}},     // in the bar below the field
      {883, 384, 5, 192, 1366, {-171, 384}},      // in the bar beside it
  };
  std::deque<Callback> steps;
  for (const auto& each : cases) {
    // The steps run after this loop has ended; what they refer to is the array of cases, which
    // lives until Run returns.
    steps.push_back([&] { Resize(each.w, each.h); });
    steps.push_back([] {});
    steps.push_back([&] { Click(each.x, each.y); });
    steps.push_back([&] {
      EXPECT_EQ(scene.width(), each.width) << each.w;
      EXPECT_EQ(input.cursor(), each.at) << each.w;
    });
  }
  Run(steps);
}

TEST_F(WindowTest, RoundingLeavesNoBlackEdge) {
  engine.assets.pictures["plate"] = {{1366, 768}, "#ff0000"};
  Object& plate = Make("plate", Kind::kSprite, "plate");
  plate.pos_x = 512;
  plate.pos_y = 384;
  std::deque<Callback> steps;
  // At 854x480 the scale is 0.625 and the plate comes to 853.75 pixels, a fraction short of the
  // last column. The list of sizes is gone when the steps run, so they copy w and h.
  for (const auto& [w, h] : {std::pair{1920, 1080}, {1440, 900}, {854, 480}, {1023, 768}}) {
    steps.push_back([=] { Resize(w, h); });
    steps.push_back([] {});
    steps.push_back([=] { EXPECT_TRUE(Lit(0, 0) && Lit(w - 1, h - 1)) << w; });
  }
  Run(steps);
}

TEST_F(WindowTest, WhatIsInTheHandGoesHomeWhenTheFieldMovesUnderThePointer) {
  Object& stone = Make("stone", {512, 384});
  stone.candrag = true;
  // At 1366x768 the scale is 1 and pixel 683 is x 512, where the stone lies. Halving the window
  // changes what the resting pointer points at, and the hand must be empty afterwards.
  Run({[] { Resize(1366, 768); }, [] {}, [] { Click(683, 384); },
       [&] { EXPECT_EQ(input.dragged(), &stone); }, [] { Resize(683, 384); }, [] {},
       [&] {
         EXPECT_EQ(input.dragged(), nullptr);
         EXPECT_EQ(stone.ScenePosition(), (Point{512, 384}));
       }});
}

TEST_F(WindowTest, AltIsAKeyUnlessTheWindowAnswersToItsCombination) {
  engine.machine.developer = true;
  std::vector<int> heard;
  const auto keys = engine.messages.Subscribe(
      "Event_Developer_Key", [&](Value& record) { heard.push_back(record["key"].get<int>()); });
  const auto press = [](SDL_Keycode key, int modifier) {
    return [=] {
      Push({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = key, .mod = Uint16(modifier)}}});
    };
  };
  const Callback alt = press(SDLK_LALT, KMOD_LALT);
  const Callback release = [] { Push({.key = {.type = SDL_KEYUP, .keysym = {.sym = SDLK_LALT}}}); };
  // Alt is heard as 18, but not when F1 or Return follows while it is held. The same press of Alt
  // begins all four cases, so the answer depends on what comes after it.
  const struct {
    std::deque<Callback> steps;
    std::vector<int> heard;
  } cases[] = {{{alt, release, press(SDLK_1, 0)}, {18, '1'}},
               {{alt, press(SDLK_1, KMOD_LALT), release}, {18, '1'}},
               {{alt, press(SDLK_F1, KMOD_LALT), release, press(SDLK_1, 0)}, {'1'}},
               {{alt, press(SDLK_RETURN, KMOD_LALT), release, press(SDLK_1, 0)}, {'1'}}};
  std::deque<Callback> steps;
  for (const auto& each : cases) {
    steps.insert(steps.end(), each.steps.begin(), each.steps.end());
    steps.push_back([] {});
    // The exchange also empties the list, so that a case doesn't see the keys of the one before.
    steps.push_back([&] { EXPECT_EQ(std::exchange(heard, {}), each.heard); });
  }
  Run(steps);
}

TEST_F(WindowTest, EndsInOrderAndSavesAlsoWhenItsTerminalIsClosed) {
  engine.profiles.Add("Player");
  engine.profiles.Own();
  // The word is written while the window is closing, so it reaches the disk only if saving comes
  // after this message. A second Profiles reads it back from the folder.
  const auto closing = engine.messages.Subscribe(
      "Event_Application_Closing", [&](Value&) { engine.profiles.table["last"] = "word"; });
  Run({[] { std::raise(SIGHUP); }, [] {}, [] { ADD_FAILURE() << "it still runs"; }});

  Profiles stored(engine.options.saves / "profiles", engine.writer, engine.log);
  ASSERT_TRUE(stored.LoadTable());
  EXPECT_EQ(stored.table["last"], "word");
}

TEST_F(WindowTest, GoesOnWithoutItsTerminalWhenNohupHasStartedIt) {
  // The fixture's window was made while SIGHUP had its default action. It is replaced by one that
  // finds the signal ignored from the start, as under nohup.
  window_.reset();
  std::signal(SIGHUP, SIG_IGN);
  window_.emplace(engine, "Test");
  bool runs = false;
  Run({[] { std::raise(SIGHUP); }, [] {}, [&] { runs = true; }});
  EXPECT_TRUE(runs);
  window_.reset();
  // The action of a signal belongs to the whole process and would otherwise carry over into later
  // tests.
  std::signal(SIGHUP, SIG_DFL);
}

}  // namespace window_test
}  // namespace engine
