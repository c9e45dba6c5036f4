/*
 * Switches between rooms and checks the order and times of the steps PreClose, Close, PreOpen and
 * Open, and the state of the scene during and after a switch. Through the black a switch takes one
 * second: PreClose comes at 0, Close and PreOpen at 0.5 and Open at 1. A zoomable room is entered
 * by a camera move of half a second during which both rooms are seen. The hooks of the rooms write
 * notes, so one list shows both order and time.
 */
#include "game/shared/rooms.h"

#include <stdexcept>

#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/story/items.h"
#include "game/shared/save.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace rooms_test {

class RoomsTest : public SmallGame {
 protected:
  RoomsTest() {
    yard_bell_.AttachTo("rm_yard");
    hall_lamp_.AttachTo("rm_hall");
    // The lamp notes each press that reaches it, so a click at (300, 300) tells whether the hall
    // takes input.
    hall_lamp_.on_press = [this](const engine::Pointer&) { Note("lamp"); };
  }
  // Two seconds are more than a switch needs. Notes is then emptied, which also sets the time of
  // later notes back to 0.
  void Enter(const std::string& room) {
    game.rooms->Switch(room);
    Pass(2);
    Notes();
  }

  Room yard_{*this, "rm_yard"}, hall_{*this, "rm_hall"}, attic_{*this, "rm_attic"};
  Object &yard_bell_ = Make("spr_yard_bell"), &hall_lamp_ = Make("spr_hall_lamp", {300, 300});
};

TEST_F(RoomsTest, FirstRoomComesOutOfBlack) {
  EXPECT_EQ(game.rooms->GetCurrent(), "");
  game.rooms->Switch("rm_yard");
  // With no room to leave, the black is there in full from the start, and PreOpen comes at 0
  // instead of 0.5.
  EXPECT_EQ(scene[RoomTransitions::kBlack].alp, 1);
  Pass(1);
  EXPECT_EQ(Notes(), (List{"0 rm_yard PreOpen", "0.5 rm_yard Open"}));
  EXPECT_TRUE(scene["rm_yard"].Lives() && scene["rm_yard"].input);
}

TEST_F(RoomsTest, StepsComeInOrderAndAtTheirTimes) {
  Enter("rm_yard");
  for (const auto& [name, step] : {std::pair{"PreOpen", Step::kPreOpen},
                                   {"Open", Step::kOpen},
                                   {"PreClose", Step::kPreClose},
                                   {"Close", Step::kClose}}) {
    for (const char* room : {"rm_yard", "rm_hall"}) {
      // The later hook is added first, so the order in the notes can only come from When. Both
      // rooms get hooks for all four steps, and those of steps that a room doesn't go through must
      // stay silent.
      for (const auto& [when, word] :
           {std::pair{When::kAfter, "after "}, {When::kBefore, "before "}}) {
        game.rooms->steps.ZRMeventAdd(when, step, room,
                                      [=, this, text = word + std::string(name)] { Note(text); });
      }
    }
  }
  game.rooms->Switch("rm_hall");
  EXPECT_EQ(Notes(), (List{"0 before PreClose", "0 rm_yard PreClose", "0 after PreClose"}));
  EXPECT_FALSE(yard_bell_.Lives());
  Pass(0.4);
  // At 0.4 s the yard is still current. The change comes at 0.5 s, when the screen is black, and
  // the room that was left then hangs under the hub.
  EXPECT_EQ(game.rooms->GetCurrent(), "rm_yard");
  Pass(0.3);
  EXPECT_EQ(game.rooms->GetCurrent(), "rm_hall");
  EXPECT_EQ(scene["rm_yard"].parent()->name(), Rooms::kHub);
  // This click falls at 0.7 s, before Open, and must be lost. The one at 1 s is the only one that
  // reaches the lamp.
  Click({300, 300});
  Pass(0.3);
  Click({300, 300});
  EXPECT_EQ(Notes(), (List{"0.5 before Close", "0.5 rm_yard Close", "0.5 after Close",
                           "0.5 before PreOpen", "0.5 rm_hall PreOpen", "0.5 after PreOpen",
                           "1 before Open", "1 rm_hall Open", "1 after Open", "1 lamp"}));
}

