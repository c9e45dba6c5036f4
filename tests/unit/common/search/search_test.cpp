/*
 * Plays hidden object scenes from start to finish through a simulated hand, in a small chapter
 * built here. The places declare their searches in Init(), and the registrations let the game load
 * them by path as it would any level. A test enters a place, clicks and drags, and reads the
 * result from the list, the scene and the save. Many tests then start the game again, because a
 * scene has to be rebuilt from its record exactly as it was left. Times matter throughout: finds
 * fly, zones fade and dialogs appear only after a while.
 */
#include "game/levels/common/search/search.h"

#include <gtest/gtest.h>

#include <optional>

#include "game/levels/common/search/finds.h"
#include "game/levels/common/search/searched_scene.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/shared/chapters.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/item_panel.h"
#include "game/shared/interface/task_panel.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace game {
namespace search_test {

using List = std::vector<std::string>;

/// Objects in a row, a hundred pixels apart.
void Lay(Scene& scene, const std::string& parent, double y, const List& names) {
  // The coordinates count from the parent, so the first object of a row is at x = 100 and the
  // third at 300. Tests below rely on these places.
  double x = 100;
  for (const std::string& name : names) {
    Object& object = scene.Create(name, engine::Kind::kSprite);
    object.pos_x = x;
    object.pos_y = y;
    object.width = object.height = 60;
    if (!parent.empty()) object.AttachTo(parent);
    x += 100;
  }
}

void LayRoom(Scene& scene, const std::string& name) {
  Lay(scene, "", 0, {name});
  Object& room = scene[name];
  // Lay has put the room at x = 100; back at 0, the places of its children are also their places
  // in the scene.
  room.pos_x = 0;
  room.SetInputRect({0, 0, 1024, 768});
}

/// A chest full of things. One of the rings lies under a cloth, the bird is put together from two
/// bones, and the pearl opens to a shell that only the rings uncover.
class Chest : public StoryPlace {
 public:
  explicit Chest(Game& game) : StoryPlace(game, "ho_chest") {
    LayRoom(scene, "ho_chest");
    Lay(scene, "ho_chest", 100,
        {"spr_chest_coin", "spr_chest_ring_1", "spr_chest_ring_2", "spr_chest_ring_3"});
    Lay(scene, "ho_chest", 200,
        {"spr_chest_bird", "spr_chest_bird_part_1_put", "spr_chest_bird_part_2_put",
         "spr_chest_pearl"});
    Lay(scene, "ho_chest", 300,
        {"gfx_chest_unmark_ring_zone", "gfx_chest_unmark_bird_zone",
         "gfx_chest_unmark_pearl_zone"});
    Lay(scene, "ho_chest", 400,
        {"spr_chest_bird_part_1", "spr_chest_bird_part_1_sh", "spr_chest_bird_part_2",
         "spr_chest_pearl_part_1"});
    scene["spr_chest_bird_part_1_sh"].input = false;
    Lay(scene, "", 0, {"spr_chest_win"});
  }
  void Init() override {
    // The order of the things gives the lines of the list: coin 1, ring 2, bird 3, pearl 4. Only
    // the second ring is covered, so the other two can be taken at once. The pearl's zone is
    // enabled by the end of the rings, which makes the pearl the last thing that can be freed.
    EnteredFrom("rm_study")
        .Add(Search{
            .things = {{"coin"},
                       {.name = "ring", .count = 3, .end = {Enable("gfx_chest_unmark_pearl_zone")}},
                       {"bird"},
                       {"pearl"}},
            .unlocks = {{.thing = "ring", .object = "spr_chest_ring_2", .action = {Wait(0.3)}},
                        {.thing = "bird", .parts = 2},
                        {.thing = "pearl", .parts = 1}},
            .reward = "inv_crown"});
  }
  void CustomHint() override { asked = true; }
  bool asked = false;
};

/// A full list. The candle comes out as its cover fades, and the reward is a part of an amulet.
class Trunk : public StoryPlace {
 public:
  // Ten things without any lock; with the sun and the candle they fill the twelve lines of the
  // list.
  static inline const List kPlain{"aaa", "bbb", "ccc", "ddd", "eee",
                                  "fff", "ggg", "hhh", "iii", "jjj"};

