/*
 * Loads small scene files from a temporary folder and checks the objects, handlers and faults that
 * come out. Load wraps the given lines in a scene element, writes the file and returns the names
 * of the topmost objects. The log's sink gathers the faults, so a test can tell a clean load from
 * one that skipped something. Handlers written as text are tried on a small module that remembers
 * what it was given. The last test runs CheckData over the loaded scene, which finds names that
 * loading alone lets pass.
 */
#include "platform/scene_file.h"

#include <gtest/gtest.h>

#include "platform/check.h"
#include "platform/engine.h"
#include "tools/player/temp_folder.h"

namespace engine {
namespace scene_file_test {

// The handlers in the files call this module by its name, as in rm_yard.Take('lamp'). A wrong
// operation or argument in a file is checked against what is registered here.
class Yard : public Module {
 public:
  explicit Yard(Modules& modules) : Module(modules, "rm_yard") {
    RegisterOperations(*this, {{"Take", &Yard::Take}});
  }
  void Take(std::string what) { taken.push_back(std::move(what)); }
  std::vector<std::string> taken;
};

class SceneFileTest : public testing::Test {
 protected:
  SceneFileTest() {
    engine_.log.sink = [this](const std::string& line) { faults_.push_back(line); };
    for (const char* picture : {"back", "spr_lamp", "anm_guard_hello_1"}) {
      // Pictures are known by their whole path in the folder of the scene file. This lets a file
      // say just "back" or "spr_lamp".
      engine_.assets.pictures[std::string("assets/levels/yard/") + picture].size = {80, 60};
    }
  }
  std::vector<std::string> Load(const std::string& content) {
    // The content starts on the second line of the file, which matters where line numbers of
    // faults are compared.
    file_ = root_.Write("assets/levels/yard/rm_yard.xml", "<scene>\n" + content + "\n</scene>\n");
    return LoadSceneFile(file_, engine_);
  }

