// The treasure chest, the look at the next story and the carousel of other games.
#include <gtest/gtest.h>

#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace game {
namespace extras_test {

// Each test begins in the main menu with a new player, after the screen has had time to appear,
// and must end without error or fault.
class MenuScreenTest : public testing::Test {
 protected:
  MenuScreenTest() {
    session.NewPlayer("Mila", 0);
    session.StartChapter("menu", "game");
    Pass(0.6);
  }
  void TearDown() override {
    EXPECT_EQ(session.TakeErrors(), std::vector<std::string>{});
    EXPECT_EQ(session.TakeFault(), std::nullopt);
  }

  void Pass(double seconds) { session.hand().Wait(seconds); }
  void Click(const std::string& name, double then = 0.6) {
    session.hand().Click(session.hand().PointOn(name));
    Pass(then);
  }
  // Waits longer than a plain click, since the button leads to another room.
  void Travel(const std::string& button) { Click(button, 1.7); }
  void Press(const std::string& button) { Click("spr_extra_button_" + button); }
  void Yes() { Click("dialog_common_button_left"); }

  Object& object(const std::string& name) { return session.game().scene[name]; }
  bool Reachable(const std::string& name) {
    return session.hand().FindPointOn(object(name)).has_value();
  }
  std::string Room() { return session.game().rooms->GetCurrent(); }
  // Refers into the live save, so a test can declare a story won by writing here.
  CommonRecord& Record(const std::string& type) {
    return session.game().save.progress[type].common;
  }
  /// The row of the message on the screen, or "".
  std::string Asked() {
    if (!object("wnd_dialog_common").InLiveTree()) return "";
    // Cuts the common prefix off: "str_dialog_common_notcopied" becomes "notcopied".
    return object("txt_dialog_common").text.substr(std::string("str_dialog_common_").size());
  }
  /// What the world outside was last asked for.
  std::string Request() {
    // There must have been a request before, as the last of an empty list is undefined.
    const auto& last = session.engine().services->requests.back();
    return last.what + " " + engine::ToText(last.arguments[0]);
  }
  // Gives all tracks that sound at this moment, so comparing with a single number also proves that
  // no second one plays along.
  std::vector<int> Tracks() {
    std::vector<int> playing;
    for (int track = 1; track <= 5; ++track) {
      const std::string name = "aud_soundtrack_" + std::to_string(track) + "_mus";
      if (session.engine().audio.Playing(kExtra + name)) playing.push_back(track);
    }
    return playing;
  }

