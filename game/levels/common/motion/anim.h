// What nearly every action shows is built from these. They start at once and end later.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// To be called by each of so many things that run: the end comes with the last one.
Callback AfterAll(size_t count, Callback end);

/// From the present value to the target; `t` overrides the time that the distance takes.
struct Move {
  Callback end;
  std::optional<double> t;
  int ease = 2;
  double t_scale = 1;
};

struct Glow {
  double alp_max = 1, time = 0.3;  // of a full swing
  Callback end;
  int ease = 2;
};

struct Grey {
  double pause = 0, min = 0.35, max = 1, t = 0.35;
  int ease = 2;
};

struct Tint {
  double r = 1, g = 1, b = 1, t_scale = 0.33, pause = 0;
  int ease = 2;
  Callback end;
};

struct Turn {
  double speed = 8, speed_pow = 0.75;
  std::optional<double> t;
  int ease = 3;
};

/// One object after the other, as a wave from a point reaches them.
struct Wave {
  Point from{512, 384};
  double speed = 1000;  // pixels a second
  Callback end;
};

/// To a point in the parent's coordinates, or along one axis only.
struct Flight {
  std::optional<double> x, y;
  std::optional<double> t;  // else the time grows with the root of the way
  double speed = 3000, speed_pow = 0.5, pause = 0;
  int ease = 2;
  Callback end;
  // Beyond the target by this share of the way, and back.
  double overfly = 0;
  std::optional<double> overfly_speed;
  int overfly_ease = 3;
  Callback overfly_func;  // as it turns back
};

struct Walk {
  double speed = 100;             // pixels a second
  std::optional<double> turn;     // seconds in which it turns towards each stretch of the way
  std::function<void(int)> step;  // at the start of each stretch, from 1
  Callback end;
};

/// How far and how fast a property of something that floats swings around its value.
struct Swing {
  double t_min, t_max, delta_min, delta_max;
};
using Swings = std::map<std::string, Swing>;  // by property

/// Thrown up and falling out of sight, or in reverse from there to its place. What isn't given is
/// left to chance, for each object anew.
struct Fall {
  std::optional<double> v_x, v_y, v_a;  // tenths of a pixel a step; radians in all
  double g = 40;
  double y_min = -200, y_max = 1000;
  double scale = 1.1, pause = 0;
  bool reverse = false;
  Callback end;
};

class Anim {
 public:
  explicit Anim(Game& game);

  /// A function of an animated object with its sound. With no object and function the callback
  /// still follows, one update later. Replaced by developer tools.
  std::function<void(const std::string& anim, const std::string& func, Callback end,
                     const std::string& sfx)>
      play;
  void AnimPlay(const std::string& anim, const std::string& func, Callback end = {},
                const std::string& sfx = "") {
    play(anim, func, std::move(end), sfx);
  }
  /// Back to frame 0 from where it stands.
  void AnimReverse(const std::string& anim, Callback end = {}, const std::string& sfx = "",
                   int ease = 0);
  /// The answer to a click on a use place without the item: a move, then a word, under the lock.
  void Need(const std::string& anim, const std::string& func, const std::string& bbt_need,
            const std::string& sfx = "");
  void PlayCheck(const std::string& anim, const std::string& func, const std::string& sfx = "");
  void PlayFromStatic(const std::string& anim, const std::string& func, const std::string& after,
                      Callback end = {}, bool donotlock = false);
  void ReTag(const std::string& anim);
  void SwitchByAlpha(const std::string& out, const std::string& in, double time = 0.5,
                     bool eased = true);

  // Property builders: from the present value to the target. They give the seconds they take.
  double Scale(const std::string& object, double scale, Move move = {});
  double ScaleX(const std::string& object, double scale, Move move = {});
  double ScaleY(const std::string& object, double scale, Move move = {});
  double ScaleXY(const std::string& object, double scale_x, double scale_y, Move move = {});

  std::optional<double> Light(const std::string& object, bool on, Glow glow = {});
  void LightBlink(const std::string& object, Callback end = {});

  std::optional<std::pair<double, double>> Color(const std::string& object, bool to_max,
                                                 Callback end = {}, Grey grey = {});
  std::optional<double> ColorRGB(const std::string& object, Tint tint = {});

  double AngNorm(const std::string& object, double ang_end, Callback end = {}, Turn turn = {});

  double ScaleWave(const std::vector<std::string>& objects, double scale, Wave wave,
                   Move move = {});
  void ObjsLightWave(const std::vector<std::string>& objects, bool on, Wave wave, Glow glow = {});
  void AngNormWave(const std::vector<std::string>& objects, double ang_end, Wave wave,
                   Turn turn = {});

  // Motions along a way (motion.cpp).
  double Fly(const std::string& object, Flight flight);  // gives its seconds, without the pause
  void ObjPath(const std::string& object, const std::vector<Point>& path, const Walk& walk);
  /// Keys that wind around the target while they come closer.
  static std::vector<engine::Key> Spiral(Point from, Point to, double turns = 1, double seconds = 1,
                                         int steps = 20);
  /// Keys for so many objects: one after the other they rise and sink again, or stay up.
  std::vector<std::vector<engine::Key>> Liquid(double seconds, int count, double min = 0,
                                               double max = 1, double overlay = 0,
                                               bool one_way = false) const;

  static const Swings kFloating;
  void ObjLevitationStart(const std::string& object, const Swings& swings = kFloating,
                          bool random_step = true);
  bool ObjLevitationStop(const std::string& object);  // false: it has never floated

  void ObjDrop(const std::string& object, const Fall& fall = {});
  /// One after the other. The end of the fall is that of each, `end` comes when all have fallen.
  void ObjsDrop(const std::vector<std::string>& objects, Callback end = {}, double interval = 0,
                const Fall& fall = {});
  /// `rising`: what falls later lies further behind, or, if false, further in front.
  void ObjsDropWave(const std::vector<std::string>& objects, const Wave& wave = {},
                    const Fall& fall = {}, std::optional<bool> rising = std::nullopt);

 private:
  using Part = std::function<void(const std::string& object, const Callback& ended)>;

  double Delay(const std::string& object, const Wave& wave) const;
  /// Runs the part for each object as the wave reaches it, and the wave's end when all have ended.
  void Launch(const std::vector<std::string>& objects, const Wave& wave, const Part& part);

  void WalkOn(const std::string& object, const std::vector<Point>& path, const Walk& walk,
              size_t stretch);
  void Levitate(const std::string& object, const std::string& property, const Swing& swing,
                bool random_step);
  void DropAll(const std::vector<std::string>& objects, const std::vector<double>& pauses,
               const Fall& fall, Callback end);

  Game& game_;
  std::map<std::string, Swings> levitation_;  // by object
};

}  // namespace game
