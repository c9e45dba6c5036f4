// A room with every form of row in it, played by its hints and by hand.
#include <gtest/gtest.h>

#include "game/levels/common/awards/collectibles.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/static_videos.h"
#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/shared/chapters.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "platform/scene_file.h"
#include "tests/unit/support/small_game.h"
#include "tools/player/hint_follower.h"
#include "tools/player/reach.h"

namespace game {
namespace story_test {

using List = std::vector<std::string>;

// A repeat attribute stands for several objects: spr_trial_{n} yields spr_trial_button,
// spr_trial_gretakey and so on. The rows below build the same names by joining strings, such as
// "get_" + thing or "vid_doorroom_" + key, so a rename here has to be made there too. Objects with
// input="0" start out deaf to the pointer.
constexpr const char* kScene = R"xml(<scene>
  <room name="rm_trial">
    <gate name="gzz_trial_mirror" at="100 300" size="90 90"/>
    <gate name="gzz_trial_doorroom" at="250 300" size="90 90"/>
    <gate name="gzz_trial_fountain" at="400 300" size="90 90"/>
    <gate name="gzz_trial_grotto" at="550 300" size="90 90"/>
    <gate name="gzz_trial_locker" at="700 300" size="90 90"/>
    <gate name="gmg_trial_mosaic" at="850 300" size="90 90"/>
    <sprite name="spr_trial_{n}" repeat="button gretakey zavezekey kingfigurine princessfigurine"
            at="200 500" step="100 0" size="50 50"/>
    <sprite name="spr_trial_{n}" repeat="cover_btn door_open cover_fountain" at="100 300"
            step="150 0" size="9 9" input="0"/>
  </room>
  <zone name="zz_mirror" size="700 500">
    <anim name="anm_mirror_anm_use_button" size="90 90" plays="idle_btns:20 use_button:30">
      <sprite name="spr_mirror_button" size="100 100" anim_tag="button" input="0"/>
    </anim>
    <group name="gfx_mirror_button_zone" size="90 90"/>
    <sprite name="spr_mirror_mosaicpart" at="200 0" size="50 50"/>
    <sprite name="spr_mirror_mosaicpart_sh" at="200 9" size="50 50" input="0"/>
  </zone>
  <zone name="zz_doorroom" size="700 500">
    <anim name="anm_doorroom_anm" size="90 90" plays="idle_door:20 idle_with_key:20"/>
    <video name="vid_doorroom_{n}_insert" repeat="gretakey zavezekey" input="0"/>
    <video name="vid_doorroom_{n}_open" repeat="gretakey zavezekey" input="0"/>
    <group name="gfx_doorroom_{n}_zone" repeat="gretakey zavezekey clk_doorroom" at="-200 100"
           step="200 0" size="90 90"/>
  </zone>
  <zone name="zz_fountain" size="700 500">
    <anim name="anm_fountain_{n}" repeat="kingfigurine princessfigurine" size="9 9" plays="use_figurine:30"/>
    <sprite name="spr_fountain_{n}" repeat="kingfigurine princessfigurine" size="9 9" input="0"/>
    <anim name="anm_fountain_anm_box" size="9 9" plays="shut:1 open:60"/>
    <group name="gfx_fountain_{n}_zone" repeat="kingfigurine princessfigurine" at="-100 100"
           step="200 0" size="90 90"/>
    <sprite name="spr_fountain_crystal" at="0 -100" size="50 50"/>
    <group name="gfx_fountain_crystal" at="0 -100" size="90 90"/>
    <note name="spr_fountain_paper" at="250 -150" size="50 50"/>
    <note name="spr_fountain_paper_big" size="400 400"/>
  </zone>
  <zone name="zz_grotto" size="700 500">
    <group name="gfx_grotto_crystal_zone" at="-200 0" size="90 90"/>
    <group name="gfx_grotto_win_grotto_zone" size="90 90"/>
    <anim name="anm_grotto_cap" size="9 9" plays="win_cap:30" input="0"/>
    <sprite name="spr_grotto_feathers" at="200 0" size="50 50"/>
    <group name="obj_grotto_win_grotto_zoom"><sprite name="spr_grotto_dial" size="99 99"/></group>
  </zone>
  <zone name="zz_locker" size="700 500">
    <group name="gfx_locker_feathers_zone" at="-200 0" size="90 90"/>
    <group name="gfx_locker_win_locker_zone" size="300 300"/>
    <sprite name="spr_locker_dial" size="99 99"/>
  </zone>
  <minigame name="mg_mosaic">
    <group name="gfx_mosaic_mosaicpart_zone" at="300 300" size="90 90"/>
    <sprite name="spr_mosaic_dial" at="512 300" size="99 99"/>
    <sprite name="spr_mosaic_goldbag" at="700 300" size="50 50"/>
    <gate name="grm_mosaic_trial" at="512 600" size="400 80">
      <sprite name="spr_mosaic_way_back" at="0 20" size="40 30" input="0"/>
    </gate>
  </minigame>
  <item name="inv_{n}" size="50 50" repeat="button gretakey zavezekey kingfigurine princessfigurine
        mosaicpart crystal feathers goldbag"/>
</scene>)xml";

/// It shows one of three sides, and the last one wins.
struct Dial {
  void Reset() { side = 0; }
  // Jumps straight to the side that IsWon asks for, whatever the present side is.
  void Solve() { side = 2; }
  bool IsWon() const { return side == 2; }
  Value Save() const { return side; }
  // The comparison gives 1 for a saved 1 and 0 for anything else. A dial saved at 2 therefore
  // loads as 0, and a loaded board is never already won.
  void Load(const Value& saved) { side = saved == Value(1); }