  explicit Trunk(Game& game) : StoryPlace(game, "ho_trunk") {
    LayRoom(scene, "ho_trunk");
    List plain;
    for (const std::string& thing : kPlain) plain.push_back("spr_trunk_" + thing);
    Lay(scene, "ho_trunk", 100, plain);
    Lay(scene, "ho_trunk", 200, {"spr_trunk_sun", "spr_trunk_sun2", "spr_trunk_sun3"});
    Lay(scene, "ho_trunk", 300,
        {"spr_trunk_candle", "spr_trunk_cover", "spr_trunk_candle_part_1",
         "gfx_trunk_unmark_candle_zone"});
    Lay(scene, "", 0, {"spr_trunk_win", "inv_amulet"});
    Lay(scene, "inv_amulet", 0, {"inv_amulet1", "inv_amulet2"});
    scene["inv_amulet1"].visible = scene["inv_amulet2"].visible = false;
  }
  void Init() override {
    // The events stand in the order of the parts: inv_amulet1 belongs to clk_trapdoor and
    // inv_amulet2 to win_trunk.
    game_.items->parts["inv_amulet"] = {"clk_trapdoor", "win_trunk"};
    Search row{
        .things = {{"sun", 3, {"spr_trunk_sun", "spr_trunk_sun2", "spr_trunk_sun3"}}, {"candle"}},
        .unlocks = {{.thing = "candle",
                     .parts = 1,
                     .action = {Together({Fade("spr_trunk_cover", 0, 0.5, 3),
                                          Fade("spr_trunk_candle", 1, 0.3, 3)})},
                     .end = {Remove("spr_trunk_cover")}}},
        .reward = "inv_amulet"};
    for (const std::string& thing : kPlain) row.things.push_back({thing});
    EnteredFrom("rm_study").Add(std::move(row));
  }
};

/// Its cellar holds a scene behind a trapdoor, with a list of pictures. In its drawer lie two
/// things to be found.
class Study : public StoryPlace {
 public:
  explicit Study(Game& game) : StoryPlace(game, "rm_study") {
    LayRoom(scene, "rm_study");
    Lay(scene, "rm_study", 100,
        {"gho_study_chest", "gzz_study_cellar", "gzz_study_drawer", "gho_study_trunk"});
    Lay(scene, "", 0,
        {"zz_cellar", "spr_cellar_win", "zz_drawer", "spr_drawer_win", "inv_crown", "inv_lamp"});
    for (const char* zone : {"zz_cellar", "zz_drawer"}) {
      scene[zone].width = 900;
      scene[zone].height = 500;
    }
    Lay(scene, "zz_drawer", -200, {"spr_drawer_pen", "spr_drawer_pin"});
    Lay(scene, "zz_cellar", -200,
        {"gfx_cellar_clk_trapdoor_zone", "spr_cellar_rat", "spr_cellar_letter"});
    Lay(scene, "zz_cellar", 0,
        {"spr_cellar_key_mul_1", "spr_cellar_key_mul_2", "spr_cellar_ghost", "spr_cellar_note"});
    Lay(scene, "", 0, {"obj_cellar_items"});
    Lay(scene, "obj_cellar_items", 0,
        {"itm_cellar_rat", "itm_cellar_key", "itm_cellar_letter", "itm_cellar_ghost"});
  }
  void Init() override {
    Spot cellar = DefineZone("zz_cellar");
    cellar.Add(Click{.event = "clk_trapdoor"});
    // Nothing can be found until the trapdoor has been clicked. The key consists of two objects
    // but is one thing, the letter is freed by a note, and the ghost after three finds, where the
    // key counts once both its pieces are found.
    cellar.Add(Search{.things = {{"rat"}, {.name = "key", .pieces = 2}, {"letter"}, {"ghost"}},
                      .unlocks = {{.thing = "letter", .hint = {"spr_cellar_note"}, .seen = true},
                                  {.thing = "ghost", .finds = 3, .action = {Wait(0.4)}}},
                      .after = "clk_trapdoor",
                      .pictures = true,
                      .reward = "inv_lamp"});
    DefineZone("zz_drawer").Add(Search{.things = {{"pen"}, {"pin"}}});
  }
};

/// A box to look into, with a coin and an eye, which only a needle opens.
class Pockets : public StoryPlace {
 public:
  explicit Pockets(Game& game) : StoryPlace(game, "museum_inv") {
    Lay(scene, "", 0, {"inv_box", "inv_pearl", "inv_complex_box", "spr_box_win"});
    Object& box = scene["inv_complex_box"];
    box.width = 700;
    box.height = 500;
    Lay(scene, "inv_complex_box", -100, {"spr_box_coin", "spr_box_eye"});
    Lay(scene, "inv_complex_box", 100, {"spr_box_eye_part_1", "gfx_box_unmark_eye_zone"});
  }
  void Init() override {
    CloseUp("box").Add(Search{.things = {{"coin"}, {"eye"}},
                              .unlocks = {{.thing = "eye", .parts = 1}},
                              .reward = "inv_pearl"});
  }
};

class Museum : public ChapterModule {
 public:
  explicit Museum(Game& game) : ChapterModule(game, "museum") {}
  void Start(const std::optional<std::string>& parameter) override {
    // Each of the five scenes has an "opn" and a "win" event here, also those that lie in a zone
    // or in a close-up and so are missing among the rooms.
    game_.chapter = {.name = "museum",
                     .progress = "std",
                     .room_names = {"rm_study", "ho_chest", "ho_trunk"},
                     .progress_names = {"opn_chest", "win_chest", "clk_trapdoor", "opn_cellar",
                                        "win_cellar", "opn_drawer", "win_drawer", "opn_box",
                                        "win_box", "opn_trunk", "win_trunk"}};
    for (const char* widget : {"int_complex_inv", "int_inventory", "int_taskpanel", "int_itempanel",
                               "int_effects", "int_dialog_ho"}) {
      game_.iface->WidgetAdd(widget, 9);
    }
    // The module of the inventory is no room of the chapter, so it is loaded and set up by hand,
    // before the first level is.
    dynamic_cast<PlaceModule&>(*game_.LoadModule("assets/levels/museum/mod_museum_inv")).Init();
    game_.chapters->LevelLoad("rm_study", parameter);
  }
};

// Ties each path to the class that is made when the game loads it. The paths follow the folders of
// a chapter, so a new place needs its line here.
const Registration kModules[] = {{"assets/levels/museum/mod_museum", Make<Museum>},
                                 {"assets/levels/museum/mod_museum_inv", Make<Pockets>},
                                 {"assets/levels/museum/ho_chest/mod_chest", Make<Chest>},
                                 {"assets/levels/museum/ho_trunk/mod_trunk", Make<Trunk>},
                                 {"assets/levels/museum/rm_study/mod_study", Make<Study>}};

// Starts the chapter with a new player for each test. Helpers that act also wait, so a test that
// needs a moment in between has to use session.hand() directly.
class SceneFormTest : public testing::Test {
 protected:
  SceneFormTest() {
    session.NewPlayer("Ada", 0);
    session.StartChapter("museum");
    Pass(1.2);
  }

