// The screens of badges, cards and pieces, for players who have found much or little.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/levels/menu/rm_screensaver/layout.h"
#include "game/shared/menu_commands.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace game::collections_test {

using std::to_string;
using std::numbers::pi;

// Each test starts in the menu chapter and must end without fault or error. A test that provokes
// an error on purpose has to take it itself, before TearDown looks.
class CollectionsTest : public testing::Test {
 protected:
  void SetUp() override { session.StartChapter("menu", "game"); }
  void TearDown() override {
    EXPECT_EQ(session.TakeFault(), std::nullopt);
    EXPECT_EQ(session.TakeErrors(), std::vector<std::string>{});
  }

  // Goes through the session at each call, so it still reaches the right save after StartAgain or
  // a change of player.
  Achievements& Saved() { return *session.game().save.achievements; }
  Object& At(const std::string& name) { return session.engine().scene[name]; }
  int Sounded(const std::string& sound) { return session.engine().audio.Started(sound); }
  // True when the hand finds a spot where it can touch the object; an object that exists but is
  // covered or locked gives false.
  bool Reachable(const std::string& name) {
    return session.hand().FindPointOn(At(name)).has_value();
  }
  void Wait(double seconds) { session.hand().Wait(seconds); }
  void Click(const std::string& name, double then = 0.6) {
    session.hand().Click(session.hand().PointOn(name));
    Wait(then);
  }
  // The wait outlasts the change of screens. A failed ASSERT ends only this helper, and the test
  // goes on.
  void Visit(const std::string& screen) {
    GotoMenuScreen(session.game(), screen);
    Wait(1.7);
    ASSERT_EQ(session.game().rooms->GetCurrent(), screen);
  }

  // Pieces count from 1 across all four pictures, while the saved lists count from 0: piece 12 is
  // entry 11.
  static std::string Piece(int i) { return "spr_screensaver_puzzle" + to_string(i); }
  static std::string Place(int i) { return "obj_screensaver_puzzle" + to_string(i) + "_drop"; }
  // The default wait is long enough for a quarter turn to end. Tests that want to see the turn
  // under way pass 0.1.
  void Drag(int piece, const std::string& target, double then = 0.55) {
    const Point to = At(target).ScenePosition();
    session.hand().Drag(session.hand().PointOn(Piece(piece)), to);
    Wait(then);
  }
  void OpenFirstPicture() {
    // Twelve pieces make one picture, so this completes the first. It must happen before the
    // visit, which builds the screen from the save.
    std::fill_n(Saved().puzzle.begin(), 12, true);
    Visit("rm_screensaver");
    Click("obj_screensaver_screen1_clk_open", 1);
  }

  void Play(const std::string& player) {
    session.engine().profiles.Add(player);
    session.game().profiles->ProfileSet(player, true);
  }
  using Looks = std::map<std::string, Value>;
  // Gathers the properties of the object and of all below it, by name. Merging keeps the entry
  // that is already there if a name comes twice.
  Looks LookOf(const Object& object) {
    Looks looks{{object.name(), object.All()}};
    for (const Object* child : object.Children()) looks.merge(LookOf(*child));
    return looks;
  }

  tools::Session session{engine::AssetFolder()};
};

TEST_F(CollectionsTest, BadgesSparkleOnTheirFirstVisitAndSoundAsOne) {
  Visit("rm_achievements");
  EXPECT_EQ(Sounded("aud_show_achievement_room"), 0);

  // A count of 5 wins the badges for 1 and for 5, but not the one for 10.
  Saved().counter.mg_without_skip = 5;
  Saved().flag["miniature_all"] = true;
  for (const bool first : {true, false}) {
    Visit("rm_achievements");
    for (const auto& [badge, won] : std::map<std::string, bool>{{"mg_without_skip_1", true},
                                                                {"mg_without_skip_5", true},
                                                                {"mg_without_skip_10", false},
                                                                {"ho_without_hint_1", false},
                                                                {"miniature_all", true},
                                                                {"coll_all", false}}) {
      EXPECT_EQ(At("spr_achievements_" + badge).alp, won) << badge;
      EXPECT_EQ(At("fx_achievements_" + badge).visible, won && first) << badge;
    }
    // The count runs from the start of the test: three badges share one sound, and the second
    // visit adds none.
    EXPECT_EQ(Sounded("aud_show_achievement_room"), 1);
  }
}

