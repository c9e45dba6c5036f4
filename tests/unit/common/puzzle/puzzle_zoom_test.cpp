/*
 * Follows a puzzle that fades in above a zone, from the click that opens it to the ways it can
 * close, and the effects shown for found objects. The fixture puts a lock and its puzzle into a
 * zone and enters the room; a test then calls SetUp with its options and opens the zone before it
 * clicks. The four callbacks write notes, whose times count from the moment the zone was open.
 */
#include "game/levels/common/puzzle/puzzle_zoom.h"

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/story/items.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace puzzle_zoom_test {

/// A zone with a lock on it; a click on that shows the puzzle.
class PuzzleZoomTest : public SmallGame {
 protected:
  PuzzleZoomTest() {
    game.chapter.progress = "std";
    game.save.progress["std"].events["win_lock"] = {};
    game.hints->Set("win_lock", {.type = HintType::kClick,
                                 .use_place = "gfx_shed_win_lock_zone",
                                 .room = "rm_yard",
                                 .zz = "zz_shed",
                                 .zz_gate = "gzz_yard_shed"});
    lock.AttachTo(zone_);
    puzzle.AttachTo(zone_);
    puzzle.pos_z = 5;
    game.navigation->GotoRoom("rm_yard");
    Pass(2);
  }
  // Because it takes a parameter, this is not the SetUp() that the test library runs by itself; a
  // test calls it when it wants the puzzle. It replaces four callbacks and leaves `reset` as
  // given.
  void SetUp(PuzzleOptions options) {
    options.preopen = [this] { Note("preopen"); };
    options.open = [this] { Note("open"); };
    options.preclose = [this] { Note("preclose"); };
    options.close = [this] { Note("close"); };
    game.puzzles->mmgZoomInit("win_lock", std::move(options));
  }
  void OpenZone() {
    game.navigation->GotoSubRoom("zz_shed", Point{100, 100});
    Pass(1);
    Notes();
  }
  // Holds only when no fade is running: the three values have to agree, and `open` is compared
  // with the opacity as 0 or 1.
  void ExpectOpen(bool open) const {
    EXPECT_EQ(game.puzzles->IsOpen("win_lock"), open);
    EXPECT_EQ(game.items->UseItemLock, open);
    EXPECT_EQ(puzzle.alp, open);
  }

  Room yard_{*this, "rm_yard"};
  Object& zone_ = Make("zz_shed", {}, {600, 400});
  Object& lock = Make("gfx_shed_win_lock_zone", {-100, 0}, {40, 40});
  Object& puzzle = Make("obj_shed_win_lock_zoom", {}, {300, 300});
  // The lock hangs 100 left of the zone's centre: 512 - 100 = 412. The puzzle covers x from 362 to
  // 662, so 250 lies beside it but still inside the zone, which begins at 212.
  const Point on_lock{412, 350}, beside{250, 200};  // the zone lies at 512 350
};

TEST_F(PuzzleZoomTest, FadesInOverItsZoneAndOutAgain) {
  SetUp({});
  OpenZone();
  Click(beside);
  EXPECT_EQ(Notes(), List{});
  Click(on_lock);
  // Items are locked from the first moment of the fade, before the puzzle counts as open.
  EXPECT_TRUE(game.items->UseItemLock);
  Pass(0.2);
  Click(beside);  // nothing can be clicked while it moves
  Pass(0.4);
  EXPECT_EQ(Notes(), (List{"0 preopen", "0.5 open"}));
  ExpectOpen(true);
  Click(beside);
  Pass(0.6);
  EXPECT_EQ(Notes().back(), "0.5 close");
  ExpectOpen(false);
  EXPECT_FALSE(puzzle.visible);
  EXPECT_TRUE(game.navigation->IsInSubRoom());
}

TEST_F(PuzzleZoomTest, ZoneTakesAnOpenPuzzleWithIt) {
  for (const bool fast : {false, true, false}) {  // set up anew each time
    SetUp({.reset = [this] { Note("reset"); }});
    if (fast) game.puzzles->mmgZoomInitFast("win_lock");
    OpenZone();
    ExpectOpen(fast);
    // After 0.1 s the fade is still running, after 0.6 s it has ended. Closing the zone must reset
    // the puzzle in both cases, and the next opening must find it as it was set up.
    for (const double seconds : {0.1, 0.6}) {  // first while it is still on its way
      if (!game.puzzles->IsOpen("win_lock")) Click(on_lock);
      Pass(seconds);
      Notes();
      game.navigation->CloseSubRoom();
      Pass(1);
      // Cuts off a time of three characters and a space, as in "0.5 reset".
      EXPECT_EQ(Notes().back().substr(4), "reset");
      ExpectOpen(false);
      OpenZone();
      ExpectOpen(fast);
    }
    game.navigation->CloseSubRoom();
    Pass(1);
  }
}

TEST_F(PuzzleZoomTest, WonPuzzleIsNotSetUpAgain) {
  game.save.progress["std"].events["win_lock"].done = true;
  SetUp({});
  OpenZone();
  Click(on_lock);
  game.puzzles->mmgZoomShow("win_lock");
  game.puzzles->mmgZoomShow("win_unknown");
  Pass(1);
  EXPECT_EQ(Notes(), List{});
  EXPECT_FALSE(game.items->UseItemLock);
}

TEST_F(PuzzleZoomTest, FoundObjectFadesWhereItStood) {
  OpenZone();
  const Point at = lock.ScenePosition();
  game.puzzles->FxAnmObj("gfx_shed_win_lock_zone");
  game.puzzles->FxAnmObj("obj_shed_win_lock_zoom");
  game.puzzles->FxAnmObj("spr_shed_nothing");
  // Three calls, one sound: the second comes in the same moment as the first, and the third names
  // no object.
  EXPECT_EQ(engine.audio.Started("aud_ho_clk"), 1);
  EXPECT_NEAR(lock.ScenePosition().x, at.x, 1e-6);
  EXPECT_NEAR(lock.ScenePosition().y, at.y, 1e-6);
  EXPECT_FALSE(lock.HangsBelow(zone_));
  Pass(0.5);
  EXPECT_TRUE(lock.visible);
  Pass(0.2);
  EXPECT_FALSE(lock.visible);
}

TEST_F(PuzzleZoomTest, FindsOfBothKindsShareOneClickAMoment) {
  OpenZone();
  game.puzzles->FxAnmObj("gfx_shed_win_lock_zone");
  const Object& glitter = game.puzzles->Glitter("obj_shed_win_lock_zoom", "", "zz_shed");
  EXPECT_EQ(engine.audio.Started("aud_ho_clk"), 1);
  Pass(4.9);
  // The glitter is still there after 4.9 s and gone after 5.1 s. By now enough time has passed for
  // another find to be heard.
  EXPECT_TRUE(glitter.active);
  game.puzzles->FxAnmObj("gfx_shed_win_lock_zone");
  EXPECT_EQ(engine.audio.Started("aud_ho_clk"), 2);
  Pass(0.2);
  EXPECT_FALSE(glitter.active);
}

}  // namespace puzzle_zoom_test
}  // namespace game
