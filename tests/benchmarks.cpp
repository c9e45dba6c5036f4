// How long the platform takes for what comes every frame, every chapter and every save. Aims on one
// core: an update 0.1 ms, a hit test 0.02 ms, a scene file 10 ms, a save written and read 5 ms.
#include <benchmark/benchmark.h>

#include "game/shared/save.h"
#include "platform/engine.h"
#include "platform/scene_file.h"
#include "tests/unit/temp_folder.h"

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
