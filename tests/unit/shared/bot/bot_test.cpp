/*
 * Lets the bot play the game's chapters and checks how far it gets, what it presses, what it logs
 * and when it stops. A test puts its settings into the config and then loads a chapter, from its
 * beginning or at a given event. The bot is started by a call, by its key or by a setting, and
 * game time passes frame by frame until a condition holds or its seconds are over. The log lines
 * caught on the way are the main evidence, next to the progress flags and squares that count their
 * presses.
 */
#include "game/shared/cheater/bot/bot.h"

#include <gtest/gtest.h>

#include <ranges>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/interface/iface.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace bot_test {

using game::bot::Bot;
using Lines = std::vector<std::string>;

class BotTest : public testing::Test {
 protected:
  using Config = std::map<std::string, std::string>;

  /// The bot reads its settings when a chapter is loaded.
  void Load(const std::string& chapter, const Config& config = {}) {
    session_.NewPlayer("Bot", 0);
    Reload(chapter, config);
  }

  // The chapter is started twice: StartAt() brings the story to the event, and Reload() then loads
  // it again so that the bot reads the settings.
  void LoadAt(const std::string& event, const Config& config = {}) {
    session_.StartAt("level", event);
    Reload("level", config);
  }

  // Sets the given settings and takes none back, and log_ keeps the lines of earlier loads. A test
  // that loads twice has to reckon with both.
  void Reload(const std::string& chapter, const Config& config) {
    for (const auto& [name, value] : config) engine().config.Set("bot." + name, value);
    engine().log.sink = [this](const std::string& line) { log_.push_back(line); };
    session_.StartChapter(chapter);
    session_.hand().Wait(0.25);
  }

  /// False when it doesn't come about in so many seconds of the game.
  bool Until(double seconds, const std::function<bool()>& holds) {
    const double end = engine().timeline.now() + seconds;
    while (!holds() && !engine().quitting() && engine().timeline.now() < end)
      session_.hand().Step();
    // Asked once more after the loop, so a condition that comes true in the very last frame still
    // counts.
    return holds();
  }

  // The chapter's name is checked first, because the bot may pass through the menu on its way and
  // no event is asked about there.
  bool UntilDone(const std::string& event, double seconds = 900) {
    return Until(seconds,
                 [&] { return game().chapter.name != "menu" && game().flags->Done(event); });
  }

  // Looks through the whole log, so a stop from before the call makes it true at once.
  bool UntilStopped() {
    return Until(900, [this] { return !Logged("BotLog: BotStop").empty(); });
  }

  // One exact line about the map is left out of every result, so it never counts as trouble.
  Lines Logged(const std::string& part) const {
    Lines lines;
    std::ranges::copy_if(log_, std::back_inserter(lines), [&](const std::string& line) {
      return line.find(part) != std::string::npos && line != "ERROR: Map Not Have Tasks !";
    });
    return lines;
  }

  void ExpectNoTrouble() {
    EXPECT_EQ(Logged("ERROR"), Lines{});
    // The last 80 lines in their own order: the log is walked backward and each line is put in
    // front. They are printed only if the bot skipped a step.
    std::string last;
    for (const std::string& line : log_ | std::views::reverse | std::views::take(80))
      last.insert(0, line + "\n");
    EXPECT_EQ(Logged("BotStepSkip"), Lines{}) << last;
    // The words are Russian for "failed to".
    EXPECT_EQ(Logged("не удалось"), Lines{});
    EXPECT_EQ(session_.TakeFault(), std::nullopt);
  }

  void ExpectTheWholeStory() {
    EXPECT_TRUE(Until(40000, [this] { return engine().quitting(); }));
    ExpectNoTrouble();
    EXPECT_EQ(game().rooms->GetCurrent(), "rm_credits");
    // A copy, from which the events that are done are struck out, so a failure prints just those
    // that were left.
    Lines left = game().chapter.progress_names;
    std::erase_if(left, [this](const std::string& event) { return game().flags->Done(event); });
    EXPECT_EQ(left, Lines{});
  }

  game::Game& game() { return session_.game(); }
  engine::Engine& engine() { return session_.engine(); }
  // A cast to a reference throws std::bad_cast if the module is of another type.
  Bot& bot() { return dynamic_cast<Bot&>(*engine().modules.Find("botcontroller")); }

