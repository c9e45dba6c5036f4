/*
 * Tests the library calls that depend on the state of the game: the cursor shown, the colours of a
 * dialog button and the plus on an inventory bag. Each test changes saved events, the game mode or
 * objects of the scene and asks again. The events live in the save under the chapter's progress
 * name, so changing them through the fixture changes what the game reads.
 */
#include "game/levels/common/library.h"

#include "game/interface/int_simon/int_simon.h"
#include "game/levels/common/hint/hints.h"
#include "game/levels/common/hint/plus_markers.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "platform/statement.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace library_test {

class LibraryTest : public SmallGame {
 protected:
  LibraryTest() { game.chapter.progress = "std"; }
  std::map<std::string, Progress, std::less<>>& events = game.save.progress["std"].events;
};

TEST_F(LibraryTest, CursorFollowsModeAndStory) {
  using namespace int_simon;
  game.library->Init();
  game.iface->WidgetAdd("int_simon", 14);
  // Asks for one cursor and returns the number the engine ends up with, which may be another one.
  const auto shown = [this](int cursor) {
    game.library->ShCur(cursor);
    return engine.cursor_number();
  };
  EXPECT_EQ(shown(CURSOR_TALK), CURSOR_TALK);
  EXPECT_EQ(engine.cursor().image, "assets/cursors/cursor_talk");
  EXPECT_EQ(shown(CURSOR_SIMON_DRAG), CURSOR_SIMON_DRAG);
  // The drag cursor depends on two events: once the first is done the helper's cursor stands in,
  // and once the second is done too the asked one is back.
  events["get_mouse"].done = true;
  EXPECT_EQ(shown(CURSOR_SIMON_DRAG), CURSOR_HELPER2_DRAG);
  events["use_elf_sewingtable"].done = true;
  EXPECT_EQ(shown(CURSOR_SIMON_DRAG), CURSOR_SIMON_DRAG);
  game.save.gamemode = kCustom;
  EXPECT_EQ(shown(CURSOR_LOUPE), CURSOR_LOUPE);
  // Custom mode alone changes nothing; it takes its cursor option being off to turn the loupe into
  // the default cursor.
  game.save.gamemode_custom.cursor = false;
  EXPECT_EQ(shown(CURSOR_LOUPE), CURSOR_DEFAULT);
}

TEST_F(LibraryTest, DialogButtonFadesOnlyTheRestOfTheWay) {
  Object& focus = Make("spr_dialog_quit_button_left_focus");
  Object& text = Make("txt_dialog_quit_button_left");
  game.library->SetButtonTextColor({{"txt_dialog_quit_button_left", {}}}, {.size = 25});
  EXPECT_EQ(text.color_r, 0.725);
  for (Object* object : {&focus, &text}) object->AttachTo(scene.interface_hub());
  // The focus starts half lit, so entering has half the way left: not finished after 0.1 s,
  // finished after 0.2 s.
  focus.alp = 0.5;
  const auto run = [this](const char* statement) {
    std::string error;
    engine::RunStatement(engine::ParseStatement(statement), engine.modules, &error);
    EXPECT_EQ(error, "");
  };
  run("common_impl.DialogButtonMouseEnter('quit', 'left')");
  Pass(0.1);
  EXPECT_LT(focus.alp, 1);
  Pass(0.1);
  EXPECT_EQ(focus.alp, 1);
  EXPECT_EQ(text.color_r, 1);
  run("common_impl.DialogButtonMouseLeave('quit', 'left')");
  Pass(0.4);
  EXPECT_EQ(focus.alp, 0);
  // Leaving brings back the colour that SetButtonTextColor gave the text, not one kept by the
  // fade.
  EXPECT_EQ(text.color_r, 0.725);
}

TEST_F(LibraryTest, PlusIsBrightWhileSomethingInsideCanBeDone) {
  game.chapter.progress_names = {"get_coin", "clk_clasp"};
  for (const std::string& event : game.chapter.progress_names) events[event] = {};
  game.hints->Set("get_coin", {.type = HintType::kGet,
                               .get_obj = "spr_bag_coin",
                               .room = kCloseUpRoom,
                               .zz = "inv_complex_bag",
                               .zz_gate = "inv_bag"});
  game.hints->Set("clk_clasp", {.type = HintType::kClick,
                                .use_place = "gfx_bag_clk_clasp_zone",
                                .room = kCloseUpRoom,
                                .zz = "inv_complex_bag",
                                .zz_gate = "inv_bag"});
  Object& coin = Make("spr_bag_coin");
  Object& clasp = Make("gfx_bag_clk_clasp_zone");
  Object& plus = Make("spr_bag_plus");
  // Has the plus worked out anew before looking at its picture, so a change of input counts at
  // once.
  const auto bright = [&] {
    game.iface->CheckInvPlus();
    return plus.res.ends_with("/plus");
  };
  // With the coin out of reach, the first bright plus below rests on the clasp alone.
  coin.input = false;
  game.plus_markers->ArrInvPlus();
  EXPECT_EQ(plus.res, "");  // the bag isn't held
  game.iface->WidgetAdd("int_inventory", 9);
  Make("inv_bag");
  game.iface->InventoryItemAdd("inv_bag");
  Pass(2);
  EXPECT_TRUE(bright());
  clasp.input = false;
  EXPECT_FALSE(bright());
  coin.input = true;
  EXPECT_TRUE(bright());
  for (auto& [name, event] : events) event.done = true;
  coin.input = false;
  EXPECT_TRUE(bright());  // nothing is left to say about it
}

}  // namespace library_test
}  // namespace game