  // Starts at 0, goes up by one with a press and wins at 2, so a fresh dial needs two presses and
  // one that was left at 1 needs a single one.
  int side = 0;
};

// Joins the Dial rules to a sprite. The name must fit both the row and the scene: "grotto" gives
// the event win_grotto and the sprite spr_grotto_dial.
class DialBoard : public BoardPuzzle<Dial> {
 public:
  DialBoard(Game& game, const std::string& name)
      : BoardPuzzle(game, "win_" + name), dial_("spr_" + name + "_dial") {}

 private:
  // The brightness is set at once from the present side, so a board that was loaded at side 1
  // appears at 0.75 without a fade.
  void LayOut() override {
    game_.scene[dial_].alp = Brightness();
    game_.scene[dial_].on_press = [this](const engine::Pointer&) {
      // The step runs inside Turn, which hands over the callback that closes it. It passes through
      // Show to Perform, so the turn ends when the fade has ended; a path that dropped the
      // callback would leave the turn open.
      Turn([this](const Callback& end) {
        // Counted before Show, because Show fades to the brightness of the new side. The other way
        // round the picture would lag one press behind.
        ++rules_.side;
        Show(end);
      });
    };
  }
  void Show(Callback end) override { Perform(game_, {Fade(dial_, Brightness(), 0.1)}, end); }
  // The text follows the side, so one press changes ifo_side_0 to ifo_side_1.
  std::optional<std::string> GetInfoId() const override {
    return "ifo_side_" + std::to_string(rules_.side);
  }
  // Gives 0.5, 0.75 and 1.0 for the sides 0, 1 and 2. The divisor is a double on purpose: an
  // integer 4 would make the quotient 0 for these sides.
  double Brightness() const { return 0.5 + rules_.side / 4.0; }

  const std::string dial_;
};

// Mirror() reads it while it builds its rows, so a test has to set it before it starts the
// chapter. It is global and outlives a test, which is why the fixture clears it.
bool forgetful = false;  // the mirror's row doesn't say what its action leaves behind

// The room's own row list covers the arrival, the five things lying about and the gate to the
// mosaic; one private method per zone adds the rest. A row says what is played (action), what the
// scene looks like afterwards (end) and what becomes usable (logic), so that a load can rebuild
// from done events what play has shown.
class Hall : public StoryPlace {
 public:
  explicit Hall(Game& game) : StoryPlace(game, "rm_trial") {}
  using StoryPlace::Here;

  void Init() override {
    Spot hall = Here();
    // The mirror's gate takes no input until opn_trial is done, shortly after the first arrival.
    hall.Add(Arrival{.ambience = "aud_trial_env", .logic = {Enable("gzz_trial_mirror")}});
    // The loop variable is a std::string, not a const char*, so that "get_" + thing joins two
    // strings instead of failing to compile.
    for (const std::string thing :
         {"button", "gretakey", "zavezekey", "kingfigurine", "princessfigurine"}) {
      hall.Add(Take{.event = "get_" + thing});
    }
    // The bag is taken in the minigame, but the gate to it stands in this room. The row here
    // reacts to an event of another place and shuts the gate, since nothing is left to do behind
    // it.
    hall.Add(React{.event = "get_goldbag", .end = {Disable("gmg_trial_mosaic")}});
    Mirror();
    Door();
    Fountain();
    Grotto();
    Locker();
  }

 private:
  /// A button opens the drawer below the mirror. A piece of the great puzzle lies here too.
  void Mirror() {
    Spot mirror = DefineZone("zz_mirror");
    Effects open{Show("spr_trial_cover_btn")};
    // The action leaves the animation on its last frame, and a load plays no action. Without this
    // effect a loaded scene would show the animation differently from the played one.
    if (!forgetful) open.push_back(LastFrame("anm_mirror_anm_use_button", "use_button"));
    // Through next, get_mosaicpart follows by itself once the button is used, so dropping the
    // button is the player's last deed in this row.
    mirror.Add(Use{.event = "use_button",
                   .action = {Play("anm_mirror_anm_use_button", "use_button")},
                   .end = open,
                   .logic = {Enable("spr_mirror_mosaicpart")},
                   .next = {"get_mosaicpart"}});
    // The sprite and its shadow are separate objects in the scene. The row takes the piece, and
    // beg hides the shadow along with it.
    mirror.Add(Take{.event = "get_mosaicpart", .beg = {Hide("spr_mirror_mosaicpart_sh")}});
    // Ties the collectible puzzle8 to this zone. The zone and its gate stay open after the last
    // row is done, until that piece is collected too.
    game_.hints->Set("puzzle8",
                     {.room = "rm_trial", .zz = "zz_mirror", .zz_gate = "gzz_trial_mirror"});
  }

