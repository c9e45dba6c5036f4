/*
 * Replays every game in the table from the secret room's hub while two stories lie in the same
 * save, and checks that it can be entered, left, resumed, resumed after a restart and won. A table
 * row becomes a selection in the hub's record, which has to be written before the chapter starts.
 * The test then compares snapshots: the stories and the selection must be the same at the end as
 * before, and the progress in the game must be the same after each return. Each snapshot is a
 * copy, so later play can't alter it.
 */
#include <algorithm>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/locks.h"
#include "tests/unit/levelscr/secret_room.h"
#include "tools/player/hint_follower.h"

namespace game::secretroom {
namespace {

struct Replay {
  std::string module;
  // Counts from 1, separately for the mg_ and the ho_ modules.
  int index;                          // in its list
  // Compared as a sequence, so the names must stand in the order in which the events are walked;
  // the rows here are alphabetical.
  std::vector<std::string> marked{};  // the story's other events there
  std::vector<std::string> move{};    // the clicks of one, where a single touch is none
};
// GoogleTest finds this by its argument and prints the module for a failing row.
void PrintTo(const Replay& replay, std::ostream* out) { *out << replay.module; }

const Replay kReplays[] = {
    {"mg_cache", 1, {"get_goldruler", "get_schoolcup"}},
    {"mg_wispy", 2},
    {"mg_removespels", 3, {"use_directorspell", "use_professorspell", "use_teacherspell"}},
    {"mg_closeddoor",
     4,
     {"clk_bookmark", "get_bookmark", "use_blueelement", "use_greenelement", "use_redelement"}},
    {"mg_leviathan", 5},
    {"mg_throne", 6, {"use_staramulet"}},
    {"mg_mosaic", 7, {"get_goldbag", "use_mosaicpart"}},
    {"mg_ravenplans", 8, {"get_deathamulet"}},
    {"mg_greenhousegate",
     9,
     {"use_magicstar1", "use_magicstar2"},
     {"spr_greenhousegate_star12", "spr_greenhousegate_star32"}},
    {"mg_magiccacheext", 10, {"get_monogramaext", "use_magicbugext"}},
    {"mg_gearsext", 11, {"get_greenstoneext", "use_biggearext", "use_littlegearext"}},
    {"mg_transformationext",
     12,
     {},
     {"spr_transformationext_arrow_1_s", "obj_transformationext_arr_left"}},
    {"mg_oblivionext", 13},
    {"ho_understairs", 1},
    {"ho_gretastory", 2},
    {"ho_labcabinet", 3},
    {"ho_sketches", 4},
    {"ho_inpiano", 5},
    {"ho_onship", 6},
    {"ho_wardrobe", 7},
    {"ho_inboxho", 8},
    {"ho_behindaltar", 9},
    {"ho_newspellho", 10},
    {"ho_haroldthingsext", 11},
    {"ho_sandext", 12},
    {"ho_riteext", 13}};

class EachReplay : public SecretRoom, public testing::WithParamInterface<Replay> {
 protected:
  // For mg_throne this gives tab 1 with minigame 6, for ho_onship tab 2 with hidden-object game 6;
  // the list not in use stays at 1.
  void SetUp() override {
    Record(kHubEvent).state = {{"tab_current", minigame ? 1 : 2},
                               {"minigames_current", minigame ? GetParam().index : 1},
                               {"hogames_current", minigame ? 1 : GetParam().index},
                               {"secretgame_current", 1}};
    // One story has won this game, and the other is in the middle of it.
    game().save.progress["std"].events[win] = {.done = true, .start = true};
    game().save.progress["ext"].events[win] = {.start = true, .skiptimer = 0.5, .state = "theirs"};
  }

  /// All that is saved, but for the secret room's own. A hint leaves its mark wherever it is taken.
  Value Stories() const {
    Value saved = ToValue(game().save);
    for (const char* field : {"currentprogress", "bot"}) saved.erase(field);
    saved["progress"].erase("scr");
    saved["achievements"]["data"].erase("ho_without_hint_all");
    return saved;
  }

  /// The board, or what was found and freed.
  Value Achieved() const {
    // Time alone must not count as progress, so the skip timer stays out of the comparison.
    Value record = ToValue(game().save)["progress"]["scr"][win];
    record.erase("skiptimer");
    return record;
  }

  // A failed ASSERT leaves only this helper, so callers wrap it in ASSERT_NO_FATAL_FAILURE. The
  // loop gives the locks at most 40 times 0.25, or ten seconds, to open.
  void Play() {
    ASSERT_EQ(room(), kHub);
    Press("play", 1.6);
    ASSERT_EQ(room(), module);
    for (int i = 0; i < 40 && game().locks->locked(); ++i) Wait(0.25);
  }

