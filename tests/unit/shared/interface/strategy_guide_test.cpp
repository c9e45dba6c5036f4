/*
 * Takes the in-game guide from a small XML file to the texts and pictures on the screen and the
 * page number in the save. The fixture points the widget at its own folder, so a test writes its
 * file first and then opens the guide, which reads the file at the first opening and not again.
 * Clicks go to the places of the parts in the scene, so a part that lies under an open picture is
 * not reached. Results are read back from the scene, the save and the log.
 */
#include "game/shared/interface/strategy_guide.h"

#include <fstream>

#include "game/shared/interface/iface.h"
#include "game/shared/interface/window.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace strategy_guide_test {

// Pages are numbered through all chapters: 1 is "first draft", 2 belongs to Yard, 3 is "up", and
// Bare adds none. The contents hold the hard cases: Nowhere has no chapter, Yard is listed twice,
// and Attic has two chapters.
constexpr const char* kGuide = R"(<guide>
  <toc header="Contents"><chapters>
    <item>Yard</item><item>Attic</item><item>Nowhere</item><item>Yard</item><item>Bare</item>
  </chapters></toc>
  <chapters>
    <item header="Attic"><pages><item text="first draft"><images/></item></pages></item>
    <item header="Yard"><pages><item text="a&amp;nl&amp; b"><images>
      <item src="shot.new.jpg"/><item src="shot"/><item src="c"/><item src="d"/><item src="e"/>
    </images></item></pages></item>
    <item header="Attic"><pages><item text="up"><images/></item></pages></item>
    <item header="Bare"><pages/></item>
  </chapters>
</guide>)";

class StrategyGuideTest : public SmallGame {
 protected:
  StrategyGuideTest() {
    // An entry is as large as its text.
    engine.assets.fonts["assets/fonts/ptserif"] = engine::AssetFolder() / "fonts/ptserif.ttf";
    game.iface->WidgetAdd("int_window", 1444);
    game.iface->WidgetAdd("int_strategy_guide", 30);
    // The path has neither ending nor language: it leads to guide.xml, or to guide_de.xml when the
    // language is "de".
    scene["int_strategy_guide"].res = (folder_.path() / "guide").string();
  }

  void Write(const std::string& text, const std::string& file = "guide.xml") {
    std::ofstream(folder_.path() / file) << text;
  }
  // Without a page the guide opens where the save left it, and -1 asks for the contents. It may be
  // open already, which lets a test jump from page to page.
  void Open(std::optional<int> page = {}) {
    game.iface->StrategyGuideShow(page);
    Pass(0.7);
  }
  Object& Part(const std::string& kind, const std::string& part) {
    return scene[kind + "_int_strategy_guide_" + part];
  }
  void Press(const std::string& part) {
    Click(Part(part.starts_with("button") ? "btn" : "obj", part).ScenePosition());
    Pass(0.7);
  }
  /// Title, number and the page in the save.
  std::string Shown() {
    // The printed number is one above the saved page, as in "Yard|3|2". The contents print no
    // number and save -1.
    return Part("txt", "title").text + "|" + Part("txt", "count").text + "|" +
           std::to_string(game.save.strategy_guide_page.value());
  }
};

TEST_F(StrategyGuideTest, EntriesAndButtonsLeadToTheirPages) {
  Write(kGuide);
  struct Case {
    int from;
    const char *pressed, *shown;
  };
  // Of two chapters with one name the later wins, so Attic leads to 3. A name without a chapter,
  // or listed a second time, leads to the untitled page 0. Bare would start behind the last page,
  // which ends at the contents, as opening page 4 does. On a page the entries are dead, so the
  // click from page 1 changes nothing.
  for (const Case& c : std::vector<Case>{{-1, "toc_chapter_1", "Yard|3|2"},
                                         {-1, "toc_chapter_2", "Attic|4|3"},
                                         {-1, "toc_chapter_3", "|1|0"},
                                         {-1, "toc_chapter_4", "|1|0"},
                                         {-1, "toc_chapter_5", "Contents||-1"},
                                         {-1, "button_next", "Attic|2|1"},
                                         {-1, "button_prev", "Attic|4|3"},
                                         {0, "button_next", "Contents||-1"},
                                         {0, "button_prev", "Contents||-1"},
                                         {1, "button_next", "Yard|3|2"},
                                         {1, "button_prev", "Contents||-1"},
                                         {3, "button_next", "Contents||-1"},
                                         {3, "button_prev", "Yard|3|2"},
                                         {2, "button_toc", "Contents||-1"},
                                         {1, "toc_chapter_1", "Attic|2|1"},
                                         {4, "button_next", "Attic|2|1"}}) {
    Open(c.from);
    Press(c.pressed);
    EXPECT_EQ(Shown(), c.shown) << c.pressed << " on " << c.from;
  }
}