  /// The program is closed in the normal way and started again.
  void Begin() {
    session.StartAgain(true);
    Pass(1.2);
  }
  void Enter(const std::string& room) {
    game().navigation->GotoRoom(room);
    Pass(1.2);
  }
  void OpenZone(const std::string& zone) {
    game().navigation->GotoSubRoom(zone);
    Pass(0.6);
  }
  void Pass(double seconds) { session.hand().Wait(seconds); }
  // The 0.7 s are enough for a find to fly to its end and be gone.
  void Click(const std::string& object) {
    session.hand().Click(session.hand().PointOn(object));
    Pass(0.7);
  }
  // The part is taken at a point that can be hit, but the target is just a place: it may be
  // covered or take no input.
  void Drag(const std::string& part, const std::string& target) {
    session.hand().Drag(session.hand().PointOn(part), object(target).ScenePosition());
    Pass(0.7);
  }

  Game& game() { return session.game(); }
  Object& object(const std::string& name) { return game().scene[name]; }
  Progress& record(const std::string& event) { return *game().save.Event("std", event); }
  std::string Left(int line) {
    return object("txt_int_taskpanel_task_" + std::to_string(line)).param4;
  }
  // "0" marks a line whose thing is still locked, and also one that has been completed, so this
  // alone doesn't tell the two apart.
  bool IsMarked(int line) {
    return object("txt_int_taskpanel_task_" + std::to_string(line)).param0 == "0";
  }
  /// What sparkles.
  List Hint() {
    // Asks both kinds of list, as only the one on show has something to point at, and reads the
    // targets from the names of the effects.
    game().iface->TaskPanelHoHintShow();
    game().iface->ItemPanelHoHintShow();
    List shown;
    const std::string prefix = "pfx_int_effects_ho_hint_";
    for (const Object* o : game().engine.scene.All()) {
      if (o->name().starts_with(prefix)) shown.push_back(o->name().substr(prefix.size()));
    }
    // Lets the sparkles run out, so that the next call doesn't collect them again.
    Pass(3.1);
    return shown;
  }

