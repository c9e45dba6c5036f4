// What can't be learnt from a file that need not exist: how large a picture is, which functions an
// animation has, how long a video or a sound lasts.
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/geometry.h"

namespace engine {

class Log;

struct Picture {
  Size size;
  std::string colour;  // "#rrggbb": where there is no file, a plain plate of it
};

struct TagPlace {
  Point at;
  double ang = 0, scale_x = 1, scale_y = 1;
};

struct Function {
  double frames = 60;  // the last frame; 60 a second
  bool loop = false;
  std::vector<std::string> pictures;  // first to last
  double fade = 0.12;  // seconds in which one gives way to the next; longer for light and breath
  std::string idle;    // a gentle move without pictures: "sway", "breathe", "glow", "blink"
  std::map<std::string, std::vector<TagPlace>, std::less<>> tags;  // spread evenly over the frames

  double seconds() const { return frames / 60; }
  /// When this picture, not the first, begins to show, and when nothing is left of the one before.
  std::pair<double, double> Change(size_t picture) const;
  std::pair<double, double> FirstChange() const;
  std::pair<double, double> LastChange() const;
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

/// The tables of all loaded asset files and of the scene files. Looking up what isn't there gives
/// the documented default and is the checker's business to find.
class Assets {
 public:
  /// Everything below the folder that stands for "assets/": the list of picture sizes that the
  /// build makes, the fonts, and each table `assets.xml`.
  void LoadAll(const std::filesystem::path& root, Log& log);

  /// Reads one table; false when it can't be read. Each fault is one log line "FILE:LINE: what".
  /// Names in it are relative to a folder unless they begin with "assets/":
  ///
  ///   <assets>
  ///     <animation name="anm_yard_guard" size="180 420">
  ///       <function name="hello" frames="90" pictures="guard_1 guard_2"/>
  ///       <function name="idle" frames="120" loop="1" idle="breathe">
  ///         <tag name="hand"><place at="40 -60"/><place at="44 -60" ang="0.1" scale="1 1"/></tag>
  ///       </function>
  ///     </animation>
  ///     <video name="vid_yard_opening" size="1024 768">
  ///       <shot picture="yard" seconds="3" from="0 0 1" to="40 0 1.2" fade="0.5"/>
  ///     </video>
  ///     <folder name="audio"><sound name="aud_yard_gate" seconds="1.2" cue="gate"/></folder>
  ///     <particles name="fx_dust" rate="8" life="3" colour="#ffd27a" shape="dust"/>
  ///     <picture name="plain_black" size="64 64" colour="#000000"/>
  ///   </assets>
  ///
  /// A function without pictures shows those named ANIMATION_FUNCTION_1, _2, and so on. A video
  /// lasts as long as its shots unless it says otherwise. A cue is a file of "assets/sounds/",
  /// which many sounds may share; the seconds alone tell when a sound has ended.
  bool Load(const std::string& file, Log& log, const std::string& folder = "assets/");

  const Picture* FindPicture(std::string_view res) const;
  const Animation* FindAnimation(std::string_view res) const;
  const Video* FindVideo(std::string_view res) const;
  const Particles* FindParticles(std::string_view res) const;
  const double* FindSound(std::string_view path) const;  // seconds
  /// What is heard for a sound: its cue, or else whatever lies at its own path.
  std::string Heard(std::string_view path) const;

  /// Whether an asset of any kind has this path. No sound or video file need exist for it.
  bool Exists(std::string_view path) const;  // with or without an ending such as ".ogg"

  /// The pictures ANIMATION_FUNCTION_1, _2, ... that there are.
  std::vector<std::string> PicturesOf(const std::string& animation,
                                      const std::string& function) const;

  std::map<std::string, Picture, std::less<>> pictures;
  std::map<std::string, Animation, std::less<>> animations;
  std::map<std::string, Video, std::less<>> videos;
  std::map<std::string, double, std::less<>> sounds;
  std::map<std::string, std::string, std::less<>> cues;  // both as asset paths
  std::map<std::string, Particles, std::less<>> particles;
  std::map<std::string, std::string, std::less<>> fonts;  // path without ending -> file
};

/// The asset folder, such as "assets/levels/yard/", that a file below the root lies in.
std::string AssetFolder(const std::filesystem::path& file, const std::filesystem::path& root);
/// A name in a data file as asset path: relative to its folder unless it begins with "assets/".
std::string AssetPath(const std::string& folder, const std::string& name);
/// "sway", "breathe", "glow" or "blink".
bool IsIdleMove(std::string_view name);

}  // namespace engine
