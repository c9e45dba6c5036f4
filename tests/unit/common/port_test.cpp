/*
 * Exercises what the port does for touch screens, from blocking taps and lighting exits to fitting
 * videos and reporting puzzles. Each test builds a small scene by hand, calls the port directly
 * and lets simulated time pass. Callbacks leave notes stamped with the seconds since the test
 * began or the notes were last read, so one expected list checks both order and moment.
 */
#include "game/levels/common/port/port.h"

#include "game/shared/rooms.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace port_test {

class PortTest : public SmallGame {
 protected:
  Port& port_ = *game.port;
  Object& blocker_ = scene["obj_port_tap_down"];
};

TEST_F(PortTest, FirstBlockToEndFreesTheTaps) {
  Object& bell = Make("spr_bell", {300, 300});
  bell.AttachTo(scene.level());
  bell.on_press = [this](const engine::Pointer&) { Note("bell"); };
  port_.TapDown(1.3);
  Pass(0.2);
  // The first block would last until 1.3 s, but this one ends at 0.2 + 0.5 = 0.7 s. So the click
  // at 0.6 s is swallowed and the one at 0.8 s arrives, although the longer block has time left.
  port_.TapDownTimer(0.5, [this] { Note("end"); });
  Pass(0.4);
  Click({300, 300});
  Pass(0.2);
  Click({300, 300});
  EXPECT_EQ(Notes(), (List{"0.7 end", "0.8 bell"}));
  Pass(1);
  // At 1.8 s both blocks have run out, and no object whose name starts with "port_" may be left
  // over from them.
  for (const Object* object : scene.All()) EXPECT_FALSE(object->name().starts_with("port_"));
}

TEST_F(PortTest, LanguageIsOneThatTheGameHas) {
  const std::pair<const char*, const char*> kCases[] = {
      {"en", "en"}, {"de", "de"}, {"ja", "en"}, {"", "en"}};
  for (const auto& [configured, used] : kCases) {
    for (const char* platform : {"pc", "android"}) {
      engine.machine.platform = platform;
      engine.strings.language = configured;
      EXPECT_EQ(port_.ios_lang(), used) << platform << " " << configured;
    }
  }
}

TEST_F(PortTest, OpenExitsGlowAndLoseTheirHover) {
  Room yard(*this, "rm_yard");
  Room stones(*this, "mg_stones");
  // The return type is spelled out because a lambda without it would return a copy instead of the
  // object in the scene. The on_enter that does nothing is there so that its removal can be seen.
  const auto add = [this](const std::string& place, const std::string& gate) -> Object& {
    Object& exit = Make(gate);
    exit.on_enter = [](const engine::Pointer&) {};
    exit.AttachTo(place);
    Object& glow = Make(gate + "_focus");
    glow.alp = 0;
    glow.AttachTo(exit);
    return glow;
  };
  Object& attic = add("rm_yard", "grm_yard_attic");
  Object& street = add("rm_yard", "grm_yard_street");
  Object& back = add("mg_stones", "grm_stones_yard");
  scene["rm_yard"].AttachTo(scene.level());
  scene["mg_stones"].AttachTo(scene.level());
  scene["grm_yard_attic"].input = false;  // the story opens it later
  port_.LoadGates({"rm_yard", "mg_stones"});

  for (const char* place : {"rm_yard", "mg_stones"}) port_.GrmLightOn(place);
  for (const char* exit : {"grm_yard_attic", "grm_yard_street", "grm_stones_yard"}) {
    EXPECT_FALSE(scene[exit].on_enter) << exit;
  }
  Pass(1.4);  // a glow is full from 1.25 s at the latest to 1.5 s at the earliest
  // The attic takes no input yet, and the exit of a puzzle isn't lit even though it is open.
  EXPECT_EQ(attic.alp + back.alp, 0);
  EXPECT_DOUBLE_EQ(street.alp, 1);

  port_.GrmEventLightOff("grm_yard_street_focus");
  // This lights an exit whose input is still off, while the street goes dark although it can be
  // used.
  port_.GrmEventLightOn("grm_yard_attic_focus");
  port_.GrmLightOn("rm_yard");
  Pass(1.4);
  EXPECT_EQ(street.alp, 0);
  EXPECT_DOUBLE_EQ(attic.alp, 1);
}