  /// Two keys, in either order. One alone only turns in its lock.
  void Door() {
    Spot door = DefineZone("zz_doorroom");
    // Both rows come from one body, with the roles of key and other swapped, so neither order of
    // the keys is favoured.
    for (const auto& [key, other] : {std::pair<std::string, std::string>{"gretakey", "zavezekey"},
                                     {"zavezekey", "gretakey"}}) {
      const std::string video = "vid_doorroom_" + key;
      // Both rows carry the same condition on both events, so whichever key comes second enables
      // the click on the door. The need part answers a press without the key: idle_with_key if the
      // other key already sits in its lock, idle_door if the door has none.
      door.Add(Use{
          .event = "use_" + key,
          .action = {Show(video + "_insert"), Film(video + "_insert")},
          .end = {Remove(video + "_insert"), Show(video + "_open")},
          .logic = {Enable("gfx_doorroom_clk_doorroom_zone").When({"use_" + key, "use_" + other})},
          .need = Need{.action = {If({"use_" + other}, {Play("anm_doorroom_anm", "idle_with_key")},
                                     {Play("anm_doorroom_anm", "idle_door")})}}});
    }
    // Meanwhile starts one film without waiting, so the two run side by side and the gretakey film
    // alone sets the pace. The open door is shown before the music, as the zone has just closed
    // and the room is in view; it stands in end again because a load runs no action.
    door.Add(Click{.event = "clk_doorroom",
                   .action = {Meanwhile({Film("vid_doorroom_zavezekey_open")}),
                              Film("vid_doorroom_gretakey_open"), CloseZone(),
                              Show("spr_trial_door_open"), Music("aud_mystery_short_mus")},
                   .end = {Remove("vid_doorroom_zavezekey_open", "vid_doorroom_gretakey_open"),
                           Show("spr_trial_door_open")}});
  }

  /// The second of two figurines opens the secret box.
  void Fountain() {
    Spot fountain = DefineZone("zz_fountain");
    // A note with keeps_open holds its zone open for good, even after the crystal is taken.
    fountain.Add(Read{.note = "spr_fountain_paper", .keeps_open = true});
    const List both{"use_kingfigurine", "use_princessfigurine"};
    for (const int i : {0, 1}) {
      // Cuts off the four letters of "use_": use_kingfigurine becomes anm_fountain_kingfigurine.
      const std::string figurine = "anm_fountain_" + both[i].substr(4);
      // The box, the cover and the crystal wait for both events, and both rows say so, hence the
      // order doesn't matter. The action asks only about the partner, both[1 - i], since its own
      // event is just under way. The figurine's sprite is shown in beg, before the move starts.
      fountain.Add(Use{.event = both[i],
                       .action = {Play(figurine, "use_figurine"),
                                  If({both[1 - i]}, {Play("anm_fountain_anm_box", "open")})},
                       .beg = {Show("spr_fountain_" + both[i].substr(4))},
                       .end = {LastFrame(figurine, "use_figurine"),
                               LastFrame("anm_fountain_anm_box", "open").When(both),
                               Remove("spr_trial_cover_fountain").When(both)},
                       .logic = {Enable("spr_fountain_crystal").When(both)}});
    }
    fountain.Add(Take{.event = "get_crystal"});
  }

  /// A puzzle that opens over its zone.
  void Grotto() {
    Spot grotto = DefineZone("zz_grotto");
    // The row has no picture of its own to move the crystal into, so the item fades where it was
    // let go.
    grotto.Add(Use{.event = "use_crystal", .action = {Wait(0.2)}});
    // The board can be opened only after use_crystal. The cap's animation belongs to the win and
    // starts when the overlay has gone; its last frame is repeated in end for a load.
    grotto.Add(Puzzle{.event = "win_grotto",
                      .after = {"use_crystal"},
                      .board = std::make_shared<DialBoard>(game_, "grotto"),
                      .action = {Play("anm_grotto_cap", "win_cap")},
                      .end = {LastFrame("anm_grotto_cap", "win_cap")},
                      .logic = {Enable("spr_grotto_feathers")}});
    grotto.Add(Take{.event = "get_feathers"});
  }

