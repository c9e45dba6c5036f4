#include "platform/timeline.h"

#include <algorithm>
#include <cmath>
#include <exception>
#include <utility>

#include "platform/log.h"
#include "platform/object.h"

namespace engine {
namespace {

// Sums of 1/60 s fall short of round times by some 1e-15; what is due then is due now.
constexpr double kRounding = 1e-9;

/// Makes the call, and gives what it has thrown.
std::optional<std::string> FaultOf(const Callback& call) {
  try {
    call();
    return std::nullopt;
  } catch (const std::exception& fault) {
    return fault.what();
  } catch (...) {
    return "an unknown fault";
  }
}

}  // namespace

Channel::Channel(int code) {
  constexpr const char* kNames[] = {"pos_x",   "pos_y",    nullptr,    "pos_xy", "scale_x",
                                    "scale_y", "scale_xy", "ang",      "alp",    nullptr,
                                    nullptr,   nullptr,    "color_rgb"};
  const char* known = code >= 0 && code < int(std::size(kNames)) ? kNames[code] : nullptr;
  name = known ? known : "unknown channel " + std::to_string(code);
}

double Eased(int ease, double t) {
  switch (static_cast<Ease>(ease)) {
    case Ease::kIn:
      return t * t;
    case Ease::kOut:
      return 1 - (1 - t) * (1 - t);
    case Ease::kInOut:
      return t * t * (3 - 2 * t);
    default:
      return t;
  }
}

RunPtr Timeline::Start(Run run) {
  if (run.owner && run.end && !run.owner->InLiveTree()) {
    log_.WriteOnce("WARNING: waiting for the end of something on " + run.owner->name() +
                   ", which is not in the live tree");
    if (run.what != Run::What::kTimer) run.elapsed = run.length;
  }
  // Inside a callback, what this update has left after the time at which it was due.
  if (now_ < end_ && (!run.owner || run.owner->Lives())) run.elapsed += end_ - now_;
  runs_.push_back(std::make_shared<Run>(std::move(run)));
  const RunPtr started = runs_.back();
  if (started->owner) {
    started->owner->runs_.push_back(started);
    Write(*started);  // the first value holds at once, so that nothing flashes at its old place
  }
  return started;
}

void Timeline::Cancel(Run& run) {
  run.over = true;
  run.end = nullptr;
  if (Object* owner = std::exchange(run.owner, nullptr)) {
    std::erase_if(owner->runs_, [&](const RunPtr& r) { return r.get() == &run; });
  }
}

void Timeline::CancelAll(const std::function<bool(const Run&)>& which) {
  const auto runs = runs_;
  for (const RunPtr& run : runs) {
    if (!run->over && which(*run)) Cancel(*run);
  }
}

void Timeline::Soon(Callback callback) {
  Run run;
  run.end = std::move(callback);
  Start(std::move(run));
}

void Timeline::Guard(const Callback& call) {
  const auto fault = FaultOf(call);
  if (!fault) return;
  log_.Write("ERROR: " + *fault);
  if (!on_fault) return;
  if (const auto again = FaultOf([&] { on_fault(*fault); })) {
    log_.Write("ERROR: while reporting a fault: " + *again);
  }
}

bool Timeline::Ended(const Run& run) {
  return !run.loop && !run.paused && run.elapsed + kRounding >= run.length;
}

void Timeline::Write(Run& run) {
  if (run.keys.empty() || !run.fields[0]) return;
  double at = run.elapsed;
  if (run.loop && run.length > 0) at = std::fmod(at, run.length);
  // Of two keys at one time the later one counts.
  const auto next = std::find_if(run.keys.begin(), run.keys.end(),
                                 [&](const Key& key) { return key.time > at + kRounding; });
  Key value = next == run.keys.begin() ? run.keys.front() : *std::prev(next);
  if (next != run.keys.begin() && next != run.keys.end()) {
    const double t = Eased(next->ease, (at - value.time) / (next->time - value.time));
    value.a += (next->a - value.a) * t;
    value.b += (next->b - value.b) * t;
    value.c += (next->c - value.c) * t;
  }
  const double values[] = {value.a, value.b, value.c};
  for (size_t i = 0; i < 3 && run.fields[i]; ++i) run.owner->*run.fields[i] = values[i];
  run.frame = run.owner->frame;
}

/// Who writes the frame of what plays sends it there.
void Timeline::Seek(Run& run) {
  const bool plays = run.what == Run::What::kFunction || run.what == Run::What::kVideo;
  if (plays && !run.over && !Ended(run) && run.owner->frame != run.frame) {
    run.elapsed = run.owner->frame / kFrameRate;
  }
}

void Timeline::Finish(Run& run) {
  const Callback end = std::move(run.end);
  if (run.what == Run::What::kVideo) run.owner->video_ended_ = true;
  Cancel(run);
  if (end) Guard(end);
}

void Timeline::Advance(double dt) {
  struct Due {
    double time;
    RunPtr run;
  };
  std::vector<Due> ended;
  const double begin = end_;
  end_ += dt;
  const auto stands_still = [](const Run& run) {
    if (run.paused) return true;
    if (!run.owner || run.owner->Lives()) return false;
    const bool awaited = run.end && run.what != Run::What::kTimer;
    return !awaited || !Ended(run) || run.owner->InLiveTree();
  };

  for (const RunPtr& run : runs_) Seek(*run);
  for (const RunPtr& run : runs_) {
    if (run->over || stands_still(*run)) continue;
    run->elapsed += dt;
    if (run->owner) Write(*run);
    if (Ended(*run)) ended.push_back({std::max(begin, end_ - (run->elapsed - run->length)), run});
  }

  // Times that differ by rounding only are one moment; then the order of the starts counts.
  const auto tick = [](const Due& due) { return std::llround(due.time * 1e6); };
  std::stable_sort(ended.begin(), ended.end(),
                   [&](const Due& a, const Due& b) { return tick(a) < tick(b); });
  for (const Due& due : ended) {
    // A callback before it may have stopped, paused or rewound it.
    if (due.run->over || !Ended(*due.run)) continue;
    now_ = std::min(due.time, end_);
    Finish(*due.run);
  }
  now_ = end_;
  std::erase_if(runs_, [](const RunPtr& run) { return run->over; });
}

}  // namespace engine
