/*
 * Checks how the saved table is turned into stored values and back, how players' tables are kept
 * on disk and repaired, and how the flags of events are read and set. Reading never gives up on a
 * whole table because of one bad field: it collects faults and keeps the rest. The profile tests
 * write files by hand into the temporary folder and start a second game on it, so that what they
 * find there comes from disk and not from memory. What the player would be told is gathered in
 * notices.
 */
#include "game/shared/save.h"

#include "game/levels/common/story/flags.h"
#include "game/shared/events.h"
#include "game/shared/profiles.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace save_test {

namespace fs = std::filesystem;

TEST(SaveTable, KeepsEverythingAndWhatItDoesNotKnow) {
  SaveTable table;
  table.project = {"Hidden Hall", "1.0"};
  table.gamemode = kCustom;
  table.gamemode_custom.hint_value = 15;
  table.currentprogress = "ext";
  ProgressSlot& slot = table.progress["ext"];
  // A third has no exact decimal form, so it shows that the number survives storing without being
  // rounded.
  slot.common = {.gamestart = true, .currentroom = "rm_hall", .hinttimer = 1.0 / 3};
  slot.events["win_shelf"] = {.start = true,
                              .skiptimer = 0.25,
                              .found = {{.task = "cup", .object = "spr_cup"}, {.item = "inv_key"}},
                              .unmark = {{"cup", {true}}, {"fan", {false}}},
                              .state = {{"rows", {1, 2, 3}}}};
  table.achievements.emplace().puzzle[47] = true;
  table.achievements->flag["morph_all"] = true;
  table.minibackpostfix["ext"]["rm_hall"] = "_night";
  table.strategy_guide_page = -1;

  Value stored = ToValue(table);
  // Fields the table has no place for are added at four depths: the root, a chapter's common part,
  // an event and the achievements. They must not count as faults and must be written out again
  // unchanged.
  stored["weather"] = "rain";
  stored["progress"]["ext"]["common"]["time"] = 12;
  stored["progress"]["ext"]["win_shelf"]["locks"] = {1, 0};
  stored["achievements"]["medals"] = {{"gold", 2}};
  std::vector<std::string> faults;
  const SaveTable read = SaveTableFrom(stored, faults);
  EXPECT_EQ(faults, List{});
  EXPECT_EQ(ToValue(read), stored);
  EXPECT_EQ(read.progress.at("ext").events.at("win_shelf").found[0].object, "spr_cup");
  EXPECT_EQ(read.progress.at("ext").common.hinttimer, 1.0 / 3);
  EXPECT_FALSE(read.progress.at("ext").common.currentmaproom);
}

TEST(SaveTable, StoresTheFlagsOfEventsAsNumbersAndReadsOlderOnes) {
  std::vector<std::string> faults;
  // In older tables done and start are true or false, and an unmarked task is either an object
  // with done or a bare flag. All of them are written as 0 or 1 in one shape, and fields that were
  // never set are left out.
  const SaveTable read = SaveTableFrom(Value::parse(R"({"progress": {"std": {"win_shelf":
      {"done": false, "start": true, "unmark": {"cup": {"done": true}, "fan": false}}}}})"),
                                       faults);
  EXPECT_EQ(faults, List{});
  EXPECT_EQ(ToValue(read)["progress"]["std"]["win_shelf"].dump(),
            R"({"done":0,"start":1,"unmark":{"cup":{"done":1},"fan":{"done":0}}})");
}

TEST(SaveTable, AWrongShapeCostsThatFieldAlone) {
  // Good and bad values stand side by side on purpose: gamewin next to a wrong currentroom, done
  // next to a wrong found, a readable card next to an unreadable one. The good neighbour must be
  // read each time.
  const auto stored = Value::parse(R"({
    "gamemode": 9, "gamemode_custom": [1], "bonusunlock": true, "strategy_guide_page": 1e300,
    "progress": {"std": {"common": {"currentroom": 5, "gamewin": true},
                         "get_rope": "yes", "use_rope": {"done": 1, "found": {"a": 1}}},
                 "ext": 7},
    "achievements": {"card": [true, "?"], "counter": {"ho_less_3min": 2}}})");
  std::vector<std::string> faults;
  SaveTable read = SaveTableFrom(stored, faults);
  EXPECT_EQ(faults.size(), 9u);
  EXPECT_EQ(read.gamemode, kCasual);
  EXPECT_TRUE(read.bonusunlock);
  EXPECT_FALSE(read.strategy_guide_page);
  EXPECT_FALSE(read.progress["std"].common.currentroom);
  EXPECT_TRUE(read.progress["std"].common.gamewin);
  EXPECT_TRUE(read.Event("std", "use_rope")->done);
  // A record that is no object still gives an event, with nothing done, so the pointer can be
  // followed here.
  EXPECT_FALSE(read.Event("std", "get_rope")->done);
  EXPECT_TRUE(read.achievements->card[0]);
  EXPECT_EQ(read.achievements->counter.ho_less_3min, 2);
}