  /// A puzzle that lies in its zone.
  void Locker() {
    Spot locker = DefineZone("zz_locker");
    locker.Add(Use{.event = "use_feathers", .action = {Wait(0.2)}});
    // The row has the same form as the grotto's. What differs is the scene: this dial lies
    // directly in zz_locker, with no zoom group around it. Nothing is left to take here, so the
    // zone closes after the win.
    locker.Add(Puzzle{.event = "win_locker",
                      .after = {"use_feathers"},
                      .board = std::make_shared<DialBoard>(game_, "locker")});
  }
};

/// A puzzle that fills the screen: it lacks a part, and keeps a bag of gold.
class Mosaic : public StoryPlace {
 public:
  explicit Mosaic(Game& game) : StoryPlace(game, "mg_mosaic") {}

  void Init() override {
    Spot mosaic = EnteredFrom("rm_trial");
    mosaic.Add(Use{.event = "use_mosaicpart", .action = {Wait(0.2)}});
    // Until the missing part is in, the dial takes no input; ready switches it on. The win enables
    // the goldbag, which is the last event of the chapter.
    mosaic.Add(Puzzle{.event = "win_mosaic",
                      .after = {"use_mosaicpart"},
                      .board = std::make_shared<DialBoard>(game_, "mosaic"),
                      .logic = {Enable("spr_mosaic_goldbag")},
                      .ready = {Input("spr_mosaic_dial")}});
    mosaic.Add(Take{.event = "get_goldbag"});
  }
};

class Trial : public ChapterModule {
 public:
  explicit Trial(Game& game) : ChapterModule(game, "trial") {}

  void Start(const std::optional<std::string>& parameter) override {
    // The order of progress_names matters to the tests: StartAt marks as done what stands before
    // its event. A new event belongs where a player could first reach it, or later tests begin in
    // an impossible state.
    game_.chapter = {.name = "trial",
                     .progress = "std",
                     .room_names = {"rm_trial", "mg_mosaic"},
                     .progress_names = {"opn_trial",
                                        "get_button",
                                        "get_gretakey",
                                        "get_zavezekey",
                                        "get_kingfigurine",
                                        "get_princessfigurine",
                                        "use_button",
                                        "get_mosaicpart",
                                        "use_zavezekey",
                                        "use_gretakey",
                                        "clk_doorroom",
                                        "use_kingfigurine",
                                        "use_princessfigurine",
                                        "get_crystal",
                                        "use_crystal",
                                        "win_grotto",
                                        "get_feathers",
                                        "use_feathers",
                                        "win_locker",
                                        "use_mosaicpart",
                                        "win_mosaic",
                                        "get_goldbag"}};
    for (const char* widget : {"int_frame_subroom", "int_inventory", "int_button_info",
                               "int_button_reset", "int_button_hint", "int_button_skip"}) {
      game_.iface->WidgetAdd(widget, 9);
    }
    // The folder is a local that lives to the end of Start, so the file is still there while
    // LoadSceneFile reads it.
    const TempFolder folder;
    // The objects are bound before LevelLoad, because the rows of the rooms refer to them by name.
    game_.items->Bind(engine::LoadSceneFile(folder.Write("trial.xml", kScene), game_.engine));
    game_.chapters->LevelLoad("rm_trial", parameter);
  }
};

// Links module paths to the classes made for them. The last part of a path is not the class name,
// and both Trial and Hall go by mod_trial, so the folder tells them apart.
const Registration kModules[] = {{"assets/levels/trial/mod_trial", Make<Trial>},
                                 {"assets/levels/trial/rm_trial/mod_trial", Make<Hall>},
                                 {"assets/levels/trial/mg_mosaic/mod_mosaic", Make<Mosaic>}};

class StoryTest : public testing::Test {
 protected:
  // Runs also when an assertion has ended the test early, so a forgetful mirror can't spoil the
  // next test.
  ~StoryTest() override { forgetful = false; }

  /// With everything done that stands before the event, in the place where it happens.
  void StartAt(const std::string& event) {
    session.NewPlayer("Ada", kAdvanced);
    session.StartChapter("trial");
    // The event itself stays undone. A name that isn't in the list never breaks the loop, and the
    // whole chapter would count as done.
    for (const std::string& earlier : game().chapter.progress_names) {
      if (earlier == event) break;
      // Sets the flag without running the row, so the scene doesn't change yet. Reload below
      // builds it anew from the flags.
      game().flags->SetEventDone(earlier);
    }
    Reload();
    // The hint knows in which zone the event happens. For use_kingfigurine this presses
    // gzz_trial_fountain and waits for zz_fountain to open; an event without a zone leaves the
    // player where the load put him.
    const HintRecord* hint = game().hints->Find(event);
    if (hint && !hint->zz.empty()) Press(hint->zz_gate, 1.6);
  }
  void Reload() {
    session.StartAgain(true);
    Pass(5);  // gates fade in
  }
  void Pass(double seconds) { session.hand().Wait(seconds); }
  void Press(const std::string& name, double seconds = 0.2) {
    session.hand().Click(session.hand().PointOn(name));
    Pass(seconds);
  }