  /// A square above everything else that counts its presses.
  engine::Object& Square(const std::string& name, engine::Point at, double side) {
    engine::Object& square = engine().scene.Create(name, engine::Kind::kGroup);
    square.AttachTo(engine().scene.screen());
    square.pos_x = at.x;
    square.pos_y = at.y;
    // The rectangle is centred on the object's position: with {500, 300} and a side of 50 it
    // reaches from 475 to 525 across and from 275 to 325 down.
    square.SetInputRect({-side / 2, -side / 2, side, side});
    square.on_press = [this, name](const engine::Pointer&) { ++presses_[name]; };
    return square;
  }

  // Built before the session and destroyed after it, because the log sink writes here for as long
  // as the session lives.
  Lines log_;
  std::map<std::string, int> presses_;
  tools::Session session_{engine::AssetFolder()};
};

TEST_F(BotTest, PlaysTheWholeStoryFromTheMenu) {
  // Nothing here calls BotTryStartStop(): with this setting the bot sets off by itself.
  Load("menu", {{"start", "1"}});
  ExpectTheWholeStory();
}

TEST_F(BotTest, FindsEveryWayOnFootAndSkipsEveryScene) {
  Load("menu", {{"start", "1"}, {"hint_on_step", "false"}, {"all_objs_touch", "0"}});
  ExpectTheWholeStory();
  EXPECT_EQ(Logged("[ H ]"), Lines{});
}

TEST_F(BotTest, GoesOnIntoTheBonusChapterWhenAsked) {
  LoadAt("clk_outro3", {{"auto_bonus", "true"}});
  bot().BotTryStartStop();
  EXPECT_TRUE(Until(900, [this] { return game().chapter.name == "levelext"; }));
  EXPECT_EQ(Logged("BotStop"), Lines{});
  EXPECT_EQ(engine().time_factor, 1);  // there it waits for its key
}

TEST_F(BotTest, PlaysTheWholeSecondStory) {
  Load("levelext", {{"start", "1"}});
  ExpectTheWholeStory();
}

TEST_F(BotTest, AsksTheGamesHandlersBeforeItStopsAndRestartsItsChapter) {
  LoadAt("get_scissors", {{"game_prg_repiats_count", "3"}, {"game_lock_check_max", "3"}});
  session_.hand().Wait(3);
  const std::string event = *bot().BotGetNextProgresName();
  // Returns true but does nothing, so the story stays at this event and the handler for being
  // stuck gets its turn.
  bot().AddActionHandler(event, [] { return true; });
  bot().AddStackHandler(event, [this] {
    // Only the first call locks the game. The lock handler has to open it again, or the second
    // call that the test waits for would never come.
    if (bot().BotClickCounter("stuck") == 1) game().locks->Lock(true);
    return true;
  });
  bot().AddLockHandler(event, [this] {
    bot().BotClickCounter("locked");
    game().locks->Lock(false);
    return true;
  });
  bot().BotTryStartStop();
  // With false the counter is read without being raised, so it can be asked in every frame.
  EXPECT_TRUE(Until(100, [this] { return bot().BotClickCounter("stuck", false) == 2; }));
  EXPECT_EQ(bot().BotClickCounter("locked", false), 1);
  EXPECT_EQ(Logged("BotStop"), Lines{});

  // The chapter has the same name before and after a restart, so this square, which belongs to no
  // chapter, shows by its absence that the scene was built anew.
  Square("obj_square", {500, 300}, 50);
  bot().BotRestartCurrentLevel();
  EXPECT_TRUE(Until(5, [this] { return !engine().scene.Exists("obj_square"); }));
  EXPECT_EQ(game().chapter.name, "level");
  EXPECT_EQ(Logged("BotLog: BotStop").size(), 1u);
}

TEST_F(BotTest, DragsFromPointToPoint) {
  LoadAt("get_scissors");
  engine::Object& item = Square("obj_held", {300, 300}, 40);
  item.candrag = item.realdrag = true;
  std::optional<engine::Point> dropped;
  item.on_drop = [&](const engine::Pointer&) { dropped = item.ScenePosition(); };
  // The item is taken ten points off its position and let go at {700, 200}, where its own position
  // has to end up, without that offset.
  bot().BotMouseDragDrop({310, 310}, {700, 200});
  session_.hand().Wait(0.7);
  EXPECT_EQ(dropped, (engine::Point{700, 200}));
}

