/*
 * Drives the item bar and the close-up of an item through a small scene with simulated time, and
 * judges them by positions, parents and input flags. InventoryTest supplies the moves the tests
 * share: things are laid out or items held, the pointer drags, time passes, and Row or
 * ExpectInSlot reads the result. StormTest plays random moves on the same fixture, then compares
 * the bar with its own books. CloseUpTest builds a room with a bag. Handlers write notes with a
 * time; reading them with Notes empties the list and restarts its clock, so expected times count
 * from there.
 */
#include "game/shared/interface/inventory.h"

#include <algorithm>
#include <random>
#include <set>

#include "game/levels/common/locks.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/story/story.h"
#include "game/levels/common/timers.h"
#include "game/shared/engine_messages.h"
#include "game/shared/interface/complex_inv.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace inventory_test {

/// A bar that hides by itself, and things lying around that a click takes. On the place an item is
/// used up.
class InventoryTest : public SmallGame {
 protected:
  InventoryTest() {
    run.messages = std::make_unique<EngineMessages>(run);
    game.iface->WidgetAdd("int_inventory", 9);
    game.iface->WidgetAdd("int_button_lock", 0);
    scene["spr_int_inventory"].width = 786;  // there are no pictures here
    scene["spr_int_inventory"].height = 116;
    place_.AttachTo(scene.level());
  }
  Inventory& bar() { return *game.iface->inventory; }
  // The position grows downwards, so a value above 698 means that the bar has begun to go down.
  double Height() { return scene["int_inventory_impl"].pos_y; }  // 698 open, 784 shut

  // An item that exists is returned as it is, with the drop handler it got the first time. That
  // lets Lay and Hold name an item again after it was used up, since the object outlives its slot
  // in the bar.
  Object& Own(const std::string& item) {
    if (scene.Exists("inv_" + item)) return scene["inv_" + item];
    Object& object = Make("inv_" + item, {}, {100, 100});
    // The item's name is captured by copy, as the handler runs long after Own has returned. The
    // note is written before the removal, so a test reads "k used" even though the item is then
    // gone from the bar.
    object.on_drop = [this, item](const engine::Pointer& pointer) {
      const bool hit = scene.DropTest(*pointer.sender, place_);
      Note(item + (hit ? " used" : " dropped"));
      if (hit) game.iface->InventoryItemRemove("inv_" + item);
    };
    return object;
  }
  // Makes both halves of a pick-up: the item that will lie in the bar and the thing in the scene
  // that is clicked. The note comes from the callback, so its time is that of the landing and not
  // of the click.
  void Lay(const std::string& item, Point at = kThing) {
    Own(item);
    Object& thing = Make("spr_" + item, at, {50, 50});
    thing.AttachTo(scene.level());
    thing.on_press = [this, item](const engine::Pointer&) {
      game.iface->InventoryItemAdd("inv_" + item, "spr_" + item,
                                   [=, this] { Note("got " + item); });
    };
  }
  /// Items of one letter each, there at once.
  void Hold(const std::string& items) {
    // No source is named here, so nothing flies. The wait at the end gives the row time to settle,
    // because Row counts an item only when its slot is fully opaque.
    for (const char item : items) {
      Own({item});
      game.iface->InventoryItemAdd(std::string("inv_") + item);
    }
    Pass(0.4);
  }
  /// Those that can be seen, and the arrows that lead to more.
  std::string Row() {
    std::string row;
    for (const std::string& item : bar().Items()) {
      // A slot in the middle of fading is left out, so a row read too early comes out short. The
      // four characters cut off are the prefix "inv_".
      if (scene["hub_int_inventory_" + item.substr(4)].alp == 1) row += item.substr(4);
    }
    const bool left = scene["obj_int_inventory_btn_left"].input;
    const bool right = scene["obj_int_inventory_btn_right"].input;
    // With a to h held and b to g in view the result is "<bcdefg>"; an arrow that takes no input
    // leaves out its sign.
    return (left ? "<" : "") + row + (right ? ">" : "");
  }
  /// Takes the item out of the bar, which is up.
  void Drag(const std::string& item) {
    // Leaves the button pressed, so the caller has to release it. The press goes to where the item
    // is at this moment, which is why the bar must be up and at rest.
    const Point from = scene["inv_" + item].ScenePosition();
    engine.input.Press(from);
    engine.input.Move({from.x, from.y - 20});
    Pass(0.2);
  }
  // Checks the whole chain from the item through its holder to the slot. A holder at the origin
  // with scale 0.8 shows that a flight has come to its end, and the flags that the item can be
  // grabbed again.
  void ExpectInSlot(const std::string& item) {
    const Object& object = scene["inv_" + item];
    const Object& holder = scene["itm_int_inventory_" + item];
    EXPECT_EQ(object.parent(), &holder) << item;
    EXPECT_EQ(holder.parent(), &scene["sub_int_inventory_" + item]) << item;
    EXPECT_EQ((Point{holder.pos_x, holder.pos_y}), Point{}) << item;
    EXPECT_NEAR(holder.scale_x, 0.8, 1e-9) << item;
    EXPECT_TRUE(object.input && object.visible && holder.visible && holder.active) << item;
  }

