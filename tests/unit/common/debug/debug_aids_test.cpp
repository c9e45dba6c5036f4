/*
 * Draws debugging marks in the workshop through calls by module name and checks their place, shape
 * and lifetime. SetUp turns on the editor flag that the marks depend on, Draw makes them, and the
 * tests find them by names built from the kind of mark, the room and the label.
 */
#include <gtest/gtest.h>

#include <numbers>

#include "game/shared/operations.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace game::debug_aids_test {

class DebugAidsTest : public testing::Test {
 protected:
  void SetUp() override {
    session.NewPlayer("Ada", kAdvanced);
    session.StartChapter("workshop");
    game().engine.machine.editor = true;
  }
  // An error logged during a test fails it, even when its own expectations hold.
  void TearDown() override { EXPECT_EQ(session.TakeErrors(), std::vector<std::string>()); }

  Game& game() { return session.game(); }
  // A missing name gives an object that tests as false, so absence can be checked without a fault.
  Object& object(const std::string& name) { return game().scene.Optional(name); }
  void Draw(const std::string& what, const engine::Arguments& arguments) {
    CallIfLoaded(game(), "Debag", what, arguments);
  }

  tools::Session session{engine::AssetFolder()};
};

TEST_F(DebugAidsTest, ADotIsMovedAndStaysAnewButOnlyForCheaters) {
  const std::string dot = "spr_common_impl_debag_dot_rm_yard_a";
  Draw("Dot", {"a", 1, 2});
  session.hand().Wait(0.8);
  Draw("Dot", {"a", 30, 40});
  session.hand().Wait(0.9);
  // 1.7 seconds after the first call the dot is still opaque, because the second call moved it and
  // began its time again; 1.3 seconds after that call it is gone.
  EXPECT_EQ(object(dot).pos_x, 30);
  EXPECT_EQ(object(dot).alp, 1);
  session.hand().Wait(0.4);
  EXPECT_FALSE(object(dot));

  game().engine.machine.editor = false;
  Draw("Dot", {"a", 1, 2});
  EXPECT_FALSE(object(dot));
}

TEST_F(DebugAidsTest, ALineSpansItsPoints) {
  Draw("Line", {"a", 0, 0, 0, -100});
  const Object& line = object("spr_common_impl_debag_line_rm_yard_a");
  EXPECT_NEAR(line.ang, std::numbers::pi / 2, 1e-6);
  // Half the length of 100.
  EXPECT_EQ(line.scale_x, 50);
}

TEST_F(DebugAidsTest, ALabelFollowsItsTargetAndOutlivesItByItsTime) {
  const std::string label = "txt_common_impl_debag_texttarget_rm_yard_obj_moving";
  Object& target = game().scene.Create("obj_moving", engine::Kind::kGroup);
  target.AttachTo("rm_yard");
  Draw("TextTarget", {7, "obj_moving", 0.5});
  target.pos_x = 200;
  // Three times the label's own 0.5 seconds: that time starts to run when the target is deleted,
  // so the label is there after 0.4 seconds and gone after 0.9.
  session.hand().Wait(1.5);
  target.Delete();
  session.hand().Wait(0.4);
  EXPECT_EQ(object(label).pos_x, 200);
  session.hand().Wait(0.5);
  EXPECT_FALSE(object(label));
}

TEST_F(DebugAidsTest, ARestartForgetsTheName) {
  std::vector<std::string> names;
  game().log_trace = [&](const std::vector<Value>& line) { names.push_back(line.at(0)); };
  CallIfLoaded(game(), "Clock", "Start", {"load"});
  CallIfLoaded(game(), "Clock", "Restart");
  CallIfLoaded(game(), "Clock", "Show");
  // The session outlives the local list, so the callback that refers to it is replaced before the
  // test returns.
  game().log_trace = [](const std::vector<Value>&) {};
  EXPECT_EQ(names, (std::vector<std::string>{"Clock load", "Clock "}));
}

}  // namespace game::debug_aids_test
