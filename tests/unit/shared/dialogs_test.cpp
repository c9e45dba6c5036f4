// Windows that ask the player something, played with the mouse on the real pictures.
#include "game/shared/dialogs/dialogs.h"

#include <fstream>
#include <memory>

#include "game/levels/common/locks.h"
#include "game/shared/engine_messages.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/window.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "platform/host/headless.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace dialogs_test {

namespace fs = std::filesystem;

/// The game on a player's machine, in a menu that shows nothing but dialogs.
struct Machine {
  // The body runs after all members below have been made, so the game and the hand already exist
  // when the messages and the window widget are added. The folder for saves comes from outside, so
  // a second Machine on the same folder starts with what the first one left there.
  explicit Machine(const fs::path& saves)
      : engine({.assets = engine::AssetFolder(), .saves = saves}) {
    engine.machine.platform = "mac";
    run.messages = std::make_unique<EngineMessages>(run);
    game.is_inmenunow = true;
    game.iface->WidgetAdd("int_window", 1444);
  }
  // Close comes before the members are destroyed, so the run and the game still exist while the
  // last unsaved things are written.
  ~Machine() { engine.Close(); }

  /// What lies on top is on the screen and can be clicked.
  bool Shown(const std::string& dialog) const {
    // Both halves are needed: a window that is still in the live tree but takes no input counts as
    // not shown, since the player could not answer it.
    return engine.scene["wnd_dialog_" + dialog].InLiveTree() &&
           engine.scene["wnd_dialog_" + dialog].input;
  }
  bool AnyShown() const {
    return engine.scene["int_window_hub"].Children().size() > 1;  // besides the shade
  }
  // The empty string means that no common dialog is on top, so comparing with "" is how the tests
  // say that there is no message to answer.
  std::string Message() const {
    return Shown("common") ? engine.scene["txt_dialog_common"].text : "";
  }
  // Looks for the place of the object at each call and then lets 0.7 seconds pass, so the next
  // step meets a window that has settled. Tests about hasty presses use hand.Click with shorter
  // waits instead.
  void Click(const std::string& object) {
    hand.Click(hand.PointOn(object));
    hand.Wait(0.7);
  }
  void Open(const std::string& dialog, const std::string& parameter = "") {
    game.dialogs->DialogWindowShow(dialog, parameter);
    hand.Wait(0.7);
  }
  void Back() {  // the key of a phone
    // Called for its effect; whatever it returns is dropped.
    game.iface->window->GetIntShown();
    hand.Wait(0.7);
  }
  // Goes through the dialog as a player would, so a refused name leaves a message open on top of
  // it and the caller has to close both.
  void NewPlayer(const std::string& name) {
    Open("addprofile", "add");
    engine.input.Type(name);
    Click("dialog_addprofile_button_left");
  }

  // The order of declaration is the order of construction: run refers to engine, Game is built
  // from run and owned by it, and hand plays on engine. Mutable lets the const questions above
  // reach the scene as an object that is not const.
  mutable engine::Engine engine;
  Run run{engine};
  Game& game = *(run.game = std::make_unique<Game>(run));
  engine::Headless hand{engine};
};

// Keeps one folder for the whole test and puts one Machine after another on it. The folder is
// declared before the machine and so outlives it, which the last Close needs to have a place to
// write to.
class DialogsTest : public testing::Test {
 protected:
  DialogsTest() { Restart(); }
  void Restart() {
    // The old machine has to close before the new one is built. With the assignment alone the new
    // one would read the folder first, and the old one would write its saves afterwards.
    machine_.reset();
    machine_ = std::make_unique<Machine>(folder_.path());
  }
  Machine& m() { return *machine_; }
  Object& At(const std::string& object) { return m().engine.scene[object]; }
  engine::Profiles& store() { return m().engine.profiles; }

  TempFolder folder_;

 private:
  std::unique_ptr<Machine> machine_;
};

// --- saves that fail

TEST_F(DialogsTest, AFailedSaveIsToldOnceAndTheNextOneTriesAgain) {
  m().NewPlayer("Ann");
  // A directory with the name of the file that the save writes first makes writing fail for the
  // first player, until the directory is removed.
  const fs::path obstacle = folder_.path() / "profiles/1.json.new";
  const auto message_after_save = [this] {
    ++m().game.save.investigation;  // else there is nothing to write
    m().game.profiles->Save();
    m().hand.Wait(1.5);
    return m().Message();
  };
  // One outage has three saves: the first is told, the second fails silently, the third succeeds.
  // The second round shows that a success makes the next failure worth telling again.
  for (int outage = 0; outage < 2; ++outage) {
    fs::create_directory(obstacle);
    ASSERT_EQ(message_after_save(), "str_dialog_common_notsaved");
    m().Click("dialog_common_button_center");
    EXPECT_EQ(message_after_save(), "");
    fs::remove(obstacle);
    EXPECT_EQ(message_after_save(), "");
  }
  fs::create_directory(obstacle);
  ++m().game.save.investigation;
  // Close reports by its result that the last save failed, for no window could be answered any
  // more. The destructor of Machine calls it once more.
  EXPECT_FALSE(m().engine.Close());
}