TEST(SaveTable, NoRechargeLastsLongerThanItCan) {
  const auto stored = Value::parse(R"({
    "gamemode_custom": {"hint_value": 1e9, "skip_value": 0},
    "progress": {"std": {"common": {"hinttimer": 1e300}, "win_pipes": {"skiptimer": -3}}}})");
  std::vector<std::string> faults;
  SaveTable read = SaveTableFrom(stored, faults);
  // Values outside the range are moved to its nearer end: 1e9 becomes 90 and 0 becomes 15 for the
  // custom settings, while the charges end at 1 and 0.
  EXPECT_EQ(read.gamemode_custom.hint_value, 90);
  EXPECT_EQ(read.gamemode_custom.skip_value, 15);
  // No currentprogress is stored above, so Current() answers for "std".
  EXPECT_EQ(read.Current().hinttimer, 1);
  EXPECT_EQ(read.Event("std", "win_pipes")->skiptimer, 0);
}

/// The game as it starts again from what is stored.
struct NextRun {
  // Only the folder is shared with the first run. The members are built in the order they are
  // declared, and that order is needed: the run refers to the engine, and the game, which the run
  // owns, is made from the run.
  explicit NextRun(const TempFolder& folder) : engine({.assets = "game", .saves = folder.path()}) {}
  engine::Engine engine;
  Run run{engine};
  Game& game = *(run.game = std::make_unique<Game>(run));
};

class ProfilesTest : public SmallGame {
 protected:
  ProfilesTest() {
    game.profiles->notice = [this](const std::string& what) { notices.push_back(what); };
  }
  // With true the player gets a table from the beginning; the tests use false to go back to a
  // player who is already known.
  void NewPlayer(const std::string& name) {
    ASSERT_TRUE(engine.profiles.Add(name));
    game.profiles->ProfileSet(name, true);
  }
  /// Files put aside, without those that are in use.
  int Aside() const {
    int count = 0;
    for (const auto& file : fs::directory_iterator(folder_.path() / "profiles")) {
      // A file put aside has "damaged" in its path, and the comparison adds 0 or 1.
      count += file.path().string().find("damaged") != std::string::npos;
    }
    return count;
  }

  List notices;
};

TEST_F(ProfilesTest, ANewPlayerStartsAtTheBeginning) {
  game.save.bonusunlock = true;
  NewPlayer("Ada");
  // The flag was set before the player existed and must not be carried over into the new table.
  EXPECT_FALSE(game.save.bonusunlock);
  const std::map<std::string, std::string> chapters = {
      {"std", "level"}, {"ext", "levelext"}, {"scr", "levelscr"}, {"sgm", "levelsgm"}};
  EXPECT_EQ(game.save.progress.size(), chapters.size());
  for (const auto& [type, chapter] : chapters) {
    EXPECT_EQ(game.save.progress[type].common.chapter, chapter);
  }
  EXPECT_EQ(game.save.achievements->flag.size(), 12u);
}

TEST_F(ProfilesTest, EveryPlayerKeepsHisOwnTable) {
  NewPlayer("Ada");
  game.save.gamemode = kHardcore;
  NewPlayer("Bo");
  EXPECT_EQ(game.save.gamemode, kCasual);
  game.save.gamemode = kAdvanced;
  game.profiles->ProfileSet("Ada", false);
  EXPECT_EQ(game.save.gamemode, kHardcore);
  // A name that isn't in the list changes nothing: the table in memory is still Ada's.
  game.profiles->ProfileSet("nobody", false);
  EXPECT_EQ(game.save.gamemode, kHardcore);

  // The flag is set in memory alone. Loading again must not replace it with the older table on
  // disk, and after Close the next run finds it there.
  game.save.bonusunlock = true;
  EXPECT_TRUE(game.profiles->Load());
  EXPECT_TRUE(game.save.bonusunlock);  // what only memory knows is kept
  engine.Close();
  NextRun next(folder_);
  EXPECT_TRUE(next.game.profiles->Load());
  EXPECT_TRUE(next.game.save.bonusunlock);
}

