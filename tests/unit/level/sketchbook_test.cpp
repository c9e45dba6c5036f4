/*
 * Checks where the hint of a four-page sketchbook points and which page a save opens on.
 */
#include "game/levels/level/ho_sketches/sketchbook.h"

#include <gtest/gtest.h>

namespace sketchbook_test {

using engine::Value;
using game::sketches::Sketchbook;

/// Everything is found but for those pages.
Sketchbook OpenAt(int page, const std::set<int>& unfinished) {
  Sketchbook book{.page = page, .leaf_lifted = true, .found = {}};
  for (const auto& sketch : game::sketches::kSketches) {
    if (!unfinished.contains(sketch.page)) book.found.insert(sketch.task);
  }
  return book;
}

TEST(Sketchbook, HintTakesTheShortestWayAndLeftOnATie) {
  // An unfinished sketch on the open page comes first. Otherwise the nearer page decides: from 3,
  // page 4 beats page 1, and with 2 and 4 equally near it is left. The pages don't wrap round, as
  // 1 leads to 4 by "right".
  const std::tuple<int, std::set<int>, std::string> cases[] = {
      {1, {1, 2}, "ddd"},  {2, {1, 2}, "aaa"}, {1, {4}, "right"},   {4, {1}, "left"},
      {2, {3}, "right"},   {3, {1}, "left"},   {3, {2, 4}, "left"}, {3, {1, 4}, "right"},
      {2, {1, 4}, "left"}, {2, {4}, "right"}};
  for (const auto& [page, unfinished, hint] : cases) {
    EXPECT_EQ(OpenAt(page, unfinished).Hint(), hint) << "on page " << page;
  }
  EXPECT_EQ(Sketchbook().Hint(), "leaf");
}

TEST(Sketchbook, OpensOnTheFirstPageUnlessTheSaveNamesAnother) {
  for (const Value& page : {Value(0), Value(5), Value(2.5), Value("3"), Value()}) {
    // The book stands on page 4 beforehand, so a bad page must set it to 1, not leave it alone.
    Sketchbook book = OpenAt(4, {});
    book.Load({{"page", page}});
    EXPECT_EQ(book.page, 1) << page;
  }
  Sketchbook book;
  book.Load(OpenAt(3, {}).Save());
  EXPECT_EQ(book.page, 3);
  EXPECT_TRUE(book.leaf_lifted);
}

}  // namespace sketchbook_test
