// The guide that players get, held against both stories.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <set>

#include "game/shared/interface/guide_book.h"
#include "game/shared/interface/iface.h"
#include "platform/host/folders.h"
#include "platform/structured.h"
#include "platform/xml_file.h"
#include "tools/player/figure.h"

namespace game {
namespace walk_through_test {

// The first is looked up among the assets and gets its ending there. The second is just named in
// messages, to tell which file to edit.
constexpr const char *kPath = "assets/guide/strategy_guide",
                     *kSource = "game/guide/strategy_guide.xml";

std::string Lower(std::string text) {
  // std::tolower is undefined for negative values, which a plain char can have outside ASCII,
  // hence the cast.
  for (char& sign : text) sign = char(std::tolower(static_cast<unsigned char>(sign)));
  return text;
}

/// One word of the name will do, and the singular of it: "a shard" for "Shards of a mirror".
bool Names(const std::string& text, const std::string& item) {
  static const std::set<std::string> kSmall{"a", "an", "the", "of", "to", "for", "from", "with"};
  return std::ranges::any_of(engine::Words(Lower(item)), [&](std::string word) {
    // One "s" goes before the search, so "shards" finds "shard". "glass" becomes "glas", which is
    // still found inside "glass".
    if (word.ends_with('s')) word.pop_back();
    return !kSmall.contains(word) && Lower(text).find(word) != std::string::npos;
  });
}

class WalkThroughTest : public testing::Test {
 protected:
  // The session is a member and so is complete before this body adds the player. It runs on the
  // real assets, not on a small made-up game.
  WalkThroughTest() { session.NewPlayer("Reader", 1); }

  tools::Session session{engine::AssetFolder()};
};

// The checker sees to it that the order of a chapter's list can be played.
TEST_F(WalkThroughTest, TellsEveryEventInTheOrderOfTheStoryAndNamesItsItem) {
  const Value guide =
      engine::ReadStructured(session.engine().FileOf(kPath, ".xml").string(), session.engine().log);
  std::vector<std::pair<std::string, std::string>> told;  // event, and the text of its page
  for (const Value& chapter : guide["chapters"]) {
    for (const Value& page : chapter["pages"]) {
      // A page may name several events, which then share its text, or none, which adds nothing to
      // the list.
      for (const std::string& event : engine::Words(page.value("events", ""))) {
        told.emplace_back(event, page["text"]);
      }
    }
  }

  // Set once for both chapters, so the events of "levelext" have to follow after all those of
  // "level".
  auto next = told.begin();
  for (const char* chapter : {"level", "levelext"}) {
    session.StartChapter(chapter);
    for (const std::string& event : session.game().chapter.progress_names) {
      if (event.starts_with("tutorial_")) continue;
      const std::string named = next == told.end() ? "nothing" : next->first;
      // Has to stop the test: after one gap all later events would be off by one. It also ends the
      // test when the list has run out, before the lines below read from its end.
      ASSERT_EQ(named, event) << "the \"events\" of " << kSource << " should name " << event
                              << " next, not " << named;
      const std::string item = tools::ItemName(session.game(), event);
      // An event without an item needs no mention, so the text is searched just for the others.
      EXPECT_TRUE(item.empty() || Names(next->second, item)) << event << ": no word of " << item;
      ++next;
    }
  }
  // The message is built only when the check fails, and then there is an event left to name.
  EXPECT_TRUE(next == told.end()) << kSource << " tells of " << next->first << " after the end";
}

TEST_F(WalkThroughTest, EveryPageFitsAndHasItsPictures) {
  const GuideBook book = GuideBook::Load(session.game(), kPath);
  // An entry whose chapter is not found gets page 0.
  for (const GuideBook::Entry& entry : book.toc_data) EXPECT_GT(entry.page, 0) << entry.text;

  Scene& scene = session.engine().scene;
  const Object& text = scene["txt_int_strategy_guide_page"];
  // The text has to end 40 above the buttons: with those at 600, it may reach down to 560.
  const double buttons = scene["btn_int_strategy_guide_button_toc"].pos_y - 40;
  std::set<std::filesystem::path> shown;
  int number = 0;
  for (const GuideBook::Page& page : book.pages_data) {
    // Counts up before the call, as the first page is number 1.
    session.game().iface->StrategyGuideShow(++number);
    // Measuring makes sense just for the right text, so another page on the screen ends the test.
    ASSERT_EQ(text.text, page.text);
    EXPECT_LE(text.pos_y + text.DrawnSize().h, buttons) << page.text;
    for (const std::string& image : page.images) {
      const auto file = session.engine().FileOf(image, ".jpg");
      EXPECT_FALSE(file.empty()) << image;
      shown.insert(file);
    }
  }
  // The other way round: a picture that no page uses fails too. Paths are compared by their
  // spelling, so both sides have to start from the same asset folder.
  for (const auto& file :
       std::filesystem::directory_iterator(engine::AssetFolder() / "guide/screens")) {
    EXPECT_TRUE(shown.contains(file)) << file << " is on no page";
  }
  // Comes last, to take in what loading the book and showing its pages reported.
  EXPECT_EQ(session.TakeErrors(), std::vector<std::string>());
}

}  // namespace walk_through_test
}  // namespace game
