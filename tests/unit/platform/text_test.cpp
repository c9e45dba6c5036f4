/*
 * Lays out and draws texts with real font files and checks sizes, line breaks, alignment, colours
 * and scripts. The fixture holds one text object; a test changes its fields and asks the
 * typesetter again, so the checks also show that no stale layout comes back. Widths are mostly
 * compared with one another or with a range, since exact pixels depend on the fonts.
 */
#include "platform/text.h"

#include <SDL_surface.h>
#include <gtest/gtest.h>

#include <set>

#include "platform/assets.h"
#include "platform/log.h"
#include "platform/scene.h"
#include "tools/player/temp_folder.h"

namespace engine {
namespace text_test {

class TextTest : public testing::Test {
 protected:
  void SetUp() override {
    // The fonts are looked up beside the running test program, so the working directory does not
    // matter; /proc/self/exe ties this to Linux.
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    for (const std::string font : {"ptserif", "spare_1", "spare_2"}) {
      assets_.fonts["assets/fonts/" + font] =
          program.parent_path() / "assets/fonts" / (font + ".ttf");
    }
    // With this set the text is shown as it stands; tests that want it looked up in strings_ turn
    // it off.
    text_.disprawtext = true;
  }
  Size Measured(const std::string& text) {
    text_.text = text;
    return typesetter_.LayoutOf(text_).size;
  }
  /// Each line's text.
  std::vector<std::string> Lines() {
    std::vector<std::string> lines;
    // No piece is expected at -1, so the first one opens a line; without that, back() would be
    // called on an empty list.
    double y = -1;
    for (const auto& piece : typesetter_.LayoutOf(text_).pieces) {
      if (piece.at.y != y) lines.emplace_back();
      y = piece.at.y;
      lines.back() += piece.part.text;
    }
    return lines;
  }

