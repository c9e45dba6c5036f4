/*
 * Keeps the pose of every figure in three fixed skies, and decides when a figure fits and which
 * saved state is accepted. The shapes in Sky are constant; a pose starts at the shape's place, is
 * swivelled away about some of its stars, and comes back through small turns about stars the
 * player picks. A pose holds the centre and the angle, so each turn about a star must shift the
 * centre as well. Load rebuilds a state in a separate copy and takes it over only when every check
 * has passed.
 */
#include "game/levels/levelext/mg_oblivionext/star_figures.h"

#include <cmath>
#include <utility>

namespace game::oblivionext {
namespace {

using Pose = StarFigures::Pose;

constexpr double kCircle = 2 * std::numbers::pi;
// Nearness in position and in radians. A step is about 0.0087, so an angle may be up to 8 whole
// steps off on either side.
constexpr double kNear = 15, kNearAngle = 0.075;
constexpr double kFarthest = 1e5;  // nobody walks a figure further than this

// One figure as it should lie. Place is where its centre belongs, and links name other stars of
// the figure by number. Place, size, star positions and links all take part in checking a saved
// state, so changing them can turn existing saves into a fresh start.
struct Shape {
  struct Star {
    engine::Point at;  // from the left top of the picture
    std::vector<int> links;
  };
  engine::Point place, size;
  std::vector<Star> stars;
  std::vector<int> slips;  // it begins turned by a radian, clockwise, about each of these stars