TEST_F(DialogsTest, AFailedSaveIsToldWhenThePlayerCanAnswer) {
  m().NewPlayer("Ann");
  fs::create_directory(folder_.path() / "profiles/1.json.new");
  // While the game is locked the message is kept back, not lost: 1.5 seconds pass without it, and
  // it comes after the lock is taken away, without another save.
  m().game.locks->Lock(true);
  ++m().game.save.investigation;
  m().game.profiles->Save();
  m().hand.Wait(1.5);
  EXPECT_EQ(m().Message(), "");
  m().game.locks->Lock(false);
  m().hand.Wait(1.5);
  EXPECT_EQ(m().Message(), "str_dialog_common_notsaved");
}

TEST_F(DialogsTest, WhoLeavesIsAskedAgainWhileSomethingIsUnsaved) {
  m().NewPlayer("Ann");
  const fs::path obstacle = folder_.path() / "profiles/1.json.new";
  fs::create_directory(obstacle);
  ++m().game.save.investigation;
  m().game.profiles->Save();
  m().hand.Wait(1.5);
  // Closes the message about the failed save, so that the question in the loop is the next thing
  // on top.
  m().Click("dialog_common_button_center");

  // Two ways out, each with its left button: quitting the game, and going from the options of a
  // running game to the menu. Both have to ask first while the save fails.
  const std::pair<const char*, const char*> kWays[] = {{"common", "quit"}, {"options", "game"}};
  for (const auto& [dialog, parameter] : kWays) {
    m().Open(dialog, parameter);
    m().Click(std::string("dialog_") + dialog + "_button_left");
    ASSERT_TRUE(m().Shown("leave")) << dialog;
    m().Click("dialog_leave_button_right");
    // The right button means staying: the question is gone and the engine is not told to quit.
    EXPECT_FALSE(m().Shown("leave") || m().engine.quitting()) << dialog;
  }
  EXPECT_TRUE(m().Shown("options"));  // where he was when he wanted to go to the menu

  // He closes the window once more before he can have read that: as it comes, stands or goes.
  for (const double seconds : {0.1, 1.0}) {
    // The first call brings the question. The second comes 0.1 seconds later, while it appears,
    // and the third after another second, when it stands. None of these counts as a yes.
    m().engine.on_leave();
    m().hand.Wait(seconds);
  }
  m().engine.on_leave();
  // Uses the hand directly, because Click of Machine would wait 0.7 seconds and the question would
  // be gone. So the fourth call, 0.1 seconds later, falls into its going and has to bring it back.
  m().hand.Click(m().hand.PointOn("dialog_leave_button_right"));
  m().hand.Wait(0.1);
  m().engine.on_leave();
  m().hand.Wait(4);
  EXPECT_TRUE(m().Shown("leave"));
  EXPECT_FALSE(m().engine.quitting());
  // After 4 seconds the question has been there long enough to be read, and now closing the window
  // once more is taken as the answer.
  m().engine.on_leave();
  EXPECT_TRUE(m().engine.quitting());
}

TEST_F(DialogsTest, ASecondPressOfYesIsNoAnswerToTheQuestionThatFollows) {
  m().NewPlayer("Ann");
  fs::create_directory(folder_.path() / "profiles/1.json.new");
  ++m().game.save.investigation;
  m().Open("common", "quit");
  // The place is taken once, while the first question is open. The yes of the question that
  // follows lies under the same point, as the last press shows, so a double press would hit it.
  const Point yes = m().hand.PointOn("dialog_common_button_left");
  for (int press = 0; press < 2; ++press) {
    // The presses fall at 0 and 0.35 seconds: the first answers the question about quitting, the
    // second meets the new one and must have no effect. The third comes more than 3 seconds later
    // and counts.
    m().hand.Click(yes);
    m().hand.Wait(0.35);
  }
  EXPECT_TRUE(m().Shown("leave"));
  EXPECT_FALSE(m().engine.quitting());
  m().hand.Wait(3);
  m().hand.Click(yes);
  EXPECT_TRUE(m().engine.quitting());
}

TEST_F(DialogsTest, ASecondPressLosesNoStory) {
  m().NewPlayer("Ann");
  SaveTable& save = m().game.save;
  // The story is both begun and won, and the event below is what a reset would wipe out, so its
  // survival shows that nothing was lost.
  save.progress["std"].common = {.gamestart = true, .gamewin = true, .chapter = "level"};
  save.progress["std"].events["get_rope"].done = true;
  m().Open("playchoice");
  Point anew = m().hand.PointOn("spr_dialog_playchoice_std_button_reset");
  anew.y -= 20;  // near its edge
  for (int press = 0; press < 2; ++press) {
    // The first press opens the question, the second reaches the same point 0.35 seconds later.
    // The question has to be still open and the event still there.
    m().hand.Click(anew);
    m().hand.Wait(0.35);
  }
  EXPECT_EQ(m().Message(), "str_dialog_common_reset");
  EXPECT_TRUE(save.Event("std", "get_rope"));
}

