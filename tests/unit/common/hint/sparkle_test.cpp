/*
 * Checks the mask that a scene gate gets for its lights, and the object tree that an operation of
 * the "common_impl" module writes to the log. Both tests build a small scene by hand, make the
 * call and compare the whole result.
 */
#include "game/levels/common/hint/sparkle.h"

#include "game/levels/common/hint/hints.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace sparkle_test {

using SparkleTest = SmallGame;

TEST_F(SparkleTest, LightsOfSceneGatesStayBelowTheirTop) {
  game.chapter.room_names = {"rm_yard", "ho_shelf", "ho_far"};
  game.hints->Set("win_shelf", {.room = "ho_shelf", .zz_gate = "gho_yard_shelf"});
  Object& gate = scene.Create("gho_yard_shelf", engine::Kind::kEmitter);
  gate.SetInputRect({-50, -150, 100, 300});
  game.sparkle->SetGHOMask();
  game.sparkle->SetGHOMask();  // the next chapter part asks again
  const Object& mask = scene[gate.mask];
  // The whole list is compared, so a second mask made by the repeated call would fail here.
  EXPECT_EQ(gate.Children(), std::vector<Object*>{&scene["spr_yard_shelf_ghomask"]});
  EXPECT_EQ((List{std::to_string(mask.pos_x), std::to_string(mask.pos_y),
                  std::to_string(mask.width), std::to_string(mask.height)}),
            (List{"0.000000", "50.000000", "80.000000", "160.000000"}));
}

TEST_F(SparkleTest, ObjectTreeIsWrittenToTheLog) {
  Make("spr_box", {3, 4}).AttachTo(scene.level());
  Make("spr_lid", {0, 5}).AttachTo("spr_box");
  const auto log = [&](const engine::Value& properties) {
    game.engine.modules.Find("common_impl")
        ->FindOperation("ShowObjTree")
        ->call({"spr_box", properties});
    return engine.log.lines().back();
  };
  EXPECT_EQ(log({}), "\nspr_box\n| spr_lid\n");
  EXPECT_EQ(log("pos_y"), "\nspr_box   pos_y = 4\n| spr_lid   pos_y = 5\n");
  // The argument picks the layout: nothing gives bare names, a string one property after spaces, a
  // list tabs and semicolons. A property the object lacks is written as nil.
  EXPECT_EQ(log({"pos_y", "colour"}),
            "\nspr_box\tpos_y = 4;\tcolour = nil;\n| spr_lid\tpos_y = 5;\tcolour = nil;\n");
}

}  // namespace sparkle_test
}  // namespace game