  // Poses turn about the centre, so stars are measured from there: star 1 of the first figure, at
  // 60, 35 in a picture of 440 by 298, becomes -160, -114.
  engine::Point Offset(int star) const {
    const engine::Point at = stars.at(star - 1).at;
    return {at.x - size.x / 2, at.y - size.y / 2};
  }
};

// Built once on the first call, so the references handed out stay valid. The number of skies must
// match kLevels, and a level outside 1 to 3 throws.
const std::vector<Shape>& Sky(int level) {
  static const std::array skies{std::vector{Shape{.place = {512, 384},
                                                  .size = {440, 298},
                                                  .stars = {{{60, 35}, {2}},
                                                            {{150, 92}, {3, 4}},
                                                            {{306, 117}, {5, 6, 7}},
                                                            {{117, 143}, {8, 10}},
                                                            {{408, 72}, {}},
                                                            {{309, 37}, {}},
                                                            {{257, 173}, {10, 11}},
                                                            {{37, 216}, {}},
                                                            {{128, 265}, {10}},
                                                            {{182, 213}, {}},
                                                            {{310, 243}, {}}},
                                                  .slips = {1}}},
                                std::vector{Shape{.place = {470, 413},
                                                  .size = {320, 194},
                                                  .stars = {{{105, 32}, {2, 3}},
                                                            {{32, 83}, {3}},
                                                            {{141, 73}, {4, 6}},
                                                            {{166, 164}, {5}},
                                                            {{207, 143}, {6}},
                                                            {{230, 100}, {7}},
                                                            {{291, 112}, {}}},
                                                  .slips = {2}},
                                            Shape{.place = {805, 196},
                                                  .size = {270, 256},
                                                  .stars = {{{169, 39}, {2}},
                                                            {{152, 75}, {3, 4, 5}},
                                                            {{74, 37}, {}},
                                                            {{238, 114}, {}},
                                                            {{118, 139}, {6, 7}},
                                                            {{32, 180}, {}},
                                                            {{131, 224}, {}}},
                                                  .slips = {3, 4}},
                                            Shape{.place = {185, 202},
                                                  .size = {284, 284},
                                                  .stars = {{{38, 254}, {2, 3}},
                                                            {{160, 210}, {5}},
                                                            {{32, 187}, {4}},
                                                            {{81, 53}, {7}},
                                                            {{156, 153}, {7, 6}},
                                                            {{253, 74}, {7}},
                                                            {{152, 34}, {}}},
                                                  .slips = {2, 4, 6}}},
                                std::vector{Shape{.place = {356, 436},
                                                  .size = {264, 336},
                                                  .stars = {{{204, 52}, {2, 3}},
                                                            {{160, 33}, {4}},
                                                            {{234, 123}, {}},
                                                            {{118, 119}, {5, 6}},
                                                            {{66, 98}, {7}},
                                                            {{147, 183}, {9, 11}},
                                                            {{31, 151}, {8}},
                                                            {{90, 225}, {9}},
                                                            {{120, 205}, {10}},
                                                            {{132, 307}, {}},
                                                            {{225, 242}, {}}},
                                                  .slips = {3, 4, 8, 6, 9}},
                                            Shape{.place = {667, 406},
                                                  .size = {226, 296},
                                                  .stars = {{{47, 33}, {2}},
                                                            {{46, 86}, {3}},
                                                            {{88, 163}, {4, 6}},
                                                            {{29, 243}, {5}},
                                                            {{117, 267}, {6}},
                                                            {{142, 166}, {7}},
                                                            {{194, 126}, {8}},
                                                            {{196, 62}, {}}},
                                                  .slips = {2, 4, 6, 3}},
                                            Shape{.place = {822, 183},
                                                  .size = {202, 228},
                                                  .stars = {{{142, 64}, {2, 5}},
                                                            {{31, 33}, {3}},
                                                            {{63, 158}, {6}},
                                                            {{171, 198}, {6}},
                                                            {{172, 109}, {6}},
                                                            {{144, 152}, {}}},
                                                  .slips = {2, 4, 6}},
                                            Shape{.place = {159, 162},
                                                  .size = {222, 260},
                                                  .stars = {{{84, 231}, {2, 5}},
                                                            {{30, 141}, {3, 5}},
                                                            {{82, 31}, {4}},
                                                            {{181, 79}, {6}},
                                                            {{65, 154}, {6}},
                                                            {{194, 177}, {}}},
                                                  .slips = {2, 5}}}};
  return skies.at(level - 1);
}

const Shape& ShapeOf(int level, int figure) { return Sky(level).at(figure - 1); }

// With y growing downwards, a positive angle turns counter-clockwise on the screen: 1, 0 turned by
// a quarter becomes 0, -1.
engine::Point Turned(engine::Point offset, double ang) {
  return {offset.x * std::cos(ang) + offset.y * std::sin(ang),
          offset.y * std::cos(ang) - offset.x * std::sin(ang)};
}

// The star stands at the centre plus its turned offset. Moving the centre by the difference of the
// two offsets keeps the star still: for a pivot of 10, 0 and a quarter turn from 0, the offset
// goes from 10, 0 to 0, -10, so the centre moves by 10, 10.
void Swivel(Pose& pose, engine::Point pivot, double by) {
  const engine::Point before = Turned(pivot, pose.ang), after = Turned(pivot, pose.ang + by);
  pose.at = {pose.at.x + before.x - after.x, pose.at.y + before.y - after.y};
  // The added circle keeps the angle from going negative: 0 turned by -1 becomes about 5.28. The
  // result stays from 0 up to, but not including, a full circle, which ReadPose insists on.
  pose.ang = std::fmod(pose.ang + by + kCircle, kCircle);
}

Pose Slipped(const Shape& shape) {
  Pose pose{shape.place};
  // Each slip starts from the pose the last one left, so the order counts. For slips 3, 4 the way
  // back is a radian about star 4 and then one about star 3, roughly 115 steps each.
  for (const int star : shape.slips) Swivel(pose, shape.Offset(star), -1);
  return pose;
}

// The position is judged on each axis apart, so the tolerance is a square. The remainder brings
// the angle to the nearest side of zero: 6.25 counts as about -0.03 and fits, where a plain
// comparison would refuse it.
bool Fits(const Pose& pose, const Shape& shape) {
  return std::abs(pose.at.x - shape.place.x) <= kNear &&
         std::abs(pose.at.y - shape.place.y) <= kNear &&
         std::abs(std::remainder(pose.ang, kCircle)) <= kNearAngle;
}

engine::Value Written(int id, const Pose& pose, const Shape& shape) {
  engine::Value points = engine::Value::array();
  for (int star = 1; star <= std::ssize(shape.stars); ++star) {
    points.push_back({{"id", star},
                      {"pos_x", shape.Offset(star).x},
                      {"pos_y", shape.Offset(star).y},
                      {"links", shape.stars[star - 1].links}});
  }
  engine::Value figure{{"id", id},        {"pos_x", pose.at.x},    {"pos_y", pose.at.y},
                       {"ang", pose.ang}, {"width", shape.size.x}, {"height", shape.size.y},
                       {"points", points}};
  // Written only when true, because ReadPose goes by the presence of the key and not by its value.
  // A false stored there is refused later, when Load compares the whole state.
  if (pose.placed) figure["on_wright_place"] = true;
  return figure;
}

// Fills the pose and tells whether it is possible. The types are checked before the numbers are
// read; then the centre must be within range, the angle within one circle, and a placed figure
// must really fit. The pose is overwritten even on failure, so the caller has to discard it.
bool ReadPose(const engine::Value& figure, const Shape& shape, Pose& pose) {
  for (const char* key : {"pos_x", "pos_y", "ang"}) {
    if (!figure.contains(key) || !figure[key].is_number()) return false;
  }
  pose = {{figure["pos_x"].get<double>(), figure["pos_y"].get<double>()},
          figure["ang"].get<double>(),
          figure.contains("on_wright_place")};
  return std::hypot(pose.at.x, pose.at.y) < kFarthest && pose.ang >= 0 && pose.ang < kCircle &&
         (!pose.placed || Fits(pose, shape));
}

}  // namespace

void StarFigures::Reset() {
  level_ = 1;
  skipped_ = false;
  for (int level = 1; level <= kLevels; ++level) {
    // Needed because Reset also runs on an object that is already filled; without it the figures
    // would be added a second time.
    poses_[level - 1].clear();
    for (const Shape& shape : Sky(level)) poses_[level - 1].push_back(Slipped(shape));
  }
}

void StarFigures::ResetLevel() {
  for (int figure = 1; figure <= Figures(); ++figure) {
    // A figure that fits stays even if it hasn't been marked as placed.
    if (!IsOnPlace(figure)) At(figure) = Slipped(ShapeOf(level_, figure));
  }
}

void StarFigures::Solve() {
  // Makes IsWon true on this level, without the last one being reached.
  skipped_ = true;
  for (int figure = 1; figure <= Figures(); ++figure) {
    // The new pose has angle 0 and isn't marked as placed, which leaves the marking to whoever
    // shows it.
    if (!IsOnPlace(figure)) At(figure) = {PlaceOf(figure)};
  }
}

bool StarFigures::IsLevelWon() const {
  for (int figure = 1; figure <= Figures(); ++figure) {
    if (!IsOnPlace(figure)) return false;
  }
  return true;
}

// Writes all the levels, not just the present one, with ids counted from 1. Load compares against
// this exact form, so a key added or dropped here makes it refuse states saved before.
engine::Value StarFigures::Save() const {
  engine::Value state = engine::Value::array();
  for (int level = 1; level <= kLevels; ++level) {
    engine::Value figures = engine::Value::array();
    int id = 0;
    for (const Pose& pose : poses_[level - 1]) {
      ++id;
      figures.push_back(Written(id, pose, ShapeOf(level, id)));
    }
    state.push_back(std::move(figures));
  }
  return {{"state", state}, {"lvl", level_}};
}

void StarFigures::Load(const engine::Value& saved) {
  // Comes first so that every early return below leaves the starting position.
  Reset();
  if (!saved.contains("state") || !saved.contains("lvl")) return;
  const engine::Value& state = saved["state"];
  if (!state.is_array() || state.size() != kLevels) return;

  // The levels before the saved one are won, it is not, and the later ones are untouched.
  StarFigures loaded;
  // True once a level that isn't won has been found. If level 1 is won and level 2 isn't, level_
  // stops at 2, and level 3 is only checked for having no figure that fits.
  bool reached = false;
  for (int level = 1; level <= kLevels; ++level) {
    const engine::Value& figures = state[level - 1];
    if (!figures.is_array() || figures.size() != Sky(level).size()) return;
    for (size_t i = 0; i < figures.size(); ++i) {
      if (!ReadPose(figures[i], Sky(level)[i], loaded.poses_[level - 1][i])) return;
      // The flag is set after a level's figures are read, so this looks only at levels beyond the
      // present one, where nothing can have been solved yet.
      if (reached && Fits(loaded.poses_[level - 1][i], Sky(level)[i])) return;
    }
    if (reached) continue;
    // Must be set before the next line, as IsLevelWon judges the level that level_ names.
    loaded.level_ = level;
    reached = !loaded.IsLevelWon();
  }
  // Saving the copy again must give the same value. This catches what was never read above, such
  // as a wrong level number, id, size or link.
  if (reached && loaded.Save() == saved) *this = loaded;
}

engine::Point StarFigures::PlaceOf(int figure) const { return ShapeOf(level_, figure).place; }

// The offsets leave out the pose's angle; whoever uses them has to apply the turn, as a parent
// object does for its children.
std::vector<engine::Point> StarFigures::StarsOf(int figure) const {
  const Shape& shape = ShapeOf(level_, figure);
  std::vector<engine::Point> stars;
  for (int star = 1; star <= std::ssize(shape.stars); ++star) stars.push_back(shape.Offset(star));
  return stars;
}

// Also true for a figure that merely passes over its place while it is being turned; only Place
// makes it final.
bool StarFigures::IsOnPlace(int figure) const {
  return PoseOf(figure).placed || Fits(PoseOf(figure), ShapeOf(level_, figure));
}

void StarFigures::TurnAbout(int figure, int star) {
  // A placed figure ignores turns. For others one call adds half a degree, so a full circle takes
  // 720 calls.
  if (!PoseOf(figure).placed) Swivel(At(figure), ShapeOf(level_, figure).Offset(star), kStep);
}

}  // namespace game::oblivionext
