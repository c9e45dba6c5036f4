/*
 * Checks StarFigures first as bare numbers and then by hand in a running game. The figures begin
 * turned away from their places and are brought home by turning them about single stars. The first
 * tests cover the starting poses, the tolerance and damaged saves. The class below drives a
 * session with the mouse, where a figure that has come home fades out and later levels follow
 * earlier ones.
 */
#include "game/levels/levelext/mg_oblivionext/star_figures.h"

#include <gtest/gtest.h>

#include "game/levels/common/locks.h"
#include "game/levels/common/story/flags.h"
#include "platform/engine.h"
#include "platform/host/folders.h"
#include "tools/player/session.h"

namespace star_figures_test {

using engine::Value;
using game::oblivionext::StarFigures;

// So many steps of holding turn a figure by one radian. Figure 1_1 starts at 5.2832, which is a
// full turn less 1, and one hold brings it home.
constexpr int kRadian = 115;  // steps

// Returns a reference into the save, so a damage writes straight into it.
Value& FirstFigure(Value& saved) { return saved["state"][0][0]; }

// The angles are a full turn less whole radians: 4.2832 lacks 2 and 1.2832 lacks 5. The play test
// below turns each figure just as many times.
TEST(StarFiguresTest, BeginSlipped) {
  const Value state = StarFigures().Save()["state"];
  const struct {
    int level, figure;
    double x, y, ang;
  } starts[]{{1, 1, 342.5, 466.2, 5.2832}, {2, 1, 399.4, 514.3, 5.2832},
             {2, 2, 797.9, 185.1, 4.2832}, {2, 3, 302.0, 183.4, 3.2832},
             {3, 1, 265.7, 255.3, 1.2832}, {3, 2, 507.9, 535.6, 2.2832},
             {3, 3, 789.8, 335.1, 3.2832}, {3, 4, 88.7, 261.3, 4.2832}};
  for (const auto& start : starts) {
    const Value& figure = state[start.level - 1][start.figure - 1];
    EXPECT_NEAR(figure["pos_x"].get<double>(), start.x, 0.06);
    EXPECT_NEAR(figure["pos_y"].get<double>(), start.y, 0.06);
    EXPECT_NEAR(figure["ang"].get<double>(), start.ang, 0.0001);
  }
}

// Up to 15 on either axis and up to 0.075 radians still fit. Angles wrap, so a full turn less
// 0.0749 is as near as 0.0749 itself, while 0.076 is too far on both sides.
TEST(StarFiguresTest, FitUpToTheLimitsAndNoFurther) {
  constexpr double kCircle = 2 * std::numbers::pi;
  const struct {
    double dx, dy, ang;
    bool fits;
  } poses[]{{15, -15, 0.075, true}, {-15, 15, kCircle - 0.0749, true},
            {15.1, 0, 0, false},    {0, -15.1, 0, false},
            {0, 0, 0.076, false},   {0, 0, kCircle - 0.076, false}};
  StarFigures second_sky;
  second_sky.Solve();
  second_sky.NextLevel();
  for (const auto& pose : poses) {
    Value saved = second_sky.Save();
    Value& figure = saved["state"][1][0];
    figure["pos_x"] = second_sky.PlaceOf(1).x + pose.dx;
    figure["pos_y"] = second_sky.PlaceOf(1).y + pose.dy;
    figure["ang"] = pose.ang;
    StarFigures loaded;
    loaded.Load(saved);
    // A refused save would fall back to the first level, and the answer of IsOnPlace would then
    // say nothing about this pose.
    ASSERT_EQ(loaded.level(), 2);
    EXPECT_EQ(loaded.IsOnPlace(1), pose.fits) << pose.dx << " " << pose.dy << " " << pose.ang;
  }
}

TEST(StarFiguresTest, ADamagedSaveBeginsAnew) {
  StarFigures played;
  // One turn makes the save differ from a new game, so the round trip and the first damage both
  // prove something.
  played.TurnAbout(1, 3);
  StarFigures loaded;
  loaded.Load(played.Save());
  ASSERT_EQ(loaded.Save(), played.Save());

  const std::function<void(Value&)> damages[]{
      [](Value& saved) { saved = "stars"; },
      [](Value& saved) { saved["lvl"] = 3; },
      [](Value& saved) { saved["lvl"] = 0; },
      [](Value& saved) { saved["state"][2].erase(1); },
      [](Value& saved) { FirstFigure(saved) = 7; },
      [](Value& saved) { FirstFigure(saved)["ang"] = "left"; },
      [](Value& saved) { FirstFigure(saved)["pos_x"] = 1e300; },
      [](Value& saved) { FirstFigure(saved)["points"].erase(0); },
      [](Value& saved) { FirstFigure(saved)["on_wright_place"] = true; }};
  for (const auto& damage : damages) {
    Value saved = played.Save();
    damage(saved);
    loaded.Load(saved);
    EXPECT_EQ(loaded.Save(), StarFigures().Save()) << saved;
  }
}

// Starts a session at the puzzle and offers the moves of a player's hand: hold a star, let go, and
// bring a figure home.
class StarFiguresInPlay : public testing::Test {
 protected:
  void SetUp() override {
    session_.NewPlayer("Player", 0);
    session_.StartAt("levelext", "win_oblivionext");
    session_.hand().Wait(2);
  }