TEST_F(DialogsTest, NobodyIsAddedOrDeletedWhileNothingCanBeSaved) {
  m().NewPlayer("Ann");
  // Blocks two files, that of the first player and the list of all players, so that each of them
  // can be freed alone later.
  for (const char* file : {"1.json.new", "list.json.new"}) {
    fs::create_directory(folder_.path() / "profiles" / file);
  }
  const auto expect_refusal = [this] {
    m().hand.Wait(1);
    // ASSERT_EQ leaves this lambda and not the test, so after a wrong message the clicks below are
    // skipped but the calling test goes on.
    ASSERT_EQ(m().Message(), "str_dialog_common_notdone");
    m().Click("dialog_common_button_center");
    EXPECT_EQ(store().names(), std::vector<std::string>{"Ann"});
    EXPECT_TRUE(store().owned());
  };
  // Gives the current game something to write, so adding Bea would first have to save Ann, which
  // fails.
  ++m().game.save.investigation;
  m().NewPlayer("Bea");
  expect_refusal();
  fs::remove(folder_.path() / "profiles/1.json.new");  // the list alone has to say no
  m().Open("profile");
  m().Click("dialog_profile_button_right");
  // Yes to the question whether the player is to be deleted. Ann can be saved again by now, but
  // the list cannot, and so she has to stay.
  m().Click("dialog_common_button_left");
  expect_refusal();
  fs::remove(folder_.path() / "profiles/list.json.new");
  m().engine.settings.Set("gamma", 1);
  m().engine.settings.Save();  // which tries again what has failed
  // Reads the folder with a second Profiles, to see that the list on disk says the same as the one
  // in memory: Ann neither vanished nor got company.
  engine::Profiles stored(folder_.path() / "profiles", m().engine.writer, m().engine.log);
  EXPECT_EQ(stored.names(), std::vector<std::string>{"Ann"});
}

// --- the first start

TEST_F(DialogsTest, ChecksOfALaunchWaitForEachOther) {
  for (const bool back : {false, true}) {
    // No player is made in the first round, so the second is a first start too, although the
    // folder is the same.
    Restart();
    // The second round closes each window with the key instead of its button and ignores the name
    // of the button. Both have to lead to the next check.
    const auto answer = [&](const char* button) { back ? m().Back() : m().Click(button); };
    m().engine.machine.forced_full_screen = true;
    m().engine.audio.device = false;
    // Three things are due at once: the forced full screen, the missing sound device and the
    // missing player. They come one at a time in this order, each when the one before is closed.
    m().game.dialogs->CheckForceFullScreen();
    m().hand.Wait(0.7);
    EXPECT_TRUE(m().Shown("togglescreen"));
    answer("dialog_togglescreen_button_center");
    EXPECT_EQ(m().Message(), "str_dialog_common_noaudio");

    m().engine.change_screen = [](bool, bool) { return false; };
    // The switch fails while the message about the sound is open. Its window must not cover that
    // message, and the next answer still leads on to the question for a name.
    m().engine.SetFullScreen(true);
    m().hand.Wait(0.7);
    EXPECT_FALSE(m().Shown("togglescreen"));
    answer("dialog_common_button_center");
    EXPECT_TRUE(m().Shown("addprofile"));

    // There is no way around a name.
    m().Back();
    EXPECT_TRUE(m().Shown("addprofile"));
    // Without these two buttons the player can only accept a name; the tests accept such a one
    // with the center button.
    EXPECT_FALSE(At("dialog_addprofile_button_left").visible);
    EXPECT_FALSE(At("dialog_addprofile_button_right").visible);
    // The same failure is told at once here, since the question for a name gives way to it, unlike
    // the message about the sound.
    m().engine.SetFullScreen(true);
    m().hand.Wait(0.7);
    EXPECT_TRUE(m().Shown("togglescreen"));
  }
}

TEST_F(DialogsTest, FromAChapterNothingIsToldAgain) {
  m().engine.machine.forced_full_screen = true;
  m().engine.audio.device = false;
  // With a player present there is no reason to ask for a name either, so nothing at all may be
  // open at the end.
  m().NewPlayer("Mila");
  m().game.dialogs->is_fromgame = true;
  m().game.dialogs->CheckForceFullScreen();
  m().hand.Wait(0.7);
  EXPECT_FALSE(m().AnyShown());
}