TEST_F(RoomsTest, SavesUnderTheBlack) {
  engine.profiles.Add("Player");
  engine.profiles.Own();
  game.rooms->SetAutosave(true);
  int saves = 0;
  // The copy of the old handler is taken before the new one replaces it, so the count is added and
  // the earlier work is still done.
  engine.profiles.before_save = [&saves, update = engine.profiles.before_save] {
    ++saves;
    update();
  };
  Enter("rm_yard");
  EXPECT_EQ(saves, 1);
  yard_.also["Close"] = [this] { game.save.investigation = 7; };
  // The hall's PreOpen reads the table back from disk with a second Profiles. Finding the 7 there
  // shows that the save comes after the Close of the old room, which set it, and before the new
  // room is prepared.
  hall_.also["PreOpen"] = [this] {
    engine::Profiles stored(folder_.path() / "profiles", engine.writer, engine.log);
    EXPECT_TRUE(stored.LoadTable());
    std::vector<std::string> faults;
    EXPECT_EQ(SaveTableFrom(stored.table, faults).investigation, 7);
  };
  Enter("rm_hall");
  EXPECT_EQ(game.rooms->GetCurrent(), "rm_hall");
  EXPECT_EQ(saves, 2);
}

TEST_F(RoomsTest, SwitchDuringSwitch) {
  Enter("rm_yard");
  game.rooms->Switch("rm_hall");
  Pass(0.2);
  game.rooms->Switch("rm_attic");  // still on the way to the black: only the target changes
  Pass(0.5);
  game.rooms->Switch("rm_hall");  // on the way back from it: after Open
  const Object& lock = scene["obj_int_lock_room"];
  // This is 1.2 s after the first switch began. The second one has been running since 1 s, right
  // after the attic's Open, so the lock still takes the input.
  Pass(0.5);
  EXPECT_TRUE(lock.input);
  Pass(1);
  EXPECT_FALSE(lock.input);
  EXPECT_EQ(Notes(), (List{"0 rm_yard PreClose", "0.5 rm_yard Close", "0.5 rm_attic PreOpen",
                           "1 rm_attic Open", "1 rm_attic PreClose", "1.5 rm_attic Close",
                           "1.5 rm_hall PreOpen", "2 rm_hall Open"}));
  EXPECT_FALSE(game.rooms->switching());
  EXPECT_FALSE(scene[RoomTransitions::kBlack].Lives());
}

TEST_F(RoomsTest, FaultInAHookLeavesTheRoomUsable) {
  Enter("rm_yard");
  for (const char* hook : {"PreOpen", "Open"}) {
    hall_.also[hook] = [] { throw std::runtime_error("no lamp"); };
  }
  Enter("rm_hall");
  // Each of the two throwing hooks is logged once, and the switch goes on to its end, so the lamp
  // can be pressed.
  EXPECT_EQ(engine.log.Count("no lamp"), 2);
  Click({300, 300});
  EXPECT_EQ(Notes(), List{"0 lamp"});
}

/// A well in the yard, entered by moving closer.
class ZoomSwitchTest : public RoomsTest {
 protected:
  struct Well : Room {
    using Room::Room;
    // This is what makes the switch a camera move instead of a way through the black.
    bool IsZoomable() const override { return true; }
  };
  ZoomSwitchTest() { Make("grm_yard_well", {700, 400}).AttachTo("rm_yard"); }

  /// It alone is on screen, as it was made, and can be played.
  void ExpectShown(const std::string& name) {
    // ASSERT leaves only this helper and not the test that called it, which is why the random test
    // also looks at HasFailure.
    ASSERT_EQ(game.rooms->GetCurrent(), name);
    const Object& room = scene[name];
    EXPECT_EQ(room.parent(), &scene.level());
    EXPECT_TRUE(room.Lives() && room.input && room.alp == 1 && room.scale_x == 1);
    EXPECT_EQ(room.ScenePosition(), Point());
    for (const char* other : {"rm_yard", "rm_hall", "rm_well"}) {
      EXPECT_EQ(scene[other].Lives(), other == name) << other;
    }
    EXPECT_FALSE(game.rooms->switching() || game.items->UseItemLock);
    EXPECT_FALSE(scene["obj_int_lock_room"].input);
  }

  Well well_{*this, "rm_well"};
  Object& fading_ = scene["obj_room_impl_bake"];
};

