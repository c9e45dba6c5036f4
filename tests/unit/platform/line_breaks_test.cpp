#include "platform/line_breaks.h"

#include <gtest/gtest.h>

namespace engine {
namespace line_breaks_test {

/// As in a font whose letters are all one wide.
std::string Broken(const std::string& text, double width, bool centred) {
  std::string lines;
  for (const auto& [begin, end] : BreakLines(
           text, width, centred, [](const std::string& words) { return double(words.size()); })) {
    lines += (lines.empty() ? "" : "|") + text.substr(begin, end - begin);
  }
  return lines;
}

TEST(LineBreaksTest, NothingIsTornOffWhereThereIsRoom) {
  const struct {
    const char* text;
    double width;
    bool centred;
    const char* lines;
  } cases[] = {
      {"One line is enough.", 19, true, "One line is enough."},
      {"One line is enough.", 0, true, "One line is enough."},
      // neither an end nor a beginning stands alone
      {"He may stay where he likes best of all.", 35, false,
       "He may stay where he likes|best of all."},
      {"My hand slipped on the wet paint. No, I let go of it.", 38, false,
       "My hand slipped on the wet paint.|No, I let go of it."},
      // a whole sentence isn't torn, however short it is
      {"A visitor comes at midnight. Stay! Nobody is counted here.", 34, false,
       "A visitor comes at midnight. Stay!|Nobody is counted here."},
      {"A lamp burns in each of the four towers tonight", 40, true,
       "A lamp burns in each of|the four towers tonight"},
      {"She has something to tell you. Click her to listen.", 44, true,
       "She has something to tell you.|Click her to listen."},
      {"Drag the owl up ×2 and open the box (A).", 17, false,
       "Drag the owl|up ×2 and open|the box (A)."},
      // never a line more for it
      {"aaaa bbbb. No cccc dddddd", 13, false, "aaaa bbbb. No|cccc dddddd"},
      {"a Donaudampfschifffahrt b", 10, true, "a|Donaudampfschifffahrt|b"},
  };
  for (const auto& [text, width, centred, lines] : cases) {
    EXPECT_EQ(Broken(text, width, centred), lines);
  }
}

}  // namespace line_breaks_test
}  // namespace engine