  // The point for nothing lies outside both the thing, 50 wide, and the place, 80 wide, so a
  // release there is a plain drop.
  static constexpr Point kThing{100, 100}, kNothing{400, 200}, kPlace{700, 300};
  // Members are initialised before the constructor's body runs, so the place exists by the time it
  // is attached to the level there.
  Object& place_ = Make("spr_room_place", kPlace, {80, 80});
};

// Follows one pick-up in time: at 0.4 the bar is up, at 0.5 the item lands and the thing
// disappears, at 0.6 the bar still stands, at 0.8 it is going down and at 1.0 it is shut. The
// second click must add neither a second flight nor a second note.
TEST_F(InventoryTest, AnItemFliesInAndTheBarShowsIt) {
  Lay("key");
  EXPECT_EQ(Height(), 784);
  Notes();
  Click(kThing);
  Click(kThing);  // twice in one go
  Pass(0.4);
  EXPECT_EQ(Height(), 698);
  EXPECT_TRUE(scene.Exists("spr_key"));
  EXPECT_FALSE(scene["inv_key"].Lives());  // nothing to grab yet
  Pass(0.1);
  EXPECT_FALSE(scene.Exists("spr_key"));
  Pass(0.1);
  EXPECT_EQ(Height(), 698);
  Pass(0.2);
  EXPECT_GT(Height(), 698);
  Pass(0.2);
  EXPECT_EQ(Height(), 784);
  EXPECT_EQ(Notes(), List{"0.5 got key"});

  const Object& slot = scene["hub_int_inventory_key"];
  EXPECT_EQ(slot.parent(), &scene["obj_int_inventory"]);
  EXPECT_EQ(slot.pos_x, 0);
  ExpectInSlot("key");
}

TEST_F(InventoryTest, EachPartOfAnItemHasItsOwnEnd) {
  Lay("key");
  Lay("tooth", {200, 100});
  Notes();
  Click(kThing);
  Pass(0.3);
  // The second flight starts at 0.3 while the first is still under way, and gets the number 2. Its
  // callback already finds the entry at 0, so the count has to be cleared before the callback is
  // run.
  game.iface->InventoryItemAdd("inv_key", "spr_tooth", [this] {
    EXPECT_EQ(bar().InventoryItemAddFly["inv_key"], 0);
    Note("got tooth");
  });
  EXPECT_TRUE(scene.Exists("fly_int_inventory_key_2"));
  EXPECT_EQ(bar().InventoryItemAddFly["inv_key"], 2);
  Pass(0.3);
  // At 0.6 the first part has landed but the second is in the air until 0.8, so the slot must not
  // take input yet. At 0.9 it does.
  EXPECT_FALSE(scene["hub_int_inventory_key"].input);
  Pass(0.3);
  EXPECT_TRUE(scene["hub_int_inventory_key"].input);
  EXPECT_EQ(Notes(), (List{"0.5 got key", "0.8 got tooth"}));
  EXPECT_EQ(bar().Items(), List{"inv_key"});
}