TEST_F(BotTest, OpensTheMapOnItsWay) {
  LoadAt("get_goldruler", {{"hint_on_step", "false"}, {"map_open", "1"}, {"all_objs_touch", "0"}});
  int maps = 0;
  const auto counter =
      engine().messages.Subscribe("Event_ButtonMap_Click", [&](engine::Value&) { ++maps; });
  bot().BotTryStartStop();
  EXPECT_TRUE(UntilDone("use_coin_bookshelves"));
  EXPECT_GT(maps, 5);
  ExpectNoTrouble();
}

// A part of a story: its chapter, the event where it starts and the one that must be done at its
// end. Each stretch ends with the event that begins the next one of its chapter, so no gap is left
// between them.
struct Stretch {
  const char *chapter, *first, *last;
};
// GoogleTest finds this function by the namespace of its argument, so it has to stay next to
// Stretch. Without it a failure would print the bytes of the struct.
void PrintTo(const Stretch& stretch, std::ostream* out) { *out << stretch.first; }

/// Both stories, in stretches that can run side by side.
class BotWithForcedQuits : public BotTest, public testing::WithParamInterface<Stretch> {};

TEST_P(BotWithForcedQuits, GetsThrough) {
  const auto [chapter, first, last] = GetParam();
  session_.StartAt(chapter, first);
  Reload(chapter, {{"force_quit", "1"}, {"all_objs_touch", "0"}, {"hint_on_step", "false"}});
  bot().BotTryStartStop();
  EXPECT_TRUE(UntilDone(last, 20000));
  ExpectNoTrouble();
}

INSTANTIATE_TEST_SUITE_P(Stories, BotWithForcedQuits,
                         testing::Values(Stretch{"level", "opn_entrypoint", "opn_teacheroffice"},
                                         Stretch{"level", "opn_teacheroffice", "opn_behindpicture"},
                                         Stretch{"level", "opn_behindpicture", "opn_antechamber"},
                                         Stretch{"level", "opn_antechamber", "opn_kingroom"},
                                         Stretch{"level", "opn_kingroom", "clk_outro3"},
                                         Stretch{"levelext", "opn_entrypointext",
                                                 "opn_laboratoryext"},
                                         Stretch{"levelext", "opn_laboratoryext", "clk_outroext"}));

TEST_F(BotTest, ComesBackFromForcedQuitsAndLeavesNoRecord) {
  LoadAt("get_scissors", {{"force_quit", "2"}, {"all_objs_touch", "0"}});
  bot().BotTryStartStop();
  std::map<std::string, double> quits;
  EXPECT_TRUE(Until(900, [&] {
    // The record names one event at a time, so it is read after every frame and the map keeps the
    // last count seen for each event.
    const engine::Value& quit = engine::Field(game().save.more["bot"], "force_quit");
    if (quit.is_object()) quits[quit["prg"].get<std::string>()] = quit["count"].get<double>();
    return quits.contains("get_whistle");
  }));
  EXPECT_EQ(quits["get_scissors"], 1);             // done at once, and still done after the load
  EXPECT_EQ(quits["use_scissors_lumberroom"], 2);  // cut off twice, then played
  // The condition never holds, so this is a plain wait of five seconds, cut short only if the
  // program quits.
  Until(5, [] { return false; });
  bot().BotStop();
  ExpectNoTrouble();
  Reload("level", {});
  EXPECT_EQ(game().save.more["bot"], engine::Value::object());
}