  Game& game() { return session.game(); }
  Object& object(const std::string& name) { return game().scene[name]; }
  bool Done(const std::string& event) { return game().flags->Done(event); }
  std::string place() { return game().places->GetCurrentPlace(); }
  // Names the puzzle now being played, as in "grotto", and is empty when there is none.
  std::string played() { return game().iface->ButtonInfoFor(); }
  int Heard(const std::string& name) { return game().engine.audio.Started(name); }

  tools::Session session{"game"};
};

TEST_F(StoryTest, TheHintsLeadThroughAllOfItAndEachLoadShowsTheSame) {
  // Five events are already done, from opn_trial to get_kingfigurine; the follower has to find the
  // rest by its hints.
  StartAt("get_princessfigurine");
  // Counts the errors apart from those about missing strings. Only the difference from the count
  // before the walk matters, so faults that were there at the start don't fail the test.
  const auto errors = [this] {  // this small game has no texts
    return game().engine.log.Count("ERROR") - game().engine.log.Count("in no strings");
  };
  const int before = errors();  // nor any fonts
  tools::HintFollower follower(session);
  while (!Done("get_goldbag")) {
    const std::string step = follower.Next();
    if (played().empty()) {  // a load doesn't open a puzzle again
      ASSERT_EQ(session.ReplayDifferences(), List{}) << "after " << step;
    }
  }
  EXPECT_TRUE(game().flags->CheckRequirements(game().chapter.progress_names));
  EXPECT_EQ(game().iface->InventoryItems(), List{"inv_goldbag"});
  EXPECT_EQ(place(), "rm_trial");
  EXPECT_EQ(errors(), before);

  // A new player starts from nothing, to ask about a fresh room whether something in it can't be
  // reached by the pointer.
  session.NewPlayer("Ada", kAdvanced);
  session.StartChapter("trial");
  Pass(1);  // the room fades in
  EXPECT_EQ(tools::OutOfReach(game()), List{});
}

// Proves that ReplayDifferences can fail: the other tests expect an empty list from it, which
// would mean little if it never found anything. Exactly one object may differ, the animation whose
// last frame was left out.
TEST_F(StoryTest, ARowThatForgetsAnEffectDoesNotReplay) {
  forgetful = true;
  StartAt("use_button");
  session.Drop("inv_button", "gfx_mirror_button_zone");
  const List differences = session.ReplayDifferences();
  ASSERT_EQ(differences.size(), 1u);
  EXPECT_TRUE(differences[0].starts_with("anm_mirror_anm_use_button:")) << differences[0];
}

TEST_F(StoryTest, TheFirstArrivalIsAnEvent) {
  session.NewPlayer("Ada", kAdvanced);
  session.StartChapter("trial");
  EXPECT_EQ(Heard("aud_trial_env"), 1);
  EXPECT_FALSE(object("gzz_trial_mirror").input);
  // The gate's input was off right after the start, so this short wait is what lets the arrival
  // finish.
  Pass(0.6);
  EXPECT_TRUE(Done("opn_trial"));
  EXPECT_TRUE(object("gzz_trial_mirror").input);
}

TEST_F(StoryTest, AZoneWaitsForItsCollectibleAndForEverForItsNote) {
  StartAt("use_button");
  session.Drop("inv_button", "gfx_mirror_button_zone");
  Pass(2);
  EXPECT_TRUE(Done("get_mosaicpart"));
  EXPECT_EQ(place(), "zz_mirror");
  EXPECT_TRUE(object("gzz_trial_mirror").input);
  // No time passes between this call and the checks: collecting the piece closes the zone and
  // shuts its gate at once.
  game().collectibles->GetPuzzle("spr_puzzle_8");
  EXPECT_EQ(place(), "rm_trial");
  EXPECT_FALSE(object("gzz_trial_mirror").input);
  EXPECT_EQ(session.ReplayDifferences(), List{});

  // The crystal is the last event of the fountain, yet the zone and its gate stay open because of
  // the note.
  StartAt("get_crystal");
  Press("gfx_fountain_crystal", 2);
  EXPECT_EQ(place(), "zz_fountain");
  EXPECT_TRUE(object("gzz_trial_fountain").input);
}

TEST_F(StoryTest, AZoneThatIsCompletedFromAnotherLeavesThatOneOpen) {
  StartAt("get_feathers");
  game().places->CloseSubRoom();
  Pass(0.6);
  Press("gzz_trial_locker", 0.6);
  // Runs the row directly, as the grotto can't be clicked while the locker is open. It completes
  // the grotto, so that gate shuts, but the zone in view is another and must stay.
  game().Place("rm_trial")->Do("get_feathers");
  EXPECT_EQ(place(), "zz_locker");
  EXPECT_FALSE(object("gzz_trial_grotto").input);
}

TEST_F(StoryTest, TheSecondOfAPairGoesOnWhicheverItIs) {
  StartAt("use_kingfigurine");
  // The chapter's list has the king first, so starting with the princess tries the other order.
  // One figurine alone must neither show the crystal nor let it be taken.
  session.Drop("inv_princessfigurine", "gfx_fountain_princessfigurine_zone");
  Pass(0.6);
  EXPECT_TRUE(Done("use_princessfigurine"));
  EXPECT_FALSE(object("spr_fountain_crystal").visible);
  Press("gfx_fountain_crystal");
  EXPECT_FALSE(Done("get_crystal"));
  session.Drop("inv_kingfigurine", "gfx_fountain_kingfigurine_zone");
  Pass(0.6);
  EXPECT_TRUE(object("anm_fountain_anm_box").playing());
  Press("obj_int_lock", 1);  // nothing else can be clicked meanwhile
  EXPECT_TRUE(object("spr_fountain_crystal").visible);
  EXPECT_EQ(session.ReplayDifferences(), List{});

  // In the progress list use_zavezekey stands before use_gretakey, so one key is already in.
  // Pressing the empty lock must choose idle_with_key, and the game is locked while that plays.
  StartAt("use_gretakey");
  Press("gfx_doorroom_gretakey_zone");
  EXPECT_EQ(object("anm_doorroom_anm").animfunc, "idle_with_key");
  EXPECT_TRUE(game().locks->locked());
  Pass(0.2);
  EXPECT_FALSE(game().locks->locked());
}

TEST_F(StoryTest, APuzzleOfAnyFormIsPlayedLeftFoundAgainAndWon) {
  // The theme is the number of times the puzzle music and the win sound should start: 1 for the
  // minigame that fills the screen, 0 for the two inside zones.
  struct Case {
    std::string name, item, gate;
    int theme;
  };
  for (const auto& [name, item, gate, theme] : {Case{"grotto", "crystal", "gzz_trial_grotto", 0},
                                                {"locker", "feathers", "gzz_trial_locker", 0},
                                                {"mosaic", "mosaicpart", "gmg_trial_mosaic", 1}}) {
    SCOPED_TRACE(name);
    const std::string dial = "spr_" + name + "_dial";
    StartAt("use_" + item);
    EXPECT_EQ(played(), "");
    // If this press counted, the side would be 1 already, and the single press below would win
    // instead of giving 0.75.
    if (name == "locker") Press(dial);  // too early
    EXPECT_EQ(object(dial).input, name != "mosaic");
    session.Drop("inv_" + item, "gfx_" + name + "_" + item + "_zone");
    Pass(1);
    EXPECT_EQ(played(), name);
    EXPECT_EQ(Heard("aud_mg_mus"), theme);
    Press(dial);
    // One press: 0.5 + 1 / 4.0.
    EXPECT_EQ(object(dial).alp, 0.75);
    EXPECT_EQ(game().hud->GetInfoText(), "ifo_side_1");

    // A minigame is left through its gate back to the room, a puzzle in a zone by the button of
    // the zone's frame.
    if (theme) {
      Press("grm_mosaic_trial", 1.6);
    } else {
      Press("obj_int_frame_subroom_button", 1);
    }
    EXPECT_EQ(played(), "");
    EXPECT_FALSE(game().items->UseItemLock);
    Reload();
    Press(gate, 1.6);
    // Only the grotto's board is an overlay, which has to be opened again by its zone. The other
    // two are in play as soon as their place is entered.
    if (name == "grotto") Press("gfx_grotto_win_grotto_zone", 0.6);
    EXPECT_EQ(played(), name);
    // One press is enough, since side 1 was saved before the reload: 1 + 1 = 2. Had the state been
    // lost, win_ would not be done here.
    Press(dial, 2);
    EXPECT_TRUE(Done("win_" + name));
    EXPECT_EQ(played(), "");
    EXPECT_EQ(Heard("aud_mg_win"), theme);
    EXPECT_FALSE(game().items->UseItemLock);
    EXPECT_EQ(place() == "rm_trial", name == "locker");  // the others have something to take
    EXPECT_EQ(session.ReplayDifferences(), List{});
  }
}

/// A move takes it along from there. Where none does, it goes as the picture shows it.
TEST_F(StoryTest, WhatLeavesTheHandIsSeenWhereItWasLetGo) {
  StartAt("use_button");
  // Gives the tag button one pose, 90 above the animation's origin at double size, so that the end
  // of the move has known numbers.
  game().engine.assets.animations["anm_mirror_anm_use_button"].functions["use_button"].tags = {
      {"button", {{.at = {0, -90}, .scale_x = 2, .scale_y = 2}}}};
  const Object& button = object("spr_mirror_button");
  // World().a is the horizontal scale, so this is the width on screen. At the drop it is 50 * 0.8
  // = 40, the item's size in the bar, though the sprite itself is 100 wide; the move then brings
  // it to 100 * 2 = 200.
  const auto width = [&button] { return button.World().a * button.width; };
  const Point mirror = session.PlaceOf("gfx_mirror_button_zone");
  session.Drop("inv_button", "gfx_mirror_button_zone");
  EXPECT_EQ(button.ScenePosition(), mirror);
  EXPECT_EQ(width(), 50 * 0.8);  // as in the bar
  Pass(0.4);
  EXPECT_EQ(button.ScenePosition(), (Point{mirror.x, mirror.y - 90}));
  EXPECT_EQ(width(), 100 * 2);

  // The action of use_crystal only waits, so no sprite takes the item over. Its picture stays on
  // the drag layer where it was dropped, is about half faded after 0.1 seconds and gone by 0.25.
  StartAt("use_crystal");
  const Point grotto = session.PlaceOf("gfx_grotto_crystal_zone");
  session.Drop("inv_crystal", "gfx_grotto_crystal_zone");
  const auto seen = game().scene.drag_layer().Children();
  ASSERT_EQ(seen.size(), 1u);
  EXPECT_EQ(seen[0]->ScenePosition(), grotto);
  Pass(0.1);
  EXPECT_NEAR(seen[0]->alp, 0.5, 0.1);
  Pass(0.15);
  EXPECT_TRUE(game().scene.drag_layer().Children().empty());
}

/// However slowly a move shows it in its place, and also when `beg` has shown it there at once.
TEST_F(StoryTest, WhatLeavesTheHandIsNotSeenTwice) {
  for (const auto& [thing, anim, function, pictures] :
       {std::tuple{"button", "anm_mirror_anm_use_button", "use_button", List{"gap", "whole"}},
        {"kingfigurine", "anm_fountain_kingfigurine", "use_figurine", {"gap", "gap", "whole"}}}) {
    SCOPED_TRACE(thing);
    StartAt(std::string("use_") + thing);
    engine::Function& move = game().engine.assets.animations[anim].functions[function];
    // Makes the move far longer than the 0.25 seconds waited below, with pictures that begin with
    // gaps. The dropped picture has to go on time and not wait for the move.
    move.frames = 120;
    move.fade = 2;
    move.pictures = pictures;
    // Asks the hint for the drop zone, so the test needs no table of zones of its own.
    const std::string place = game().hints->Find(std::string("use_") + thing)->use_place;
    session.Drop(std::string("inv_") + thing, place);
    EXPECT_EQ(game().scene.drag_layer().Children().size(), 1u);
    Pass(0.25);
    EXPECT_TRUE(game().scene.drag_layer().Children().empty());
  }
}

TEST_F(StoryTest, AnOverlayIsGoneBeforeTheActionOfItsWin) {
  StartAt("win_grotto");
  Press("gfx_grotto_win_grotto_zone", 0.6);
  // Two presses bring the dial from 0 to 2 and win. At 0.4 seconds after the second the overlay is
  // still there and the cap waits; 0.4 later they have changed places, with the game still locked
  // for the action.
  Press("spr_grotto_dial");
  Press("spr_grotto_dial", 0.4);
  EXPECT_TRUE(object("obj_grotto_win_grotto_zoom").visible);
  EXPECT_FALSE(object("anm_grotto_cap").playing());
  Pass(0.4);
  EXPECT_FALSE(object("obj_grotto_win_grotto_zoom").visible);
  EXPECT_TRUE(object("anm_grotto_cap").playing());
  EXPECT_TRUE(game().locks->locked());
}

TEST_F(StoryTest, AMinigameSoundsLikeItsRoomAlsoAfterALoad) {
  StartAt("win_mosaic");
  Reload();
  ASSERT_EQ(place(), "mg_mosaic");
  // The ambience is named in the Arrival row of rm_trial and nowhere in Mosaic, so after a load
  // straight into the minigame it must come from the room it is entered from.
  EXPECT_EQ(Heard("aud_trial_env"), 1);
}

TEST_F(StoryTest, TheHandGoesWithWhatShowedIt) {
  struct Case {
    std::string event, target;
    int cursor;
  };
  for (const auto& [event, target, cursor] :
       {Case{"get_button", "spr_trial_button", CURSOR_GET},
        {"get_crystal", "gfx_fountain_crystal", CURSOR_GET},
        {"clk_doorroom", "gfx_doorroom_clk_doorroom_zone", CURSOR_HAND}}) {
    SCOPED_TRACE(event);
    StartAt(event);
    game().engine.input.Move(session.hand().PointOn(target));
    EXPECT_EQ(game().engine.cursor_number(), cursor);
    Press(target);
    // The pointer hasn't moved, but what it stood on is taken or used up, so the cursor must fall
    // back without waiting for a move.
    EXPECT_EQ(game().engine.cursor_number(), CURSOR_DEFAULT);
  }
}

TEST_F(StoryTest, StepsJoinAsTheirWordsSay) {
  StartAt("opn_trial");
  // The expected times follow from the words. Together takes the longest branch, max(0.2, 0.1 +
  // 0.3) = 0.4; FirstOf the shortest, 0.2 + 0.1 = 0.3; Meanwhile adds nothing. opn_trial is done
  // by now and get_button isn't, so the first If takes 0.2 and the second, with no other branch,
  // takes no time.
  const std::pair<Action, double> cases[] = {
      {{}, 0},
      {{Wait(0.2), Wait(0.3)}, 0.5},
      {{Together({Wait(0.2), InOrder({Wait(0.1), Wait(0.3)})})}, 0.4},
      {{FirstOf({Wait(0.6), Wait(0.2), Wait(0.4)}), Wait(0.1)}, 0.3},
      {{Meanwhile({Wait(0.6)}), Wait(0.1)}, 0.1},
      {{If({"opn_trial"}, {Wait(0.2)}, {Wait(0.4)}), If({"get_button"}, {Wait(0.3)})}, 0.2}};
  for (const auto& [action, seconds] : cases) {
    const engine::Timeline& clock = game().engine.timeline;
    std::vector<double> ends;
    // The start time is captured as the lambda is made, before the action runs. Ends are collected
    // in a list so that a callback called twice would show.
    Perform(game(), action, [&, begin = clock.now()] { ends.push_back(clock.now() - begin); });
    // Holds for the empty action too: its end comes later, never from within Perform.
    EXPECT_TRUE(ends.empty());
    Pass(1);
    ASSERT_EQ(ends.size(), 1u);
    EXPECT_NEAR(ends[0], seconds, 0.02);
  }
}

/// All that a row names is held against the story, also what only a player's mistake would call.
TEST_F(StoryTest, AMisspeltNameIsAFault) {
  StartAt("opn_trial");
  // The cast to a reference throws if the place is another class. Here() can be called from
  // outside because Hall makes it public.
  auto& hall = dynamic_cast<Hall&>(*game().Place("rm_trial"));
  // Faults this trial has anyway are noted first and taken out of the second list, so that the
  // test compares just the two it causes.
  const List before = game().story->Check();  // this trial has no texts
  // The names use_buton here and get_buton below are misspelt on purpose; correcting them would
  // break the test.
  hall.Here().Add(Nearly{.items = {"inv_button"}, .place = "spr_trial_button", .use = "use_buton"});
  game().static_videos->VidStaticInit(
      {.videos = {"vid_doorroom_gretakey_open"}, .owners = {"rm_trial"}, .until = {"get_buton"}});
  List faults = game().story->Check();
  std::erase_if(faults, [&](const auto& fault) { return std::ranges::count(before, fault) > 0; });
  EXPECT_EQ(faults, (List{"rm_trial has no action use_buton",
                          "the chapter's progress list has no get_buton"}));
}

class CellarTest : public SmallGame {
 protected:
  /// It has its own work at both steps, and never thinks of the film.
  class Cellar : public StoryPlace {
   public:
    explicit Cellar(CellarTest& test) : StoryPlace(test.game, "rm_cellar"), test_(test) {
      // The action that DueFilm names. It only leaves a note, so the order of the film and the
      // room's own steps can be read from Notes().
      DefineAction("clk_ghost", [this](const std::string&) { Tell("film"); });
    }
    void Init() override {}