TEST_F(ProfilesTest, ADamagedTableIsKeptAsideAndToldOnce) {
  NewPlayer("Ada");
  // The text breaks off in the middle of a key, so nothing of it can be read as a table.
  folder_.Write("profiles/1.json", "{\"gamemode\": 2, \"prog");
  NextRun next(folder_);
  Profiles& profiles = *next.game.profiles;
  profiles.notice = [this](const std::string& what) { notices.push_back(what); };

  // As the menu loads: a repair at once, the player is told when the menu opens.
  EXPECT_FALSE(profiles.Load());
  // The repair itself tells the player nothing. The first ProfileSet afterwards does, and the
  // second stays silent because it has been told.
  profiles.BeginAnew("Ada");
  EXPECT_EQ(notices, List{});
  profiles.ProfileSet("Ada", false);
  profiles.ProfileSet("Ada", false);
  EXPECT_EQ(notices, List{"corrupt"});
  EXPECT_EQ(next.game.save.gamemode, kCasual);
  // One file, although the table was loaded, begun anew and set twice: a repaired table is not put
  // aside again.
  EXPECT_EQ(Aside(), 1);
}

TEST_F(ProfilesTest, WhatCannotBeReadOfATableIsKeptAside) {
  NewPlayer("Ada");
  // This text can be parsed, but progress has the wrong shape. The game mode 2, which is
  // kHardcore, is kept and the chapters are filled in from the beginning, while the stored table
  // is still put aside for what was lost.
  folder_.Write("profiles/1.json", R"({"gamemode": 2, "progress": "lost"})");
  NextRun next(folder_);
  next.game.profiles->notice = [this](const std::string& what) { notices.push_back(what); };
  next.game.profiles->ProfileSet("Ada", false);
  EXPECT_EQ(next.game.save.gamemode, kHardcore);
  EXPECT_EQ(next.game.save.progress["ext"].common.chapter, "levelext");
  EXPECT_EQ(notices, List{"corrupt"});
  EXPECT_EQ(Aside(), 1);
}

TEST_F(ProfilesTest, WithoutPlayersOrWithoutTheirListTheGameAsks) {
  game.profiles->ProfileSet("", false);
  EXPECT_EQ(notices, List{"new"});
  NewPlayer("Ada");
  folder_.Write("profiles/list.json", "?");
  NextRun next(folder_);
  next.game.profiles->notice = [this](const std::string& what) { notices.push_back(what); };
  // With its list unreadable the engine may have no current player, and the empty name stands for
  // that. The notice is then "corrupt" and not "new", and Ada is still found among the names.
  next.game.profiles->ProfileSet(next.engine.profiles.current().value_or(""), false);
  EXPECT_EQ(notices, (List{"new", "corrupt"}));
  EXPECT_EQ(next.engine.profiles.names(), List{"Ada"});
}

TEST_F(ProfilesTest, WhoeverPlayedSomethingUnknownPlaysTheMainStory) {
  NewPlayer("Ada");
  // Only "ext" and "scr" are resumed as stored. "sgm" goes to "std" like the unknown names,
  // although a new player has a slot for it.
  for (const auto& [stored, played] :
       {std::pair{"ext", "ext"}, {"scr", "scr"}, {"sgm", "std"}, {"stx", "std"}, {"", "std"}}) {
    folder_.Write("profiles/1.json", Value{{"currentprogress", stored}}.dump());
    NextRun next(folder_);
    ASSERT_TRUE(next.game.profiles->Load());
    EXPECT_EQ(next.game.save.currentprogress, played) << stored;
  }
}

TEST_F(ProfilesTest, AStoryStartsAnew) {
  NewPlayer("Ada");
  ProgressSlot& story = game.save.progress["std"];
  story.common = {.gamestart = true, .gamewin = true, .currentroom = "rm_hall"};
  story.events["get_rope"].done = true;
  game.save.progress["ext"].events["get_hook"].done = true;
  game.save.task_current = {{"std", "rope"}, {"ext", "hook"}};
  Achievements& achievements = *game.save.achievements;
  achievements.counter_std.ho_without_hint = 1;
  achievements.counter_ext.ho_without_hint = 2;
  achievements.counter_std.mg_without_skip = 1;
  achievements.data = {{"ho_without_hint", {{"counter", 3}}},
                       {"mg_less_1min_miss", {{"pipes", true}}}};

  // The second argument is the common part whose gamewin is to outlive the reset. It points into
  // the very slot that is being reset, so it has to be read before the slot is cleared.
  game.profiles->ProgressReset("std", &story.common);
  EXPECT_TRUE(story.common.gamewin);
  EXPECT_FALSE(story.common.gamestart || story.common.currentroom);
  EXPECT_TRUE(story.events.empty());
  EXPECT_TRUE(game.save.Event("ext", "get_hook")->done);
  EXPECT_EQ(game.save.task_current.count("std"), 0u);
  const Value empty = Value::object();
  // The counter falls from 3 to 2: the 1 that this story added is taken off and the 2 of "ext"
  // stay. The list of pipes is gone, and each of the four chapters has an empty object.
  EXPECT_EQ(achievements.data, (Value{{"std", empty},
                                      {"ext", empty},
                                      {"scr", empty},
                                      {"sgm", empty},
                                      {"ho_without_hint", {{"counter", 2}}}}));
  EXPECT_EQ(achievements.counter_std.ho_without_hint, 0);
  // The data holds no entry for mg_without_skip, so there is nothing to take off and the story's
  // own counter is left at 1.
  EXPECT_EQ(achievements.counter_std.mg_without_skip, 1);  // no streak was running
}

