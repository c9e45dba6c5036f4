// The screens and answers that only phones have.
#include <gtest/gtest.h>

#include "game/levels/common/port/common/layout.h"
#include "game/levels/common/port/dialog/promogame.h"
#include "game/levels/common/port/port.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/operations.h"
#include "platform/host/folders.h"
#include "platform/phone.h"
#include "tools/player/session.h"

namespace game::port {
namespace screens_test {

/// In the main menu of a phone.
class PhoneTest : public testing::Test {
 protected:
  // The device is set before the chapter starts, so the menu is built for an android phone from
  // the beginning.
  PhoneTest() {
    session_.device = "android";
    session_.StartChapter("menu", "game");
    session_.hand().Wait(0.6);
  }

  engine::Engine& engine() { return session_.engine(); }
  Scene& scene() { return engine().scene; }
  Value Call(const std::string& module, const std::string& operation,
             const engine::Arguments& arguments = {}) {
    return CallIfLoaded(session_.game(), module, operation, arguments);
  }
  void Show(const std::string& dialog) {
    engine().services->PortEntry("dialog", "show", dialog);
    session_.hand().Wait(0.4);
  }
  void Click(const std::string& object) {
    session_.hand().Click(session_.hand().PointOn(object));
    session_.hand().Wait(0.4);
  }
  // Presses five pixels left of the point and first moves onto it, so that move is purely sideways
  // and the vertical way is exactly `down`. Positive values go down the screen.
  void Drag(const std::string& object, double down) {
    const Point at = session_.hand().PointOn(object);
    engine().input.Press({at.x - 5, at.y});
    engine().input.Move(at);
    engine().input.Move({at.x, at.y + down});
    engine().input.Release({at.x, at.y + down});
  }
  Object& Make(const std::string& name, double width) {
    Object& object = scene().Create(name, engine::Kind::kSprite);
    object.width = width;
    object.height = 20;
    return object;
  }

