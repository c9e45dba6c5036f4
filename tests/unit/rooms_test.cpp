/*
 * Checks the order and the times of the steps by which one room gives way to another, and what
 * holds in between. A full switch takes a second: PreClose of the old room at 0, its Close and the
 * PreOpen of the new one at 0.5 under the black, and Open at 1. The fixture's three rooms note
 * each step with its time, and the tests let time pass and compare the notes. Saves, hooks that
 * throw and the camera's zoom are tried on the same rooms.
 */
#include "game/shared/rooms.h"

#include <stdexcept>

#include "game/levels/common/transitions.h"
#include "game/shared/save.h"
#include "tests/unit/small_game.h"

namespace game {
namespace {

class RoomsTest : public SmallGame {
 protected:
  RoomsTest() {
    yard_bell_.AttachTo("rm_yard");
    hall_lamp_.AttachTo("rm_hall");
    hall_lamp_.on_press = [this](const engine::Pointer&) { Note("lamp"); };
  }
  // Waits well past the end of the switch, then reads the notes only to drop them. Reading also
  // restarts their clock, so the times that a test expects count from here.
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
  // Nothing is open yet, so there is no way into the black: it is full at once, and PreOpen comes
  // at 0 instead of 0.5.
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
      // The kAfter hooks are added before the kBefore ones, so the order in the notes has to come
      // from When and not from the order of adding.
      for (const auto& [when, word] :
           {std::pair{When::kAfter, "after "}, {When::kBefore, "before "}}) {
        game.rooms->steps.Add(when, step, room,
                              [=, this, text = word + std::string(name)] { Note(text); });
      }
    }
  }
  game.rooms->Switch("rm_hall");
  EXPECT_EQ(Notes(), (List{"0 before PreClose", "0 rm_yard PreClose", "0 after PreClose"}));
  EXPECT_FALSE(yard_bell_.Lives());
  // The current room changes at 0.5 s: at 0.4 it is still the old one, at 0.7 already the new one.
  Pass(0.4);
  EXPECT_EQ(game.rooms->GetCurrent(), "rm_yard");
  Pass(0.3);
  EXPECT_EQ(game.rooms->GetCurrent(), "rm_hall");
  EXPECT_EQ(scene["rm_yard"].parent()->name(), Rooms::kHub);
  // This press comes at 0.7 s, before Open, and has to be ignored. The next one comes at 1 s and
  // counts, so the lamp is noted once.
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
  // The hook in place is copied into the new one before it is replaced, so it still runs after the
  // count.
  engine.profiles.before_save = [&saves, update = engine.profiles.before_save] {
    ++saves;
    update();
  };
  Enter("rm_yard");
  EXPECT_EQ(saves, 1);
  // Close sets the value and PreOpen already finds it on the disk, so the save has to fall between
  // these two steps.
  yard_.also["Close"] = [this] { game.save.investigation = 7; };
  hall_.also["PreOpen"] = [this] {
    engine::Profiles stored(folder_.path() / "profiles", engine.log);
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
  Pass(0.5);
  EXPECT_TRUE(lock.input);
  Pass(1);
  EXPECT_FALSE(lock.input);
  // At the third Switch(), 0.7 s in, rm_attic is current but not yet open. It still gets its Open
  // at 1 s and is closed from there, so no room misses a step.
  EXPECT_EQ(Notes(), (List{"0 rm_yard PreClose", "0.5 rm_yard Close", "0.5 rm_attic PreOpen",
                           "1 rm_attic Open", "1 rm_attic PreClose", "1.5 rm_attic Close",
                           "1.5 rm_hall PreOpen", "2 rm_hall Open"}));
  EXPECT_FALSE(game.rooms->switching());
  EXPECT_FALSE(scene[RoomTransitions::kBlack].Lives());
}

TEST_F(RoomsTest, FaultInAHookLeavesTheRoomUsable) {
  Enter("rm_yard");
  // Both hooks throw, so the message is logged twice, and the room must still take the press on
  // its lamp afterwards.
  for (const char* hook : {"PreOpen", "Open"}) {
    hall_.also[hook] = [] { throw std::runtime_error("no lamp"); };
  }
  Enter("rm_hall");
  EXPECT_EQ(engine.log.Count("no lamp"), 2);
  Click({300, 300});
  EXPECT_EQ(Notes(), List{"0 lamp"});
}

TEST_F(RoomsTest, CameraMovesTowardAnObjectAndBack) {
  Enter("rm_hall");
  Object& room = scene["rm_hall"];
  for (const auto& [scale, share] : {std::pair{1.1, 0.1005}, {1.45, 0.528}}) {
    game.room_transitions->Zoom("rm_hall", "spr_hall_lamp", true, {}, scale);
    Pass(0.5);
    // The lamp lies at 300, so at scale 1.1 the room is moved by about -30.15 and at 1.45 by about
    // -158.4.
    EXPECT_NEAR(room.pos_x, -300 * share, 0.2);
    EXPECT_EQ(room.scale_y, scale);
    game.room_transitions->Zoom(
        "rm_hall", "spr_hall_lamp", false, [this] { Note("back"); }, scale);
    // Nothing has moved yet right after the call, so this is still the place of the full zoom,
    // here read from the other axis.
    EXPECT_NEAR(room.pos_y, -300 * share, 0.2);
    Pass(0.5);
    // Point serves only as a pair of numbers to compare: pos_x has to be 0 and scale_x 1.
    EXPECT_EQ(Point({room.pos_x, room.scale_x}), Point({0, 1}));
  }
  EXPECT_EQ(Notes(), (List{"1 back", "2 back"}));
}

}  // namespace
}  // namespace game
