// The data and the rules of the main chapter that need no room.

#include <map>
#include <set>

#include "game/levels/common/items.h"
#include "game/levels/level/items/runes.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/save.h"
#include "game/shared/word_lists.h"
#include "tests/unit/small_game.h"

namespace game {
namespace {

// --- the order of the story

/// Scenes and puzzles that give something for which there is no "get_" event.
const std::map<std::string, std::string> kRewards{
    {"birdpaw", "win_cellar"},           {"schoolemblem2", "win_understairs"},
    {"schoolbadge", "win_gretastory"},   {"wisp1", "win_labcabinet"},
    {"magicray", "win_schooldesk"},      {"ancientamulet", "win_sketches"},
    {"teacherspell", "win_chest"},       {"magicspindle", "win_inpiano"},
    {"efes", "win_abondenedchest"},      {"pick", "win_onship"},
    {"skeletonring", "win_ritaulstone"}, {"kingamulet", "win_figures"},
    {"chisel", "win_inboxho"},           {"dragonscales", "win_skeleton"},
    {"sword", "win_behindaltar"}};

class LevelTest : public SmallGame {
 protected:
  WordLists Lists(const std::string& name) {
    return ReadWordLists(engine, "assets/levels/level/" + name);
  }
};

TEST_F(LevelTest, NothingIsUsedBeforeThePlayerCanHaveIt) {
  std::map<std::string, List> parts;
  for (const auto& [item, events] : Lists("parts")) parts[item.substr(4)] = events;

  std::set<std::string> past;
  for (const auto& [place, events] : Lists("progress")) {
    for (const std::string& event : events) {
      if (event.starts_with("use_")) {
        const std::string item = StringDivide(event)[1];
        List sources{"get_" + item};
        if (parts.contains(item)) sources = parts[item];
        if (kRewards.contains(item)) sources = {kRewards.at(item)};
        for (const std::string& source : sources) {
          EXPECT_TRUE(past.contains(source)) << event << " before " << source;
        }
      }
      EXPECT_TRUE(past.insert(event).second) << event << " twice";
    }
  }
  EXPECT_EQ(past.size(), 564u);
}

TEST_F(LevelTest, TasksFollowTheStory) {
  List story, tasks;
  for (const auto& [place, events] : Lists("progress")) {
    story.insert(story.end(), events.begin(), events.end());
  }
  for (const auto& [task, events] : Lists("tasks")) tasks.push_back(events.front());
  ASSERT_EQ(tasks.size(), 24u);
  auto at = story.begin();
  for (const std::string& task : tasks) {
    at = std::find(at, story.end(), task);
    ASSERT_NE(at, story.end()) << task;
  }
}

// --- items that are gathered part by part

class PartsTest : public SmallGame {
 protected:
  PartsTest() {
    game.iface->WidgetAdd("int_inventory", 9);
    game.chapter.progress = game.save.currentprogress = "std";
    game.items->parts["inv_plank"] = {"get_plank1", "get_plank2", "get_plank3"};
    Make("inv_plank");
    Make("anm_plank");
    for (int part = 1; part <= 3; ++part) {
      const std::string number = std::to_string(part);
      Make("inv_plank" + number).visible = false;
      Make("spr_plank" + number, {500, 300}).AttachTo(scene.level());
      game.save.progress["std"].events["get_plank" + number];
    }
  }
  /// As a room does it. A dialogue marks the event only when the thing has changed hands.
  void Get(const std::string& number, bool done_at_once = true) {
    const std::string event = "get_plank" + number;
    if (done_at_once) game.save.progress["std"].events[event].done = true;
    game.iface->InventoryItemAdd("inv_plank", "spr_plank" + number,
                                 [this, event] { game.items->ProcessGetAll(event); });
  }
  bool Usable() { return scene["inv_plank"].candrag; }
};

TEST_F(PartsTest, OnlyTheLastPartMakesTheItemUsable) {
  Get("2");
  Pass(0.6);
  EXPECT_FALSE(Usable());
  EXPECT_EQ(scene["anm_plank"].frame, 1);
  EXPECT_TRUE(scene["inv_plank2"].visible);
  EXPECT_FALSE(scene["inv_plank1"].visible);

  // The last two come together: the first to arrive isn't enough.
  Get("1");
  Pass(0.2);
  Get("3", false);
  Pass(0.4);
  EXPECT_EQ(scene["anm_plank"].frame, 2);
  EXPECT_FALSE(Usable());
  Pass(0.2);
  EXPECT_EQ(scene["anm_plank"].frame, 3);
  EXPECT_TRUE(Usable());
}

TEST_F(PartsTest, AfterALoadItIsUsableAtOnce) {
  for (const char* number : {"1", "2", "3"}) scene[std::string("spr_plank") + number].Delete();
  for (const char* number : {"1", "2", "3"}) {
    game.save.progress["std"].events[std::string("get_plank") + number].done = true;
  }
  for (const char* number : {"1", "2", "3"}) Get(number);
  EXPECT_TRUE(Usable());
  EXPECT_EQ(scene["anm_plank"].frame, 3);
}

// --- the runes of the folder

TEST(RunesTest, TheLensShowsWhatIsNear) {
  const Runes runes({{100, 0}});
  const std::pair<double, double> kCases[] = {{0, 1}, {40, 1}, {80, 0.5}, {120, 0}, {300, 0}};
  for (const auto& [distance, alpha] : kCases) {
    EXPECT_DOUBLE_EQ(runes.Alpha(0, Point{100 + distance, 0}), alpha) << distance;
  }
  EXPECT_EQ(runes.Alpha(0, std::nullopt), 0);
}

TEST(RunesTest, AFindNeedsASteadyHand) {
  Runes runes({{0, 0}, {50, 0}, {0, 200}});
  EXPECT_EQ(runes.Find({0, 155}), std::nullopt);
  EXPECT_EQ(runes.Find({0, 156}), 2u);
  EXPECT_EQ(runes.Find({0, 156}), std::nullopt);
  EXPECT_EQ(runes.Alpha(2, std::nullopt), 1);
  EXPECT_EQ(runes.Find({25, 0}), 0u);  // of two the first, then the other
  EXPECT_FALSE(runes.IsWon());
  EXPECT_EQ(runes.Find({25, 0}), 1u);
  EXPECT_TRUE(runes.IsWon());
}

}  // namespace
}  // namespace game