  TempFolder root_;
  // The folder is made before the engine that gets its paths, and the engine before the scene
  // reference and the module that need it.
  Engine engine_{{.assets = root_.path() / "assets", .saves = root_.path() / "saves"}};
  Scene& scene_ = engine_.scene;
  Yard yard_{engine_.modules};
  std::string file_;
  std::vector<std::string> faults_;
};

TEST_F(SceneFileTest, SaysWhatLiesWhere) {
  const auto top = Load(R"xml(
    <room name="rm_yard" picture="back">
      <sprite name="spr_lamp" at="40 -5.5" ang="0.5" visible="0"
              on_press="rm_yard.Take('lamp'); rm_yard.Take('oil')"/>
      <anim name="anm_guard" at="640 430" size="180 420" plays="hello:90 idle:120:loop:breathe"/>
      <gate name="gzz_shed" input="-60 -130 120 260" crop="0 0 5 6"/>
    </room>
    <zone name="zz_shed" size="760 560"/>
    <sprite name="spr_dot" res="assets/shared/dot" input="0"/>)xml");
  EXPECT_EQ(faults_, std::vector<std::string>{});
  EXPECT_EQ(top, (std::vector<std::string>{"rm_yard", "zz_shed", "spr_dot"}));

  // The room has no "at", and its area is centred on 512, 384, the middle of the field.
  scene_["rm_yard"].AttachTo(scene_.level());
  Rect area;
  ASSERT_TRUE(scene_["rm_yard"].HitArea(area));
  EXPECT_EQ(area.x + area.w / 2, 512);
  EXPECT_EQ(area.y + area.h / 2, 384);
  EXPECT_EQ(scene_["rm_yard"].Get("sort"), "room");

  Object& lamp = scene_["spr_lamp"];
  EXPECT_EQ(lamp.parent(), &scene_["rm_yard"]);
  // A sprite without a picture of its own takes the one with its name from the file's folder. A
  // res, as on spr_dot below, is kept as it is written.
  EXPECT_EQ(lamp.res, "assets/levels/yard/spr_lamp");
  EXPECT_EQ(lamp.ScenePosition(), (Point{40, -5.5}));
  EXPECT_EQ(lamp.ang, 0.5);
  EXPECT_FALSE(lamp.visible);
  // One attribute may hold several calls, which run in the order they are written.
  lamp.on_press({.sender = &lamp});
  EXPECT_EQ(yard_.taken, (std::vector<std::string>{"lamp", "oil"}));

  Object& guard = scene_["anm_guard"];
  EXPECT_EQ(guard.res, "anm_guard");
  // The first entry of plays is the one the object starts with, and its number is the last frame.
  // Further parts make a function loop and name the one for idling.
  EXPECT_EQ(guard.animfunc, "hello");
  EXPECT_EQ(guard.LastFrame(), 90);
  EXPECT_EQ(guard.DrawnSize(), (Size{180, 420}));
  const Function& idle = engine_.assets.FindAnimation("anm_guard")->functions.at("idle");
  EXPECT_TRUE(idle.loop);
  EXPECT_EQ(idle.idle, "breathe");

  Object& gate = scene_["gzz_shed"];
  ASSERT_TRUE(gate.HitArea(area));
  // The input rectangle is relative to the object, which lies at 0, so its top is at -130.
  EXPECT_EQ(area.y, -130);
  EXPECT_TRUE(gate.croprect_on);
  EXPECT_EQ(scene_["spr_dot"].res, "assets/shared/dot");
  EXPECT_FALSE(scene_["spr_dot"].input);
}

// Code may hold a reference across frames and not notice that the object was deleted. Changes to
// it have no effect on the scene, and it can't be attached again. Play still calls its callback,
// so a sequence waiting for the end goes on.
TEST_F(SceneFileTest, AReferenceToOneOfItsObjectsOutlivesThatObject) {
  Load(R"(<sprite name="spr_lamp"/>)");
  Object& lamp = scene_["spr_lamp"];
  lamp.Delete();
  bool ended = false;
  // The Update comes first in each round, so the reference is used again after frames have passed
  // since the deletion.
  for (int i = 0; i < 3; ++i) {
    engine_.Update(0.1);
    lamp.alp = 0;
    lamp.AttachTo(scene_.level());
    lamp.Play("burn", [&] { ended = true; });
  }
  EXPECT_FALSE(lamp);
  EXPECT_TRUE(scene_.level().Children().empty());
  EXPECT_TRUE(ended);
}

TEST_F(SceneFileTest, RepetitionsCountInAllTexts) {
  Load(R"xml(
    <group name="obj_row_{n}" repeat="1..3" at="10 20" step="0 50">
      <sprite name="spr_card_{n}_{m}" repeat="m=0..1" step="80 0"
              on_press="rm_yard.Take('{m} of {n}')"/>
    </group>
    <group name="obj_{n}" repeat="left right" step="30 0"/>)xml");
  EXPECT_EQ(faults_, std::vector<std::string>{});
  scene_["obj_row_3"].AttachTo(scene_.level());
  // The third row is two steps down, at 20 + 2 * 50 = 120, and its second card one step to the
  // right, at 10 + 80 = 90. The cards see the {n} of the group around them beside their own {m}.
  EXPECT_EQ(scene_["spr_card_3_1"].ScenePosition(), (Point{90, 120}));
  scene_["spr_card_2_0"].on_press({});
  EXPECT_EQ(yard_.taken, std::vector<std::string>{"0 of 2"});
  EXPECT_FALSE(scene_.Exists("obj_row_4"));
  // A list of words repeats like a range: "right" is the second, so it gets one step of 30.
  EXPECT_EQ(scene_["obj_right"].pos_x, 30);
}

TEST_F(SceneFileTest, AFaultCostsOneLineAndOneObjectOrBinding) {
  // A fault in the element itself costs the object, along with its children, such as y. A fault in
  // a handler costs just that binding, so x exists without it. When a name is used twice, the
  // first object stays.
  struct {
    const char* line;
    bool exists;
  } cases[] = {
      {"<sprit name='x'/>", false},
      {"<sprite/>", false},
      {"<sprite name='a b'/>", false},
      {"<sprite name='x_{n}'/>", false},
      {"<sprite name='x' colour='1'/>", false},
      {"<sprite name='x' at='1'/>", false},
      {"<sprite name='x' at='1 2px'/>", false},
      {"<sprite name='x' alp='half'><sprite name='y'/></sprite>", false},
      {"<sprite name='x' input='1 2 3'/>", false},
      {"<sprite name='x' plays='hello:fast'/>", false},
      {"<sprite name='x' plays='hello:-5'/>", false},
      {"<sprite name='x' at='nan 0'/>", false},
      {"<sprite name='x' size='-4 4'/>", false},
      {"<sprite name='x' repeat='1-3'/>", false},
      {"<sprite name='x' repeat='1e17..1e17'/>", false},
      {"<sprite name='x{n}' repeat='a{n}'/>", false},
      {"<sprite name='x' on_press='rm_yard.Take(1)'/>", true},
      {"<sprite name='x' on_press='rm_yard.Drop()'/>", true},
      {"<sprite name='x' on_press='rm_attic.Take()'/>", true},
      {"<sprite name='x' on_press='Take'/>", true},
      {"<sprite name='x' on_touch='rm_yard.Take(\"a\")'/>", true},
      {"<sprite name='x'/><text name='x'/>", true},
  };
  for (const auto& [line, exists] : cases) {
    faults_.clear();
    Load(std::string("\n") + line + "<sprite name='spr_next'/>");
    ASSERT_EQ(faults_.size(), 1u) << line;
    EXPECT_TRUE(faults_[0].starts_with(file_ + ":3: ")) << faults_[0];
    EXPECT_EQ(scene_.Exists("x"), exists) << line;
    EXPECT_FALSE(scene_["x"].on_press) << line;
    EXPECT_TRUE(scene_.Exists("spr_next")) << line;
    EXPECT_FALSE(scene_.Exists("y"));
    // The names x and spr_next are used again by the next case and would count as duplicates.
    scene_.Clear();
  }

  faults_.clear();
  // Broken XML and a file that isn't there each give one fault and no objects at all.
  EXPECT_TRUE(Load("<sprite name='x'>").empty());
  EXPECT_TRUE(LoadSceneFile("none.xml", engine_).empty());
  EXPECT_EQ(faults_.size(), 2u);
}

TEST_F(SceneFileTest, WhatDataNamesIsLookedUp) {
  engine_.assets.fonts["assets/fonts/ptserif"] = "";
  Load(R"xml(
    <sprite name="spr_lamp"/>
    <sprite name="spr_shade" picture="spr_lamp" visible="0" input="0"/>
    <sprite name="spr_key" picture="key"/>
    <sprite name="spr_ghost" picture="back" visible="0">
      <sprite name="spr_handle" picture="back" visible="0" candrag="1"/>
    </sprite>
    <group name="obj_far" input="0"><sprite name="spr_rope" picture="back" visible="0"/></group>
    <text name="txt_raw" text="Lamp" disprawtext="1"/>
    <text name="txt_key" text="str_lamp"/>
    <text name="txt_font" font="assets/fonts/none"/>
    <anim name="anm_guard" plays="hello:90">
      <sprite name="spr_hat" anim_tag="head"/>
    </anim>
    <anim name="anm_dog" plays="bark:90" animfunc="sleep"/>
    <emitter name="fx_dust" mask="spr_lamp"/>
    <emitter name="fx_mist" mask="spr_none"/>)xml");
  // Loading finds nothing wrong here: whether a picture, font, text, tag or mask exists is left to
  // CheckData.
  EXPECT_EQ(faults_, std::vector<std::string>{});
  std::vector<std::string> names;
  for (const std::string& fault : CheckData(engine_)) {
    // A fault begins with the name of its object, up to the colon.
    names.push_back(fault.substr(0, fault.find(':')));
  }
  // Of the invisible sprites only spr_ghost is named, as it still takes the pointer. The others
  // pass: spr_shade has its input off, spr_rope is in a group that has, and spr_handle can be
  // dragged. Raw text needs no entry, so txt_raw is missing here while txt_key is named. The names
  // come in alphabetical order, not in that of the file.
  EXPECT_EQ(names, (std::vector<std::string>{"anm_dog", "fx_mist", "spr_ghost", "spr_hat",
                                             "spr_key", "txt_font", "txt_key"}));
}

}  // namespace scene_file_test
}  // namespace engine
