// From the start of the program to the main menu, on machines of all kinds.
#include <gtest/gtest.h>

#include <fstream>

#include "game/shared/interface/iface.h"
#include "game/shared/interface/window.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/host/headless.h"
#include "tests/unit/temp_folder.h"
#include "tools/folders.h"

namespace game {
namespace {

using List = std::vector<std::string>;

/// The program on a player's machine. What is special about the machine is set before it starts.
struct Program {
  // Nothing is launched here, so a test can still change the machine, the audio device, the
  // services or the profiles before Start. Two programs given the same folder one after the other
  // act as two sessions on one machine.
  explicit Program(const std::filesystem::path& saves)
      : engine({.assets = tools::AssetFolder(), .saves = saves}) {}
  // The body runs before any member is destroyed, so the engine closes while the run and the hand,
  // which refer to it, still exist.
  ~Program() { engine.Close(); }

  void Start(std::optional<engine::StartRequest> request = std::nullopt) {
    Launch(run, std::move(request));
  }
  void Click(const std::string& object) {
    hand.Click(hand.PointOn(object));
    hand.Wait(0.7);
  }
  /// What the player is asked: the name of the window on top, of a message its row; "" for nothing.
  std::string Asked() {
    // The last child counts as the top one. back() needs at least one child, so the hub must hold
    // something even when nothing is asked.
    const auto windows = engine.scene["int_window_hub"].Children();
    const std::string top = windows.back()->name();
    if (top == "wnd_dialog_common") {
      // The text holds the name of a row: "str_dialog_common_noaudio" gives "noaudio".
      return engine.scene["txt_dialog_common"].text.substr(
          std::string("str_dialog_common_").size());
    }
    // 11 is the length of "wnd_dialog_", so "wnd_dialog_gdpr" gives "gdpr".
    return top.starts_with("wnd_dialog_") ? top.substr(11) : "";
  }
  void SeeIntro() {
    hand.Wait(7.5);
    // A failed ASSERT leaves only this function; the test that called it goes on.
    ASSERT_EQ(Asked(), "gdpr");
    Click("dialog_gdpr_button_accept");
    Click("obj_int_dialog_video_skip");
    hand.Wait(2);
  }
  const std::string& Room() { return run.game->rooms->GetCurrent(); }
  int Requests(const std::string& what, const Value& arguments) const {
    int count = 0;
    for (const auto& request : engine.services->requests) {
      count += request.what == what && request.arguments == arguments;
    }
    return count;
  }

  // The run and the hand are built from the engine, so it has to be declared before them.
  engine::Engine engine;
  Run run{engine};
  engine::Headless hand{engine};
};

TEST(MenuTest, EveryWayThroughTheChecksEndsWithAPlayer) {
  const struct {
    bool forced_full_screen, sound;
    const char* player;  // what there is: "none", "good" or "damaged"
    List asked;
  } cases[] = {
      {false, true, "none", {"addprofile"}},
      {false, true, "good", {}},
      {false, true, "damaged", {"corrupt"}},
      {true, true, "good", {"togglescreen"}},
      {false, false, "good", {"noaudio"}},
      {true, false, "none", {"togglescreen", "noaudio", "addprofile"}},
      {true, false, "damaged", {"togglescreen", "noaudio", "corrupt"}},
  };
  for (const auto& [forced_full_screen, sound, player, expected] : cases) {
    for (const bool back_key : {false, true}) {
      TempFolder saves;
      if (player != std::string("none")) {
        // This session ends with the block: its engine has closed before the file is damaged and
        // the next program opens the folder.
        Program before(saves.path());
        before.engine.profiles.Add("Mila");
        before.Start({{"menu", "game"}});
      }
      const auto file = saves.path() / "profiles/1.json";
      // Opening the stream empties the file, which leaves a lone brace, JSON that breaks off. The
      // stream is a temporary, so it is written and closed by the end of the statement.
      if (player == std::string("damaged")) std::ofstream(file) << "{";

      Program program(saves.path());
      program.engine.machine.forced_full_screen = forced_full_screen;
      program.engine.audio.device = sound;
      program.Start();
      program.SeeIntro();
      List asked;
      // The longest expected list has three entries. The limit of five turns a question that won't
      // go away into a failed comparison, not an endless loop.
      for (std::string what; !(what = program.Asked()).empty() && asked.size() < 5;) {
        asked.push_back(what);
        // A new player's profile is confirmed with the button in both rounds; for the other
        // questions this call takes the place of the click.
        if (back_key && what != "addprofile") {
          program.run.game->iface->window->GetIntShown();
          program.hand.Wait(0.7);
        } else {
          // Messages share one window, so "noaudio" is answered at dialog_common_button_center,
          // but "togglescreen" at dialog_togglescreen_button_center.
          const bool message = what != "addprofile" && what != "togglescreen";
          program.Click("dialog_" + (message ? "common" : what) + "_button_center");
        }
      }
      EXPECT_EQ(asked, expected) << player;
      EXPECT_EQ(program.Room(), "rm_menu");
      EXPECT_TRUE(program.engine.profiles.owned());
      EXPECT_EQ(program.engine.profiles.names().size(), 1u);
    }
  }
}

TEST(MenuTest, SecondStoryIsToldOnceAndNotOverSomethingUrgent) {
  TempFolder saves;
  {
    Program program(saves.path());
    program.engine.profiles.Add("Mila");
    program.Start({{"menu", "game"}});
    // Set in memory only; the second program can find it because this one closes at the end of the
    // block.
    program.run.save->progress["std"].common.gamewin = true;
  }
  Program program(saves.path());
  program.engine.audio.device = false;
  program.Start();
  program.SeeIntro();
  EXPECT_EQ(program.Asked(), "noaudio");
  program.Click("dialog_common_button_center");
  EXPECT_EQ(program.Asked(), "");
  // The first reload brings the message that had to wait behind the sound warning; the second
  // brings none, as it has been told.
  for (const char* told : {"complete_std", ""}) {
    program.engine.RequestReload({"menu", "game"});
    program.hand.Wait(1.5);
    EXPECT_EQ(program.Asked(), told);
  }
}

TEST(MenuTest, PhoneSaysWhenItCanStartAndRemembersTheConsent) {
  TempFolder saves;
  Program program(saves.path());
  program.engine.machine.platform = "ios";
  program.engine.services->may_start = false;
  program.engine.services->consent = true;
  program.Start();
  const Object& card = program.engine.scene["obj_intro_logo"];
  program.hand.Wait(5);
  EXPECT_EQ(card.alp, 0);
  program.engine.services->may_start = true;
  program.hand.Wait(1.5);
  EXPECT_GT(card.alp, 0);
  program.hand.Wait(6.5);
  // SeeIntro meets the consent question 7.5 seconds in. Here 8 seconds have passed since the start
  // was allowed, and with the consent already given nothing is asked.
  EXPECT_EQ(program.Asked(), "");
  program.hand.Wait(28);  // the film, to its end
  EXPECT_EQ(program.Room(), "rm_menu");
  // The count must be exactly one, so a request sent twice fails just like one left out.
  EXPECT_EQ(program.Requests("analytics", {2, ""}), 1);
  EXPECT_EQ(program.Requests("analytics", {3, "no"}), 1);
}

}  // namespace
}  // namespace game
