/*
 * Plays a small quay by clicks and drops to check how items are taken, used, refused and spent,
 * and how zones and close-ups open and close around them. A drop on the right spot locks the
 * player and starts an action, and the event counts as done only when that action ends, so the
 * tests let time pass before they look. Several of them also compare the live scene with a replay
 * of the story, which must show no difference.
 */
#include "game/levels/common/story/items.h"

#include "game/levels/common/locks.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "tests/unit/support/quay.h"

namespace game {
namespace items_test {

class ItemsTest : public QuayTest {
 protected:
  // Which of the three sounds answers is left open, so they are added up. The sum runs from the
  // start of the test, not from the last call.
  int Refused() {
    return Heard("aud_wrongapply1") + Heard("aud_wrongapply2") + Heard("aud_wrongapply3");
  }
  bool Done(const std::string& event) { return game().flags->Done(event); }
  bool Held(const std::string& item) { return game().iface->InventoryHas(item); }
};

TEST_F(ItemsTest, AnItemIsTakenAndOpensTheWayToWhereItIsNeeded) {
  Click("spr_quay_knife");
  EXPECT_TRUE(Held("inv_knife"));
  // Dropped on a gate, the knife only opens the zone. It is not used up, and the event stays
  // undone until it is dropped on the spot inside.
  Drop("inv_knife", "gzz_quay_crate");
  Pass(0.6);
  EXPECT_EQ(zone(), "zz_crate");
  EXPECT_FALSE(Done("use_knife_crate"));

  game().places->CloseSubRoom();
  Pass(0.6);
  // The gate looks at the spot behind it: when that takes no input, the knife is refused and the
  // zone stays shut.
  object("gfx_net_knife_net_zone").input = false;  // nothing to be done there yet
  Drop("inv_knife", "gzz_quay_net");
  EXPECT_EQ(zone(), "");
  EXPECT_EQ(Refused(), 1);
}

TEST_F(ItemsTest, AUseRunsItsActionAndTheItemLeavesWithTheLastOne) {
  Click("spr_quay_knife");
  Drop("inv_knife", "gfx_quay_knife_sail_zone");
  EXPECT_TRUE(game().locks->locked());
  EXPECT_FALSE(Done("use_knife_sail"));
  EXPECT_FALSE(object("inv_knife").visible);  // the action shows it at work
  Pass(0.6);
  EXPECT_TRUE(object("inv_knife").visible);
  EXPECT_FALSE(game().locks->locked());
  EXPECT_TRUE(Done("use_knife_sail"));
  EXPECT_FALSE(object("spr_quay_sail").visible);
  EXPECT_FALSE(object("gfx_quay_knife_sail_zone").exists());

  Open("zz_crate");
  EXPECT_FALSE(object("spr_crate_rope").visible);
  Drop("inv_knife", "gfx_crate_knife_crate_zone");
  Pass(0.6);
  EXPECT_TRUE(object("spr_crate_rope").visible);
  // The knife stays because the net still needs it.
  EXPECT_TRUE(Held("inv_knife"));
  game().places->CloseSubRoom();
  Pass(0.6);

  // After a load everything is as it was, and goes on.
  EXPECT_EQ(session.ReplayDifferences(), List{});
  session.StartAgain(true);
  Pass(5);

  Open("zz_net");
  Drop("inv_knife", "gfx_net_knife_net_zone");
  // The last use takes the item out of the inventory at once, before its action has ended.
  EXPECT_FALSE(Held("inv_knife"));
  Pass(1);
  EXPECT_EQ(zone(), "");  // nothing is left to do there
  EXPECT_FALSE(object("gzz_quay_net").input);
  EXPECT_EQ(session.ReplayDifferences(), List{});
}

TEST_F(ItemsTest, AWrongDropIsAnsweredNeverTwiceAlike) {
  Click("spr_quay_knife");
  game().iface->InventoryItemAdd("inv_rope");
  Drop("inv_rope", "gfx_quay_knife_sail_zone");
  EXPECT_EQ(Refused(), 1);

  // While this lock is set, even the right item on the right spot is refused.
  game().items->UseItemLock = true;
  Drop("inv_knife", "gfx_quay_knife_sail_zone");
  game().items->UseItemLock = false;
  EXPECT_EQ(Refused(), 2);

  game().navigation->GotoSubRoom("zz_crate");
  // Other tests give a zone 0.6 seconds to open. At 0.2 it is still moving, so the right item is
  // turned down each time.
  Pass(0.2);
  double last = 0;
  for (int i = 0; i < 20; ++i) {
    game().items->UseItem("inv_knife");  // the zone is still on its way in
    // The save holds the number of the answer given last, so comparing it with the round before
    // shows that none is repeated.
    const double said = game().save.wrongapply.at("wrongapply");
    EXPECT_NE(said, last);
    last = said;
  }
  // The two refusals from before the loop and its 20 rounds.
  EXPECT_EQ(Refused(), 22);
  EXPECT_FALSE(Done("use_knife_crate"));
}

TEST_F(ItemsTest, TheChapterAnswersOtherDrops) {
  int heard = 0;
  // A drop on the listed target runs the callback in place of a refusal. On another target the
  // same item is refused as usual.
  game().items->use_add["inv_rope"] = {{.target = "spr_quay_knife", .callback = [&] { ++heard; }}};
  game().iface->InventoryItemAdd("inv_rope");
  Drop("inv_rope", "spr_quay_knife");
  Drop("inv_rope", "gzz_quay_net");
  EXPECT_EQ(heard, 1);
  EXPECT_EQ(Refused(), 1);
}

TEST_F(ItemsTest, AZoneClosesWhenNothingIsLeftInIt) {
  Click("spr_quay_knife");
  Open("zz_crate");
  Drop("inv_knife", "gfx_crate_knife_crate_zone");
  Pass(0.6);
  // An unread note holds the zone open, although taking the rope is the last thing to do in it.
  game().places->notes_held["zz_crate"] = 1;
  Click("spr_crate_rope");
  Pass(0.6);
  EXPECT_TRUE(Held("inv_rope"));
  EXPECT_EQ(zone(), "zz_crate");

  // The note is read, and a piece of the puzzle still lies there.
  game().places->notes_held["zz_crate"] = 0;
  // One reason is enough to hold the zone: the note count is back at 0, but the answer stays false
  // until the puzzle piece is marked as found.
  EXPECT_FALSE(game().places->ZzCompleteCheck("get_rope"));
  game().save.achievements.emplace().puzzle[7] = true;
  EXPECT_TRUE(game().places->ZzCompleteCheck("get_rope"));

  EXPECT_FALSE(game().places->ZzCompleteCheck("get_knife"));  // that is no zone's
  EXPECT_EQ(game().engine.log.Count("not zoomable progress get_knife"), 1);
}

TEST_F(ItemsTest, ACloseUpIsAPlaceOfItsOwn) {
  Click("spr_quay_bag");
  game().iface->InventoryItemAdd("inv_rope");
  game().iface->InventoryOpen();
  Pass(0.5);
  // Clicking the bag in the inventory opens its close-up, which then counts as the current place,
  // just as a room or zone would.
  Click("inv_bag");
  EXPECT_EQ(game().places->GetCurrentPlace(), "inv_complex_bag");
  Drop("inv_rope", "gfx_bag_rope_bag_zone");
  EXPECT_FALSE(Held("inv_rope"));
  Pass(0.3);
  EXPECT_TRUE(Done("use_rope_bag"));

  // With the last thing out of it, the bag goes.
  Click("spr_bag_coin");
  EXPECT_TRUE(Held("inv_coin"));
  // The bag leaves the inventory with the click itself, while the way back to the room takes a
  // moment longer.
  EXPECT_FALSE(Held("inv_bag"));
  Pass(1);
  EXPECT_EQ(game().places->GetCurrentPlace(), "rm_quay");
  EXPECT_EQ(session.ReplayDifferences(), List{});
}

TEST_F(ItemsTest, GatesLeadToWhatTheirNamesSay) {
  Click("gzz_quay_crate");
  Pass(0.6);
  EXPECT_EQ(zone(), "zz_crate");
  game().places->CloseSubRoom();
  Pass(0.6);

  game().engine.input.Move(object("gzz_quay_net").ScenePosition());
  EXPECT_EQ(game().engine.cursor_number(), CURSOR_LOUPE);
  game().engine.input.Move({900, 700});
  EXPECT_EQ(game().engine.cursor_number(), CURSOR_DEFAULT);

  game().items->Gate_MDown("spr_quay_knife");  // that is no gate
  EXPECT_EQ(game().save.Current().currentroom, "rm_quay");

  EXPECT_EQ(Places::GateName("rm_tower", "rm_mysteryroom"), "grm_tower_mysteryroom");
  EXPECT_EQ(game().places->ZoneGate("zz_crate"), "gzz_quay_crate");
  // The owner is found from the middle part of the name: spr_crate_lid belongs to zz_crate.
  EXPECT_EQ(game().places->GetOwnerPlace("spr_crate_lid"), "zz_crate");
}

TEST_F(ItemsTest, ObjectsKeepTheirPlaceUnderAnotherParent) {
  Object& from = game().engine.scene.Create("obj_from", engine::Kind::kGroup);
  Object& to = game().engine.scene.Create("obj_to", engine::Kind::kGroup);
  from.scale_x = from.scale_y = 2;
  from.ang = 0.4;
  to.pos_x = 70;
  to.scale_x = to.scale_y = 0.5;
  to.ang = -1;
  Object& thing = object("spr_quay_knife");
  thing.scale_x = -1;
  thing.AttachTo(from);
  const engine::Transform before = thing.World();
  game().places->ReattachInPlace("spr_quay_knife", "obj_to");
  const engine::Transform after = thing.World();
  EXPECT_EQ(thing.parent(), &to);
  // The knife is mirrored at -1 under a parent of scale 2, so it appears at -2. Under a parent of
  // scale 0.5 that takes -2 / 0.5 = -4, with the sign kept.
  EXPECT_NEAR(thing.scale_x, -4, 1e-9);
  // Three points that are not on one line fix a flat transform completely, so if these stay put,
  // the whole picture does.
  for (const Point corner : {Point{0, 0}, Point{30, 0}, Point{0, 30}}) {
    EXPECT_NEAR(after(corner).x, before(corner).x, 1e-9);
    EXPECT_NEAR(after(corner).y, before(corner).y, 1e-9);
  }
}

}  // namespace items_test
}  // namespace game