TEST_F(DialogsTest, ConsentGoesOnOnlyWhenItIsAccepted) {
  int accepted = 0;
  // Counts how often the next step is taken, so the test sees both that it does not come too early
  // and that it comes once.
  m().game.dialogs->gdprAcceptNextStep = [&] { ++accepted; };
  m().Open("gdpr");
  EXPECT_EQ(At("wnd_dialog_gdpr").pos_y, 334);
  EXPECT_EQ(At("pnt_dialog_gdpr_bot").pos_y, 290);
  // The key must not close this window, as is checked below after all the side ways have been
  // tried.
  m().Back();
  // Without a page in the settings the text is shown in a window of the game. With page_privacy
  // set, the other button sends a request to the services instead.
  m().Click("dialog_gdpr_button_termsofuse");  // which have no page
  EXPECT_EQ(At("txt_dialog_privacy_1").text, "The rules of the house are few.");
  m().Click("but_dialog_privacy_button_close");
  m().engine.config.Set("page_privacy", "https://hidden-hall.example/privacy");
  m().Click("dialog_gdpr_button_privacypolicy");
  // Stops the test here, because calling back() on an empty vector is undefined.
  ASSERT_FALSE(m().engine.services->requests.empty());
  EXPECT_EQ(m().engine.services->requests.back().arguments[0],
            "https://hidden-hall.example/privacy");
  EXPECT_TRUE(m().Shown("gdpr"));
  EXPECT_EQ(accepted, 0);
  m().Click("dialog_gdpr_button_accept");
  EXPECT_FALSE(m().AnyShown());
  EXPECT_EQ(accepted, 1);

  Object& text = At("txt_dialog_gdpr");  // a longer one in another language
  text.disprawtext = true;
  // Each line break makes the text a line higher, and the lower edge of the window has to move
  // down from 290 to hold it.
  for (int i = 0; i < 15; ++i) text.text += "\n";
  m().Open("gdpr");
  EXPECT_GT(At("pnt_dialog_gdpr_bot").pos_y, 290);
  text.fontsize = 90;
  m().Open("gdpr");
  // More than fifteen lines of size 90 need far more than the 114 units between 290 and 404, so
  // 404 is where the growth ends.
  EXPECT_EQ(At("pnt_dialog_gdpr_bot").pos_y, 404);
}

// --- players

TEST_F(DialogsTest, NamesAreKeptAsTheyAreTyped) {
  // Each row gives what is typed, what is stored and the message; an empty message means that the
  // name is accepted. The rows build on each other, since a name is a duplicate only after an
  // earlier row has stored it.
  const struct {
    std::string typed, stored, message;
  } cases[] = {
      {"  Player  ", "Player", ""},
      {"player", "", "str_dialog_common_existprofile"},
      {"   ", "", "str_dialog_common_emptyfield"},
      {"Зоя", "Зоя", ""},
      {"ЗОЯ", "", "str_dialog_common_existprofile"},
      {"Ηλίας", "Ηλίας", ""},
      {"ΗΛΊΑΣ", "", "str_dialog_common_existprofile"},
      {"../{0}\"</a>", "../{0}\"</a>", ""},
      {"Anna Maria Louise the Second", "Anna Maria Louis", ""},
  };
  // Blanks at both ends are cut, and a name of nothing but blanks is empty. Duplicates are found
  // without regard to case, in Cyrillic and Greek too, where the final ς and the capital Σ have to
  // count as the same letter. The last name is cut to 16 signs, "Anna Maria Louis".
  for (const auto& [typed, stored, message] : cases) {
    const size_t before = store().names().size();
    m().NewPlayer(typed);
    EXPECT_EQ(m().Message(), message) << typed;
    if (message.empty()) {
      EXPECT_EQ(store().current(), stored);
      EXPECT_FALSE(m().AnyShown());
      continue;
    }
    EXPECT_EQ(store().names().size(), before);
    // What is typed while the message covers the field must not get into it. After the message is
    // closed the field still has the refused text as it was typed, so "player" becomes "player2"
    // and even the blanks are kept.
    m().engine.input.Type("unseen");
    m().Click("dialog_common_button_center");
    m().engine.input.Type("2");
    EXPECT_EQ(At("ted_dialog_addprofile").text, typed + "2");  // another try
    m().Click("dialog_addprofile_button_right");
  }
  for (const auto& file : fs::recursive_directory_iterator(folder_.path())) {
    // A name may hold signs that mean something in a path, so it must not become part of a file
    // name.
    EXPECT_EQ(file.path().string().find("0}"), std::string::npos);
  }
  m().Open("profile");
  // The fourth accepted name, after Player, Зоя and Ηλίας, stands in the fourth line.
  EXPECT_EQ(At("txt_dialog_profile_names_4").text, "../{0}\"</a>");
  EXPECT_TRUE(At("txt_dialog_profile_names_4").disprawtext);
}

TEST_F(DialogsTest, KeysOnTheScreenWriteANameToo) {
  m().Open("addprofile", "new");
  // A reference, so each comparison below sees what the field holds at that moment.
  const std::string& name = At("ted_dialog_addprofile").text;
  const auto keys = [this](const std::string& signs) {
    for (const char sign : signs) m().Click("wnd_dialog_addprofile_" + std::string(1, sign));
  };
  EXPECT_EQ(name, "PLAYER");
  // The first key replaces the proposed name instead of adding to it, and the first letter becomes
  // a capital.
  keys("m");
  EXPECT_EQ(name, "M");
  // Ten signs are the limit for these keys: M, ilamila, 1 and 2 fit, and the 3 is dropped.
  keys("ilamila123");
  EXPECT_EQ(name, "Milamila12");
  m().Click("wnd_dialog_addprofile_backspace");
  EXPECT_EQ(name, "Milamila1");

  m().Open("addprofile", "new");
  EXPECT_EQ(name, "PLAYER");
  // The proposed name goes as a whole with one press, while a name that was written loses one
  // sign.
  m().Click("wnd_dialog_addprofile_backspace");
  EXPECT_EQ(name, "");
  keys("a");
  // Accepts the name from the keyboard, without a click on a button.
  m().engine.input.EditKey(13);
  EXPECT_EQ(store().current(), "A");
}

