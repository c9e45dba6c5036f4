/*
 * Checks how text gets from files to what is shown: tables of strings are loaded from folders,
 * patterns are filled with parameters and split into lines and coloured parts, and UTF-8 is
 * counted, cut, re-cased and filtered. Settings read from a config file are tested too. The
 * loading tests write small files into a temporary folder, so each states its own input, and they
 * count log lines to pin down which faults are reported.
 */
#include "platform/strings.h"

#include <gtest/gtest.h>

#include "platform/config.h"
#include "platform/log.h"
#include "tools/player/temp_folder.h"

namespace engine {
namespace strings_test {

/// Lines parted by "|", colours as "<r g b:text>".
std::string Shown(const Strings::Lines& lines) {
  // Plain parts get no border, so two plain neighbours look like one here. An empty last line
  // shows only as its bar: "one\ntwo\n" gives "one|two|".
  std::ostringstream shown;
  for (size_t i = 0; i < lines.size(); ++i) {
    if (i > 0) shown << "|";
    for (const TextPart& part : lines[i]) {
      if (part.coloured) shown << "<" << part.r << " " << part.g << " " << part.b << ":";
      shown << part.text << (part.coloured ? ">" : "");
    }
  }
  return shown.str();
}

TEST(Strings, MarksOfThePatternCountAndThoseOfParametersDont) {
  // Parameter 2 looks like a colour mark and 3 like a placeholder; in running text both must come
  // out as written, though the line break in 3 still parts lines. There is no parameter 5, so
  // "{5}" stays.
  const std::array<std::string, 5> params = {"0.5", "1", "{color 1 0 0}", "{0}\nBo", ""};
  const std::pair<const char*, const char*> cases[] = {
      {"plain", "plain"},
      {"one\ntwo\n", "one|two|"},
      {"{0} of {1}{4}", "0.5 of 1"},
      {"Hello {2}{3}!", "Hello {color 1 0 0}{0}|Bo!"},
      {"a {color 1 0 0.5}b\nc{/color} d", "a <1 0 0.5:b>|<1 0 0.5:c> d"},
      {"{color {0} {1} 0}x{/color}", "<0.5 1 0:x>"},
      {"{color 1 0 0}a{color 0 0 1}b{/color}c{/color}d{/color}e", "<1 0 0:a><0 0 1:b><1 0 0:c>de"},
      {"{color {2} 0 0}x", "<1 0 0:x>"},
      {"{5} {color red}x {color 1 0} {", "{5} {color red}x {color 1 0} {"},
      {"", ""},
  };
  for (const auto& [pattern, shown] : cases) {
    EXPECT_EQ(Shown(Strings::Format(pattern, params)), shown) << pattern;
  }
  EXPECT_EQ(Shown(Strings::Raw("{0}\n{color 1 1 1}")), "{0}|{color 1 1 1}");
}

TEST(Strings, TablesOfAllFoldersAddUpAndTheLastKeyWins) {
  TempFolder folder;
  // An indented line continues the value above it, even after a blank line and even if it holds an
  // equals sign, hence "one two bye = no".
  folder.Write("strings.en.txt",
               "\xEF\xBB\xBF# greetings\nhello = Hello\\n{0}\r\nlong = one\n  two\n\n bye = no\n");
  folder.Write("levels/yard/strings.en.txt", "sign = a = b # c\nno text\n= x\nempty =\n");
  folder.Write("strings.de.txt", "hello = Hallo\n");
  folder.Write("strings_more.en.txt", "hello = Hi\n");
  Log log;
  Strings strings;
  ASSERT_TRUE(strings.Load(folder.path() / "strings", log));
  EXPECT_EQ(strings.Find("hello"), "Hello\n{0}");
  EXPECT_EQ(strings.Find("long"), "one two bye = no");
  EXPECT_EQ(strings.Find("sign"), "a = b # c");
  EXPECT_EQ(strings.Find("empty"), "");
  EXPECT_EQ(strings.Find("missing"), "missing");
  EXPECT_FALSE(strings.Has("missing"));
  EXPECT_EQ(log.lines().size(), 2u);
  EXPECT_EQ(log.Count("levels/yard/strings.en.txt:2: "), 1);
  EXPECT_EQ(log.Count("levels/yard/strings.en.txt:3: "), 1);

  EXPECT_TRUE(strings.Load(folder.path() / "strings_more", log));
  EXPECT_EQ(strings.Find("hello"), "Hi");
  strings.language = "fr";
  // A failed load leaves the earlier entries in place.
  EXPECT_FALSE(strings.Load(folder.path() / "strings", log));
  EXPECT_EQ(strings.Find("hello"), "Hi");
}

TEST(Strings, TextsAreCutByCodePoint) {
  // Eight code points: the stray byte \xFF counts as one, so "!" has index 7.
  const std::string text = "Żółw 🐢\xFF!";
  EXPECT_EQ(Length(text), 8u);
  EXPECT_EQ(Cut(text, 1, 2), "ół");
  EXPECT_EQ(Cut(text, 5, 1), "🐢");
  EXPECT_EQ(Cut(text, 7, 99), "!");
  EXPECT_EQ(Cut(text, 99, 1), "");
  EXPECT_EQ(UpperCase("żółw\xFF"), "ŻÓŁW\xFF");
  EXPECT_EQ(LowerCase("ŻÓŁW"), "żółw");
  EXPECT_EQ(Valid("a\tb\x01\xFF\xC3(\xED\xA0\x80ż\n"), "ab(ż");
}

TEST(Config, GivesTextsAndNumbersWithDefaults) {
  TempFolder folder;
  Log log;
  Config config;
  EXPECT_FALSE(config.Load((folder.path() / "none.txt").string(), log));
  ASSERT_TRUE(config.Load(
      folder.Write("config.txt", " server.host = example.org:80\ncasual.hint = 12.5\nname = x1\n"),
      log));
  EXPECT_EQ(config.Text("server.host"), "example.org:80");
  EXPECT_EQ(config.Text("none"), "");
  EXPECT_EQ(config.Number("casual.hint", 60), 12.5);
  EXPECT_EQ(config.Number("adv.hint", 60), 60);
  EXPECT_EQ(log.Count("config.txt"), 0);
  // A text that is no number gives the default and a log line; a missing key gives the default
  // silently.
  EXPECT_EQ(config.Number("name", 7), 7);
  EXPECT_EQ(log.Count("config.txt:3: name must be a number"), 1);
}

}  // namespace strings_test
}  // namespace engine