TEST_F(CollectionsTest, AnotherPlayerFindsNoTraceOfTheLast) {
  const std::vector<std::string> screens{"rm_achievements", "rm_cards", "rm_screensaver",
                                         "rm_extra"};
  // The screens as a player with nothing sees them are the measure for the last player.
  std::map<std::string, Looks> fresh;
  Play("Ada");
  for (const std::string& screen : screens) {
    Visit(screen);
    fresh[screen] = LookOf(At(screen));
  }

  // Ben leaves something changed on each of the four screens: an opened badge, a card taken out, a
  // moved and a turned piece, another page, an open gallery.
  Play("Ben");
  Saved().flag["miniature_all"] = true;
  Saved().card.fill(true);
  Visit("rm_achievements");
  Click("obj_achievements_coll_all");
  Visit("rm_cards");
  Click("spr_cards_card1");
  OpenFirstPicture();
  Drag(9, Place(9));
  Drag(1, "spr_screensaver_arrow1");
  Click("spr_screensaver_button_screensaver_arrow_right");
  Visit("rm_extra");
  Click("spr_extra_button_art");
  Visit("rm_menu");

  // Choosing the current player again must not reset his screens, so the counter still shows the
  // page the arrow led to.
  session.game().profiles->ProfileSet("Ben", false);  // he is still the same
  EXPECT_EQ(At("txt_screensaver_counter").text, "2/4");

  Play("Cat");
  session.engine().input.Leave();  // nothing glows under it
  for (const std::string& screen : screens) {
    Visit(screen);
    EXPECT_EQ(LookOf(At(screen)), fresh[screen]) << screen;
  }
}

TEST_F(CollectionsTest, ADamagedListOfSeenBadgesBeginsAnew) {
  Saved().flag["ho_less_1min"] = true;
  // A string stands where a list by badge name is expected. The restart reports it once, and
  // taking that error here keeps TearDown content.
  Saved().done = "all";
  session.StartAgain(true);
  EXPECT_EQ(session.TakeErrors().size(), 1u);
  Visit("rm_achievements");
  EXPECT_EQ(Saved().done, Value({{"ho_less_1min", true}}));
}

TEST_F(CollectionsTest, ACollectionIsCountedUntilItIsComplete) {
  // Seven of twelve cards give a text with both numbers; the complete collection below gets its
  // own description without them.
  std::fill_n(Saved().card.begin(), 7, true);
  Saved().morphtrash.fill(true);
  Visit("rm_achievements");
  const Object &panel = At("spr_achievements_achievement_back"),
               &text = At("txt_achievements_description");
  Click("obj_achievements_coll_all", 0.25);
  // Halfway through its opening the panel has about half its size. For the second badge it is open
  // already and stays at full size while the text changes.
  EXPECT_NEAR(panel.scale_x, 0.5, 0.1);
  EXPECT_EQ(text.text + " " + text.param0 + " " + text.param1, "str_achievement_card 7 12");
  Wait(0.3);
  Click("obj_achievements_morph_all", 0.1);
  EXPECT_EQ(panel.scale_x, 1);
  EXPECT_EQ(text.text, "str_achievement_morph_all_description");
  Visit("rm_achievements");
  EXPECT_EQ(panel.scale_x, 0);
}

