/*
 * Shows a puzzle of torn scraps and lets them fly into place, while rules_ holds which are placed.
 * A press starts a turn with a sound and a half-second flight; when the scrap lands, the rules are
 * changed and the picture is then drawn from them. Showing the whole board goes through the same
 * drawing, scrap by scrap.
 */
#include "game/levels/level/rm_kingroom/portrait_board.h"

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/sound/sound.h"

namespace game::kingroom {
namespace {

constexpr double kFlight = 0.5;

/// From where the scrap lies.
struct Slot {
  double x = 0, y = 0, ang = 0;
};
Slot SlotOf(int scrap) {
  constexpr std::array<Slot, Scraps::kCount> kSlots{{{-246, 193, -0.05},
                                                     {61, 193, 0.86},
                                                     {-266, 46, 0},
                                                     {-205, 186, 1.57},
                                                     {-87, 115, -0.02},
                                                     {-144, 92, 1.07}}};
  // Scraps count from 1 and the array from 0, so scrap 6 reads index 5; at throws for anything
  // outside 1 to 6.
  return kSlots.at(static_cast<size_t>(scrap - 1));
}

}  // namespace

void PortraitBoard::Hint() {
  for (int scrap = 1; scrap <= Scraps::kCount; ++scrap) {
    if (!rules_.IsPlaced(scrap)) return game_.sparkle->HintShowAnm(Scrap(scrap));
  }
}

void PortraitBoard::LayOut() {
  Show([] {});
  for (int scrap = 1; scrap <= Scraps::kCount; ++scrap) {
    game_.scene[Scrap(scrap)].on_press = [=, this](const engine::Pointer&) { Fly(scrap); };
  }
}

void PortraitBoard::Show(Callback end) {
  for (int scrap = 1; scrap <= Scraps::kCount; ++scrap) Put(scrap);
  end();
}

void PortraitBoard::Put(int scrap) {
  const bool placed = rules_.IsPlaced(scrap);
  const Slot slot = placed ? SlotOf(scrap) : Slot{};
  Object& object = game_.scene[Scrap(scrap)];
  object.pos_x = slot.x;
  object.pos_y = slot.y;
  object.ang = slot.ang;
  // The loose scrap and its painted copy in the frame take turns: one has alpha 1 while the other
  // has 0.
  object.alp = !placed;
  game_.scene["spr_shelf_door_portrait" + std::to_string(scrap)].alp = placed;
}

void PortraitBoard::Fly(int scrap) {
  Turn([=, this](const Callback& end) {
    game_.sounds->SoundSfxGame("aud_restore_portraitzaveze_gallery", 0.04, std::pair{1, 3});
    const Slot slot = SlotOf(scrap);
    Object& object = game_.scene[Scrap(scrap)];
    object.Animate("ang", {{}, {.time = kFlight, .a = slot.ang}});
    object.Animate("pos_xy", {{}, {.time = kFlight, .a = slot.x, .b = slot.y}}, [=, this] {
      // Put reads the rules, so Place must come first, or the scrap would jump back to where it
      // started.
      rules_.Place(scrap);
      Put(scrap);
      end();
    });
  });
}

}  // namespace game::kingroom