TEST_F(InventoryTest, AnItemMayLeaveWhileItFlies) {
  Lay("key");
  Notes();
  Click(kThing);
  Pass(0.2);
  // Removing the item at 0.2 doesn't cancel the flight's callback: the note still comes at 0.5.
  // Whatever waits for the pick-up would otherwise never go on.
  game.iface->InventoryItemRemove("inv_key");
  Pass(1);
  EXPECT_EQ(Notes(), List{"0.5 got key"});
  EXPECT_EQ(Height(), 784);

  Lay("key");  // a thing of the same name flies again
  Click(kThing);
  Pass(0.5);
  Drag("key");
  engine.input.Release(kNothing);
  Pass(0.1);
  game.iface->InventoryItemRemove("inv_key");  // on its way back
  Pass(0.7);
  EXPECT_EQ(Notes(), (List{"0.5 got key", "0.7 key dropped"}));
  EXPECT_EQ(Height(), 784);
  EXPECT_TRUE(scene.drag_layer().Children().empty());

  // The same item now makes a full trip after its two interrupted ones. Its drop is noted at 1.1,
  // which is 0.4 in Hold, 0.5 for opening and 0.2 in Drag.
  Hold("k");
  Own("key");
  game.iface->InventoryItemAdd("inv_key");
  game.iface->InventoryOpen();
  Pass(0.5);
  Drag("key");
  engine.input.Release(kNothing);
  Pass(0.2);
  EXPECT_EQ(Notes(), List{"1.1 key dropped"});
  ExpectInSlot("key");
}

// Of three calls with the same thing the first succeeds. The second comes while it flies, the
// third after it has gone, and both are refused with a line in the log and without running their
// callback.
TEST_F(InventoryTest, OneThingIsPickedUpOnce) {
  Lay("key");
  const auto add = [this](const char* from) {
    game.iface->InventoryItemAdd("inv_key", from, [=, this] { Note(from); });
  };
  Notes();
  add("spr_key");
  add("spr_key");
  Pass(1);
  add("spr_key");
  EXPECT_EQ(Notes(), List{"0.5 spr_key"});
  EXPECT_EQ(engine.log.Count("Error! Кто то дважды подобрал объект "), 2);
  add("");  // gifts come from nowhere, any number in a row
  add("");
  EXPECT_EQ(Notes().size(), 2u);
}

TEST_F(InventoryTest, NothingFliesWhileTheConsolePlays) {
  engine::Module console(engine.modules, "cheater");
  // With this operation answering true the pick-up is finished inside the click itself: the
  // callback is noted at 0 instead of 0.5, and the thing is gone before any time passes.
  RegisterOperations(console, {{"is_progress_executing_now", [] { return true; }}});
  Lay("key");
  Notes();
  Click(kThing);
  EXPECT_EQ(Notes(), List{"0 got key"});
  EXPECT_FALSE(scene.Exists("spr_key"));
  EXPECT_EQ(bar().Items(), List{"inv_key"});
}

TEST_F(InventoryTest, ADroppedItemComesBackUnlessItWasUsed) {
  Hold("k");
  // Auto-hide is switched off because Drag needs the bar up, and this test waits a good while
  // between its drags.
  bar().SetAutohide(false, true);
  const auto drop = [this](Point at) {
    engine.input.Move(at);
    engine.input.Release(at);
  };
  Notes();
  Drag("k");
  EXPECT_EQ(engine.cursor().image, "");
  drop(kNothing);
  // The way back takes 0.2. At 0.15 the item can't be grabbed yet, and the pointer moving just
  // then must not disturb the flight.
  Pass(0.15);
  EXPECT_FALSE(scene["inv_k"].input);
  engine.input.Move(kNothing);
  Pass(0.05);
  ExpectInSlot("k");

  // The refusal swallows the next release: the item stays on the pointer, on_drop isn't called and
  // no note is written. The release after that is an ordinary one and uses the item up.
  bar().InvSetDropable("inv_k", false, true);
  Drag("k");
  drop(kPlace);
  EXPECT_EQ(engine.input.dragged(), &scene["inv_k"]);
  EXPECT_EQ(Notes(), List{"0.2 k dropped"});
  drop(kPlace);
  EXPECT_EQ(Notes(), List{"0 k used"});
  EXPECT_EQ(engine.input.dragged(), nullptr);
  Pass(1);
  EXPECT_EQ(bar().Items(), List{});
  EXPECT_FALSE(scene.Exists("hub_int_inventory_k"));
  // The slot is deleted but the item's object is kept in a hub of its own, so it can be given to
  // the player again below.
  EXPECT_EQ(scene["inv_k"].parent(), &scene["int_inventory_items_hub"]);

  Hold("k");  // again, as if for the first time
  EXPECT_EQ(Row(), "k");
  ExpectInSlot("k");
  bar().InvSetDropable("inv_x", false, false);
  EXPECT_EQ(engine.log.Count("EROR: Trying set dropable not existing object inv_x"), 1);
}

