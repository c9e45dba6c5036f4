/*
 * Draws the plates puzzle and turns the player's mouse into moves on rules_, which holds the
 * layout. LayOut builds one group of sprites for a plate and calls PutAll to place them. After
 * that a press lifts a plate, a drop swaps it with the plate nearest to it, and Fly carries both
 * to the points that rules_ now gives. The handlers share lifted_, the number of the plate in hand
 * or 0, and it must be right before lights are worked out, because a lifted plate touches nothing.
 */
#include "game/levels/level/rm_class/plates_board.h"

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/pools.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::classroom {
namespace {

constexpr const char* kOverlay = "obj_labtable_win_labtable_zoom";
const std::string kPictures = "assets/levels/level/rm_class/zz_labtable/mmg/";
// A plate rests slightly below full size and grows past it under the pointer. PutAll and Leave
// both return to kResting, so a plate looks the same whichever of them ran last.
constexpr double kResting = 0.95, kHovered = 1.05;

std::string Group(int plate) { return "obj_labtable_mmg_1_" + std::to_string(plate); }
std::string Face(int plate) { return "spr_labtable_mmg_1_" + std::to_string(plate); }
std::string Rim(int plate) { return Face(plate) + "_menter"; }
std::string Gem(int plate, int side) { return Face(plate) + "_" + std::to_string(side); }
std::string GemLight(int plate, int side) { return Gem(plate, side) + "_light"; }

std::vector<int> SidesWithGems(int plate) {
  std::vector<int> sides;
  for (int side = 1; side <= Plates::kSides; ++side) {
    if (Plates::Crystal(plate, side) != 0) sides.push_back(side);
  }
  return sides;
}

// Lights begin invisible; PutAll sets those of the crystals outright, and anim->Light fades them
// and the rims.
void MakeLight(Object& sprite) {
  sprite.blendmode = 2;
  sprite.alp = 0;
}

}  // namespace

void PlatesBoard::LayOut() {
  const Value ripple{
      {"res", kPictures + "wave"}, {"input", 0}, {"pos_z", -10}, {"alp", 0}, {"blendmode", 2}};
  // Ripple takes its waves from this pool, so it has to exist before a plate can land.
  game_.pools->New(kEvent)->obj_new("wave", {.type = "spr", .set = ripple});
  for (int plate = 1; plate <= Plates::kCount; ++plate) MakePlate(plate);
  // Comes last, because it looks up the group and lights that MakePlate creates for every plate.
  PutAll();
}

void PlatesBoard::MakePlate(int plate) {
  Object& group = game_.scene.Create(Group(plate), engine::Kind::kGroup);
  group.on_drop = [=, this](const engine::Pointer& pointer) { Drop(plate, pointer.home); };
  group.AttachTo(kOverlay);
  // Sprites hang on the group, so moving or scaling the group carries them along. They ignore the
  // pointer unless the caller turns input on, as happens below for the face of a plate that is not
  // locked.
  const auto sprite = [&](const std::string& name, const std::string& picture,
                          double depth) -> Object& {
    Object& made = game_.scene.Create(name, engine::Kind::kSprite);
    made.res = kPictures + picture;
    made.pos_z = depth;
    made.input = false;
    made.AttachTo(group);
    return made;
  };

  Object& face =
      sprite(Face(plate), "plate_" + std::to_string(game_.engine.random.Whole(1, 3)), -9);
  // A locked plate gets neither handlers nor a rim. Enter and Leave look up the rim, so they must
  // be wired up just for plates that have one.
  if (!Plates::IsLocked(plate)) {
    face.input = true;
    face.SetInputRect({-26, -29, 52, 58});  // its corners reach into the next column
    face.on_enter = [=, this](const engine::Pointer&) { Enter(plate); };
    face.on_leave = [=, this](const engine::Pointer&) { Leave(plate); };
    face.on_press = [=, this](const engine::Pointer&) { Press(plate); };
    MakeLight(sprite(Rim(plate), "plate_menter", -8));
  }

  for (const int side : SidesWithGems(plate)) {
    const int kind = Plates::Crystal(plate, side);
    // Six sides share two pictures. Sides 2 and 5 take the upright one, at 16 up or down. Sides 1
    // and 3 share the offset (-12, -7) and differ in scale_x, -1 against 1, which mirrors side 1
    // over to the right. Sides 4 and 6 do the same with (12, 7).
    const bool upright = side % 3 == 2;
    const double outwards = side <= 3 ? -1 : 1;
    const std::string picture = "crystal_" + std::to_string(kind) + (upright ? "_2" : "_3");
    Object& light = sprite(GemLight(plate, side), picture, -6);
    MakeLight(light);
    // The gem and its light get the same offset and mirroring, so that the light covers the gem
    // exactly.
    for (Object* gem : {&sprite(Gem(plate, side), picture, -7), &light}) {
      gem->drawoff_x = outwards * (upright ? 0 : 12);
      gem->drawoff_y = outwards * (upright ? 16 : 7);
      gem->scale_x = side % 3 == 1 ? -1 : 1;
    }
  }
}

/// After a reset or a skip: all fall off the board, and jump back to their new places.
void PlatesBoard::Show(Callback end) {
  // With plate 7 in hand, exchange yields 7 and leaves lifted_ at 0 before StopDrag is called, so
  // nothing counts as lifted from here on.
  if (lifted_ != 0) game_.engine.input.StopDrag(game_.scene[Group(std::exchange(lifted_, 0))]);
  game_.sounds->SoundSfx("aud_mmg_labtable_reset");
  std::vector<std::string> groups;
  for (int plate = 1; plate <= Plates::kCount; ++plate) groups.push_back(Group(plate));
  const auto wave = [=, this](Point from, bool back) {
    return Until([=, this](Callback done) {
      game_.anim->ObjsDropWave(groups, {.from = from, .speed = 256, .end = std::move(done)},
                               {.y_min = -333, .y_max = 333, .reverse = back}, true);
    });
  };
  // PutAll stands between the two waves, so plates change places and lights while they are off the
  // board. The rules must hold the new layout by then.
  Perform(game_, {wave({0, 0}, false), Then([this] { PutAll(); }), wave({0, 200}, true)},
          std::move(end));
}

void PlatesBoard::ShowWin(Callback end) {
  constexpr double kApart = 0.03;
  for (int plate = 1; plate <= Plates::kCount; ++plate) {
    // Plate 1 ripples at once and plate 25 after 24 * 0.03 = 0.72 seconds; end follows at 25 *
    // 0.03 + 0.4 = 1.15.
    game_.timers->StartTimer((plate - 1) * kApart, [=, this] { Ripple(plate); });
  }
  game_.timers->StartTimer(Plates::kCount * kApart + 0.4, std::move(end));
}

// --- the player's hand

void PlatesBoard::Enter(int plate) {
  game_.library->ShCur(CURSOR_GET);
  game_.anim->Scale(Group(plate), kHovered);
  game_.anim->Light(Rim(plate), true);
  game_.scene[Group(plate)].pos_z = 1;
  game_.scene[Group(plate)].AttachTo(kOverlay);
}

void PlatesBoard::Leave(int plate) {
  game_.library->ShCur(CURSOR_DEFAULT);
  game_.anim->Scale(Group(plate), kResting);
  game_.anim->Light(Rim(plate), false, {.end = [=, this] {
                      // lifted_ is read when the rim has faded, not when the pointer leaves, so a
                      // plate picked up meanwhile stays in front.
                      if (plate != lifted_) game_.scene[Group(plate)].pos_z = 0;
                    }});
}

void PlatesBoard::Press(int plate) {
  if (std::exchange(lifted_, 0) != 0) return PutAll();  // it was dropped while the input was locked
  game_.sounds->SoundSfxGame("reserved/aud_get_inv", 0.3);
  // Set before ShineAround, which passes it on to IsLinked: the crystals of this plate and those
  // facing it go dark.
  lifted_ = plate;
  game_.scene[Group(plate)].pos_z = 1;
  game_.engine.input.StartDrag(game_.scene[Group(plate)]);
  ShineAround(plate);
}

void PlatesBoard::Drop(int plate, bool home) {
  if (home) {  // at once, since a click on a button may have sent it there
    lifted_ = 0;
    return PutAll();
  }
  Turn([=, this](Callback end) {
    lifted_ = 0;
    const Object& group = game_.scene[Group(plate)];
    // No plate nearby counts as its own place: the plate flies back and the rules stay as they
    // were.
    const int other = rules_.PlateNear({group.pos_x, group.pos_y}).value_or(plate);
    if (other == plate) return Fly(plate, std::move(end));
    // The swap precedes both flights, since Fly asks the rules where to go. If 3 is dropped on 8,
    // PointOf(3) is now the old place of 8. The turn ends when both have landed.
    rules_.Swap(plate, other);
    const Callback landed = AfterAll(2, std::move(end));
    Fly(plate, landed);
    Fly(other, landed);
  });
}

// --- what is shown

void PlatesBoard::PutAll() {
  for (int plate = 1; plate <= Plates::kCount; ++plate) {
    Object& group = game_.scene[Group(plate)];
    group.pos_x = rules_.PointOf(plate).x;
    group.pos_y = rules_.PointOf(plate).y;
    group.scale_x = group.scale_y = kResting;
    group.pos_z = group.ang = 0;
    for (const int side : SidesWithGems(plate)) {
      // Asked with nothing lifted, so Show, Press and Drop clear lifted_ before they call PutAll.
      // The answer becomes 1 or 0.
      game_.scene[GemLight(plate, side)].alp = rules_.IsLinked(plate, side);
    }
  }
}

void PlatesBoard::Shine(int plate, std::optional<bool> lit) {
  for (const int side : SidesWithGems(plate)) {
    game_.anim->Light(GemLight(plate, side), lit.value_or(rules_.IsLinked(plate, side, lifted_)));
  }
}

void PlatesBoard::ShineAround(int plate, std::optional<bool> lit) {
  // A given lit applies to this plate alone; its neighbours go by the rules. Neighbour gives 0 at
  // an empty side, which ends that step.
  Shine(plate, lit);
  for (int side = 1; side <= Plates::kSides; ++side) {
    if (const int other = rules_.Neighbour(plate, side)) Shine(other);
  }
}

void PlatesBoard::Fly(int plate, Callback end) {
  ShineAround(plate, false);
  game_.scene[Group(plate)].pos_z = 1;
  const Point to = rules_.PointOf(plate);
  game_.anim->Fly(Group(plate), {.x = to.x, .y = to.y, .end = [=, this] {
                                   game_.scene[Group(plate)].pos_z = 0;
                                   ShineAround(plate);
                                   Ripple(plate);
                                   // Called last, when depth and lights are settled, because the
                                   // turn goes on from here.
                                   end();
                                 }});
}

void PlatesBoard::Ripple(int plate) {
  constexpr double kTime = 0.8;
  Object& ripple = game_.scene[game_.pools->Find(kEvent)->obj_get("wave", kTime)];
  ripple.pos_x = rules_.PointOf(plate).x;
  ripple.pos_y = rules_.PointOf(plate).y;
  ripple.AttachTo(kOverlay);
  ripple.Animate("scale_xy", {{}, {.time = kTime, .ease = 2, .a = 4.5, .b = 4.5}});
  ripple.Animate("alp", {{.a = 1}, {.time = kTime, .a = 0}});
  game_.sounds->SoundSfxGame("aud_clk_mmg_labtable_class", 0.3);
}

}  // namespace game::classroom
