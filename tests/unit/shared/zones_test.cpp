/*
 * Puts a shelf, and a box which that shelf owns, on a bare scene and checks how such zones open,
 * close and give input back to the room. Zone hooks and presses on things write notes with their
 * time into one list, so a test compares order and moment together. Reading the notes empties them
 * and restarts their clock, so times count from the last reading. Time passes in frames of 1/60
 * second.
 */
#include "game/shared/zones.h"

#include "game/levels/common/motion/transitions.h"
#include "game/shared/engine_messages.h"
#include "game/shared/navigation.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace zones_test {

/// A shelf in a room, and a box on that shelf which opens inside the shelf's zone.
class ZonesTest : public SmallGame {
 protected:
  ZonesTest() {
    run.messages = std::make_unique<EngineMessages>(run);
    Make("zz_shelf", {}, {600, 400});
    Make("zz_box", {650, 300}, {200, 100});
    Make("spr_shelf_cup", {-200, 100}).AttachTo("zz_shelf");
    Make("spr_box_coin").AttachTo("zz_box");
    Make("obj_box_exit", {80, -30}).AttachTo("zz_box");
    for (const char* thing : {"spr_room_stone", "spr_shelf_cup", "spr_box_coin"}) {
      scene[thing].on_press = [this, thing](const engine::Pointer&) { Note(thing); };
    }
    for (const char* zone : {"zz_shelf", "zz_box"}) {
      ZoneHooks& hooks =
          game.zones->Define(zone, {.owner = zone == std::string("zz_box") ? "zz_shelf" : ""});
      hooks.PreOpen = [=, this] { Note(zone + std::string(" PreOpen")); };
      hooks.Open = [=, this] { Note(zone + std::string(" Open")); };
      hooks.PreClose = [=, this] { Note(zone + std::string(" PreClose")); };
      hooks.Close = [=, this] { Note(zone + std::string(" Close")); };
    }
    stone_.AttachTo("rm_yard");
    // Lets the room come to rest and drops its own notes, so that tests begin at time 0 in a
    // standing room.
    game.rooms->Switch("rm_yard");
    Pass(1);
    Notes();
  }
  // Half a second is the full length of an opening, so by default the zone stands on return; a
  // shorter time leaves it on its way.
  void Open(const std::string& zone, double seconds = 0.5) {
    game.navigation->GotoSubRoom(zone, Point{100, 600});
    Pass(seconds);
  }
  /// Nothing is open or moves, and the room can be played.
  void ExpectRoomFree() {
    EXPECT_FALSE(game.zones->GetSubRoomOpened() || game.zones->IsAnim());
    Notes();
    Click(kStone);
    EXPECT_EQ(Notes(), List{"0 spr_room_stone"});
  }

  static constexpr Point kStone{60, 60};
  Room yard_{*this, "rm_yard"};
  Object& stone_ = Make("spr_room_stone", kStone);
};

TEST_F(ZonesTest, GrowsOverTheStandingRoomAndShrinksBack) {
  Open("zz_shelf", 0.25);
  Object& zone = scene["zz_shelf"];
  EXPECT_EQ(zone.alp, 1);
  EXPECT_DOUBLE_EQ(zone.scale_x, 0.5);
  EXPECT_FALSE(stone_.Lives());
  Pass(0.25);
  EXPECT_EQ(Point({zone.pos_x, zone.pos_y}), Point({512, 350}));
  EXPECT_DOUBLE_EQ(scene[ZoneTransitions::kBlack].alp, 0.8);
  Click({312, 450});  // on the cup
  Click({512, 350});  // on the shelf itself
  Click(kStone);      // outside, where the room lies below
  // A zone no longer counts as open once its closing starts, though it goes on moving for half a
  // second.
  EXPECT_EQ(game.zones->GetSubRoomOpened(), std::nullopt);
  Pass(0.25);
  EXPECT_EQ(zone.alp, 1);
  Pass(0.25);
  EXPECT_EQ(Notes(), (List{"0 zz_shelf PreOpen", "0.5 zz_shelf Open", "0.5 spr_shelf_cup",
                           "0.5 zz_shelf PreClose", "1 zz_shelf Close"}));
  EXPECT_EQ(Point({zone.pos_x, zone.pos_y}), Point({100, 600}));
  ExpectRoomFree();
}

TEST_F(ZonesTest, OwnedZoneOpensInsideItsOwner) {
  EXPECT_EQ(game.zones->GetSubRoomExitButton(), "obj_int_frame_subroom_button");
  Open("zz_shelf");
  Open("zz_box");
  EXPECT_EQ(game.zones->GetSubRoomExitButton(), "obj_box_exit");
  EXPECT_EQ(scene["zz_box"].ScenePosition(), (Point{650, 300}));
  EXPECT_DOUBLE_EQ(scene[ZoneTransitions::kBlack].alp, 0.8);
  Notes();
  Click({650, 300});  // on the coin
  Click({730, 270});  // on the way out
  Pass(0.5);
  EXPECT_EQ(Notes(), (List{"0 spr_box_coin", "0 zz_box PreClose", "0.5 zz_box Close"}));
  EXPECT_EQ(game.zones->GetSubRoomOpened(), "zz_shelf");
  EXPECT_FALSE(stone_.Lives());

  Click({312, 450});  // the cup can be had again
  Open("zz_box");
  // The box covers x from 550 to 750, so this press closes it and is not passed on to the cup.
  Click({312, 450});  // but now it lies outside
  Pass(0.5);
  EXPECT_EQ(Notes(), (List{"0 spr_shelf_cup", "0 zz_box PreOpen", "0.5 zz_box Open",
                           "0.5 zz_box PreClose", "1 zz_box Close"}));
  game.navigation->CloseSubRoom();
  Pass(0.5);
  ExpectRoomFree();
}