TEST_F(InventoryTest, TheRowScrolls) {
  const auto left = [this] { bar().ArrowClick("left"); };
  const auto right = [this] { bar().ArrowClick("right"); };
  const auto remove = [this](const char* item) { bar().DeleteObject(item); };
  // The steps build on each other, so their order matters. Six items fit: with a to h held the end
  // of the row is "<cdefgh". ShowObject scrolls no further than needed, which brings "abcdef>" to
  // "<bcdefg>" for g. Once c and h are gone the six that remain fit, and both arrows go out.
  const std::tuple<const char*, std::function<void()>, const char*> steps[] = {
      {"all fit", [this] { Hold("abcdef"); }, "abcdef"},
      {"a new one is seen", [this] { Hold("gh"); }, "<cdefgh"},
      {"nothing is further right", right, "<cdefgh"},
      {"left", left, "<bcdefg>"},
      {"one step at a time", [&] { left(), left(); }, "abcdef>"},
      {"nothing is further left", left, "abcdef>"},
      {"shown from the right", [this] { bar().ShowObject("inv_g"); }, "<bcdefg>"},
      {"seen already", [this] { bar().ShowObject("inv_b"); }, "<bcdefg>"},
      {"added again", [this] { Hold("a"); }, "abcdef>"},
      {"one on the right goes", [&] { remove("inv_h"); }, "abcdef>"},
      {"", right, "<bcdefg"},
      {"one that is seen goes", [&] { remove("inv_c"); }, "abdefg"},
      {"one that isn't there", [&] { remove("inv_c"); }, "abdefg"},
  };
  for (const auto& [what, step, row] : steps) {
    step();
    Pass(0.4);
    EXPECT_EQ(Row(), row) << what;
  }
}

TEST_F(InventoryTest, ItStaysOpenAsLongAsThereIsAReason) {
  const Point shelf{300, 760};
  Hold("k");
  // The first number is how long the bar must still stand after the step, the second how much
  // later it must be shut. A click keeps it up for 10.4 and it is down at 11. Opening it again
  // after 9 starts the count anew, so it stands for another 9.9. Scrolling at 10.45 comes too late
  // to hold it.
  const std::tuple<const char*, std::function<void()>, double, double> cases[] = {
      {"clicked", [&] { Click(shelf); }, 10.4, 0.6},
      {"clicked twice at once", [&] { Click(shelf), Click(shelf); }, 10.4, 0.6},
      {"clicked again", [&] { Click(shelf), Pass(1), Click(shelf); }, 0, 0.6},
      {"a hint points into it", [this] { game.iface->InventoryOpen(); }, 10.4, 0.6},
      {"and again", [&] { Click(shelf), Pass(9), game.iface->InventoryOpen(); }, 9.9, 0.7},
      {"closed", [&] { Click(shelf), Pass(1), game.iface->InventoryClose(); }, 0, 0.6},
      {"the tutorial points at it",
       [this] { bar().TempLock(true), Pass(2), bar().TempLock(false); }, 0, 0.6},
      {"scrolled just as it goes", [&] { Click(shelf), Pass(10.45), bar().ShowObject("inv_k"); }, 0,
       0.6},
  };
  for (const auto& [what, open, stays, shuts] : cases) {
    open();
    Pass(stays);
    // Where the first number is 0 the step itself sends the bar away, so there is no moment at
    // which it surely stands open.
    if (stays > 0) {
      EXPECT_EQ(Height(), 698) << what;
    }
    Pass(shuts);
    EXPECT_EQ(Height(), 784) << what;
  }
}