  tools::Session session{"game"};
};

TEST_F(SceneFormTest, ThingsAreFreedFoundAndStaySo) {
  Enter("ho_chest");
  EXPECT_TRUE(IsMarked(2));
  Click("spr_chest_ring_1");  // the cloth hides only one of them
  Click("spr_chest_ring_3");
  EXPECT_TRUE(IsMarked(2));
  Drag("spr_chest_bird_part_2", "gfx_chest_unmark_bird_zone");
  Drag("spr_chest_bird_part_1", "spr_chest_coin");  // beside it
  EXPECT_EQ(object("spr_chest_bird_part_1").ScenePosition(), (Point{100, 400}));
  EXPECT_EQ(object("spr_chest_bird_part_1_sh").alp, 1);
  // One number for each part of the bird: the first bone isn't placed, the second is.
  EXPECT_EQ(record("win_chest").state, (Value{{"bird", {0, 1}}}));
  Drag("spr_chest_pearl_part_1", "gfx_chest_unmark_pearl_zone");  // not uncovered yet
  EXPECT_TRUE(game().engine.scene.Exists("spr_chest_pearl_part_1"));

  Begin();
  Enter("ho_chest");
  // Two of three rings were found before the restart, and the record must bring the count back as
  // 3 - 2 = 1.
  EXPECT_EQ(Left(2), "1");
  EXPECT_FALSE(game().engine.scene.Exists("spr_chest_ring_1"));
  EXPECT_FALSE(game().engine.scene.Exists("spr_chest_bird_part_2"));
  EXPECT_EQ(object("spr_chest_bird_part_2_put").alp, 1);
  EXPECT_EQ(object("spr_chest_bird").alp, 0);
  Drag("spr_chest_bird_part_1", "gfx_chest_unmark_bird_zone");
  Click("gfx_chest_unmark_ring_zone");
  EXPECT_FALSE(IsMarked(2));
  Click("spr_chest_ring_2");

  Begin();
  Enter("ho_chest");
  EXPECT_FALSE(game().engine.scene.Exists("spr_chest_bird_part_1_put"));
  // The zone was enabled when the last ring was found. That it works after a restart shows that
  // the end of a finished thing is applied again on loading.
  Drag("spr_chest_pearl_part_1", "gfx_chest_unmark_pearl_zone");
  for (const char* thing : {"coin", "bird", "pearl"}) Click(std::string("spr_chest_") + thing);
  Pass(0.6);
  EXPECT_TRUE(object("int_dialog_ho").visible);
  Click("obj_int_dialog_ho_button");
  Pass(1.2);
  EXPECT_EQ(game().rooms->GetCurrent(), "rm_study");
  EXPECT_EQ(game().iface->InventoryItems(), List{"inv_crown"});
  EXPECT_FALSE(game().engine.scene.Exists("gho_study_chest"));
}

TEST_F(SceneFormTest, AFullListIsLeftAndTakenUpAgain) {
  Enter("ho_trunk");
  EXPECT_EQ(Left(1), "3");
  EXPECT_TRUE(IsMarked(2));
  EXPECT_EQ(object("obj_int_taskpanel_task_12").pos_x, 250);
  EXPECT_EQ(object("obj_int_taskpanel_task_12").pos_y, 35);
  Click("spr_trunk_sun");
  Click("spr_trunk_sun3");
  Drag("spr_trunk_candle_part_1", "gfx_trunk_unmark_candle_zone");
  Enter("rm_study");

  Begin();
  Enter("ho_trunk");
  EXPECT_EQ(Left(1), "1");
  EXPECT_FALSE(IsMarked(2));
  // The cover was never found; it is gone because the end of the candle's unlock is applied again
  // when the scene is rebuilt.
  for (const char* gone : {"spr_trunk_sun", "spr_trunk_sun3", "spr_trunk_cover"}) {
    EXPECT_FALSE(object(gone).exists()) << gone;
  }
  for (const std::string& thing : Trunk::kPlain) Click("spr_trunk_" + thing);
  Click("spr_trunk_sun2");
  Click("spr_trunk_candle");
  EXPECT_TRUE(object("int_dialog_ho").visible);

  Begin();  // with the dialog open
  // The win was saved before the dialog was closed, so the restart leads to the room with the
  // reward already given.
  EXPECT_EQ(game().rooms->GetCurrent(), "rm_study");
  EXPECT_FALSE(object("gho_study_trunk").exists());
  EXPECT_EQ(game().iface->InventoryItems(), List{"inv_amulet"});
  // Only the trunk has been won, so the second part shows and the first, which belongs to the
  // trapdoor, doesn't. An incomplete item can't be dragged.
  EXPECT_FALSE(object("inv_amulet1").visible);
  EXPECT_TRUE(object("inv_amulet2").visible);
  EXPECT_FALSE(object("inv_amulet").candrag);
}

TEST_F(SceneFormTest, APartCountsOnlyOnItsZone) {
  Enter("ho_chest");
  PlaceModule& chest = *game().Place("ho_chest");
  // The actions of the zones are called without a part, and then with the room itself, which does
  // cover the zone. Neither may free a thing or use up what was passed.
  chest.Do("unmark_pearl");
  chest.Do("unmark_bird");
  chest.Do("unmark_bird", "ho_chest");  // which does lie on the zone
  Pass(0.7);
  EXPECT_TRUE(object("ho_chest").exists());
  EXPECT_TRUE(IsMarked(3));
  EXPECT_TRUE(IsMarked(4));

  const std::string bone = "spr_chest_bird_part_1";
  // The zone is 60 high around y = 300, so it begins at 270. The bone reaches 30 below its centre:
  // from 238 to 268, which misses, and from 242 to 272, which hits.
  for (const double y : {238, 242}) {  // its lower end reaches the zone or not
    EXPECT_TRUE(object(bone).exists());
    session.hand().Drag(object(bone).ScenePosition(), {200, y});
    Pass(0.7);
  }
  EXPECT_FALSE(object(bone).exists());
}

TEST_F(SceneFormTest, TheHandGoesWithTheZone) {
  Enter("ho_chest");
  session.engine().input.Move(session.hand().PointOn("gfx_chest_unmark_ring_zone"));
  EXPECT_EQ(game().engine.cursor_number(), CURSOR_HAND);
  Click("gfx_chest_unmark_ring_zone");
  // The pointer hasn't moved, but the zone below it is gone, and the cursor must follow at once.
  EXPECT_EQ(game().engine.cursor_number(), CURSOR_DEFAULT);
  Drag("spr_chest_bird_part_1", "gfx_chest_unmark_bird_zone");
  // The bird needs two parts, so its zone is still there after the first and the cursor stays. The
  // second part removes it.
  EXPECT_EQ(game().engine.cursor_number(), CURSOR_USE);
  Pass(0.7);
  Drag("spr_chest_bird_part_2", "gfx_chest_unmark_bird_zone");
  EXPECT_EQ(game().engine.cursor_number(), CURSOR_DEFAULT);
}

TEST_F(SceneFormTest, OnlyWhatIsAskedForCountsDown) {
  OpenZone("zz_cellar");
  Click("spr_cellar_key_mul_1");  // the trapdoor is still shut
  EXPECT_EQ(object("spr_cellar_key_mul_1").alp, 1);
  game().navigation->CloseSubRoom();
  Pass(0.6);

  OpenZone("zz_drawer");
  // The pin is offered as a pen and must be refused. The click after it counts for the pin, so the
  // pen is still left and the scene isn't complete.
  game().finds->HoTaskFind("spr_drawer_pin", "pen");
  Click("spr_drawer_pin");
  EXPECT_EQ(Left(1), "1");
  EXPECT_FALSE(object("int_dialog_ho").visible);
}

TEST_F(SceneFormTest, ASceneMayBeLoadedAgain) {
  // The scene is loaded and set up once more before it is entered; one click must still make one
  // find and not two.
  auto* chest = game().LoadModule("assets/levels/museum/ho_chest/mod_chest");
  dynamic_cast<PlaceModule&>(*chest).Init();
  Enter("ho_chest");
  Click("spr_chest_coin");
  EXPECT_EQ(record("win_chest").found.size(), 1);
  Enter("rm_study");
  EXPECT_FALSE(object("int_taskpanel").visible);
}

TEST_F(SceneFormTest, TheSecretRoomGivesNoReward) {
  // Both the chapter and the save have to name the other progress, as the win is looked up in its
  // records.
  game().chapter.progress = game().save.currentprogress = "scr";
  game().save.progress["scr"].events["win_chest"].done = true;
  game().events->CallEventHandler("win_chest");
  EXPECT_EQ(game().iface->InventoryItems(), List{});
}

TEST_F(SceneFormTest, HintsPointAtWhatCanBeDoneNow) {
  Enter("ho_chest");
  for (const char* thing : {"coin", "ring_1", "ring_3"}) Click(std::string("spr_chest_") + thing);
  // With the bones out of reach the bird has nothing to point at, and the pearl's zone isn't
  // enabled yet. What remains is the cloth over the last ring.
  object("spr_chest_bird_part_1").input = object("spr_chest_bird_part_2").input = false;
  EXPECT_EQ(Hint(), List{"gfx_chest_unmark_ring_zone"});
  Click("gfx_chest_unmark_ring_zone");
  EXPECT_EQ(Hint(), List{"spr_chest_ring_2"});
  Click("spr_chest_ring_2");
  EXPECT_EQ(Hint(), (List{"gfx_chest_unmark_pearl_zone", "spr_chest_pearl_part_1"}));
  const auto& chest = dynamic_cast<Chest&>(*game().Place("ho_chest"));
  EXPECT_FALSE(chest.asked);
  // Now no thing can be reached at all, so the place itself is asked through CustomHint.
  object("gfx_chest_unmark_pearl_zone").input = false;
  EXPECT_EQ(Hint(), List{});
  EXPECT_TRUE(chest.asked);
}

TEST_F(SceneFormTest, OnlyKnownFindsAreReadFromASave) {
  Enter("ho_chest");
  // Three of these must be ignored: an object that is no coin, a task the scene doesn't have, and
  // a ring listed twice. The rings are then at 3 - 1 = 2, and the inventory must not be removed as
  // if it were a find.
  record("win_chest").found = {{.task = "coin", .object = "int_inventory"},
                               {.task = "crown", .object = "spr_chest_coin"},
                               {.task = "ring", .object = "spr_chest_ring_1"},
                               {.task = "ring", .object = "spr_chest_ring_1"}};
  // Neither entry fits the scene. The bird begins again with no part placed, and "mul" is gone
  // when the state is next written.
  record("win_chest").state = {{"bird", "both"}, {"mul", 3}};
  Begin();
  Enter("ho_chest");
  EXPECT_TRUE(game().engine.scene.Exists("int_inventory"));
  EXPECT_TRUE(game().engine.scene.Exists("spr_chest_coin"));
  EXPECT_EQ(Left(1), "1");
  EXPECT_EQ(Left(2), "2");
  Drag("spr_chest_bird_part_1", "gfx_chest_unmark_bird_zone");
  EXPECT_EQ(record("win_chest").state, (Value{{"bird", {1, 0}}}));
}

TEST_F(SceneFormTest, NoSaveLeavesASceneThatCannotBeFinished) {
  Enter("ho_chest");
  Enter("rm_study");
  OpenZone("zz_drawer");
  // With both bones used up and the bird still locked, nothing could free it any more. Such a
  // record is dropped with a warning, and the bones can be placed again.
  record("win_chest").state = {{"bird", {1, 1}}};  // both bones, and no bird
  record("win_drawer").found = {{.task = "pen", .object = "spr_drawer_pen"},
                                {.task = "pin", .object = "spr_drawer_pin"}};  // and not won
  record("win_trunk").start = true;                                            // and never opened
  record("win_trunk").found = {{.task = "aaa", .object = "spr_trunk_aaa"}};
  Begin();
  OpenZone("zz_drawer");
  // A scene whose record lists everything but no win would have nothing left to click, so its last
  // find is given back and finishes it now.
  Click("spr_drawer_pin");
  EXPECT_TRUE(record("win_drawer").done);

  Begin();
  Enter("ho_chest");
  EXPECT_NE(session.engine().log.lines().end(),
            std::ranges::find(session.engine().log.lines(),
                              "WARNING! The record of win_chest doesn't fit its scene."));
  Drag("spr_chest_bird_part_1", "gfx_chest_unmark_bird_zone");
  Drag("spr_chest_bird_part_2", "gfx_chest_unmark_bird_zone");
  EXPECT_FALSE(IsMarked(3));
  Enter("ho_trunk");
  EXPECT_TRUE(object("spr_trunk_aaa").exists());
}

TEST_F(SceneFormTest, TheLastFindsFlyBeforeTheSceneIsComplete) {
  Enter("ho_chest");
  for (const char* thing : {"ring", "bird", "pearl"}) {
    game().flags->UnmarkTask("chest", thing);
    game().events->CallEventHandler(std::string("chest_unmark_") + thing);
  }
  for (const char* thing : {"ring_1", "ring_2", "ring_3", "bird"})
    Click(std::string("spr_chest_") + thing);
  // Clicked without the usual wait, so the coin is still flying when the pearl is found.
  session.hand().Click(session.hand().PointOn("spr_chest_coin"));
  Pass(0.3);
  EXPECT_FALSE(record("win_chest").done);
  session.hand().Click(session.hand().PointOn("spr_chest_pearl"));
  // The win is recorded with the last click, before anything has landed.
  EXPECT_TRUE(record("win_chest").done);
  EXPECT_EQ(game().save.Current().currentroom, "rm_study");
  Pass(0.4);  // the coin is gone
  // 0.7 s after its click the coin is gone, but the pearl has flown for 0.4 s only. The dialog
  // waits for the last of them, 0.3 s later.
  EXPECT_FALSE(object("int_dialog_ho").visible);
  // Throws because no point of the scene can be hit any more: clicks are blocked until the dialog
  // is there.
  EXPECT_THROW(session.hand().PointOn("ho_chest"), std::runtime_error);
  Pass(0.3);
  EXPECT_TRUE(object("int_dialog_ho").visible);
}

TEST_F(SceneFormTest, AZoneHoldsASceneOfPictures) {
  OpenZone("zz_cellar");
  EXPECT_FALSE(game().Place("rm_study")->mini_ho);
  Click("gfx_cellar_clk_trapdoor_zone");
  EXPECT_EQ(game().Place("rm_study")->mini_ho, "cellar");
  EXPECT_EQ(game().iface->item_panel->Items(),
            (List{"itm_cellar_rat", "itm_cellar_key", "itm_cellar_letter", "itm_cellar_ghost"}));
  // The number counts the pieces still to be found, so after one of them it is "x1".
  EXPECT_EQ(object("txt_cellar_key").text, "x2");
  EXPECT_FALSE(object("spr_cellar_letter").input);
  Click("spr_cellar_key_mul_2");
  Click("spr_cellar_rat");
  // The letter is locked, so the hint leads to the note that frees it.
  EXPECT_EQ(Hint(), List{"spr_cellar_note"});
  game().Place("rm_study")->Do("cellar_unmark_letter");  // the note was read
  Pass(0.1);
  Click("spr_cellar_letter");
  EXPECT_EQ(Hint(), (List{"itm_cellar_key", "spr_cellar_key_mul_1"}));
  game().navigation->CloseSubRoom();
  Pass(0.6);
  EXPECT_FALSE(game().Place("rm_study")->mini_ho);

  Begin();
  OpenZone("zz_cellar");
  EXPECT_EQ(game().iface->item_panel->Items(), (List{"itm_cellar_key", "itm_cellar_ghost"}));
  EXPECT_EQ(object("txt_cellar_key").text, "x1");
  // One piece of the key, the rat and the letter are found, but that makes two whole things. The
  // other piece completes the third, and the ghost is free 0.4 s later.
  EXPECT_FALSE(object("spr_cellar_ghost").input);
  Click("spr_cellar_key_mul_1");
  Click("spr_cellar_ghost");
  EXPECT_TRUE(object("int_dialog_ho").visible);
  Begin();  // with the dialog open
  EXPECT_EQ(game().iface->InventoryItems(), List{"inv_lamp"});
  EXPECT_FALSE(game().engine.scene.Exists("gzz_study_cellar"));
}

TEST_F(SceneFormTest, AHintBringsItsPictureIntoView) {
  // Two pictures fit into the row now, so one step to the right moves the rat out of sight. The
  // chapter is switched so that the row is made with the new size.
  game().engine.config.Set("inventory_size", "2");
  game().chapters->LevelSwitch("museum");
  Pass(1.2);
  OpenZone("zz_cellar");
  Click("gfx_cellar_clk_trapdoor_zone");
  Click("obj_int_itempanel_btn_right");
  EXPECT_EQ(object("hub_int_itempanel_cellar_rat").alp, 0);
  object("spr_cellar_note").input = false;  // which leads to the letter
  EXPECT_EQ(Hint(), (List{"itm_cellar_rat", "spr_cellar_rat"}));
  EXPECT_EQ(object("hub_int_itempanel_cellar_rat").alp, 1);
}

TEST_F(SceneFormTest, AWonZoneCloses) {
  OpenZone("zz_cellar");
  Click("gfx_cellar_clk_trapdoor_zone");
  game().Place("rm_study")->Do("cellar_unmark_letter");
  Pass(0.1);
  // The ghost comes last because it is freed by the three things before it.
  for (const char* thing : {"key_mul_1", "key_mul_2", "rat", "letter", "ghost"})
    Click(std::string("spr_cellar_") + thing);
  Click("obj_int_dialog_ho_button");
  EXPECT_EQ(game().navigation->GetCurrentSubRoom(), std::nullopt);
  EXPECT_EQ(game().iface->InventoryItems(), List{"inv_lamp"});
  EXPECT_EQ(game().rooms->GetCurrent(), "rm_study");
}

TEST_F(SceneFormTest, ACloseUpHoldsAScene) {
  game().iface->InventoryItemAdd("inv_box");
  game().places->ShowComplexItem("box");
  Pass(0.6);
  Drag("spr_box_eye_part_1", "spr_box_coin");  // beside it
  EXPECT_TRUE(IsMarked(2));
  Drag("spr_box_eye_part_1", "gfx_box_unmark_eye_zone");
  EXPECT_FALSE(IsMarked(2));
  Click("spr_box_coin");
  EXPECT_EQ(Hint(), List{"spr_box_eye"});
  Click("spr_box_eye");
  Pass(0.6);
  Click("obj_int_dialog_ho_button");
  Pass(0.6);
  // The close-up was left with the dialog, and the player is back in the room he opened it from.
  EXPECT_EQ(game().places->GetCurrentPlace(), "rm_study");
  EXPECT_EQ(game().iface->InventoryItems(), List{"inv_pearl"});  // the box was of no more use
  EXPECT_FALSE(object("int_taskpanel").visible);
}

TEST_F(SceneFormTest, TheListSlidesInAndOut) {
  game().navigation->GotoSubRoom("zz_drawer");
  const Object& panel = object("int_taskpanel_impl");
  EXPECT_EQ(panel.pos_y, 792);
  // The panel takes between 0.4 and 0.5 s for its way from 792 up to 698.
  Pass(0.4);
  EXPECT_GT(panel.pos_y, 698);
  Pass(0.1);
  EXPECT_EQ(panel.pos_y, 698);
  game().navigation->CloseSubRoom();
  Pass(0.5);
  EXPECT_EQ(panel.pos_y, 792);

  game().navigation->GotoSubRoom("zz_drawer");
  Pass(0.1);
  game().navigation->CloseSubRoom();  // it goes its whole way, wherever it was
  EXPECT_EQ(panel.pos_y, 698);
}

TEST_F(SceneFormTest, AThirteenthLineComesWhenTheOthersAreDone) {
  std::vector<SceneTask> tasks;
  for (int line = 1; line <= 13; ++line) {
    // The first eleven lines count as done from the start. The twelfth holds the last place on the
    // list, so the thirteenth has to wait for it.
    tasks.push_back({.name = "tsk_altar_" + std::to_string(line), .count = line >= 12 ? 1 : 0});
  }
  const auto shown = [this](int line) {
    return object("obj_int_taskpanel_task_" + std::to_string(line)).visible;
  };
  game().iface->TaskPanelShow("altar", tasks);
  EXPECT_TRUE(shown(12) && !shown(13));
  game().iface->TaskPanelTaskMark("altar", "12");
  EXPECT_FALSE(IsMarked(12));
  game().iface->TaskPanelTaskComplete("altar", "12", "", true);
  EXPECT_TRUE(IsMarked(12));
  EXPECT_TRUE(!shown(12) && shown(13));

  // A shorter list must clear what the long one left behind: no thirteenth line, and no words in
  // the fifth.
  Enter("ho_chest");
  EXPECT_TRUE(shown(1) && !shown(13));
  EXPECT_EQ(object("txt_int_taskpanel_task_5").param3, "");
}

TEST_F(SceneFormTest, ALineHasOtherWordsWhenItIsDoneOrInTheSecretRoom) {
  // A reference, so each check below reads what the line holds at that moment.
  const std::string& line = object("txt_int_taskpanel_task_1").param3;  // no text: its key
  const auto show = [this](int count) {
    game().iface->TaskPanelShow("atticscr", {{.name = "tsk_atticscr_shell", .count = count}});
  };
  show(1);
  EXPECT_EQ(line, "tsk_atticscr_shell");
  game().chapter.progress = "scr";
  // The ending is added when a line is completed, and until then the line keeps its plain key.
  game().iface->task_panel->SetTaskDoneSpecial("_done");
  show(1);
  EXPECT_EQ(line, "tsk_attic_shell");
  game().iface->TaskPanelTaskComplete("atticscr", "shell", "", true);
  EXPECT_EQ(line, "tsk_attic_shell_done");
  game().iface->TaskPanelHide();
  Pass(0.6);
  // Zero makes a line that is done from the start. It has no "_done", as the ending was forgotten
  // when the list was hidden.
  show(0);
  EXPECT_EQ(line, "tsk_attic_shell");
}

TEST_F(SceneFormTest, TheListGoesBehindTheInventoryAndBackOnCommand) {
  game().engine.messages.Send("Command_TaskPanel_DecreaseZ");
  EXPECT_LT(object("int_taskpanel").pos_z, object("int_inventory").pos_z);
  game().engine.messages.Send("Command_TaskPanel_IncreaseZ");
  EXPECT_EQ(object("int_taskpanel").pos_z, object("int_inventory").pos_z);
}

TEST_F(SceneFormTest, OnlyAnEmptyRowOnShowCompletesItsScene) {
  int complete = 0;
  const auto heard =
      game().engine.messages.Subscribe("Event_DialogHo_Show", [&](const Value&) { ++complete; });
  Iface& iface = *game().iface;
  // Before any row is shown there is nothing to complete, and with the rat in it the row isn't
  // empty. Neither call may send the message.
  iface.ItemPanelTryToComplete();
  iface.ItemPanelShow("cellar", {{.name = "itm_cellar_rat"}});
  iface.ItemPanelTryToComplete();
  EXPECT_EQ(complete, 0);
  iface.ItemPanelItemRemove("itm_cellar_rat");
  iface.ItemPanelTryToComplete();
  EXPECT_EQ(complete, 1);
}

TEST_F(SceneFormTest, WithAnEmptyRowTheSceneItselfIsAskedForAHint) {
  int asked = 0;
  const auto heard =
      game().engine.messages.Subscribe("Event_HoHint_NoObjects", [&](const Value&) { ++asked; });
  Iface& iface = *game().iface;
  iface.ItemPanelHoHintShow();
  EXPECT_EQ(asked, 0);  // there is no row
  iface.ItemPanelShow("cellar", {});
  iface.ItemPanelHoHintShow();
  EXPECT_EQ(asked, 1);
  iface.ItemPanelHide();
  iface.ItemPanelHoHintShow();
  EXPECT_EQ(asked, 1);
}

TEST_F(SceneFormTest, TwoFingersZoomEitherOneObjectOrThePhonesWholeField) {
  struct Case {
    std::string platform;
    bool tablet, on, only_object;
    Value field;  // null: the host isn't told
    bool zoomable;
  };
  Value field;
  const auto heard = game().engine.messages.Subscribe(
      "Command_Level_Zoom", [&](const Value& record) { field = record["zoom"]; });
  // On an ios phone the object can be zoomed when `on` is set and the whole field when it isn't.
  // On linux the object can't be zoomed in either row, and the host is told just when a single
  // object is asked for. An ios tablet keeps its field fixed even with `on` unset.
  const Case cases[] = {{"linux", false, true, false, nullptr, false},
                        {"linux", false, true, true, false, false},
                        {"ios", false, true, false, false, true},
                        {"ios", false, false, false, true, false},
                        {"ios", true, false, false, false, false}};
  for (const Case& c : cases) {
    SCOPED_TRACE(&c - cases);
    game().engine.machine.platform = c.platform;
    game().engine.machine.tablet = c.tablet;
    // Set back for each case, or a case that sends nothing would be compared with the message of
    // the one before.
    field = nullptr;
    game().iface->EnableHoZoom("spr_chest_coin", c.on, c.only_object);
    EXPECT_EQ(field, c.field);
    EXPECT_EQ(object("spr_chest_coin").canzoom, c.zoomable);
    EXPECT_EQ(object("spr_chest_coin").candrag, c.zoomable);
  }
}

TEST_F(SceneFormTest, TheDialogTakesOneClickOnceItIsThere) {
  int closed = 0;
  const auto heard =
      game().engine.messages.Subscribe("Event_DialogHo_Hide", [&](const Value&) { ++closed; });
  OpenZone("zz_drawer");
  Click("spr_drawer_pen");
  Click("spr_drawer_pin");
  // 1.1 s after the last find the dialog isn't ready and the click is lost; 0.2 s later the first
  // of two clicks closes it. It then stays visible while it goes away.
  Pass(0.4);
  session.hand().Click({20, 20});
  EXPECT_EQ(closed, 0);
  Pass(0.2);
  session.hand().Click({20, 20});
  session.hand().Click({20, 20});
  EXPECT_EQ(closed, 1);
  EXPECT_TRUE(object("int_dialog_ho").visible);
  Pass(0.7);
  EXPECT_FALSE(object("int_dialog_ho").visible);
  EXPECT_TRUE(object("obj_int_dialog_ho").Children().empty());  // though nothing flew out of it
}

TEST_F(SceneFormTest, AFindMayStillFlyWhenItsZoneOpensAgain) {
  OpenZone("zz_drawer");
  // The zone is closed and opened again while the pen is in the air. The pen must count once, so
  // that the pin alone is left and finishes the scene.
  session.hand().Click(session.hand().PointOn("spr_drawer_pen"));
  game().navigation->CloseSubRoom();
  Pass(0.1);
  OpenZone("zz_drawer");
  Pass(0.3);
  EXPECT_EQ(Left(1), "0");
  Click("spr_drawer_pin");
  Pass(0.6);
  Click("obj_int_dialog_ho_button");
  EXPECT_EQ(game().navigation->GetCurrentSubRoom(), std::nullopt);
  EXPECT_FALSE(game().engine.scene.Exists("gzz_study_drawer"));
}

TEST(UnderStairs, ALongLineIsWrittenSmallerButCanStillBeRead) {
  tools::Session session{engine::AssetFolder()};  // with the fonts
  session.NewPlayer("Ada", kAdvanced);
  session.StartChapter("level");
  Scene& scene = session.game().scene;
  // The plates get their widths before the room is entered, since the list is written to fit them.
  for (const auto& [part, width] : {std::pair{"1", 140}, {"2", 20}}) {
    Object& plate = scene[std::string("spr_understairs_taskpanel_part_") + part];
    plate.width = width;
    plate.height = 80;
  }
  session.game().navigation->GotoRoom("ho_understairs");
  session.hand().Wait(2);
  const Object& line = scene["txt_understairs_taskpanel_bbb"];
  EXPECT_LT(line.fontsize, 19);
  // The text keeps 30 pixels free on its plate, which leaves 140 - 30 = 110 for it. On the plate
  // of 20 no size would fit, so the font stops at 12.
  EXPECT_LE(line.DrawnSize().w + 30, 140);
  EXPECT_EQ(scene["txt_understairs_taskpanel_ddd"].fontsize, 12);
}

}  // namespace search_test
}  // namespace game
