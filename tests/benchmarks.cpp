// How long it takes what comes every frame, every chapter and every save:
//   cmake --build build/fast --target benchmarks && build/benchmarks
// Aims on one core: an update 0.1 ms, a hit test 0.02 ms, a scene file 10 ms, a save written and
// read 5 ms, the main chapter with everything done 100 ms, a hint 0.1 ms, a room change 5 ms, the
// bot's whole story 30 s, a minute of the workshop 50 ms, a picture without a graphics card 16 ms.
// On the tour: no frame above 33 ms, and 350 MB.
#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <chrono>
#include <thread>

#include "game/levels/common/hint/hint_button.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "platform/engine.h"
#include "platform/host/folders.h"
#include "platform/host/painter.h"
#include "platform/scene_file.h"
#include "tools/player/hint_follower.h"
#include "tools/player/session.h"
#include "tools/player/temp_folder.h"

namespace engine {
namespace {

constexpr int kRooms = 20, kThings = 100;

struct Stage {
  TempFolder folder;
  Engine engine{{.assets = folder.path() / "assets", .saves = folder.path() / "saves"}};
  Scene& scene = engine.scene;

  /// 2,000 live objects, each with a picture of its own.
  void Fill() {
    for (int i = 0; i < kRooms * kThings; ++i) {
      const std::string room = "rm_" + std::to_string(i / kThings);
      if (!scene.Exists(room)) scene.Create(room, Kind::kGroup).AttachTo(scene.level());
      Object& thing = scene.Create("spr_thing_" + std::to_string(i), Kind::kSprite);
      thing.res = "assets/levels/level/rooms/" + thing.name();
      engine.assets.pictures[thing.res].size = {40, 30};
      thing.pos_x = 20 + i * 37 % 960;
      thing.pos_y = 20 + i * 53 % 600;
      thing.AttachTo(room);
    }
  }
};

void Update(benchmark::State& state) {
  Stage stage;
  stage.Fill();
  for (int i = 0; i < 300; ++i) {
    Object& thing = stage.scene["spr_thing_" + std::to_string(i * 6)];
    thing.Animate("pos_xy", {{0, 0, 0, 0}, {1, 3, 100, 100}, {2, 3, 0, 0}}, {}, true);
  }
  stage.engine.input.Move({1000, 700});
  for (auto _ : state) stage.engine.Update(1.0 / 60);
}
BENCHMARK(Update)->Unit(benchmark::kMicrosecond);

void HitTest(benchmark::State& state) {
  Stage stage;
  stage.Fill();
  const Point nothing{1000, 700};
  if (stage.scene.Hit(nothing)) state.SkipWithError("something lies there");
  for (auto _ : state) benchmark::DoNotOptimize(stage.scene.Hit(nothing));
}
BENCHMARK(HitTest)->Unit(benchmark::kMicrosecond);

void LoadScene(benchmark::State& state) {
  Stage stage;
  std::string text = "<scene>\n";
  for (int i = 0; i < 1000; ++i) {
    const std::string n = std::to_string(i);
    if (i % kThings == 0) text += "<room name=\"rm_" + n + "\">\n";
    text += "<sprite name=\"spr_thing_" + n + "\" at=\"" + n +
            " 40\" size=\"80 60\" pos_z=\"0.5\"" +
            " input=\"-40 -30 80 60\" visible=\"0\" on_press=\"yard.Take('" + n + "')\"/>\n";
    if (i % kThings == kThings - 1) text += "</room>\n";
  }
  const std::string file = stage.folder.Write("assets/yard.xml", text + "</scene>\n");
  Module yard(stage.engine.modules, "yard");
  yard.AddOperation(MakeOperation("Take", std::function([](std::string) {})));
  for (auto _ : state) {
    if (LoadSceneFile(file, stage.engine).size() != 1000 / kThings) state.SkipWithError("faults");
    state.PauseTiming();
    stage.scene.Clear();
    stage.scene.Sweep();
    state.ResumeTiming();
  }
}
BENCHMARK(LoadScene)->Unit(benchmark::kMillisecond);

void SaveAndLoad(benchmark::State& state) {
  Stage stage;
  Profiles& profiles = stage.engine.profiles;
  profiles.Add("Player");
  profiles.Own();
  game::SaveTable save;
  for (int i = 0; i < 500; ++i) {
    game::Progress& progress = save.progress["std"].events["use_thing_" + std::to_string(i)];
    progress.start = true;
    progress.done = i % 2 == 0;
    progress.state = {{"cells", {1, 2, 3, i}}};
  }
  for (auto _ : state) {
    profiles.table = game::ToValue(save);
    profiles.SaveAll();
    profiles.Disown();
    std::vector<std::string> faults;
    if (!profiles.LoadTable() ||
        game::SaveTableFrom(profiles.table, faults).progress["std"].events.size() != 500) {
      state.SkipWithError("not what was saved");
    }
  }
}
BENCHMARK(SaveAndLoad)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine

namespace game {
namespace {

/// The main story just before this event.
struct At {
  explicit At(const std::string& event) {
    session.StartAt("level", event);
    session.hand().Wait(3);
  }
  tools::Session session{engine::AssetFolder()};
};

void LoadChapter(benchmark::State& state) {
  At end("clk_outro3");
  for (auto _ : state) end.session.StartChapter("level");
}
BENCHMARK(LoadChapter)->Unit(benchmark::kMillisecond);

void ShowHint(benchmark::State& state, const char* event) {
  At at(event);
  Game& game = at.session.game();
  for (auto _ : state) {
    state.PauseTiming();
    at.session.hand().Wait(1.1);  // the button rests for a second
    game.sparkle->DeleteHintFx();
    state.ResumeTiming();
    game.hint_button->Click(true);
  }
}
BENCHMARK_CAPTURE(ShowHint, early, "get_scissors")->Unit(benchmark::kMicrosecond)->Iterations(100);
BENCHMARK_CAPTURE(ShowHint, late, "use_latticekey")->Unit(benchmark::kMicrosecond)->Iterations(100);

/// All of its second, the save included.
void ChangeRoom(benchmark::State& state) {
  At late("use_latticekey");
  bool back = false;
  for (auto _ : state) {
    back = !back;
    late.session.game().navigation->GotoRoom(back ? "rm_corridor" : "rm_entrypoint");
    late.session.hand().Wait(1.05);
  }
}
BENCHMARK(ChangeRoom)->Unit(benchmark::kMillisecond);

/// From the menu to the credits.
void Bot(benchmark::State& state) {
  for (auto _ : state) {
    tools::Session session(engine::AssetFolder());
    session.NewPlayer("Bot", 0);
    session.engine().config.Set("bot.start", "1");
    session.StartChapter("menu");
    while (!session.engine().quitting()) session.hand().Step();
    if (!session.game().flags->Done("clk_outro3")) state.SkipWithError("it has given up");
  }
}
BENCHMARK(Bot)->Iterations(1)->Unit(benchmark::kSecond);

void WorkshopMinute(benchmark::State& state) {
  tools::Session session(engine::AssetFolder());
  session.StartChapter("workshop");
  session.hand().Wait(1);
  for (auto _ : state) {
    for (int second = 0; second < 60; ++second) {
      session.engine().input.Move({second * 17.0, 400});
      session.hand().Wait(1);
    }
  }
}
BENCHMARK(WorkshopMinute)->Unit(benchmark::kMillisecond);

/// A wide window on a machine without a graphics card.
struct Screen {
  explicit Screen(const char* chapter, const std::optional<std::string>& parameter = {}) {
    session.NewPlayer("Player", 1);
    session.engine().SetWideScreen(true);
    painter.emplace(renderer.get(), session.engine());
    session.StartChapter(chapter, parameter);
    if (!parameter) tools::HintFollower(session).Next();  // past the opening film
  }
  void Frame() {
    session.hand().Step();
    painter->Draw({0, 0, surface->w, surface->h});
    SDL_RenderFlush(renderer.get());
  }
  /// At the pace of a window; gives the milliseconds of the longest frame that a player sees. In
  /// the black between two places the save waits for the disk.
  double Watch(double seconds) {
    using Clock = std::chrono::steady_clock;
    std::chrono::duration<double, std::milli> longest{};
    for (int i = 0; i < seconds * 60; ++i) {
      const auto begin = Clock::now();
      Frame();
      const Object& black = session.game().scene.Optional(RoomTransitions::kBlack);
      const bool dark = black.visible && black.alp == 1;
      if (!dark) longest = std::max<decltype(longest)>(longest, Clock::now() - begin);
      std::this_thread::sleep_until(begin + std::chrono::microseconds(16667));
    }
    return longest.count();
  }