TEST_F(DialogsTest, EachPlayerKeepsHisGameAndADamagedOneIsToldOnce) {
  // The two lists belong together by index: Ann plays custom, Ben advanced and Cleo hardcore.
  const List names{"Ann", "Ben", "Cleo"}, modes{"custom", "advanced", "hardcore"};
  for (size_t i = 0; i < names.size(); ++i) {
    m().NewPlayer(names[i]);
    m().Open("gamemode", "options");
    m().Click("dialog_gamemode_" + modes[i] + "_check");
    // Custom opens a window of its own, which has to be closed before the mode can be accepted
    // below it.
    if (modes[i] == "custom") m().Click("dialog_gamemode_custom_button_center");
    m().Click("dialog_gamemode_button_left");
    // Changed directly in memory and not saved here. Adding the next player has to write the game
    // of the one before, and Restart writes that of the last.
    m().game.save.progress["std"].events["get_" + names[i]].done = true;
  }
  Restart();
  // The temporary stream is closed at the end of the statement, so the broken text is on disk at
  // once. The machine is already running by then, and still the damage is found: a player's file
  // is read when he is chosen.
  std::ofstream(folder_.path() / "profiles/2.json") << "{";

  const auto choose = [this](int slot) {
    m().Open("profile");
    m().Click("txt_dialog_profile_names_" + std::to_string(slot));
    m().Click("dialog_profile_button_left");
  };
  // Loads the player who was the last one before the restart, here Cleo.
  m().game.dialogs->CheckForceFullScreen();
  EXPECT_EQ(m().game.save.gamemode, kHardcore);
  EXPECT_TRUE(m().game.save.Event("std", "get_Cleo")->done);
  choose(2);
  EXPECT_EQ(m().Message(), "str_dialog_common_corrupt");
  m().Click("dialog_common_button_center");
  EXPECT_FALSE(m().AnyShown());
  // The damaged game begins anew with the casual mode, not with the hardcore mode of Cleo, who was
  // there before.
  EXPECT_EQ(m().game.save.gamemode, kCasual);
  // The damaged file is put aside and not overwritten, which its first and only sign proves.
  std::ifstream aside(folder_.path() / "profiles/2.json.damaged-1");
  EXPECT_EQ(aside.get(), '{');

  Restart();
  m().game.dialogs->CheckForceFullScreen();
  m().hand.Wait(0.7);
  // By now a good file has taken the place of the damaged one, so the next start has nothing to
  // tell.
  EXPECT_FALSE(m().AnyShown());
  EXPECT_EQ(store().current(), "Ben");
  choose(1);
  EXPECT_EQ(m().game.save.gamemode, kCustom);
  EXPECT_TRUE(m().game.save.Event("std", "get_Ann")->done);
  // Event gives something that tests as false when there is no such record, so this shows that
  // Cleo's game has not leaked into Ann's.
  EXPECT_FALSE(m().game.save.Event("std", "get_Cleo"));
}

TEST_F(DialogsTest, PlayersComeAndGo) {
  for (int i = 1; i <= 7; ++i) m().NewPlayer("P" + std::to_string(i));
  m().Open("profile");
  m().Click("dialog_profile_button_center");
  m().engine.input.Type("P8");
  m().Click("dialog_addprofile_button_left");
  EXPECT_TRUE(m().Shown("profile"));
  EXPECT_EQ(At("spr_dialog_profile_names_focus").pos_y, At("txt_dialog_profile_names_8").pos_y);
  // Eight players fill the list, so the button for adding takes no clicks until one of them goes.
  EXPECT_FALSE(At("dialog_profile_button_center").input);

  const auto remove = [this](int slot) {
    m().Click("txt_dialog_profile_names_" + std::to_string(slot));
    m().Click("dialog_profile_button_right");
    m().Click("dialog_common_button_left");
  };
  remove(3);
  EXPECT_EQ(store().current(), "P8");  // another one went
  EXPECT_EQ(At("spr_dialog_profile_names_focus").pos_y, At("txt_dialog_profile_names_7").pos_y);
  EXPECT_TRUE(At("dialog_profile_button_center").input);
  // This time the current player himself goes, and the first of the list takes his place.
  remove(7);
  EXPECT_EQ(store().current(), "P1");
  // Of eight players six are left. Deleting the first line six times empties the list, and the
  // question for a name comes by itself.
  for (int i = 0; i < 6; ++i) remove(1);
  EXPECT_TRUE(store().names().empty());
  EXPECT_TRUE(m().Shown("addprofile"));
  m().Click("dialog_addprofile_button_center");
  EXPECT_EQ(store().current(), "PLAYER");
  EXPECT_EQ(At("txt_dialog_profile_names_1").text, "PLAYER");
}

// --- leaving

