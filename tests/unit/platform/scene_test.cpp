/*
 * Drives a scene through Stage's engine and checks what comes out of the object tree: drawing
 * order, hits, coordinates between frames, drops, properties, clones and clearing. Make adds a
 * named object and scene[name] finds it again, so a test can change objects between expectations.
 * The numbers can be worked out by hand: pictures are centred on their anchor, y grows downwards
 * and positive angles turn counter-clockwise. Several tests run their steps on the same objects,
 * so the order of the steps matters.
 */
#include "platform/scene.h"

#include <numbers>

#include "tests/unit/support/stage.h"

namespace engine {
namespace scene_test {

constexpr double kPi = std::numbers::pi;

class SceneTest : public Stage {
 protected:
  std::string HitAt(Point at) const {
    const Object* hit = engine.scene.Hit(at);
    return hit ? hit->name() : "";
  }
  static std::string Names(const std::vector<Object*>& objects) {
    std::string names;
    for (const Object* object : objects) names += object->name() + " ";
    return names;
  }
};

TEST_F(SceneTest, DepthThenAttachmentGivesTheOrder) {
  Object& room = Make("rm");
  room.width = room.height = 0;
  for (const char* name : {"a", "b", "c", "d"}) Make(name, {}, {40, 40}, "rm");
  // The steps build on each other. Lower pos_z is drawn earlier, and equal depths fall back to the
  // order of attachment: once d is at -0.5 and b is back at 0, a, b and c tie and follow d.
  // Attaching a again, even to the parent it has, puts it last in that order, hence "d b c a ".
  const std::tuple<const char*, std::function<void()>, const char*> steps[] = {
      {"as attached", [] {}, "a b c d "},
      {"a little forward", [&] { scene["b"].pos_z = 0.01; }, "a c d b "},
      {"behind all", [&] { scene["d"].pos_z = -0.5; }, "d a c b "},
      {"equal again", [&] { scene["b"].pos_z = 0; }, "d a b c "},
      {"to the same parent", [&] { scene["a"].AttachTo(room); }, "d b c a "},
      {"away and back", [&] { scene["b"].Detach(), scene["b"].AttachTo("rm"); }, "d c a b "},
      {"one less", [&] { scene["c"].Delete(); }, "d a b "},
  };
  for (const auto& [name, step, order] : steps) {
    step();
    EXPECT_EQ(Names(room.DrawOrder()), order) << name;
    // The last two characters of the list are the name drawn last and its space, so the topmost
    // object must be the one hit.
    EXPECT_EQ(HitAt({0, 0}) + " ", std::string(order).substr(std::string(order).size() - 2))
        << name;
  }
  EXPECT_EQ(Names(room.Children()), "d a b ");
}

TEST_F(SceneTest, WhatCanBeHit) {
  // The lamp covers x 80 to 120 and y 95 to 105, and (110, 101) is probed. Turned by a quarter it
  // covers x 95 to 105 and is missed; at half the room's scale its centre moves to (50, 50). With
  // the room turned by 1 and the lamp by -1 the picture is level again, but its anchor has swung
  // around the room's origin, away from the point.
  const std::tuple<const char*, std::function<void(Object & room, Object & lamp)>, bool> cases[] = {
      {"plain", [](Object&, Object&) {}, true},
      {"invisible", [](Object& room, Object& lamp) { room.visible = lamp.visible = false; }, true},
      {"transparent", [](Object&, Object& lamp) { lamp.alp = 0; }, true},
      {"no input", [](Object&, Object& lamp) { lamp.input = false; }, false},
      {"no input above", [](Object& room, Object&) { room.input = false; }, false},
      {"inactive above", [](Object& room, Object&) { room.active = false; }, false},
      {"detached", [](Object& room, Object&) { room.Detach(); }, false},
      {"no picture", [](Object&, Object& lamp) { lamp.width = 0; }, false},
      {"own area",
       [](Object&, Object& lamp) {
         lamp.SetInputRect({0, 0, 5, 5});
       },
       false},
      {"wide own area",
       [](Object&, Object& lamp) {
         lamp.SetInputRect({-90, -90, 180, 180});
       },
       true},
      {"cropped off",
       [](Object& room, Object&) {
         room.croprect_on = true;
         room.croprect_x = 112;
         room.croprect_w = room.croprect_h = 500;
       },
       false},
      {"drawn beside its anchor", [](Object&, Object& lamp) { lamp.drawoff_x = 40; }, false},
      {"small", [](Object& room, Object&) { room.scale_x = room.scale_y = 0.5; }, false},
      {"mirrored", [](Object&, Object& lamp) { lamp.scale_x = -1; }, true},
      {"squeezed to nothing", [](Object&, Object& lamp) { lamp.scale_x = 0; }, false},
      {"turned away", [](Object&, Object& lamp) { lamp.ang = kPi / 2; }, false},
      {"turned back", [](Object& room, Object& lamp) { room.ang = 1, lamp.ang = -1; }, false},
  };
  for (const auto& [name, change, hit] : cases) {
    Object& room = Make("rm", {}, {0, 0});
    Object& lamp = Make("lamp", {100, 100}, {40, 10}, "rm");
    change(room, lamp);
    EXPECT_EQ(HitAt({110, 101}), hit ? "lamp" : "") << name;
    room.Delete();
  }
  Object& room = Make("rm", {200, 200}, {0, 0});
  room.scale_x = room.scale_y = 2;
  room.ang = kPi / 2;  // counter-clockwise: what lay right of the origin lies above it
  Make("lamp", {50, 0}, {40, 10}, "rm");
  // The lamp's anchor lands at (200, 100), 50 * 2 above the room's, and its doubled 80 by 20
  // picture stands upright over x 190 to 210 and y 60 to 140.
  EXPECT_EQ(HitAt({209, 61}), "lamp");
  EXPECT_EQ(HitAt({211, 61}), "");
  // Without followscale the picture keeps 40 by 10 while its anchor stays at the scaled distance,
  // so it covers x 195 to 205 and y 80 to 120.
  scene["lamp"].followscale = false;
  EXPECT_EQ(HitAt({204, 81}), "lamp");
  EXPECT_EQ(HitAt({209, 81}), "");
}

TEST_F(SceneTest, PlacesInOtherFrames) {
  Object& zone = Make("zone", {300, 200});
  zone.scale_x = zone.scale_y = 0.5;
  zone.ang = kPi / 2;
  Object& lamp = Make("lamp", {10, 20}, {40, 40}, "zone");
  lamp.ang = 0.25;
  Object& bar = Make("bar", {100, 100});
  const auto near = [](Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y) < 1e-9; };
  // (10, 20) halves to (5, 10), the quarter turn makes that (10, -5), and the zone's position is
  // added.
  EXPECT_TRUE(near(lamp.ScenePosition(), {310, 195}));
  EXPECT_TRUE(near(lamp.PositionIn(bar), {210, 95}));
  EXPECT_TRUE(near(lamp.PositionIn(zone), {10, 20}));
  // The way back: (-200, -100) from the zone's anchor turns into (100, -200) and is divided by
  // 0.5.
  EXPECT_TRUE(near(bar.PositionIn(zone), {200, -400}));
  EXPECT_DOUBLE_EQ(lamp.AngleIn(bar), 0.25 + kPi / 2);
  EXPECT_EQ(lamp.AngleIn(zone), 0.25);
  EXPECT_DOUBLE_EQ(bar.AngleIn(lamp), -0.25 - kPi / 2);
  Point point{300, 190};
  ASSERT_TRUE(zone.ToOwn(point));
  EXPECT_TRUE(near(point, {20, 0}));