// Seven items leave one step to scroll, so the first click uses it up. The two that follow hit an
// arrow with nothing left to do, and must not count as clicks on the shelf, which would shut the
// bar.
TEST_F(InventoryTest, OneClickTooManyOnAnArrowDoesNotShutIt) {
  Hold("abcdefg");
  game.iface->InventoryOpen();
  Pass(0.5);
  for (int i = 0; i < 3; ++i) {
    Click(scene["obj_int_inventory_btn_left"].ScenePosition());
    Pass(0.6);
    EXPECT_EQ(Height(), 698);
  }
  EXPECT_EQ(Row(), "abcdef>");
}

// Closing the application with no bar there must keep the saved false; writing a default in its
// place would lose the player's choice.
TEST_F(InventoryTest, AChapterWithoutItLeavesItsLockAlone) {
  game.save.inventory_autohide = false;
  game.iface->inventory = nullptr;
  ApplicationClose(game);
  EXPECT_FALSE(game.save.inventory_autohide);
}

TEST_F(InventoryTest, TheLockHoldsItOpen) {
  const Point lock = scene["obj_int_button_lock"].ScenePosition();
  game.iface->InventoryAutoHideSet(true);
  Click(lock);
  // Longer than the 11 after which an unlocked bar has gone down, so it is the lock that holds it.
  Pass(12);
  EXPECT_EQ(Height(), 698);
  EXPECT_FALSE(game.iface->InventoryAutoHideGet());
  EXPECT_EQ(scene["spr_int_button_lock_1"].alp, 1);
  EXPECT_EQ(scene.Hit({780, 670}), &scene["obj_int_button_lock"]);
  EXPECT_NE(scene.Hit({300, 668}), &scene["spr_int_inventory"]);  // only the shelf itself
  // The position is read anew, since the one taken at the start was measured while the bar was
  // shut.
  Click(scene["obj_int_button_lock"].ScenePosition());
  Pass(0.6);
  EXPECT_EQ(Height(), 784);
  EXPECT_EQ(engine.audio.Started("aud_inv_lock"), 1);
  EXPECT_EQ(engine.audio.Started("aud_inv_unlock"), 1);
}

/// Twenty things done as fast as a mouse allows, in any order.
class StormTest : public InventoryTest, public testing::WithParamInterface<unsigned> {
 protected:
  static constexpr const char* kItems = "abcdefghi";

  void Blow(unsigned seed) {
    random_.seed(seed);
    taken_.clear();
    used_.clear();
    got_ = 0;
    for (const char* item = kItems; *item; ++item)
      Scatter({*item}, {60.0 + 90 * (item - kItems), 90});
    // About one move in three is followed by 30 frames, half a second; the others by 0 to 7, so
    // the next move often falls into a flight, a fade or even the same frame.
    for (int i = 0; i < 20; ++i) {
      Act();
      for (int frames = Any(3) ? Any(8) : 30; frames > 0; --frames) engine.Update(1.0 / 60);
    }
    for (int i = 0; i < 3; ++i) Click(kNothing);  // lets go of what was refused
    engine.input.Move(kNothing);
    // The storm may have clicked the lock, so auto-hide is put back on. The 11 seconds that follow
    // are enough for an opened bar to go down.
    game.iface->InventoryAutoHideSet(true);
    for (int i = 0; i < 110; ++i) engine.Update(0.1);
  }

