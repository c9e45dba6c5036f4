/*
 * Saves progress records that are damaged or contradict the story, loads them and checks what the
 * load makes of them. The first test spoils the done field of one event on its way to the disk and
 * expects its value to be told from other events. The second marks three events as begun and
 * expects that to last only for the win_ event. In both, the state is prepared in memory first,
 * then saved and loaded again.
 */
#include <gtest/gtest.h>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/profiles.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace lost_flag_test {

TEST(LostFlagTest, WhatADamagedRecordWasIsToldFromTheRestOfTheStory) {
  struct Case {
    const char *event, *reached, *left_out;
    bool done;
  };
  for (const auto& [event, reached, left_out, done] :
       {Case{"get_zavezebag", "get_scissors", "", true},
        {"get_scissors", "get_whistle", "get_partcoatarms1", true},  // they were used since
        {"get_notebook", "opn_cellar", "get_partcoatarms1", false},  // nothing has needed it
        {"win_lattice", "get_scissors", "", false}}) {
    tools::Session session(engine::AssetFolder());
    session.StartAt("level", reached);
    // An empty string leaves the progress as StartAt() made it; otherwise this one event is turned
    // back to not done.
    if (*left_out) session.game().save.Event("std", left_out)->done = false;
    engine::Profiles& store = session.engine().profiles;
    // The table is rebuilt from the save before one field is spoilt, so everything else reaches
    // the disk as the game holds it.
    store.before_save = [&, event = event] {
      store.table = game::ToValue(session.game().save);
      store.table["progress"]["std"][event]["done"] = "damaged";
    };
    session.game().profiles->Save();
    session.Launch();  // the menu saves again before any chapter is loaded
    session.game().profiles->ProfileSet("Player", false);
    session.StartChapter("level");
    EXPECT_EQ(session.game().flags->Done(event), done) << event;
  }
}

/// Else the load takes a thing away that was never taken, and the story can't go on.
TEST(LostFlagTest, OnlyWhatIsWonCanHaveBegunBeforeItIsDone) {
  tools::Session session(engine::AssetFolder());
  session.StartAt("level", "get_scissors");
  for (const char* event : {"get_scissors", "get_mosaicpart1", "win_lattice"}) {
    session.game().save.Event("std", event)->start = true;
  }
  session.game().profiles->Save();
  session.StartAgain(false);
  const game::Flags& flags = *session.game().flags;
  EXPECT_FALSE(flags.IsEventStart("get_scissors") || flags.IsEventStart("get_mosaicpart1"));
  EXPECT_TRUE(flags.IsEventStart("win_lattice"));
  const std::string& thing = session.game().hints->Find("get_scissors")->get_obj;
  EXPECT_TRUE(session.engine().scene.Exists(thing));
}

}  // namespace lost_flag_test