TEST_F(PortTest, GatesFadeInOneAfterTheOtherOnTheFirstVisit) {
  Room yard(*this, "rm_yard");
  scene["rm_yard"].AttachTo(scene.level());
  for (const char* name : {"spr_yard_tree", "gzz_yard_shed", "gmg_yard_stones"}) {
    Make(name).AttachTo("rm_yard");
  }
  port_.AnimRoomGmfx("rm_yard");
  Pass(0.75);
  EXPECT_NEAR(scene["gzz_yard_shed"].alp, 0.5, 0.01);
  EXPECT_EQ(scene["gmg_yard_stones"].alp, 0);
  EXPECT_EQ(scene["spr_yard_tree"].alp, 1);
  Pass(1);
  // The second visit must not play the fade again: 0.1 s after a new start the shed would still be
  // nearly invisible.
  port_.AnimRoomGmfx("rm_yard");
  Pass(0.1);
  EXPECT_EQ(scene["gzz_yard_shed"].alp, 1);
}

TEST_F(PortTest, VideosGrowToTheSizeOfTheirPicturesOnce) {
  const std::string folder = "assets/levels/yard/rm_yard/";
  engine.assets.pictures[folder + "dawn"].size = {1366, 768};
  for (const auto& [name, width, scale] :
       {std::tuple{"vid_yard_dawn", 683, 2}, {"vid_yard_noon", 1366, 1}}) {
    engine::Video& film = engine.assets.videos[folder + name];
    film.size.w = width;
    film.shots = {{.picture = folder + "dawn"}};
    Object& video = Make(name);
    video.drawoff_x = 40;
    // A visit to another room changes nothing, and a second visit must not scale again. 1366 / 683
    // = 2 turns the offset of 40 into 20; a repeat would make it 10.
    for (const char* room : {"rm_attic", "rm_yard", "rm_yard"}) port_.VideoResizeInRoom(room);
    EXPECT_EQ(video.scale_x, scale) << name;
    EXPECT_EQ(video.drawoff_x, 40 / scale) << name;
  }
}

TEST_F(PortTest, TapShowsWhatHoveringShowed) {
  Make("inv_hub");
  Object& rope = Make("inv_rope");
  rope.AttachTo("inv_hub");
  rope.on_enter = [this](const engine::Pointer&) { Note("popup"); };
  rope.on_press = [this](const engine::Pointer&) { Note("taken"); };
  port_.InventoryPopupInit("inv_hub");
  EXPECT_FALSE(rope.on_enter);
  rope.on_press({});
  EXPECT_EQ(Notes(), (List{"0 popup", "0 taken"}));
}

TEST_F(PortTest, PuzzleEventsAreSentOnce) {
  Room stones(*this, "mg_stones");
  game.rooms->Switch("mg_stones");
  port_.LogEvent("opn_stones", "open");
  port_.LogEvent("opn_stones", "open");
  port_.skip_mg = true;
  port_.LogEvent("win_stones", "close", true);
  // skip_mg isn't touched here between the two wins, yet the first is sent as 7 and this one as 6.
  // Repeats are dropped, so five calls make three requests.
  port_.LogEvent("win_gears", "close", 1);
  port_.LogEvent("win_gears", "close");
  Value sent = Value::array();
  for (const auto& request : engine.services->requests) sent.push_back(request.arguments);
  EXPECT_EQ(sent, Value({{5, "mg_stones"}, {7, "mg_stones"}, {6, "mg_gears"}}));
}

TEST_F(PortTest, OnlyScenesCanBeZoomed) {
  List zoomed;
  const auto heard = engine.messages.Subscribe("Command_Level_Zoom", [&](const Value& record) {
    zoomed.push_back(engine::ToText(record["zoom"]));
  });
  for (const char* room : {"ho_shelf", "rm_yard", ""}) port_.Scale(room);
  port_.TaskPanelActive = true;
  port_.Scale("rm_yard");
  engine.machine.tablet = true;
  port_.Scale("rm_yard");
  // Without a tablet the ho_ room alone gets "true", and an active task panel doesn't change that.
  // With a tablet the same rm_ room gets it too.
  EXPECT_EQ(zoomed, (List{"true", "false", "false", "false", "true"}));
}

}  // namespace port_test
}  // namespace game