TEST_F(CollectionsTest, ACardIsTakenOutAndPutBack) {
  // Entries 9 and 11 are cards 10 and 12. Both lie on the last of four pages, with the missing
  // card 11 between them.
  Saved().card[9] = Saved().card[11] = true;
  Visit("rm_cards");
  // Going left from the first page leads round to the fourth. The arrow can't be touched again
  // until the page has turned.
  Click("spr_cards_arrow_left", 0.1);
  EXPECT_EQ(At("txt_cards_page_counter").text, "4/4");
  EXPECT_FALSE(Reachable("spr_cards_arrow_left"));
  Wait(0.3);
  EXPECT_FALSE(Reachable("spr_cards_card11"));

  const Object &small = At("spr_cards_card12"), &big = At("spr_cards_card12_big");
  Click(small.name(), 0.2);
  // While the card flies nothing else answers. Once it has arrived the menu button does, but the
  // cards behind it stay out of reach.
  EXPECT_FALSE(Reachable("spr_cards_button_main_menu"));
  Wait(0.4);
  EXPECT_FALSE(Reachable("spr_cards_card10"));
  EXPECT_TRUE(Reachable("spr_cards_button_main_menu"));
  // A card that was taken out is still out when the player comes back to the screen.
  Visit("rm_cards");
  EXPECT_EQ(big.ScenePosition(), (Point{512, 384}));
  EXPECT_EQ(small.alp, 0);

  Click(big.name());
  EXPECT_EQ((Point{big.pos_x, big.pos_y}), small.ScenePosition());
  EXPECT_FALSE(big.InLiveTree());
  EXPECT_EQ(small.alp, 1);
  Click("spr_cards_arrow_right");
  EXPECT_EQ(At("txt_cards_page_counter").text, "1/4");
}

TEST_F(CollectionsTest, MissingPiecesLieInTheHeapAsOutlines) {
  // Skipping 36 entries reaches the fourth picture: pieces 37 to 43 are found, 44 to 48 are
  // missing.
  std::fill_n(Saved().puzzle.begin() + 36, 7, true);
  Visit("rm_screensaver");
  Click("spr_screensaver_button_screensaver_arrow_left");
  EXPECT_EQ(At("txt_screensaver_counter").text, "4/4");
  EXPECT_EQ(At("txt_screensaver_screen4").text, "7/12");
  for (int i = 37; i <= 48; ++i) {
    EXPECT_EQ(At(Piece(i)).visible, i <= 43) << i;
    EXPECT_EQ(session.engine().scene.Exists(Piece(i) + "_counter"), i > 43) << i;
    // Even found pieces can't be taken up here, as a picture opens only when it has all twelve.
    EXPECT_FALSE(Reachable(Piece(i))) << i;
  }
  EXPECT_FALSE(Reachable("obj_screensaver_screen4_clk_open"));
  EXPECT_EQ(At("spr_screensaver_arrow1").alp, 0);
}

TEST_F(CollectionsTest, TheScatteringBeginsAndEndsWhereThePiecesLie) {
  // The flying copies must match the real pieces both before the picture opens and after the
  // scattering, or the change from one to the other would be seen.
  const auto expect_no_jump = [this] {
    for (int i = 1; i <= 12; ++i) {
      const Object &piece = At(Piece(i)), &flying = At(Piece(i) + "_anim");
      EXPECT_NEAR(flying.ScenePosition().x, piece.pos_x, 0.1) << i;
      EXPECT_NEAR(flying.ScenePosition().y, piece.pos_y, 0.1) << i;
      // The remainder measures the difference to the nearest full turn, so 1.5 pi and -0.5 pi
      // count as the same angle.
      EXPECT_NEAR(std::remainder(flying.AngleIn(*piece.parent()) - piece.ang, 2 * pi), 0, 0.01)
          << i;
    }
  };
  std::fill_n(Saved().puzzle.begin(), 12, true);
  Visit("rm_screensaver");
  expect_no_jump();
  Click("obj_screensaver_screen1_clk_open", 0.5);
  EXPECT_FALSE(Reachable("spr_screensaver_button_main_menu"));
  Wait(0.5);
  expect_no_jump();
}

