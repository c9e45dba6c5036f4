/*
 * Feeds faulty rows to the story's own check and compares its complaints word for word. The extra
 * rows belong to a place told after the quay, and that order matters, because the check judges
 * what is there by the time an event comes up. Some faults are logged as soon as a row is added,
 * while others appear only when the check is run. The last test leaves the rows alone and spoils
 * the scene instead, to see whether a separate search finds what can't be clicked or dropped on.
 */
#include "game/levels/common/story/story.h"
#include "tests/unit/support/quay.h"
#include "tools/player/reach.h"

namespace game {
namespace story_check_test {

/// More rows for the quay, told after its own.
class Afterthought : public StoryPlace {
 public:
  explicit Afterthought(Game& game) : StoryPlace(game, "rm_afterthought") {}
  void Init() override {}

  Spot quay{*this, game_, "rm_quay", "", ""};
  Spot crate{*this, game_, "rm_quay", "zz_crate", "gzz_quay_crate"};
};

class StoryCheckTest : public QuayTest {
 protected:
  // The event is put on the progress list in advance, so that rows for it are not reported as
  // unknown. Until one is added, its lack of a row is the single fault left.
  StoryCheckTest() { game().chapter.progress_names.push_back("clk_gull"); }

  List Faults() {
    List faults = game().story->Check();
    std::erase(faults, "use_knife_crate: there is no text bbt_need_crate");  // the quay has none
    return faults;
  }

