#include "game/interface/recharge_look.h"

#include <algorithm>

namespace game {
namespace {

void Switch(Object& object, bool on) { object.active = object.visible = on; }

}  // namespace

RechargeLook::RechargeLook(Game& game, const Kind& kind) : RechargeButton(game, kind) {
  DIRECTION = 1;
}

void RechargeLook::WideScreenUpdate() { Part("spr", "back_add").visible = WideScreen(); }

void RechargeLook::ChangeToStatic() {
  Part("vid", "begin").StopVideo();
  Switch(Part("obj", "reload"), false);
  Switch(Part("obj", "static"), true);
  PlayIdle();
}

void RechargeLook::PlayIdle() {
  const auto videos = Part("obj", "static").Children();
  if (videos.empty()) return;
  for (Object* video : videos) {
    video->StopVideo();
    Switch(*video, false);
  }
  Object& next = *videos[size_t(game_.engine.random.Whole(0, int(videos.size()) - 1))];
  Switch(next, true);
  next.PlayVideo([this] { PlayIdle(); });
}

void RechargeLook::ChangeToReload(bool /*from_begin*/, double full, double remain) {
  Switch(Part("obj", "static"), false);
  Switch(Part("obj", "reload"), true);
  Part("vid", "begin").StopVideo();
  Switch(Part("vid", "begin"), false);
  Object& loader = Part("vid", "loader");
  Switch(loader, true);
  const double done = std::max(full - remain, 0.0);
  const double first = kFrames * done / full;
  loader.Animate("frame", {{.a = first},
                           {.time = std::max(remain - full, 0.0), .a = first},
                           {.time = remain, .a = kFrames}});
}

void RechargeLook::PlayBegin() {
  Object& begin = Part("vid", "begin");
  Part("vid", "loader").visible = false;
  Switch(begin, true);
  begin.PlayVideo([this, &begin] {
    Switch(begin, false);
    Part("vid", "loader").visible = true;
  });
}

void RechargeLook::SetHardcore(bool hardcore) {
  Part("obj", "active").visible = !hardcore;
  Switch(Part("obj", "hardcore"), hardcore);
}

}  // namespace game