  // The bar must hold what was taken less what was used up. Sets are sorted already, as
  // set_difference requires, so only the bar's list needs sorting. The callbacks must number the
  // same as the things taken, even for items used up since.
  void Look() {
    std::vector<std::string> held = bar().Items();
    std::sort(held.begin(), held.end());
    std::vector<std::string> expected;
    std::set_difference(taken_.begin(), taken_.end(), used_.begin(), used_.end(),
                        std::back_inserter(expected));
    EXPECT_EQ(held, expected);
    EXPECT_EQ(got_, std::ssize(taken_));
    for (const std::string& item : held) ExpectInSlot(item.substr(4));
    EXPECT_EQ(engine.input.dragged(), nullptr);
    EXPECT_TRUE(scene.drag_layer().Children().empty());
    EXPECT_TRUE(scene[Iface::kTop].Children().empty());
    EXPECT_FALSE(game.locks->locked());

    // It has gone down, comes up again, and scrolls.
    EXPECT_EQ(Height(), 784);
    Click({300, 760});
    for (int i = 0; i < 5; ++i) engine.Update(0.1);
    EXPECT_EQ(Height(), 698);
    for (const std::string& item : held) {
      bar().ShowObject(item);
      for (int i = 0; i < 4; ++i) engine.Update(0.1);
      // The item itself must be what the pointer finds, so nothing left over from the storm may
      // lie on top of it.
      EXPECT_EQ(scene.Hit(scene[item].ScenePosition()), &scene[item]);
    }
    // Empties the bar, as the next seed runs on the same fixture and begins with empty books.
    for (const std::string& item : held) bar().DeleteObject(item);
    for (int i = 0; i < 8; ++i) engine.Update(0.1);
  }

 private:
  // Gives 0 to count - 1, so count must not be 0; Act asks first whether the bar is empty. The
  // same seed repeats the same storm.
  int Any(int count) { return static_cast<int>(random_() % static_cast<unsigned>(count)); }

  // Runs again for each seed, so a thing that nobody picked up is replaced. The set counts a thing
  // once however often it is pressed.
  void Scatter(const std::string& item, Point at) {
    scene["spr_" + item].Delete();
    Object& thing = Make("spr_" + item, at, {50, 50});
    thing.AttachTo(scene.level());
    thing.on_press = [this, item](const engine::Pointer&) {
      taken_.insert("inv_" + item);
      game.iface->InventoryItemAdd("inv_" + item, "spr_" + item, [this] { ++got_; });
    };
    // Used under the lock, as in any room; some are used up.
    Object& own =
        scene.Exists("inv_" + item) ? scene["inv_" + item] : Make("inv_" + item, {}, {100, 100});
    own.on_drop = [this, &own](const engine::Pointer&) {
      // The order matters: a miss returns before the lock is tried. Taken first, the lock would
      // stay shut after a miss, as only the timer below opens it.
      if (!scene.DropTest(own, place_) || !game.locks->Lock(true)) return;
      own.visible = false;
      if (Any(2)) {
        used_.insert(own.name());
        game.iface->InventoryItemRemove(own.name());
      }
      // Runs for items used up as well, because the lock must be opened in either case. Moves that
      // fall into these 0.3 seconds meet a locked game and an invisible item.
      game.timers->StartTimer(0.3, [this, &own] {
        own.visible = true;
        game.locks->Lock(false);
      });
    };
  }

  void Act() {
    const auto held = bar().Items();
    const std::string item = held.empty() ? "" : held[size_t(Any(int(held.size())))];
    const Point somewhere{double(Any(1024)), double(Any(768))};
    // The place stands here twice, so two drags in five end on it. The last point lies in the bar
    // itself.
    const Point targets[] = {kPlace, kPlace, kNothing, somewhere, {526, 724}};
    switch (Any(9)) {
      case 0:
      case 1:
      case 2:
        return Click({60.0 + 90 * Any(9), 90});
      case 3:
        return Click({Any(2) ? 172.0 : 876.0, 724});  // the arrows
      case 4:
        return Click({Any(2) ? 300.0 : 526.0, Any(2) ? 760.0 : 666.0});  // the shelf or its lock
      case 5:
        return bar().InvSetDropable(item, false, true);
      case 6:
        return Click(somewhere);
      default:
        const Point from = item.empty() ? somewhere : scene[item].ScenePosition();
        engine.input.Press(from);
        engine.input.Move({from.x + 10, from.y});
        for (int frames = Any(12); frames > 0; --frames) engine.Update(1.0 / 60);
        engine.input.Move(targets[Any(5)]);
        engine.input.Release(engine.input.cursor());
    }
  }

