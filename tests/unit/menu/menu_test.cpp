// From the start of the program to the main menu, on machines of all kinds.
#include <gtest/gtest.h>

#include <fstream>

#include "game/levels/common/locks.h"
#include "game/shared/chapters.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/window.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "platform/host/headless.h"
#include "platform/phone.h"
#include "tools/player/temp_folder.h"

namespace game {
namespace menu_test {

using List = std::vector<std::string>;

/// The program on a player's machine. What is special about the machine is set before it starts.
struct Program {
  explicit Program(const std::filesystem::path& saves)
      : engine({.assets = engine::AssetFolder(), .saves = saves}) {}
  // Closes the engine while the run and the hand still exist, as members are destroyed only after
  // this body.
  ~Program() { engine.Close(); }

  // Without a request the program begins with the intro; with one it goes straight to that
  // chapter.
  void Start(std::optional<engine::StartRequest> request = std::nullopt) {
    Launch(run, std::move(request));
  }
  /// In the main menu.
  void StartWithPlayer() {
    Start({{"menu", "game"}});
    engine.profiles.Add("Mila");
    run.game->profiles->ProfileSet("Mila", true);
  }
  // The wait lets a window finish opening or closing before the next question is asked.
  void Click(const std::string& object) {
    hand.Click(hand.PointOn(object));
    hand.Wait(0.7);
  }
  /// What the player is asked: the name of the window on top, of a message its row; "" for nothing.
  std::string Asked() {
    // The last child lies on top. From "wnd_dialog_gdpr" the first eleven characters are cut,
    // which leaves "gdpr"; any other window counts as no question.
    const auto windows = engine.scene["int_window_hub"].Children();
    const std::string top = windows.back()->name();
    if (top == "wnd_dialog_common") {
      return engine.scene["txt_dialog_common"].text.substr(
          std::string("str_dialog_common_").size());
    }
    return top.starts_with("wnd_dialog_") ? top.substr(11) : "";
  }
  void SeeIntro() {
    // Two cards of about 3.1 seconds each pass before the consent is asked, so 7.5 seconds are
    // enough. The film that follows is skipped.
    hand.Wait(7.5);
    ASSERT_EQ(Asked(), "gdpr");
    Click("dialog_gdpr_button_accept");
    Click("obj_int_dialog_video_skip");
    hand.Wait(2);
  }
  const std::string& Room() { return run.game->rooms->GetCurrent(); }
  int Requests(const std::string& what, const Value& arguments) const {
    int count = 0;
    for (const auto& request : engine.services->requests) {
      // The comparison counts as 1 or 0, so just the requests that match in both name and
      // arguments are added up.
      count += request.what == what && request.arguments == arguments;
    }
    return count;
  }

