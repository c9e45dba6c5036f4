/*
 * Lets the headless host find points on objects, drag them and finish a screenshot, and checks the
 * engine's state afterwards. The fixture puts square sprites into the level of a scene. The tests
 * change these sprites between calls, so a later answer rests on the state that the earlier steps
 * left. A refusal comes as an exception, which the fixture turns into text that can be compared.
 */
#include "platform/host/headless.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "tools/player/temp_folder.h"

namespace engine {
namespace headless_test {

class HeadlessTest : public testing::Test {
 protected:
  Object& Make(const std::string& name, Point at, double size) {
    Object& object = engine_.scene.Create(name, Kind::kSprite);
    object.pos_x = at.x;
    object.pos_y = at.y;
    object.width = object.height = size;
    object.AttachTo(engine_.scene.level());
    return object;
  }
  // An empty string means that the host found a point. An exception that is not a
  // std::runtime_error passes through and fails the test.
  std::string Refusal(const std::string& object) {
    try {
      host_.PointOn(object);
    } catch (const std::runtime_error& refused) {
      return refused.what();
    }
    return "";
  }

  // Declared first because the engine takes its paths from it, and so it is also destroyed last.
  TempFolder folder_;
  Engine engine_{{.assets = folder_.path(), .saves = folder_.path() / "saves"}};
  Headless host_{engine_};
};

TEST_F(HeadlessTest, FindsThePartOfAnObjectThatLiesFree) {
  Object& below = Make("below", {200, 200}, 100);
  // Centred 10 further left, it covers 140 to 240 of the 150 to 250 that below takes up, which
  // leaves a strip 10 wide.
  Object& above = Make("above", {190, 200}, 100);
  EXPECT_EQ(engine_.scene.Hit(host_.PointOn("below")), &below);
  above.pos_x = 200;
  EXPECT_EQ(Refusal("below"), "expected below to click, was below above");
  // An object without input no longer counts as covering, though it still lies in the same place.
  above.input = false;
  EXPECT_EQ(Refusal("below"), "");
  below.pos_x = -400;
  EXPECT_EQ(Refusal("below"), "expected below to click, was outside the screen");
  below.Detach();
  EXPECT_EQ(Refusal("below"), "expected below to click, was not in the scene");
  EXPECT_EQ(Refusal("nothing"), "expected nothing to click, was missing");
}

TEST_F(HeadlessTest, DragsWithTheButtonHeldAndByClicks) {
  for (const bool held : {true, false, false}) {
    Object& box = Make(held ? "held" : "free", {100, 100}, 40);
    box.candrag = true;
    box.realdrag = held;
    int drops = 0;
    box.on_drop = [&](const Pointer&) { ++drops; };
    host_.Drag(host_.PointOn(box.name()), {500, 300});
    EXPECT_EQ(drops, 1) << box.name();
    EXPECT_EQ(box.ScenePosition(), (Point{500, 300})) << box.name();
    box.Delete();
  }
}

TEST_F(HeadlessTest, SavesTheScreenshotsThatTheGameAsksFor) {
  const std::string file = folder_.path() / "shot.png";
  std::string saved;
  const Subscription subscription = engine_.messages.Subscribe(
      "Event_Screenshot_Saved", [&](Value& record) { saved = record["file"]; });
  engine_.Screenshot(file);
  engine_.Quit();  // waits for it
  host_.Step();
  EXPECT_EQ(saved, file);
  EXPECT_TRUE(std::filesystem::exists(file));
}

}  // namespace headless_test
}  // namespace engine
