/*
 * Checks how a folder of tables and files becomes records that are looked up by path, and how
 * faults in it are reported. The tests write a small folder, load it and compare both what can be
 * found and the lines in the log, because a faulty element costs a line and itself but not its
 * neighbours. The last test covers the reader beneath such files, which turns elements into
 * records, lists and texts and gives null for a file it can't read.
 */
#include "platform/assets.h"

#include <gtest/gtest.h>

#include "platform/log.h"
#include "platform/structured.h"
#include "tools/player/temp_folder.h"

namespace engine {
namespace assets_test {

TEST(Assets, AFileThatIsGoneIsNamedToThePlayer) {
  TempFolder root;
  root.Write("pictures.txt", "");
  // Two files are listed, but only the second is written below.
  root.Write("files.txt", "levels/hall/widgets.txt\nlevels/yard/strings.en.txt\n");
  root.Write("levels/yard/strings.en.txt", "");
  Log log;
  std::vector<std::string> named;
  // Has to be set before LoadAll, since the missing file is reported during loading.
  log.ShowBrokenAssets([&](const std::string& asset) { named.push_back(asset); });
  Assets().LoadAll(root.path(), log);
  EXPECT_EQ(named, std::vector{(root.path() / "levels/hall/widgets.txt").string()});
}

TEST(Assets, TablesTellWhatNoFileCan) {
  TempFolder root;
  root.Write("files.txt", "");
  root.Write("pictures.txt",
             "assets/levels/yard/lamp = 80 120.5\n"
             "assets/levels/yard/anm_guard_hello_1 = 180 420\n"
             "assets/levels/yard/anm_guard_hello_2 = 180 420\n");
  root.Write("fonts/ptserif.ttf", "");
  // A name without "assets/" belongs to the folder of its file: "lamp" becomes
  // assets/levels/yard/lamp, while assets/shared/dot stays as it is.
  root.Write("levels/yard/assets.xml", R"(<assets>
  <picture name="lamp" colour="#ffd27a"/>
  <picture name="assets/shared/dot" size="2 2"/>
  <animation name="anm_guard">
    <function name="hello" frames="90"/>
    <function name="idle" loop="1" idle="breathe" pictures="lamp assets/shared/dot">
      <tag name="hand"><place at="40 -60"/><place at="44 -60" ang="0.5" scale="2 1"/></tag>
    </function>
  </animation>
  <video name="vid_opening">
    <shot picture="lamp" seconds="3" from="0 0 1" to="40 0 1.2"/>
    <shot picture="lamp" seconds="1.5" from="9 8 2"/>
  </video>
  <folder name="audio"><folder name="reserved"><sound name="aud_gate" seconds="1.25"/></folder></folder>
  <particles name="fx_dust" rate="8" shape="dust"/>
</assets>)");
  Log log;
  Assets assets;
  assets.LoadAll(root.path(), log);
  // The streamed part is evaluated only on failure, so front() isn't called on an empty log.
  EXPECT_TRUE(log.lines().empty()) << log.lines().front();

  const Picture* lamp = assets.FindPicture("assets/levels/yard/lamp");
  ASSERT_TRUE(lamp);
  // The size comes from pictures.txt and the colour from assets.xml; both end in one record.
  EXPECT_EQ(lamp->size, (Size{80, 120.5}));
  EXPECT_EQ(lamp->colour, "#ffd27a");

  const Animation* guard = assets.FindAnimation("assets/levels/yard/anm_guard");
  ASSERT_TRUE(guard);
  EXPECT_EQ(guard->size, (Size{180, 420}));
  // This function names no pictures. The two come from the rows ending in _1 and _2 of
  // pictures.txt; the 90 frames don't change their number.
  EXPECT_EQ(guard->functions.at("hello").pictures.size(), 2u);
  const Function& idle = guard->functions.at("idle");
  EXPECT_TRUE(idle.loop);
  EXPECT_EQ(idle.pictures[1], "assets/shared/dot");
  // The second place has the scale "2 1", so its x part is 2.
  EXPECT_EQ(idle.tags.at("hand")[1].scale_x, 2);

  const Video* video = assets.FindVideo("assets/levels/yard/vid_opening");
  ASSERT_TRUE(video);
  // 3 and 1.5 seconds, one shot after the other.
  EXPECT_EQ(video->seconds, 4.5);
  // The second shot has no "to" and stays where it began, at zoom 2.
  EXPECT_EQ(video->shots[1].to_zoom, 2);
  // Nested folders add to the path, here audio and then reserved. Without the inner one the sound
  // isn't found, as the last check shows.
  EXPECT_EQ(*assets.FindSound("assets/levels/yard/audio/reserved/aud_gate"), 1.25);
  EXPECT_TRUE(assets.Exists("assets/levels/yard/audio/reserved/aud_gate.ogg"));
  EXPECT_TRUE(assets.Exists("assets/fonts/ptserif"));
  EXPECT_FALSE(assets.Exists("assets/levels/yard/audio/aud_gate"));
}

TEST(Assets, EachFaultIsOneLineAndTheRestHolds) {
  TempFolder root;
  const std::string file = root.Write("assets.xml", R"(<assets>
  <sound name="a" seconds="long"/>
  <sound seconds="1"/>
  <noise name="b"/>
  <picture name="c" size="3"/>
  <animation name="d"><function name="x" idle="dance"/>
    <function name="y"/></animation>
  <video name="e"><shot to="1 2"/></video>
  <sound name="f" length="1"/>
  <sound name="good"/>
  <sound name="g" seconds="-1"/>
  <picture name="h" colour="red"/>
  <particles name="i" shape="cube"/>
  <video name="j"><shoot/></video>
</assets>)");
  Log log;
  Assets assets;
  EXPECT_TRUE(assets.Load(file, log));
  const int faulty[] = {2, 3, 4, 5, 6, 8, 9, 11, 12, 13, 14};
  // As many lines as faults, and below one for each: together they rule out a second report or a
  // stray one.
  EXPECT_EQ(log.lines().size(), std::size(faulty));
  for (const int line : faulty)
    EXPECT_EQ(log.Count(file + ":" + std::to_string(line) + ": "), 1) << line;
  EXPECT_EQ(assets.sounds.size(), 1u);
  EXPECT_TRUE(assets.pictures.empty());
  // A fault in the function x doesn't cost the animation its function y.
  EXPECT_TRUE(assets.FindAnimation("assets/d")->functions.contains("y"));

  for (const char* broken : {"<assets>\n<sound name=></assets>", "\n<scene/>", ""}) {
    EXPECT_FALSE(assets.Load(root.Write("broken.xml", broken), log)) << broken;
  }
  EXPECT_EQ(log.Count("broken.xml:2: "), 2);
  EXPECT_FALSE(assets.Load((root.path() / "none.xml").string(), log));
}

TEST(Structured, GivesRecordsListsAndTexts) {
  TempFolder root;
  Log log;
  const Value guide = ReadStructured(root.Write("follower.xml", R"(<guide>
  <toc header="Contents"><chapters><item>The yard</item><item>The attic</item></chapters></toc>
  <chapters><item header="The yard"><pages>
    <item><text>Take &amp;nl&amp; use</text><images><item src="a.png"/></images></item>
    <item text="Open"><images/></item>
  </pages></item></chapters>
</guide>)"),
                                     log);
  // Attributes and child elements both become fields, and a row of items becomes a list. An item
  // with nothing but text is that text.
  EXPECT_EQ(guide["toc"], (Value{{"header", "Contents"}, {"chapters", {"The yard", "The attic"}}}));
  const Value& pages = guide["chapters"][0]["pages"];
  EXPECT_EQ(pages[0],
            (Value{{"text", "Take &nl& use"}, {"images", Value::array({{{"src", "a.png"}}})}}));
  EXPECT_EQ(pages[1]["images"].size(), 0u);
  EXPECT_TRUE(log.lines().empty());

  // A missing file gives null without a word in the log; a broken one gives null and a line with
  // its place.
  EXPECT_TRUE(ReadStructured((root.path() / "none.xml").string(), log).is_null());
  EXPECT_TRUE(log.lines().empty());
  EXPECT_TRUE(ReadStructured(root.Write("broken.xml", "<guide>\n<toc></guide>"), log).is_null());
  EXPECT_EQ(log.Count("broken.xml:2: "), 1);
}

}  // namespace assets_test
}  // namespace engine
