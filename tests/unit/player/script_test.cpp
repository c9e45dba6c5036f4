/*
 * Plays short scripts against real chapters and compares the verdict and the first line of output
 * with what is expected. Play() writes the script to a temporary folder, runs it and cuts the
 * folder's path off, so an expected message can begin with a.play and the number of the script's
 * line. The last two tests drive a session directly instead, where errors and faults wait until
 * they are taken.
 */
#include "tools/player/script.h"

#include <gtest/gtest.h>

#include <sstream>

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/story/flags.h"
#include "platform/host/folders.h"

namespace script_test {

/// Whether the script holds, and the first line that is written out, without the file's folder.
std::pair<bool, std::string> Play(const std::string& script) {
  const TempFolder folder;
  std::ostringstream out;
  const bool held = tools::PlayScript(folder.Write("a.play", script), engine::AssetFolder(), out);
  // Without a newline find() gives npos, and substr() then returns the whole output, which may be
  // empty.
  std::string line = out.str().substr(0, out.str().find('\n'));
  // The + 1 takes the separator after the folder as well, so that the line begins with a.play and
  // not with a slash.
  if (line.starts_with(folder.path().string())) line.erase(0, folder.path().string().size() + 1);
  return {held, line};
}

TEST(ScriptTest, WhatHoldsPassesAndIsShown) {
  // Covers the edges of the language: a # inside quotes is part of the text, a quote inside a
  // comment opens nothing, a field of an absent object equals nil, and until with 0 seconds passes
  // if the condition holds already.
  const std::string script = R"(start workshop   # "a comment
    wait 1
    expect room != "rm_#yard"
    expect room ~ yard
    expect saved gamemode <= 0
    expect saved gamemode >= 0
    expect object spr_none.alp = nil
    until exists spr_yard_scissors within 0
    show recorded room)";
  EXPECT_EQ(Play(script), std::pair(true, std::string("rm_yard")));
}

TEST(ScriptTest, TheFirstLineThatFailsIsNamedWithWhatWas) {
  const std::pair<const char*, const char*> cases[] = {
      {"expect room = rm_attic", R"(expected room = rm_attic, was "rm_yard")"},
      {"expect saved gamemode < 0", "expected saved gamemode < 0, was 0"},
      {"expect done get_misspelt = false", "expected done get_misspelt = false, was nil"},
      {"until has inv_scissors within 0.1", "expected has inv_scissors within 0.1 s, was false"},
      {"click spr_none", "expected spr_none to click, was missing"},
      {"drag 10 10 spr_none", "expected spr_none to drag to, was missing"},
      {"start nowhere", "there is no chapter nowhere"},
      {"do common.Fly()", R"(there is no operation "common.Fly")"},
      {"start workshop at get_none", "there is no event get_none"},
      {"do common_impl.SoundSfx('aud_none')",
       "expected no error in the log, was ERROR: aud file not exist; aud_none"},
      {"wait 1 2", R"(can't read "2")"},
  };
  for (const auto& [line, fault] : cases) {
    // The line under test is the second of three, so each fault is reported at a.play:2. Whatever
    // the third line does, it must not be named first.
    EXPECT_EQ(Play(std::string("start workshop\n") + line + "\njump"),
              std::pair(false, std::string("a.play:2: ") + fault));
  }
  EXPECT_EQ(Play("reload").second, "a.play:1: nothing runs: start a chapter first");
}

TEST(ScriptTest, ATextThatIsShownAsItsKeyIsAnError) {
  // The fault is reported at the wait on the third line, not at the line before it that asked for
  // the dialog.
  EXPECT_TRUE(Play("start workshop\ndo interface.DialogShow('str_none')\nwait 1")
                  .second.starts_with("a.play:3: expected no error in the log, was ERROR: "));
}

TEST(ScriptTest, WhatCanBeClickedIsNotUnreachable) {
  EXPECT_TRUE(
      Play("start level at get_scissors\nwait 2\nunreachable gzz_entrypoint_stairs")
          .second.starts_with("a.play:3: expected gzz_entrypoint_stairs to be out of reach"));
}

TEST(ScriptTest, ANameThatNeverExistedIsAnErrorOnceAndADeletedOneIsNone) {
  tools::Session session(engine::AssetFolder());
  session.StartChapter("workshop");
  game::Game& game = session.game();
  game.scene["spr_yard_scissors"].Delete();
  // Two rounds use the same wrong names, yet three errors are expected and not six, as each name
  // is reported once. The deleted object is used in both rounds too and adds none.
  for (int i = 0; i < 2; ++i) {
    session.hand().Step();
    game.scene["spr_yard_scissors"].visible = true;
    game.scene["spr_yard_sissors"].visible = true;
    game.flags->Done("get_sissors");
    game.anim->Light("spr_yard_lmap", true);
  }
  EXPECT_EQ(session.TakeErrors(),
            (std::vector<std::string>{"ERROR: there is no object spr_yard_sissors",
                                      "ERROR: there is no event get_sissors",
                                      "ERROR: there is no object spr_yard_lmap"}));
}

TEST(ScriptTest, AFaultThatTheGameSurvivesIsKeptForTheScript) {
  tools::Session session(engine::AssetFolder());
  session.StartChapter("workshop");
  // The exception is thrown inside the Step() below, which still returns normally, so the session
  // has to be asked for the fault.
  session.engine().timeline.Soon([] { throw std::runtime_error("broken"); });
  session.hand().Step();
  EXPECT_EQ(session.TakeFault(), "broken");
  // Taking the fault also clears it, so the second call has nothing to give.
  EXPECT_EQ(session.TakeFault(), std::nullopt);
}

}  // namespace script_test