  // The run and the hand hold on to the engine, so it must be declared first: it is built before
  // them and destroyed after them.
  engine::Engine engine;
  Run run{engine};
  engine::Headless hand{engine};
};

TEST(MenuTest, IntroKeepsItsTimesAndFallsSilentWhenItIsSkipped) {
  TempFolder saves;
  Program program(saves.path());
  engine::Engine& engine = program.engine;
  engine.machine.platform = "mac";
  program.Start();
  // Moves the clock in steps of 0.01 until the condition holds and returns the time passed. After
  // ten seconds it gives up, and the result then fails the comparison. The tolerance of 0.04 is
  // four such steps.
  const auto seconds_until = [&](const std::function<bool()>& so) {
    const double begin = engine.timeline.now();
    while (!so() && engine.timeline.now() < begin + 10) engine.Update(0.01);
    return engine.timeline.now() - begin;
  };
  // The result isn't needed; this only sets the beginning of the first measurement to the moment
  // the first card appears.
  seconds_until([&] { return engine.scene["obj_intro_logo"].alp > 0; });
  const auto second_card = [&] { return engine.scene["spr_intro_logo"].res.ends_with("music"); };
  EXPECT_NEAR(seconds_until(second_card), 3.1, 0.04);
  EXPECT_NEAR(seconds_until([&] { return program.Asked() == "gdpr"; }), 3.1, 0.04);
  program.hand.Wait(0.5);
  program.Click("dialog_gdpr_button_accept");

  const auto speaks = [&] {
    return engine.audio.Playing("assets/levels/common/audio/aud_pre_intro_voc");
  };
  EXPECT_TRUE(speaks());
  // Clicks by hand, because Click would wait 0.7 seconds and run past both the silence at once and
  // the 0.6 seconds measured next.
  program.hand.Click(program.hand.PointOn("obj_int_dialog_video_skip"));
  EXPECT_FALSE(speaks());
  EXPECT_NEAR(seconds_until([&] { return engine.scene["spr_room_black_screen"].active; }), 0.6,
              0.04);
  EXPECT_EQ(engine.scene["vid_intro_video"].video(), engine::VideoState::kStopped);
}

TEST(MenuTest, NothingDisturbsTheFilmBeforeTheFirstStory) {
  TempFolder saves;
  Program program(saves.path());
  program.StartWithPlayer();
  program.hand.Wait(0.7);
  // The place is noted while the button can still be touched. During the film it is clicked
  // blindly there, and nothing may come of it.
  const Point quit = program.hand.PointOn("menu_but_quit");
  program.Click("menu_but_play");
  program.hand.Wait(0.3);
  program.Click("dialog_gamemode_button_center");
  EXPECT_EQ(program.engine.cursor_number(), CURSOR_NULL);
  program.hand.Click(quit);
  program.hand.Wait(0.7);
  EXPECT_EQ(program.Asked(), "");
  // The film is left to end by itself and leads to the first room, where the cursor is back.
  program.hand.Wait(9);
  EXPECT_EQ(program.Room(), "rm_entrypoint");
  EXPECT_NE(program.engine.cursor_number(), CURSOR_NULL);
}

TEST(MenuTest, OnlyPagesWithAnAddressAreOpened) {
  TempFolder saves;
  Program program(saves.path());
  program.Start({{"menu", "game"}});
  program.hand.Wait(0.7);
  program.Click("menu_but_gear");
  // Both the word "empty" and an empty string mean that there is no page: no request goes out, and
  // a message says so.
  for (const std::string address : {"https://friends.example", "empty", ""}) {
    program.engine.config.Set("crosspromo_links.playmenu", address);
    program.Click("menu_but_promogame");
    EXPECT_EQ(program.Requests("page", Value::array({address})), address.starts_with("https"));
    if (address.starts_with("https")) continue;
    EXPECT_EQ(program.Asked(), "nopage");
    program.Click("dialog_common_button_center");
  }
}

TEST(MenuTest, EveryWayThroughTheChecksEndsWithAPlayer) {
  // Several troubles may meet. They are asked about one at a time in the order listed, and the
  // player's own comes last.
  const struct {
    bool forced_full_screen, sound;
    const char* player;  // what there is: "none", "good", "damaged" or a damaged "list"
    List asked;
  } cases[] = {
      {false, true, "none", {"addprofile"}},
      {false, true, "good", {}},
      {false, true, "damaged", {"corrupt"}},
      {false, true, "list", {"corrupt"}},
      {true, true, "good", {"togglescreen"}},
      {false, false, "good", {"noaudio"}},
      {true, false, "none", {"togglescreen", "noaudio", "addprofile"}},
      {true, false, "damaged", {"togglescreen", "noaudio", "corrupt"}},
  };
  for (const auto& [forced_full_screen, sound, player, expected] : cases) {
    // Each case runs twice: once answered with the buttons, once with the back key.
    for (const bool back_key : {false, true}) {
      TempFolder saves;
      // The temporary program ends with this statement and has closed its engine before the files
      // are damaged below.
      if (player != std::string("none")) Program(saves.path()).StartWithPlayer();
      const auto file = saves.path() / "profiles/1.json";
      if (player == std::string("damaged")) std::ofstream(file) << "{";
      if (player == std::string("list")) std::ofstream(file.parent_path() / "list.json") << "{";

      Program program(saves.path());
      // Both have to be set before the start, as the checks run on the way to the menu.
      program.engine.machine.forced_full_screen = forced_full_screen;
      program.engine.audio.device = sound;
      program.Start();
      program.SeeIntro();
      List asked;
      // Ends when nothing more is asked. The limit of five keeps a question that returns again and
      // again from hanging the test.
      for (std::string what; !(what = program.Asked()).empty() && asked.size() < 5;) {
        asked.push_back(what);
        // A new player has to be added with the button in both rounds.
        if (back_key && what != "addprofile") {
          program.run.game->iface->window->GetIntShown();
          program.hand.Wait(0.7);
        } else {
          // Messages share one window, so "corrupt" is answered by dialog_common_button_center,
          // while "togglescreen" has a button of its own.
          const bool message = what != "addprofile" && what != "togglescreen";
          program.Click("dialog_" + (message ? "common" : what) + "_button_center");
        }
      }
      EXPECT_EQ(asked, expected) << player;
      EXPECT_EQ(program.Room(), "rm_menu");
      EXPECT_TRUE(program.engine.profiles.owned());
      // However the way went, there is exactly one player at the end, also where the list was
      // damaged.
      EXPECT_EQ(program.engine.profiles.names().size(), 1u);
    }
  }
}

TEST(MenuTest, WhoLeavesBeforeTheMenuHearsOfADamagedGameTheNextTime) {
  // The first text can't be parsed; the second can, but holds a string where the progress should
  // be. Both count as damaged.
  for (const char* stored : {"{", R"({"progress": "lost"})"}) {
    TempFolder saves;
    Program(saves.path()).StartWithPlayer();
    saves.Write("profiles/1.json", stored);
    // Closed right after its start, this run never reaches the menu and so must not use up the
    // news. The next run tells it, and the one after that is silent.
    Program(saves.path()).Start();
    for (const char* told : {"corrupt", ""}) {
      Program program(saves.path());
      program.Start();
      program.SeeIntro();
      EXPECT_EQ(program.Asked(), told) << stored;
    }
  }
}

TEST(MenuTest, SecondStoryIsToldOnceAndNotOverSomethingUrgent) {
  TempFolder saves;
  {
    Program program(saves.path());
    program.StartWithPlayer();
    // The inner block ends the first program, so that the second one finds the victory in the
    // folder.
    program.run.save->progress["std"].common.gamewin = true;
  }
  Program program(saves.path());
  program.engine.audio.device = false;
  program.Start();
  program.SeeIntro();
  // The missing sound comes first, and the news of the second story does not follow it in the same
  // visit. It comes with the next load of the menu, and then not again.
  EXPECT_EQ(program.Asked(), "noaudio");
  program.Click("dialog_common_button_center");
  EXPECT_EQ(program.Asked(), "");
  for (const char* told : {"complete_std", ""}) {
    program.engine.RequestReload({"menu", "game"});
    program.hand.Wait(1.5);
    EXPECT_EQ(program.Asked(), told);
  }
}

TEST(MenuTest, WhoClosesTheWindowDuringAFilmOrALoadIsAskedWhereItLeads) {
  TempFolder saves;
  Program program(saves.path());
  program.StartWithPlayer();
  // A folder of this name keeps a file from being written there, and the next line gives the save
  // something new to keep.
  std::filesystem::create_directory(saves.path() / "profiles/1.json.new");
  ++program.run.save->investigation;
  program.run.game->locks->Lock(true);
  // While the film's lock holds, the wish to leave is not answered. It is kept, and the question
  // comes once the lock is open and the menu has loaded.
  program.engine.on_leave();
  program.hand.Wait(1);
  EXPECT_EQ(program.Asked(), "");
  program.run.game->locks->Lock(false);
  program.run.game->chapters->LevelSwitch("menu", "game");
  program.hand.Wait(1.5);
  EXPECT_EQ(program.Asked(), "leave");
  // The right button stays in the game. The wish is then repeated during a load, and again the
  // question waits for its end.
  program.Click("dialog_leave_button_right");
  program.run.game->chapters->LevelSwitch("menu", "game");
  program.engine.on_leave();
  program.hand.Wait(4);
  EXPECT_EQ(program.Asked(), "leave");
  // Asking to leave a second time while the question is open quits without an answer.
  program.engine.on_leave();
  EXPECT_TRUE(program.engine.quitting());
}

TEST(MenuTest, PhoneSaysWhenItCanStartAndRemembersTheConsent) {
  TempFolder saves;
  Program program(saves.path());
  program.engine.machine.platform = "ios";
  // As long as the phone may not start, the first card stays invisible, however much time passes.
  program.engine.services->may_start = false;
  program.engine.phone->SetConsent(true);
  program.Start();
  const Object& card = program.engine.scene["obj_intro_logo"];
  program.hand.Wait(5);
  EXPECT_EQ(card.alp, 0);
  program.engine.services->may_start = true;
  program.hand.Wait(1.5);
  EXPECT_GT(card.alp, 0);
  program.hand.Wait(6.5);
  // By now both cards have passed and the consent would be asked, but it was given before the
  // start.
  EXPECT_EQ(program.Asked(), "");
  program.hand.Wait(28);  // the film, to its end
  EXPECT_EQ(program.Room(), "rm_menu");
  EXPECT_EQ(program.Requests("analytics", {2, ""}), 1);
  EXPECT_EQ(program.Requests("analytics", {3, "no"}), 1);
}

}  // namespace menu_test
}  // namespace game