TEST_F(DialogsTest, EveryWayOutLeadsOut) {
  m().NewPlayer("Mila");
  const struct {
    const char *dialog, *parameter;
    // The buttons that close everything. Buttons that lead on to another window or quit the game
    // are not in the table, and an empty list leaves just the key to be tried.
    List buttons;
  } cases[] = {{"addprofile", "add", {"right"}},
               {"common", "quit", {"right"}},
               {"common", "reset", {"right"}},
               {"common", "delprofile", {"right"}},
               {"common", "complete_std", {"center"}},
               {"common", "loaddata", {"center"}},
               {"common", "corrupt", {"center"}},
               {"common", "noaudio", {"center"}},
               {"common", "personaldata", {}},
               {"gamemode", "newgame", {}},
               {"gamemode", "options", {"left", "right"}},
               {"gamemode_custom", "", {"center"}},
               {"options", "menu", {"center"}},
               {"options", "game", {"right"}},
               {"playchoice", "", {"center"}},
               {"profile", "", {"left"}},
               {"togglescreen", "full", {"center"}}};
  for (const auto& [dialog, parameter, buttons] : cases) {
    m().Open(dialog, parameter);
    EXPECT_TRUE(m().Shown(dialog));
    m().Back();
    EXPECT_FALSE(m().AnyShown()) << dialog << " " << parameter;
    for (const std::string& button : buttons) {
      m().Open(dialog, parameter);
      m().Click(std::string("dialog_") + dialog + "_button_" + button);
      EXPECT_FALSE(m().AnyShown()) << dialog << " " << parameter << " " << button;
    }
    // A window that closes must let the level go on, and no way out may add or delete a player.
    EXPECT_FALSE(m().engine.level_paused()) << dialog;
    EXPECT_EQ(store().names(), List{"Mila"});
  }
}

TEST_F(DialogsTest, OneMessageTakesThePlaceOfAnother) {
  m().Open("common", "personaldata");
  EXPECT_EQ(At("txt_dialog_common_button_left").fontsize, 17);
  // Called without a wait, while the first message is still open: the new one takes its place at
  // once. One press of the key then closes everything, so the messages do not pile up.
  m().game.dialogs->DialogWindowShow("common", "complete_std");
  EXPECT_EQ(m().Message(), "str_dialog_common_complete_std");
  EXPECT_FALSE(At("dialog_common_button_left").visible);
  m().Back();
  EXPECT_FALSE(m().AnyShown());

  m().Open("common", "personaldata");
  m().Click("dialog_common_button_left");
  EXPECT_EQ(m().Message(), "str_dialog_common_loaddata");
  m().Back();
  m().Open("common", "quit");
  // The message about personal data uses a smaller size of 17 on the same button, so each message
  // has to set the size again and not inherit it.
  EXPECT_EQ(At("txt_dialog_common_button_left").fontsize, 20);
  m().Click("dialog_common_button_left");
  EXPECT_TRUE(m().engine.quitting());
}

// --- stories

TEST_F(DialogsTest, AStoryIsStartedContinuedOrBegunAnew) {
  m().NewPlayer("Mila");
  SaveTable& save = m().game.save;
  // The references are read again after resets, so a reset has to change the records where they
  // lie. A variable named std does not hide the namespace, because lookup before :: passes over
  // variables.
  CommonRecord &std = save.progress["std"].common, &ext = save.progress["ext"].common;
  const auto text = [this](const char* story) {
    return At(std::string("txt_dialog_playchoice_") + story + "_button_play").text;
  };
  const std::string first = "assets/levels/level/rm_entrypoint/miniback";

  const std::string changed = "assets/levels/level/rm_tower/miniback_night";
  // An empty entry is enough for the picture to count as present. Its path is put together from
  // the chapter, the room, "miniback" and the postfix that was set for the room.
  m().engine.assets.pictures[changed] = {};
  m().game.profiles->SetMinibackPostfixForRoom("rm_tower", "_night", "std");
  std = {.gamestart = true, .chapter = "level", .currentroom = "rm_tower"};
  m().Open("playchoice");
  EXPECT_EQ(At("spr_dialog_playchoice_std_miniback").res, changed);
  m().Back();

  // There is no picture for such a room, so the one of the first room is shown. The second story
  // stays hidden, since the first has not been won.
  std.currentroom = "../../secret";
  m().Open("playchoice");
  EXPECT_EQ(text("std"), "str_dialog_playchoice_continue");
  EXPECT_EQ(At("spr_dialog_playchoice_std_miniback").res, first);
  EXPECT_EQ(At("spr_dialog_playchoice_std").pos_x, 0);
  EXPECT_FALSE(At("spr_dialog_playchoice_ext").visible);
  m().Click("spr_dialog_playchoice_std_button_reset");
  // Yes wipes the story at once, before the mode is asked for. Therefore the button says play and
  // no longer continue, although the second question is left by the key.
  m().Click("dialog_common_button_left");
  m().Back();  // from the question how hard it is to be
  EXPECT_TRUE(m().Shown("playchoice"));
  EXPECT_EQ(text("std"), "str_dialog_playchoice_play");
  m().Back();

  // Won but not begun again: the reset button is off, the play button says play, and the second
  // story appears at 220. The old event is still there, which is why playing has to ask first.
  std = {.gamewin = true, .chapter = "level"};
  ext.gamestart = true;
  save.progress["std"].events["get_rope"].done = true;
  m().Open("playchoice");
  EXPECT_EQ(text("std"), "str_dialog_playchoice_play");
  EXPECT_EQ(text("ext"), "str_dialog_playchoice_continue");
  EXPECT_EQ(At("spr_dialog_playchoice_ext").pos_x, 220);
  EXPECT_FALSE(At("spr_dialog_playchoice_std_button_reset").input);

  // No changes nothing; yes leaves the victory, and the second story stays.
  m().Click("spr_dialog_playchoice_std_button_play");
  EXPECT_EQ(m().Message(), "str_dialog_common_reset");
  m().Click("dialog_common_button_right");
  EXPECT_TRUE(save.Event("std", "get_rope"));
  m().Click("spr_dialog_playchoice_std_button_play");
  m().Click("dialog_common_button_left");
  EXPECT_FALSE(save.Event("std", "get_rope"));
  EXPECT_TRUE(std.gamewin);
  EXPECT_TRUE(ext.gamestart);
  EXPECT_TRUE(m().Shown("gamemode"));

  // The film comes before the story, which then is the one that was chosen.
  Callback film;
  // Keeps what is to follow the film instead of calling it, so the test can look at the state in
  // between: the windows are closed, but the story has not begun.
  m().game.dialogs->DynamicStart = [&film](Callback then) { film = std::move(then); };
  m().Click("dialog_gamemode_hardcore_check");
  m().Click("dialog_gamemode_button_center");
  EXPECT_FALSE(m().AnyShown());
  EXPECT_FALSE(std.gamestart);
  film();
  EXPECT_TRUE(std.gamestart);
  EXPECT_EQ(save.gamemode, kHardcore);
  EXPECT_FALSE(m().game.is_inmenunow);
  EXPECT_TRUE(m().engine.loading_screen);
}