   private:
    void PreOpen() override { Tell("own PreOpen"); }
    void Open() override { Tell("own Open"); }
    std::string DueFilm() const override { return "clk_ghost"; }
    void Tell(const std::string& what) {
      // Adds "dark" if the room's red is 0 at that moment, which shows whether the step came
      // before the room lit up.
      test_.Note(what + (scene[module_name()].color_r == 0 ? ", dark" : ""));
    }
    CellarTest& test_;
  };

  // Stands before cellar_, since members are built in this order and the room's object should
  // exist before the place that goes by its name.
  const Object& room_ = Make("rm_cellar", {}, {1024, 768});
  Cellar cellar_{*this};
};

TEST_F(CellarTest, AFilmGreetsThePlayerWhateverTheRoomDoesBesides) {
  game.rooms->Switch("rm_cellar");
  Pass(1);
  // The film comes between the two steps: after the room's own PreOpen and before its own Open,
  // though Cellar calls it in neither.
  EXPECT_EQ(Notes(), (List{"0 own PreOpen, dark", "0.5 film, dark", "0.5 own Open, dark"}));
  // Open called by itself still brings the film first, without a PreOpen before it.
  cellar_.FindOperation("Open")->call({});
  EXPECT_EQ(Notes(), (List{"0 film, dark", "0 own Open, dark"}));
}

}  // namespace story_test
}  // namespace game