  // The order matters: timeline_, scene_, typesetter_ and text_ are each built from members
  // declared above them.
  Log log_;
  Assets assets_;
  Strings strings_;
  Timeline timeline_{log_};
  Scene scene_{log_, timeline_, assets_};
  Typesetter typesetter_{strings_, assets_, log_};
  Object& text_ = scene_.Create("txt_test", Kind::kText);
};

TEST_F(TextTest, SizeFollowsEveryChangeAtOnce) {
  const Size one = Measured("The lamp");
  EXPECT_GT(one.w, 60);
  EXPECT_LT(one.w, 110);
  EXPECT_GT(one.h, 22);
  EXPECT_GT(Measured("The lamp is out").w, one.w);
  EXPECT_EQ(Measured("The lamp\nThe lamp"), (Size{one.w, 2 * one.h}));
  EXPECT_EQ(Measured(""), Size{});

  Measured("The lamp");
  text_.fontsize = 44;
  EXPECT_NEAR(typesetter_.LayoutOf(text_).size.w, 2 * one.w, 2);

  text_.fontsize = 22;
  text_.disprawtext = false;
  text_.text = "str_lamp";
  text_.param0 = "lamp";
  const Size key = typesetter_.LayoutOf(text_).size;  // no such key yet: shown itself
  // Loading a table changes what the key yields although no field of the object changes, and the
  // layout has to follow that as well.
  TempFolder folder;
  folder.Write("strings.en.txt", "str_lamp = The {0}\n");
  strings_.Load(folder.path() / "strings", log_);
  EXPECT_NE(typesetter_.LayoutOf(text_).size, key);
  EXPECT_NEAR(typesetter_.LayoutOf(text_).size.w, one.w, 1.01);
  text_.param0 = "lamp of the harbour";
  EXPECT_GT(typesetter_.LayoutOf(text_).size.w, 2 * one.w);
}

TEST_F(TextTest, WrapsAtBlanksAndAligns) {
  // The limit is the wider of the two longest lines expected, so each just fits. Blanks at a break
  // vanish, while the two inside "when  the" stay.
  text_.max_width = std::max(Measured("The lamp went").w, Measured("out when  the").w);
  EXPECT_LE(Measured("The lamp went out when  the wind turned").w, text_.max_width);
  EXPECT_EQ(Lines(), (std::vector<std::string>{"The lamp went", "out when  the", "wind turned"}));
  // A word wider than the limit is not split but gets a line of its own.
  Measured("a Donaudampfschifffahrtsgesellschaft b");
  EXPECT_EQ(Lines(), (std::vector<std::string>{"a", "Donaudampfschifffahrtsgesellschaft", "b"}));

  const auto left = [&](double align) {
    text_.align = align;
    return typesetter_.LayoutOf(text_).pieces[0].at.x;
  };
  // Align 2 moves the first line by the whole free room, 1 by half of it and 0 not at all.
  const double room = left(2);
  EXPECT_GT(room, 100);
  EXPECT_EQ(left(0), 0);
  EXPECT_EQ(left(1), room / 2);
}

TEST_F(TextTest, WordsInColourStandWhereTheyWouldInOneColour) {
  TempFolder folder;
  // Twenty rounds give 40 pieces. If each were rounded to whole pixels by itself, the errors would
  // add up along the row and show at the last piece.
  std::string line = "str_row =", plain;
  for (int i = 0; i < 20; ++i) {
    line += " {color 1 0 0}ill{/color} all";
    plain += i == 0 ? "ill all" : " ill all";
  }
  folder.Write("strings.en.txt", line + "\n");
  strings_.Load(folder.path() / "strings", log_);
  const Size size = Measured(plain);
  text_.disprawtext = false;
  text_.text = "str_row";
  const auto& row = typesetter_.LayoutOf(text_);
  EXPECT_EQ(row.size, size);
  ASSERT_EQ(row.pieces.size(), 40u);
  // Copied before Measured lays out the same object anew, which may change what row refers to.
  const double last = row.pieces.back().at.x;
  text_.disprawtext = true;
  EXPECT_NEAR(last + Measured(" all").w, size.w, 1.5);
}

TEST_F(TextTest, ATypedNameNeverActsAsMark) {
  text_.disprawtext = false;
  text_.param0 = "x";
  // This is no key of the table, so it is shown itself, and neither the placeholder nor the colour
  // mark in it takes effect.
  Measured("{0}{color 1 0 0}");
  EXPECT_EQ(Lines(), (std::vector<std::string>{"{0}{color 1 0 0}"}));
}

TEST_F(TextTest, NamesOfAnyScriptAreSeen) {
  // Signs that no font has would all be the same box.
  std::set<std::string> pictures;
  const std::vector<std::string> names{"Зоя",    "Ζωή", "Ηρώ", "さくら", "李小龍",
                                       "김민준", "שרה", "ليل", "कमल",    "ไทย"};
  for (const std::string& name : names) {
    const std::string line = "Hello " + name + "!";
    SDL_Surface* drawn = typesetter_.Render(line, text_.font, text_.fontsize, 0);
    ASSERT_TRUE(drawn) << name;
    EXPECT_EQ(drawn->w, Measured(line).w) << name;
    // The length is given because pixels may hold zero bytes. Two names fall together in the set
    // only if their pictures are alike byte for byte.
    pictures.emplace(static_cast<const char*>(drawn->pixels), size_t(drawn->h * drawn->pitch));
    SDL_FreeSurface(drawn);
  }
  EXPECT_EQ(pictures.size(), names.size());
  // Letters that join take less room than each by itself.
  EXPECT_LT(Measured("ببب").w, 2.5 * Measured("ب").w);
}

TEST_F(TextTest, WithoutAnyFontThereIsOneLogLineAndNoText) {
  assets_.fonts.clear();
  EXPECT_EQ(Measured("The lamp"), Size{});
  // A second, different text must not log the missing fonts again.
  EXPECT_EQ(Measured("The lamps"), Size{});
  EXPECT_EQ(log_.lines().size(), 1u);
}

}  // namespace text_test
}  // namespace engine
