/*
 * Checks how presses, moves and releases become hover, clicks, drags and typing on scene objects,
 * mostly without a window. Objects made by Talker note each event as "name:event", and Said
 * returns the notes since the last call, so one string shows both what was heard and in which
 * order. Drags come in two kinds: with realdrag the thing is held by the button, without it a
 * click takes it and a later click puts it down. The second fixture adds a Transporter that flies
 * a holder between inventory and cursor while the item inside it is dragged. Scene positions,
 * parents and the dragged object are checked next to the notes.
 */
#include "platform/input.h"

#include "tests/unit/support/stage.h"

namespace engine {
namespace input_test {

// Click presses and releases at one point with no move between. Tests that need a drag or a
// release elsewhere call Press, Move and Release themselves.
class InputTest : public Stage {
 protected:
  /// An object that notes what happens to it.
  Object& Talker(const std::string& name, Point at, std::string_view parent = "level_root") {
    Object& object = Make(name, at, {40, 40}, parent);
    // Slot finds a handler by its event name, so one loop can fill all eight. Tests may later
    // replace a single one to silence it or give it a deed.
    for (const char* event :
         {"press", "release", "enter", "leave", "drag_start", "drag", "drop", "return"}) {
      *object.Slot(event) = [this, name, event](const Pointer& pointer) {
        EXPECT_EQ(pointer.sender->name(), name);
        Note(name + ":" + event);
      };
    }
    return object;
  }
  void Click(Point at) {
    input.Press(at);
    input.Release(at);
  }
};

// Only a few steps touch the pointer; the others change the scene beneath it, and the Update after
// each step has to find out what is now under it. Covering, detaching and moving away all count as
// leaving. A deleted object hears no leave, hence the empty string at the end.
TEST_F(InputTest, HoverFollowsTheSceneWithoutAMove) {
  Object& lamp = Talker("lamp", {100, 100});
  const std::tuple<const char*, std::function<void()>, const char*> steps[] = {
      {"come",
       [&] {
         input.Move({100, 100});
       },
       "lamp:enter"},
      {"covered",
       [&] {
         Make("lock", {100, 100}, {500, 500}).pos_z = 1;
       },
       "lamp:leave"},
      {"free", [&] { scene["lock"].input = false; }, "lamp:enter"},
      {"moves off",
       [&] {
         lamp.Animate("pos_x", {{0, 0, 300}, {0, 0, 300}});
       },
       "lamp:leave"},
      {"back", [&] { lamp.pos_x = 100; }, "lamp:enter"},
      {"detached", [&] { lamp.Detach(); }, "lamp:leave"},
      {"attached", [&] { lamp.AttachTo("level_root"); }, "lamp:enter"},
      {"pointer gone", [&] { input.Leave(); }, "lamp:leave"},
      {"pointer far off",
       [&] {
         input.Move({9999, 9999});
       },
       ""},
      {"back again",
       [&] {
         input.Move({100, 100});
       },
       "lamp:enter"},
      {"deleted", [&] { lamp.Delete(); }, ""},
  };
  for (const auto& [name, step, heard] : steps) {
    step();
    engine.Update(1.0 / 60);
    EXPECT_EQ(Said(), heard) << name;
  }
}

// Both objects cover the point at equal depth, and the one made later is in front. The release
// goes to the object that was pressed, even far away from it. Taking away its on_press doesn't let
// the press through to the one behind.
TEST_F(InputTest, OnlyTheTopmostHearsAClick) {
  Talker("back", {100, 100});
  Talker("front", {110, 100});
  input.Press({100, 100});
  input.Release({500, 500});  // wherever that is
  EXPECT_EQ(Said(), "front:enter front:press front:release front:leave");
  scene["front"].on_press = nullptr;
  Click({100, 100});
  EXPECT_EQ(Said(), "front:enter front:release");
}

TEST_F(InputTest, HandlersMayTakeAwayWhatRuns) {
  // Each is done inside each kind of handler.
  const std::function<void(Object&)> deeds[] = {
      [](Object& lamp) { lamp.Delete(); },
      [](Object& lamp) { lamp.parent()->Delete(); },
      [](Object& lamp) { static_cast<Handlers&>(lamp) = {}; },
      [](Object& lamp) { lamp.Detach(); },
      [this](Object& lamp) {
        lamp.Delete();
        Make("lamp", {100, 100});  // another one of that name
      },
      [this](Object& lamp) { input.StopDrag(lamp); },
      [this](Object& lamp) { input.StartDrag(lamp); },
      [this](Object&) {
        Click({100, 100});
      },
  };
  // Seven events, eight deeds and both kinds of drag make 112 runs. Each starts with a new room
  // and lamp, so a deed may destroy either.
  for (const char* event : {"press", "release", "enter", "leave", "drag_start", "drag", "drop"}) {
    for (const auto& deed : deeds) {
      for (const bool held : {true, false}) {
        Make("room", {}, {0, 0});
        Object& lamp = Make("lamp", {100, 100}, {40, 40}, "room");
        lamp.candrag = true;
        lamp.realdrag = held;
        int depth = 0, calls = 0;
        *lamp.Slot(event) = [&, text = std::string(99, 'x')](const Pointer& pointer) {
          // A deed such as StartDrag or Click can call the same handler again from inside itself.
          // The depth stops that after two deeds, while later calls are still counted.
          if (++depth < 3) deed(*pointer.sender);
          ++calls;
          // The string is too long for the small buffer inside std::string, so it lives on the
          // heap with the closure. If the deed destroyed the running handler, this would read
          // freed memory.
          EXPECT_EQ(text.size(), 99u);  // the handler itself still stands
        };
        // This one path leads through all seven events: enter, press, a move long enough for a
        // drag, release, and leaving at the end. The second press and release put down what may
        // still be in the hand. How often a handler is called depends on the deed, so one call is
        // enough.
        input.Move({100, 100});
        input.Press({100, 100});
        input.Move({150, 150});
        input.Release({150, 150});
        input.Press({150, 150});
        input.Release({150, 150});
        input.Move({900, 900});
        EXPECT_GE(calls, 1) << event;
        engine.Update(0.1);
        // The hand and the pressed object are forgotten before the scene is emptied, so the next
        // lamp starts from nothing.
        input.Forget();
        scene.Clear();
      }
    }
  }
}

TEST_F(InputTest, HeldDragsDropOnRelease) {
  Object& bar = Make("bar", {200, 100}, {0, 0});
  bar.scale_x = 2;
  Object& knob = Talker("knob", {0, 0}, "bar");
  knob.candrag = knob.realdrag = true;
  input.Press({200, 100});
  // Three pixels don't make a drag yet; the press could still become a click.
  input.Move({203, 100});
  EXPECT_EQ(Said(), "knob:enter knob:press");
  input.Move({220, 104});
  EXPECT_EQ(Said(), "knob:drag_start knob:drag knob:leave");
  // The pointer has gone 20 to the right, but the bar is scaled by 2 in x, so the knob's own pos_x
  // is 10. Up and down there is no scale and 4 stays 4. The release at 260 gives 60 / 2 = 30 in
  // the same way.
  EXPECT_EQ((Point{knob.pos_x, knob.pos_y}), (Point{10, 4}));
  input.Move({240, 100});
  input.Release({260, 100});
  // The drop comes before the release, and only then is the knob hovered again, since a thing in
  // the hand isn't under the pointer.
  EXPECT_EQ(Said(), "knob:drag knob:drop knob:release knob:enter");
  EXPECT_EQ(knob.parent(), &bar);
  EXPECT_EQ(knob.pos_x, 30);
  EXPECT_EQ(input.dragged(), nullptr);
}

TEST_F(InputTest, AClickTakesAThingAndTheNextPutsItDown) {
  Object& zone = Make("zone", {100, 100}, {0, 0});
  Object& stone = Talker("stone", {0, 0}, "zone");
  stone.candrag = true;
  Talker("hole", {300, 100});
  input.Press({100, 100});
  input.Move({107, 100});  // a hand isn't quite still
  input.Release({107, 100});
  // Without realdrag the release of the first click starts the carrying instead of ending it. The
  // seven pixels between press and release still count as a click.
  EXPECT_EQ(Said(),
            "stone:enter stone:press stone:drag_start stone:leave stone:drag stone:release");
  EXPECT_EQ(engine.cursor().system, 0);
  input.Move({300, 100});
  EXPECT_EQ(stone.ScenePosition(), (Point{300, 100}));
  EXPECT_EQ(Said(), "stone:drag");                 // what lies below hears nothing
  EXPECT_EQ(stone.parent(), &scene.drag_layer());  // and nothing is in front of it
  Click({310, 100});
  // The click that puts the stone down is used up by that: the hole is entered but hears no press.
  EXPECT_EQ(Said(), "stone:drop hole:enter");
  EXPECT_EQ(stone.parent(), &zone);
  // The stone goes back to its old parent and keeps its place in the scene: 310 less the zone's
  // 100 is 210.
  EXPECT_EQ(stone.pos_x, 210);

  stone.pos_x = 0;
  input.Press({100, 100});
  input.Move({300, 100});
  EXPECT_EQ(input.dragged(), &stone);
  input.Release({300, 100});  // carried there with the button held
  EXPECT_EQ(input.dragged(), nullptr);

  stone.pos_x = 0;
  stone.on_drop = [this](const Pointer& pointer) { Note(pointer.home ? "home" : "put"); };
  Click({100, 100});
  Said();
  // The second click is 3 pixels from the first, so nobody has aimed at a new place. The handler
  // is told "home", yet the stone stays at 103 - 100 = 3.
  Click({103, 100});  // a double click puts it down again, and is no use
  EXPECT_EQ(Said().substr(0, 4), "home");
  EXPECT_EQ(stone.pos_x, 3);  // it lies where it was put

  stone.pos_x = 0;
  Click({100, 100});
  // A press close to the first click doesn't settle it yet. Here the button stays down while the
  // pointer moves on, so this is a carry and the release puts the stone at 300, which is 200 in
  // the zone.
  input.Press({103, 100});
  input.Move({300, 100});  // carried from where it was clicked
  input.Release({300, 100});
  EXPECT_EQ(stone.pos_x, 200);

  Click({300, 100});
  input.Release({9999, 9999});  // that of no press: somebody wants the hand empty
  EXPECT_EQ(input.dragged(), nullptr);
}

// World().a is the scale the stone is seen with: its own, times in_hand while it is held, times
// that of the zone it came from. The test changes each factor by itself. The hand's factor must
// never get into the stone's own scale, or it would stay larger after the drop.
TEST_F(InputTest, AThingKeepsItsOwnSizeHoweverLargeTheHandShowsIt) {
  Object& zone = Make("zone", {100, 100}, {0, 0});
  Object& stone = Make("stone", {}, {40, 40}, "zone");
  stone.candrag = true;
  stone.scale_x = stone.scale_y = 0.5;
  // Taking the stone makes it lose the hover, so this animation runs while it is in the hand. It
  // writes the stone's own scale, from 0.5 to 1, and the factor of the hand has to hold beside it.
  stone.on_leave = [&](const Pointer&) {
    stone.Animate("scale_xy", {{.a = 0.5, .b = 0.5}, {.time = 0.1, .a = 1, .b = 1}});
  };
  const auto size = [&] { return stone.World().a; };
  input.in_hand = 1.5;
  zone.scale_x = zone.scale_y = 2;
  input.Move({100, 100});
  Click({100, 100});
  EXPECT_EQ(size(), 0.5 * 1.5 * 2);
  Pass(0.2);
  EXPECT_EQ(size(), 1 * 1.5 * 2);
  zone.scale_x = zone.scale_y = 3;  // the picture is seen closer
  engine.Update(1.0 / 60);
  EXPECT_EQ(size(), 1 * 1.5 * 3);
  input.Move({400, 100});
  // Without this, picking the stone up again would start the growth from 0.5 once more and spoil
  // the sizes below.
  stone.on_leave = nullptr;
  Click({400, 100});
  EXPECT_EQ(size(), 1 * 3);

  Click({400, 100});
  stone.Detach();  // taken out of the hand
  stone.AttachTo(zone);
  // Leaving the hand by Detach must take off the 1.5 just as a drop does.
  EXPECT_EQ(size(), 1 * 3);
}

// An object with atonce gets the very click that empties the hand, and the stone returns to x 100.
// On any other object the click is spent on the drop, and the stone stays at 500. A film or a call
// of LetGo also sends it home, from wherever the hand was.
TEST_F(InputTest, AFullHandLetsGoOfWhatItHolds) {
  Object& stone = Make("stone", {100, 100});
  stone.candrag = true;
  stone.on_drop = [this](const Pointer& pointer) { Note(pointer.home ? "home" : "put"); };
  Talker("lamp", {300, 100}).atonce = true;
  Talker("wall", {500, 100});
  bool film = false;
  input.interrupted = [&film] { return film; };
  const std::tuple<const char*, std::function<void()>, const char*, double> cases[] = {
      {"a button works at once",
       [this] {
         Click({300, 100});
       },
       "home lamp:enter lamp:press lamp:release", 100},
      {"anything else doesn't",
       [this] {
         Click({500, 100});
       },
       "put", 500},
      {"a film begins", [&film] { film = true; }, "home", 100},
      {"somebody lets go", [this] { input.LetGo(); }, "home", 100},
  };
  for (const auto& [name, step, heard, x] : cases) {
    film = false;
    stone.pos_x = 100;
    Click({100, 100});
    input.Move({400, 400});
    Said();
    step();
    // The film step touches nothing but a flag. The question whether something interrupts is asked
    // during the Update.
    engine.Update(1.0 / 60);
    // Only the beginning is compared, because hover events may follow once the hand is empty.
    EXPECT_EQ(Said().substr(0, std::string(heard).size()), heard) << name;
    EXPECT_EQ(input.dragged(), nullptr) << name;
    EXPECT_EQ(stone.pos_x, x) << name;
    input.Leave();
    Said();
  }
  // The callback refers to the local film, while input outlives this test body.
  input.interrupted = nullptr;
}

TEST_F(InputTest, WhereADropEnds) {
  // With draghome the thing returns to its old place unless the handler has moved or attached it
  // itself. In "stays" the result is 200, not 205: the thing was gripped 5 pixels off its centre,
  // but the centre goes to the pointer, at 300 - 100. Deleting the zone takes the stone with it,
  // so no parent is expected.
  const std::tuple<const char*, bool, std::function<void(Object&)>, const char*, Point> cases[] = {
      {"stays", false, [](Object&) {}, "zone", {200, 0}},
      {"goes home", true, [](Object&) {}, "zone", {5, 0}},
      {"placed", true, [](Object& o) { o.pos_x = 1; }, "zone", {1, 0}},
      {"attached",
       true,
       [](Object& o) { o.AttachTo("level_root"), o.pos_x = 7, o.pos_y = 7; },
       "level_root",
       {7, 7}},
      {"home is gone", true, [&](Object&) { scene["zone"].Delete(); }, nullptr, {}},
  };
  for (const bool held : {true, false}) {
    for (const auto& [name, home, drop, parent, place] : cases) {
      Make("zone", {100, 100}, {0, 0});
      Object& stone = Make("stone", {5, 0}, {40, 40}, "zone");
      stone.candrag = true;
      stone.realdrag = held;
      stone.draghome = home;
      stone.on_drop = [&, drop = drop](const Pointer&) { drop(stone); };
      input.Press({100, 100});
      input.Move({300, 100});
      input.Release({300, 100});
      // The reference may be asked this even after the object was deleted.
      EXPECT_EQ(stone.exists(), parent != nullptr) << name << held;
      if (parent) {
        EXPECT_EQ(stone.parent()->name(), parent) << name << held;
        EXPECT_EQ((Point{stone.pos_x, stone.pos_y}), place) << name << held;
      }
      EXPECT_EQ(input.dragged(), nullptr);
      scene.Clear();
    }
  }
}

TEST_F(InputTest, DragsByCode) {
  Object& one = Talker("one", {100, 100});
  Object& two = Talker("two", {200, 100});
  one.realdrag = two.realdrag = true;
  input.Move({400, 400});
  input.StartDrag(one);  // no button is down
  EXPECT_EQ(one.ScenePosition(), (Point{400, 400}));
  // The hand holds one thing, so starting with "two" first drops "one". The StopDrag for "one"
  // then comes too late and must not end the drag of "two".
  input.StartDrag(two);
  input.StopDrag(one);  // isn't dragged any more
  EXPECT_EQ(input.dragged(), &two);
  input.StopDrag(two);
  EXPECT_EQ(Said(), "one:drag_start one:drop two:drag_start one:enter two:drop");

  // Inside a step of the drag the hand may pass to another object.
  input.StartDrag(one);
  one.on_drag = [&](const Pointer&) { input.StartDrag(two); };
  input.Move({410, 400});
  EXPECT_EQ(input.dragged(), &two);
  Said();
  // The dragged object disappears without a drop, and the move and release after it have nobody to
  // tell.
  two.Delete();
  input.Move({420, 400});
  input.Release({420, 400});
  EXPECT_EQ(Said(), "");
  input.StartDrag(one);
  one.Detach();
  EXPECT_EQ(input.dragged(), nullptr);
  // A name that isn't in the scene still yields an object to pass on; the hand stays empty.
  input.StartDrag(scene["gone"]);
  EXPECT_EQ(input.dragged(), nullptr);
}

TEST_F(InputTest, ADragStoppedByCodeDoesNotBeginAgainWithTheSamePress) {
  Object& tile = Talker("tile", {100, 100});
  tile.candrag = tile.realdrag = true;
  tile.on_enter = tile.on_leave = nullptr;
  // The first step of the drag ends it while the button is still down. The move to 120 belongs to
  // the same press and must not pick the tile up again, so it stays at 110. The release is still
  // heard, and the next press may drag anew.
  tile.on_drag = [&](const Pointer&) { input.StopDrag(tile); };
  input.Press({100, 100});
  input.Move({110, 100});
  input.Move({120, 100});
  input.Release({120, 100});
  EXPECT_EQ(Said(), "tile:press tile:drag_start tile:drop tile:release");
  EXPECT_EQ(tile.pos_x, 110);

  input.Press({110, 100});
  input.Move({130, 100});
  EXPECT_EQ(Said(), "tile:press tile:drag_start tile:drop");
}

/// An inventory item as the bar drags it: a holder is carried to the cursor, the item stays in it.
class CarriedItemTest : public InputTest {
 protected:
  // The members below are made before this body runs, so item can be given its handlers here.
  CarriedItemTest() {
    item.candrag = item.realdrag = true;
    item.on_drag_start = [this](const Pointer&) {
      carry.Move(Trip::kInventoryToCursor, holder, slot, [this] { Note("in hand"); });
    };
    item.on_drop = [this](const Pointer&) {
      Note(scene.DropTest(item, place) ? "on place" : "beside");
      // Leaving the holder at the cursor is how a handler refuses the drop: the item then stays in
      // the hand.
      if (refuse) return;
      // After a quick drop the trip to the cursor is still under way. Stop ends it without its "in
      // hand", and the way back starts from where the holder is.
      carry.Stop(holder);
      carry.Move(
          Trip::kCursorToInventory, holder, slot, [this] { Note("back"); }, 0.8);
    };
  }
  using Trip = Transporter::Trip;
  Transporter& carry = engine.transporter;
  Object& place = Make("place", {600, 300});
  // The order of these three matters, since each is made as a child of the one before, which is
  // looked up by name.
  Object& slot = Make("slot", {100, 700}, {0, 0}, "interface_hub");
  Object& holder = Make("holder", {}, {0, 0}, "slot");
  Object& item = Make("item", {}, {40, 40}, "holder");
  bool refuse = false;
};

TEST_F(CarriedItemTest, FollowsThePointerAndFliesBack) {
  holder.scale_x = holder.scale_y = 0.8;
  input.Press({100, 700});
  input.Move({300, 500});
  Pass(0.2);
  EXPECT_EQ(Said(), "in hand");
  input.Move({590, 300});
  engine.Update(1.0 / 60);
  EXPECT_EQ(item.ScenePosition(), (Point{590, 300}));
  input.Release({600, 300});
  EXPECT_EQ(Said(), "on place");
  // The hand is free as soon as the item is dropped. The holder still flies in the drag layer and
  // gets its slot back on arrival.
  EXPECT_EQ(input.dragged(), nullptr);
  EXPECT_EQ(holder.parent(), &scene.drag_layer());
  Pass(0.25);
  EXPECT_EQ(Said(), "back");
  EXPECT_EQ(holder.parent(), &slot);
  EXPECT_EQ(item.ScenePosition(), (Point{100, 700}));
  EXPECT_EQ(holder.scale_x, 0.8);
}

TEST_F(CarriedItemTest, AQuickDropCounts) {
  input.Press({100, 700});
  input.Move({300, 500});
  // The drop is judged by the pointer, not by how far the flying item has come.
  input.Release({600, 300});  // before the item has reached the hand
  EXPECT_EQ(Said(), "on place");
  Pass(1);
  EXPECT_EQ(Said(), "back");
}

TEST_F(CarriedItemTest, ARefusedItemStaysInHand) {
  refuse = true;
  input.Press({100, 700});
  input.Move({300, 500});
  input.Release({600, 300});
  EXPECT_EQ(input.dragged(), &item);
  Pass(0.2);
  input.Move({650, 300});
  Pass(0.1);
  EXPECT_EQ(item.ScenePosition(), (Point{650, 300}));
  // The refusal didn't disturb the first trip, which ended as usual and then followed the pointer.
  EXPECT_EQ(Said(), "on place in hand");
  // Another drag would first have to drop the item. That is refused again, so "place" isn't taken;
  // the note of the attempt is thrown away below.
  input.StartDrag(place);  // the hand is full
  EXPECT_EQ(input.dragged(), &item);
  Said();
  refuse = false;
  input.Press({605, 300});
  EXPECT_EQ(Said(), "on place");
  EXPECT_EQ(input.dragged(), nullptr);
}

// Whoever starts a trip waits for its callback, so it must come exactly once whatever happens on
// the way. If the target is gone, the thing lands in storage_root. A new trip for the same object
// ends the old one and still calls its callback.
TEST_F(CarriedItemTest, TheEndOfATripAlwaysComes) {
  const std::tuple<const char*, std::function<void()>, const char*> cases[] = {
      {"arrives", [] {}, "slot"},
      {"target gone", [&] { scene["slot"].Delete(); }, "storage_root"},
      {"carried gone", [&] { scene["fly"].Delete(); }, nullptr},
      {"replaced", [&] { carry.Move(Trip::kCursorToInventory, scene["fly"], place, {}); }, "place"},
      {"level paused", [&] { engine.PauseLevel(true); }, "slot"},
  };
  for (const auto& [name, way, parent] : cases) {
    // The case before may have deleted the slot. Nothing resumes the level after the last case, so
    // one added behind it would run paused.
    if (!scene.Exists("slot")) Make("slot", {100, 700}, {0, 0}, "interface_hub");
    Object& fly = Make("fly", {600, 300});
    carry.Move(Trip::kSceneToInventory, fly, scene["slot"], [this] { Note("end"); });
    // The thing is still in the air after 0.2 seconds, so each deed meets a trip that is under
    // way.
    Pass(0.2);
    way();
    Pass(0.5);
    EXPECT_EQ(Said(), "end") << name;
    if (parent) {
      EXPECT_EQ(scene["fly"].Get("parent"), parent) << name;
    }
    scene["fly"].Delete();
  }
}

TEST_F(InputTest, TypingGoesIntoTheFocusedText) {
  Object& edit = Make("edit", Kind::kEdit);
  edit.width = edit.height = 40;
  edit.maxlength = 4;
  edit.on_return = [this](const Pointer&) { Note("return"); };
  edit.text = "name";
  // This runs before the typed text is put in, so the old name is gone when "Zoë" arrives. It also
  // takes itself away while it runs, and the next text is added to the first.
  edit.on_type = [&edit](const Pointer&) {
    edit.text.clear();
    edit.on_type = nullptr;
  };
  // True means that the focused text has used the key. Nothing has the focus before the click.
  EXPECT_FALSE(input.EditKey(13));
  Click({0, 0});
  EXPECT_EQ(edit.text, "name");
  input.Type("Zoë");
  input.Type("\xD0\x99!");
  // The limit of 4 counts letters, not bytes: the last one takes two bytes and fits, the
  // exclamation mark would be the fifth.
  EXPECT_EQ(edit.text, "Zoë\xD0\x99");
  // Key 8 removes the whole last letter with both its bytes. Key 112 changes nothing but is still
  // kept from others.
  EXPECT_TRUE(input.EditKey(8));
  EXPECT_TRUE(input.EditKey(112));
  EXPECT_TRUE(input.EditKey(13));
  EXPECT_EQ(edit.text, "Zoë");
  EXPECT_EQ(Said(), "return");
  // An inactive text loses the typing even though nobody has clicked elsewhere.
  edit.active = false;
  input.Type("x");
  EXPECT_FALSE(input.EditKey(8));
  EXPECT_EQ(edit.text, "Zoë");
}

}  // namespace input_test
}  // namespace engine
