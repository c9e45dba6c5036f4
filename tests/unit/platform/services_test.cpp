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
    for (const char* name : {"HOME", "PATH", "XDG_CONFIG_HOME"}) {
      const char* value = std::getenv(name);
      if (value) before_[name] = value;
    }
    setenv("HOME", root_.c_str(), 1);
    unsetenv("XDG_CONFIG_HOME");
  }
  void TearDown() override {
    for (const auto& [name, value] : before_) setenv(name.c_str(), value.c_str(), 1);
  }

  TempFolder temp_;
  const fs::path root_ = temp_.path();
  std::map<std::string, std::string> before_;
};

TEST_F(DesktopTest, CopiesNeverReplaceAFile) {
  Engine engine({.assets = root_ / "assets", .saves = root_ / "saves"});
  Desktop desktop(engine);
  fs::create_directories(root_ / "assets/content");
  std::ofstream(root_ / "assets/content/art_1.png") << "picture";
  const fs::path documents = root_ / "Documents";
  fs::create_directories(documents / "art_1 (2).png");
  std::ofstream(documents / "art_1.png") << "the user's own";

  EXPECT_TRUE(desktop.CopyToDocuments("assets/content/art_1"));
  EXPECT_EQ(Read(documents / "art_1.png"), "the user's own");
  EXPECT_TRUE(fs::is_directory(documents / "art_1 (2).png"));
  EXPECT_EQ(Read(documents / "art_1 (3).png"), "picture");

  EXPECT_FALSE(desktop.CopyToDocuments("assets/content/art_2"));
  EXPECT_EQ(engine.log.Count("assets/content/art_2 could not be copied"), 1);
}

TEST_F(DesktopTest, APageIsOneArgumentOfTheBrowserStarter) {
  Engine engine({.assets = root_ / "assets", .saves = root_ / "saves"});
  Desktop desktop(engine);
  const fs::path starter = root_ / "xdg-open", seen = root_ / "seen";
  setenv("PATH", root_.c_str(), 1);
  desktop.OpenPage("https://example.org/?a=1&b=2");
  EXPECT_EQ(engine.log.Count("xdg-open can't be started"), 1);

  std::ofstream(starter)
      << "#!/bin/sh\nprintf '%s|' \"$@\" > \"$HOME/new\"\n/bin/mv \"$HOME/new\" \"" << seen.string()
      << "\"\n";
  fs::permissions(starter, fs::perms::owner_all);
  desktop.OpenPage("");
  desktop.OpenPage("file:///etc/passwd");
  desktop.OpenPage("https://example.org/?a=1&b=2");
  for (int i = 0; i < 500 && !fs::exists(seen); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  EXPECT_EQ(Read(seen), "https://example.org/?a=1&b=2|");
  EXPECT_EQ(engine.log.Count("no web address"), 1);
}

}  // namespace services_test
}  // namespace engine
