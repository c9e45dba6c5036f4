/*
 * Checks the helpers that take object names and other texts apart and turn values into log text.
 * The tests call them with literals and compare the results, so they need no running game and pass
 * no state to one another. A part that is present but empty and a part that is absent count as
 * different answers.
 */
#include "game/shared/names.h"

#include <gtest/gtest.h>

namespace game {
namespace names_test {

using engine::Value;
using List = std::vector<std::string>;

TEST(Names, SplitAtTheFirstUnderscore) {
  EXPECT_EQ(GetObjectPrefix("inv_complex_rope"), "inv");
  EXPECT_EQ(GetObjectName("inv_complex_rope"), "complex_rope");
  EXPECT_EQ(GetObjectPrefix("_rope"), "");
  EXPECT_FALSE(GetObjectPrefix("rope") || GetObjectName("rope"));
  EXPECT_EQ(ShortName("rm_hall"), "hall");
  EXPECT_EQ(ShortName("hall"), "hall");
}

TEST(Names, EmptyPartsCount) {
  // A one-character divider found n times gives n + 1 parts, so "a__b_" with three gives four, two
  // of them empty, but the empty text gives none. The two-character divider leaves "a--b" whole.
  struct {
    const char *text, *divider;
    List parts;
  } const kCases[] = {{"", "_", {}},
                      {"_", "_", {"", ""}},
                      {"a__b_", "_", {"a", "", "b", ""}},
                      {"rm_class", "_", {"rm", "class"}},
                      {"a--b", "--", {"a--b"}},
                      {"a-b", "-", {"a", "b"}}};
  for (const auto& [text, divider, parts] : kCases) {
    EXPECT_EQ(StringDivide(text, divider), parts) << text;
  }
  EXPECT_EQ(Postfix("inv_complex_goldwatch"), "goldwatch");
  EXPECT_EQ(Prefix("inv_complex_goldwatch"), "inv");
  EXPECT_FALSE(Prefix("") || Postfix(""));
}

TEST(Names, NumberAtTheEnd) {
  EXPECT_EQ(NumberFromString("part3"), 3);
  EXPECT_EQ(NumberFromString("007"), 7);
  EXPECT_EQ(NumberFromString(1.5), 5);
  // Of eleven digits the last ten count, and 2345678901 is still more than a signed 32-bit integer
  // can hold.
  EXPECT_EQ(NumberFromString("12345678901"), 2345678901);
  EXPECT_FALSE(NumberFromString("3part"));
}

TEST(Names, KindsAndCase) {
  EXPECT_TRUE(CheckRmMgZz("mg_mosaic") && CheckRmMgZz("CURSOR_HAND"));
  EXPECT_FALSE(CheckRmMgZz("spr_mg_mosaic") || CheckRmMgZz("rm"));
  EXPECT_EQ(StringUpperFirst("rope"), "Rope");
  EXPECT_EQ(StringUpperFirst("я"), "я");
}

TEST(Names, LogTextOfValues) {
  // One text alone comes back as it is, while several values each get "; " after them. A single
  // nil behind "x" leaves just "x".
  const struct {
    std::vector<Value> values;
    const char* text;
  } kCases[] = {
      {{}, "nil"},
      {{"one text"}, "one text"},
      {{"a", 1, true}, "a; 1; true; "},
      {{"x", nullptr, "y"}, "x; nil; y; "},
      {{"x", nullptr}, "x"},
      {{{{1, 2}, {3, 4}}}, "Вывод квадратного массива:\n1; 2; \n3; 4; \n"},
      {{{{"room", "rm_hall"}, {"at", {{"x", 1}}}}},
       "\t\n\t\tat :: record of 1\t\t\n\t\t\tx => 1\n\t\troom => rm_hall"},
  };
  for (const auto& [values, text] : kCases) EXPECT_EQ(ArgsToString(values), text);
}

}  // namespace names_test
}  // namespace game