TEST_F(BotTest, KeyBStartsAndStopsAndAStaleStepDoesNothing) {
  LoadAt("get_scissors", {{"speed", "3"}, {"step_wait", "long"}});
  EXPECT_EQ(Logged("WARNING: bot.step_wait").size(), 1u);
  int steps = 0;
  // Counts its calls and always returns true.
  bot().AddForceHandler(*bot().BotGetNextProgresName(), [&] { return ++steps > 0; });
  session_.hand().Wait(3);
  // Start, stop and start again: an odd number of presses leaves the bot running, with a step of
  // the first start possibly still waiting.
  for (int press = 0; press < 3; ++press) engine().Key('B');
  EXPECT_EQ(engine().time_factor, 3);
  steps = 0;
  // Steps are 1.4 s apart and 6.3 s pass, so the fourth comes at 5.6 s and a fifth would come at
  // 7. A leftover step of the first start would raise the count.
  Until(1.4 * 4.5, [] { return false; });
  EXPECT_EQ(steps, 4);

  engine::Object& square = Square("obj_square", {500, 300}, 50);
  // While the bot runs, a drag begun from outside is refused; after the stop below the same call
  // succeeds.
  engine().input.StartDrag(square);
  EXPECT_EQ(engine().input.dragged(), nullptr);
  for (int twice = 0; twice < 2; ++twice) game().LogTrace({"an error and a warning"});
  engine().Key('B');
  EXPECT_EQ(engine().time_factor, 1);
  engine().input.StartDrag(square);
  EXPECT_EQ(engine().input.dragged(), &square);
  const std::string summary = Logged("BotAddedLogs").back();
  // The first and the last place of the text differ only if the summary holds it at least twice.
  EXPECT_NE(summary.find("an error"), summary.rfind("an error"));  // in both lists
}

TEST_F(BotTest, EntersTheCasketAndIsContentWithAHintThatOffersATrip) {
  Load("workshop");
  engine().Key(118);  // F7: the parlour
  session_.hand().Wait(3);
  bot().BotTryStartStop();
  EXPECT_TRUE(UntilDone("clk_casketlid"));
  EXPECT_TRUE(Until(10, [this] { return !game().sparkle->dialog.empty(); }));
  EXPECT_EQ(Logged("ERROR"), Lines{});
}

TEST_F(BotTest, AsksForNoHintInAModeWithoutThem) {
  // Load() would create the player with mode 0, so its two steps are done here by hand.
  session_.NewPlayer("Bot", game::kHardcore);
  Reload("level", {{"all_objs_touch", "0"}});
  bot().BotTryStartStop();
  EXPECT_TRUE(UntilDone("get_scissors"));
  EXPECT_EQ(Logged("ERROR"), Lines{});
}

TEST_F(BotTest, RefusesToStartInTheMenu) {
  Load("menu");
  bot().BotTryStartStop();
  EXPECT_EQ(engine().time_factor, 1);
  EXPECT_EQ(Logged("no story to play").size(), 1u);
}

TEST_F(BotTest, StopsWhenTheGameStaysLockedAndNamesItsLastEvent) {
  LoadAt("get_scissors", {{"all_objs_touch", "0"}});
  bot().BotTryStartStop();
  EXPECT_TRUE(UntilDone("get_scissors"));
  Reload("menu", {});
  Reload("level", {{"game_lock_check_max", "3"}});
  session_.hand().Wait(3);
  game().locks->Lock(true);
  bot().BotTryStartStop();
  EXPECT_TRUE(UntilStopped());
  EXPECT_EQ(Logged("BOT_GAME_LOCK_CHECK_MAX").size(), 1u);
  // The Russian words mean "the last progress done", followed by the event's name.
  EXPECT_EQ(Logged("последний выполненный прогресс get_scissors").size(), 1u);
}

TEST_F(BotTest, GivesUpWhereItIsStuckUnlessItMaySkip) {
  // The clicker setting makes the bot wait at this event instead of acting, so it can't be done
  // without a skip.
  Config config{
      {"clicker.get_scissors", "wait"}, {"game_prg_repiats_count", "5"}, {"all_objs_touch", "0"}};
  LoadAt("get_scissors", config);
  bot().BotTryStartStop();
  EXPECT_TRUE(UntilStopped());
  EXPECT_EQ(Logged("from config >> get_scissors").size(), 1u);
  EXPECT_FALSE(game().flags->Done("get_scissors"));

  config["allow_skip"] = "true";
  Reload("level", config);
  bot().BotTryStartStop();
  // The stop of the first run is still in the log and UntilStopped() would be true at once, so the
  // event itself is waited for.
  EXPECT_TRUE(UntilDone("get_scissors"));
  EXPECT_TRUE(game().iface->InventoryHas("inv_scissors"));
}