  const std::string kExtra = "assets/levels/menu/rm_extra/";
  tools::Session session{engine::AssetFolder()};
};

TEST_F(MenuScreenTest, ThePictureThatIsShownIsTheOneThatIsCopied) {
  Travel("menu_but_extra");
  Press("art");
  // Left from the first picture leads round to the twelfth. Until the slide has ended the arrow
  // does not answer.
  Click("spr_extra_button_art_left", 0.1);
  EXPECT_FALSE(Reachable("spr_extra_button_art_left"));
  Pass(0.3);
  EXPECT_EQ(object("txt_extra_art_counter").text, "12/12");
  EXPECT_EQ(object("spr_extra_art_1").alp, 0);
  EXPECT_EQ(object("spr_extra_art_12").alp, 1);
  Press("saveart");
  Yes();
  EXPECT_EQ(Request(), "documents " + kExtra + "content/art_12");
  EXPECT_EQ(Asked(), "");
  // Right from the twelfth leads round to the first, after the copy was made of the one shown
  // before.
  Press("art_right");
  EXPECT_EQ(object("txt_extra_art_counter").text, "1/12");
  Press("closeart");

  Press("screensaver_left");
  EXPECT_EQ(object("txt_extra_screensaver_counter").text, "3/3");
  Press("wallpaper");
  EXPECT_FALSE(Reachable("spr_extra_button_menu"));
  Press("wallpaper_right");
  Press("setwallpaper");
  // The right button declines, so the last request is still that of the picture. Only agreeing
  // below adds the one for the wallpaper.
  Click("dialog_common_button_right");
  EXPECT_EQ(Request(), "documents " + kExtra + "content/art_12");
  Press("setwallpaper");
  Yes();
  EXPECT_EQ(Request(), "documents " + kExtra + "content/wallpaper_2");
}

TEST_F(MenuScreenTest, ACopyThatFailsIsTold) {
  // Every copy fails, whatever is asked for.
  struct FullDisk : engine::Services {
    bool CopyToDocuments(const std::string&) override { return false; }
  };
  session.engine().services = std::make_unique<FullDisk>();
  Travel("menu_but_extra");
  Press("music");
  Press("savemusic");
  Yes();
  EXPECT_EQ(Asked(), "notcopied");
  Click("dialog_common_button_center");
  // Closing the message leads back to the open music panel, not out of it.
  EXPECT_TRUE(Reachable("spr_extra_button_closemusic"));
}

TEST_F(MenuScreenTest, OneTrackPlaysAndComesBackWithTheScreen) {
  Travel("menu_but_extra");
  EXPECT_EQ(Tracks(), std::vector{1});
  Press("music");
  Press("music_track4_play");
  EXPECT_EQ(Tracks(), std::vector{4});
  // Starting track 4 must also set the row of track 1 back: its play button returns, its light
  // goes out and its text loses the colour.
  EXPECT_TRUE(Reachable("spr_extra_button_music_track1_play"));
  EXPECT_FALSE(object("spr_extra_music_track1_light").active);
  EXPECT_EQ(object("txt_extra_music_track1").fontcolor_r, 0);
  Press("savemusic");
  Yes();
  EXPECT_EQ(Request(), "documents " + kExtra + "content/soundtrack_4");
  // The pause silences track 4 but does not forget it: it plays again when the player comes back
  // to the screen.
  Press("music_track4_pause");
  EXPECT_TRUE(Tracks().empty());
  Press("closemusic");

  Travel("spr_extra_button_menu");
  Travel("menu_but_extra");
  EXPECT_EQ(Tracks(), std::vector{4});
  Travel("spr_extra_button_menu");
  EXPECT_TRUE(Tracks().empty());
}

TEST_F(MenuScreenTest, WithoutASoundDeviceOnlyAButtonSaysSo) {
  // Set before the visit, because the screen starts its music on entry. That failure stays silent;
  // only the button the player presses is answered.
  session.engine().audio.device = false;
  Travel("menu_but_extra");
  EXPECT_EQ(Asked(), "");
  Press("music");
  Press("music_track2_play");
  EXPECT_EQ(Asked(), "noaudio");
  Click("dialog_common_button_center");
  EXPECT_TRUE(Tracks().empty());
  // The row still offers play, as nothing has started.
  EXPECT_TRUE(Reachable("spr_extra_button_music_track2_play"));
}

TEST_F(MenuScreenTest, TheSecondStoryOpensWithTheFirstWhateverChapterTheSaveNames) {
  Travel("menu_but_extra");
  Press("playextra");
  Press("playplayextra");
  // With the first story unfinished the second one stays shut.
  EXPECT_EQ(Asked(), "unlockextra");
  Click("dialog_common_button_center");
  Press("closeplayextra");

  Record("std").gamewin = true;
  // No chapter has this name. Opening the story must not depend on it and still leads to the entry
  // room.
  Record("ext").chapter = "../level";
  Press("secretroom");
  // The secret room needs more than the first story, so it is still shut here.
  EXPECT_EQ(Asked(), "unlockscr");
  EXPECT_EQ(object("spr_extra_tr").alp, 1);
  Click("dialog_common_button_center");
  Press("playextra");
  Press("playplayextra");
  EXPECT_EQ(Room(), "rm_entrypointext");
  EXPECT_TRUE(Record("ext").gamestart);
  EXPECT_TRUE(Tracks().empty());
}

TEST_F(MenuScreenTest, AStoryThatWasWonBeginsAnewAndStaysWon) {
  // With both stories won the object at alp 1 in the test above has gone.
  Record("std").gamewin = Record("ext").gamewin = true;
  session.game().save.progress["ext"].events["get_pendantext"].done = true;
  Travel("menu_but_extra");
  EXPECT_EQ(object("spr_extra_tr").alp, 0);
  Press("playextra");
  // Taken after the panel is open, so the comparison covers just the question and its refusal.
  const Value before = ToValue(session.game().save);
  Press("playplayextra");
  EXPECT_EQ(Asked(), "finishext");
  Click("dialog_common_button_right");
  EXPECT_EQ(ToValue(session.game().save), before);

  Press("playplayextra");
  Yes();
  Travel("dialog_gamemode_button_center");
  EXPECT_EQ(Room(), "rm_entrypointext");
  // Beginning anew clears the events of the story, but the mark of having won it stays.
  EXPECT_TRUE(Record("ext").gamewin);
  EXPECT_FALSE(session.game().save.progress["ext"].events["get_pendantext"].done);
}

TEST_F(MenuScreenTest, SlidesGoRoundAndFindTheirWayHome) {
  Travel("menu_but_sequel");
  EXPECT_TRUE(object("txt_sequel_text").text.ends_with("\"Hidden Hall\"?"));
  // The arrows belong to the opened slide. They stay out of reach while it is small and while it
  // grows.
  EXPECT_FALSE(Reachable("spr_sequel_right"));
  Click("spr_sequel_screen_3", 0.5);
  EXPECT_FALSE(Reachable("spr_sequel_right"));
  Pass(0.3);
  // The open slide covers the way back.
  EXPECT_FALSE(Reachable("spr_sequel_back"));

  // Slide 3 is open first: right goes round to slide 1 and moves the dot to the left end, then
  // left goes round to slide 3 and back to the right end.
  for (const auto& [arrow, slide, dot] : {std::tuple{"right", "1", -48}, {"left", "3", 47}}) {
    Click(std::string("spr_sequel_") + arrow, 1.4);
    const Object& shown = object(std::string("spr_sequel_screen_") + slide);
    EXPECT_EQ(std::tuple(shown.pos_x, shown.pos_z, shown.scale_x), std::tuple(512, 11, 1));
    EXPECT_EQ(object("spr_sequel_circle").pos_x, dot);
  }
  Click("spr_sequel_screen_black", 0.8);
  // Closed again, the three small slides stand in their column, 240 apart, and each can be
  // touched.
  for (const auto& [slide, y] : {std::pair{"1", 640}, {"2", 400}, {"3", 160}}) {
    const Object& small = object(std::string("spr_sequel_screen_") + slide);
    EXPECT_EQ(std::tuple(small.pos_x, small.pos_y, small.scale_x), std::tuple(230, y, 0.3));
    EXPECT_TRUE(Reachable(small.name()));
  }

  for (const auto& [button, key] :
       {std::pair{"rate", "page_rating"}, {"feedback", "page_feedback"}}) {
    const std::string address = std::string("https://example.org/") + button;
    // The address is read when the button is used, so a change takes effect without a restart. An
    // empty one brings a message instead of a request.
    session.engine().config.Set(key, address);
    Travel(std::string("spr_sequel_") + button);
    EXPECT_EQ(Request(), "page " + address);
    Travel("menu_but_sequel");
    session.engine().config.Set(key, "");
    Travel(std::string("spr_sequel_") + button);
    EXPECT_EQ(Asked(), "nopage");
    Click("dialog_common_button_center");
    Travel("menu_but_sequel");
  }
}

TEST_F(MenuScreenTest, TheCarouselSellsWhatStandsInFront) {
  // Just two addresses are set, one for each platform, so a wrong poster or a wrong platform could
  // not give the expected request.
  session.engine().config.Set("moregames.7.win_ce", "https://example.org/seven");
  session.engine().config.Set("moregames.1.mac_ce", "https://example.org/one/mac");
  Travel("menu_but_sequel");
  Travel("spr_sequel_moregames");
  const auto row = [&] {  // the posters that are seen, from left to right
    std::string seen = "???";
    for (const char title : std::string("1234567")) {
      const Object& poster = object(std::string("spr_moregames_game_") + title);
      // Dividing by 400 turns the position into a column: 200 gives 0, 600 gives 1 and 1000 gives
      // 2. A column without a poster keeps its question mark, and a poster beyond 1199 would
      // throw.
      if (poster.pos_z > 0) seen.at(static_cast<size_t>(poster.pos_x / 400)) = title;
    }
    return seen;
  };
  Click("spr_moregames_button_arrow_right", 0.1);
  EXPECT_FALSE(Reachable("spr_moregames_button_arrow_right"));
  Pass(0.3);
  // The middle one of the three is in front, so play opens the page of title 7.
  EXPECT_EQ(row(), "671");
  Click("btn_moregames_button_play");
  EXPECT_EQ(Request(), "page https://example.org/seven");

  // Eight steps go once round all seven titles and one further, passing the seam between 7 and 1
  // both ways. Title 1 is in front at the end.
  for (const char* then : {"712", "123", "234", "345", "456", "567", "671", "712"}) {
    Click("spr_moregames_button_arrow_left", 0.4);
    EXPECT_EQ(row(), then);
  }
  session.engine().machine.platform = "mac";
  Click("btn_moregames_button_play");
  EXPECT_EQ(Request(), "page https://example.org/one/mac");
}

}  // namespace extras_test
}  // namespace game