  tools::Session session_{engine::AssetFolder()};
};

TEST_F(PhoneTest, EveryAnswerToAMessageLeavesTheGameFree) {
  const std::pair<const char*, std::vector<const char*>> kRows[] = {
      {"serverversion", {"left", "right"}},
      {"anotheruser", {"center"}},
      {"login_choice", {"left", "right"}},
      {"contentsaveerror", {"left", "right"}},
      {"netexit", {"left"}},
      {"serverexit", {"left"}},
      {"connectrestored", {"center"}},
      {"mail_notfound", {"center"}},
      {"mail_used", {"left"}},
      {"mail_wrong", {"left"}},
      {"mail_changed", {"center"}},
      {"name_used", {"center"}},
      {"loaddata", {"center"}},
      {"account_info", {"center"}}};
  engine().config.Set("page_store", "https://shop.example");
  for (const auto& [row, sides] : kRows) {
    for (const std::string side : sides) {
      SCOPED_TRACE(row + (" " + side));
      Show(row);
      const Object& text = scene()["txt_dialog_system"];
      // The text is either shown as it stands or is a key that the strings must hold. The title
      // and the button captions below get no such exception.
      EXPECT_TRUE(text.disprawtext || engine().strings.Has(text.text));
      EXPECT_TRUE(engine().strings.Has(scene()["txt_dialog_system_title"].text));
      EXPECT_TRUE(engine().strings.Has(scene()["txt_dialog_system_button_" + side].text));
      Click("but_dialog_system_button_" + side);
      EXPECT_TRUE(session_.hand().FindPointOn(scene()["menu_but_play"]));
    }
  }
  // Both checks look back over the whole table: among all the answers, one asked for the page,
  // with the address set above, and one for another user.
  EXPECT_EQ(Call("phone", "Asked", {"page"}), R"([["https://shop.example"]])");
  EXPECT_EQ(Call("phone", "TimesAsked", {"another user"}), 1);
}

TEST_F(PhoneTest, RemindersFallAtSevenInTheEvening) {
  // The first reminder falls three days ahead, moved on to the next 19:00. At 18:59:59 that is 3 *
  // 86400 + 1 = 259201 seconds, at 19:00:00 exactly 259200, and a second later the hour is missed,
  // which makes 4 * 86400 - 1 = 345599.
  const std::pair<engine::Arguments, int> kCases[] = {
      {{18, 59, 59}, 259201}, {{19, 0, 0}, 259200}, {{19, 0, 1}, 345599}};
  for (const auto& [clock, first] : kCases) {
    Call("phone", "SetClock", clock);
    Call("phone", "AskForNotifications");
    const Value events = engine().services->requests.back().arguments[0]["events"];
    ASSERT_EQ(events.size(), 6u);
    EXPECT_EQ(events[0]["time"], first);
    // 3 + 87 days make the 90 in the name of the last one, which also falls at seven.
    EXPECT_EQ(events[5], (Value{{"type", "absence_game_90"},
                                {"header", "absence_game_90"},
                                {"time", first + 87 * 86400}}));
  }
}

TEST_F(PhoneTest, ServerIsKnownByTheFirstLabelOfItsName) {
  for (const auto& [host, type] : {std::pair{"default", "E_DEV"},
                                   {"https://stage.hall.example", "stage"},
                                   {"http://attic", "attic"},
                                   {"", ""}}) {
    engine().config.Set("server.host", host);
    EXPECT_EQ(Call("common", "GetTypeServer"), type);
    engine().machine.developer = true;
    EXPECT_EQ(Call("common", "GetUrlServer"), host);
    engine().machine.developer = false;
    EXPECT_EQ(Call("common", "GetUrlServer"), "");
  }
}

TEST_F(PhoneTest, OnlyHarmlessFieldsOfASignInAreLogged) {
  engine().Tell(engine::Phone::kSignedIn,
                {{"result", "later"}, {"id", "m7"}, {"email", "a@b"}, {"token", "s3cret"}});
  EXPECT_EQ(engine().log.Count("id = m7"), 1);
  EXPECT_EQ(engine().log.Count("a@b") + engine().log.Count("s3cret"), 0);
  EXPECT_FALSE(scene()["wnd_dialog_signin"].InLiveTree());
}

TEST_F(PhoneTest, CallsWithoutSenseAreOnlyLogged) {
  // Four calls that lead nowhere, but two errors at the end: the other two must pass without one,
  // and no call may raise a fault.
  Call("port_dialog", "SetData", {"nobody", 1});
  session_.game().port->callFuncTimer(0.1, {});
  Show("nobody");
  Show("system");
  EXPECT_EQ(session_.TakeErrors().size(), 2u);
  EXPECT_FALSE(session_.TakeFault());
}

TEST_F(PhoneTest, ButtonsAreAsWideAsWhatTheyHold) {
  // Normal frames are the largest of caption + 70, `least` and 240, and are touched on 70 pixels
  // less: 300 gives 370 and 300. White ones are caption + 70 but at least 100, and are touched on
  // their full width: 50 gives 120 and 120.
  const struct {
    bool white;
    double caption, least, frame, touched;
  } kCases[] = {{false, 50, 100, 240, 170},
                {false, 300, 0, 370, 300},
                {false, 50, 400, 400, 330},
                {true, 50, 0, 120, 120},
                {true, 10, 0, 100, 100}};
  const Object& zone = Make("but_bell", 0);
  Object &frame = scene().Create("grd_bell", engine::Kind::kGrid), &caption = Make("txt_bell", 0);
  caption.AttachTo(frame);
  for (const auto& c : kCases) {
    // Half the width at twice the scale is drawn as wide as c.caption, so a function that measured
    // the unscaled width would fail here.
    caption.width = c.caption / 2;
    caption.scale_x = 2;
    (c.white ? SetButtonWhiteWidth : SetButtonWidth)(scene(), "bell", c.least);
    EXPECT_EQ(GetObjectDrawSize(frame).w, c.frame);
    EXPECT_EQ(frame.grid[5].x, -c.frame / 2 + (c.white ? 32 : 64));
    EXPECT_EQ(zone.inputrect_w, c.touched);
  }
}

TEST_F(PhoneTest, RowsAreCentredAndFramesHaveALeastSize) {
  const Object &wide = Make("spr_wide", 100), &narrow = Make("spr_narrow", 50);
  SetObjectsCentered(scene(), {"spr_wide", "spr_narrow"});
  // 100 + 15 + 50 makes a row of 165 that starts at -82.5. The centres are then -82.5 + 50 = -32.5
  // and 82.5 - 25 = 57.5.
  EXPECT_EQ(wide.pos_x, -32.5);
  EXPECT_EQ(narrow.pos_x, 57.5);

  const Object& frame = scene()["grd_dialog_system"];
  SetDialogBackSize(scene(), "dialog_system", {400, 200});
  EXPECT_EQ(GetObjectDrawSize(frame), (engine::Size{500, 300}));
  SetDialogBackSize(scene(), "dialog_system", {40, 40}, true);
  EXPECT_EQ(GetObjectDrawSize(frame), (engine::Size{66, 66}));
}

TEST_F(PhoneTest, ScreensAreFittedToTheDevice) {
  // The scale undoes the difference from 4:3, with the longer side taken as the width. 1920 / 1080
  // = 1.778 is too wide, so x is 1.333 / 1.778 = 0.75; 1280 / 1024 = 1.25 is too narrow, so y is
  // 1.25 / 1.333 = 0.9375.
  const std::pair<engine::Size, Point> kCases[] = {
      {{1920, 1080}, {0.75, 1}}, {{1536, 2048}, {1, 1}}, {{1280, 1024}, {1, 0.9375}}};
  for (const auto& [screen, scale] : kCases) {
    engine().phone->screen_size = screen;
    session_.StartChapter("menu", "game");
    for (const char* wrapper : {"obj_port_loading_wrapper", "obj_dialog_signin_wrapper"}) {
      EXPECT_DOUBLE_EQ(scene()[wrapper].scale_x, scale.x);
      EXPECT_DOUBLE_EQ(scene()[wrapper].scale_y, scale.y);
    }
    EXPECT_EQ(scene()["spr_port_loading_back"].scale_y, std::max(screen.w, screen.h) / 32);
  }
}

TEST_F(PhoneTest, DocumentFollowsTheFingerAndItsButton) {
  Show("privacy");
  const Object &content = scene()["obj_dialog_privacy"],
               &button = scene()["spr_dialog_privacy_scroll_button"];
  const std::vector<Object*> lines = content.Children();
  const double more = lines.back()->pos_y + GetObjectDrawSize(*lines.back()).h + 100 - 530;
  // The document must be long enough that a tenth of its way and 40 pixels more don't reach the
  // end, or the second drag would be cut short.
  ASSERT_GT(more, 100);
  EXPECT_FALSE(engine().phone->own_drag);

  Drag("obj_dialog_privacy_scroll_button", 53);
  // 53 is a tenth of 530, so the document goes a tenth of its way and the button a tenth of its
  // own, which runs from 22 to 520: 498 / 10 = 49.8.
  EXPECT_NEAR(content.pos_y, -more / 10, 1e-6);
  EXPECT_NEAR(button.pos_y, 22 + 49.8, 1e-6);
  Drag("obj_dialog_privacy_drag", -40);
  EXPECT_NEAR(content.pos_y, -more / 10 - 40, 1e-6);
  Drag("obj_dialog_privacy_drag", -5000);
  EXPECT_NEAR(content.pos_y, -more, 1e-6);
  EXPECT_NEAR(button.pos_y, 520, 1e-6);
  Click("but_dialog_privacy_button_close");
  EXPECT_TRUE(engine().phone->own_drag);

  const size_t objects = scene().size();
  session_.game().dialogs->TermsDown();
  EXPECT_LT(content.Children().size(), lines.size());
  // The new document has fewer lines hanging below it, yet the scene holds as many objects as
  // before the change, and the text starts at its top again.
  EXPECT_EQ(scene().size(), objects);
  EXPECT_EQ(content.pos_y, 0);
}

TEST_F(PhoneTest, PosterOpensItsPageOnlyByATouch) {
  auto& promo = dynamic_cast<PromoGame&>(*session_.game().dialogs->Find("promogame"));
  int after = 0;
  promo.linktype = "endgame";
  promo.func_after = [&] { ++after; };
  engine().config.Set("crosspromo_links.endgame", "https://shop.example");
  Show("promogame");
  engine().phone->Back();
  EXPECT_EQ(Call("phone", "TimesAsked", {"page"}), 0);
  Show("promogame");
  Click("spr_dialog_promogame_frame_endgame");
  EXPECT_EQ(Call("phone", "TimesAsked", {"page"}), 1);
  // Counted over both showings: going back and touching the poster together run func_after once.
  EXPECT_EQ(after, 1);
}

}  // namespace screens_test
}  // namespace game::port