  tools::Session session{engine::AssetFolder()};
  const engine::Surface surface{
      SDL_CreateRGBSurfaceWithFormat(0, 1366, 768, 32, SDL_PIXELFORMAT_RGB888), SDL_FreeSurface};
  const std::unique_ptr<SDL_Renderer, decltype(&SDL_DestroyRenderer)> renderer{
      SDL_CreateSoftwareRenderer(surface.get()), SDL_DestroyRenderer};
  std::optional<engine::Painter> painter;
};

/// One frame while the player only watches, of which the window draws 30 a second: 1 ms is 3% of a
/// core.
void Frame(benchmark::State& state, const char* chapter,
           const std::optional<std::string>& parameter, bool options) {
  Screen screen(chapter, parameter);
  screen.session.hand().Wait(5);
  if (options) screen.session.game().iface->OptionsShow();
  screen.Watch(2);
  for (auto _ : state) {
    screen.session.hand().Step();
    screen.Frame();
  }
}
BENCHMARK_CAPTURE(Frame, menu, "menu", "game", false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Frame, hall, "level", std::nullopt, false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Frame, still, "level", std::nullopt, true)->Unit(benchmark::kMillisecond);

/// Every place of the main chapter in turn, with the films that begin there.
void Tour(benchmark::State& state) {
  Screen screen("level");
  screen.Watch(1);
  game::Game& game = screen.session.game();
  double longest = 0;
  for (auto _ : state) {
    for (const std::string& place : game.chapter.room_names) {
      game.navigation->GotoRoom(place);
      const double frame = screen.Watch(2);
      if (frame > longest) state.SetLabel(place);
      longest = std::max(longest, frame);
    }
  }
  rusage used;
  getrusage(RUSAGE_SELF, &used);
  state.counters["longest_frame_ms"] = longest;
  state.counters["peak_MB"] = double(used.ru_maxrss) / 1024;
}
BENCHMARK(Tour)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace game