TEST_F(BotTest, EntersANestedZoneAndTriesItsSkipOnce) {
  LoadAt("clk_combination", {{"all_objs_touch", "0"}});
  game().flags->SetEventDone("clk_combination");  // without its handlers, so the gate stays
  // Turns the next event into a puzzle inside a nested zone and replaces its skip by a counter. As
  // that skip completes nothing, the bot has to stop after a single try.
  game::HintRecord& hint = *game().hints->Find("get_combination");
  hint.type = game::HintType::kWin;
  hint.subzz = "zz_microscopeszoom";
  int skips = 0;
  game().zones->Hooks(hint.subzz)->Skip = [&skips] { ++skips; };
  bot().BotTryStartStop();
  EXPECT_TRUE(UntilStopped());
  EXPECT_EQ(skips, 1);
  EXPECT_EQ(Logged("vмг get_combination").size(), 1u);
}

TEST_F(BotTest, GivesUpOnAPuzzleWhereThereIsNoneToSkip) {
  LoadAt("get_scissors", {{"all_objs_touch", "0"}});
  *game().hints->Find("get_scissors") = {.type = game::HintType::kWin, .room = "rm_entrypoint"};
  // The hint now holds only a type and a room, so the bot is sent to a puzzle for which no zone is
  // named.
  bot().BotTryStartStop();
  EXPECT_TRUE(UntilStopped());
  EXPECT_GE(Logged("мг0 get_scissors").size(), 1u);
}

TEST_F(BotTest, LeavesAPuzzleToAPersonWhenAsked) {
  LoadAt("win_lattice", {{"stop_on_mg", "true"}});
  bot().BotTryStartStop();
  EXPECT_TRUE(UntilStopped());
  EXPECT_FALSE(game().flags->Done("win_lattice"));
  session_.hand().Wait(1);
  ExpectNoTrouble();
}

TEST_F(BotTest, TriesHarderAndHarderOnACoveredObject) {
  LoadAt("get_scissors");
  Square("spr_thing", {500, 300}, 100);
  Square("gfx_thing", {700, 300}, 20);
  Square("obj_cover", {500, 300}, 40);
  // Each row is what one more call presses. The cover hides the middle of spr_thing and leaves a
  // rim of 30 on each side. Three tries hit the cover, the fourth presses gfx_thing, the fifth
  // both the cover and the thing, and the sixth the thing alone. The seventh presses nothing and
  // returns false.
  const std::map<std::string, int> expected[] = {{{"obj_cover", 1}},
                                                 {{"obj_cover", 1}},
                                                 {{"obj_cover", 1}},
                                                 {{"gfx_thing", 1}},
                                                 {{"obj_cover", 1}, {"spr_thing", 1}},
                                                 {{"spr_thing", 1}},
                                                 {}};
  for (const auto& presses : expected) {
    presses_.clear();
    EXPECT_EQ(bot().BotTryObjClick("spr_thing"), !presses.empty());
    session_.hand().Step();
    EXPECT_EQ(presses_, presses);
  }
}

TEST_F(BotTest, DropsWhatIsHeldAndWhatSticksExactlyOnItsPlace) {
  LoadAt("get_scissors");
  Square("obj_place", {700, 200}, 10);
  // Tried with realdrag on and off: the times and places must be the same for both.
  for (const bool held : {true, false}) {
    engine::Object& item = Square(held ? "obj_held" : "obj_sticky", {300, 300}, 40);
    item.candrag = item.draghome = true;
    item.realdrag = held;
    std::optional<engine::Point> dropped;
    item.on_drop = [&](const engine::Pointer&) { dropped = item.ScenePosition(); };
    bool ended = false;
    EXPECT_TRUE(bot().BotTryObjUse(item.name(), "obj_place", [&] { ended = true; }));
    // At 0.6 s the item hasn't been dropped yet, and at 0.7 s it has and is back at {300, 300}.
    // That is why on_drop notes the place at the moment of the drop.
    session_.hand().Wait(0.6);
    EXPECT_FALSE(dropped || ended);
    session_.hand().Wait(0.1);
    EXPECT_TRUE(ended);
    EXPECT_EQ(dropped, (engine::Point{700, 200}));
    EXPECT_EQ(item.ScenePosition(), (engine::Point{300, 300}));
  }
}

}  // namespace bot_test