TEST_F(CollectionsTest, APieceTurnsTheShortWayAndFitsOnlyUpright) {
  OpenFirstPicture();
  // Piece 12 lies turned, so it is put down with the usual sound at its place but isn't counted as
  // done.
  Drag(12, Place(12));
  EXPECT_FALSE(Saved().puzzle_done[11]);
  EXPECT_EQ(At(Piece(12)).pos_z, 5);
  EXPECT_EQ(Sounded("aud_extra_puzzle_set"), 1);

  Drag(9, "spr_screensaver_arrow1", 0.1);  // from upright
  // Upright is 0, and a quarter back is 1.5 pi. The short way starts from 2 pi and falls, so early
  // in the turn the angle is still above 1.5 pi; the long way would start near 0.
  EXPECT_GT(At(Piece(9)).ang, 1.5 * pi);
  Drag(5, Place(5));  // while the other turns
  EXPECT_FALSE(Saved().puzzle_done[4]);
  EXPECT_DOUBLE_EQ(At(Piece(9)).ang, 1.5 * pi);
  Drag(5, Place(5));
  Drag(7, "spr_screensaver_arrow2", 0.1);  // to upright
  // The short way from 1.5 pi to upright starts at -0.5 pi and rises to 0, so it is negative on
  // the way.
  EXPECT_LT(At(Piece(7)).ang, 0);
  Drag(7, Place(7));  // who takes it up has seen enough of its turn
  EXPECT_TRUE(Saved().puzzle_done[6]);

  // Turns last for the chapter, places for good.
  Visit("rm_screensaver");
  EXPECT_EQ(At(Piece(9)).ScenePosition(), screensaver::kCuts[8].scattered);
  EXPECT_NEAR(At(Piece(9)).ang, 1.5 * pi, 0.01);
  // The restart brings piece 9 back to upright, while piece 5 is fixed at its place and can't be
  // taken up any more.
  session.StartAgain(false);
  Visit("rm_screensaver");
  EXPECT_EQ(At(Piece(9)).ang, 0);
  EXPECT_EQ(At(Piece(5)).ScenePosition(), At(Place(5)).ScenePosition());
  EXPECT_FALSE(Reachable(Piece(5)));
}

TEST_F(CollectionsTest, APictureIsPutTogetherAndHungOnTheScreen) {
  OpenFirstPicture();
  for (int i = 12; i >= 1; --i) {
    EXPECT_FALSE(Reachable("spr_screensaver_button_setscreensaver1"));
    // The table tells how many quarter turns by this arrow bring a piece upright; only then does
    // it fit.
    for (int left = screensaver::kCuts[size_t(i - 1)].quarters; left > 0; --left) {
      Drag(i, "spr_screensaver_arrow1");
    }
    Drag(i, Place(i), 0.1);
  }
  EXPECT_EQ(At("spr_screensaver_arrow2").alp, 0);
  session.StartAgain(false);
  Visit("rm_screensaver");
  EXPECT_EQ(At("spr_screensaver_screen1").alp, 1);

  const auto& requests = session.engine().services->requests;
  // Gives the new request as text, or "" if the click led to none. It reads the list of the
  // current services, so it must not be called after they are replaced below.
  const auto answer = [&](const char* platform, const std::string& side) {
    session.engine().machine.platform = platform;
    const size_t before = requests.size();
    Click("spr_screensaver_button_setscreensaver1");
    Click("dialog_common_button_" + side);
    if (requests.size() == before) return std::string();
    return requests.back().what + " " + requests.back().arguments[0].get<std::string>();
  };
  const std::string content = "assets/levels/menu/rm_screensaver/content/";
  // The right button declines and the left one agrees. What is asked for depends on the platform:
  // a screensaver on pc, a wallpaper on mac.
  EXPECT_EQ(answer("pc", "right"), "");
  EXPECT_EQ(answer("pc", "left"), "screensaver " + content + "screensaver_1/screensaver_1.scr");
  EXPECT_EQ(answer("mac", "left"), "wallpaper " + content + "wallpaperscreensaver_1.jpg");
  EXPECT_FALSE(At("wnd_dialog_common").InLiveTree());

  // Refuses both requests, so that the failure message is due on either platform.
  struct BareDesktop : engine::Services {
    bool SetWallpaper(const std::string&) override { return false; }
    bool InstallScreensaver(const std::string&) override { return false; }
  };
  session.engine().services = std::make_unique<BareDesktop>();
  for (const char* platform : {"pc", "mac"}) {
    session.engine().machine.platform = platform;
    Click("spr_screensaver_button_setscreensaver1");
    Click("dialog_common_button_left");
    EXPECT_EQ(At("txt_dialog_common").text, "str_dialog_common_nothung");
    // The message has to be closed, or it would cover the button in the next round.
    Click("dialog_common_button_center");
  }
}

}  // namespace game::collections_test
