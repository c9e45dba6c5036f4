/*
 * Shows a fan of eight feathers and lets the player swap them by two presses. The rules object
 * holds the order, and the pose of each feather is worked out from its place there, so the order
 * is changed first and the picture follows, either at once through Arrange or gliding through
 * Move. Besides the order, the only state is the selected feather. The longer shows take a
 * callback and call it at their end, which is how the caller learns that play may go on.
 */
#include "game/levels/level/rm_antechamber/feather_board.h"

#include "game/levels/common/library.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::antechamber {
namespace {

constexpr int kHalf = Feathers::kCount / 2;
constexpr double kLifted = 5, kSwapTime = 0.2;

// Of the left half; the right one is its mirror image.
constexpr double kAxis = 15;
constexpr Point kPlaces[kHalf] = {{-56, -70}, {-38, -45}, {-20, -30}, {-5, -22}};
// The diagonal is zero: a feather in its own place needs no turn, and the angle grows with the
// distance from it.
constexpr double kAngles[kHalf][kHalf] = {{0, 0.23, 0.49, 0.95},  // by feather and place
                                          {-0.21, 0, 0.31, 0.78},
                                          {-0.49, -0.25, 0, 0.36},
                                          {-0.97, -0.76, -0.51, 0}};

struct Pose {
  Point at;
  double ang, scale_x;
};

// Both numbers are folded onto the left half by their distance from the nearer end. Feather 1 in
// place 7 takes place entry 1, (-38, -45), and angle 0.23; mirrored about x = 15 that becomes (68,
// -45) and -0.23. Its scale is -1, because it has left its own half.
Pose PoseOf(int feather, int place) {
  const auto from_edge = [](int n) { return std::min(n - 1, Feathers::kCount - n); };
  const Point at = kPlaces[from_edge(place)];
  const double ang = kAngles[from_edge(feather)][from_edge(place)];
  const double scale_x = (feather <= kHalf) == (place <= kHalf) ? 1 : -1;
  return place <= kHalf ? Pose{at, ang, scale_x} : Pose{{2 * kAxis - at.x, at.y}, -ang, scale_x};
}

void Blend(Object& object, bool in, double seconds) {
  object.Animate("alp", {{.a = in ? 0. : 1.}, {.time = seconds, .a = in ? 1. : 0.}});
}

}  // namespace

Object& FeatherBoard::Feather(int feather, const std::string& part) {
  return game_.scene["spr_locker_ravenweathers_" + std::to_string(feather) + part];
}

void FeatherBoard::LayOut() {
  for (int feather = 1; feather <= Feathers::kCount; ++feather) {
    Object& vane = Feather(feather, "_vane");
    vane.on_press = [=, this](const engine::Pointer&) { Press(feather); };
    vane.on_enter = [this](const engine::Pointer&) { game_.library->ShCur(CURSOR_HAND); };
    vane.on_leave = [this](const engine::Pointer&) { game_.library->ShCur(CURSOR_DEFAULT); };
  }
  Arrange();
}

void FeatherBoard::Arrange() {
  for (int feather = 1; feather <= Feathers::kCount; ++feather) {
    const Pose pose = PoseOf(feather, rules_.PlaceOf(feather));
    Object& object = Feather(feather);
    object.pos_x = pose.at.x;
    object.pos_y = pose.at.y;
    object.ang = pose.ang;
    object.scale_x = pose.scale_x;
  }
}

void FeatherBoard::SlideInMissing() {
  // In the starting fan, feathers 1 and 2 stand in places 3 and 2 and feather 3 in place 6, so
  // each slides in from its outer side.
  for (const auto& [feather, from] : {std::pair{1, -30}, {2, -30}, {3, 30}}) {
    Object& object = Feather(feather);
    object.Animate("pos_x", {{.a = object.pos_x + from}, {.time = kSlide, .a = object.pos_x}});
    Blend(object, true, kSlide);
  }
}

void FeatherBoard::Light(int feather, bool on) {
  Feather(feather).pos_z = on ? kLifted : 0;
  Blend(Feather(feather, "_light"), on, 0.1);
}

void FeatherBoard::Press(int feather) {
  // With nothing selected the press selects, and on the selected feather it deselects. Only a
  // different feather goes on to the swap.
  if (!cur_part_ || cur_part_ == feather) {
    cur_part_ = cur_part_ ? std::nullopt : std::optional(feather);
    return Light(feather, cur_part_.has_value());
  }
  Turn([=, this](const Callback& end) {
    // The selection is given up only once the turn runs, so a press that starts no turn leaves it
    // as it was.
    const int first = *std::exchange(cur_part_, std::nullopt);
    Light(feather, true);
    // Move reads the target places from the rules, so the swap has to come before both calls. They
    // take equally long, and only the second one ends the turn.
    rules_.Swap(first, feather);
    game_.sounds->SoundSfxGame("aud_move_feathers_zzlocker");
    Move(first, [=, this] { Light(first, false); });
    Move(feather, [=, this] {
      Light(feather, false);
      end();
    });
  });
}

void FeatherBoard::Move(int feather, Callback end) {
  const Pose to = PoseOf(feather, rules_.PlaceOf(feather));
  Object& object = Feather(feather);
  object.Animate("scale_x", {{.a = object.scale_x}, {.time = kSwapTime, .a = to.scale_x}});
  object.Animate("ang", {{.a = object.ang}, {.time = kSwapTime, .a = to.ang}});
  object.Animate(
      "pos_xy",
      {{.a = object.pos_x, .b = object.pos_y}, {.time = kSwapTime, .a = to.at.x, .b = to.at.y}},
      std::move(end));
}

/// No turn: it isn't saved, and the selected feather stays selected.
void FeatherBoard::Reset() {
  if (!CanBePlayed() || !game_.locks->Lock(true)) return;
  // The order changes while the lock is held, and the lock is released only when the fade is over.
  rules_.Reset();
  Show([this] { game_.locks->Lock(false); });
}

void FeatherBoard::Show(Callback end) {
  const auto blend = [this](bool in) {
    return Then([=, this] {
      for (int feather = 1; feather <= Feathers::kCount; ++feather)
        Blend(Feather(feather), in, 0.3);
    });
  };
  // The feathers are rearranged between fading out and fading in, from whatever the rules hold by
  // then, so callers change the rules before they call this.
  Perform(game_, {blend(false), Wait(0.2), Then([this] { Arrange(); }), blend(true), Wait(0.2)},
          std::move(end));
}

void FeatherBoard::ShowSkip(Callback end) {
  game_.sounds->SoundSfx("aud_skip_mg_zzlocker");
  Show(std::move(end));
}

void FeatherBoard::ShowWin(Callback end) {
  game_.sounds->SoundSfxGame("aud_win_mg_zzlocker");
  for (int feather = 1; feather <= Feathers::kCount; ++feather) {
    const double start = 0.1 * (feather - 1);
    Feather(feather, "_light")
        .Animate("alp", {{.time = start, .a = 0},
                         {.time = start + 0.2, .a = 1},
                         {.time = start + 0.3, .a = 1},
                         {.time = start + 0.4, .a = 0}});
  }
  // The last feather starts at 0.7 seconds and is dark again at 1.1, which leaves half a second of
  // rest before the end is reported.
  game_.timers->StartTimer(1.6, std::move(end));
}

}  // namespace game::antechamber
