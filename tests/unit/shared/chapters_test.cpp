/*
 * Takes a tiny made-up chapter through switching, resuming, jumping, saving and closing, and
 * checks what is kept. Begin starts the game and switches to that chapter, whose module sets the
 * room and event lists and then asks for its first room. The rooms report back through two
 * globals, said for event handlers and steps for room callbacks. These outlive a single test, so
 * they have to be emptied before a check: Begin clears said, and a test that compares steps clears
 * it itself. Loads finish during later updates, so time must pass before a result is read.
 */
#include "game/shared/chapters.h"

#include "game/levels/common/story/flags.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "tests/unit/support/restarts.h"

namespace game {
namespace chapters_test {

using List = std::vector<std::string>;

// A chapter of two rooms and three events. Its handlers write down that they ran.
List said, steps;

// The number only picks the module name, but it makes two distinct classes, so each room can be
// registered under its own path.
template <int N>
class Room : public PlaceModule {
 public:
  explicit Room(Game& game) : PlaceModule(game, N == 1 ? "rm_cellar" : "rm_garden") {
    scene.Create(module_name(), engine::Kind::kGroup);
  }
  void PreClose() override { steps.push_back("PreClose"); }
  void PreOpen() override { steps.push_back("PreOpen"); }
  void Open() override { steps.push_back("Open"); }
  void Init() override {
    // The cellar subscribes for both rooms. If the garden did so too, an event would have two
    // pairs of handlers and its name would be written down twice.
    if (N != 1) return;
    for (const char* event : {"get_key", "win_well", "use_key"}) {
      // The handlers capture this copy by value, because they run long after the loop variable is
      // gone.
      const std::string name = event;
      game_.events->AddSubscriber(name, [name] { said.push_back(name + " logic"); });
      // Bound to the garden, this handler is held back until that room is entered, while the one
      // above already runs when the chapter is loaded.
      game_.events->AddSubscriber(
          name, [name] { said.push_back(name + " garden"); }, "rm_garden");
    }
  }
};

class Tiny : public ChapterModule {
 public:
  explicit Tiny(Game& game) : ChapterModule(game, "tiny") {}
  void Start(const std::optional<std::string>& parameter) override {
    game_.chapter.name = "tiny";
    game_.chapter.progress = "std";
    game_.chapter.room_names = {"rm_cellar", "rm_garden"};
    // Deliberately not the order in which Init subscribes, so a replay that followed the
    // subscriptions would be noticed.
    game_.chapter.progress_names = {"win_well", "get_key", "use_key"};
    // A breakpoint is a chapter, an event and a room. F2 leads to the garden with win_well and
    // get_key done and use_key still open; F3 names neither event nor room, so it gives a fresh
    // start in the cellar.
    game_.chapters->SetCheaterKeyF(2, {"tiny", "use_key", "rm_garden"});
    game_.chapters->SetCheaterKeyF(3, {"tiny", std::nullopt, std::nullopt});
    game_.iface->WidgetAdd("int_button_hint", 11);
    game_.iface->WidgetAdd("int_inventory", 9);
    game_.LoadModule("assets/levels/tiny/mod_tiny_inv");
    // Comes last, when the lists above are filled. The cellar is only the default: a saved room
    // that is in room_names is entered instead.
    game_.chapters->LevelLoad("rm_cellar", parameter);
  }
};

/// A place by its class, but none that fills the screen.
class TinyItems : public PlaceModule {
 public:
  // This name is not in room_names, so it serves as a saved room that must be refused although a
  // place of that name exists.
  explicit TinyItems(Game& game) : PlaceModule(game, "tiny_inv") {}
  void Init() override {}
};

const Registration kModules[] = {{"assets/levels/tiny/mod_tiny", Make<Tiny>},
                                 {"assets/levels/tiny/mod_tiny_inv", Make<TinyItems>},
                                 {"assets/levels/tiny/rm_cellar/mod_cellar", Make<Room<1>>},
                                 {"assets/levels/tiny/rm_garden/mod_garden", Make<Room<2>>}};

class ChaptersTest : public RestartsTest {
 protected:
  /// The player goes on with his chapter.
  void Begin(bool developer = false) {
    // Start comes before the clearing, so that said holds only what the switch to the chapter sets
    // off.
    Start(developer);
    said.clear();
    Switch("tiny");
  }
  void Switch(const std::string& chapter) {
    game().chapters->LevelSwitch(chapter, "game");
    Pass(2);
  }
  // Hands over the lines and leaves the list empty, so each call sees only what was said since the
  // last one.
  List Said() { return std::exchange(said, {}); }
  // Lists the finished events in the order of the chapter, whatever the order in which they were
  // done.
  List Done() {
    List done;
    for (const auto& event : game().chapter.progress_names) {
      if (game().flags->Done(event)) done.push_back(event);
    }
    return done;
  }
};

TEST_F(ChaptersTest, SavedProgressIsReplayedInTheOrderOfTheChapter) {
  Begin();
  EXPECT_EQ(Said(), List{});
  // One event is done and the other merely started, yet both are replayed. win_well comes first
  // because the chapter lists it first, though it is set last here.
  game().flags->SetEventDone("get_key");
  game().flags->SetEventStart("win_well");
  game().profiles->Save();

  Begin();
  EXPECT_EQ(Said(), (List{"win_well logic", "get_key logic"}));
  EXPECT_EQ(game().rooms->GetCurrent(), "rm_cellar");
  game().navigation->GotoRoom("rm_garden");
  EXPECT_EQ(Said(), (List{"win_well garden", "get_key garden"}));
  Pass(2);

  // No Save is called after the move to the garden, so this start also shows that the room is
  // stored without one.
  Begin();
  EXPECT_EQ(game().rooms->GetCurrent(), "rm_garden");
}

TEST_F(ChaptersTest, SwitchesKeepWhatIsInMemoryAndNothingElse) {
  Begin();
  // The counts after one load are the measure: a handler left behind by any of the five round
  // trips would make them grow.
  const size_t messages = engine->messages.subscribers();
  const size_t events = game().events->registered();
  game().flags->SetEventDone("use_key");
  for (int i = 0; i < 5; ++i) {
    // Started anew in each round, so every switch to the menu has a loop to stop and a lowered
    // volume to bring back to 1.
    engine->audio.Play({.path = "theme", .channel = "soundtrack", .loop = true});
    engine->audio.Duck("soundtrack", 0.2);
    Switch("menu");
    EXPECT_TRUE(game().is_inmenunow);
    EXPECT_FALSE(engine->audio.Playing("theme"));
    EXPECT_EQ(engine->audio.Ducking("soundtrack"), 1);
    Switch("tiny");
  }
  EXPECT_FALSE(game().is_inmenunow);
  EXPECT_EQ(engine->messages.subscribers(), messages);
  EXPECT_EQ(game().events->registered(), events);
  EXPECT_EQ(Done(), List{"use_key"});

  ASSERT_FALSE(game().iface->InventoryAutoHideGet());
  engine->messages.Send("Event_ButtonLock_Click");  // heard twice, nothing would change
  EXPECT_TRUE(game().iface->InventoryAutoHideGet());
}

TEST_F(ChaptersTest, JumpKeyStartsAtItsBreakpointInDeveloperBuilds) {
  constexpr int kF2 = 113, kF3 = 114, kF13 = 124;
  Begin(true);
  // The last event is done first, so the jump has to take it back as well as complete the two
  // before its breakpoint.
  game().flags->SetEventDone("use_key");
  engine->Key(kF2);
  Pass(2);
  EXPECT_EQ(Done(), (List{"win_well", "get_key"}));
  EXPECT_EQ(game().rooms->GetCurrent(), "rm_garden");
  // No breakpoint is set for this key, and it must not get in the way of the F3 jump that follows.
  engine->Key(kF13);
  engine->Key(kF3);
  Pass(2);
  EXPECT_EQ(Done(), List{});
  EXPECT_EQ(game().rooms->GetCurrent(), "rm_cellar");

  // For a player neither the key message nor the parameter "2" may jump. A jump to that breakpoint
  // would undo use_key, so its flag gives it away.
  Begin(false);
  game().flags->SetEventDone("use_key");
  engine->messages.Send("Event_Developer_Key", {{"key", kF2}});
  Switch("tiny");
  game().chapters->LevelSwitch("tiny", "2");
  Pass(2);
  EXPECT_EQ(Done(), List{"use_key"});
}

TEST_F(ChaptersTest, OnlyListedChaptersAndRoomsAreEntered) {
  Begin();
  for (const char* chapter : {"levelsgm", "../tiny", ""}) {
    game().chapters->LevelSwitch(chapter);
    Pass(0.1);
    EXPECT_EQ(game().chapter.name, "tiny") << chapter;
  }
  EXPECT_EQ(engine->log.Count("ERROR: there is no chapter "), 3);
  // Put straight into the save, as a changed file could hold them. Each one falls back to the
  // default room.
  for (const char* room : {"rm_cellar/../../secret", "tiny_inv", ""}) {
    game().save.Current().currentroom = room;
    Switch("tiny");
    EXPECT_EQ(game().rooms->GetCurrent(), "rm_cellar") << room;
  }
  // A saved name is returned only if it suits the std mode; otherwise the answer is level, even
  // for menu, which is a chapter that can be entered.
  for (const auto& [saved, started] : {std::pair{"tiny", "tiny"},
                                       {"../tiny", "level"},
                                       {"menu", "level"},
                                       {"levelext", "level"}}) {
    game().save.Current().chapter = saved;
    EXPECT_EQ(game().chapters->SavedChapter("std"), started);
  }
}

TEST_F(ChaptersTest, FirstRoomOfALoadIsSavedOnceAndOpensAfterHalfASecond) {
  Begin();
  // The capture is evaluated before the assignment, so update holds the former hook, which still
  // has to run.
  engine->profiles.before_save = [update = engine->profiles.before_save] {
    steps.push_back("save");
    update();
  };
  steps.clear();
  game().chapters->LevelSwitch("tiny");
  // The update without time carries out the switch. After 0.49 seconds the room is prepared but
  // not open, and the last 0.01 completes the half second.
  engine->Update(0);
  engine->Update(0.49);
  EXPECT_EQ(steps, (List{"save", "PreOpen"}));
  engine->Update(0.01);
  EXPECT_EQ(steps, (List{"save", "PreOpen", "Open"}));
}

TEST_F(ChaptersTest, ADamagedTableIsNotWrittenOverByTheChapter) {
  Begin();
  // The text breaks off in the middle of a key, so it cannot be parsed, and removing the .before
  // copy leaves nothing to fall back on.
  folder.Write("profiles/1.json", "{\"gamemode\": 2, \"prog");
  std::filesystem::remove(folder.path() / "profiles/1.json.before");
  game().profiles->ProfileInit();  // as at a launch: nothing has been read yet
  Switch("tiny");
  EXPECT_EQ(engine->log.Count("FATAL ERROR!!! Save doesn't exist!"), 1);
  game().flags->SetEventDone("get_key");
  game().navigation->GotoRoom("rm_garden");
  Pass(2);
  engine->Close();
  // Play goes on in memory, but neither the change of room nor the closing writes a new table; the
  // broken one is kept under another name.
  EXPECT_EQ(Done(), List{"get_key"});
  EXPECT_TRUE(std::filesystem::exists(folder.path() / "profiles/1.json.damaged-1"));
  EXPECT_FALSE(std::filesystem::exists(folder.path() / "profiles/1.json"));
}

TEST_F(ChaptersTest, OnlyALaunchWritesTheBanner) {
  Begin();
  Switch("menu");
  EXPECT_EQ(engine->log.Count("Project < "), 1);
}

TEST_F(ChaptersTest, ClosingStoresTheCharges) {
  Begin();
  game().iface->ButtonHintReload(0.4);
  game().iface->InventoryAutoHideSet(true);
  engine->Close();
  Begin();
  EXPECT_EQ(game().save.Current().hinttimer, 0.4);
  // Time has passed since the load, so the running value is only compared roughly, while the saved
  // one must be exact.
  EXPECT_GT(game().iface->ButtonHintGetTime(), 0.3);
  EXPECT_TRUE(game().iface->InventoryAutoHideGet());
}

TEST_F(ChaptersTest, WithoutAProfileTheChapterIsPlayedAllTheSame) {
  Begin();
  engine->profiles.Delete("Ada");
  // The request names the chapter, so the game starts in it without a profile having been chosen.
  Launch(*run, engine::StartRequest{"tiny", {}});
  EXPECT_EQ(engine->log.Count("FATAL ERROR!!! Save doesn't exist!"), 1);
  game().flags->SetEventDone("get_key");
  Pass(2);
  game().navigation->GotoRoom("rm_garden");
  Pass(2);
  EXPECT_EQ(Done(), List{"get_key"});
  EXPECT_FALSE(engine->profiles.owned());
}

TEST_F(ChaptersTest, LogicErrorIsLoggedInReadableLines) {
  Begin();
  engine->messages.Send("Event_Logic_Error", {{"error", {{"text", "no such key"}}}});
  EXPECT_EQ(engine->log.Count("Handle_Script_Error sError = \ntext = 'no such key'\n"), 1);
}

TEST_F(ChaptersTest, StartWaitsForTheFilesOfAPhone) {
  engine =
      std::make_unique<engine::Engine>(engine::Options{.assets = "game", .saves = folder.path()});
  engine->machine.platform = "android";
  engine->services->expansion_file = "download";
  run = std::make_unique<game::Run>(*engine);
  Launch(*run);
  // While the file is still being fetched, Launch shows the loading picture and creates no game.
  // Launch has to be called again once the file is ready.
  EXPECT_FALSE(run->game);
  EXPECT_TRUE(engine->scene["spr_common_loading"].Lives());
  engine->services->expansion_file = "ready";
  Launch(*run);
  EXPECT_TRUE(game().is_inmenunow);
  EXPECT_FALSE(engine->scene.Exists("spr_common_loading"));
}

}  // namespace chapters_test
}  // namespace game