TEST_F(DialogsTest, ModeCountsWhenItIsAccepted) {
  m().NewPlayer("Mila");
  // Joins the names of all modes that are lit. Two lights at once would give "advancedhardcore"
  // and fail the comparison.
  const auto lit = [this] {
    std::string modes;
    for (const char* mode : {"casual", "advanced", "hardcore", "custom"}) {
      if (At(std::string("spr_dialog_gamemode_") + mode + "_check_light").alp > 0) modes += mode;
    }
    return modes;
  };
  int& mode = m().game.save.gamemode;
  mode = kAdvanced;
  m().Open("gamemode", "options");
  EXPECT_EQ(lit(), "advanced");
  m().Click("dialog_gamemode_hardcore_check");
  EXPECT_EQ(lit(), "hardcore");
  // Leaving with this button drops the new choice.
  m().Click("dialog_gamemode_button_right");
  EXPECT_EQ(mode, kAdvanced);

  m().Open("gamemode", "options");
  m().Click("dialog_gamemode_custom_check");
  EXPECT_TRUE(m().Shown("gamemode_custom"));
  m().Click("dialog_gamemode_custom_tasks_check");
  EXPECT_FALSE(m().game.save.gamemode_custom.tasks);
  EXPECT_FALSE(At("spr_dialog_gamemode_custom_tasks_check_light").visible);
  // Accepting the custom window is enough to set the mode. The key that then closes the window
  // below does not take it back.
  m().Click("dialog_gamemode_custom_button_center");
  EXPECT_EQ(lit(), "custom");
  m().Back();
  EXPECT_EQ(mode, kCustom);
}

TEST_F(DialogsTest, KnobStaysOnItsRail) {
  m().NewPlayer("Mila");
  m().Open("gamemode_custom");
  const Object& knob = At("spr_dialog_gamemode_custom_hint_scroll_slider");
  // The rail is 172 long and stands for 15 to 90 seconds, so 103.2 is 0.6 of it, or 60 seconds.
  EXPECT_NEAR(knob.pos_x, 103.2, 1e-9);
  const double& seconds = m().game.save.gamemode_custom.hint_value;
  engine::Input& input = m().engine.input;
  const Point left = At("dialog_gamemode_custom_hint_scroll").ScenePosition();
  const auto at = [&](double x, double y) { return Point{left.x + x, left.y + y}; };

  input.Press(at(100, 5));  // anywhere on the rail
  // 100 of 172 gives 58.6 seconds, which is cut to 58.
  EXPECT_EQ(seconds, 58);
  // A place of 2 gives 15.87 and so 15, while 2.3 just reaches 16. Places beyond the ends count as
  // the ends, and the height of the mouse does not matter once the knob is held.
  const std::pair<double, double> kPlaces[] = {{2, 15}, {2.3, 16}, {-300, 15}, {500, 90}};
  for (const auto& [x, value] : kPlaces) {
    input.Move(at(x, 60));
    EXPECT_EQ(seconds, value) << x;
  }
  input.Release(at(500, 60));
  EXPECT_EQ(m().engine.cursor_number(), CURSOR_DEFAULT);
  const Object& handle = At("dialog_gamemode_custom_hint_scroll_slider");
  EXPECT_EQ((Point{handle.pos_x, handle.pos_y}), (Point{172, 0}));
  EXPECT_EQ(knob.pos_x, 172);

  // Whatever whole second was chosen comes back.
  for (double value = 15; value <= 90; ++value) {
    m().game.save.gamemode_custom.hint_value = value;
    m().game.dialogs->Find("gamemode_custom")->Open("");
    // Drops the handle where opening has put it, so the seconds are worked out from the place
    // again. For 16 the place is about 2.293; a rounding error there could give 15.99 and be cut
    // to 15.
    handle.on_drop({&At(handle.name()), {}});
    EXPECT_EQ(seconds, value);
  }
}

