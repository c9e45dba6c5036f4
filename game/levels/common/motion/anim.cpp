/*
 * Builds animations towards a target, mostly from an object's present value, and passes on a
 * callback for their end. The property builders return their seconds, by default derived from the
 * way still to go, so a motion cut short resumes from where it stands. Animated functions go
 * through the replaceable `play`. Waves start a timer for each object, delayed by its distance
 * from a point, and Launch gathers the ends through AfterAll.
 */
#include "game/levels/common/motion/anim.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "game/levels/common/locks.h"
#include "game/levels/common/motion/maths.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/timers.h"

namespace game {
namespace {

/// What a part of the way takes when all of it takes `time`.
double PartOf(double time, double way, double all) {
  // Without a full way to compare with, the whole time is used, which also avoids dividing by
  // zero. A way of 0.25 out of 1 at 0.3 seconds gives 0.075.
  return all > 0 ? std::abs(way) / all * time : time;
}

double ScaleAxis(Object& object, const char* axis, double from, double to, Move move) {
  const double t = move.t.value_or(std::abs(from - to));
  object.Animate(axis, {{.a = from}, {.time = t, .ease = move.ease, .a = to}}, std::move(move.end));
  return t;
}

}  // namespace

Callback AfterAll(size_t count, Callback end) {
  // The count is shared because the callback is copied to each runner, and separate counts would
  // not reach zero together. It must start at 1 or more: 0 would wrap around at the first call.
  return [left = std::make_shared<size_t>(count), end = std::move(end)] {
    if (--*left == 0 && end) end();
  };
}

Anim::Anim(Game& game)
    : play([this](const std::string& anim, const std::string& func, Callback end,
                  const std::string& sfx) {
        game_.sounds->SoundSfx(sfx);
        if (anim.empty() && func.empty()) {
          // A timer instead of a direct call lets the caller finish first, as it would with a real
          // animation.
          if (end) game_.timers->StartTimer(0, std::move(end));
        } else {
          game_.scene[anim].Play(func, std::move(end));
        }
      }),
      game_(game) {}

void Anim::AnimReverse(const std::string& anim, Callback end, const std::string& sfx, int ease) {
  Object& object = game_.scene[anim];
  // Frames run at 60 a second, so going back from frame 120 takes 2 seconds.
  object.Animate("frame", {{.a = object.frame}, {.time = object.frame / 60, .ease = ease, .a = 0}},
                 std::move(end));
  game_.sounds->SoundSfx(sfx);
}

void Anim::Need(const std::string& anim, const std::string& func, const std::string& bbt_need,
                const std::string& sfx) {
  // The lock is released only in the callback, so input stays blocked until the animation reports
  // its end.
  game_.locks->Lock(true);
  AnimPlay(
      anim, func,
      [this, bbt_need] {
        if (!bbt_need.empty()) game_.narration->ShowBbt(bbt_need);
        game_.locks->Lock(false);
      },
      sfx);
}

void Anim::PlayCheck(const std::string& anim, const std::string& func, const std::string& sfx) {
  // While the animation runs, a further call neither restarts it nor repeats its sound.
  if (!game_.scene[anim].playing()) AnimPlay(anim, func, {}, sfx);
}

void Anim::PlayFromStatic(const std::string& anim, const std::string& func,
                          const std::string& after, Callback end, bool donotlock) {
  if (!donotlock) game_.locks->Lock(true);
  AnimPlay(anim, func, [this, anim, after, end = std::move(end), donotlock] {
    // The follow-up starts before `end`, which can thus still replace it. The lock goes last, and
    // as locks don't count, one taken inside `end` is released here too.
    AnimPlay(anim, after);
    if (end) end();
    if (!donotlock) game_.locks->Lock(false);
  });
}

/// The tracks of an animation address its parts by the names of their pictures. A wrapper follows
/// the track, so that the part inside can be moved by itself.
void Anim::ReTag(const std::string& anim) {
  Object& object = game_.scene[anim];
  object.input = true;
  for (Object* part : object.Children()) {
    if (!part->name().starts_with("spr_")) continue;
    Object& wrapper = game_.scene.Create("obj_" + part->name().substr(4), engine::Kind::kGroup);
    wrapper.AttachTo(object);
    // The tag is the file name of the picture: "spr_wheel1" with the picture "a/b/wheel" gets the
    // wrapper "obj_wheel1" tagged "wheel". The part then loses its own tag and offset, or it would
    // follow the track a second time inside the wrapper.
    wrapper.anim_tag = part->res.substr(part->res.rfind('/') + 1);
    part->AttachTo(wrapper);
    part->anim_tag.clear();
    part->pos_x = part->pos_y = 0;
  }
}

void Anim::SwitchByAlpha(const std::string& out, const std::string& in, double time, bool eased) {
  // Both fades start from fixed values, so an object that is half faded jumps to 1 or 0 first.
  game_.scene[out].Animate("alp", {{.a = 1}, {.time = time, .ease = eased ? 1 : 0, .a = 0}});
  game_.scene[in].Animate("alp", {{.a = 0}, {.time = time, .ease = eased ? 2 : 0, .a = 1}});
}

// --- scale

double Anim::Scale(const std::string& object, double scale, Move move) {
  // ScaleXY doesn't look at t_scale, so the time is worked out here: from 1 to 1.5 with a t_scale
  // of 2 takes 1 second.
  if (!move.t) move.t = std::abs(game_.scene[object].scale_x - scale) * move.t_scale;
  return ScaleXY(object, scale, scale, std::move(move));
}

double Anim::ScaleX(const std::string& object, double scale, Move move) {
  Object& o = game_.scene[object];
  return ScaleAxis(o, "scale_x", o.scale_x, scale, std::move(move));
}

double Anim::ScaleY(const std::string& object, double scale, Move move) {
  Object& o = game_.scene[object];
  return ScaleAxis(o, "scale_y", o.scale_y, scale, std::move(move));
}

double Anim::ScaleXY(const std::string& object, double scale_x, double scale_y, Move move) {
  Object& o = game_.scene[object];
  // The axis with the longer way sets the time, one second per unit of scale, and both arrive
  // together.
  const double t =
      move.t.value_or(std::max(std::abs(o.scale_x - scale_x), std::abs(o.scale_y - scale_y)));
  o.Animate("scale_xy",
            {{.a = o.scale_x, .b = o.scale_y},
             {.time = t, .ease = move.ease, .a = scale_x, .b = scale_y}},
            std::move(move.end));
  return t;
}

// --- light and colour

std::optional<double> Anim::Light(const std::string& object, bool on, Glow glow) {
  Object& o = game_.scene[object];
  // For a missing object nothing starts and glow.end isn't called; the empty result lets a caller
  // such as ObjsLightWave react.
  if (!o) return std::nullopt;
  const double to = on ? glow.alp_max : 0;
  const double t = PartOf(glow.time, to - o.alp, glow.alp_max);
  o.Animate("alp", {{.a = o.alp}, {.time = t, .ease = glow.ease, .a = to}}, std::move(glow.end));
  return t;
}

void Anim::LightBlink(const std::string& object, Callback end) {
  Light(object, true,
        {.end = [this, object, end = std::move(end)] { Light(object, false, {.end = end}); }});
}

std::optional<std::pair<double, double>> Anim::Color(const std::string& object, bool to_max,
                                                     Callback end, Grey grey) {
  Object& o = game_.scene[object];
  if (!o) return std::nullopt;
  const double to = to_max ? grey.max : grey.min;
  // The mean of the channels stands for the present grey. From white to 0.35 is the full way and
  // takes 0.35 seconds after the pause, during which the second key holds the old colour. The
  // returned time includes the pause.
  const double now = (o.color_r + o.color_g + o.color_b) / 3;
  const double t = grey.pause + PartOf(grey.t, to - now, std::abs(grey.max - grey.min));
  o.Animate("color_rgb",
            {{.a = o.color_r, .b = o.color_g, .c = o.color_b},
             {.time = grey.pause, .a = o.color_r, .b = o.color_g, .c = o.color_b},
             {.time = t, .ease = grey.ease, .a = to, .b = to, .c = to}},
            std::move(end));
  return {{t, to}};
}

std::optional<double> Anim::ColorRGB(const std::string& object, Tint tint) {
  Object& o = game_.scene[object];
  if (!o) return std::nullopt;
  // The channel that changes most sets the time: a largest change of 0.6 takes 0.6 * 0.33, about
  // 0.2 seconds.
  const double way = std::max(
      {std::abs(o.color_r - tint.r), std::abs(o.color_g - tint.g), std::abs(o.color_b - tint.b)});
  const double t = tint.pause + way * tint.t_scale;
  o.Animate("color_rgb",
            {{.a = o.color_r, .b = o.color_g, .c = o.color_b},
             {.time = tint.pause, .a = o.color_r, .b = o.color_g, .c = o.color_b},
             {.time = t, .ease = tint.ease, .a = tint.r, .b = tint.g, .c = tint.b}},
            std::move(tint.end));
  return t;
}

// --- turn

double Anim::AngNorm(const std::string& object, double ang_end, Callback end, Turn turn) {
  Object& o = game_.scene[object];
  const double to = game::AngNorm(ang_end);
  const double from = AngCloser(game::AngNorm(o.ang), to);
  // The power below 1 keeps short turns from being too quick: by default a turn of 8 radians takes
  // 1 second, one of 4 about 0.59.
  const double t = turn.t.value_or(std::pow(std::abs(to - from) / turn.speed, turn.speed_pow));
  o.Animate("ang", {{.a = from}, {.time = t, .ease = turn.ease, .a = to}}, std::move(end));
  return t;
}

// --- waves

double Anim::Delay(const std::string& object, const Wave& wave) const {
  // An object 500 pixels from the start of the wave waits half a second at the default speed.
  return Len(game_.scene[object].ScenePosition(), wave.from) / wave.speed;
}

double Anim::ScaleWave(const std::vector<std::string>& objects, double scale, Wave wave,
                       Move move) {
  double last = 0;
  for (const std::string& object : objects) {
    const double delay = Delay(object, wave);
    last = std::max(last, delay);
    game_.timers->StartTimer(delay, [this, object, scale, move] { Scale(object, scale, move); });
  }
  // The wave's end comes when the farthest object starts to scale, not when it is done. `move` is
  // copied for each object, so its own `end` runs once per object.
  game_.timers->StartTimer(last, std::move(wave.end));
  return last;
}

void Anim::Launch(const std::vector<std::string>& objects, const Wave& wave, const Part& part) {
  // One more than there are objects, so that an empty list ends as well.
  const Callback ended = AfterAll(objects.size() + 1, wave.end);
  for (const std::string& object : objects) {
    game_.timers->StartTimer(Delay(object, wave), [part, object, ended] { part(object, ended); });
  }
  // This uses up the extra count, and by way of a timer, so an empty list also ends after Launch
  // has returned.
  game_.timers->StartTimer(0, ended);
}

void Anim::ObjsLightWave(const std::vector<std::string>& objects, bool on, Wave wave, Glow glow) {
  Launch(objects, wave, [this, on, glow](const std::string& object, const Callback& ended) {
    Glow each = glow;
    // The counter takes the place of any `end` in the given glow, which is therefore not called.
    each.end = ended;
    if (!Light(object, on, each)) ended();  // the others don't wait for a missing one
  });
}

void Anim::AngNormWave(const std::vector<std::string>& objects, double ang_end, Wave wave,
                       Turn turn) {
  Launch(objects, wave, [this, ang_end, turn](const std::string& object, const Callback& ended) {
    // Each turn reports to the counter, so the wave ends with the last turn to finish.
    AngNorm(object, ang_end, ended, turn);
  });
}

}  // namespace game
