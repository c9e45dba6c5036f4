#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <string>
#include <string_view>

#include "platform/engine.h"
#include "tools/player/temp_folder.h"

namespace engine {

/// An engine without a game: objects are put on the stage and time passes.
class Stage : public testing::Test {
 protected:
  /// A sprite of this size around its anchor, below the level unless told otherwise.
  Object& Make(std::string_view name, Point at = {}, Size size = {40, 40},
               std::string_view parent = "level_root") {
    Object& object = scene.Create(name, Kind::kSprite);
    object.pos_x = at.x;
    object.pos_y = at.y;
    object.width = size.w;
    object.height = size.h;
    object.AttachTo(parent);
    return object;
  }
  Object& Make(std::string_view name, Kind kind, std::string_view res = "") {
    Object& object = scene.Create(name, kind);
    object.res = res;
    object.AttachTo(scene.level());
    return object;
  }
  void Pass(double seconds, double step = 1.0 / 60) {
    for (long steps = std::lround(seconds / step); steps > 0; --steps) engine.Update(step);
  }
  void Note(std::string_view what) { said += (said.empty() ? "" : " ") + std::string(what); }
  /// What was noted since the last time.
  std::string Said() { return std::exchange(said, ""); }

  TempFolder folder;
  Engine engine{{.assets = folder.path() / "assets", .saves = folder.path() / "saves"}};
  Scene& scene = engine.scene;
  Timeline& timeline = engine.timeline;
  Input& input = engine.input;
  std::string said;
};

}  // namespace engine