// --- options

TEST_F(DialogsTest, OptionsCountAtOnceAndStay) {
  m().run.is_sounddevicechecked = true;
  m().Open("options", "menu");
  engine::Engine* engine = &m().engine;
  const auto drag = [&](const std::string& slider, double x) {
    const Point left = At("dialog_options_" + slider + "_scroll").ScenePosition();
    // The press has to hit the knob: volumes begin at the right end of a rail of 158, gamma in its
    // middle.
    engine->input.Press({left.x + 158 * (slider == "gamma" ? 0.5 : 1), left.y});
    engine->input.Move({left.x + 120, left.y});
    engine->input.Move({left.x + x, left.y});
    // Two moves, but the sample has started once, so moving on does not start it again. Gamma has
    // no sample, and letting go ends the others.
    EXPECT_EQ(engine->audio.Started("aud_temp_" + slider), slider == "gamma" ? 0 : 1);
    engine->input.Release({left.x + x, left.y});
    EXPECT_FALSE(engine->audio.Playing("assets/levels/common/audio/reserved/aud_temp_" + slider));
  };
  // 79 is half of 158 and gives a volume of 0.5. For gamma the middle is 1, and the right end
  // gives 1.5.
  drag("mus", 79);
  drag("voc", 0);
  drag("gamma", 158);
  EXPECT_EQ(engine->audio.Volume("soundtrack"), 0.5);
  EXPECT_EQ(engine->audio.Volume("voice"), 0);
  EXPECT_EQ(engine->audio.Volume("sfx"), 1);
  EXPECT_EQ(engine->settings.Number("gamma", 1), 1.5);

  const auto lit = [this](const std::string& check) {
    return At("spr_dialog_options_" + check + "_check_light").alp > 0;
  };
  for (const std::string check : {"fullscreen", "widescreen", "cursor", "perfmode"}) {
    const bool before = lit(check);
    m().Click("dialog_options_" + check + "_check");
    EXPECT_NE(lit(check), before) << check;
  }
  EXPECT_TRUE(engine->machine.full_screen);
  EXPECT_EQ(engine->scene.width(), 1366);
  EXPECT_TRUE(engine->settings.Flag("systemcursor", false));

  engine->change_screen = [](bool, bool) { return false; };
  // The switch fails, so a window tells it and the light has to stay as it was, on.
  m().Click("dialog_options_widescreen_check");
  EXPECT_TRUE(m().Shown("togglescreen"));
  EXPECT_EQ(At("txt_dialog_togglescreen").text, "str_dialog_widescreen");
  m().Click("dialog_togglescreen_button_center");
  EXPECT_TRUE(lit("widescreen"));
  m().Click("dialog_options_button_center");

  // A second engine on the same folder reads what is on disk, while the first is still running. So
  // the settings must have been written without waiting for the end of the game.
  const engine::Engine next({.assets = engine::AssetFolder(), .saves = folder_.path()});
  EXPECT_EQ(next.audio.Volume("soundtrack"), 0.5);
  EXPECT_EQ(next.settings.Number("gamma", 1), 1.5);
  EXPECT_TRUE(next.settings.Flag("perfmode", false));
}

TEST_F(DialogsTest, AFilmWaitsBehindAnyDialog) {
  m().game.iface->WidgetAdd("int_dialog_video", 30);
  m().engine.assets.videos["film"].seconds = 20;
  m().engine.scene.Create("obj_film", engine::Kind::kGroup);
  Object& film = m().engine.scene.Create("vid_film", engine::Kind::kVideo);
  film.res = "film";
  film.AttachTo("obj_film");
  m().game.iface->DialogVideoShow("obj_film");
  film.PlayVideo();
  m().hand.Wait(1);
  const std::tuple<const char*, const char*, const char*> kDialogs[] = {
      {"options", "game", "right"}, {"leave", "", "right"}, {"common", "notsaved", "center"}};
  for (const auto& [dialog, parameter, button] : kDialogs) {
    m().Open(dialog, parameter);
    // Taken after the window has opened, so an equal number a second later means that the film
    // stands still and is not just slow.
    const double frame = film.frame;
    EXPECT_GT(frame, 0);
    m().hand.Wait(1);
    EXPECT_EQ(film.frame, frame) << dialog;
    EXPECT_TRUE(m().engine.level_paused()) << dialog;
    m().Click(std::string("dialog_") + dialog + "_button_" + button);
    EXPECT_GT(film.frame, frame) << dialog;
    EXPECT_FALSE(m().engine.level_paused()) << dialog;
  }
  EXPECT_FALSE(At("dialog_options_button_credits").visible);

  // Also one that is gone by the time they close gives the sounds back.
  m().engine.audio.Play({.path = "a bell", .channel = "sfx"});
  m().game.iface->DialogVideoHide();
  m().Open("options", "game");
  m().hand.Wait(1);
  m().Click("dialog_options_button_right");
  m().hand.Wait(1);
  EXPECT_FALSE(m().engine.audio.Playing("a bell"));
  EXPECT_TRUE(At("obj_film").active);
}

}  // namespace dialogs_test
}  // namespace game
