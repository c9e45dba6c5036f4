#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/shared/place.h"
#include "tools/player/temp_folder.h"

namespace game {

/// A game without a chapter: the common scene and what a test puts into it. Steps write down that
/// they ran and when.
class SmallGame : public testing::Test {
 protected:
  class Room : public PlaceModule {
   public:
    Room(SmallGame& test, const std::string& name) : PlaceModule(test.game, name), test_(test) {
      Object& object = test.Make(name, {}, {1024, 768});
      object.drawoff_x = 512;
      object.drawoff_y = 384;
    }
    void Init() override {}
    void PreOpen() override { Step("PreOpen"); }
    void Open() override { Step("Open"); }
    void PreClose() override { Step("PreClose"); }
    void Close() override { Step("Close"); }

    std::map<std::string, Callback> also;  // what a hook does besides

   private:
    void Step(const std::string& hook) {
      test_.Note(module_name() + " " + hook);
      if (also[hook]) also[hook]();
    }
    SmallGame& test_;
  };

  Object& Make(const std::string& name, Point at = {}, engine::Size size = {20, 20}) {
    Object& object = scene.Create(name, engine::Kind::kSprite);
    object.pos_x = at.x;
    object.pos_y = at.y;
    object.width = size.w;
    object.height = size.h;
    return object;
  }

  void Pass(double seconds) {
    for (long steps = std::lround(seconds * 60); steps > 0; --steps) engine.Update(1.0 / 60);
  }
  void Click(Point at) {
    engine.input.Press(at);
    engine.input.Release(at);
  }

  void Note(const std::string& what) {
    char time[32];
    snprintf(time, sizeof(time), "%.3g ", engine.timeline.now() - begin_);
    notes_.push_back(time + what);
  }
  /// What has been written down, as "0.5 rm_yard Close". The next times count from here.
  std::vector<std::string> Notes() {
    begin_ = engine.timeline.now();
    return std::exchange(notes_, {});
  }

  TempFolder folder_;
  engine::Engine engine{{.assets = "game", .saves = folder_.path()}};
  Scene& scene = engine.scene;
  game::Run run{engine};
  Game& game = *(run.game = std::make_unique<Game>(run));

 private:
  double begin_ = 0;
  std::vector<std::string> notes_;
};

using List = std::vector<std::string>;

}  // namespace game