TEST_F(ZoomSwitchTest, BothRoomsAreSeenWhileTheCameraMoves) {
  Enter("rm_yard");
  game.rooms->Switch("rm_well");
  // Unlike on the way through the black, the new room is current at once.
  EXPECT_EQ(game.rooms->GetCurrent(), "rm_well");
  Pass(0.25);
  EXPECT_FALSE(scene[RoomTransitions::kBlack].Lives());
  // A quarter of a second is the middle of the move: the fading object is at half opacity and the
  // yard is enlarged to 1.075.
  EXPECT_DOUBLE_EQ(scene["rm_yard"].scale_x, 1.075);
  EXPECT_NEAR(scene["grm_yard_well"].ScenePosition().x, 700, 1);  // what the camera aims at
  EXPECT_EQ(scene["rm_well"].ScenePosition(), Point());
  EXPECT_DOUBLE_EQ(fading_.alp, 0.5);
  EXPECT_TRUE(game.items->UseItemLock);
  Pass(0.25);
  EXPECT_EQ(Notes(), (List{"0 rm_yard PreClose", "0 rm_well PreOpen", "0.5 rm_yard Close",
                           "0.5 rm_well Open"}));
  ExpectShown("rm_well");

  game.rooms->Switch("rm_yard");
  Pass(0.25);
  // The way back is no mirror image of the way in: at half time the well is still 0.75 opaque.
  EXPECT_DOUBLE_EQ(scene["rm_well"].alp, 0.75);
  EXPECT_DOUBLE_EQ(scene["obj_room_impl_scale"].scale_x, 1.025);
  EXPECT_NEAR(scene["grm_yard_well"].ScenePosition().x, 700, 1);
  Pass(0.25);
  ExpectShown("rm_yard");
  // Entering a second time shows that scale, place and opacity left by the first two moves don't
  // carry over.
  Enter("rm_well");
  ExpectShown("rm_well");
}

TEST_F(ZoomSwitchTest, AGameWithoutTheBlackBeginsWithAPlainFade) {
  game.room_transitions->VIA_BLACK_SCREEN = false;
  game.rooms->Switch("rm_yard");
  Pass(1);
  game.rooms->Switch("rm_hall");
  Pass(0.5);
  // Without the black the two rooms overlap: PreOpen of the hall comes together with PreClose of
  // the yard, and Close and Open come together half a second later.
  EXPECT_EQ(Notes(), (List{"0 rm_yard PreOpen", "1 rm_yard Open", "1 rm_yard PreClose",
                           "1 rm_hall PreOpen", "1.5 rm_yard Close", "1.5 rm_hall Open"}));
  ExpectShown("rm_hall");
}

TEST_F(ZoomSwitchTest, HoweverSwitchesCrossTheLastOneCounts) {
  const char* kRooms[] = {"rm_yard", "rm_hall", "rm_well"};
  for (int round = 0; round < 100 && !HasFailure(); ++round) {
    std::string last;
    for (int moves = engine.random.Whole(1, 4); moves > 0; --moves) {
      game.rooms->Switch(last = kRooms[engine.random.Whole(0, 2)]);
      Pass(engine.random.Unit() * 0.8);
    }
    // A switch under way can be followed by one more, and each takes up to a second, so 2.1 s let
    // the last one finish whatever was drawn.
    Pass(2.1);
    ExpectShown(last);
  }
}

TEST_F(RoomsTest, CameraMovesTowardAnObjectAndBack) {
  Enter("rm_hall");
  Object& room = scene["rm_hall"];
  // Scaling by 1.1 around the lamp at 300 would shift the room by 30, and 30.15 is expected; for
  // 1.45 it is 135 against 158.4. So the shift is a little more than scaling alone gives, and
  // grows with the scale.
  for (const auto& [scale, share] : {std::pair{1.1, 0.1005}, {1.45, 0.528}}) {
    game.room_transitions->Zoom("rm_hall", "spr_hall_lamp", true, {}, scale);
    Pass(0.5);
    EXPECT_NEAR(room.pos_x, -300 * share, 0.2);
    EXPECT_EQ(room.scale_y, scale);
    // The way back starts from where the room is: right after the call it has not moved yet.
    game.room_transitions->Zoom(
        "rm_hall", "spr_hall_lamp", false, [this] { Note("back"); }, scale);
    EXPECT_NEAR(room.pos_y, -300 * share, 0.2);
    Pass(0.5);
    // Point only serves to compare two numbers at once, the place back at 0 and the scale back at
    // 1.
    EXPECT_EQ(Point({room.pos_x, room.scale_x}), Point({0, 1}));
  }
  EXPECT_EQ(Notes(), (List{"1 back", "2 back"}));
}

}  // namespace rooms_test
}  // namespace game