class FlagsTest : public SmallGame {
 protected:
  FlagsTest() {
    game.chapter.progress = "std";
    auto& events = game.save.progress["std"].events;
    // The bare subscript creates each record with nothing done. An event without a record is a
    // different case, which is reported in the log.
    for (const char* event : {"opn_shelf", "get_rope", "use_rope", "win_shelf"}) events[event];
  }
};

TEST_F(FlagsTest, MarkedTasksAreFreed) {
  Flags& flags = *game.flags;
  EXPECT_FALSE(flags.IsMarkedTask("shelf", "cup"));
  flags.InitHo("shelf");
  flags.SetMarkedTask("shelf", "cup");
  EXPECT_TRUE(flags.IsMarkedTask("shelf", "cup") && !flags.IsUnmarkedTask("shelf", "cup"));
  // Unmarking doesn't take the mark away: afterwards the task counts as both marked and unmarked.
  flags.UnmarkTask("shelf", "cup");
  EXPECT_TRUE(flags.IsMarkedTask("shelf", "cup") && flags.IsUnmarkedTask("shelf", "cup"));

  // The count goes by task, so part1 has 2. IsFindedTask also accepts the object, as "spr_c"
  // shows, and "part3" is neither.
  game.save.Event("std", "win_shelf")->found = {
      {"part1", "spr_a"}, {"part1", "spr_b"}, {"part2", "spr_c"}};
  EXPECT_EQ(flags.GetFindedTaskCount("shelf", "part1"), 2);
  EXPECT_TRUE(flags.IsFindedTask("shelf", "spr_c"));
  EXPECT_FALSE(flags.IsFindedTask("shelf", "part3"));
}

TEST_F(FlagsTest, RequirementsAreEventsAndCollectibles) {
  game.flags->SetEventDone("get_rope");
  // Cards are numbered from 1 in names and from 0 in the array, so card[2] is "card3".
  game.save.achievements.emplace().card[2] = true;
  EXPECT_TRUE(game.flags->CheckRequirements({}));
  EXPECT_TRUE(game.flags->CheckRequirements({"get_rope", "card3"}));
  const List names = {"get_rope", "use_rope", "card3", "card0", "card13", "card", "puzzle3", "x"};
  // Only get_rope and card3 are met. Names that have no number, lead to no collectible or belong
  // to no event count as not met.
  EXPECT_EQ(game.flags->CountRequirements(names), 2);
}

TEST_F(FlagsTest, PhonesReportWhatIsOpenedAndTaken) {
  game.flags->SetEventDone("get_rope");
  EXPECT_EQ(engine.services->requests.size(), 0u);
  engine.machine.platform = "ios";
  // Before the platform was "ios", setting an event done sent nothing. Now three events give two
  // requests, each with the name that follows the prefix.
  for (const char* event : {"opn_shelf", "get_rope", "use_rope"}) game.flags->SetEventDone(event);
  // ASSERT stops the test here if the number is wrong, since the next lines index both requests.
  ASSERT_EQ(engine.services->requests.size(), 2u);
  EXPECT_EQ(engine.services->requests[0].arguments, (Value{13, "shelf"}));
  EXPECT_EQ(engine.services->requests[1].arguments, (Value{16, "rope"}));

  // An event without a record counts as not done, and asking for it leaves one line in the log.
  EXPECT_FALSE(game.flags->IsEventDone("get_hook"));
  EXPECT_EQ(engine.log.Count("ERROR! You try to check unexist progress get_hook in std"), 1);
}

}  // namespace save_test
}  // namespace game