  // Takes a figure such as "2_3" or one of its stars such as "2_3_4".
  engine::Object& Figure(const std::string& id) {
    return session_.engine().scene["obj_oblivionext_figure_" + id];
  }

  // Presses on a star and keeps the mouse moving for the given number of steps. The cursor hardly
  // leaves the star, for the turn depends on the steps and not on the distance.
  void Hold(const std::string& star, int steps) {
    const engine::Point at = Figure(star).ScenePosition();
    engine::Input& input = session_.engine().input;
    input.Move(at);
    input.Press(at);
    for (int step = 0; step < steps; ++step) {
      input.Move({at.x + 1, at.y});
      input.Move({at.x + 2, at.y});  // counts once
      session_.hand().Step();
    }
  }

  // Releases where the cursor is and waits until the figure has settled, since the checks that
  // follow look at its alpha and input.
  void LetGo() {
    session_.engine().input.Release(session_.engine().input.cursor());
    session_.hand().Wait(4);
  }

  // Turns the figure by one radian about each star in the given order. It must take input again
  // before each hold, and its alpha goes from 0.6 to 0 once it is home.
  void TurnHome(const std::string& figure, const std::vector<int>& stars) {
    EXPECT_EQ(Figure(figure).alp, 0.6) << figure;
    for (const int star : stars) {
      EXPECT_TRUE(Figure(figure).input) << figure;
      Hold(figure + "_" + std::to_string(star), kRadian);
      LetGo();
    }
    EXPECT_EQ(Figure(figure).alp, 0) << figure;
  }

  // The hum has three recordings, and any of them counts.
  bool Hums() {
    for (const char* number : {"1", "2", "3"}) {
      const std::string path = "assets/levels/common/audio/aud_turn_starsext_";
      if (session_.engine().audio.Playing(path + number)) return true;
    }
    return false;
  }

  tools::Session session_{engine::AssetFolder()};
};

TEST_F(StarFiguresInPlay, AreWonByHandAcrossALoad) {
  TurnHome("1_1", {1});
  TurnHome("2_1", {2});
  TurnHome("2_2", {4, 3});
  TurnHome("2_3", {6, 4, 2});
  TurnHome("3_4", {5, 2});

  // The third level is left half done: after the load 3_4 must still be home and the others still
  // open.
  session_.StartAgain(true);
  session_.hand().Wait(2);
  EXPECT_EQ(Figure("3_4").alp, 0);
  TurnHome("3_3", {6, 4, 2});
  TurnHome("3_2", {3, 6, 4, 2});
  // One figure is still missing, so the win mustn't come early.
  EXPECT_FALSE(session_.game().flags->Done("win_oblivionext"));
  TurnHome("3_1", {9, 6, 8, 4, 3});
  session_.hand().Wait(1);
  EXPECT_TRUE(session_.game().flags->Done("win_oblivionext"));
  EXPECT_EQ(session_.TakeErrors(), std::vector<std::string>{});
}

// Locks the game while the star is held. The release must still stop the sound and leave the
// figure open to be grasped again.
TEST_F(StarFiguresInPlay, ADropUnderTheLockEndsTheHum) {
  Hold("1_1_1", kRadian);
  ASSERT_TRUE(Hums());
  session_.game().locks->Lock(true);
  LetGo();
  EXPECT_FALSE(Hums());
  EXPECT_TRUE(Figure("1_1").input);
}

}  // namespace star_figures_test
