/*
 * Checks a star of coloured points that are turned in groups, and the triangles between them that
 * Match colours. The star is won when all twelve triangles are blue, saved as 3.
 */
#include "game/levels/level/mg_closeddoor/star.h"

#include <gtest/gtest.h>

namespace game {
namespace star_test {

using closeddoor::Star;
using engine::Value;

Star AfterOneTurn() {
  Star star;
  // Matching before the turn colours triangles from the starting points; the second Match then
  // shows that they keep their colour after those points have moved.
  star.Match();
  star.Rotate(6);  // the lower left point
  star.Match();
  return star;
}

TEST(Star, ATurnGoesClockwiseAndTrianglesKeepTheirColour) {
  const Value saved = AfterOneTurn().Save();
  EXPECT_EQ(saved, Value::parse(R"({"star": [[3], [2,2,4,4], [3,5,4], [1,2,1,3], [1]],
                                    "triangle": [[0], [2,0,0,0,4], [0,0,0,0,0], [1]]})"));
  Star loaded;
  loaded.Load(saved);
  EXPECT_EQ(loaded.Save(), saved);
}

TEST(Star, ThreeOfAnotherColourTakeABlueTriangleBack) {
  Star star;
  star.Solve();
  // Solve makes the triangles blue without need of matching points, so this Match recolours some
  // of them and the win is lost.
  EXPECT_EQ(star.Match().count(), 9u);
  EXPECT_EQ(star.triangle(1), Star::kGreen);
  EXPECT_FALSE(star.IsWon());
}

TEST(Star, ADamagedSaveBeginsAnew) {
  // Colours 1 to 4 have three points each. Turning the top point from 3 to 1 leaves two of colour
  // 3, too few for a match.
  const std::pair<const char*, const char*> damages[] = {
      {"", R"("star")"},
      {"/star/0", "[3,3]"},
      {"/star/0/0", "1"},  // two blue ones can never win
      {"/star/4", "[]"},
      {"/triangle/0/0", "5"},
      {"/triangle/1/2", "-1"},
      {"", R"({"star": [[3], [2,2,4,1], [3,5,4], [1,2,4,3], [1]],
               "triangle": [[3], [3,3,3,3,3], [3,3,3,3,3], [3]]})"},  // won without a turn
  };
  for (const auto& [path, value] : damages) {
    Value saved = AfterOneTurn().Save();
    saved[Value::json_pointer(path)] = Value::parse(value);
    Star star = AfterOneTurn();
    star.Load(saved);
    EXPECT_EQ(star.Save(), Star().Save()) << path << " = " << value;
  }
}

}  // namespace star_test
}  // namespace game