  Afterthought more{game()};
};

TEST_F(StoryCheckTest, EveryNameInARowExists) {
  EXPECT_EQ(Faults(), List{"clk_gull: no row tells how it happens"});
  // Nearly every name in this row is wrong, and each must be reported separately. Both branches of
  // the If are searched, whichever would run, and so is its condition. The sail itself exists, so
  // only its function is missing.
  more.quay.Add(game::Click{
      .event = "clk_gull",
      .place = "spr_quay_bag",
      .action = {If({"get_fish"}, {Play("anm_quay_gull", "fly")}, {Hear("aud_gull"), Say("gull")})},
      .end = {Remove("spr_quay_nest"), Attach("spr_quay_sail", "obj_quay_mast"),
              LastFrame("spr_quay_sail", "torn")},
      .after_text = true,
      .next = {"get_feather"}});
  // Names the row leaves out are made from the event and the spot: use_coin in the quay leads to
  // gfx_quay_coin_zone and bbt_need_coin.
  more.quay.Add(Use{.event = "use_coin", .need = Need{"anm_quay_slot", "rattle", "aud_slot"}});
  // The spot is a temporary, but its row stays in the story after it is gone.
  Spot(more, game(), "rm_quay", "zz_boat", "gzz_quay_boat").Add(Take{.event = "get_coin"});
  EXPECT_EQ(
      Faults(),
      (List{"clk_gull: rm_afterthought has no action get_feather",
            "clk_gull: spr_quay_sail has no function \"torn\"",
            "clk_gull: the chapter's progress list has no get_fish",
            "clk_gull: there is no object anm_quay_gull",
            "clk_gull: there is no object obj_quay_mast",
            "clk_gull: there is no object spr_quay_nest", "clk_gull: there is no sound aud_gull",
            "clk_gull: there is no text bbt_after_clk_gull", "clk_gull: there is no text bbt_gull",
            "get_coin: there is no object gzz_quay_boat",
            "get_coin: there is no object spr_boat_coin", "get_coin: there is no object zz_boat",
            "use_coin: the chapter's progress list has no use_coin",
            "use_coin: there is no object anm_quay_slot",
            "use_coin: there is no object gfx_quay_coin_zone",
            "use_coin: there is no sound aud_slot", "use_coin: there is no text bbt_need_coin"}));
}

TEST_F(StoryCheckTest, AnEventHasOneRow) {
  more.quay.Add(Take{.event = "get_knife"});
  EXPECT_EQ(game().engine.log.Count("ERROR: two rows tell of get_knife"), 1);
}

TEST_F(StoryCheckTest, NothingIsNeededBeforeItIsThere) {
  // A late row can put an earlier one in the wrong: because clk_gull enables the gate to the net,
  // that gate counts as closed until then, which is too late for use_knife_net.
  more.quay.Add(game::Click{.event = "clk_gull",
                            .place = "spr_quay_bag",
                            .logic = {Enable("gzz_quay_net"), Show("spr_quay_sail")}});
  more.quay.Add(
      React{.event = "get_knife", .end = {Enable("gfx_crate_knife_crate_zone").When({"get_bag"})}});
  // The knife now counts as coming with get_rope, so the two uses told before that are reported.
  // use_knife_net is named for its gate alone.
  game().story->Give("get_rope", "inv_knife");  // as the last part of it would
  more.quay.Add(Use{.event = "use_rope_bag", .item = "inv_complex_bag", .place = "spr_quay_knife"});
  EXPECT_EQ(
      Faults(),
      (List{"clk_gull: after a load elsewhere use_knife_sail undoes this for spr_quay_sail; say it "
            "in `end`",
            "use_knife_crate: gfx_crate_knife_crate_zone is only there later in the story",
            "use_knife_crate: inv_knife only comes later in the story, with get_rope",
            "use_knife_net: gzz_quay_net is only there later in the story",
            "use_knife_sail: inv_knife only comes later in the story, with get_rope",
            "use_rope_bag: nothing gives inv_complex_bag"}));
}

TEST_F(StoryCheckTest, WhatIsPutAwayFirstAndComesBackLaterIsThereAtTheStart) {
  // The first change to an object tells how it must start. The sail is hidden by use_knife_sail
  // before this row shows it, so it starts visible, while the lid is only ever shown and so starts
  // hidden.
  more.quay.Add(React{.event = "clk_gull", .end = {Show("spr_quay_sail", "spr_crate_lid")}});
  game().story->SetStage();
  EXPECT_TRUE(object("spr_quay_sail").visible);  // the knife hides it
  EXPECT_FALSE(object("spr_crate_lid").visible);
}

TEST_F(StoryCheckTest, NoActionWaitsForTheRoomBehindItsZone) {
  const Act moves = Fade("spr_quay_sail", 0, 1);
  // The sail is in the room and the row in a zone. Waiting for its fade is a fault while the zone
  // is open, but not once the zone has been closed first, nor in Meanwhile, which nobody waits
  // for.
  const std::pair<Action, int> cases[] = {{{Hear("aud_gull"), Together({moves})}, 1},
                                          {{InOrder({CloseZone()}), moves}, 0},
                                          {{Meanwhile({moves})}, 0}};
  for (const auto& [action, faults] : cases) {
    // The log keeps growing over the cases, so only the difference belongs to this one.
    const int before = game().engine.log.Count("never ends");
    more.crate.Add(game::Click{.event = "clk_gull", .action = action});
    EXPECT_EQ(game().engine.log.Count("never ends") - before, faults);
  }
}

TEST_F(QuayTest, WhatThePlayerCouldNotReachIsFound) {
  // The untouched quay must give an empty list, or the faults below could not be told from its
  // own.
  EXPECT_EQ(tools::OutOfReach(game()), List{});

  // The chapter is started afresh, so that the second search doesn't depend on the state the first
  // one left.
  session.NewPlayer("Ada", 0);
  session.StartChapter("harbour");
  object("spr_quay_sail").input = true;  // it lies over the place for the knife
  object("spr_crate_rope").pos_x = 400;  // beside the zone's picture
  object("spr_quay_bag").input = false;  // and no event changes that
  object("gfx_net_knife_net_zone").AttachTo("zz_crate");
  // The area still takes input, but no longer at its middle, and that is where a drop is tried.
  object("gfx_bag_rope_bag_zone").SetInputRect({40, 40, 20, 20});
  object("gfx_net_knife_net_zone").pos_y = 100;
  EXPECT_EQ(tools::OutOfReach(game()),
            (List{"use_knife_sail: no point of gfx_quay_knife_sail_zone can be clicked",
                  "get_rope: no point of spr_crate_rope can be clicked",
                  "use_knife_net: gfx_net_knife_net_zone doesn't lie in zz_net",
                  "get_bag: spr_quay_bag has no input by then",
                  "use_rope_bag: nothing can be dropped on the middle of gfx_bag_rope_bag_zone"}));
}

}  // namespace story_check_test
}  // namespace game
