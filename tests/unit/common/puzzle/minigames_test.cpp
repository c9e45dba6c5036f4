/*
 * Checks how puzzles and hidden object scenes are entered, skipped, explained and won, and what
 * they leave in the save. The fixture registers three rooms that record the calls made back into
 * them, and the records of the events they need. Tests move between rooms through the navigation,
 * then drive the puzzle, hud or finds object and compare records, sounds and notes. Entering a
 * room has to be followed by about a second of simulated time before the new room counts as
 * current.
 */
#include "game/levels/common/puzzle/minigames.h"

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace minigames_test {

class MinigamesTest : public SmallGame {
 protected:
  MinigamesTest() {
    game.chapter.progress = "std";
    game.chapter.relations["ho_shelf"] = {.exitroom = "rm_castlehall"};
    for (const char* event : {"win_mosaic", "win_shelf", "win_cellar"}) Record(event);
    game.hints->Set("win_mosaic", {.type = HintType::kWin,
                                   .use_place = "mg_mosaic",
                                   .room = "rm_castlehall",
                                   .zz = "mg_mosaic",
                                   .zz_gate = "gmg_castlehall_mosaic"});
    Make("grm_mosaic_castlehall").SetInputRect({0, 100, 200, 80});
    game.iface->WidgetAdd("int_button_skip", 600);
    game.iface->WidgetAdd("int_button_info", 600);
  }
  Progress& Record(const std::string& event) { return game.save.progress["std"].events[event]; }
  void Enter(const std::string& room) {
    game.navigation->GotoRoom(room);
    Pass(1.1);
  }
  int Heard(const std::string& sound) { return engine.audio.Started(sound); }

  // Keeps what the game calls back into the current room, and hands out as rules whatever id a
  // test has put into `info`.
  class Puzzle : public Room {
   public:
    using Room::Room;
    void Skip() override { ++skipped; }
    void ItemFound(const std::string& name, const std::string&) override { found.push_back(name); }
    std::optional<std::string> GetInfoId() override { return info; }
    int skipped = 0;
    List found;
    std::optional<std::string> info;
  };
  Puzzle mosaic_{*this, "mg_mosaic"}, hall_{*this, "rm_castlehall"}, shelf_{*this, "ho_shelf"};
};

TEST_F(MinigamesTest, TheSkipChargeGoesOnWhereItWasLeft) {
  game.save.gamemode = kAdvanced;
  Enter("mg_mosaic");
  EXPECT_TRUE(game.minigames->MiniGameShow("mosaic"));
  EXPECT_EQ(Heard("aud_mgenter_sfx"), 1);
  // Half a minute fills half the charge in this mode, so a full one takes about 60 s. Hiding
  // stores that share in the event's record, and the next showing goes on from there.
  Pass(30);
  EXPECT_TRUE(game.minigames->MiniGameHide("mosaic"));
  EXPECT_NEAR(*Record("win_mosaic").skiptimer, 0.5, 0.05);
  EXPECT_FALSE(game.minigames->MiniGameHide("mosaic"));  // none is shown

  // False means that the puzzle was shown before, and the sound of entering isn't played again.
  EXPECT_FALSE(game.minigames->MiniGameShow("mosaic"));
  EXPECT_EQ(Heard("aud_mgenter_sfx"), 1);
  EXPECT_NEAR(game.iface->ButtonSkipGetTime(), 0.5, 0.05);
  EXPECT_TRUE(game.minigames->MiniGameHide("mosaic", true));
  EXPECT_EQ(Heard("aud_mg_win"), 1);
}

TEST_F(MinigamesTest, TheWayBackIsHalfAsLargeWhileAPuzzleIsShown) {
  const double& top = scene["grm_mosaic_castlehall"].inputrect_y;
  game.minigames->MiniGameShow("mosaic");
  game.minigames->MiniGameShow("mosaic");
  // 100 + 80 / 2 = 140: the upper half of the area is given up. The second showing must not halve
  // it again.
  EXPECT_EQ(top, 140);
  game.minigames->MiniGameHide("mosaic");
  EXPECT_EQ(top, 100);
}

TEST_F(MinigamesTest, SkipsWhenItIsReadyAndAllowed) {
  Enter("mg_mosaic");
  game.hud->ButtonSkip_Click(false);
  game.save.gamemode = kHardcore;
  game.hud->ButtonSkip_Click(true);
  // Covers two refusals: a button that isn't ready, and a ready one in a mode that allows no
  // skipping.
  EXPECT_EQ(mosaic_.skipped, 0);
  game.save.gamemode = kCasual;
  game.hud->ButtonSkip_Click(true);
  EXPECT_EQ(mosaic_.skipped, 1);
  EXPECT_GT(game.iface->ButtonSkipGetTime(), 0.9);
}

TEST_F(MinigamesTest, RulesAreThoseOfThePuzzleOrWhatItsPlaceSays) {
  Enter("mg_mosaic");
  // When the room gives no id, the key is made from the puzzle's name: mg_mosaic becomes
  // ifo_mosaic.
  EXPECT_EQ(game.hud->GetInfoText(), "ifo_mosaic");
  mosaic_.info = "ifo_second_stage";
  EXPECT_EQ(game.hud->GetInfoText(), "ifo_second_stage");
  Enter("rm_castlehall");
  game.minigames->MiniGameShow("safe");  // in one of its zones
  EXPECT_EQ(game.hud->GetInfoText(), "ifo_safe");
  EXPECT_EQ(game.hud->GetInfoLongText(), std::nullopt);
}

TEST_F(MinigamesTest, TutorialButtonsReachTheStep) {
  // The inner lambda copies the pointer `what`. It points to a string literal, so it is still
  // valid after note() has returned.
  const auto note = [this](const char* what) { return [=, this] { Note(what); }; };
  game.hud->tutorial = {
      .click = note("click"), .disable = note("disable"), .special_disable = note("special")};
  for (const char* button : {"yes", "empty", "no", "skip", "other"}) {
    game.hud->Tutorial_Click(button);
  }
  // Four buttons reach one of the three callbacks each; the unknown one only leaves a line in the
  // log.
  EXPECT_EQ(Notes().size(), 4u);
  EXPECT_EQ(engine.log.Count("impossible other"), 1);
}

// --- hidden objects

TEST_F(MinigamesTest, FindsAreKeptOnceAndGoneOnReturn) {
  Enter("ho_shelf");
  Make("spr_shelf_cup_left");
  Make("spr_shelf_cup_right");
  game.finds->HoTaskFind("spr_shelf_cup_left");
  game.finds->HoTaskFind("spr_shelf_cup_left");  // it still flies
  const Progress& shelf = Record("win_shelf");
  ASSERT_EQ(shelf.found.size(), 1u);
  // No task was passed, so it is read from the object's name: spr_shelf_cup_left belongs to "cup".
  EXPECT_EQ(shelf.found[0].task, "cup");
  EXPECT_TRUE(shelf.start);
  EXPECT_EQ(shelf_.found, List{"cup"});
  // Removes the objects that the record lists as found. The right cup belongs to the same task but
  // was not found, so it stays.
  game.finds->ProcessHoStart("shelf");
  EXPECT_FALSE(scene.Exists("spr_shelf_cup_left"));
  EXPECT_TRUE(scene.Exists("spr_shelf_cup_right"));
}

TEST_F(MinigamesTest, AWonSceneLeadsBackToItsRoom) {
  game.events->AddSubscriber("win_shelf", [this] { Note("reward"); });
  Enter("ho_shelf");
  Notes();
  game.finds->DialogHo_Show();
  // The win and the room to go back to are recorded as soon as the dialog appears, while the
  // reward waits until it is hidden. A game closed in between therefore keeps its win.
  EXPECT_TRUE(Record("win_shelf").done);
  EXPECT_EQ(game.save.Current().currentroom, "rm_castlehall");
  EXPECT_EQ(Notes(), List{});
  game.finds->DialogHo_Hide();
  game.finds->DialogHo_Hide();  // a second click
  EXPECT_EQ(Notes(), (List{"0 reward", "0 ho_shelf PreClose"}));
  Pass(1.1);
  EXPECT_EQ(game.rooms->GetCurrent(), "rm_castlehall");
}

TEST_F(MinigamesTest, ASceneInAZoneBelongsToItsRoom) {
  hall_.DefineAction("win_cellar", [this](const std::string&) { Note("won"); });
  Enter("rm_castlehall");
  game.finds->DialogHo_Show();  // no scene is played
  game.finds->DialogHo_Hide();
  // From here on finds and dialog belong to win_cellar. Its end runs an action of the room, and
  // the player stays where he is.
  hall_.mini_ho = "cellar";
  game.finds->HoTaskFind("spr_cellar_bat", "bat");
  EXPECT_EQ(Record("win_cellar").found.size(), 1u);
  Notes();
  game.finds->DialogHo_Show();
  game.finds->DialogHo_Hide();
  EXPECT_EQ(Notes(), List{"0 won"});
  EXPECT_EQ(game.rooms->GetCurrent(), "rm_castlehall");
}

}  // namespace minigames_test
}  // namespace game
