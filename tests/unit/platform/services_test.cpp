/*
 * Checks which addresses count as web pages and what Desktop does on the user's system: copying
 * assets to Documents, opening a page, setting a wallpaper or screensaver. DesktopTest points HOME
 * at a temporary folder, and the tests that start programs narrow PATH to it, so that small shell
 * scripts answer in place of the real ones. The scripts write down their arguments, which the
 * tests then read.
 */
#include "platform/services.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <fstream>
#include <thread>

#include "platform/engine.h"
#include "platform/host/desktop.h"
#include "tools/player/temp_folder.h"

namespace engine {
namespace services_test {

namespace fs = std::filesystem;

TEST(ServicesTest, OnlyPlainWebAddressesAreOpened) {
  // Besides http or https and a host, the characters matter: spaces, quotes, $, backticks,
  // semicolons, line breaks and non-ASCII bytes are refused. A text like "--help" could otherwise
  // reach the starter as an option.
  const std::pair<const char*, bool> cases[] = {
      {"https://example.org", true},
      {"http://example.org:8080/a_b/c-d.html?id=1&x=%20,2#top", true},
      {"", false},
      {"empty", false},
      {"https://", false},
      {"https:///etc/passwd", false},
      {"file:///etc/passwd", false},
      {"javascript:alert(1)", false},
      {"--help", false},
      {" https://example.org", false},
      {"https://example.org/a b", false},
      {"https://example.org/$(id)", false},
      {"https://example.org/`id`", false},
      {"https://example.org/;id", false},
      {"https://example.org/\"'", false},
      {"https://example.org/\n", false},
      {"https://example.org/\xc3\xa4", false},
  };
  for (const auto& [address, web] : cases) EXPECT_EQ(IsWebAddress(address), web) << address;
}

std::string Read(const fs::path& file) {
  std::ifstream stream(file, std::ios::binary);
  return {std::istreambuf_iterator<char>(stream), {}};
}

class DesktopTest : public testing::Test {
 protected:
  void SetUp() override {
    for (const char* name : {"HOME", "PATH", "XDG_CONFIG_HOME", "XDG_CURRENT_DESKTOP"}) {
      const char* value = std::getenv(name);
      if (value) before_[name] = value;
    }
    setenv("HOME", root_.c_str(), 1);
    unsetenv("XDG_CONFIG_HOME");
  }
  void TearDown() override {
    // Unset first, because it may have had no value before the test; if it had one, the loop puts
    // it back.
    unsetenv("XDG_CURRENT_DESKTOP");
    for (const auto& [name, value] : before_) setenv(name.c_str(), value.c_str(), 1);
  }