  std::mt19937 random_;
  std::set<std::string> taken_, used_;
  int got_ = 0;
};

TEST_P(StormTest, NothingIsLostOrStuck) {
  // The parameter is the first of 250 seeds, and the trace names the one that failed. The loop
  // stops there, since later storms would start from a broken state.
  for (unsigned seed = GetParam(); seed < GetParam() + 250 && !HasFailure(); ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    Blow(seed);
    Look();
  }
}
// Gives the starts 0, 250 and so on up to 1750, eight blocks that together cover the seeds 0 to
// 1999.
INSTANTIATE_TEST_SUITE_P(Seeds, StormTest, testing::Range(0u, 2000u, 250u));

/// A bag with a clasp to open and two things in it.
class CloseUpTest : public SmallGame {
 protected:
  class Items : public StoryPlace {
   public:
    explicit Items(CloseUpTest& test) : StoryPlace(test.game, "cellar_inv") {
      // Ties four actions, "bag_preopen" to "bag_close", to notes, so a test can read when each
      // stage was reached. The hook is a pointer to a literal and stays valid for as long as the
      // actions do.
      for (const char* hook : {"preopen", "open", "preclose", "close"}) {
        DefineAction("bag_" + std::string(hook),
                     [&test, hook](const std::string&) { test.Note(hook); });
      }
    }
    void Init() override {
      Spot bag = CloseUp("bag");
      bag.Add(game::Click{.event = "clk_clasp", .place = "spr_bag_clasp"});
      bag.Add(game::Take{.event = "get_letter"});
      bag.Add(game::Take{.event = "get_ring"});
    }
  };

  CloseUpTest() {
    run.messages = std::make_unique<EngineMessages>(run);
    game.iface->WidgetAdd("int_inventory", 9);
    game.iface->WidgetAdd("int_complex_inv", 9);
    game.chapter = {.name = "cellar",
                    .progress = "std",
                    .progress_names = {"clk_clasp", "get_letter", "get_ring"}};
    // An event with an empty record counts as not done yet, so the clasp starts shut and both
    // things are still in the bag.
    for (const std::string& event : game.chapter.progress_names) {
      game.save.progress["std"].events[event] = {};
    }
    Make("inv_complex_bag", {}, {600, 400});
    Make("spr_bag_clasp", {0, 100}).AttachTo("inv_complex_bag");
    Make("spr_bag_letter", {-100, 0}).AttachTo("inv_complex_bag");
    Make("spr_bag_ring", {100, 0}).AttachTo("inv_complex_bag");
    for (const char* item : {"inv_map", "inv_bag", "inv_letter", "inv_ring"})
      Make(item, {}, {100, 100});
    // Called here and not in the constructor of Items, which runs before this body, when neither
    // the chapter nor the objects have been set up.
    items_.Init();
    game.iface->InventoryItemAdd("inv_map");
    // The second item added takes the second slot; the close-up is expected to grow out of there
    // and to return to it.
    game.iface->InventoryItemAdd("inv_bag");
    Make("zz_shelf", {}, {600, 400});
    game.zones->Define("zz_shelf");
    game.navigation->GotoRoom("rm_yard");
    Pass(1);
    Notes();
  }
  void Open() { game.places->ShowComplexItem("bag"); }
  std::string Shown() { return game.iface->GetCurrentComplexInv(); }

  Room yard_{*this, "rm_yard"};
  Items items_{*this};
  Object& bag_ = scene["inv_complex_bag"];
};