  zone.scale_x = zone.scale_y = 0;  // as when a zone begins to open
  // The position in the direct parent must not go out to the scene and back, since a scale of 0
  // can't be divided away. ToOwn has to divide and reports failure.
  EXPECT_TRUE(near(lamp.PositionIn(zone), {10, 20}));
  EXPECT_FALSE(zone.ToOwn(point));
  EXPECT_EQ(zone.DrawnSize(), (Size{40, 40}));
  zone.Detach();
  EXPECT_EQ(zone.DrawnSize(), Size{});
}

TEST_F(SceneTest, TaggedObjectsFollowTheTrackOfTheirParent) {
  Function nod{.frames = 60};
  // After half a second the track stands halfway between its two keys, at x 50 with an angle of
  // 0.5. The lamp's own offset (0, 10) turns along, which adds 10 * sin(0.5) to x.
  nod.tags["hand"] = {{.at = {0, 0}}, {.at = {100, 0}, .ang = 1}};
  engine.assets.animations["guard"].functions["nod"] = nod;
  Object& guard = Make("anm", Kind::kAnim, "guard");
  Object& lamp = Make("lamp", {0, 10}, {40, 40}, "anm");
  lamp.anim_tag = "hand";
  guard.Play("nod");
  engine.Update(0.5);
  EXPECT_NEAR(lamp.AngleIn(guard), 0.5, 1e-9);
  EXPECT_NEAR(lamp.ScenePosition().x, 50 + 10 * std::sin(0.5), 1e-9);
  EXPECT_EQ(HitAt({52, 5}), "lamp");
  guard.frame = 999;
  EXPECT_NEAR(lamp.AngleIn(guard), 1, 1e-9);
  lamp.anim_tag = "";
  EXPECT_EQ(lamp.ScenePosition(), (Point{0, 10}));
}

TEST_F(SceneTest, DropsAndOverlaps) {
  Make("zone", {100, 100}, {0, 0});
  Object& place = Make("place", {0, 0}, {60, 20}, "zone");
  Object& item = Make("item", {125, 105}, {40, 40});
  // The place covers x 70 to 130 and y 90 to 110, and DropTest asks whether the item's anchor
  // (125, 105) lies in it. A third argument narrows the test: the place's parent passes, the item
  // itself doesn't.
  EXPECT_TRUE(scene.DropTest(item, place));
  EXPECT_TRUE(scene.DropTest(item, place, &scene["zone"]));
  EXPECT_FALSE(scene.DropTest(item, place, &item));
  place.input = false;  // the caller's business
  EXPECT_TRUE(scene.DropTest(item, place));
  item.pos_y = 112;  // the pictures still meet, the anchor lies beside
  EXPECT_FALSE(scene.DropTest(item, place));
  EXPECT_TRUE(scene.Overlap(item, place));
  place.ang = kPi / 2;
  // Upright, the place ends at x 110 and the item begins at 111. Turned by an eighth, the item
  // reaches 20 * sqrt(2), about 28, to the left, to x 103.
  item.pos_x = 131;
  EXPECT_FALSE(scene.Overlap(item, place));
  item.ang = kPi / 4;  // a corner reaches over
  EXPECT_TRUE(scene.Overlap(item, place));
  item.pos_x = item.pos_y = 100;
  scene["zone"].active = false;
  EXPECT_FALSE(scene.DropTest(item, place));
  EXPECT_FALSE(scene.Overlap(item, place));
  EXPECT_FALSE(scene.DropTest(item, scene["nothing"]));
}

TEST_F(SceneTest, PropertiesTakeValuesOfAnyType) {
  Object& lamp = Make("lamp");
  // The cases share one lamp, so a refused value must leave the one before it: "here" and "nan"
  // still read 1.0. An unknown name such as "sort" is stored as given, while "name" is accepted
  // without effect.
  const std::tuple<const char*, Value, bool, Value> cases[] = {
      {"pos_x", "12.5", true, 12.5},
      {"pos_x", true, true, 1.0},
      {"pos_x", "here", false, 1.0},
      {"pos_x", "nan", false, 1.0},
      {"pos_x", nullptr, false, 1.0},
      {"visible", "0", true, false},
      {"visible", 2, true, true},
      {"visible", "false", true, false},
      {"ang", 0.1 + 0.2, true, 0.1 + 0.2},
      {"text", 5.0, true, "5"},
      {"text", nullptr, true, ""},
      {"grid", "0 0 10.5 0", true, {{0.0, 0.0}, {10.5, 0.0}}},
      {"grid", "0 0 10", false, {{0.0, 0.0}, {10.5, 0.0}}},
      {"sort", "note", true, "note"},
      {"name", "other", true, "lamp"},
      {"never set", nullptr, true, nullptr},
  };
  for (const auto& [name, value, taken, read] : cases) {
    EXPECT_EQ(lamp.Set(name, value), taken) << name << " " << value;
    EXPECT_EQ(lamp.Get(name), read) << name << " " << value;
  }

  // Everything but name, place in the tree and handlers goes over, either way.
  lamp.on_press = [](const Pointer&) {};
  Object& copy = scene.Create("copy", Kind::kSprite);
  const Value all = lamp.All();
  for (const auto& [name, value] : all.items()) copy.Set(name, value);
  EXPECT_EQ(copy.All(), all);
  EXPECT_EQ(copy.parent(), &scene.storage());
  EXPECT_FALSE(copy.on_press);
}

TEST_F(SceneTest, ClonesCopyTheWholeSubtree) {
  Make("panel", {5, 0});
  Make("line", {}, {7, 7}, "panel").Set("sort", "note");
  Make("word", {}, {3, 3}, "line");
  // The target lies inside the cloned subtree. The copy must take in the tree as it was before, or
  // it would copy itself too and a panel_2_2 would appear.
  Object& copy = scene.Clone(scene["panel"], scene["word"], "_2");  // even below itself
  EXPECT_EQ(copy.parent(), &scene["word"]);
  EXPECT_EQ(Names(copy.Children()), "line_2 ");
  EXPECT_EQ(scene["line_2"].Get("sort"), "note");
  EXPECT_EQ(scene["word_2"].width, 3);
  EXPECT_FALSE(scene.Exists("panel_2_2"));
  EXPECT_EQ(&scene.Clone(scene["panel"], scene.level(), "_2"), &copy);  // a taken name
}

TEST_F(SceneTest, MissingObjectsDoNothing) {
  Object& gone = scene["gone"];
  // An unknown name gives an object that takes writes and calls without effect, so callers need no
  // check. What is written to it must not show up in the next lookup, here of "other".
  gone.pos_x = 7;
  gone.on_press = [](const Pointer&) {};
  EXPECT_FALSE(scene["other"].exists());
  EXPECT_EQ(scene["other"].pos_x, 0);
  EXPECT_FALSE(scene["other"].on_press);
  EXPECT_TRUE(gone.Get("pos_x").is_null());
  EXPECT_TRUE(gone.Set("sort", 1));
  gone.AttachTo(scene.level());
  gone.Detach();
  gone.Delete();
  gone.Animate("alp", {{0, 0, 1}});
  gone.StopVideo();
  gone.StartEmitter();
  Object& lamp = Make("lamp");
  lamp.AttachTo("gone");
  EXPECT_EQ(lamp.parent(), &scene.level());
  EXPECT_EQ(&scene.Create("lamp", Kind::kText), &lamp);
  EXPECT_EQ(engine.log.Count("lamp exists already"), 1);
}

TEST_F(SceneTest, RootsStayAndAllElseGoes) {
  Make("review", {}, {9, 9}, "application_root");
  Make("room");
  Make("lamp", {}, {9, 9}, "room");
  Make("note", {}, {9, 9}, "lamp").Detach();
  // An object can't be attached to itself or to its own descendant; both calls leave the tree as
  // it was.
  scene["lamp"].AttachTo("lamp");
  scene["room"].AttachTo("lamp");  // no rings
  EXPECT_EQ(scene["lamp"].parent()->name(), "room");

  Object& hub = scene.interface_hub();
  hub.AttachTo("room");
  hub.Detach();
  hub.Delete();
  EXPECT_EQ(hub.parent(), &scene.application());
  scene["review"].Delete();
  EXPECT_FALSE(scene.Exists("review"));

  scene.SetWidth(1366);
  scene.level().alp = 0.3;
  scene.Clear();
  EXPECT_EQ(scene.size(), 6u);
  EXPECT_EQ(scene.level().alp, 1);
  EXPECT_EQ(scene.screen().pos_x, -171);
}

}  // namespace scene_test
}  // namespace engine