  TempFolder temp_;
  // Initialised from temp_, so it must be declared after it.
  const fs::path root_ = temp_.path();
  std::map<std::string, std::string> before_;
};

TEST_F(DesktopTest, CopiesNeverReplaceAFile) {
  Engine engine({.assets = root_ / "assets", .saves = root_ / "saves"});
  Desktop desktop(engine);
  fs::create_directories(root_ / "assets/content");
  std::ofstream(root_ / "assets/content/art_1.png") << "picture";
  const fs::path documents = root_ / "Documents";
  // A folder blocks a name just as a file does, so the copy moves on from (2) to (3).
  fs::create_directories(documents / "art_1 (2).png");
  std::ofstream(documents / "art_1.png") << "the user's own";

  EXPECT_TRUE(desktop.CopyToDocuments("assets/content/art_1"));
  EXPECT_EQ(Read(documents / "art_1.png"), "the user's own");
  EXPECT_TRUE(fs::is_directory(documents / "art_1 (2).png"));
  EXPECT_EQ(Read(documents / "art_1 (3).png"), "picture");

  EXPECT_FALSE(desktop.CopyToDocuments("assets/content/art_2"));
  EXPECT_EQ(engine.log.Count("assets/content/art_2 could not be copied"), 1);
}

TEST_F(DesktopTest, ASoundIsCopiedFromItsCueUnderItsOwnName) {
  fs::create_directories(root_ / "assets/sounds");
  // The copy takes its name from the sound and ends in .ogg, although the file found through the
  // cue ends in .oga.
  std::ofstream(root_ / "assets/sounds/waltz.oga") << "music";
  std::ofstream(root_ / "assets/assets.xml")
      << R"(<assets><sound name="track_1" cue="waltz"/></assets>)";
  Engine engine({.assets = root_ / "assets", .saves = root_ / "saves"});

  EXPECT_TRUE(Desktop(engine).CopyToDocuments("assets/track_1"));
  EXPECT_EQ(Read(root_ / "Documents/track_1.ogg"), "music");
}

TEST_F(DesktopTest, APageIsOneArgumentOfTheBrowserStarter) {
  Engine engine({.assets = root_ / "assets", .saves = root_ / "saves"});
  Desktop desktop(engine);
  const fs::path starter = root_ / "xdg-open", seen = root_ / "seen";
  setenv("PATH", root_.c_str(), 1);
  desktop.OpenPage("https://example.org/?a=1&b=2");
  EXPECT_EQ(engine.log.Count("xdg-open can't be started"), 1);

  // The script ends each argument with "|", so a single "|" in the result means the address
  // arrived whole, & included. It writes under another name and renames, so that seen is complete
  // as soon as it exists. /bin/mv is spelled out because PATH holds just the test folder.
  std::ofstream(starter)
      << "#!/bin/sh\nprintf '%s|' \"$@\" > \"$HOME/new\"\n/bin/mv \"$HOME/new\" \"" << seen.string()
      << "\"\n";
  fs::permissions(starter, fs::perms::owner_all);
  desktop.OpenPage("");
  desktop.OpenPage("file:///etc/passwd");
  desktop.OpenPage("https://example.org/?a=1&b=2");
  // The starter may still be running when OpenPage returns, so the test waits for up to 500 * 10
  // ms = 5 s.
  for (int i = 0; i < 500 && !fs::exists(seen); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  EXPECT_EQ(Read(seen), "https://example.org/?a=1&b=2|");
  EXPECT_EQ(engine.log.Count("no web address"), 1);
}

TEST_F(DesktopTest, APictureCountsAsShownOnlyWhenTheDesktopTookIt) {
  Engine engine({.assets = root_ / "assets", .saves = root_ / "my $aves"});
  Desktop desktop(engine);
  fs::create_directories(root_ / "assets");
  std::ofstream(root_ / "assets/hall.png") << "picture";
  // The exit status decides the result of the call, so seen can be read right after it without
  // waiting.
  const auto settings_end_with = [&](int status) {
    std::ofstream(root_ / "gsettings")
        << "#!/bin/sh\nprintf '%s|' \"$@\" > \"$HOME/seen\"\nexit " << status << "\n";
    fs::permissions(root_ / "gsettings", fs::perms::owner_all);
  };
  setenv("PATH", root_.c_str(), 1);
  setenv("XDG_CURRENT_DESKTOP", "MATE", 1);
  EXPECT_FALSE(desktop.SetWallpaper("assets/hall.jpg"));  // without the program
  settings_end_with(1);
  EXPECT_FALSE(desktop.SetWallpaper("assets/hall.jpg"));

  settings_end_with(0);
  const fs::path copy = root_ / "my $aves/desktop/hall.png";
  EXPECT_TRUE(desktop.SetWallpaper("assets/hall.jpg"));
  EXPECT_EQ(Read(root_ / "seen"),
            "set|org.mate.background|picture-filename|" + copy.string() + "|");
  EXPECT_EQ(Read(copy), "picture");
  EXPECT_FALSE(desktop.SetWallpaper("assets/tower.jpg"));

  setenv("XDG_CURRENT_DESKTOP", "Budgie:GNOME", 1);
  EXPECT_TRUE(desktop.InstallScreensaver("assets/hall.scr"));
  EXPECT_TRUE(Read(root_ / "seen").starts_with("set|org.gnome.desktop.screensaver|"));
  // The folder's space and $ arrive escaped as %20 and %24 here, while the MATE setting above gets
  // the plain path.
  EXPECT_TRUE(Read(root_ / "seen").ends_with("/my%20%24aves/desktop/hall.png|"));

  setenv("XDG_CURRENT_DESKTOP", "unheard-of", 1);
  EXPECT_FALSE(desktop.InstallScreensaver("assets/hall.scr"));
  // The four are: no program, exit status 1, no tower picture and an unknown desktop.
  EXPECT_EQ(engine.log.Count("the desktop can't show"), 4);
}

}  // namespace services_test
}  // namespace engine