// Opening reaches its "open" hook at 0.375, and a request to close before that is ignored. Asking
// to open once more at 0.6 closes it instead. Shown is then empty at once, while the widget keeps
// the name until the picture is back at 1.1. The slot is at 358, which is the middle of the
// screen, 512, less the 154 it started from.
TEST_F(CloseUpTest, ItGrowsOutOfItsSlotAndGoesBack) {
  game.navigation->GotoSubRoom("zz_shelf", Point{100, 100});
  Pass(0.6);
  Notes();
  Object& bag = scene["inv_complex_bag"];
  Open();
  EXPECT_EQ((Point{bag.pos_x, bag.pos_y}), (Point{-154, 384}));
  EXPECT_FALSE(game.navigation->IsInSubRoom());
  Pass(0.35);
  EXPECT_EQ(Shown(), "");
  EXPECT_TRUE(scene["obj_int_lock_custom_complex"].input);
  game.places->HideComplexItem();  // too early
  Pass(0.05);
  EXPECT_EQ(Shown(), "inv_complex_bag");
  EXPECT_FALSE(scene["obj_int_lock_custom_complex"].input);
  Pass(0.2);
  EXPECT_EQ(bag.scale_x, 1);
  EXPECT_EQ(bag.ScenePosition(), (Point{512, 384}));
  EXPECT_TRUE(bag.input);

  Open();  // whatever was clicked
  EXPECT_EQ(Shown(), "");
  EXPECT_EQ(game.iface->complex_inv->GetCurrentName(), "inv_complex_bag");
  Pass(0.49);
  EXPECT_NEAR(bag.ScenePosition().x, 358, 1);  // the second slot
  Pass(0.02);
  EXPECT_FALSE(bag.InLiveTree());
  EXPECT_EQ(game.iface->complex_inv->GetCurrentName(), "");
  EXPECT_EQ(Notes(), (List{"0 preopen", "0.375 open", "0.6 preclose", "1.1 close"}));
}

TEST_F(CloseUpTest, ItIsStillOpenWhileItsHooksAreToldThatItCloses) {
  // The hook runs first, must still find the bag shown, and asks to close it again from inside the
  // closing. That second request may not start another round, so each stage is noted once.
  game.rooms->steps.ZRMeventAdd(When::kBefore, Step::kPreClose, "inv_complex_bag", [this] {
    Note(Shown());
    game.places->HideComplexItem();
  });
  Open();
  Pass(0.6);
  Notes();
  game.places->HideComplexItem();
  Pass(0.6);
  EXPECT_EQ(Notes(), (List{"0 inv_complex_bag", "0 preclose", "0.5 close"}));
}

TEST_F(CloseUpTest, ItClosesAlsoWhenItsPictureIsGone) {
  Open();
  Pass(0.6);
  bag_.Delete();
  game.places->HideComplexItem();
  Pass(0.6);
  EXPECT_EQ(game.iface->complex_inv->state(), Widget::State::kHidden);
}

// Three closings in a row: with the clasp shut nothing is taken; with it open but a note still
// held nothing is taken either; once the note is cleared, the letter and the ring go to the bar
// and the bag leaves it. The clasp stays open from the second round, so the third doesn't click
// it.
TEST_F(CloseUpTest, ClosingTakesWhatIsLeft) {
  Open();
  Pass(0.6);
  game.places->HideComplexItem();  // the clasp is shut
  Pass(0.6);
  EXPECT_EQ(game.iface->InventoryItems(), (List{"inv_map", "inv_bag"}));

  Open();
  Pass(0.6);
  Click(scene["spr_bag_clasp"].ScenePosition());
  Pass(0.1);
  game.places->notes_held["inv_complex_bag"] = 1;  // a note in it hasn't been read
  game.places->HideComplexItem();
  Pass(0.6);
  EXPECT_EQ(game.iface->InventoryItems(), (List{"inv_map", "inv_bag"}));

  game.places->notes_held.clear();
  Open();
  Pass(0.6);
  Click(scene["btn_int_complex_inv_impl_close"].ScenePosition());
  Pass(0.6);
  EXPECT_EQ(game.iface->InventoryItems(), (List{"inv_map", "inv_letter", "inv_ring"}));
  EXPECT_EQ(game.iface->complex_inv->GetCurrentName(), "");
  EXPECT_FALSE(scene["int_complex_inv"].active);
}

}  // namespace inventory_test
}  // namespace game
