/*
 * Shows a button as ready or as recharging by switching between two groups of parts. While it is
 * ready, PlayIdle picks a small video at random, and the end of each one calls it again. While it
 * recharges, ReloadAnim sets the display's frame from the clock and restarts its own timer, until
 * ChangeToStatic stops it.
 */
#include "game/interface/recharge_look.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

void Switch(Object& object, bool on) { object.active = object.visible = on; }

}  // namespace

RechargeLook::RechargeLook(Game& game, const Kind& kind, const char* begin, const char* display)
    : RechargeButton(game, kind), begin_(begin), display_(display) {
  DIRECTION = 1;
}

void RechargeLook::WideScreenUpdate() { Part("spr", "back_add").visible = WideScreen(); }

void RechargeLook::ChangeToStatic() {
  Part("tmr", "reload_anim").StopTimer();
  Part("vid", begin_).StopVideo();
  Switch(Part("obj", "reload"), false);
  Switch(Part("obj", "static"), true);
  PlayIdle();
}

void RechargeLook::PlayIdle() {
  const auto videos = Part("obj", "static").Children();
  // Without videos the chain ends here, before a random number is asked for between 0 and -1.
  if (videos.empty()) return;
  for (Object* video : videos) {
    video->StopVideo();
    Switch(*video, false);
  }
  Object& next = *videos[size_t(game_.engine.random.Whole(0, int(videos.size()) - 1))];
  Switch(next, true);
  next.PlayVideo([this] { PlayIdle(); });
}

void RechargeLook::ChangeToReload(bool /*from_begin*/) {
  Switch(Part("obj", "static"), false);
  Switch(Part("obj", "reload"), true);
  Part("vid", begin_).StopVideo();
  Switch(Part("vid", begin_), false);
  Switch(Part("vid", display_), true);
  ReloadAnim();
}

/// The display asks the button's clock, which goes on while a film makes the look stand still.
void RechargeLook::ReloadAnim() {
  constexpr double kStep = 0.03, kFrames = 1439;
  // With 0.25 on the clock this is frame 1079 of 1439. A clock above 1 is held at frame 0.
  const double frame = std::floor(kFrames * std::max(1 - GetTime(), 0.0));
  Part("vid", display_).frame = frame;
  Filled(frame / kFrames);
  Part("tmr", "reload_anim").StartTimer(kStep, [this] { ReloadAnim(); });
}

void RechargeLook::PlayBegin() {
  // The display is hidden but stays active.
  Part("vid", display_).visible = false;
  Switch(Part("vid", begin_), true);
  Part("vid", begin_).PlayVideo([this] {
    Switch(Part("vid", begin_), false);
    Part("vid", display_).visible = true;
  });
}

void RechargeLook::SetHardcore(bool hardcore) {
  Part("obj", "active").visible = !hardcore;
  Switch(Part("obj", "hardcore"), hardcore);
}

}  // namespace game