TEST_F(StrategyGuideTest, APageLaysOutItsLinesAndPictures) {
  Write(kGuide);
  Open(2);
  const Object& text = Part("txt", "page");
  // Decoded, the text in the file is "a&nl& b": "&nl&" parts the lines, and both get a dash and
  // lose the space around them.
  EXPECT_EQ(text.text, "- a\n- b");
  EXPECT_EQ(text.max_width, 300);
  // Just the last ending is cut, so "shot.new.jpg" keeps its ".new". Pictures are looked for in
  // "screens", beside the guide file.
  EXPECT_EQ(Part("spr", "page_image_1").res, (folder_.path() / "screens/shot.new").string());
  EXPECT_EQ(Part("obj", "page_image_5").pos_x, 95);
  EXPECT_FALSE(Part("obj", "page_image_6").visible);

  Press("page_image_2");
  EXPECT_TRUE(Part("wnd", "image").Lives());
  EXPECT_EQ(Part("spr", "image").res, (folder_.path() / "screens/shot").string());
  Press("button_next");  // only closes the picture
  EXPECT_FALSE(Part("wnd", "image").Lives());
  Press("button_next");
  EXPECT_EQ(Shown(), "Attic|4|3");
  // The pages share one text object, so the reference taken on page 2 now shows page 3. Without
  // pictures the text may be twice as wide.
  EXPECT_EQ(text.max_width, 600);
  EXPECT_FALSE(Part("obj", "page_image_1").input);
}

TEST_F(StrategyGuideTest, BackClosesThePictureAndThenTheGuideWhichKeepsItsPage) {
  Write(kGuide);
  Object& timer = Make("tmr_common_anm");
  // Starts switched off, so that the check at the end proves that closing the guide switches it
  // on.
  timer.active = false;
  Open(2);
  Press("page_image_1");
  // The first call closes the picture, the second the guide, and the third finds nothing left to
  // close.
  for (const bool closes : {true, true, false})
    EXPECT_EQ(game.iface->window->GetIntShown(), closes);
  Pass(0.7);
  EXPECT_FALSE(scene["int_strategy_guide"].InLiveTree());
  EXPECT_TRUE(timer.active);

  Write("<guide/>");  // it is not read again
  Open();
  EXPECT_EQ(Shown(), "Yard|3|2");
}

TEST_F(StrategyGuideTest, ThePlayersLanguageComesFirst) {
  Write(kGuide);
  // Both files exist, so the header "Inhalt" proves which of them was taken.
  Write(R"(<guide><toc header="Inhalt"><chapters/></toc><chapters/></guide>)", "guide_de.xml");
  engine.strings.language = "de";
  Open();
  Press("button_next");  // there is no page
  EXPECT_EQ(Shown(), "Inhalt||-1");
}

TEST_F(StrategyGuideTest, WithoutAFileTheContentsAreEmpty) {
  // No page 5 exists without a file, so the contents come up, with an empty header.
  Open(5);
  EXPECT_EQ(Shown(), "||-1");
  EXPECT_EQ(engine.log.Count("/guide can't be read"), 1);
  Press("button_close");
  EXPECT_FALSE(scene["int_strategy_guide"].InLiveTree());
}

TEST_F(StrategyGuideTest, WhatIsMissingOrTooMuchIsLoggedAndTheRestShown) {
  const auto times = [](int count, const std::string& item) {
    std::string all;
    while (count-- > 0) all += item;
    return all;
  };
  // One more than fits of both kinds: nine entries for eight places and seven pictures for six.
  // The page has no text, and the last chapter has no pages.
  Write("<guide><toc><chapters>" + times(9, "<item>Yard</item>") +
        "</chapters></toc><chapters><item header='Yard'><pages><item><images>" +
        times(7, "<item src='a.jpg'/>") +
        "</images></item></pages></item><item/></chapters></guide>");
  Open();
  Press("toc_chapter_1");
  EXPECT_EQ(Shown(), "Yard|2|1");
  EXPECT_TRUE(Part("obj", "page_image_6").visible);
  // A count of exactly one also catches a message that is repeated for the same gap.
  for (const char* line :
       {"Object < obj_int_strategy_guide_toc_chapter_9 > missing!", "lacks a field \"text\"",
        "lacks a field \"pages\"", "has no room for"}) {
    EXPECT_EQ(engine.log.Count(line), 1) << line;
  }
}

}  // namespace strategy_guide_test
}  // namespace game