TEST_F(ZonesTest, ClosedWhileItOpens) {
  Open("zz_shelf", 0.2);
  const double reached = scene["zz_shelf"].scale_x;
  game.navigation->CloseSubRoom();
  EXPECT_FALSE(game.zones->open_anim());
  EXPECT_EQ(scene["zz_shelf"].scale_x, reached);  // no jump
  // Closing from part way still takes the full half second: begun at 0.2, it ends at 0.7. The
  // zone's Open hook is not called.
  Pass(0.5);
  EXPECT_EQ(Notes(), (List{"0 zz_shelf PreOpen", "0.2 zz_shelf PreClose", "0.7 zz_shelf Close"}));
  ExpectRoomFree();
}

TEST_F(ZonesTest, OpenedWhileItCloses) {
  Open("zz_shelf");
  game.zones->Close();
  Pass(0.2);
  // The new opening has to take over at once. Had it first waited for the 0.3 seconds left of the
  // closing, it would still be moving after the 0.5 that pass here.
  Open("zz_shelf");
  EXPECT_FALSE(game.zones->IsAnim());
  Notes();
  Click({312, 450});
  EXPECT_EQ(Notes(), List{"0 spr_shelf_cup"});
  game.zones->Close();
  Pass(0.5);
  ExpectRoomFree();
}

TEST_F(ZonesTest, ClosesOneAtATimeOrAll) {
  Open("zz_shelf");
  Open("zz_box");
  game.zones->Close();
  Pass(0.2);
  game.zones->Close();  // one moves already
  EXPECT_EQ(game.zones->GetSubRoomOpened(), "zz_shelf");
  // The shelf must start to close while the box still moves: 0.3 seconds left for the box and then
  // 0.5 for the shelf would not fit into the 0.5 below.
  game.zones->CloseAll();
  Pass(0.5);
  ExpectRoomFree();
}

TEST_F(ZonesTest, NothingCanBeDroppedWhileAZoneMoves) {
  Object& key = Make("inv_key", {312, 450});
  key.AttachTo(scene.drag_layer());
  const auto drops = [&] { return game.navigation->ApplyObj("inv_key", "spr_shelf_cup", true); };
  // This rounds to 29 frames, and the 0.02 below to one more, so the first try falls on the last
  // frame before the opening is complete at 30.
  Open("zz_shelf", 0.48);
  EXPECT_FALSE(drops());
  Pass(0.02);
  EXPECT_TRUE(drops());
  game.zones->Close();
  Pass(0.02);
  EXPECT_FALSE(drops());
}

TEST_F(ZonesTest, RoomLeftWhileAZoneClosesStaysStill) {
  Room hall(*this, "rm_hall");
  Open("zz_shelf");
  game.zones->Close();
  Pass(0.2);
  game.rooms->Switch("rm_hall");
  // This goes past the moment when the closing would have ended, 0.5 seconds after it began. That
  // end must not wake the yard, which has been left.
  Pass(0.4);
  EXPECT_FALSE(stone_.Lives());
  Pass(0.6);
  EXPECT_TRUE(scene["rm_hall"].Lives() && scene["rm_hall"].input);
}

TEST_F(ZonesTest, HoweverMovesCrossThePlayerIsNeverStuck) {
  Room hall(*this, "rm_hall");
  const auto one_of = [this](std::string a, std::string b) {
    return engine.random.Whole(0, 1) ? a : b;
  };
  // Time passes only in the default case, so several moves can fall into the same frame, and a
  // zone may be told to close that is not open.
  for (int round = 0; round < 300; ++round) {
    for (int moves = engine.random.Whole(1, 8); moves > 0; --moves) {
      const std::string zone = one_of("zz_shelf", "zz_box");
      switch (engine.random.Whole(0, 4)) {
        case 0:
          game.navigation->GotoRoom(one_of("rm_yard", "rm_hall"));
          break;
        case 1:
          game.navigation->GotoSubRoom(zone);
          break;
        case 2:
          game.navigation->CloseSubRoom();
          break;
        case 3:
          game.zones->Close(zone);
          break;
        default:
          Pass(engine.random.Unit() * 0.7);
      }
    }
    game.navigation->GotoRoom("rm_yard");
    Pass(2.5);
    game.zones->CloseAll();
    Pass(0.5);
    // Taken before ExpectRoomFree, which empties the notes, so that a failing round can print the
    // steps that led to it.
    const List steps = Notes();
    ExpectRoomFree();
    ASSERT_FALSE(HasFailure()) << testing::PrintToString(steps);
  }
}

}  // namespace zones_test
}  // namespace game
