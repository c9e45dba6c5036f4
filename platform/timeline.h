// Everything that runs in time: key animations, frame functions, videos, timers, sounds.
//
// An update first writes the present value of all that runs, then calls back for what has ended, in
// the order in which things were due. Three rules make chains exact and locks safe:
// - No callback runs inside the call that starts it, not even for a length of 0.
// - Inside a callback `now` is the moment it was due, and what it starts counts from there.
// - What is stopped, replaced or deleted never calls back, not even when it was due in this update.
// Out of sight everything stands still. Only what is started there is over at once when somebody
// waits for its end, as a lock does, unless it is a timer.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Object;
class Scene;
class Log;
struct Properties;

using Callback = std::function<void()>;

constexpr double kFrameRate = 60;  // of functions and videos

enum class Ease : uint8_t { kLinear = 0, kIn = 1, kOut = 2, kInOut = 3 };  // in: starts softly

struct Key {
  double time = 0;
  int ease = 0;  // an Ease; rules the stretch that ends at this key
  double a = 0, b = 0, c = 0;
};

/// A property, or a group of them, that keys move. The numbers are the codes of old scene data.
struct Channel {
  Channel(int code);
  Channel(const char* name) : name(name) {}
  Channel(std::string name) : name(std::move(name)) {}
  std::string name;
};

/// One thing that runs. Held by the timeline and, when it has one, by its object.
struct Run {
  enum class What : uint8_t { kKeys, kFunction, kVideo, kTimer, kEmitter, kSound };
  What what = What::kTimer;
  Object* owner = nullptr;  // its time stands still while this object doesn't live
  std::string channel;      // of keys; the path of a sound
  std::vector<Key> keys;
  std::array<double Properties::*, 3> fields{};  // what the keys write
  double elapsed = 0, length = 0;
  double frame = 0;               // of a function or video, as it was last written
  std::optional<double> stopped;  // when an emitter stopped; its last particles live on
  bool loop = false, paused = false, over = false;
  Callback end;
};
using RunPtr = std::shared_ptr<Run>;

class Timeline {
 public:
  explicit Timeline(Log& log) : log_(log) {}

  /// Seconds since the start of the program; inside an end callback the moment it was due.
  double now() const { return now_; }

  void Advance(double dt);  // one update

  /// Calls into the game. A fault that leaves the call goes to `on_fault`, and play goes on.
  void Guard(const Callback& call);
  std::function<void(const std::string&)> on_fault;

  RunPtr Start(Run run);
  void Cancel(Run& run);  // it never calls back
  void CancelAll(const std::function<bool(const Run&)>& which);

  /// Calls back at the next update.
  void Soon(Callback callback);

  size_t running() const { return runs_.size(); }

 private:
  static bool Ended(const Run& run);
  static void Write(Run& run);
  static void Seek(Run& run);
  void Finish(Run& run);

  Log& log_;
  double now_ = 0, end_ = 0;  // end_: of the last update
  std::vector<RunPtr> runs_;  // in the order they were started
};

/// The value between two keys at 0 <= t <= 1.
double Eased(int ease, double t);

}  // namespace engine
