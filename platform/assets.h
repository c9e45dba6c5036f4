// What can't be learnt from a file that need not exist: how large a picture is, which functions an
// animation has, how long a video or a sound lasts.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/geometry.h"

namespace engine {

class Log;

struct Picture {
  Size size;
  std::string colour;  // "#rrggbb" of the stand-in; empty: chosen from the name
};

struct TagPlace {
  Point at;
  double ang = 0, scale_x = 1, scale_y = 1;
};

struct Function {
  double frames = 60;  // the last frame; 60 a second
  bool loop = false;
  std::vector<std::string> pictures;  // first to last; the drawing fades from one to the next
  std::string idle;                   // a gentle move without pictures: "sway", "breathe", "glow", "blink"
  std::map<std::string, std::vector<TagPlace>, std::less<>> tags;  // spread evenly over the frames
};

struct Animation {
  Size size;
  std::map<std::string, Function, std::less<>> functions;
};

/// A storyboard: pictures with times, camera moves and fades.
struct Shot {
  std::string picture;
  double seconds = 2;
  double from_x = 0, from_y = 0, from_zoom = 1, to_x = 0, to_y = 0, to_zoom = 1;  // offset, zoom
  double fade = 0.4;  // from the shot before
};

struct Video {
  double seconds = 1;
  Size size{1024, 768};
  std::vector<Shot> shots;
};

struct Particles {
  double rate = 20, life = 1, speed = 30, size = 6, spread = 6.283185, direction = 0, gravity = 0;
  std::string colour = "#ffd27a", shape = "glow";  // or "star", "dust", "drop", "smoke"
};

/// The tables of all loaded asset files and of the scene files. Looking up what isn't there gives the
/// documented default and is the checker's business to find.
class Assets {
 public:
  /// Reads one table; false when it can't be read. Each fault is one log line "FILE:LINE: what".
  bool Load(const std::string& file, Log& log);

  const Picture* FindPicture(std::string_view res) const;
  const Animation* FindAnimation(std::string_view res) const;
  const Video* FindVideo(std::string_view res) const;
  const Particles* FindParticles(std::string_view res) const;
  const double* FindSound(std::string_view path) const;  // seconds

  /// Whether an asset of any kind has this path. No sound or video file need exist for it.
  bool Exists(std::string_view path) const;

  std::map<std::string, Picture, std::less<>> pictures;
  std::map<std::string, Animation, std::less<>> animations;
  std::map<std::string, Video, std::less<>> videos;
  std::map<std::string, double, std::less<>> sounds;
  std::map<std::string, Particles, std::less<>> particles;
  std::map<std::string, std::string, std::less<>> fonts;  // path without ending -> file
};

}  // namespace engine