  /// By the sign in the exit, which has to answer in the middle of play.
  void Leave() {
    session.hand().Click(game().scene["spr_" + ShortName(module) + "_way_back"].ScenePosition());
    Wait(1.1);
  }

  /// Tries what answers on the board until that has something to keep.
  void MakeAMove() {
    // The row's own clicks come first. Only if they leave the record as it was are the pieces
    // tried one by one, until one changes it.
    const Value before = Achieved();
    for (const std::string& object : GetParam().move) Click(object, 0.6);
    follower.Settle();
    if (Achieved() != before) return;
    std::vector<std::string> pieces;
    for (const Object* object : game().scene.All()) {
      const bool answers = object->on_press || object->candrag;
      if (answers && object->HangsBelow(game().scene[module]) &&
          !object->name().starts_with("grm_"))
        pieces.push_back(object->name());
    }
    // Sorting makes the order of attempts independent of the scene's order. Names are kept instead
    // of pointers, so each piece is looked up afresh after the drags before it.
    std::ranges::sort(pieces);
    for (const std::string& piece : pieces) {
      const auto at = session.hand().FindPointOn(game().scene[piece]);
      // A piece that can't be touched now is passed over.
      if (!at) continue;
      session.hand().Drag(*at, {at->x + 70, at->y});
      follower.Settle();
      if (Achieved() != before) return;
    }
    FAIL() << "no move was kept";
  }

  void FindSomething() {
    // Stops at two finds, so that something is left to resume and to win.
    for (int hints = 0; hints < 12 && Record(win).found.size() < 2; ++hints) FollowAHint();
    ASSERT_GE(Record(win).found.size(), 2u);
  }

  void FollowAHint() {
    follower.Step();
    follower.Settle();
  }

  // GoogleTest sets the parameter before it builds the fixture, so initializers may read it. The
  // two members after this one are derived from it and must stay below.
  const std::string module = GetParam().module, win = "win_" + ShortName(module);
  const bool minigame = module.starts_with("mg_");
  tools::HintFollower follower{session};
};

TEST_P(EachReplay, IsEnteredLeftResumedAndWonWithoutTouchingTheStories) {
  const Value stories = Stories(), selection = Record(kHubEvent).state;
  Enter();
  ASSERT_NO_FATAL_FAILURE(Play());
  std::vector<std::string> marked;
  for (const auto& [event, record] : game().save.progress["scr"].events) {
    if (record.done && record.start) marked.push_back(event);
  }
  EXPECT_EQ(marked, GetParam().marked);
  for (const std::string& event : marked) {
    // What a marked event would hand out or use up must be gone from the scene.
    EXPECT_FALSE(game().scene.Exists(game().hints->Find(event)->get_obj)) << event;
  }
  ASSERT_NO_FATAL_FAILURE(minigame ? MakeAMove() : FindSomething());
  const Value achieved = Achieved();

  Leave();
  ASSERT_NO_FATAL_FAILURE(Play());
  EXPECT_EQ(Achieved(), achieved);

  session.StartAgain(true);
  Wait(0.6);
  ASSERT_NO_FATAL_FAILURE(Play());
  EXPECT_EQ(Achieved(), achieved);
  for (const Find& find : Record(win).found) {
    EXPECT_FALSE(game().scene.Exists(find.object + find.item)) << find.object << find.item;
  }

  // Sixty hints are the limit; a win shows itself by the change of room.
  for (int hints = 0; hints < 60 && room() == module; ++hints) FollowAHint();
  ASSERT_EQ(room(), kHub);
  EXPECT_EQ(game().Place(module), nullptr) << "the chapter has started again";
  // After the win the record is back at its beginning, with no board or finds left in it.
  EXPECT_EQ(Achieved(), (Value{{"done", 0}, {"start", 0}}));
  EXPECT_EQ(Record(kHubEvent).state, selection);
  // The difference is an empty array when both agree; otherwise the failure names just the paths
  // that changed.
  EXPECT_EQ(Value::diff(stories, Stories()), Value::array());
  for (const std::string& line : session.engine().log.lines()) {
    EXPECT_FALSE(line.starts_with("WARNING")) << line;
  }
}

// GoogleTest needs unique names of letters, digits and underscores, so no module may stand in two
// rows.
INSTANTIATE_TEST_SUITE_P(SecretRoom, EachReplay, testing::ValuesIn(kReplays),
                         [](const auto& info) { return info.param.module; });

}  // namespace
}  // namespace game::secretroom
